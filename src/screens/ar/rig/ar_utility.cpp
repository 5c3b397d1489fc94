/*
 * Keeps the scale between the tracked room and the battle in one place for the whole game, and
 * fits the visuals of planes to what is tracked. Poses stay in metres here; the rate takes effect
 * through UnitScale.
 */
#include "screens/ar/rig/ar_utility.h"

#include <cmath>

#include "engine/core/game.h"
#include "engine/core/template.h"
#include "engine/render/renderer.h"

namespace Tavro::Gameplay::AR {

namespace {

struct UnitMeasure {
    float Rate = 1;
};

}  // namespace

float ARUtility::UnitScaleRate() { return Engine::Game::Current().System<UnitMeasure>().Rate; }

void ARUtility::SetUnitScaleRate(float rate) {
    // Other values leave the former rate in place, as GetScaleNow divides by it. A rate of 0.5
    // means 50 units in a metre and a display scale of 200.
    if (std::isfinite(rate) && rate > 0) Engine::Game::Current().System<UnitMeasure>().Rate = rate;
}

Engine::SceneObject* ARUtility::CreatePlaneInScene(const Tracking::Plane& plane,
                                                   const Engine::Asset<Engine::Template>& visual,
                                                   Engine::SceneObject* parent) {
    Engine::SceneObject* object = visual ? visual->Clone(parent) : Engine::SceneObject::Create({});
    object->SetName("Trackable");
    return UpdatePlaneWithAnchorTransform(*object, plane);
}

Engine::SceneObject* ARUtility::UpdatePlaneWithAnchorTransform(Engine::SceneObject& object,
                                                               const Tracking::Plane& plane) {
    object.SetLocalPosition(plane.CenterPose.Position);
    object.SetLocalRotation(plane.CenterPose.Rotation);
    object.SetLocalScale(Engine::Vec3(1));
    // A plane of 2 m by 1 m gives the scale 0.2, 0, 0.1, which makes a mesh 10 across fit it.
    if (const auto* mesh = object.GetInChildren<Engine::MeshRenderer>())
        mesh->Object().SetLocalScale({plane.ExtentX * 0.1f, 0, plane.ExtentZ * 0.1f});
    return &object;
}

void ResetLocalPose(Engine::SceneObject& object) {
    object.SetLocalPosition(Engine::Vec3(0));
    object.SetLocalRotation({1, 0, 0, 0});
    object.SetLocalScale(Engine::Vec3(1));
}

}  // namespace Tavro::Gameplay::AR
