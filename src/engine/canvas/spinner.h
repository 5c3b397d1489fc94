#pragma once

#include "engine/canvas/control.h"

namespace Tavro::Engine {

class Text;

/// A whole number with a button for more and one for less.
class Spinner : public Component {
public:
    SceneEvent<int> OnValueChanged;

    int Value() const { return _value; }
    void SetValue(int value);
    void SetRange(int min, int max);
    void StepUp() { SetValue(_value + _step); }
    void StepDown() { SetValue(_value - _step); }

    static void Describe(Type<Spinner>& type);

private:
    void OnEnable() override { Show(); }
    void Show();

    int _value = 0, _min = 0, _max = 100, _step = 1;
    Ref<Text> _text;
    Ref<Control> _more, _less;  // switched off at the ends
};

}  // namespace Tavro::Engine
