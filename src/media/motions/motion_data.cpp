/*
 * Evaluates three axis curves at a progress and joins them into one vector. An axis is either
 * taken as it is or multiplied by the rate, which lets an offset grow with the distance covered.
 */
#include "media/motions/motion_data.h"

namespace Tavro::Framework::MotionSystem {

void MotionCurve::Describe(Engine::Type<MotionCurve>& type) {
    type.Fields(TAVRO_MEMBERS(MotionCurve, XAxis, XFixScaleActive, YAxis, YFixScaleActive, ZAxis, ZFixScaleActive));
}

bool MotionCurve::TryGetValue(Engine::Vec3& value, float progress, float rate) const {
    // Set before the check, so that GetValue returns zeros rather than an uninitialised vector on
    // failure.
    value = Engine::Vec3(0);
    if (XAxis.Keys().empty() || YAxis.Keys().empty() || ZAxis.Keys().empty()) return false;
    const auto axis = [&](const Engine::Curve& curve, bool isFixed) {
        // A curve value of 0.2 at a rate of 10 gives 2, or stays 0.2 when the axis is fixed.
        return curve.Evaluate(progress) * (isFixed ? 1 : rate);
    };
    value = {axis(XAxis, XFixScaleActive), axis(YAxis, YFixScaleActive), axis(ZAxis, ZFixScaleActive)};
    return true;
}

Engine::Vec3 MotionCurve::GetValue(float progress, float rate) const {
    Engine::Vec3 value;
    if (!TryGetValue(value, progress, rate)) DebugLogger::LogError("[MotionCurve.GetValue] Axis Curve is Null!");
    return value;
}

void MotionData::Describe(Engine::Type<MotionData>& type) {
    type.Fields(TAVRO_MEMBERS(MotionData, PositionCurve, RotationCurve, ScaleCurve));
}

}  // namespace Tavro::Framework::MotionSystem
