#pragma once

#include "engine/canvas/control.h"
#include "engine/canvas/track.h"

namespace Tavro::Engine {

/// Shows where in a larger whole one is, and moves there. What it belongs to gives it its size.
class Scrollbar : public Control, public IDragHandler {
public:
    SceneEvent<float> OnValueChanged;

    /// From 0 to 1.
    float Value() const { return _value; }
    void SetValue(float value) { Set(value, true); }
    void SetValueSilently(float value) { Set(value, false); }
    /// The part of the whole that is seen.
    float Size() const { return _size; }
    void SetSize(float size);

    void OnPointerDown(const Pointer& pointer) override;
    bool ClaimsDrag(const Pointer&) const override { return true; }
    void OnDrag(const Pointer& pointer) override;

    static void Describe(Type<Scrollbar>& type);

protected:
    void OnEnable() override;

private:
    void Set(float value, bool tells);
    void Show();

    float _value = 0, _size = 0.2f;
    TrackDirection _direction = TrackDirection::BottomToTop;
    Ref<Rectangle> _handle;
    float _grabbedAt = 0;  // the distance of the pointer from the handle's low end
};

}  // namespace Tavro::Engine
