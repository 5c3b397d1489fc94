/*
 * Places the light once, at the start, in the world pose that is set for the side from which the
 * battle is seen.
 */
#include "battle/views/camera/light_controller.h"

#include "battle/views/viewpoint.h"

namespace Tavro::Gameplay::Halvane {

void LightController::Describe(Engine::Type<LightController>& type) {
    type.Fields(TAVRO_MEMBERS(LightController, _light, _positionP1, _rotationP1, _positionP2, _rotationP2));
}

Engine::Light* LightController::Light() const { return _light ? _light.Get() : Object().Get<Engine::Light>(); }

void LightController::OnStart() {
    const auto seenFrom = SeenFromCamp();
    // When no side is known, the light keeps the pose that it has in the scene, as it does in AR.
    if (IsSeenInAR() || !seenFrom) return;
    const bool isPlayer1 = seenFrom == HVCamp::Player1;
    Object().SetPosition(isPlayer1 ? _positionP1 : _positionP2);
    Object().SetRotation(Engine::FromEuler(isPlayer1 ? _rotationP1 : _rotationP2));
}

}  // namespace Tavro::Gameplay::Halvane
