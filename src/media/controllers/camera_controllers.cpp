/*
 * Passes keyboard and mouse input to the third-person camera and, separately, dims what blocks the
 * view. The two input controllers leave ratios or a swing back with the camera, which applies them
 * in its late update. The mouse controller listens to MouseManager while it is enabled. The
 * occlusion component works alone, undoing its last probe before each new one.
 */
#include "media/controllers/camera_controllers.h"

#include "engine/input/input.h"
#include "engine/physics/physics_system.h"

namespace Tavro::Framework {

using Engine::Key;

void CameraKeyboardController::OnUpdate() {
    if (!_thirdPersonCamera) return;
    const Engine::Input& input = Engine::Input::Current();
    // The first key wins when both are held. A zero isn't passed on, since it would overwrite a
    // ratio that the mouse has set in this frame.
    const auto axis = [&](Key first, Key second) {
        return input.IsKeyDown(first) ? 1.0f : input.IsKeyDown(second) ? -1.0f : 0;
    };
    if (const float ratio = axis(Key::Left, Key::Right)) _thirdPersonCamera->UpdateHorizontalRotationRatio(ratio);
    if (const float ratio = axis(Key::Up, Key::Down)) _thirdPersonCamera->UpdateVerticalRotationRatio(-ratio);
    if (const float ratio = axis(Key::Home, Key::End)) _thirdPersonCamera->UpdateZoomRatio(-ratio);
    if (input.IsKeyDown(Key::Return)) _thirdPersonCamera->GoBack();
}

void CameraMouseController::OnEnable() {
    MouseManager* mouse = MouseManager::Instance();
    mouse->MouseMoved.Add(this, &CameraMouseController::OnMouseMoved);
    mouse->MouseDoubleClicked.Add(this, &CameraMouseController::OnMouseDoubleClicked);
    mouse->MouseWheeled.Add(this, &CameraMouseController::OnMouseWheeled);
}

void CameraMouseController::OnDisable() {
    MouseManager* mouse = MouseManager::InstanceOrNull();
    if (!mouse) return;
    mouse->MouseMoved.Remove(this, &CameraMouseController::OnMouseMoved);
    mouse->MouseDoubleClicked.Remove(this, &CameraMouseController::OnMouseDoubleClicked);
    mouse->MouseWheeled.Remove(this, &CameraMouseController::OnMouseWheeled);
}

void CameraMouseController::OnMouseMoved(MouseManager& mouse, const MouseEventArgs& args) {
    const float seconds = Foundation::Clock::Current().DeltaTime();
    if (!_thirdPersonCamera || !mouse.GetMouseButton(MouseButton::Left) || seconds == 0) return;
    // The camera multiplies by the frame's seconds, so dividing by them here leaves the pixels
    // alone to decide: 10 pixels at a speed of 60 turn it by 10 * 0.01 * 60 = 6 degrees at any
    // frame rate.
    _thirdPersonCamera->UpdateHorizontalRotationRatio(args.DeltaX / seconds * _rotateScale);
    _thirdPersonCamera->UpdateVerticalRotationRatio(args.DeltaY / seconds * _rotateScale);
}

void CameraMouseController::OnMouseDoubleClicked(MouseManager&, const MouseEventArgs& args) {
    if (_thirdPersonCamera && args.Button == MouseButton::Left) _thirdPersonCamera->GoBack();
}

void CameraMouseController::OnMouseWheeled(MouseManager&, const MouseEventArgs& args) {
    if (_thirdPersonCamera) _thirdPersonCamera->UpdateZoomRatio(args.DeltaWheel * _wheelScale);
}

void CameraOcclusionTransparent::Describe(Engine::Type<CameraOcclusionTransparent>& type) {
    using Self = CameraOcclusionTransparent;
    type.Fields(TAVRO_MEMBERS(Self, LayerMask, HalfExtents, RefreshRate));
}

void CameraOcclusionTransparent::OnUpdate() {
    const double now = Foundation::Clock::Current().Time();
    if (now - _lastUpdateTime <= RefreshRate) return;
    _lastUpdateTime = now;
    // Must come before the probe: what has left the box turns opaque, and what is still inside is
    // dimmed again below.
    RestoreAll();
    // The box is flat and HalfExtents.z is half the length of its sweep: (1, 1, 5) covers 2 by 2
    // units for 10 units ahead.
    const auto hits = Engine::Game::Current().System<Engine::PhysicsSystem>().BoxSweepAll(
        Object().Position(), {HalfExtents.x, HalfExtents.y, 0}, Object().Rotation(), Object().Forward(),
        2 * HalfExtents.z, {LayerMask.Bits});
    for (const Engine::RayHit& hit : hits) {
        if (auto* modifier = hit.What->Object().Get<AlphaModifier>())
            _alphaModifiers.emplace_back(modifier)->SetAlpha(0.5f);
    }
}

void CameraOcclusionTransparent::RestoreAll() {
    for (const auto& modifier : std::exchange(_alphaModifiers, {})) {
        if (modifier) modifier->SetAlpha(1);
    }
}

}  // namespace Tavro::Framework
