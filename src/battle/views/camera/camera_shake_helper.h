#pragma once

#include "battle/views/motion/shake_controller.h"

namespace Tavro::Gameplay::Halvane {

/// Shakes a node of the rig on "ShakeCamera", with the ShakeController beside it. Otherwise the node rests at its
/// parent's origin.
class CameraShakeHelper : public Engine::Component, public IShakeInitable {
public:
    Engine::Vec3 BasePosition() const override { return _basePosition; }
    Engine::Quat BaseRotation() const override { return _baseRotation; }
    void ShakeCameraHandler(const ShakeSettings& settings);

    static void Describe(Engine::Type<CameraShakeHelper>&) {}

private:
    void OnCreate() override;
    void OnLateUpdate() override;
    void OnDestroy() override;

    Engine::Ref<ShakeController> _controller;
    Engine::Vec3 _basePosition{0};
    Engine::Quat _baseRotation{1, 0, 0, 0};
};

}  // namespace Tavro::Gameplay::Halvane
