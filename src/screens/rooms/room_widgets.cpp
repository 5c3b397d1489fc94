#include "screens/rooms/room_widgets.h"

#include <utility>

#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "foundation/log.h"
#include "framework/translated.h"
#include "screens/social/social_texts.h"
#include "ui/dialog/refusal.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

using Framework::ScriptLocalization::Translated;

void ConfirmMsgUIController::ShowMsg(const std::string& title, const std::string& message, ConfirmType type,
                                     Core::UI::Action onConfirm, Core::UI::Action onCancel) {
    Object().SetActive(true);
    UISafeSet::SetText(TitleText, Translated(title));
    UISafeSet::SetText(MsgText, message);
    UISafeSet::SetActive(CancelButton, type == ConfirmType::CancelAndConfirm);
    UISafeSet::SetActive(ConfirmButton, type == ConfirmType::CancelAndConfirm);
    _confirmCallback = std::move(onConfirm);
    _cancelCallback = std::move(onCancel);
}

bool ConfirmMsgUIController::ShowFailure(RoomAck ack, const std::string& title) {
    if (ack != RoomAck::Success)
        ShowMsg(title, Core::UI::RefusalText(Foundation::EnumName(ack)), ConfirmType::CancelAndConfirm);
    return ack != RoomAck::Success;
}

void ConfirmMsgUIController::Answer(Core::UI::Action action) {
    action.Notify();
    Close();
}

void ConfirmMsgUIController::Close() {
    _confirmCallback = _cancelCallback = nullptr;
    Object().SetActive(false);
}

void ConfirmMsgUIController::Describe(Engine::Type<ConfirmMsgUIController>& type) {
    using Self = ConfirmMsgUIController;
    type.Fields(TAVRO_MEMBERS(Self, TitleText, MsgText, CancelButton, ConfirmButton));
    type.Operation("OnConfirmClick", &Self::OnConfirmClick).Operation("OnCancelClick", &Self::OnCancelClick);
    type.Operation("Close", &Self::Close);
}

void RoomItemUI::Init(const MatchByRoom::PvpRoomBaseInfoData& room) {
    UISafeSet::SetText(RoomName, PlayerWords(room.RoomName));
    UISafeSet::SetText(OwnerName, room.Owner ? PlayerWords(room.Owner->PlayerName) : "");
    UISafeSet::SetText(Population, std::to_string(room.Population) + Translated(PopulationProfix));
}

void RoomItemUI::Describe(Engine::Type<RoomItemUI>& type) {
    type.Inherit<UIUnit>();
    type.Fields(TAVRO_MEMBERS(RoomItemUI, RoomName, OwnerName, Population));
    type.Operation("OnItemClick", &RoomItemUI::OnItemClick);
}

void MemberItemUI::Init(const MatchByRoom::PvpRoomMemberInfoData& member) {
    BackGround->SetColour(member.IsFighter() ? Fighter : Viewer);
    UISafeSet::SetActive(_fighterMark, member.IsFighter());
    UISafeSet::SetActive(_viewerMark, !member.IsFighter());
    UISafeSet::SetText(MemberName, PlayerWords(member.PlayerName));
    Identifier = member.PlayerId;
    UISafeSet::SetText(StatusText, Translated(member.IsReady == 1 ? "Ready" : "Wait"));
    StatusText->SetColour(member.IsReady == 1 ? ColorReady : ColorNotReady);
    Foundation::ShareLogger::Instance().Debug("[MemberItemUI.Init] {0}", StatusText->Content());
}

void MemberItemUI::Describe(Engine::Type<MemberItemUI>& type) {
    using Self = MemberItemUI;
    type.Inherit<UIUnit>();
    type.Required(TAVRO_MEMBERS(Self, StatusText, BackGround));
    type.Fields(TAVRO_MEMBERS(Self, _fighterMark, _viewerMark, MemberName, Fighter, Viewer, ColorReady, ColorNotReady));
}

}  // namespace Tavro::Gameplay::Halvane
