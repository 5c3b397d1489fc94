#include "media/objects/shake_position.h"

#include <algorithm>

#include "engine/animation/tween.h"

namespace Tavro::Framework {

Engine::Routine ShakeUtility::StartShakePosition(Engine::Ref<Engine::SceneObject> object, Engine::Vec3 amount,
                                                 float duration, int times, float delay) {
    if (!object) co_return;
    const Engine::Vec3 origin = object->LocalPosition();
    co_await Engine::Seconds(delay);
    times = std::max(times, 1);
    const float stepTime = duration / static_cast<float>(times);
    for (int i = times; i >= 0 && object; --i) {
        const float reach = static_cast<float>(i * i) / static_cast<float>(times * times);
        Engine::TweenLocalPosition(*object, origin + amount * (i % 2 ? -reach : reach), {stepTime});
        co_await Engine::Seconds(stepTime);
    }
}

void ShakeUtility::StopShakePosition(Engine::SceneObject& object, const Engine::Vec3& position) {
    Engine::KillTweens(object);
    object.SetLocalPosition(position);
}

void ShakePositionController::Describe(Engine::Type<ShakePositionController>& type) {
    using Self = ShakePositionController;
    type.Fields(TAVRO_MEMBERS(Self, Amount, Duration, Times, Delay, OnFinish));
}

void ShakePositionController::OnEnable() {
    _originPosition = Object().LocalPosition();
    StartRoutine(Shake());
}

Engine::Routine ShakePositionController::Shake() {
    co_await Engine::NextFrame();
    co_await ShakeUtility::StartShakePosition(&Object(), Amount, Duration, Times, Delay);
    SetEnabled(false);
}

void ShakePositionController::OnDisable() {
    StopAllRoutines();
    ShakeUtility::StopShakePosition(Object(), _originPosition);
    OnFinish();
}

}  // namespace Tavro::Framework
