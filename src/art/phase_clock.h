#pragma once

#include <functional>

#include "engine/core/component.h"

namespace Tavro::TechArt {

/// How far a looping pass is, from 0 up to 1. One without a length stands at its start.
float LoopRatio(float time, float duration);
/// How far a single pass is; it stays at 1. One without a length is over.
float OnceRatio(float time, float duration);

/// The time of a timed art component: idle through a delay, then counting frames. When it ends is its owner's rule.
class PhaseClock {
public:
    /// Goes idle, waits that much game time, then counts from 0 and calls `onBegin`; without a delay inside this call.
    void Start(Engine::Component& owner, float delay, std::function<void()> onBegin = {});
    /// Goes idle, and ends a wait that is under way.
    void Stop(Engine::Component& owner);
    /// Adds this frame's time. False while it is idle.
    bool Advance();
    void Rewind() { _timeCount = 0; }

    float Time() const { return _timeCount; }
    float Ratio(float duration, bool loop) const {
        return loop ? LoopRatio(_timeCount, duration) : OnceRatio(_timeCount, duration);
    }

private:
    Engine::Routine Begin(float delay, std::function<void()> onBegin);

    Engine::Routine _delayWork;
    float _timeCount = 0;
    bool _counts = false;
};

}  // namespace Tavro::TechArt
