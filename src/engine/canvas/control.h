#pragma once

#include "engine/canvas/canvas_group.h"
#include "engine/canvas/graphic.h"
#include "engine/core/scene_event.h"
#include "engine/input/pointer_event.h"

namespace Tavro::Engine {

/// What every control has in common: it can be switched off, and it shows whether it is pressed.
class Control : public Component, public IPressHandler, public IHoverHandler, public ISelectHandler {
public:
    /// Its own switch, that of the groups around it, and no lock.
    bool IsInteractable() const;
    void SetInteractable(bool interactable);
    /// For a while it can't be used, whatever its switch says.
    void SetLocked(bool locked);
    bool IsPressed() const { return _pressed; }

    /// Makes it the one that keys go to.
    void Select();
    bool IsSelected() const { return _selected; }

    /// The graphic that shows the state; the object's own unless another was set.
    Graphic* Target() const;

    /// Goes over to the look of the state it is in.
    void ShowState();
    /// Whenever it may have been pressed, released, locked or switched.
    Event<> OnStateShown;

    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerUp(const Pointer& pointer) override;
    void OnPointerEnter(const Pointer& pointer) override;
    void OnPointerExit(const Pointer& pointer) override;
    void OnSelect() override;
    void OnDeselect() override;

    static void Describe(Type<Control>& type);

protected:
    void OnEnable() override;
    void OnDisable() override;

    /// The pointer holds it and is over it.
    virtual void OnPressedChanged() {}
    /// What a tap sounds like: its own sound, or that of a refusal when it can't be used.
    void PlayTapSound() const;

private:
    struct Look {
        Colour Tint{1};
        float Scale = 1;
        float Sunk = 0;
    };
    Look Wanted() const;
    void Apply(const Look& look);
    Routine GoTo(Look from, Look to);

    bool _interactable = true, _locked = false;
    Ref<Graphic> _target;
    Colour _pressedTint{0.86f, 0.86f, 0.86f, 1};
    Colour _disabledTint{1, 1, 1, 0.45f};
    float _pressedScale = 0.96f;
    Ref<CanvasGroup> _face;  // sinks while it is pressed
    float _sink = 10;
    float _changeSeconds = 0.06f;  // into a press; out of it takes twice as long
    std::string _sound, _refusalSound;

    bool _held = false, _over = false, _pressed = false, _selected = false;
    Look _shown;
    Routine _change;
};

}  // namespace Tavro::Engine
