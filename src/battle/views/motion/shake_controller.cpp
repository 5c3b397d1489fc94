/*
 * Runs shake tweens that write an offset into ShakePosition, for an owner to read. Binding and
 * releasing both end the running shakes.
 */
#include "battle/views/motion/shake_controller.h"

#include "engine/animation/tween.h"
#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

void ShakeController::Describe(Engine::Type<ShakeController>& type) {
    using Self = ShakeController;
    type.Fields(
        TAVRO_MEMBERS(Self, Duration, Strength, Vibrato, Randomness, FadeOut, IgnoreXAxis, IgnoreYAxis, IgnoreZAxis));
    type.Operation("Shake", static_cast<void (Self::*)()>(&Self::Shake));
}

void ShakeController::Init(IShakeInitable& shakeable) {
    Release();
    Shakeable = &shakeable;
}

void ShakeController::Release() {
    // Killed first, or a running tween would write a new offset over the zero set below.
    Engine::KillTweens(*this);
    Shakeable = nullptr;
    ShakePosition = Engine::Vec3(0);
    ShakeRotation = Engine::Quat(1, 0, 0, 0);
}

void ShakeController::Shake(const ShakeSettings& settings) {
    // A kept axis becomes 1 and an ignored one 0: with Y ignored, (0.3, -0.2, 0.5) gives (0.3, 0,
    // 0.5). The copy in the callback keeps later changes to the settings out of a running shake.
    const Engine::Vec3 axes(!settings.IgnoreXAxis, !settings.IgnoreYAxis, !settings.IgnoreZAxis);
    Engine::Shake(this, {settings.Duration, settings.Strength, settings.Vibrato, settings.Randomness, settings.FadeOut},
                  [this, axes](const Engine::Vec3& offset) { ShakePosition = offset * axes; });
}

}  // namespace Tavro::Gameplay::Halvane
