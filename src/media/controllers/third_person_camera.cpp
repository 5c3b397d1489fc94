/*
 * Keeps a camera at a chosen distance from a target and turns it by request or back behind the
 * target. Update finds the point to look at and how far obstacles allow the camera to be; late
 * update then uses up the stored requests, turns the camera and places it with those results, so a
 * zoom shows one frame later. _cameraForward holds the wanted direction, which the object's own
 * forward may trail during smooth follow. Losing the target disables the component.
 */
#include "media/controllers/third_person_camera.h"

#include <algorithm>
#include <cmath>

#include "engine/core/game.h"
#include "engine/physics/physics_system.h"

namespace Tavro::Framework {

using Engine::AngleBetween;
using Engine::Vec3;

namespace {

const Vec3 WorldUp(0, 1, 0);

float FrameSeconds() { return Foundation::Clock::Current().DeltaTime(); }
Vec3 Flat(const Vec3& vector) { return {vector.x, 0, vector.z}; }
// Normalizing a vector of no length would give NaN, so that case yields zero.
Vec3 DirectionOf(const Vec3& vector) { return Engine::IsClose(vector, Vec3(0)) ? Vec3(0) : glm::normalize(vector); }

}  // namespace

void ThirdPersonCamera::Describe(Engine::Type<ThirdPersonCamera>& type) {
    using Self = ThirdPersonCamera;
    type.Fields(TAVRO_MEMBERS(Self, _target, Focus, LookAtOffset, IsFadable, FadeDistance, ObstacleLayers, GroundLayers,
                              GroundedDistance, MaxBelowOffset, IsSmoothFollow, DistanceUpdateSpeed, IsFollowWithGoBack,
                              GoBackRotationSpeed, MaxAboveAngle, MaxBelowAngle, HorizontalRotationSpeed,
                              VerticalRotationSpeed, ZoomSpeed, MaxDistance, MinDistance));
    type.Operation("SetTarget", &Self::SetTarget).Operation("GoBack", &Self::GoBack);
}

void ThirdPersonCamera::OnStart() {
    _camera = Object().Get<Engine::Camera>();
    ResetTarget();
}

void ThirdPersonCamera::SetTarget(Engine::SceneObject* target) {
    _target = target;
    target ? ResetTarget() : SetEnabled(false);
}

void ThirdPersonCamera::ResetTarget() {
    if (!_target) return;
    if (!_target->Get<Engine::Collider>()) _target->AddComponent<Engine::BoxCollider>();
    _targetFadeInOut = _target->Get<FadeInOut>();
    _lastStationaryPosition = _target->Position();
    _lookAtPosition = _target->Position() + LookAtOffset;
    // The present distance becomes the wanted one within the limits: with the defaults, a camera
    // 25 units away starts at 10.
    _optimalDistance = _lookAtDistance =
        glm::clamp(glm::distance(Object().Position(), _lookAtPosition), MinDistance, MaxDistance);
    _cameraForward = Object().Forward();
    Object().SetPosition(_lookAtPosition - _cameraForward * _lookAtDistance);
    GoBack();
}

void ThirdPersonCamera::GoBack() {
    _needGoBack = true;
    if (!_target) return;
    // The directions are those of this moment; if the target turns during the swing, the goal
    // stays until the next request.
    _targetForward = _target->Forward();
    _targetRight = _target->Right();
}

void ThirdPersonCamera::RotateAround(const Vec3& position, const Vec3& right, float rotation) {
    // Place and rotation get the same turn, so the centre keeps its spot in the view. With the
    // camera's own position as the centre, it turns without moving.
    const Engine::Quat turn = Engine::AngleAxis(rotation, right);
    Object().SetPosition(position + turn * (Object().Position() - position));
    Object().SetRotation(turn * Object().Rotation());
}

Vec3 ThirdPersonCamera::SnappedCameraForward() const {
    // Flat length and height are kept, and so is the slope: (0.6, -0.8, 0) with a target facing +z
    // becomes (0, -0.8, 0.6).
    return DirectionOf(Flat(_target->Forward())) * glm::length(Flat(_cameraForward)) + WorldUp * _cameraForward.y;
}

void ThirdPersonCamera::OnUpdate() {
    if (!_target) return SetTarget(nullptr);
    _lookAtPosition = _target->Position() + LookAtOffset;
    // Half the height of the view at the wanted distance, capped by FadeDistance: 10 units at 60
    // degrees give 5.8, which the default cap cuts to 1.
    const float radius = std::min(FadeDistance, _optimalDistance * std::tan(glm::radians(_camera->FieldOfView) / 2));
    const auto hits = Engine::Game::Current().System<Engine::PhysicsSystem>().SphereSweepAll(
        _lookAtPosition, radius, -Object().Forward(), _optimalDistance, {ObstacleLayers.Bits});
    // What the probe touches from the start, the target above all, is not in the way.
    const auto obstacle = std::ranges::find_if(hits, [](const Engine::RayHit& hit) { return hit.Distance > 0; });
    // The contact point may lie on the far side of the swept sphere, beyond the wanted distance,
    // hence the limit.
    _lookAtDistance = obstacle == hits.end()
                          ? _optimalDistance
                          : std::min(glm::distance(_lookAtPosition, obstacle->Point), _optimalDistance);

    // A target without FadeInOut switches fading off, which keeps the calls below from an empty
    // reference.
    IsFadable = IsFadable && _targetFadeInOut;
    if (IsFadable && FadeDistance > _lookAtDistance) _targetFadeInOut->FadeOut();
    if (IsFadable && FadeDistance < _lookAtDistance) _targetFadeInOut->FadeIn();
}

void ThirdPersonCamera::OnLateUpdate() {
    if (!_target) return SetTarget(nullptr);
    _optimalDistance = glm::clamp(_optimalDistance - std::exchange(_zoomRatio, 0) * ZoomSpeed * FrameSeconds(),
                                  MinDistance, MaxDistance);
    // A turn by request comes before Focus and the swing back. _needGoBack stays set meanwhile, so
    // an unfinished swing goes on afterwards.
    if (_horizontalRotationRatio != 0 || _verticalRotationRatio != 0) {
        RotateVertically(std::exchange(_verticalRotationRatio, 0));
        RotateHorizontally(std::exchange(_horizontalRotationRatio, 0));
    } else {
        if (Focus) {
            // Facing from the target to Focus puts the camera on the opposite side, with both in
            // line.
            _targetForward = DirectionOf(Flat(Focus->Position() - _target->Position()));
            _targetRight = glm::cross(WorldUp, _targetForward);
            _needGoBack = true;
        } else if (IsFollowWithGoBack && !Engine::IsClose(_target->Position(), _lastStationaryPosition)) {
            GoBack();
        }
        if (_needGoBack) SwingBack();
    }
    KeepDistance();
    _lastStationaryPosition = _target->Position();
}

void ThirdPersonCamera::RotateVertically(float ratio) {
    if (ratio == 0) return;
    // Positive when the camera looks down on the target. At 30, the default limits allow a step
    // from -75 to 50, which keeps the result between -45 and 80.
    const float pitch = AngleBetween(Object().Forward(), _target->Up()) - 90;
    const float step =
        glm::clamp(-ratio * VerticalRotationSpeed * FrameSeconds(), -(pitch + MaxBelowAngle), MaxAboveAngle - pitch);
    if (pitch > 0 && IsGrounded()) {
        RotateAround(Object().Position(), Object().Right(), step);
        _cameraForward = DirectionOf(_lookAtPosition - Object().Position());
    } else {
        RotateAround(_lookAtPosition, Object().Right(), step);
        // Aiming again before the direction is stored makes it the true line from the camera to
        // the target.
        LookAtTarget();
        _cameraForward = Object().Forward();
    }
}

bool ThirdPersonCamera::IsGrounded() const {
    return _lookAtPosition.y - Object().Position().y > MaxBelowOffset ||
           Engine::Game::Current().System<Engine::PhysicsSystem>().RayCast(Object().Position(), -_target->Up(),
                                                                           GroundedDistance, {GroundLayers.Bits});
}

void ThirdPersonCamera::RotateHorizontally(float ratio) {
    if (ratio == 0) return;
    RotateAround(_lookAtPosition, WorldUp, ratio * HorizontalRotationSpeed * FrameSeconds());
    _cameraForward = Object().Forward();
}

void ThirdPersonCamera::SwingBack() {
    const Vec3 before = Object().Forward(), flat = Flat(before);
    // Each frame takes a share of what is left, so the swing eases out: at a speed of 10 and 0.02
    // s, 90 degrees lose 18, then 72 lose 14.4. The cap of 1 stops a long frame from overshooting.
    const float step = AngleBetween(flat, _targetForward) * std::min(1.0f, GoBackRotationSpeed * FrameSeconds());
    _needGoBack = step > _rotationThreshold;
    if (!_needGoBack) return;
    // The angle has no sign, so the side is read from the target's right: a camera that looks
    // towards it must turn the other way.
    RotateAround(_lookAtPosition, WorldUp, glm::dot(flat, _targetRight) > 0 ? -step : step);
    // In smooth follow the wanted direction gets the same turn as the camera, which preserves the
    // lag between the two.
    _cameraForward =
        IsSmoothFollow ? Engine::FromToRotation(before, Object().Forward()) * _cameraForward : Object().Forward();
}

void ThirdPersonCamera::KeepDistance() {
    if (!IsSmoothFollow) return Object().SetPosition(_lookAtPosition - Object().Forward() * _lookAtDistance);
    const Vec3 goal = _lookAtPosition - _cameraForward * _lookAtDistance;
    // At a speed of 10 and 0.02 s it covers a fifth of the way. That leaves the old line of sight,
    // so it must aim anew.
    Object().SetPosition(Engine::Lerp(Object().Position(), goal, FrameSeconds() * DistanceUpdateSpeed));
    LookAtTarget();
}

void ThirdPersonCamera::LookAtTarget() {
    Object().SetRotation(Engine::LookRotation(_lookAtPosition - Object().Position()));
}

}  // namespace Tavro::Framework
