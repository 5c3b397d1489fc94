#include "media/effects/effect_pack.h"

#include <algorithm>

#include "engine/core/asset_reader.h"

namespace Tavro::Framework::EffectSystem {

void EffectConfig::Describe(Engine::Type<EffectConfig>& type) {
    type.Fields(TAVRO_MEMBERS(EffectConfig, FXPackPath, EffectPath, Anchors));
}

void EffectPack::Attribute::Describe(Engine::Type<Attribute>& type) {
    type.Fields(TAVRO_MEMBERS(Attribute, Effect, Audio, Anchor, DelayTime, Offset, IsAttach, IsFixedTranslate,
                              IsFixedRotation, IsFixedScale, ShakeDuration, ShakeDelayTime, ShakeStrength, ShakeVibrato,
                              ShakeRandomness, ShakeFadeOut, ShakeIgnoreXAxis, ShakeIgnoreYAxis, ShakeIgnoreZAxis));
}

Engine::Asset<EffectPack> EffectPack::Load(const std::string& path) {
    const auto pack = std::static_pointer_cast<EffectPack>(Engine::LoadDescribed(typeid(EffectPack), path));
    if (!pack) return nullptr;
    pack->Name = path.substr(path.rfind('/') + 1);
    std::ranges::stable_sort(pack->Attributes, {}, &Attribute::DelayTime);
    return pack;
}

void EffectPack::Describe(Engine::Type<EffectPack>& type) {
    type.Fields(TAVRO_MEMBERS(EffectPack, LifeTime, IsLoop, IsFadeOut, Attributes));
}

}  // namespace Tavro::Framework::EffectSystem
