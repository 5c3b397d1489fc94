/*
 * Passes the presses of two buttons on as the component's own events, so that a screen listens to
 * the component and not to the buttons. The handlers are also registered as named operations.
 */
#include "ui/dialog/ui_pop_up_two_btn.h"

#include "engine/canvas/button.h"

namespace Tavro::Gameplay::Halvane {

void UIPopUpTwoBtn::OnStart() {
    // Either button may be unset; its event is then raised only through the operation of the
    // handler.
    if (_ConfrimBtn) _ConfrimBtn->OnClick.Add(this, &UIPopUpTwoBtn::OnOkClickHandler);
    if (_CancelBtn) _CancelBtn->OnClick.Add(this, &UIPopUpTwoBtn::OnNoClickHandler);
}

void UIPopUpTwoBtn::OnDestroy() {
    if (_ConfrimBtn) _ConfrimBtn->OnClick.Clear();
    if (_CancelBtn) _CancelBtn->OnClick.Clear();
}

void UIPopUpTwoBtn::Describe(Engine::Type<UIPopUpTwoBtn>& type) {
    type.Fields(TAVRO_MEMBERS(UIPopUpTwoBtn, _ConfrimBtn, _CancelBtn));
    type.Operation("OnOkClickHandler", &UIPopUpTwoBtn::OnOkClickHandler);
    type.Operation("OnNoClickHandler", &UIPopUpTwoBtn::OnNoClickHandler);
}

}  // namespace Tavro::Gameplay::Halvane
