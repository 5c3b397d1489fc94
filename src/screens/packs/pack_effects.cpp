#include "screens/packs/pack_effects.h"

#include <utility>

#include "engine/core/scene_object.h"
#include "engine/core/type_registry.h"
#include "framework/debug_logger.h"
#include "media/effects/effect_manager.h"

namespace Tavro::Gameplay::Halvane {

void UIEffectData::Describe(Engine::Type<UIEffectData>& type) {
    type.Fields(TAVRO_MEMBERS(UIEffectData, RewardType, Rarity, LightBall, LightBallBlink, LightBallFly,
                              LightBallChange, Hint, OpenBook));
}

const UIEffectData* UIEffectSetting::GetData(HVRewardType type, HVRarity rarity) const {
    const auto kind = type == HVRewardType::Card ? RewardEffectType::Card : RewardEffectType::Other;
    for (const UIEffectData& data : EffectDatas) {
        if (data.RewardType == kind && data.Rarity == rarity) return &data;
    }
    Framework::DebugLogger::LogError("Can't find data. Rarity:{0}", rarity);
    return nullptr;
}

void UIEffectSetting::Describe(Engine::Type<UIEffectSetting>& type) {
    type.Fields(TAVRO_MEMBERS(UIEffectSetting, LongPressEffectFXPack, HintChangeEffectFXPack, OpenEffectSimpleFXPack,
                              LightBallFlyTime, EffectDatas));
}

void SwitchedEffect::Create(Engine::SceneObject& on, const Engine::Asset<Framework::EffectSystem::EffectPack>& pack) {
    Destroy();
    if (!pack) return Framework::DebugLogger::LogError("FXPack is null.");
    _player = Framework::EffectSystem::EffectManager::Instance()->CreateEffect(&on, pack);
    if (_player) _player->IsOnce = false;
}

void SwitchedEffect::Switch(bool isOn) const {
    if (_player) _player->SetEnabled(isOn);
}

void SwitchedEffect::Destroy() {
    if (const auto player = std::exchange(_player, nullptr)) Engine::SceneObject::Destroy(player.Get());
}

void PlayEffectOnce(Engine::SceneObject& on, const Engine::Asset<Framework::EffectSystem::EffectPack>& pack) {
    Framework::EffectSystem::EffectManager* effects = Framework::EffectSystem::EffectManager::Instance();
    if (pack && effects) effects->StartEffect(effects->CreateEffect(&on, pack));
}

}  // namespace Tavro::Gameplay::Halvane
