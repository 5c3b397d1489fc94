#pragma once

#include "art/render/global_mix/global_look.h"
#include "art/render/timed_ctrl.h"
#include "engine/core/curve.h"
#include "engine/core/type_registry.h"

namespace Tavro::TechArt {

/// One blend of the scene's look: which channels take part, how they move over its time, and where to.
struct MixSettings {
    float Duration = 1;
    bool UseSceneColorAsTarget = true;  // back to what the scene was built with, instead of to the targets

    bool UseEnvColor = false, UseSkyColor = false, UseModelColor = false, UseEffectColor = false, UseFogColor = false;
    Engine::Curve EnvTargetWeightByTime = Engine::Curve::Line(0, 0, 1, 1);
    Engine::Curve SkyTargetWeightByTime = EnvTargetWeightByTime, ModelTargetWeightByTime = EnvTargetWeightByTime;
    Engine::Curve EffectTargetWeightByTime = EnvTargetWeightByTime, FogTargetWeightByTime = EnvTargetWeightByTime;
    Engine::Colour EnvTargetColor{0.5f}, SkyTargetColor{0.5f}, ModelTargetColor{0.5f}, EffectTargetColor{0.5f};
    Engine::Colour FogTargetColor{0.5f, 0.5f, 0.5f, 1};
    Engine::Vec3 EnvTargetParam{1, 0, 1}, ModelTargetParam{1, 0, 1};
    Engine::Vec2 SkyTargetParam{1, 0}, EffectTargetParam{1, 0}, FogTargetParam{20, 200};

    GlobalLook Targets() const;

    static void Describe(Engine::Type<MixSettings>& type);
};

/// The mixer of a scene: it blends while it is enabled, and disables itself at the end. The next blend starts where
/// this one stopped, but for the fog, which always starts from the scene's.
class MixGlobalAdjustManager final : public Engine::Component, public MixSettings {
public:
    /// Tells it the look that the scene was built with and shows now.
    void Seed(const GlobalLook& look) { _scene = _old = _now = look; }

    static void Describe(Engine::Type<MixGlobalAdjustManager>& type) { type.Inherit<MixSettings>(); }

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;

    struct Step {
        MixChannel Channel;
        const Engine::Curve* WeightByTime;
    };
    std::vector<Step> _steps;
    GlobalLook _scene = DefaultLook, _old = DefaultLook, _now = DefaultLook, _target = DefaultLook;
    float _timeRatio = 0;
};

/// Starts a blend on the scene's mixer; where there is none, or the quality forbids it, it disables itself.
class MixGlobalAdjustSender final : public TimedCtrl, public MixSettings {
public:
    float DelayTime = 0;

    void Initialize();
    static void Describe(Engine::Type<MixGlobalAdjustSender>& type);

private:
    Engine::Routine SetupCtrl() override;
};

}  // namespace Tavro::TechArt
