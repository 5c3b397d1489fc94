/*
 * Sends guild requests and keeps the guild list, the own guild and the one looked up last, as the
 * answers bring them. Requests go through Ask, which starts a short wait, or through Act, which
 * also raises OnUnsent on failure. Answers come back through Reply, which ends the wait, diverts
 * server failures to OnServerFailure and otherwise runs the job that stores data and raises the
 * matching event. One wait is shared by all requests, so whichever answer comes first ends it.
 */
#include "services/agents/guild_agent.h"

#include "foundation/enum_steps.h"
#include "records/subsystem_category.h"
#include "services/console/console_line.h"
#include "services/keyed_list.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// These acks mean that the server itself failed. Others, refusals among them, go to the normal
// job, whose listeners get the ack.
bool IsServerFailure(HVGuildProxyAck ack) {
    using enum HVGuildProxyAck;
    return ack == ParseReqError || ack == ParseRespError || ack == DBConnectError || ack == UnknownError;
}

}  // namespace

// A default-built R supplies the code to listen for, so the record type alone ties a row to its
// message.
template <class R, class Job>
AgentCommand HVGuildAgent::Reply(std::string_view handler, Job job) {
    return Answer<R>(R().OpCode, handler, [job](HVGuildAgent& agent, const R& answer) {
        // Must be read before the wait is cleared, or a server failure would never be diverted. A
        // failure that arrives after the wait has run out goes to the job like an ordinary answer.
        const bool wasWaiting = agent.IsWaiting();
        agent._waitsUntil = 0;
        if (wasWaiting && IsServerFailure(answer.AckCode)) return agent.OnServerFailure(answer.OpCode);
        job(answer);
    });
}

HVGuildAgent::HVGuildAgent() : GameAgent(SubsystemCategory::HVGuildSystem) {
    // The inner lambda refers to the member event itself, so it stays valid after tell returns,
    // for as long as the agent lives.
    const auto tell = [](const auto& event) { return [&event](const auto& answer) { event(answer.AckCode); }; };
    const auto created = [this](const HVGuildRespCreateInfoData& answer) {
        _selfGuildInfo = answer.GuildInfo;
        OnCreate(answer.AckCode, answer.GuildInfo);
    };
    const auto joined = [this](const HVGuildRespJoinInfoData& answer) {
        // An answer without a guild leaves the own guild as it was; OnJoin still passes on the
        // ack.
        if (answer.GuildInfo) _selfGuildInfo = answer.GuildInfo;
        OnJoin(answer.AckCode, answer.GuildInfo);
    };
    const auto left = [this](const HVGuildRespQuitInfoData& answer) {
        _selfGuildInfo.reset();
        OnQuit(answer.AckCode);
    };
    // Search results replace the same _guildList that the plain list uses, but unlike there,
    // expired and empty guilds stay in.
    const auto found = [this](const HVGuildRespSearchInfoData& answer) {
        _guildList = answer.GuildList;
        OnGetList(answer.AckCode, _guildList);
    };
    const auto listed = [this](const HVGuildRespGetListInfoData& answer) {
        _guildList = answer.GuildList;
        std::erase_if(_guildList, [](const auto& guild) { return guild.IsExpired || guild.MemberCount <= 0; });
        OnGetList(answer.AckCode, _guildList);
    };
    using enum HVGuildProxyCommand;
    Handle({
        Reply<HVGuildRespSearchInfoData>("OnRespGuildSearch", found),
        Reply<HVGuildRespCreateInfoData>("OnRespGuildCreate", created).Answering(ReqCreate),
        Reply<HVGuildRespJoinInfoData>("OnRespGuildJoin", joined),
        Reply<HVGuildRespQuitInfoData>("OnRespGuildQuit", left).Answering(ReqQuit),
        Reply<HVGuildRespGetDataInfoData>("OnRespGetData", std::bind_front(&HVGuildAgent::OnRespGetData, this)),
        Reply<HVGuildRespGetListInfoData>("OnRespGetList", listed),
        Reply<HVGuildRespKickMemberInfoData>("OnRespGuildExpell", tell(OnExpell)),
        Reply<HVGuildRespSetPrivilegeInfoData>("OnRespGuildSetPrivilege", tell(OnSetPrivilege)),
        Reply<HVGuildRespSetConfigInfoData>("OnRespGuildSetConfig", tell(OnSetConfig)),
        Reply<HVGuildRespGetRewardInfoData>("OnRespGuildGetReward", tell(OnGetReward)).Answering(ReqGetReward),
    });
}

void HVGuildAgent::ForgetPlayer() {
    SelfGuildId = 0;
    SelfGuildPrivilege = 0;
    _guildList.clear();
    _selfGuildInfo.reset();
    _currentQueryGuildInfo.reset();
    // Places in the list mean nothing once it is emptied, so the view goes back to the own guild.
    _idxGuildInfo = OwnGuildIdx;
    _waitsUntil = 0;
    _isOnEvent = false;
    _eventEndTime = {};
}

void HVGuildAgent::OnRespGetData(const HVGuildRespGetDataInfoData& answer) {
    const Guild& guild = answer.GuildInfo;
    _isOnEvent = answer.IsOnEvent;
    _eventEndTime = answer.EventEndTime;
    // Stored even when the answer has no guild, so that the former lookup doesn't stay on view.
    if (_idxGuildInfo == QueriedGuildIdx) _currentQueryGuildInfo = guild;
    if (guild) {
        // SelfGuildId is 0 until a screen sets it, and the first test keeps that from matching a
        // guild. One answer can refresh the own guild, the looked-up one and the list entry
        // together.
        if (SelfGuildId > 0 && guild->GuildId == SelfGuildId) _selfGuildInfo = guild;
        if (auto* listed = KeyedList::Find(_guildList, guild->GuildId, &HVGuildInfoData::GuildId)) *listed = *guild;
    }
    OnGetData(answer.AckCode, guild);
}

void HVGuildAgent::UpdateGuildList(bool force) {
    // Clearing leads to the request below, and GuildList() is empty until the answer comes. A list
    // that came back empty is likewise asked for again on the next call.
    if (force) _guildList.clear();
    if (_guildList.empty()) return SendReqGetList();
    OnGetList(HVGuildProxyAck::Success, _guildList);
}

void HVGuildAgent::SetQueryGuildInfoIdx(int32_t index) {
    // cmp_less compares by true value, so -1 and -2 pass even with an empty list; a plain
    // comparison would turn them into huge unsigned numbers. With three guilds, 2 stays 2 and 3
    // becomes OwnGuildIdx.
    _idxGuildInfo = std::cmp_less(index, _guildList.size()) ? index : OwnGuildIdx;
}

// --- Requests ---

template <class R>
bool HVGuildAgent::Ask(const R& request, std::string_view log) {
    constexpr double patience = 5;
    if (!Request(request, log)) return false;
    // Sent at 100, the request counts as waiting until 105. A later request moves the end further
    // on, while one that can't be sent leaves it alone.
    _waitsUntil = Foundation::Clock::Current().UnscaledTime() + patience;
    return true;
}

template <class R>
bool HVGuildAgent::Act(const R& request, std::string_view log) {
    // The connection is tested first, so without one Request isn't even called. Lookups use Ask
    // directly and fail without OnUnsent.
    if (IsConnected() && Ask(request, log)) return true;
    OnUnsent();
    return false;
}

void HVGuildAgent::SendReqGuildCreate(std::string name, int32_t badge, int32_t scoreLimit,
                                      HVGuildValidateType validateType, std::string announcement) {
    Act(HVGuildReqCreateInfoData{.GuildName = std::move(name),
                                 .GuildBadge = badge,
                                 .ScoreLimit = scoreLimit,
                                 .ValidateType = validateType,
                                 .Announcement = std::move(announcement)},
        "[HVGuildAgent.SendReqGuildCreate]");
}

bool HVGuildAgent::SendReqGuildJoin(int64_t guildId) {
    return Act(HVGuildReqJoinInfoData{.GuildId = guildId}, "[HVGuildAgent.SendReqGuildJoin]");
}

bool HVGuildAgent::SendReqGuildQuit(int64_t guildId) {
    return Act(HVGuildReqQuitInfoData{.GuildId = guildId}, "[HVGuildAgent.SendReqGuildQuit]");
}

void HVGuildAgent::SendReqGuildSearch(std::string pattern) {
    Ask(HVGuildReqSearchInfoData{.GuildName = std::move(pattern)}, "[HVGuildAgent.SendReqGuildSearch]");
}

void HVGuildAgent::SendReqGuildGetData(int64_t guildId) {
    Ask(HVGuildReqGetDataInfoData{.GuildId = guildId}, "[HVGuildAgent.SendReqGuildGetData]");
}

void HVGuildAgent::SendReqGetList() { Ask(HVGuildReqGetListInfoData{}, "[HVGuildAgent.SendGetList]"); }

void HVGuildAgent::SendReqGuildPromote(int64_t playerId, HVGuildPrivilege privilege) {
    // The caller passes the privilege the member has now, not the one wanted; passing the target
    // would go one step too far.
    Act(HVGuildReqSetPrivilegeInfoData{.PlayerId = playerId, .Privilege = Foundation::EnumExt::Next(privilege)},
        "[HVGuildAgent.SendReqGuildPromote]");
}

void HVGuildAgent::SendReqGuildDemote(int64_t playerId, HVGuildPrivilege privilege) {
    Act(HVGuildReqSetPrivilegeInfoData{.PlayerId = playerId, .Privilege = Foundation::EnumExt::Previous(privilege)},
        "[HVGuildAgent.SendReqGuildDemote]");
}

void HVGuildAgent::SendReqGuildExpell(int64_t playerId) {
    Act(HVGuildReqKickMemberInfoData{.PlayerId = playerId}, "[HVGuildAgent.SendReqGuildExpell]");
}

bool HVGuildAgent::SendReqGuildSetConfig(int32_t badge, int32_t scoreLimit, HVGuildValidateType validateType,
                                         std::string announcement) {
    return Act(HVGuildReqSetConfigInfoData{.GuildBadge = badge,
                                           .ScoreLimit = scoreLimit,
                                           .ValidateType = validateType,
                                           .Announcement = std::move(announcement)},
               "[HVGuildAgent.SendReqGuildSetConfig]");
}

void HVGuildAgent::SendReqGuildGetReward() {
    Act(HVGuildReqGetRewardInfoData{}, "[HVGuildAgent.SendReqGuildGetReward]");
}

void HVGuildAgent::OnClientCommand(const ConsoleWords& words) {
    ConsoleLine(words).On("ReqGetList", this, &HVGuildAgent::SendReqGetList);
}

}  // namespace Tavro::Gameplay::Halvane
