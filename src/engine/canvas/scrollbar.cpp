#include "engine/canvas/scrollbar.h"

#include <algorithm>

namespace Tavro::Engine {

void Scrollbar::Describe(Type<Scrollbar>& type) {
    type.Inherit<Control>();
    type.Field("value", &Scrollbar::_value);
    type.Field("size", &Scrollbar::_size);
    type.Field("direction", &Scrollbar::_direction);
    type.Field("handle", &Scrollbar::_handle);
    type.Field("onValueChanged", &Scrollbar::OnValueChanged);
    type.Operation("SetValue", &Scrollbar::SetValue);
}

void Scrollbar::OnEnable() {
    Control::OnEnable();
    Show();
}

void Scrollbar::Set(float value, bool tells) {
    value = std::clamp(value, 0.0f, 1.0f);
    if (value == _value) return;
    _value = value;
    Show();
    if (tells) OnValueChanged(value);
}

void Scrollbar::SetSize(float size) {
    size = std::clamp(size, 0.0f, 1.0f);
    if (size == _size) return;
    _size = size;
    Show();
}

void Scrollbar::OnPointerDown(const Pointer& pointer) {
    Control::OnPointerDown(pointer);
    const float at = TrackPlace::PartAt(Rectangle::Of(Object()), _direction, pointer->Position);
    const float low = _value * (1 - _size);
    const bool onHandle = at >= low && at <= low + _size;
    _grabbedAt = onHandle ? at - low : _size / 2;
    OnDrag(pointer);
}

void Scrollbar::OnDrag(const Pointer& pointer) {
    if (!IsInteractable() || _size >= 1) return;
    const float at = TrackPlace::PartAt(Rectangle::Of(Object()), _direction, pointer->Position);
    SetValue((at - _grabbedAt) / (1 - _size));
}

void Scrollbar::Show() {
    if (!_handle) return;
    const float low = _value * (1 - _size);
    TrackPlace::Cover(*_handle, _direction, low, low + _size);
}

}  // namespace Tavro::Engine
