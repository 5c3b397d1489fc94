#include "battle/views/camera/battle_camera_helper.h"

#include "battle/views/effects/effects_factory.h"
#include "battle/views/motion/shake_controller.h"
#include "framework/message_cmd.h"

namespace Tavro::Gameplay::Halvane {

using Framework::EffectSystem::EffectPlayer;

namespace {

Engine::Routine DelayShakeCamera(Engine::Ref<EffectPlayer> player, float delayTime, ShakeSettings settings) {
    co_await Engine::Seconds(delayTime);
    if (player && player->IsEnabled()) BattleCameraHelper::BroadcastCameraShake(settings);
}

}  // namespace

void BattleCameraHelper::OnCreate() {
    EffectSystem::EffectsFactory::BaseOnStart().Add(this, &BroadcastCameraShakeOnFxStartDelegate);
}

void BattleCameraHelper::BroadcastCameraShakeOnFxStartDelegate(EffectPlayer& effectPlayer) {
    const auto pack = effectPlayer.FXPack();
    if (!pack) {
        return Framework::DebugLogger::LogError(
            "[BattleCameraHelper.BroadcastCameraShakeOnFxStartDelegate] Null effect pack.");
    }
    for (const auto& entry : pack->Attributes) {
        if (entry.ShakeDuration <= 0) continue;
        const ShakeSettings settings{entry.ShakeDuration,    entry.ShakeStrength,   entry.ShakeVibrato,
                                     entry.ShakeRandomness,  entry.ShakeFadeOut,    entry.ShakeIgnoreXAxis,
                                     entry.ShakeIgnoreYAxis, entry.ShakeIgnoreZAxis};
        const float delay = entry.DelayTime - pack->Attributes.front().DelayTime + entry.ShakeDelayTime;
        if (delay <= 0) return BroadcastCameraShake(settings);
        effectPlayer.StartRoutine(DelayShakeCamera(&effectPlayer, delay, settings));
    }
}

void BattleCameraHelper::BroadcastCameraShake(const ShakeSettings& settings) {
    MessageSystem::MessageCmd::ShakeCamera.Broadcast(settings);
}

}  // namespace Tavro::Gameplay::Halvane
