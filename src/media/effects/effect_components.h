#pragma once

#include "media/effects/effect_player.h"

namespace Tavro::Framework::EffectSystem {

/// Plays a pack near its object while it is enabled; the effect stays where it began.
class TransformEffectCreater : public Engine::Component {
public:
    Engine::Asset<EffectPack> FXPack;
    Engine::Vec3 Offset{0}, Rotation{0};  // in its object's frame

    static void Describe(Engine::Type<TransformEffectCreater>& type);

private:
    void OnEnable() override;
    void OnDisable() override;

    Engine::Ref<EffectPlayer> _effectPlayer;
};

/// For authors: plays a pack by its name while it is enabled, and passes changes of its fields on.
class EffectTester : public Engine::Component {
public:
    std::string EffectName;
    bool TestAttach = true, TestAsyncLoad = true;
    /// Disabling only hides the effect.
    bool TestHide = false;
    Engine::Vec3 Offset{0};
    float Scale = 1, PlaybackSpeed = 1;
    int Layer = -1;

    static void Describe(Engine::Type<EffectTester>& type);

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    EffectPlayer* Load();

    Engine::Ref<EffectPlayer> _effectPlayer;
};

}  // namespace Tavro::Framework::EffectSystem
