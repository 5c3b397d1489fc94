/*
 * Lets the player drag one value, or a lower and an upper one, along a track. A press or drag
 * becomes a part of the track from TrackPlace, then a value between the ends, which the setter
 * rounds, limits and compares with the present one. When it differs, Show places the fill and
 * handles first and the listeners are told afterwards.
 */
#include "engine/canvas/slider.h"

#include <algorithm>
#include <cmath>

namespace Tavro::Engine {

namespace {

// The result is a reference to a rectangle that belongs to the scene, so it is fetched anew for
// each pointer event and not kept.
const Rectangle& TrackOf(const Ref<Rectangle>& track, const Component& control) {
    return track ? *track : Rectangle::Of(control.Object());
}

}  // namespace

// ---- One value

void Slider::Describe(Type<Slider>& type) {
    type.Inherit<Control>();
    // An animation goes through SetValue, so its steps are rounded, limited and told like those of
    // a drag.
    type.Field("value", &Slider::_value).Animate("value", &Slider::Value, &Slider::SetValue);
    type.Field("min", &Slider::_min);
    type.Field("max", &Slider::_max);
    type.Field("wholeNumbers", &Slider::_wholeNumbers);
    type.Field("direction", &Slider::_direction);
    type.Field("track", &Slider::_track);
    type.Field("fill", &Slider::_fill);
    type.Field("handle", &Slider::_handle);
    type.Field("onValueChanged", &Slider::OnValueChanged);
    type.Operation("SetValue", &Slider::SetValue);
}

void Slider::OnEnable() {
    Control::OnEnable();
    Show();
}

void Slider::SetRange(float min, float max) {
    _min = min;
    _max = max;
    Set(_value, true);
    // Needed even when the value stays: going from 0..10 to 0..20 with a value of 5, Set returns
    // early, but the handle has to move from 0.5 to 0.25.
    Show();
}

void Slider::Set(float value, bool tells) {
    // std::clamp is undefined when the upper end lies below the lower one, hence the max; such a
    // range gives _min.
    value = std::clamp(_wholeNumbers ? std::round(value) : value, _min, std::max(_min, _max));
    // With whole numbers a drag from 2.6 to 3.2 stays at 3 and tells nobody again.
    if (value == _value) return;
    _value = value;
    Show();
    if (tells) OnValueChanged(value);
}

void Slider::OnPointerDown(const Pointer& pointer) {
    Control::OnPointerDown(pointer);
    Follow(pointer);
}

void Slider::OnPointerUp(const Pointer& pointer) {
    Control::OnPointerUp(pointer);
    PlayTapSound();
}

void Slider::Follow(const Pointer& pointer) {
    // On a range from 10 to 50, a pointer at a quarter of the track gives 20.
    if (IsInteractable()) SetNormalizedValue(TrackPlace::PartAt(TrackOf(_track, *this), _direction, pointer->Position));
}

void Slider::Show() {
    const float part = NormalizedValue();
    if (_fill) TrackPlace::Cover(*_fill, _direction, 0, part);
    if (_handle) TrackPlace::Cover(*_handle, _direction, part, part);
}

// ---- Two values

void RangeSlider::Describe(Type<RangeSlider>& type) {
    type.Inherit<Control>();
    type.Field("values", &RangeSlider::_values);
    type.Field("min", &RangeSlider::_min);
    type.Field("max", &RangeSlider::_max);
    type.Field("wholeNumbers", &RangeSlider::_wholeNumbers);
    type.Field("direction", &RangeSlider::_direction);
    type.Field("track", &RangeSlider::_track);
    type.Field("fill", &RangeSlider::_fill);
    type.Field("lowerHandle", &RangeSlider::_lowerHandle);
    type.Field("upperHandle", &RangeSlider::_upperHandle);
    type.Field("onValueChanged", &RangeSlider::OnValueChanged);
}

void RangeSlider::OnEnable() {
    Control::OnEnable();
    Show();
}

void RangeSlider::SetRange(float min, float max) {
    _min = min;
    _max = max;
    SetValues(_values.x, _values.y);
    Show();
}

void RangeSlider::SetValues(float lower, float upper) {
    Vec2 values = glm::clamp(_wholeNumbers ? glm::round(Vec2(lower, upper)) : Vec2(lower, upper), _min, _max);
    // Values in the wrong order are not swapped, the upper one is raised: 7 and 3 become 7 and 7.
    values.y = std::max(values.x, values.y);
    if (values == _values) return;
    _values = values;
    Show();
    OnValueChanged(values);
}

void RangeSlider::OnPointerDown(const Pointer& pointer) {
    Control::OnPointerDown(pointer);
    // The nearer handle follows; of two in one place the one that can go there.
    const float value = glm::mix(_min, _max, TrackPlace::PartAt(TrackOf(_track, *this), _direction, pointer->Position));
    const float toLower = std::abs(value - _values.x), toUpper = std::abs(value - _values.y);
    // With values 2 and 6, a press at 5 takes the upper handle. With both at 4, a press at 7 has
    // to take the upper one too, since Follow wouldn't let the lower one pass it. The choice holds
    // until the next press.
    _dragged = toUpper < toLower || (toUpper == toLower && value > _values.y) ? 1 : 0;
    Follow(pointer);
}

void RangeSlider::Follow(const Pointer& pointer) {
    if (!IsInteractable()) return;
    const float value = glm::mix(_min, _max, TrackPlace::PartAt(TrackOf(_track, *this), _direction, pointer->Position));
    if (_dragged == 0) {
        // The dragged value stops at the other one. Without this limit, SetValues would push the
        // upper value along with the lower.
        SetValues(std::min(value, _values.y), _values.y);
    } else {
        SetValues(_values.x, std::max(value, _values.x));
    }
}

void RangeSlider::Show() {
    // An empty range would divide by zero; fill and handles stay where they were.
    if (_max <= _min) return;
    const Vec2 parts = (_values - _min) / (_max - _min);
    if (_fill) TrackPlace::Cover(*_fill, _direction, parts.x, parts.y);
    if (_lowerHandle) TrackPlace::Cover(*_lowerHandle, _direction, parts.x, parts.x);
    if (_upperHandle) TrackPlace::Cover(*_upperHandle, _direction, parts.y, parts.y);
}

}  // namespace Tavro::Engine
