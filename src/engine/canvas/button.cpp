/*
 * Lets a pointer tap, a submit or a named operation run the same Click, which checks that the
 * button is usable; the tap adds a sound.
 */
#include "engine/canvas/button.h"

namespace Tavro::Engine {

void Button::Describe(Type<Button>& type) {
    type.Inherit<Control>();
    type.Field("onClick", &Button::OnClick);
    type.Field("onDown", &Button::OnDown);
    type.Field("onUp", &Button::OnUp);
    type.Operation("Click", &Button::Click);
}

void Button::OnPointerClick(const Pointer&) {
    PlayTapSound();
    Click();
}

void Button::Click() {
    if (IsActiveAndEnabled() && IsInteractable()) OnClick();
}

}  // namespace Tavro::Engine
