#pragma once

#include "engine/core/component.h"

namespace Tavro::Framework::EffectSystem {
class EffectPlayer;
}

namespace Tavro::Gameplay::Halvane {

struct ShakeSettings;

/// While it exists, the shakes that the entries of the battle's effect packs ask for go out as "ShakeCamera".
class BattleCameraHelper : public Engine::Component {
public:
    /// For a player that starts. Later shakes end with the player; after one that is due at once, none is looked at.
    static void BroadcastCameraShakeOnFxStartDelegate(Framework::EffectSystem::EffectPlayer& effectPlayer);
    static void BroadcastCameraShake(const ShakeSettings& settings);

    static void Describe(Engine::Type<BattleCameraHelper>&) {}

private:
    void OnCreate() override;
};

}  // namespace Tavro::Gameplay::Halvane
