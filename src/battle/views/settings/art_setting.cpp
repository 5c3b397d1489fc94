#include "battle/views/settings/art_setting.h"

#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

void ShaderSetting::Describe(Engine::Type<ShaderSetting>& type) {
    type.Field("EffectColor", &ShaderSetting::EffectColor);
    type.Field("EffectColorScale", &ShaderSetting::EffectColorScale);
    type.Field("EffectViewAdjust", &ShaderSetting::EffectViewAdjust);
}

void CampShaderSetting::Describe(Engine::Type<CampShaderSetting>& type) {
    using Self = CampShaderSetting;
    type.Field("EffectSec", &Self::EffectSec).Field("ColorSec", &Self::ColorSec);
    type.Field("ColorSmooth", &Self::ColorSmooth);
    type.Field("PlayerStartColor", &Self::PlayerStartColor).Field("EnemyStartColor", &Self::EnemyStartColor);
    type.Field("PlayerEndColor", &Self::PlayerEndColor).Field("EnemyEndColor", &Self::EnemyEndColor);
}

void ArtSetting::Describe(Engine::Type<ArtSetting>& type) {
    type.Field("DeathMaterial", &ArtSetting::DeathMaterial).Field("BornMaterial", &ArtSetting::BornMaterial);
    type.Field("TextureFolder", &ArtSetting::TextureFolder).Field("UIGreyMaterial", &ArtSetting::UIGreyMaterial);
    type.Field("BornShaderSetting", &ArtSetting::BornShaderSetting);
    type.Field("TouchDownShaderSetting", &ArtSetting::TouchDownShaderSetting);
    type.Field("OnHitSetting", &ArtSetting::OnHitSetting);
    type.Field("InSpellRangeSetting", &ArtSetting::InSpellRangeSetting);
    type.Field("OnHitEffectSec", &ArtSetting::OnHitEffectSec);
    type.Field("DelayTurnOffZWriteOnDeathSec", &ArtSetting::DelayTurnOffZWriteOnDeathSec);
}

void AudioEventData::Describe(Engine::Type<AudioEventData>& type) {
    using Self = AudioEventData;
    type.Field("ID", &Self::ID).Field("TriggerRatio", &Self::TriggerRatio).Field("Event", &Self::Event);
    type.Field("StopOnStateExit", &Self::StopOnStateExit).Field("AllowFadeout", &Self::AllowFadeout);
    type.Field("TriggerOnce", &Self::TriggerOnce).Field("UseOnStopDelegate", &Self::UseOnStopDelegate);
}

}  // namespace Tavro::Gameplay::Halvane
