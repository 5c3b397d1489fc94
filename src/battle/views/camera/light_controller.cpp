#include "battle/views/camera/light_controller.h"

#include "battle/views/viewpoint.h"

namespace Tavro::Gameplay::Halvane {

void LightController::Describe(Engine::Type<LightController>& type) {
    type.Field("_light", &LightController::_light);
    type.Field("_positionP1", &LightController::_positionP1).Field("_rotationP1", &LightController::_rotationP1);
    type.Field("_positionP2", &LightController::_positionP2).Field("_rotationP2", &LightController::_rotationP2);
}

Engine::Light* LightController::Light() const { return _light ? _light.Get() : Object().Get<Engine::Light>(); }

void LightController::OnStart() {
    const auto seenFrom = SeenFromCamp();
    if (IsSeenInAR() || !seenFrom) return;
    const bool isPlayer1 = seenFrom == HVCamp::Player1;
    Object().SetPosition(isPlayer1 ? _positionP1 : _positionP2);
    Object().SetRotation(Engine::FromEuler(isPlayer1 ? _rotationP1 : _rotationP2));
}

}  // namespace Tavro::Gameplay::Halvane
