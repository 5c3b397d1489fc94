#include "screens/guild_battle/room_battle_entry.h"

#include <string>

#include "engine/canvas/text.h"
#include "engine/core/type_registry.h"
#include "foundation/format.h"
#include "foundation/text.h"
#include "framework/debug_logger.h"
#include "framework/script_localization.h"
#include "screens/guild/guild_detail.h"
#include "screens/rooms/room_panels.h"
#include "screens/social/social_texts.h"
#include "simulation/catalogue/game_parameters.h"
#include "ui/dialog/refusal.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

using Framework::ScriptLocalization::Get;

void UIGuildChooseDeckHelper::Start() {
    DeckShowcase::Start();
    _dataProvider->OnCreateGuildBattle().Add(this, &UIGuildChooseDeckHelper::OnRespMatch);
    _dataProvider->OnJoinGuildBattle().Add(this, &UIGuildChooseDeckHelper::OnRespMatch);
    PvpRoomAgent::Instance().OnLeavePvPRoom.Add(this, [this](RoomAck ack) {
        if (ack == RoomAck::NoRoom && !_gate.IsBusy()) BackOut("UI/Room/Ended");
    });
    PvpRoomAgent::Instance().OnMemberListUpdate.Add(this, [this] {
        // Who has opened the room may be slow to start the battle.
        const auto* room = _dataProvider->OwnRoom();
        const bool isGuest = room && !PvpRoomAgent::Instance().IsOwner();
        UISafeSet::SetText(_waitingHint, isGuest ? AwaitedIn(*room) : Get("UI/DeckChoice/SearchingHint"));
    });
    _dataProvider->MiscInfoDataCallback().Add(this, [this] {
        const bool isForGuild = !PvpRoomAgent::Instance().IsTournamentMode;
        if (isForGuild && _dataProvider->GuildId() <= 0) _backToLobby->DoForward();  // the player has been expelled
    });
}

void UIGuildChooseDeckHelper::OnDestroy() {
    PvpRoomAgent::Instance().QuitRoom();
    PvpRoomAgent::Instance().IsTournamentMode = false;
}

void UIGuildChooseDeckHelper::AwaitAnswer() {
    const auto unblock = [link = _finishWaiting](bool) {
        if (link) link->SendMessage();
    };
    if (!_gate.IsBusy() && _gate.Begin(unblock)) _startWaiting->SendMessage();
}

// ---- Going in

void UIGuildChooseDeckHelper::GoMatchBattle() {
    ClearCardSelection();
    // The last room's key is no longer good, and how it was left may be told only now.
    UISafeSet::SetText(_keyReminder, "");
    PvpRoomAgent::Instance().OnLeavePvPRoom.Remove(this, &UIGuildChooseDeckHelper::LeaveTournamentRoomResult);
    PvpRoomAgent::Instance().OnLeavePvPRoom.Remove(this, &UIGuildChooseDeckHelper::LeaveGuildRoomResult);
    AwaitAnswer();
    PvpRoomAgent::Instance().IsTournamentMode ? GoTouramentBattle() : GoGuildBattle();
}

void UIGuildChooseDeckHelper::GoGuildBattle() {
    UISocialDataProvider::Battle().MatchKey.empty() ? _dataProvider->SendReqMatch()
                                                    : _dataProvider->SendBattleGuildJoin();
}

void UIGuildChooseDeckHelper::OnRespMatch(RoomAck ack) {
    if (ack == RoomAck::Success) return _gate.Complete(true);
    Framework::DebugLogger::LogError("[UIGuildChooseDeckHelper.OnRespMatch] ackCode = {0}", ack);
    BackOut("HV2/Social/RoomNotExist");
}

void UIGuildChooseDeckHelper::BackOut(std::string_view reason) {
    DoClick(_cancelMatchButton.Get());
    UIGuildDetailHelper::UIPopup(Get(reason));
    _gate.Complete(true);
    const bool isGuest = !UISocialDataProvider::Battle().MatchKey.empty();
    if (isGuest) _backToLobby->DoForward();  // where the open invitations are
}

void UIGuildChooseDeckHelper::GoTouramentBattle() {
    PvpRoomAgent& rooms = PvpRoomAgent::Instance();
    if (rooms.IsTournamentHost)
        return rooms.SendReqTournamentRoom({this, &UIGuildChooseDeckHelper::TournamentRoomResult});
    rooms.OnTournamentJoin.Add(this, &UIGuildChooseDeckHelper::TournamentJoinResult);
    rooms.SendReqJoinTournament(rooms.TournamentRoomKey);
}

void UIGuildChooseDeckHelper::TournamentRoomResult(RoomAck ack, const std::string& key) {
    ack == RoomAck::Success ? ShowTournamentKey(key) : InvalidRoomKey();
    _gate.Complete(true);
}

void UIGuildChooseDeckHelper::TournamentJoinResult(RoomAck ack) {
    PvpRoomAgent::Instance().OnTournamentJoin.Remove(this, &UIGuildChooseDeckHelper::TournamentJoinResult);
    if (ack != RoomAck::Success) InvalidRoomKey();
    _gate.Complete(true);
}

void UIGuildChooseDeckHelper::ShowTournamentKey(const std::string& key) {
    UISafeSet::SetText(_tournamentRoomKeyField, PlayerWords(key));
    UISafeSet::SetText(_keyReminder, Foundation::Format(Get("UI/Tournament/Reminder"), PlayerWords(key)));
    UISafeSet::SetActive(_showTournamentRoomKeyWindow, true);
}

void UIGuildChooseDeckHelper::InvalidRoomKey() { UISafeSet::SetActive(_wrongTournamentRoomKeyWindow, true); }

// ---- Backing out

void UIGuildChooseDeckHelper::CancelMatchBattle() {
    PvpRoomAgent& rooms = PvpRoomAgent::Instance();
    const bool isTournament = rooms.IsTournamentMode;
    if (!(isTournament ? rooms.QuitRoom() : _dataProvider->SendBattleGuildCancel())) {  // no answer is to come
        if (isTournament) _backToLobby->DoForward();
        return;
    }
    const auto handler = isTournament ? &UIGuildChooseDeckHelper::LeaveTournamentRoomResult
                                      : &UIGuildChooseDeckHelper::LeaveGuildRoomResult;
    rooms.OnLeavePvPRoom.Remove(this, handler);  // an earlier one may have got no answer
    rooms.OnLeavePvPRoom.Add(this, handler);
    AwaitAnswer();
}

void UIGuildChooseDeckHelper::LeaveTournamentRoomResult(RoomAck ack) {
    PvpRoomAgent::Instance().OnLeavePvPRoom.Remove(this, &UIGuildChooseDeckHelper::LeaveTournamentRoomResult);
    OnLeft(ack);
    if (ack == RoomAck::Success) _backToLobby->DoForward();
}

void UIGuildChooseDeckHelper::LeaveGuildRoomResult(RoomAck ack) {
    PvpRoomAgent::Instance().OnLeavePvPRoom.Remove(this, &UIGuildChooseDeckHelper::LeaveGuildRoomResult);
    OnLeft(ack);
}

void UIGuildChooseDeckHelper::OnLeft(RoomAck ack) {
    _gate.Complete(true);
    if (ack != RoomAck::Success) UIGuildDetailHelper::UIPopup(Core::UI::RefusalText(Foundation::EnumName(ack)));
}

void UIGuildChooseDeckHelper::Describe(Engine::Type<UIGuildChooseDeckHelper>& type) {
    using Self = UIGuildChooseDeckHelper;
    type.Inherit<DeckShowcase>();
    type.Required(TAVRO_MEMBERS(Self, _dataProvider, _startWaiting, _finishWaiting, _backToLobby));
    type.Fields(TAVRO_MEMBERS(Self, _cancelMatchButton, _showTournamentRoomKeyWindow, _wrongTournamentRoomKeyWindow,
                              _tournamentRoomKeyField, _keyReminder, _waitingHint));
    type.Operation("GoMatchBattle", &Self::GoMatchBattle);
    type.Operation("CancelMatchBattle", &Self::CancelMatchBattle);
}

// ---- Tournaments

void UITournamentBattleCreate::OnCreate() {
    UISafeSet::SetText(_lentCards,
                       Foundation::Format(Get("UI/Tournament/Lent"), HVGeneralParam::TournamentHandCardLevel));
}

void UITournamentBattleCreate::GoCreate() {
    PvpRoomAgent::Instance().IsTournamentMode = PvpRoomAgent::Instance().IsTournamentHost = true;
    SceneHelper->DoForward();
}

void UITournamentBattleCreate::Describe(Engine::Type<UITournamentBattleCreate>& type) {
    using Self = UITournamentBattleCreate;
    type.Required(TAVRO_MEMBERS(Self, SceneHelper));
    type.Fields(TAVRO_MEMBERS(Self, _lentCards));
    type.Operation("GoCreate", &Self::GoCreate);
}

void UITournamentBattleApply::OnCreate() {
    // The answer doesn't name the key.
    if (ConfirmBtn) PvpRoomAgent::Instance().LockWhileAwaited(*ConfirmBtn, {HVPvpRoomProxyCommand::ReqQueryTournament});
}

void UITournamentBattleApply::CheckRoomKey() {
    constexpr size_t keyLength = 4;
    _roomKeyCache = Foundation::ToLowerAscii(IdField->Content());
    if (Foundation::ToUtf16(_roomKeyCache).size() != keyLength) return OnInvalidRoomId();
    PvpRoomAgent::Instance().SendReqQueryTournament(_roomKeyCache);
    PvpRoomAgent::Instance().OnTournamentCheck.Add(this, &UITournamentBattleApply::RoomCheckResult);
}

void UITournamentBattleApply::RoomCheckResult(RoomAck ack) {
    PvpRoomAgent& rooms = PvpRoomAgent::Instance();
    rooms.OnTournamentCheck.Remove(this, &UITournamentBattleApply::RoomCheckResult);
    if (ack != RoomAck::Success) return OnInvalidRoomId();
    rooms.TournamentRoomKey = _roomKeyCache;
    rooms.IsTournamentMode = true;
    rooms.IsTournamentHost = false;
    SceneHelper->DoForward();
}

void UITournamentBattleApply::Describe(Engine::Type<UITournamentBattleApply>& type) {
    using Self = UITournamentBattleApply;
    type.Required(TAVRO_MEMBERS(Self, IdField));
    type.Fields(TAVRO_MEMBERS(Self, ConfirmBtn, CancelBtn));
    type.Required(TAVRO_MEMBERS(Self, ErrorPopup, SceneHelper));
    type.Operation("CheckRoomKey", &Self::CheckRoomKey);
}

}  // namespace Tavro::Gameplay::Halvane
