#pragma once

#include <vector>

#include "engine/core/assets.h"
#include "engine/core/component.h"
#include "media/effects/effect_pack.h"
#include "media/effects/effect_player.h"
#include "simulation/catalogue/catalogue_enums.h"

namespace Tavro::Engine {

class SceneObject;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

TAVRO_ENUM(RewardEffectType, int32_t, Card, Other)

/// The effects of one kind and rarity of reward.
struct UIEffectData {
    RewardEffectType RewardType = RewardEffectType::Card;
    HVRarity Rarity = HVRarity::Normal;
    Engine::Asset<Framework::EffectSystem::EffectPack> LightBall, LightBallBlink, LightBallFly;
    Engine::Asset<Framework::EffectSystem::EffectPack> LightBallChange;  ///< as a disguised ball turns into this rarity
    Engine::Asset<Framework::EffectSystem::EffectPack> Hint,
        OpenBook;  ///< of the book: while it is held, and as it opens

    static void Describe(Engine::Type<UIEffectData>& type);
};

/// The effects of a pack's opening.
class UIEffectSetting : public Engine::Component {
public:
    Engine::Asset<Framework::EffectSystem::EffectPack> LongPressEffectFXPack, HintChangeEffectFXPack,
        OpenEffectSimpleFXPack;
    float LightBallFlyTime = 0.5f;
    std::vector<UIEffectData> EffectDatas;

    /// Null, with an error in the log, when there is none.
    const UIEffectData* GetData(HVRewardType type, HVRarity rarity) const;

    static void Describe(Engine::Type<UIEffectSetting>& type);
};

/// An effect that is switched on and off until it is replaced. One that was never made does nothing.
class SwitchedEffect {
public:
    void Create(Engine::SceneObject& on, const Engine::Asset<Framework::EffectSystem::EffectPack>& pack);
    void Switch(bool isOn) const;
    void Destroy();
    Framework::EffectSystem::EffectPlayer* Player() const { return _player.Get(); }

private:
    Engine::Ref<Framework::EffectSystem::EffectPlayer> _player;
};

/// Plays a pack on an object once; none plays nothing.
void PlayEffectOnce(Engine::SceneObject& on, const Engine::Asset<Framework::EffectSystem::EffectPack>& pack);

}  // namespace Tavro::Gameplay::Halvane
