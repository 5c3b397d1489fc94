/*
 * Switches between on and off, alone or in a group where one toggle at most is on. Changes go
 * through Toggle::Set, which applies the rules of the group, starts the motion of the marks and
 * tells the listeners. Toggles are in the list of their group just while they are enabled, so the
 * rules are caught up with in Join.
 */
#include "engine/canvas/toggle.h"

#include <algorithm>

#include "engine/canvas/track.h"
#include "foundation/clock.h"

namespace Tavro::Engine {

// ---- The group

void ToggleGroup::Describe(Type<ToggleGroup>& type) {
    type.Field("allowsNone", &ToggleGroup::_allowsNone);
    type.Operation("AllOff", &ToggleGroup::AllOff);
}

std::vector<Toggle*> ToggleGroup::Toggles() const {
    std::vector<Toggle*> toggles;
    for (const auto& toggle : _toggles) {
        if (toggle) toggles.push_back(toggle.Get());
    }
    return toggles;
}

Toggle* ToggleGroup::Active() const {
    for (Toggle* toggle : Toggles()) {
        if (toggle->IsOn()) return toggle;
    }
    return nullptr;
}

void ToggleGroup::AllOff() {
    // Without this, the last toggle that is on would turn itself on again in Set.
    const bool allowed = std::exchange(_allowsNone, true);
    // Goes through a copy, because listeners may enable, disable or regroup toggles meanwhile.
    for (const auto& toggle : std::vector(_toggles)) {
        if (toggle) toggle->SetIsOn(false);
    }
    _allowsNone = allowed;
}

// ---- One toggle

void Toggle::Describe(Type<Toggle>& type) {
    type.Inherit<Control>();
    type.Field("isOn", &Toggle::_isOn);
    type.Field("group", &Toggle::_group);
    type.Field("joinsGroupAround", &Toggle::_joinsGroupAround);
    type.Field("mark", &Toggle::_mark);
    type.Field("offMark", &Toggle::_offMark);
    type.Field("knob", &Toggle::_knob);
    type.Field("onValueChanged", &Toggle::OnValueChanged);
    type.Operation("SetIsOn", &Toggle::SetIsOn);
}

void Toggle::OnEnable() {
    Control::OnEnable();
    Join();
    // Follows Join, which may have turned this toggle off, and shows the state without motion.
    ShowMark(_isOn ? 1.0f : 0.0f);
}

void Toggle::OnDisable() {
    Control::OnDisable();
    if (_group) std::erase(_group->_toggles, Ref<Toggle>(this));
}

void Toggle::Join() {
    if (!_group && _joinsGroupAround) _group = Object().GetInParents<ToggleGroup>();
    if (!_group) return;
    Toggle* active = _group->Active();
    // Has to come before one of the two is turned off, so that the group still finds the other one
    // on and allows it. If neither was turned on later than the other, the one that joins stays
    // on.
    _group->_toggles.emplace_back(this);
    // Both may have been turned on while the page was closed: the later one counts.
    if (_isOn && active && active != this) (active->_turnedOn > _turnedOn ? this : active)->SetIsOn(false);
}

void Toggle::SetGroup(ToggleGroup* group) {
    if (_group == group) return;
    if (_group) std::erase(_group->_toggles, Ref<Toggle>(this));
    _group = group;
    // A disabled toggle just remembers the group and joins it in OnEnable.
    if (IsActiveAndEnabled()) Join();
}

void Toggle::Set(bool on, bool tells) {
    static uint32_t turns = 0;
    // Counted even if it is on already, so that Join knows which was turned on last.
    if (on) _turnedOn = ++turns;
    if (on == _isOn) return;
    const bool inGroup = _group && IsActiveAndEnabled();
    // Set before the group is asked: Active then no longer counts this toggle when it goes off,
    // and finds it when the others are turned off below.
    _isOn = on;
    if (!on && inGroup && !_group->AllowsNone() && !_group->Active()) {
        _isOn = true;  // one has to be
        return;
    }
    if (on && inGroup) {
        for (const auto& other : std::vector(_group->_toggles)) {
            if (other && other != this) other->Set(false, tells);
        }
    }
    if (_change) StopRoutine(_change);
    if (IsActiveAndEnabled() && !Object().IsEnding()) _change = StartRoutine(Change());
    OnStateShown();
    if (tells) OnValueChanged(on);
}

void Toggle::OnPointerClick(const Pointer&) {
    PlayTapSound();
    Flip();
}

void Toggle::Flip() {
    if (IsActiveAndEnabled() && IsInteractable()) SetIsOn(!_isOn);
}

void Toggle::ShowMark(float on) {
    // Kept so that a change halfway through starts from what is seen. At 0.25 the mark has a
    // quarter of its opacity, the other mark three quarters, and the knob stands a quarter along.
    _shownOn = on;
    if (_mark) _mark->SetTint({1, 1, 1, on});
    if (_offMark) _offMark->SetTint({1, 1, 1, 1 - on});
    if (_knob) TrackPlace::Cover(*_knob, TrackDirection::LeftToRight, on, on);
}

Routine Toggle::Change() {
    constexpr float seconds = 0.12f;
    const float from = _shownOn, to = _isOn ? 1.0f : 0.0f;
    float part = 0;
    while (part < 1) {
        part = std::min(1.0f, part + Foundation::Clock::Current().UnscaledDeltaTime() / seconds);
        // Fast at first and slow at the end: half of the time covers three quarters of the way.
        // The limit of 1 above makes the last step land exactly on the target.
        ShowMark(glm::mix(from, to, part * (2 - part)));
        if (part < 1) co_await NextFrame();
    }
}

}  // namespace Tavro::Engine
