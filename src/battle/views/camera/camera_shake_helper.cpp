/*
 * Passes shake requests from the message system to the controller on the same object, and copies
 * the pose that the controller works out onto the node in each late update. Without a controller,
 * requests are dropped and the node isn't moved.
 */
#include "battle/views/camera/camera_shake_helper.h"

#include "engine/core/scene_object.h"
#include "framework/message_cmd.h"

namespace Tavro::Gameplay::Halvane {

void CameraShakeHelper::OnCreate() {
    // The resting pose is read before Init, because the controller gets this object there and can
    // ask it for that pose.
    _basePosition = Object().LocalPosition();
    _baseRotation = Object().LocalRotation();
    _controller = Object().Get<ShakeController>();
    if (_controller) _controller->Init(*this);
    MessageSystem::MessageCmd::ShakeCamera.AddListener(this, &CameraShakeHelper::ShakeCameraHandler);
}

void CameraShakeHelper::ShakeCameraHandler(const ShakeSettings& settings) {
    if (_controller) _controller->Shake(settings);
}

void CameraShakeHelper::OnLateUpdate() {
    if (!_controller) return;
    Object().SetLocalPosition(_controller->ShakePosition);
    Object().SetLocalRotation(_controller->ShakeRotation);
}

void CameraShakeHelper::OnDestroy() {
    if (_controller) _controller->Release();
}

}  // namespace Tavro::Gameplay::Halvane
