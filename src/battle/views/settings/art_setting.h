#pragma once

#include <string>

#include "engine/core/math.h"
#include "framework/config.h"

namespace Tavro::Gameplay::Halvane {

/// A tint of a unit's model.
struct ShaderSetting {
    Engine::Colour EffectColor{0};
    float EffectColorScale = 0;
    /// 0 tints all faces alike, 1 only those that turn away from the camera.
    float EffectViewAdjust = 0;

    static void Describe(Engine::Type<ShaderSetting>& type);
};

/// A dissolve in the colours of a side.
struct CampShaderSetting {
    float EffectSec = 0;
    /// When the start colour gives way to the end colour, unless it does so smoothly.
    float ColorSec = 0;
    bool ColorSmooth = false;
    Engine::Colour PlayerStartColor{0}, EnemyStartColor{0}, PlayerEndColor{0}, EnemyEndColor{0};

    static void Describe(Engine::Type<CampShaderSetting>& type);
};

/// The looks that a unit's model takes as things happen to it.
class ArtSetting : public Framework::Config<ArtSetting> {
public:
    static constexpr std::string_view Folder = "HV";

    std::string DeathMaterial, BornMaterial;
    /// Of the glow textures, with its closing "/".
    std::string TextureFolder;
    std::string UIGreyMaterial;
    CampShaderSetting BornShaderSetting, TouchDownShaderSetting;
    ShaderSetting OnHitSetting, InSpellRangeSetting;
    /// Of the hit flash and of a glow.
    float OnHitEffectSec = 0;
    float DelayTurnOffZWriteOnDeathSec = 0;

    static void Describe(Engine::Type<ArtSetting>& type);
};

/// A sound that an animation state or a skill plays.
struct AudioEventData {
    std::string ID;
    double TriggerRatio = 0;
    std::string Event;
    bool StopOnStateExit = false, AllowFadeout = false, TriggerOnce = false, UseOnStopDelegate = false;

    static void Describe(Engine::Type<AudioEventData>& type);
};

}  // namespace Tavro::Gameplay::Halvane
