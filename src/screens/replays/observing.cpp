/*
 * Lets the player wait for someone's next battle or join a guild member's running one.
 * Reservations go from the search box or a guild row through SearchBattle to the shared
 * BattleReservation, whose events come back to show the wait or a refusal. The guild list asks for
 * its members' activity when enabled, fills its rows from the answer, and asks again after a
 * refused join or reservation. Joins go straight to HVObserverAgent, but their refusals are shown
 * by the same CheckObserverAck.
 */
#include "screens/replays/observing.h"

#include <utility>

#include "battle/session/replay_agent.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/input_field.h"
#include "engine/canvas/text.h"
#include "engine/core/game.h"
#include "flow/machine/game_flow.h"
#include "foundation/text.h"
#include "framework/debug_logger.h"
#include "framework/script_localization.h"
#include "screens/social/head_icon.h"
#include "screens/social/social_texts.h"
#include "services/agents/guild_agent.h"
#include "services/agents/misc_data_agent.h"
#include "ui/dialog/refusal.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

// Both requests can bring a battle, so the button is locked for either one, whichever button sent
// it.
void LockWhileBattleIsDue(const Engine::Ref<Engine::Button>& button) {
    if (!button) return;
    HVReplayAgent::Instance().LockWhileAwaited(*button, {ReplayCode::ReqGetOneReplay});
    HVObserverAgent::Instance().LockWhileAwaited(*button, {ObserverCode::ReqJoin});
}

bool IsBattleOpening() {
    const auto* flow = GameFlow::Controller();
    return flow && flow->GetBool(GameFlow::EnterGameplay);
}

void UIReplaySearch::OnCreate() {
    BattleReservation& reservation = BattleReservation::Current();
    reservation.OnTarget.Add(this, &UIReplaySearch::ShowTarget);
    reservation.OnAnswer.Add(this, [this](HVObserverAck ack) {
        CheckObserverAck(ack);
        // The callback is taken out before it runs, so it is called at most once and may itself
        // start a new search with its own callback.
        std::exchange(_resultCallback, nullptr).Notify(ack);
    });
    // OnTarget tells only of later changes, while a reservation from before this screen may still
    // be held.
    ShowTarget();
}

void UIReplaySearch::OnDestroy() {
    // Nobody would see it any more.
    if (!Engine::Game::Current().IsQuitting()) OnCancelSearch();
}

void UIReplaySearch::OnClickSearchBtn() {
    int64_t id = 0;
    if (!Foundation::ParseNumber(_input->Content(), id)) return UISafeSet::SetActive(_idError, true);
    if (id != OwnPlayerId()) return SearchBattle(id);
    UISafeSet::SetActive(_customWindow, true);
    UISafeSet::SetText(_customErrorString, Framework::ScriptLocalization::Get("UI/Refusal/SamePlayer"));
}

// Accepts ids that are ten characters long in decimal: 1234567890 passes, 12345 raises the id
// notice. A new search replaces the callback of one still waiting, which is then never told.
void UIReplaySearch::SearchBattle(int64_t playerId, Foundation::Handler<void(HVObserverAck)> onResult) {
    if (IsBattleOpening()) return;
    if (!CheckID(std::to_string(playerId))) return UISafeSet::SetActive(_idError, true);
    _resultCallback = std::move(onResult);
    BattleReservation::Current().SetTarget(playerId);
}

void UIReplaySearch::OnCancelSearch() { BattleReservation::Current().SetTarget(0); }

// Target falls back to the reservation still held, so after a cancel the wait stays visible until
// the servers confirm.
void UIReplaySearch::ShowTarget() {
    const int64_t target = BattleReservation::Current().Target();
    UISafeSet::SetActive(_searchingUI, target != 0);
    if (target) UISafeSet::SetText(_targetName, target);
}

void UIReplaySearch::CheckObserverAck(HVObserverAck ack) {
    switch (ack) {
        case HVObserverAck::Success: return;
        case HVObserverAck::TooManyObserver: UISafeSet::SetActive(_tooManyObserver, true); break;
        case HVObserverAck::AccountPriorityTooLow: UISafeSet::SetActive(_accountPriorityTooLow, true); break;
        case HVObserverAck::NoTarPlayer: UISafeSet::SetActive(_targetNotExist, true); break;
        case HVObserverAck::InvalidBattlefieldUid:
        case HVObserverAck::NoBattlefieldOnPlayer:
        case HVObserverAck::BattlefieldUidCheckFailed: UISafeSet::SetActive(_battleFieldNoExist, true); break;
        // Takes the remaining codes, such as the UnknownError that BattleReservation gives for
        // silence; the text is found by the code's name.
        default:
            UISafeSet::SetActive(_customWindow, true);
            UISafeSet::SetText(_customErrorString, Core::UI::RefusalText(Foundation::EnumName(ack)));
    }
}

void UIReplaySearch::Describe(Engine::Type<UIReplaySearch>& type) {
    using Self = UIReplaySearch;
    type.Required(TAVRO_MEMBERS(Self, _input));
    type.Fields(TAVRO_MEMBERS(Self, _searchingUI, _targetName, _tooManyObserver, _targetNotExist,
                              _accountPriorityTooLow, _idError, _customWindow, _customErrorString,
                              _battleFieldNoExist));
    type.Operation("OnClickSearchBtn", &Self::OnClickSearchBtn).Operation("OnCancelSearch", &Self::OnCancelSearch);
}

void UIReplayGuildUnit::RefreshUI(const HVPlayerActivityData& member) {
    UISafeSet::SetText(_name, PlayerWords(member.PlayerName));
    UISafeSet::SetText(_rankScore, member.RankScore);
    UISafeSet::SetActive(_fighting, member.IsBattling);
    UISafeSet::SetActive(_observedBtn, member.IsBattling);
    UISafeSet::SetActive(_online, !member.IsBattling);
    UISafeSet::SetActive(_reservationBtn, !member.IsBattling);
    SetHeadIcon(_headIcon, member.HeadIconId);
    // The click handlers work from this copy, and refuse to act before the first refresh.
    _data = member;
}

void UIReplayGuildUnit::OnObservedBtnClick() {
    if (!_data) return Framework::DebugLogger::LogError("[UIReplayGuildUnit.OnObservedBtnClick] data is null.");
    // The listeners get a copy of their own, because a refresh during the event would overwrite
    // _data under their reference.
    OnObservedBtnClickEvent(HVPlayerActivityData(*_data));
}

void UIReplayGuildUnit::OnReservationBtnClick() {
    if (!_data) return Framework::DebugLogger::LogError("[UIReplayGuildUnit.OnReservationBtnClick] data is null.");
    OnReservationBtnClickEvent(_data->PlayerId);
}

void UIReplayGuildUnit::Describe(Engine::Type<UIReplayGuildUnit>& type) {
    using Self = UIReplayGuildUnit;
    type.Inherit<UIUnit>();
    type.Fields(TAVRO_MEMBERS(Self, _headIcon, _name, _rankScore, _fighting, _online, _observedBtn, _reservationBtn));
    type.Operation("OnObservedBtnClick", &Self::OnObservedBtnClick);
    type.Operation("OnReservationBtnClick", &Self::OnReservationBtnClick);
}

void UIReplayGuildGroup::OnCreate() {
    UIGroup::OnCreate();
    _guildMemberDatas.Bind(*this, &UIReplayGuildUnit::RefreshUI, [this](UIReplayGuildUnit& unit) {
        unit.OnObservedBtnClickEvent.Add(this, &UIReplayGuildGroup::OnObserved);
        unit.OnReservationBtnClickEvent.Add(this, &UIReplayGuildGroup::OnReservation);
    });
    HVPlayerActivityAgent::Instance().OnRespQueryPlayerActivityCallback.Add(
        this, &UIReplayGuildGroup::OnPlayerActivityCallback);
}

void UIReplayGuildGroup::OnPlayerActivityCallback(const std::vector<HVPlayerActivityAgent::Entry>& entries) {
    // The agent's event reaches hidden lists too; skipping it loses nothing, as OnEnable asks
    // anew.
    if (!IsActiveAndEnabled()) return;
    std::vector<HVPlayerActivityData> online;
    for (const auto& [player, references] : entries) {
        // The player may be among the members asked about, and is left out by name.
        if (player.IsOnline && player.PlayerName != HVMiscDataAgent::Instance().PlayerName) online.push_back(player);
    }
    // Has to be read before the list is moved away below.
    UISafeSet::SetActive(_noGuildMemberOnline, online.empty());
    _guildMemberDatas.Show(std::move(online));
}

void UIReplayGuildGroup::OnObserved(const HVPlayerActivityData& member) {
    if (IsBattleOpening()) return;
    HVObserverAgent& observers = HVObserverAgent::Instance();
    // Removing first keeps a single subscription when a second join is sent before the first is
    // answered; otherwise one answer would be handled twice.
    observers.OnEventJoinAck.Remove(this, &UIReplayGuildGroup::OnObserverJoinAck);
    observers.OnEventJoinAck.Add(this, &UIReplayGuildGroup::OnObserverJoinAck);
    observers.SendReqJoin(member.PlayerId, member.BattleFieldUid, member.ServerName, this);
}

void UIReplayGuildGroup::OnObserverJoinAck(HVObserverAck ack) {
    // Subscribed only for the length of a join, so that answers to joins begun elsewhere at other
    // times aren't reported here.
    HVObserverAgent::Instance().OnEventJoinAck.Remove(this, &UIReplayGuildGroup::OnObserverJoinAck);
    _uiReplaySearch->CheckObserverAck(ack);
    OnSearchBattleResult(ack);
}

void UIReplayGuildGroup::OnReservation(int64_t playerId) {
    _uiReplaySearch->SearchBattle(playerId, {this, &UIReplayGuildGroup::OnSearchBattleResult});
}

void UIReplayGuildGroup::OnEnable() {
    UIGroup::OnEnable();
    SendReqPlayerSearch();
}

void UIReplayGuildGroup::SendReqPlayerSearch() {
    const auto& guild = HVGuildAgent::Instance().SelfGuildInfo();
    // No guild and a guild without members look the same: the welcome text shows and nothing is
    // requested.
    const bool hasMembers = guild && guild->MemberCount > 0;
    UISafeSet::SetActive(_welcomeJoinGuildText, !hasMembers);
    if (!hasMembers) return;
    std::vector<int64_t> ids;
    for (const auto& member : guild->MemberList)
        ids.push_back(member.PlayerId);
    HVPlayerActivityAgent::Instance().SendReqPlayerSearch(ids, /*imminent=*/true);
}

// A refusal suggests that the rows are out of date, for instance because a battle has ended, so
// they are fetched again. On success the list stays.
void UIReplayGuildGroup::OnSearchBattleResult(HVObserverAck ack) {
    if (ack != HVObserverAck::Success) SendReqPlayerSearch();
}

void UIReplayGuildGroup::Describe(Engine::Type<UIReplayGuildGroup>& type) {
    using Self = UIReplayGuildGroup;
    type.Inherit<UIGroup>();
    type.Required(TAVRO_MEMBERS(Self, _uiReplaySearch));
    type.Fields(TAVRO_MEMBERS(Self, _welcomeJoinGuildText, _noGuildMemberOnline));
}

}  // namespace Tavro::Gameplay::Halvane
