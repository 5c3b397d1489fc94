/*
 * Gives a control its normal, pressed and disabled looks and moves between them. Pointer events
 * set _held and _over, and ShowState turns these, together with the locks, into a wanted look that
 * GoTo reaches over several frames or Apply sets at once. _shown is the look applied last, even
 * halfway, so a change that interrupts another goes on from what is seen.
 */
#include "engine/canvas/control.h"

#include <algorithm>

#include "engine/canvas/canvas_group.h"
#include "engine/canvas/interface_sound.h"
#include "engine/input/event_system.h"
#include "foundation/clock.h"

namespace Tavro::Engine {

void Control::Describe(Type<Control>& type) {
    type.Field("interactable", &Control::_interactable);
    type.Field("target", &Control::_target);
    type.Field("pressedTint", &Control::_pressedTint);
    type.Field("disabledTint", &Control::_disabledTint);
    type.Field("pressedScale", &Control::_pressedScale);
    type.Field("changeSeconds", &Control::_changeSeconds);
    type.Field("face", &Control::_face).Field("sink", &Control::_sink);
    type.Field("sound", &Control::_sound).Field("refusalSound", &Control::_refusalSound);
    type.Copied("_shown", &Control::_shown);  // so that the copy of a pressed one takes that scale back
    type.Operation("SetInteractable", &Control::SetInteractable);
    type.Operation("Select", &Control::Select);
}

bool Control::IsInteractable() const { return _interactable && !_locked && GroupsAllowUse(Object()); }

void Control::SetInteractable(bool interactable) {
    if (interactable == _interactable) return;
    _interactable = interactable;
    ShowState();
}

void Control::SetLocked(bool locked) {
    if (std::exchange(_locked, locked) != locked) ShowState();
}

void Control::Select() { EventSystem::Current().Select(&Object()); }

Graphic* Control::Target() const { return _target ? _target.Get() : Object().Get<Graphic>(); }

void Control::PlayTapSound() const { PlayInterfaceSound(IsInteractable() ? _sound : _refusalSound); }

void Control::OnEnable() {
    // Applied directly, so a control appears in its right look instead of gliding into it.
    Apply(Wanted());
    OnStateShown();
}

void Control::OnDisable() {
    _held = _over = _pressed = false;
    Apply(Wanted());
    // The selection is given up when the object itself has become inactive, not when just this
    // component is switched off.
    if (_selected && !Object().IsActive()) EventSystem::Current().Select(nullptr);
}

void Control::OnPointerDown(const Pointer&) {
    if (IsInteractable()) Select();
    // Held even if it cannot be used now: should it be unlocked under a resting pointer, ShowState
    // finds it pressed.
    _held = true;
    ShowState();
}

void Control::OnPointerUp(const Pointer&) {
    _held = false;
    ShowState();
}

void Control::OnPointerEnter(const Pointer&) {
    _over = true;
    ShowState();
}

void Control::OnPointerExit(const Pointer&) {
    _over = false;
    ShowState();
}

void Control::OnSelect() { _selected = true; }
void Control::OnDeselect() { _selected = false; }

Control::Look Control::Wanted() const {
    if (!IsInteractable()) return {.Tint = _disabledTint};
    // Both are needed, so a held control comes up when the pointer leaves it and goes down again
    // when it returns.
    if (_held && _over) return {.Tint = _pressedTint, .Scale = _pressedScale, .Sunk = _sink};
    return {};
}

void Control::ShowState() {
    const bool pressed = _held && _over && IsInteractable();
    // Set before the routine starts, because GoTo takes its speed from _pressed.
    const bool changed = std::exchange(_pressed, pressed) != pressed;
    const Look wanted = Wanted();
    // Two routines at once would both write _shown and pull the look to and fro.
    if (_change) StopRoutine(_change);
    if (IsActiveAndEnabled() && _changeSeconds > 0) {
        _change = StartRoutine(GoTo(_shown, wanted));
    } else {
        Apply(wanted);
    }
    OnStateShown();
    if (changed) OnPressedChanged();
}

void Control::Apply(const Look& look) {
    if (_face) _face->SetPose({.Shift = {0, -look.Sunk}});
    // The scale before is needed for the factor below. An object at 2 that is pressed to 0.9 goes
    // to 2 * 0.9 / 1 = 1.8, and on release back to 1.8 * 1 / 0.9 = 2.
    const float scaleBefore = std::exchange(_shown, look).Scale;
    Graphic* target = Target();
    if (!target) return;
    target->SetTint(look.Tint);
    // Other scales than its own may be at work on the object: only the change is its.
    if (look.Scale != scaleBefore)
        target->Object().SetLocalScale(target->Object().LocalScale() * (look.Scale / scaleBefore));
}

// Both looks are taken by value: the routine outlives the call, and Apply overwrites _shown, from
// which the first one comes.
Routine Control::GoTo(Look from, Look to) {
    // Real time: controls answer while the game stands still.
    const float seconds = _pressed ? _changeSeconds : 2 * _changeSeconds;
    float part = 0;
    while (part < 1) {
        // Held at 1, so that even after a long frame the last step lands on the wanted look.
        part = std::min(1.0f, part + Foundation::Clock::Current().UnscaledDeltaTime() / seconds);
        Apply({glm::mix(from.Tint, to.Tint, part), glm::mix(from.Scale, to.Scale, part),
               glm::mix(from.Sunk, to.Sunk, part)});
        if (part < 1) co_await NextFrame();
    }
}

}  // namespace Tavro::Engine
