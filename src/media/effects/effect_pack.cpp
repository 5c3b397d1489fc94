#include "media/effects/effect_pack.h"

#include <algorithm>

#include "engine/core/asset_reader.h"

namespace Tavro::Framework::EffectSystem {

void EffectConfig::Describe(Engine::Type<EffectConfig>& type) {
    type.Field("FXPackPath", &EffectConfig::FXPackPath).Field("EffectPath", &EffectConfig::EffectPath);
    type.Field("Anchors", &EffectConfig::Anchors);
}

void EffectPack::Attribute::Describe(Engine::Type<Attribute>& type) {
    type.Field("Effect", &Attribute::Effect).Field("Audio", &Attribute::Audio).Field("Anchor", &Attribute::Anchor);
    type.Field("DelayTime", &Attribute::DelayTime).Field("Offset", &Attribute::Offset);
    type.Field("IsAttach", &Attribute::IsAttach).Field("IsFixedTranslate", &Attribute::IsFixedTranslate);
    type.Field("IsFixedRotation", &Attribute::IsFixedRotation).Field("IsFixedScale", &Attribute::IsFixedScale);
    type.Field("ShakeDuration", &Attribute::ShakeDuration).Field("ShakeDelayTime", &Attribute::ShakeDelayTime);
    type.Field("ShakeStrength", &Attribute::ShakeStrength).Field("ShakeVibrato", &Attribute::ShakeVibrato);
    type.Field("ShakeRandomness", &Attribute::ShakeRandomness).Field("ShakeFadeOut", &Attribute::ShakeFadeOut);
    type.Field("ShakeIgnoreXAxis", &Attribute::ShakeIgnoreXAxis)
        .Field("ShakeIgnoreYAxis", &Attribute::ShakeIgnoreYAxis);
    type.Field("ShakeIgnoreZAxis", &Attribute::ShakeIgnoreZAxis);
}

Engine::Asset<EffectPack> EffectPack::Load(const std::string& path) {
    const auto pack = std::static_pointer_cast<EffectPack>(Engine::LoadDescribed(typeid(EffectPack), path));
    if (!pack) return nullptr;
    pack->Name = path.substr(path.rfind('/') + 1);
    std::ranges::stable_sort(pack->Attributes, {}, &Attribute::DelayTime);
    return pack;
}

void EffectPack::Describe(Engine::Type<EffectPack>& type) {
    type.Field("LifeTime", &EffectPack::LifeTime).Field("IsLoop", &EffectPack::IsLoop);
    type.Field("IsFadeOut", &EffectPack::IsFadeOut).Field("Attributes", &EffectPack::Attributes);
}

}  // namespace Tavro::Framework::EffectSystem
