#include "engine/canvas/progress_bar.h"

#include <algorithm>

#include "engine/canvas/text.h"
#include "foundation/format.h"

namespace Tavro::Engine {

void ProgressBar::Describe(Type<ProgressBar>& type) {
    type.Field("value", &ProgressBar::_value);
    type.Field("max", &ProgressBar::_max);
    type.Field("direction", &ProgressBar::_direction);
    type.Field("fill", &ProgressBar::_fill);
    type.Field("label", &ProgressBar::_text);
    type.Field("format", &ProgressBar::_format);
    type.Field("onValueChanged", &ProgressBar::OnValueChanged);
    type.Operation("SetValue", &ProgressBar::SetValue);
    type.Operation("SetMax", &ProgressBar::SetMax);
    type.Operation("Refresh", &ProgressBar::Refresh);
}

void ProgressBar::SetValue(float value) {
    value = std::clamp(value, 0.0f, _max);
    if (value == _value) return;
    _value = value;
    Refresh();
    OnValueChanged(value);
}

void ProgressBar::SetMax(float max) {
    _max = std::max(0.0f, max);
    _value = std::min(_value, _max);
    Refresh();
}

void ProgressBar::Refresh() {
    const float part = _max > 0 ? _value / _max : 0;
    if (_fill) TrackPlace::Cover(*_fill, _direction, 0, part);
    if (_text) _text->SetContent(Foundation::Format(_format, part, _value, _max));
}

}  // namespace Tavro::Engine
