/*
 * Runs the guilds: listing and searching, founding, applying and joining, ranks and dismissals,
 * settings, and the score and reward of the guild event. Guild rows are read and saved through
 * Guilds, while a player's membership is read from the player's Progress. Applications lie in a
 * table of their own, and TakeApplication is the one way they leave it, whether an officer
 * decides, the player applies again or Update accepts for a computer president. GuildAcks gives
 * each command a refusal in the shape of its own response.
 */
#include "devserver/services/social/guild_service.h"

#include "devserver/battles/battle_report.h"
#include "devserver/rules/loot.h"
#include "devserver/rules/names.h"
#include "devserver/world/boards.h"
#include "devserver/world/guilds.h"
#include "devserver/world/inventory.h"
#include "simulation/catalogue/event_rewards.h"
#include "simulation/catalogue/game_parameters.h"

namespace Tavro::DevServer {

using namespace Gameplay::Halvane;
using GuildAck = HVGuildProxyAck;

namespace {

// Counted in code points, not bytes.
constexpr size_t LongestGuildAnnouncement = 200;
// Valid badges run from 0 to 11.
constexpr int32_t GuildBadges = 12;

// Wraps a bare ack in the response record of the command, with the record's other fields left at
// their defaults.
template <class Response>
Acks GuildAcks() {
    return Acks::Of<GuildAck>([](GuildAck ack) { return PayloadOf(Response{.AckCode = ack}); });
}

/// What a founder and the officers may set.
template <class Settings>
GuildAck Configure(Guild& guild, const Settings& settings) {
    // Numbers out of range go to Require and get no ack of their own. Only the wording of the
    // announcement can make this function return a failure.
    Request::Require(settings.GuildBadge >= 0 && settings.GuildBadge < GuildBadges && settings.ScoreLimit >= 0 &&
                     settings.Language <= HVGuildLanguage::Japanese &&
                     settings.ValidateType <= HVGuildValidateType::Approval);
    guild.Badge = settings.GuildBadge;
    guild.ScoreLimit = settings.ScoreLimit;
    guild.Language = settings.Language;
    guild.ValidateType = settings.ValidateType;
    // Cutting code points instead of bytes keeps a character of several bytes whole.
    guild.Announcement =
        Foundation::ToUtf8(Foundation::ToCodePoints(settings.Announcement).substr(0, LongestGuildAnnouncement));
    // Any change that tidying would make counts as a dirty word. The text is already cut to the
    // same limit, so its length can't cause the difference.
    return Tidied(guild.Announcement, LongestGuildAnnouncement) == guild.Announcement ? GuildAck::Success
                                                                                      : GuildAck::HasDirtyWord;
}

/// Whether that player is in a guild, and at least so high in it.
GuildAck CheckPrivilege(const Player& player, HVGuildPrivilege least) {
    // Membership is checked first, so callers that get Success may rely on a GuildId other than 0.
    // The comparison below needs the privileges to be numbered in rising order of rank.
    if (player.Progress.GuildId == 0) return GuildAck::NotInGuild;
    return player.Privilege() >= least ? GuildAck::Success : GuildAck::IllegalGuildPrivilege;
}

/// The board is where the officers find an application, and its older messages go.
bool IsOnBoard(World& world, int64_t guildId, int64_t applicantId) {
    // A chat message from the same player doesn't count: the envelope must be a system message of
    // the kind Apply.
    return std::ranges::any_of(Boards::Recent(world, guildId, applicantId), [applicantId](const auto& message) {
        const HVMsgData envelope = HVMsgData::Unpack(message.Msg);
        return message.SenderId == applicantId && envelope.Type == HVMsgType::System &&
               envelope.SubType == HVMsgSubType::Apply;
    });
}

}  // namespace

GuildService::GuildService(World& world) : GameService(world, SubsystemCategory::HVGuildSystem) {
    using enum HVGuildProxyCommand;
    On(ReqCreate, RespCreate, &GuildService::Create).Acks = GuildAcks<HVGuildRespCreateInfoData>();
    On(ReqJoin, RespJoin, &GuildService::Join).Acks = GuildAcks<HVGuildRespJoinInfoData>();
    On(ReqQuit, RespQuit, &GuildService::Quit).Acks = GuildAcks<HVGuildRespQuitInfoData>();
    On(ReqSearch, RespSearch, &GuildService::Search).Acks = GuildAcks<HVGuildRespSearchInfoData>();
    On(ReqGetData, RespGetData, &GuildService::GetData).Acks = GuildAcks<HVGuildRespGetDataInfoData>();
    On(ReqGetList, RespGetList, &GuildService::GetList).Acks = GuildAcks<HVGuildRespGetListInfoData>();
    On(ReqSetPrivilege, RespSetPrivilege, &GuildService::SetPrivilege).Acks =
        GuildAcks<HVGuildRespSetPrivilegeInfoData>();
    On(ReqKickMember, RespKickMember, &GuildService::KickMember).Acks = GuildAcks<HVGuildRespKickMemberInfoData>();
    On(ReqSetConfig, RespSetConfig, &GuildService::SetConfig).Acks = GuildAcks<HVGuildRespSetConfigInfoData>();
    On(ReqGetReward, RespGetReward, &GuildService::GetReward).Acks = GuildAcks<HVGuildRespGetRewardInfoData>();
}

// --- Looking ---

HVGuildInfoData GuildService::InfoOf(int64_t guildId) {
    // The id must belong to an existing guild, as value() throws on an empty optional. Callers
    // pass ids that they have just read or created.
    const Guild guild = Guilds::Find(_world, guildId).value();
    HVGuildInfoData info{.GuildId = guild.Id,
                         .GuildName = guild.Name,
                         .ScoreLimit = guild.ScoreLimit,
                         .Language = guild.Language,
                         .GuildBadge = guild.Badge,
                         .ValidateType = guild.ValidateType,
                         .Announcement = guild.Announcement,
                         .RewardScore = guild.RewardScore,
                         .LastRewardScore = guild.LastRewardScore};
    // Score, member count and list are all worked out from the current members. Two members with
    // 1200 and 800 give a score of 2000 and a count of 2.
    for (const PlayerSummary& member : _world.Players.InGuild(guildId)) {
        info.MemberList.push_back({member.Id, member.Name, member.Privilege});
        info.GuildScore += member.RankScore;
        ++info.MemberCount;
    }
    return info;
}

WireArray<HVGuildInfoData> GuildService::InfosOf(const std::vector<int64_t>& guildIds) {
    auto infos = WireArray<HVGuildInfoData>::Empty();
    for (const int64_t id : guildIds)
        infos.push_back(InfoOf(id));
    return infos;
}

Answer GuildService::GetList(const Request&) {
    // The highest ids come first, and the list is cut at GuildListCount.
    const auto ids =
        _world.Store.Numbers("SELECT id FROM guilds ORDER BY id DESC LIMIT ?", {HVGeneralParam::GuildListCount});
    return PayloadOf(HVGuildRespGetListInfoData{.GuildList = InfosOf(ids)});
}

/// By a part of the name, or by the id.
Answer GuildService::Search(const Request& request) {
    // The same text serves for both tests: "12" finds a guild named "Top12" as well as the guild
    // with id 12. The name test ignores case.
    const auto ids = _world.Store.Numbers(
        "SELECT id FROM guilds WHERE instr(lower(name), lower(?1)) OR CAST(id AS TEXT) = ?1 ORDER BY name LIMIT ?2",
        {request.Record<HVGuildReqSearchInfoData>().GuildName, HVGeneralParam::GuildListCount});
    return PayloadOf(HVGuildRespSearchInfoData{.GuildList = InfosOf(ids)});
}

Answer GuildService::GetData(const Request& request) {
    const auto guild = Guilds::Find(_world, request.Record<HVGuildReqGetDataInfoData>().GuildId);
    if (!guild) return GuildAck::NoGuild;
    // IsOnEvent asks for the same calendar entry as OnBattleEnded, so the client sees the event as
    // running just when battles add to the score.
    return PayloadOf(
        HVGuildRespGetDataInfoData{.GuildInfo = InfoOf(guild->Id),
                                   .IsOnEvent = _world.Calendar.IsRunning(Activity::GuildEvent, 1, World::Now()),
                                   .EventEndTime = guild->EventEnd});
}

// --- Coming and going ---

bool GuildService::IsFull(int64_t guildId) {
    // Join, Update and SetPrivilege each ask this right before they admit someone. The members are
    // counted anew each time.
    return std::ssize(_world.Players.InGuild(guildId)) >= HVGeneralParam::GuildMemberLimit;
}

Answer GuildService::Create(const Request& request) {
    const auto wish = request.Record<HVGuildReqCreateInfoData>();
    Player& me = request.Me();
    if (me.Progress.GuildId != 0) return GuildAck::AlreadyInGuild;
    if (me.Progress.RankStage < HVGeneralParam::GuildCreateLevelLimit) return GuildAck::NotReachLevelLimit;
    switch (JudgeName(wish.GuildName, static_cast<size_t>(HVGeneralParam::GuildNameLimit))) {
        case NameVerdict::WrongLength: return GuildAck::InvalidGuildNameLength;
        case NameVerdict::WrongCharacter: return GuildAck::InvalidGuildName;
        case NameVerdict::DirtyWord: return GuildAck::HasDirtyWord;
        case NameVerdict::Good: break;
    }
    // IdOf gives 0 for a name that no guild has.
    if (Guilds::IdOf(_world, wish.GuildName) != 0) return GuildAck::DuplicateGuildName;
    Guild guild{.Name = wish.GuildName};
    if (const GuildAck verdict = Configure(guild, wish); verdict != GuildAck::Success) return verdict;
    // The money is taken last, after each check that can refuse, so a refused founding costs
    // nothing.
    if (!Inventory::Spend(_world, me, {HVCurrencyType::Money, HVGeneralParam::GuildCreateGoldPrice}))
        return GuildAck::NoEnoughMoney;
    return PayloadOf(HVGuildRespCreateInfoData{.GuildInfo = InfoOf(Guilds::Found(_world, guild, me).Id)});
}

Answer GuildService::Join(const Request& request) {
    const auto guild = Guilds::Find(_world, request.Record<HVGuildReqJoinInfoData>().GuildId);
    Player& me = request.Me();
    if (me.Progress.GuildId != 0) return GuildAck::AlreadyInGuild;
    if (!guild) return GuildAck::NoGuild;
    if (IsFull(guild->Id)) return GuildAck::ReachMemberLimit;
    if (me.Progress.RankScore < guild->ScoreLimit) return GuildAck::NotReachScoreLimit;
    // The allowance of five a minute is used only by requests that passed the checks above. Free
    // entries and applications draw on the same one.
    if (!_joins.Take(me.Id)) return GuildAck::UnknownError;
    if (guild->ValidateType == HVGuildValidateType::Free) {
        Guilds::Admit(_world, guild->Id, me);
        return PayloadOf(HVGuildRespJoinInfoData{.GuildInfo = InfoOf(guild->Id), .IsValidated = true});
    }
    // TakeApplication runs in any case and removes an earlier application. A new notice goes up
    // only if there was none, or if its notice has left the recent messages, so applying twice in
    // a row doesn't fill the board.
    if (!TakeApplication(guild->Id, me.Id) || !IsOnBoard(_world, guild->Id, me.Id))
        Guilds::Announce(_world, guild->Id, me, HVMsgSubType::Apply);
    // The row is written anew with the present time, so applying again also starts the wait in
    // Update from the beginning.
    _world.Store.Run("INSERT INTO applications VALUES (?, ?, ?)", {guild->Id, me.Id, World::Now().Ticks()});
    return {};  // without the guild, which the client would take for its own
}

bool GuildService::TakeApplication(int64_t guildId, int64_t playerId) {
    // Finding and removing are one statement, so an application can be acted on only once. The
    // returned row tells whether there was one.
    return _world.Store
        .First("DELETE FROM applications WHERE guild = ? AND player = ? RETURNING time", {guildId, playerId})
        .has_value();
}

void GuildService::Update() {
    // Ten seconds is how long an application to a computer president waits at least.
    const DateTime longEnoughAgo = World::Now() - Foundation::TimeSpan::FromSeconds(10);
    // The join picks each guild's president, and only guilds where that is a computer yield rows.
    // The oldest applications come first, so they get the last free places.
    for (const Row& row : _world.Store.Query(
             "SELECT applications.guild, player FROM applications JOIN players ON players.guild = applications.guild "
             "WHERE time <= ? AND is_computer AND privilege = ? ORDER BY time",
             {longEnoughAgo.Ticks(), static_cast<int>(HVGuildPrivilege::President)})) {
        // The application is used up even when the guild turns out to be full. The room is checked
        // for each row, since the one before may have filled the last place.
        if (TakeApplication(row.Number(0), row.Number(1)) && !IsFull(row.Number(0)))
            Guilds::Admit(_world, row.Number(0), _world.Players.Get(row.Number(1)));
    }
}

Answer GuildService::Quit(const Request& request) {
    Player& me = request.Me();
    // The request must name the guild that the player is in, so a request meant for an earlier
    // guild doesn't make the player leave the present one. The test for 0 is needed because a
    // request with id 0 would otherwise match a player without a guild.
    if (me.Progress.GuildId == 0 || me.Progress.GuildId != request.Record<HVGuildReqQuitInfoData>().GuildId)
        return GuildAck::NotInGuild;
    Guilds::Dismiss(_world, me, HVMsgSubType::Quit);
    return {};
}

// --- Officers ---

/// For an applicant it is the yes.
Answer GuildService::SetPrivilege(const Request& request) {
    using enum HVGuildPrivilege;
    const auto wish = request.Record<HVGuildReqSetPrivilegeInfoData>();
    Player& me = request.Me();
    // Manager is enough to let applicants in. Changing a member's rank asks for more further down.
    if (const GuildAck verdict = CheckPrivilege(me, Manager); verdict != GuildAck::Success) return verdict;
    const int64_t guildId = me.Progress.GuildId;
    Player* other = _world.Players.Find(wish.PlayerId);
    // The application is looked for first, and the privilege in the request plays no part then.
    if (other && TakeApplication(guildId, other->Id)) {
        if (IsFull(guildId)) return GuildAck::ReachMemberLimit;
        Guilds::Admit(_world, guildId, *other);
        return {};
    }
    if (!other || other->Progress.GuildId != guildId) return GuildAck::NotInGuild;
    if (other->Privilege() == wish.Privilege) return {};  // another officer has just let the applicant in

    // Handing over the presidency follows rules of its own, because the new president ends up
    // above every rank that the general rule allows.
    const bool isTransfer = wish.Privilege == President;
    const bool isKnown =
        isTransfer || wish.Privilege == Member || wish.Privilege == Manager || wish.Privilege == VicePresident;
    // Only the president can hand over, and only to a vice president. Otherwise the one who acts
    // must be at least vice president and stand above the other: a vice president can change a
    // manager but not another vice president.
    const bool mayDoSo = isTransfer ? me.Privilege() == President && other->Privilege() == VicePresident
                                    : me.Privilege() >= VicePresident && other->Privilege() < me.Privilege();
    if (!isKnown || !mayDoSo) return GuildAck::IllegalGuildPrivilege;
    Guilds::SetPrivilege(_world, *other, wish.Privilege);
    // The old president steps down to vice president, so the guild doesn't end up with two
    // presidents.
    if (isTransfer) Guilds::SetPrivilege(_world, me, VicePresident);
    return {};
}

/// For an applicant it is the no.
Answer GuildService::KickMember(const Request& request) {
    const int64_t otherId = request.Record<HVGuildReqKickMemberInfoData>().PlayerId;
    const Player& me = request.Me();
    if (const GuildAck verdict = CheckPrivilege(me, HVGuildPrivilege::Manager); verdict != GuildAck::Success)
        return verdict;
    // A pending application is simply dropped and no member is touched. This comes before the
    // player lookup, so the refusal doesn't depend on it.
    if (TakeApplication(me.Progress.GuildId, otherId)) return {};
    Player* other = _world.Players.Find(otherId);
    if (!other || other->Progress.GuildId != me.Progress.GuildId) return GuildAck::NotInGuild;
    // Only plain members can be expelled. A manager has to be set back to member first.
    if (other->Privilege() != HVGuildPrivilege::Member) return GuildAck::IllegalGuildPrivilege;
    Guilds::Dismiss(_world, *other, HVMsgSubType::Expell);
    return {};
}

Answer GuildService::SetConfig(const Request& request) {
    const auto wish = request.Record<HVGuildReqSetConfigInfoData>();
    if (const GuildAck verdict = CheckPrivilege(request.Me(), HVGuildPrivilege::Manager); verdict != GuildAck::Success)
        return verdict;
    // The privilege check above has made sure that the player is in a guild, which value() relies
    // on.
    Guild guild = Guilds::Find(_world, request.Me().Progress.GuildId).value();
    const GuildAck verdict = Configure(guild, wish);
    Guilds::Save(_world, guild);
    return verdict;
}

// --- The event ---

void GuildService::OnBattleEnded(const BattleReport& report) {
    if (!_world.Calendar.IsRunning(Activity::GuildEvent, 1, World::Now())) return;
    for (const BattleReport::Fighter* own : report.Counted()) {
        // The guild is read and saved for each fighter, so fighters of one guild add up. From a
        // score of 100, fighters with 5 and 7 cells bring it to 105 and then 112. Fighters without
        // a guild are passed over.
        auto guild = Guilds::Find(_world, _world.Players.Get(own->PlayerId).Progress.GuildId);
        if (!guild) continue;
        guild->RewardScore += own->Cells;
        Guilds::Save(_world, *guild);
    }
}

/// For what the guild reached in the last event; once in an event, whichever guilds the player passes through.
Answer GuildService::GetReward(const Request& request) {
    Player& me = request.Me();
    const auto guild = Guilds::Find(_world, me.Progress.GuildId);
    if (!guild) return GuildAck::NotInGuild;
    // GuildRewardTime holds the end of the event in which the player last took a reward, so the
    // next one has to wait until that moment has passed.
    if (World::Now() <= me.Progress.GuildRewardTime) return GuildAck::GetRewardCoolingDown;
    // The tier depends on the player's own rank stage and on the guild's score from the last
    // event, not on the score now being gathered.
    const auto* tier = HVEventRewardDataMgr::TryGetRewardDataWithArgDown(
        me.Progress.RankStage, HVEventRewardType::GuildReward, guild->LastRewardScore);
    if (!tier || guild->EventEnd < World::Now()) return GuildAck::GetRewardFailed;
    // The mark is kept with the player and not with the guild, so it goes along when the player
    // changes guilds.
    me.Progress.GuildRewardTime = guild->EventEnd;
    if (!Inventory::Reward(_world, me, DrawReward(_world.Tables, tier->RewardType, tier->RewardArg, _world.Chance)))
        return GuildAck::GetRewardFailed;
    // The client hears of the reward through the misc data subsystem too, besides the plain guild
    // answer.
    _world.Clients.Tell(me.Id, SubsystemCategory::HVMiscDataSystem, MiscDataCode::RespGetGuildReward,
                        HVMiscDataRespPayloadHelper::CreatePayload(HVMiscDataAck::Success));
    _world.TellProgress(me);
    return {};
}

}  // namespace Tavro::DevServer
