#include "art/phase_clock.h"

#include <algorithm>

#include "engine/core/math.h"
#include "foundation/clock.h"

namespace Tavro::TechArt {

float LoopRatio(float time, float duration) { return duration > 0 ? Engine::Repeat(time / duration, 1) : 0; }

float OnceRatio(float time, float duration) { return duration > 0 ? std::min(time / duration, 1.0f) : 1; }

void PhaseClock::Start(Engine::Component& owner, float delay, std::function<void()> onBegin) {
    Stop(owner);
    _delayWork = owner.StartRoutine(Begin(delay, std::move(onBegin)));
}

void PhaseClock::Stop(Engine::Component& owner) {
    owner.StopRoutine(_delayWork);
    _counts = false;
}

bool PhaseClock::Advance() {
    if (_counts) _timeCount += Foundation::Clock::Current().DeltaTime();
    return _counts;
}

Engine::Routine PhaseClock::Begin(float delay, std::function<void()> onBegin) {
    if (delay > 0) co_await Engine::Seconds(delay);
    _timeCount = 0;
    _counts = true;
    if (onBegin) onBegin();
}

}  // namespace Tavro::TechArt
