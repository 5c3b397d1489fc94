/*
 * Follows the nearest control among the parents and passes the look for its state to the graphic,
 * image and text of this object as overrides. Show works out the whole look anew each time, so
 * nothing has to be undone between states.
 */
#include "engine/canvas/state_look.h"

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "engine/canvas/toggle.h"

namespace Tavro::Engine {

void StateLook::Look::Describe(Type<Look>& type) {
    type.Field("sprite", &Look::Sprite).Field("colour", &Look::Colour).Field("outline", &Look::Outline);
}

void StateLook::Describe(Type<StateLook>& type) {
    type.Field("on", &StateLook::_on).Field("pressed", &StateLook::_pressed).Field("disabled", &StateLook::_disabled);
}

void StateLook::OnEnable() {
    _control = Object().GetInParents<Control>();
    if (_control) _control->OnStateShown.Add(this, &StateLook::Show);
    Show();
}

void StateLook::OnDisable() {
    if (_control) _control->OnStateShown.Remove(this, &StateLook::Show);
    // Cleared before Show, which then finds no control and takes all overrides away.
    _control = nullptr;
    Show();
}

void StateLook::Show() {
    Look look;
    if (_control) {
        const auto* toggle = ComponentCast<Toggle>(_control.Get());
        if (toggle && toggle->IsOn()) look = _on;
        // Looks replace each other whole and aren't mixed: if the on look names a sprite and the
        // pressed one just a colour, a press drops that sprite. An empty look leaves the one
        // before it.
        if (_control->IsPressed() && !_pressed.IsEmpty()) look = _pressed;
        if (!_control->IsInteractable() && !_disabled.IsEmpty()) look = _disabled;
    }
    if (auto* graphic = Object().Get<Graphic>()) graphic->SetOverrideColour(look.Colour);
    if (auto* image = Object().Get<CanvasImage>()) image->SetOverrideSprite(look.Sprite);
    if (auto* text = Object().Get<Text>()) text->SetOverrideOutline(look.Outline);
}

}  // namespace Tavro::Engine
