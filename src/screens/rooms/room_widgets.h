#pragma once

#include <string>

#include "records/room_records.h"
#include "ui/lists/ui_group.h"

namespace Tavro::Gameplay::Halvane {

/// The message box of the room screens.
class ConfirmMsgUIController : public Engine::Component {
public:
    enum class ConfirmType { Empty, CancelAndConfirm };

    void ShowMsg(const std::string& title, const std::string& message, ConfirmType type,
                 Core::UI::Action onConfirm = nullptr, Core::UI::Action onCancel = nullptr);
    /// Names the code, unless it is Success; true when it was shown.
    bool ShowFailure(RoomAck ack, const std::string& title = "Failed");
    void OnConfirmClick() { Answer(_confirmCallback); }
    void OnCancelClick() { Answer(_cancelCallback); }
    void Close();

    static void Describe(Engine::Type<ConfirmMsgUIController>& type);

private:
    void Answer(Core::UI::Action action);

    Engine::Ref<Engine::Text> TitleText, MsgText;
    Engine::Ref<Engine::Button> CancelButton, ConfirmButton;
    Core::UI::Action _confirmCallback, _cancelCallback;
};

/// An open room in the list.
class RoomItemUI : public UIUnit {
public:
    static constexpr char PopulationProfix[] = "人";

    void Init(const MatchByRoom::PvpRoomBaseInfoData& room);
    void OnItemClick() { Click(); }

    static void Describe(Engine::Type<RoomItemUI>& type);

private:
    Engine::Ref<Engine::Text> RoomName, OwnerName, Population;
};

/// A fighter or an observer in the waiting room.
class MemberItemUI : public UIUnit {
public:
    int64_t Identifier = 0;  ///< the player

    void Init(const MatchByRoom::PvpRoomMemberInfoData& member);

    static void Describe(Engine::Type<MemberItemUI>& type);

private:
    Engine::Ref<Engine::Text> MemberName, StatusText;
    Engine::Ref<Engine::CanvasImage> BackGround;
    Engine::Ref<Engine::SceneObject> _fighterMark, _viewerMark;
    Engine::Colour Fighter{1}, Viewer{1}, ColorReady{1}, ColorNotReady{1};
};

class RoomItemGroup : public UIGroup<RoomItemUI> {
public:
    static void Describe(Engine::Type<RoomItemGroup>& type) { type.Inherit<UIGroup>(); }
};

class MemberItemGroup : public UIGroup<MemberItemUI> {
public:
    static void Describe(Engine::Type<MemberItemGroup>& type) { type.Inherit<UIGroup>(); }
};

}  // namespace Tavro::Gameplay::Halvane
