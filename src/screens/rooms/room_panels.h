#pragma once

#include "screens/rooms/room_widgets.h"
#include "screens/social/social_data_provider.h"
#include "ui/lists/list_binder.h"

namespace Tavro::Gameplay::Halvane {

/// The open rooms of one type; a tap asks whether to fight or to watch.
class RoomListUIController : public Engine::Component {
public:
    /// The lobby passes the list on, since it may come before this panel is shown.
    void ShowRooms(const MatchByRoom::PvpRoomBaseListInfoData& list);
    void OnEnterRoom();
    void Close();

    /// The player has asked for the list since it was closed: a late answer doesn't open it again.
    bool IsWanted = true;

    static void Describe(Engine::Type<RoomListUIController>& type);

private:
    void OnCreate() override;
    void OnEnable() override { StartRoutine(KeepFresh()); }
    void OnDisable() override;
    /// Friends open rooms while the player looks for them.
    Engine::Routine KeepFresh();
    void OnRoomItemClick(RoomItemUI&, const MatchByRoom::PvpRoomBaseInfoData& room);

    Engine::Ref<Engine::SceneObject> WaitingRoomPanel, ConnectingPanel, _empty;
    Engine::Ref<ConfirmMsgUIController> ConfirmMsgUI, InfoPanel;
    Engine::Ref<RoomItemGroup> ContentRoot;
    ListBinder<RoomItemUI, MatchByRoom::PvpRoomBaseInfoData> _roomItems;
};

/// Whom everybody in the room is waiting for.
std::string AwaitedIn(const MatchByRoom::PvpRoom& room);

/// The members of the player's room, and the button that says "ready" and then starts the fight.
class WaitingRoomUIController : public Engine::Component {
public:
    void OnReadyClick();

    static void Describe(Engine::Type<WaitingRoomUIController>& type);

private:
    void OnCreate() override;
    void OnEnable() override { ShowMembers(); }
    void ShowMembers();
    void OnMemberUpdate(const MatchByRoom::PvpRoomMemberInfoData& member);
    void UpdateConfirmBtn();

    Engine::Ref<MemberItemGroup> ContentRoot;
    Engine::Ref<Engine::Button> ConfirmBtn;
    Engine::Ref<Engine::Text> ConfirmBtnText, _hint;
    ListBinder<MemberItemUI, MatchByRoom::PvpRoomMemberInfoData> _memberItems;
    Engine::Colour ColorReady{1}, ColorStartMatch{1};
    bool _startsMatch = false;
};

/// The lobby of private rooms: it makes one, or asks for the list of those that are open.
class PvpRoomLobbyUIManager : public Engine::Component {
public:
    void OnCreateRoomClick();
    void OnConfirmCustomRoomNameClick() { CreateRoom(PvpRoomType::Custom, 0); }
    void OnConfirmGuildRoomNameClick() { CreateRoom(PvpRoomType::Guild, 0); }
    void OnConfirmGuildPersonRoomNameClick();
    void OnQueryRoomCustomClick() { QueryRooms(PvpRoomType::Custom); }
    void OnQueryRoomGuildClick() { QueryRooms(PvpRoomType::Guild); }
    void OnCreatRoomBack() { CreateRoomPanel->SetActive(false); }
    void OnQueryRoomBack() { RoomListPanel->Close(); }
    void OnWaitingRoomBack();
    void OnBackToGMLobbyButtonClick();

    static void Describe(Engine::Type<PvpRoomLobbyUIManager>& type);

private:
    void OnCreate() override;
    void ShowGuildRooms();
    void CreateRoom(PvpRoomType type, int64_t invitedId);
    void QueryRooms(PvpRoomType type);
    void OnCreateAnswer(RoomAck ack);
    void OnLeaveAnswer(RoomAck ack);

    Engine::Ref<UISocialDataProvider> _dataProvider;  // it tells whoever is expelled so
    Engine::Ref<Engine::SceneObject> CreateRoomPanel, WaitingRoomPanel;
    std::vector<Engine::Ref<Engine::SceneObject>> _forMembers;  // what nobody without a guild can use
    std::vector<Engine::Ref<Engine::Button>> _createButtons;
    Engine::Ref<RoomListUIController> RoomListPanel;
    Engine::Ref<Engine::Text> GreetingText;
    Engine::Ref<Engine::Button> BackToGMLobbyButton;
    Engine::Ref<Engine::InputField> RoomNameInput, PlayerIdInput;
    Engine::Ref<ConfirmMsgUIController> InfoPanel;
};

}  // namespace Tavro::Gameplay::Halvane
