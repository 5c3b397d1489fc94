#pragma once

#include <vector>

#include "engine/canvas/control.h"

namespace Tavro::Engine {

class Toggle;

/// Toggles of which one at most is on.
class ToggleGroup : public Component {
public:
    /// Whether all may be off; else the one that is on stays so until another is.
    bool AllowsNone() const { return _allowsNone; }

    void AllOff();
    /// The first that is on; null when none is.
    Toggle* Active() const;
    /// In the order in which they joined.
    std::vector<Toggle*> Toggles() const;

    static void Describe(Type<ToggleGroup>& type);

private:
    friend class Toggle;

    bool _allowsNone = false;
    std::vector<Ref<Toggle>> _toggles;
};

/// On or off.
class Toggle : public Control, public IClickHandler {
public:
    /// Only when it has changed.
    SceneEvent<bool> OnValueChanged;

    bool IsOn() const { return _isOn; }
    void SetIsOn(bool on) { Set(on, true); }
    void SetIsOnSilently(bool on) { Set(on, false); }

    ToggleGroup* Group() const { return _group.Get(); }
    void SetGroup(ToggleGroup* group);

    void OnPointerClick(const Pointer&) override;
    void OnSubmit() override { Flip(); }

    static void Describe(Type<Toggle>& type);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class ToggleGroup;

    void Set(bool on, bool tells);
    void Flip();
    void Join();
    void ShowMark(float on);
    Routine Change();

    bool _isOn = false;
    uint32_t _turnedOn = 0;  // in which turn of all toggles that were turned on
    Ref<ToggleGroup> _group;
    bool _joinsGroupAround = false;  // without a group of its own
    Ref<Graphic> _mark, _offMark;    // shown while it is on, and while it is off
    Ref<Rectangle> _knob;            // stands at the left end of its parent, or at the right one
    float _shownOn = 0;
    Routine _change;
};

}  // namespace Tavro::Engine
