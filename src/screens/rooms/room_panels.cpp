#include "screens/rooms/room_panels.h"

#include <algorithm>

#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/input_field.h"
#include "engine/canvas/text.h"
#include "flow/machine/game_flow.h"
#include "foundation/text.h"
#include "framework/console_logger.h"
#include "framework/script_localization.h"
#include "framework/translated.h"
#include "screens/social/social_texts.h"
#include "services/agents/pvp_room_agent.h"
#include "ui/dialog/ask.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

using Framework::ScriptLocalization::Translated;

// ---- The list

void RoomListUIController::OnCreate() {
    _roomItems.Bind(*ContentRoot, [](RoomItemUI& item, const auto& room) { item.Init(room); });
    _roomItems.OnClick.Add(this, &RoomListUIController::OnRoomItemClick);
    // Also heard once the list has been closed: the player is in the room by then, and must be able to leave it.
    PvpRoomAgent::Instance().OnJoinPvPRoom.Add(this, [this](RoomAck ack) {
        if (ack == RoomAck::AlreadyHasRoom && PvpRoomAgent::Instance().OwnRoom()) return;  // a second tap's answer
        if (!InfoPanel->ShowFailure(ack)) OnEnterRoom();
    });
}

void RoomListUIController::OnDisable() {
    UISafeSet::SetActive(ConnectingPanel, true);
    UISafeSet::SetActive(_empty, false);
    UISafeSet::SetActive(ContentRoot, false);
}

Engine::Routine RoomListUIController::KeepFresh() {
    while (true) {
        co_await Engine::Seconds(3);
        PvpRoomAgent::Instance().SendReqGetRoomList(PvpRoomAgent::Instance().RequestRoomType());
    }
}

void RoomListUIController::ShowRooms(const MatchByRoom::PvpRoomBaseListInfoData& list) {
    const auto type = static_cast<uint8_t>(PvpRoomAgent::Instance().RequestRoomType());
    const bool isOfOtherType = !list.RoomList.empty() && list.RoomList.front().RoomType != type;  // asked for earlier
    if (!IsWanted || isOfOtherType) return;
    Object().SetActive(true);
    UISafeSet::SetActive(ConnectingPanel, false);
    UISafeSet::SetActive(_empty, list.RoomList.empty());
    UISafeSet::SetActive(ContentRoot, true);
    _roomItems.Show({list.RoomList.begin(), list.RoomList.end()});
}

void RoomListUIController::OnRoomItemClick(RoomItemUI&, const MatchByRoom::PvpRoomBaseInfoData& room) {
    const auto joinAs = [key = room.RoomKey](PvpRoomJoinType role) {
        return [key, role] {
            PvpRoomAgent::Instance().SendReqJoinRoom(PvpRoomAgent::Instance().RequestRoomType(), key, role);
        };
    };
    ConfirmMsgUI->ShowMsg("", "", ConfirmMsgUIController::ConfirmType::CancelAndConfirm,
                          {this, joinAs(PvpRoomJoinType::Observer)}, {this, joinAs(PvpRoomJoinType::Fighter)});
}

void RoomListUIController::OnEnterRoom() {
    ConfirmMsgUI->Close();
    Close();
    WaitingRoomPanel->SetActive(true);
}

void RoomListUIController::Close() {
    IsWanted = false;
    Object().SetActive(false);
}

void RoomListUIController::Describe(Engine::Type<RoomListUIController>& type) {
    using Self = RoomListUIController;
    type.Required(TAVRO_MEMBERS(Self, WaitingRoomPanel, ContentRoot, ConfirmMsgUI, InfoPanel));
    type.Fields(TAVRO_MEMBERS(Self, ConnectingPanel, _empty));
}

// ---- The waiting room

std::string AwaitedIn(const MatchByRoom::PvpRoom& room) {
    using Framework::ScriptLocalization::Get;
    if (room.FighterList().size() < 2 || !room.Owner()) return Get("UI/Room/NoOpponent");
    return Foundation::Format(Get("UI/Room/WaitingHint"), PlayerWords(room.Owner()->PlayerName));
}

void WaitingRoomUIController::OnCreate() {
    _memberItems.Bind(*ContentRoot, [](MemberItemUI& item, const auto& member) { item.Init(member); });
    PvpRoomAgent::Instance().OnMemberListUpdate.Add(this, &WaitingRoomUIController::ShowMembers);
    PvpRoomAgent::Instance().OnMemberUpdate.Add(this, &WaitingRoomUIController::OnMemberUpdate);
    if (ConfirmBtn)
        PvpRoomAgent::Instance().LockWhileAwaited(
            *ConfirmBtn, {HVPvpRoomProxyCommand::ReqSetReady, HVPvpRoomProxyCommand::ReqStartMatch});
}

void WaitingRoomUIController::OnMemberUpdate(const MatchByRoom::PvpRoomMemberInfoData& member) {
    if (!IsActiveAndEnabled()) return;
    if (std::ranges::count(ContentRoot->CardList(), member.PlayerId, &MemberItemUI::Identifier) > 0)
        return ShowMembers();
    Foundation::ShareLogger::Instance().Error("[WaitingRoomUIController.OnMemberUpdate] No item for player {0}",
                                              member.PlayerId);
}

void WaitingRoomUIController::ShowMembers() {
    std::vector<PvpRoomAgent::Member> members;
    if (const auto* room = PvpRoomAgent::Instance().OwnRoom()) {
        for (const auto& member : room->AllList())
            members.push_back(*member);
        UpdateConfirmBtn();
        UISafeSet::SetText(_hint, AwaitedIn(*room));
    }
    _memberItems.Show(std::move(members));
}

void WaitingRoomUIController::UpdateConfirmBtn() {
    const PvpRoomAgent& agent = PvpRoomAgent::Instance();
    const auto* own = agent.GetOwnMemberInfoData();
    if (!own)
        return Foundation::ShareLogger::Instance().Error(
            "[WaitingRoomUIController.UpdateConfirmBtn] memberInfoData is null");
    _startsMatch = own->IsReady && agent.IsOwner() && agent.OwnRoom()->IsAllReady();
    if (auto* face = ConfirmBtn ? ConfirmBtn->Object().Get<Engine::CanvasImage>() : nullptr)
        face->SetColour(_startsMatch ? ColorStartMatch : ColorReady);
    UISafeSet::SetActive(ConfirmBtn, own->IsFighter());  // nobody waits for a spectator
    UISafeSet::SetButtonInteractable(ConfirmBtn, !own->IsReady || _startsMatch);
    UISafeSet::SetText(ConfirmBtnText, Translated(_startsMatch   ? "Start to Fight"
                                                  : own->IsReady ? "Waiting..."
                                                                 : "Ready to Fight"));
}

void WaitingRoomUIController::OnReadyClick() {
    PvpRoomAgent& agent = PvpRoomAgent::Instance();
    if (!_startsMatch) return agent.SendReqSetReady(true);
    agent.SendReqStartMatch();
    if (agent.OwnRoom() && agent.OwnRoom()->FighterList().size() < 2)
        Core::UI::ShowNotice(Framework::ScriptLocalization::Get("UI/Room/Waiting"),
                             Framework::ScriptLocalization::Get("UI/Room/NoOpponent"));
}

void WaitingRoomUIController::Describe(Engine::Type<WaitingRoomUIController>& type) {
    using Self = WaitingRoomUIController;
    type.Required(TAVRO_MEMBERS(Self, ContentRoot));
    type.Fields(TAVRO_MEMBERS(Self, ConfirmBtn, ConfirmBtnText, _hint, ColorReady, ColorStartMatch));
    type.Operation("OnReadyClick", &Self::OnReadyClick);
}

// ---- The lobby

void PvpRoomLobbyUIManager::OnCreate() {
    Foundation::ShareLogger::Instance().SetInner(&Framework::VexoConsoleLogger::Instance());
    PvpRoomAgent& agent = PvpRoomAgent::Instance();
    const std::string playerName = Foundation::Format("PlayerId{0}", agent.GetPlayerId());
    Foundation::ShareLogger::Instance().Debug("[PvpRoomLobbyUIManager.Init] PlayerName = {0}", playerName);
    UISafeSet::SetText(GreetingText,
                       Translated("Hello, ") + Foundation::Format(Translated("PlayerId{0}"), agent.GetPlayerId()));
    _dataProvider->Init();
    _dataProvider->MiscInfoDataCallback().Add(this, &PvpRoomLobbyUIManager::ShowGuildRooms);
    ShowGuildRooms();
    for (const auto& button : _createButtons)
        agent.LockWhileAwaited(*button, {HVPvpRoomProxyCommand::ReqCreate});
    agent.OnCreateRoom.Add(this, &PvpRoomLobbyUIManager::OnCreateAnswer);
    agent.OnCreateTournament.Add(this, &PvpRoomLobbyUIManager::OnCreateAnswer);
    agent.OnLeavePvPRoom.Add(this, &PvpRoomLobbyUIManager::OnLeaveAnswer);
    agent.OnGetRoomList.Add(this, [this](RoomAck ack) {
        if (!RoomListPanel->IsWanted || RoomListPanel->IsActiveAndEnabled()) return;  // it was only kept fresh
        if (!InfoPanel->ShowFailure(ack)) RoomListPanel->Object().SetActive(true);
    });
    agent.OnRoomListUpdate.Add(RoomListPanel.Get(), &RoomListUIController::ShowRooms);
}

void PvpRoomLobbyUIManager::ShowGuildRooms() {
    for (const auto& object : _forMembers)
        UISafeSet::SetActive(object, _dataProvider->GuildId() > 0);
}

void PvpRoomLobbyUIManager::OnCreateRoomClick() {
    CreateRoomPanel->SetActive(true);
    RoomNameInput->Suggest(Translated("A Room"));
    PlayerIdInput->Suggest(PlayerIdInput->Content());
}

void PvpRoomLobbyUIManager::CreateRoom(PvpRoomType type, int64_t invitedId) {
    PvpRoomAgent::Instance().SendReqCreateRoom(type, RoomNameInput->Content(), invitedId);
}

void PvpRoomLobbyUIManager::OnConfirmGuildPersonRoomNameClick() {
    int64_t id = 0;
    Foundation::ParseNumber(PlayerIdInput->Content(), id);
    id > 0 ? CreateRoom(PvpRoomType::Guild, id) : OnCreateAnswer(RoomAck::NoPlayer);  // 0 would invite everybody
}

void PvpRoomLobbyUIManager::OnCreateAnswer(RoomAck ack) {
    if (ack == RoomAck::AlreadyHasRoom && PvpRoomAgent::Instance().OwnRoom()) return;  // a second tap's answer
    if (ack == RoomAck::NoPlayer)
        return InfoPanel->ShowMsg("Failed", Framework::ScriptLocalization::Get("UI/Room/NoMember"),
                                  ConfirmMsgUIController::ConfirmType::CancelAndConfirm);
    if (InfoPanel->ShowFailure(ack)) return;
    CreateRoomPanel->SetActive(false);
    WaitingRoomPanel->SetActive(true);
}

void PvpRoomLobbyUIManager::QueryRooms(PvpRoomType type) {
    RoomListPanel->IsWanted = true;
    PvpRoomAgent::Instance().SendReqGetRoomList(type);
}

void PvpRoomLobbyUIManager::OnWaitingRoomBack() {
    WaitingRoomPanel->SetActive(false);
    PvpRoomAgent::Instance().QuitRoom();
}

/// It also comes unasked, when the server has ended the room or put the player out.
void PvpRoomLobbyUIManager::OnLeaveAnswer(RoomAck ack) {
    if (ack != RoomAck::NoRoom) {
        InfoPanel->ShowFailure(ack, "Leave Failed");
    } else if (WaitingRoomPanel->IsActiveSelf()) {
        Core::UI::ShowNotice(Framework::ScriptLocalization::Get("UI/Room/Waiting"),
                             Framework::ScriptLocalization::Get("UI/Room/Ended"));
    }
    WaitingRoomPanel->SetActive(false);
}

void PvpRoomLobbyUIManager::OnBackToGMLobbyButtonClick() {
    PvpRoomAgent::Instance().QuitRoom();
    if (const auto flow = GameFlow::Controller()) flow->SetBool(GameFlow::EnterMatchRoom, false);
}

void PvpRoomLobbyUIManager::Describe(Engine::Type<PvpRoomLobbyUIManager>& type) {
    using Self = PvpRoomLobbyUIManager;
    type.Required(TAVRO_MEMBERS(Self, CreateRoomPanel, WaitingRoomPanel, RoomListPanel, InfoPanel, RoomNameInput,
                                PlayerIdInput, _dataProvider));
    type.Fields(TAVRO_MEMBERS(Self, _forMembers, _createButtons, GreetingText, BackToGMLobbyButton));
    type.Operation("OnCreateRoomClick", &Self::OnCreateRoomClick);
    type.Operation("OnConfirmCustomRoomNameClick", &Self::OnConfirmCustomRoomNameClick);
    type.Operation("OnConfirmGuildRoomNameClick", &Self::OnConfirmGuildRoomNameClick);
    type.Operation("OnConfirmGuildPersonRoomNameClick", &Self::OnConfirmGuildPersonRoomNameClick);
    type.Operation("OnQueryRoomCustomClick", &Self::OnQueryRoomCustomClick);
    type.Operation("OnQueryRoomGuildClick", &Self::OnQueryRoomGuildClick);
    type.Operation("OnCreatRoomBack", &Self::OnCreatRoomBack).Operation("OnQueryRoomBack", &Self::OnQueryRoomBack);
    type.Operation("OnWaitingRoomBack", &Self::OnWaitingRoomBack);
    type.Operation("OnBackToGMLobbyButtonClick", &Self::OnBackToGMLobbyButtonClick);
}

}  // namespace Tavro::Gameplay::Halvane
