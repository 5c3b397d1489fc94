/*
 * Keeps a whole number within its ends and shows it in a label, with the two buttons switched off
 * at the ends. The buttons reach it through the operations StepUp and StepDown, which end in
 * SetValue.
 */
#include "engine/canvas/spinner.h"

#include <algorithm>

#include "engine/canvas/text.h"

namespace Tavro::Engine {

void Spinner::Describe(Type<Spinner>& type) {
    type.Field("value", &Spinner::_value);
    type.Field("min", &Spinner::_min);
    type.Field("max", &Spinner::_max);
    type.Field("step", &Spinner::_step);
    type.Field("label", &Spinner::_text);
    type.Field("more", &Spinner::_more);
    type.Field("less", &Spinner::_less);
    type.Field("onValueChanged", &Spinner::OnValueChanged);
    type.Operation("SetValue", &Spinner::SetValue);
    type.Operation("StepUp", &Spinner::StepUp);
    type.Operation("StepDown", &Spinner::StepDown);
}

void Spinner::SetValue(int value) {
    // A step past an end stops there: 98 and a step of 5 give 100 when that is the maximum.
    value = std::clamp(value, _min, std::max(_min, _max));
    if (value == _value) return;
    _value = value;
    Show();
    OnValueChanged(value);
}

void Spinner::SetRange(int min, int max) {
    _min = min;
    _max = max;
    SetValue(_value);
    // The buttons depend on the ends too, so they are refreshed even if the value stayed.
    Show();
}

void Spinner::Show() {
    if (_text) _text->SetContent(std::to_string(_value));
    if (_more) _more->SetInteractable(_value < _max);
    if (_less) _less->SetInteractable(_value > _min);
}

}  // namespace Tavro::Engine
