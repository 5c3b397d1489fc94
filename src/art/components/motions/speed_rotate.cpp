/*
 * Sums up an angle from a speed curve and sets it as the local rotation about RotateAxis, in place
 * of the rotation that the object had.
 */
#include "art/components/motions/speed_rotate.h"

#include "art/phase_clock.h"
#include "foundation/clock.h"

namespace Tavro::TechArt {

void SpeedRotate::Describe(Engine::Type<SpeedRotate>& type) {
    type.Fields(TAVRO_MEMBERS(SpeedRotate, Duration, Loop, SpeedByTime, SpeedScale, RotateAxis));
}

void SpeedRotate::OnEnable() {
    _timeCount = 0;
    _rotNow = _rotStart;
    _loops = Loop;
}

void SpeedRotate::OnUpdate() {
    const float seconds = Foundation::Clock::Current().DeltaTime();
    _timeCount += seconds;
    if (!_loops && _timeCount >= Duration) SetEnabled(false);
    const float ratio = Duration > 0 || _loops ? LoopRatio(_timeCount, Duration) : 1;
    // A curve value of 90 at a SpeedScale of 2 adds 18 degrees in 0.1 seconds.
    _rotNow += SpeedByTime.Evaluate(ratio) * SpeedScale * seconds;
    Object().SetLocalRotation(Engine::AngleAxis(_rotNow, RotateAxis));
}

}  // namespace Tavro::TechArt
