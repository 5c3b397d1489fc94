/*
 * Tells the engine's type registry which members the art and sound settings have. Each Describe
 * lists its own type only, so a new member has to be added to the list here as well as to the
 * struct.
 */
#include "battle/views/settings/art_setting.h"

#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

void ShaderSetting::Describe(Engine::Type<ShaderSetting>& type) {
    type.Fields(TAVRO_MEMBERS(ShaderSetting, EffectColor, EffectColorScale, EffectViewAdjust));
}

void CampShaderSetting::Describe(Engine::Type<CampShaderSetting>& type) {
    using Self = CampShaderSetting;
    type.Fields(TAVRO_MEMBERS(Self, EffectSec, ColorSec, ColorSmooth, PlayerStartColor, EnemyStartColor, PlayerEndColor,
                              EnemyEndColor));
}

// The members of the nested shader settings are not repeated here; they come from the two Describe
// methods above.
void ArtSetting::Describe(Engine::Type<ArtSetting>& type) {
    type.Fields(TAVRO_MEMBERS(ArtSetting, DeathMaterial, BornMaterial, TextureFolder, UIGreyMaterial, BornShaderSetting,
                              TouchDownShaderSetting, OnHitSetting, InSpellRangeSetting, OnHitEffectSec,
                              DelayTurnOffZWriteOnDeathSec));
}

// Entity effect settings hold this type too, in their event list and as their touch-down sound.
void AudioEventData::Describe(Engine::Type<AudioEventData>& type) {
    using Self = AudioEventData;
    type.Fields(
        TAVRO_MEMBERS(Self, ID, TriggerRatio, Event, StopOnStateExit, AllowFadeout, TriggerOnce, UseOnStopDelegate));
}

}  // namespace Tavro::Gameplay::Halvane
