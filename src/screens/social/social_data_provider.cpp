#include "screens/social/social_data_provider.h"

#include <algorithm>
#include <deque>
#include <utility>

#include "engine/core/game.h"
#include "foundation/text.h"
#include "framework/message_cmd.h"
#include "framework/script_localization.h"
#include "records/chat_markup.h"
#include "services/of_player.h"
#include "simulation/catalogue/game_parameters.h"
#include "ui/dialog/ask.h"

namespace Tavro::Gameplay::Halvane {
namespace {

/// Hears the answers to those who come and go, which may arrive when the screen that asked has closed. Whoever signs in
/// next may be another player, who has applied nowhere.
class GuildApplications : public Foundation::Tracked {
public:
    GuildApplications() {
        HVGuildAgent::Instance().OnJoin.Add(this, &GuildApplications::OnAnswer);
        HVGuildAgent::Instance().OnQuit.Add(this, &GuildApplications::OnQuit);
        HVGuildAgent::Instance().OnCreate.Add(this, [this](HVGuildProxyAck ack, const HVGuildAgent::Guild&) {
            if (ack == HVGuildProxyAck::Success) AwaitsOfficer = false;
        });
        HVGuildAgent::Instance().OnServerFailure.Add(this, [this](HVGuildProxyCommand answer) {
            if (answer == HVGuildProxyCommand::RespJoin) OnAnswer(HVGuildProxyAck::UnknownError, std::nullopt);
            if (answer == HVGuildProxyCommand::RespQuit) OnQuit(HVGuildProxyAck::UnknownError);
        });
        Core::IGameServerConnection::OnForgetPlayer().Add(this, [this] {
            Unanswered.clear();
            IsLeaving = AwaitsOfficer = false;
        });
    }

    std::deque<int64_t> Unanswered;
    /// The player goes of his own will, and needn't be told that he is out.
    bool IsLeaving = false;
    /// Some guild will let the player in at any time, or never.
    bool AwaitsOfficer = false;

private:
    void OnQuit(HVGuildProxyAck ack) {
        if (ack != HVGuildProxyAck::Success) IsLeaving = false;
    }
    void OnAnswer(HVGuildProxyAck ack, const HVGuildAgent::Guild& joined) {
        if (Unanswered.empty()) return;
        if (ack == HVGuildProxyAck::Success) AwaitsOfficer = !joined;
        if (ack != HVGuildProxyAck::Success) std::erase(HVMiscDataAgent::Instance().AppliedGuildIds, Unanswered.back());
        Unanswered.pop_back();
    }
};

}  // namespace

auto UISocialDataProvider::Battle() -> Invitation& { return Core::OfPlayer<Invitation>(); }

void UISocialDataProvider::Init() {
    if (std::exchange(_isBound, true)) return;
    if (!reportAgent) reportAgent.emplace();
    Engine::Game::Current().System<GuildApplications>();  // it hears of a refusal before the screen does
    OnGuildQuit().Add(this, &UISocialDataProvider::ResetAppliedGuilds);
    MiscInfoDataCallback().Add(this, &UISocialDataProvider::SetGuildEssentialData);
    SetGuildEssentialData();
    Battle().BattleMessage.clear();
}

void UISocialDataProvider::Release() {
    if (!std::exchange(_isBound, false)) return;
    _gate.Release();
    ReleaseMiscDataAgent();
    ReleaseMatchAgent();
    ReleasePlayerActivityAgent();
    ReleaseGuildAgent();
}

void UISocialDataProvider::ReleaseMiscDataAgent() {
    MiscInfoDataCallback().Remove(this, &UISocialDataProvider::SetGuildEssentialData);
}

void UISocialDataProvider::ReleaseMatchAgent() { StopRoutine(_battleWaiting); }

void UISocialDataProvider::ReleaseGuildAgent() {
    OnGuildQuit().Remove(this, &UISocialDataProvider::ResetAppliedGuilds);
}

void UISocialDataProvider::OnDestroy() {
    Release();
    Battle().MatchKey.clear();
}

// ---- Guilds

void UISocialDataProvider::SetGuildEssentialData() {
    const HVMiscDataInfoData* record = Records().MiscInfoData();
    if (!record) return;
    const int64_t formerGuild = std::exchange(Guilds().SelfGuildId, record->GuildId);
    Guilds().SelfGuildPrivilege = record->GuildPrivilege;
    RankScore = record->RankScore;
    auto& applications = Engine::Game::Current().System<GuildApplications>();
    if (formerGuild <= 0 && GuildId() > 0 && std::exchange(applications.AwaitsOfficer, false))
        MessageSystem::MessageCmd::SystemMsg.BroadcastIfHeard("UI/Guild/Admitted");
    if (formerGuild > 0 && formerGuild != GuildId()) {
        // Who is expelled gets no answer that would say so.
        SelfGuildInfo().reset();
        std::erase(Records().AppliedGuildIds, formerGuild);
        if (!std::exchange(applications.IsLeaving, false))
            Core::UI::ShowNotice(Framework::ScriptLocalization::Get("UI/Lobby/Guild"),
                                 Framework::ScriptLocalization::Get("UI/Guild/Expelled"));
    }
    if (!SelfGuildInfo() && GuildId() > 0) GetDataGuild(GuildId());
}

bool UISocialDataProvider::HasAppliedTo(int64_t guildId) const {
    return std::ranges::count(AppliedGuildIds(), guildId) > 0;
}

bool UISocialDataProvider::IsOfficer() const {
    using enum HVGuildPrivilege;
    return GuildPrivilege() == Manager || GuildPrivilege() == VicePresident || GuildPrivilege() == President;
}

ClientErrCode UISocialDataProvider::CreateGuild(std::string name, int32_t badgeindex, int32_t rankscore,
                                                HVGuildValidateType applymethod, std::string announce) {
    const HVMiscDataInfoData* record = Records().MiscInfoData();
    if (!record) return ClientErrCode::UnknownError;
    if (record->RankStage < HVGeneralParam::GuildCreateLevelLimit) return ClientErrCode::CreateRestrict;
    if (record->Money < HVGeneralParam::GuildCreateGoldPrice) return ClientErrCode::LackGold;
    Guilds().SendReqGuildCreate(std::move(name), badgeindex, rankscore, applymethod, std::move(announce));
    return ClientErrCode::cmdSuccess;
}

void UISocialDataProvider::JoinGuild(int64_t guildId) {
    if (!Guilds().SendReqGuildJoin(guildId)) return;
    Engine::Game::Current().System<GuildApplications>().Unanswered.push_front(guildId);
    if (!HasAppliedTo(guildId)) Records().AppliedGuildIds.push_back(guildId);
}

void UISocialDataProvider::QuitGuild() {
    // An earlier request may still be under way when this one can't be sent.
    if (Guilds().SendReqGuildQuit(GuildId())) Engine::Game::Current().System<GuildApplications>().IsLeaving = true;
}

void UISocialDataProvider::ResetAppliedGuilds(HVGuildProxyAck ack) {
    if (ack == HVGuildProxyAck::Success) Records().AppliedGuildIds.clear();
}

bool UISocialDataProvider::SetGuildConfig(int32_t badge, int32_t scoreLimit, HVGuildValidateType validateType,
                                          std::string announce) {
    return Guilds().SendReqGuildSetConfig(badge, scoreLimit, validateType, std::move(announce));
}

void UISocialDataProvider::SearchGuild(std::string pattern) {
    pattern.empty() ? QueryGuildInitial() : Guilds().SendReqGuildSearch(std::move(pattern));
}

void UISocialDataProvider::GetDataGuild(int64_t guildId) {
    if (!Guilds().IsWaiting()) Guilds().SendReqGuildGetData(guildId);
}

void UISocialDataProvider::SetIdxGuildInfo(int32_t index) {
    if (index < 0) {
        Guilds().SendReqGuildGetData(GuildId());
    } else if (std::cmp_less(index, GuildList().size())) {
        Guilds().SendReqGuildGetData(GuildList()[static_cast<size_t>(index)].GuildId);
    }
    Guilds().SetQueryGuildInfoIdx(index);
}

HVGuildAgent::Guild UISocialDataProvider::CurrentQueryGuildInfo() const {
    const int32_t index = IdxGuildInfo();
    if (index == HVGuildAgent::QueriedGuildIdx) return Guilds().CurrentQueryGuildInfo();
    if (index < 0) return SelfGuildInfo();
    if (std::cmp_less(index, GuildList().size())) return GuildList()[static_cast<size_t>(index)];
    return std::nullopt;
}

ClientErrCode UISocialDataProvider::GetClientErrCode(HVGuildProxyAck ack) {
    using enum HVGuildProxyAck;
    switch (ack) {
        case Success: return ClientErrCode::cmdSuccess;
        case NoEnoughMoney: return ClientErrCode::LackGold;
        case NotReachLevelLimit: return ClientErrCode::CreateRestrict;
        case DuplicateGuildName: return ClientErrCode::NameDuplicate;
        case InvalidGuildName:
        case HasDirtyWord: return ClientErrCode::ForbiddenWords;
        case InvalidGuildNameLength: return ClientErrCode::NameLengthInvalid;
        case NoGuild:
        case GuildExpired: return ClientErrCode::GuildExpired;
        case ReachMemberLimit: return ClientErrCode::MemberFull;
        case IllegalGuildPrivilege: return ClientErrCode::IllegalGuildPrivilege;
        default: return ClientErrCode::UnknownError;
    }
}

// ---- The guild's board

void UISocialDataProvider::SendChatGuildMessage(std::string mesg) {
    HVChatManager::Instance().SendMessage(HVMsgData::Pack({HVMsgType::Normal, HVMsgSubType::Text, std::move(mesg)}), 0);
}

void UISocialDataProvider::SendStickerGuildMessage(std::string spritemesg) {
    HVChatManager::Instance().SendMessage(
        HVMsgData::Pack({HVMsgType::Normal, HVMsgSubType::Stamp, std::move(spritemesg)}), 0);
}

// ---- Guild battles

void UISocialDataProvider::SetMatchTarget(const std::string& battlemessage, int64_t enemyId) {
    Battle().EnemyId = enemyId;
    if (!battlemessage.empty()) Battle().BattleMessage = battlemessage;
}

void UISocialDataProvider::ReceiveBattleMatchMsg(const std::vector<std::string>& strbattle) {
    Invitation& battle = Battle();
    std::string* const texts[] = {&battle.BattleMessage, &battle.MatchKey, &battle.EnemyName};
    for (size_t i = 0; i < std::min(strbattle.size(), std::size(texts)); ++i)
        *texts[i] = strbattle[i];
    int64_t enemyId = 0;
    if (strbattle.size() < 4 || !Foundation::ParseNumber(strbattle[3], enemyId)) return;
    battle.EnemyId = enemyId;
    BattleType = enemyId > 0 ? BattleInviteMode::BattlePVP : BattleInviteMode::BattleAll;
    OnInvitedMatch();
}

void UISocialDataProvider::SendReqMatch() {
    Rooms().SendReqCreateRoom(PvpRoomType::Guild, Battle().BattleMessage, Battle().EnemyId);
    StopRoutine(_battleWaiting);
    _battleWaiting = StartRoutine(GoBattleWaiting());
}

void UISocialDataProvider::SendBattleGuildJoin() {
    if (Battle().MatchKey.empty()) return;
    Rooms().SendReqJoinRoom(PvpRoomType::Guild, Battle().MatchKey, PvpRoomJoinType::Fighter);
    StopRoutine(_battleWaiting);
    _battleWaiting = StartRoutine(GoBattleWaiting());
}

Engine::Routine UISocialDataProvider::GoBattleWaiting() {
    while (Rooms().IsRoomDue())
        co_await Engine::NextFrame();
    if (!OwnRoom()) co_return;  // it was refused
    Rooms().SendReqSetReady(true);
    if (!Rooms().IsOwner()) co_return;
    while (OwnRoom()) {
        const bool isReady = OwnRoom()->FighterList().size() >= 2 && OwnRoom()->IsAllReady();
        if (isReady) Rooms().SendReqStartMatch();
        co_await Engine::Seconds(isReady ? 1 : 0);  // it is refused when the opponent has just left
    }
}

bool UISocialDataProvider::SendBattleGuildCancel() {
    ReleaseMatchAgent();
    Battle().BattleMessage.clear();
    Battle().EnemyName.clear();
    Battle().EnemyId = 0;
    if (OwnRoom()) Rooms().SendReqSetReady(false);
    return Rooms().QuitRoom();
}

}  // namespace Tavro::Gameplay::Halvane
