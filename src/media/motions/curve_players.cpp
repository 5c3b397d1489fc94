/*
 * Computes an anchor's position, rotation and scale by joining a curve's value with an
 * interpolation between two ends. The combined player gets its three single players in OnCreate,
 * which must run before its other calls, and adds a facing taken from nearby positions. That
 * facing is kept between calls, so the result of GetRotation can depend on earlier ones.
 */
#include "media/motions/curve_players.h"

#include <algorithm>
#include <cmath>

#include "framework/object_extension.h"

namespace Tavro::Framework::MotionSystem {

using Engine::Quat;
using Engine::Vec3;

void PositionCurvePlayer::SetPositions(const Vec3& from, const Vec3& to) {
    FromPosition = from;
    ToPosition = to;
}

Vec3 PositionCurvePlayer::GetPosition(float progress, float rate) {
    // The curve's offset is turned to the direction from start to end, so one curve fits any
    // direction. With a zero offset, going from (0, 0, 0) to (0, 0, 10) gives (0, 0, 5) at 0.5.
    return Engine::LookRotation(ToPosition - FromPosition) * PositionCurve.GetValue(progress, rate) +
           Engine::Lerp(FromPosition, ToPosition, progress);
}

void RotationCurvePlayer::SetRotations(const Quat& from, const Quat& to) {
    FromRotation = from;
    ToRotation = to;
}

Quat RotationCurvePlayer::GetRotation(float progress, float rate) {
    return Engine::FromEuler(RotationCurve.GetValue(progress, rate)) * Engine::Lerp(FromRotation, ToRotation, progress);
}

void ScaleCurvePlayer::SetScales(const Vec3& from, const Vec3& to) {
    FromScale = from;
    ToScale = to;
}

Vec3 ScaleCurvePlayer::GetScale(float progress, float rate) {
    // The curve is a factor here: a value of 2 halfway between scales 1 and 3 gives 4.
    return ScaleCurve.GetValue(progress, rate) * Engine::Lerp(FromScale, ToScale, progress);
}

void TransformCurvePlayer::OnCreate() {
    _position = GameObjectExtension::GetOrAddComponent<PositionCurvePlayer>(Object());
    _rotation = GameObjectExtension::GetOrAddComponent<RotationCurvePlayer>(Object());
    _scale = GameObjectExtension::GetOrAddComponent<ScaleCurvePlayer>(Object());
}

void TransformCurvePlayer::Init(const MotionData& motionData) {
    _position->Init(motionData);
    _rotation->Init(motionData);
    _scale->Init(motionData);
}

Quat TransformCurvePlayer::GetRotation(float progress, float rate) {
    return GetTangentRotation(progress, rate) * _rotation->GetRotation(progress, rate);
}

Quat TransformCurvePlayer::GetTangentRotation(float progress, float rate) {
    const float window = Foundation::Clock::Current().DeltaTime();  // the frame's seconds serve as progress
    const bool hasFacing = glm::dot(TangentRotation, TangentRotation) > 0;
    // With a window of 0 both samples below are the same point and hold no direction.
    if (window == 0 && hasFacing) return TangentRotation;  // a missile doesn't turn while the game stands still
    // At progress 0.5 and a frame of 0.02 seconds this compares 0.48 with 0.52. The clamps make it
    // one-sided at the ends.
    const Quat look = Engine::LookRotation(GetPosition(std::min(progress + window, 1.0f), rate) -
                                           GetPosition(std::max(progress - window, 0.0f), rate));
    // A dot product near 1 means almost the same facing, which is then only eased towards. A
    // larger turn is taken whole, as is the first one, where the zero quaternion gives a dot of 0.
    const bool isNearlySame = std::abs(glm::dot(look, TangentRotation) - 1) < 1e-6f;
    return TangentRotation = isNearlySame ? Engine::Lerp(TangentRotation, look, window) : look;
}

}  // namespace Tavro::Framework::MotionSystem
