#pragma once

#include <vector>

#include "media/controllers/mouse_manager.h"
#include "media/controllers/third_person_camera.h"

namespace Tavro::Framework {

/// For the third-person camera of its object: the arrows orbit, Home and End zoom, Return swings back.
class CameraKeyboardController : public Engine::Component {
public:
    static void Describe(Engine::Type<CameraKeyboardController>&) {}

private:
    void OnStart() override { _thirdPersonCamera = Object().Get<ThirdPersonCamera>(); }
    void OnUpdate() override;

    Engine::Ref<ThirdPersonCamera> _thirdPersonCamera;
};

/// The same by mouse: a drag orbits, the wheel zooms, a double click swings back.
class CameraMouseController : public Engine::Component {
public:
    static void Describe(Engine::Type<CameraMouseController>&) {}

private:
    static constexpr float _rotateScale = 0.01f, _wheelScale = 100;

    void OnStart() override { _thirdPersonCamera = Object().Get<ThirdPersonCamera>(); }
    void OnEnable() override;
    void OnDisable() override;
    void OnMouseMoved(MouseManager& mouse, const MouseEventArgs& args);
    void OnMouseDoubleClicked(MouseManager&, const MouseEventArgs& args);
    void OnMouseWheeled(MouseManager&, const MouseEventArgs& args);

    Engine::Ref<ThirdPersonCamera> _thirdPersonCamera;
};

/// Makes what stands in a box before its camera half transparent, through the alpha modifiers there.
class CameraOcclusionTransparent : public Engine::Component {
public:
    Engine::LayerMask LayerMask;
    Engine::Vec3 HalfExtents{0};
    /// Seconds from one probe to the next.
    float RefreshRate = 1;

    static void Describe(Engine::Type<CameraOcclusionTransparent>& type);

private:
    void OnEnable() override { _lastUpdateTime = 0; }
    void OnDisable() override { RestoreAll(); }
    void OnUpdate() override;
    void RestoreAll();

    std::vector<Engine::Ref<AlphaModifier>> _alphaModifiers;
    double _lastUpdateTime = 0;
};

}  // namespace Tavro::Framework
