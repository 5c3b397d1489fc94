#pragma once

#include "engine/core/assets.h"
#include "screens/ar/tracking/tracking_service.h"

namespace Tavro::Engine {
class SceneObject;
class Template;
}  // namespace Tavro::Engine

namespace Tavro::Gameplay::AR {

/// The measure between the tracked room and the battle, and the visuals of planes.
namespace ARUtility {

inline constexpr float UnitScaleBase = 100;

float UnitScaleRate();
/// Takes only a finite number above 0.
void SetUnitScaleRate(float rate);
/// Units of the battle in a metre.
inline float UnitScale() { return UnitScaleRate() * UnitScaleBase; }
/// The display scale: what the player reads, growing with the field.
inline float GetScaleNow() { return UnitScaleBase / UnitScaleRate(); }

/// Without a template it is an empty root.
Engine::SceneObject* CreatePlaneInScene(const Tracking::Plane& plane, const Engine::Asset<Engine::Template>& visual,
                                        Engine::SceneObject* parent);
/// The first mesh in the object is taken to be 10 across. The pose is in metres: the parent scales it.
Engine::SceneObject* UpdatePlaneWithAnchorTransform(Engine::SceneObject& object, const Tracking::Plane& plane);

}  // namespace ARUtility

/// A tracked pose in the battle's units.
namespace ARMatrixOps {
inline Engine::Vec3 GetPosition(const Tracking::Pose& pose) { return pose.Position * ARUtility::UnitScale(); }
inline Engine::Quat GetRotation(const Tracking::Pose& pose) { return pose.Rotation; }
inline Engine::Vec3 GetScale() { return Engine::Vec3(ARUtility::UnitScale()); }
}  // namespace ARMatrixOps

/// The local origin, not turned and not scaled.
void ResetLocalPose(Engine::SceneObject& object);

}  // namespace Tavro::Gameplay::AR
