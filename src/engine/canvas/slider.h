#pragma once

#include "engine/canvas/control.h"
#include "engine/canvas/track.h"

namespace Tavro::Engine {

/// A value between two ends that the player drags along a track.
class Slider : public Control, public IDragHandler {
public:
    /// Only when it has really changed.
    SceneEvent<float> OnValueChanged;

    float Value() const { return _value; }
    void SetValue(float value) { Set(value, true); }
    void SetValueSilently(float value) { Set(value, false); }
    /// From 0 to 1 between the ends.
    float NormalizedValue() const { return _max > _min ? (_value - _min) / (_max - _min) : 0; }
    void SetNormalizedValue(float part) { SetValue(glm::mix(_min, _max, part)); }

    float Min() const { return _min; }
    float Max() const { return _max; }
    void SetRange(float min, float max);

    void OnPointerDown(const Pointer& pointer) override;
    /// Its sound tells what the new value does.
    void OnPointerUp(const Pointer& pointer) override;
    bool ClaimsDrag(const Pointer&) const override { return true; }  // its press has moved it already
    void OnDrag(const Pointer& pointer) override { Follow(pointer); }

    static void Describe(Type<Slider>& type);

protected:
    void OnEnable() override;

private:
    void Set(float value, bool tells);
    void Follow(const Pointer& pointer);
    void Show();

    float _value = 0, _min = 0, _max = 1;
    bool _wholeNumbers = false;
    TrackDirection _direction = TrackDirection::LeftToRight;
    Ref<Rectangle> _track;   // where the handle goes; the object's own rectangle without one
    Ref<Rectangle> _fill;    // from the low end to the value
    Ref<Rectangle> _handle;  // at the value
};

/// Two values between two ends, the lower never above the upper.
class RangeSlider : public Control, public IDragHandler {
public:
    /// Lower and upper value, when one has really changed.
    SceneEvent<Vec2> OnValueChanged;

    float LowerValue() const { return _values.x; }
    float UpperValue() const { return _values.y; }
    void SetValues(float lower, float upper);
    void SetRange(float min, float max);

    void OnPointerDown(const Pointer& pointer) override;
    bool ClaimsDrag(const Pointer&) const override { return true; }  // its press has moved it already
    void OnDrag(const Pointer& pointer) override { Follow(pointer); }

    static void Describe(Type<RangeSlider>& type);

protected:
    void OnEnable() override;

private:
    void Follow(const Pointer& pointer);
    void Show();

    Vec2 _values{0, 1};
    float _min = 0, _max = 1;
    bool _wholeNumbers = false;
    TrackDirection _direction = TrackDirection::LeftToRight;
    Ref<Rectangle> _track, _fill, _lowerHandle, _upperHandle;
    int _dragged = 0;  // 0 the lower value, 1 the upper one
};

}  // namespace Tavro::Engine
