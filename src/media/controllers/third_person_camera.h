#pragma once

#include "engine/core/layers.h"
#include "engine/render/camera.h"
#include "media/fades/alpha_modifier.h"

namespace Tavro::Framework {

/// Follows a target from behind and above: it orbits and zooms on request, pulls in before obstacles, fades the target
/// when it is too near, and swings back behind it. Angles are in degrees, speeds by the second.
class ThirdPersonCamera : public Engine::Component {
public:
    bool IsFadable = true;
    float FadeDistance = 1;
    Engine::Vec3 LookAtOffset{0, 1, 0};
    Engine::LayerMask ObstacleLayers = Engine::LayerMask::All(), GroundLayers = Engine::LayerMask::All();
    /// It counts as on the ground when that is so near, or when it is so far below the target.
    float GroundedDistance = 1.5f, MaxBelowOffset = 2147483648.0f;
    float DistanceUpdateSpeed = 10, GoBackRotationSpeed = 10;
    float MaxAboveAngle = 80, MaxBelowAngle = 45;
    /// It swings back whenever the target has moved.
    bool IsFollowWithGoBack = false;
    bool IsSmoothFollow = false;
    float HorizontalRotationSpeed = 60, VerticalRotationSpeed = 20, ZoomSpeed = 10;
    float MaxDistance = 10, MinDistance = 0.1f;
    /// It keeps this beyond the target, if there is one.
    Engine::Ref<Engine::SceneObject> Focus;

    Engine::SceneObject* Target() const { return _target.Get(); }
    /// None disables it.
    void SetTarget(Engine::SceneObject* target);
    void ResetTarget();

    // Each request counts for this frame. A positive zoom goes nearer.
    void UpdateZoomRatio(float ratio) { _zoomRatio = ratio; }
    void UpdateHorizontalRotationRatio(float ratio) { _horizontalRotationRatio = ratio; }
    void UpdateVerticalRotationRatio(float ratio) { _verticalRotationRatio = ratio; }
    void GoBack();

    /// About an axis through a place.
    void RotateAround(const Engine::Vec3& position, const Engine::Vec3& right, float rotation);
    /// Its direction, turned about the vertical to where the target faces.
    Engine::Vec3 SnappedCameraForward() const;

    static void Describe(Engine::Type<ThirdPersonCamera>& type);

private:
    static constexpr float _rotationThreshold = 0.1f;

    void OnStart() override;
    void OnUpdate() override;
    void OnLateUpdate() override;

    void RotateVertically(float ratio);
    void RotateHorizontally(float ratio);
    void SwingBack();
    void KeepDistance();
    void LookAtTarget();
    bool IsGrounded() const;

    Engine::Ref<Engine::SceneObject> _target;
    Engine::Ref<FadeInOut> _targetFadeInOut;
    Engine::Ref<Engine::Camera> _camera;
    Engine::Vec3 _targetForward{0, 0, 1}, _targetRight{1, 0, 0};  // what it swings back to
    Engine::Vec3 _cameraForward{0, 0, 1}, _lastStationaryPosition{0}, _lookAtPosition{0};
    float _optimalDistance = 0;  // after the zoom
    float _lookAtDistance = 0;   // after obstacles
    float _zoomRatio = 0, _horizontalRotationRatio = 0, _verticalRotationRatio = 0;
    bool _needGoBack = false;
};

}  // namespace Tavro::Framework
