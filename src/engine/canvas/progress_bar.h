#pragma once

#include "engine/canvas/track.h"
#include "engine/core/scene_event.h"

namespace Tavro::Engine {

class Text;

/// Shows how much of something is done.
class ProgressBar : public Component {
public:
    SceneEvent<float> OnValueChanged;

    float Value() const { return _value; }
    void SetValue(float value);
    float Max() const { return _max; }
    void SetMax(float max);
    /// Shows value and maximum anew; both setters do so themselves.
    void Refresh();

    static void Describe(Type<ProgressBar>& type);

private:
    void OnEnable() override { Refresh(); }

    float _value = 0, _max = 1;
    TrackDirection _direction = TrackDirection::LeftToRight;
    Ref<Rectangle> _fill;
    Ref<Text> _text;
    std::string _format = "{0:0%}";  // of the part that is done, the value and the maximum
};

}  // namespace Tavro::Engine
