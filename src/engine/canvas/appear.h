#pragma once

#include <string>

#include "engine/animation/tween.h"
#include "engine/canvas/canvas_group.h"

namespace Tavro::Engine {

/// Pages slide in, dialogs pop, rows rise one after the other, toasts drop.
TAVRO_ENUM(AppearMotion, uint8_t, Fade, Slide, Pop, Rise, Drop)

/// Brings its object onto the screen whenever it is enabled, in unscaled time. Only the drawing moves: it can be
/// pressed where it will stand from the first frame on.
class Appear : public Component {
public:
    /// Once more, as for the content of another tab.
    void Play();
    /// Fades it out, during which it takes no hits; a routine may wait for that.
    TweenHandle FadeOut();
    /// Fades it out and then deactivates its object.
    void Hide();

    static void Describe(Type<Appear>& type);

private:
    void OnEnable() override { Play(); }
    void OnDisable() override { Stop(); }

    void Stay();
    void Stop();
    CanvasGroup& Group() const;
    /// How many of its siblings began in this frame before it.
    int Turn() const;

    AppearMotion _motion = AppearMotion::Fade;
    float _delay = 0;
    float _staysFor = 0;   // seconds until it hides itself; 0 for ever
    bool _isPart = false;  // of what appears above it, and only to be hidden with that
    std::string _sound;

    TweenHandle _tween;
    int64_t _beganInFrame = -1;
    bool _tookHitsAway = false;
};

}  // namespace Tavro::Engine
