#pragma once

#include "ui/view/engine_names.h"

namespace Tavro::Engine {

class Slider;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Core::UI {

/// A bar with a percentage that climbs towards its value at a bounded speed, and never moves down.
class UIProgressBar : public Component {
public:
    /// The target, from 0 to 1.
    float Value() const { return _targetValue; }
    void SetValue(float value) { _targetValue = value; }
    /// Back to nothing, at once.
    void Reset();

    static void Describe(Type<UIProgressBar>& type);

private:
    void OnUpdate() override;
    void Show();

    Ref<Engine::Slider> _progressBar;
    Ref<Text> _progressText;
    float _targetValue = -0.01f, _currentValue = -0.01f;  // below 0, so that a first target of 0 is shown
    float _maxDisplayTime = 0.5f;                         // for the whole bar
};

}  // namespace Tavro::Gameplay::Core::UI
