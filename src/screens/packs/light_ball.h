#pragma once

#include <optional>
#include <string>

#include "engine/core/component.h"
#include "engine/core/math.h"
#include "foundation/event.h"
#include "foundation/tracked.h"
#include "screens/packs/pack_effects.h"
#include "screens/rewards/booster_pack_data.h"
#include "screens/rewards/reward_data.h"
#include "simulation/catalogue/catalogue_enums.h"

namespace Tavro::Engine {

class SceneObject;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// What a light ball does: it glows, drops its disguise, and bursts into the light that flies to where its reward is
/// revealed.
class UILightBallEffectPlayer : public Foundation::Tracked {
public:
    Foundation::Event<> OnFinish;

    void SetLightBall(const UIEffectSetting& setting, HVRewardType type, HVRarity disguised, HVRarity real,
                      Engine::SceneObject& ball, const Engine::SceneObject* flyTarget);
    void PlayEffect();
    void ResetData();

private:
    void Fly();

    Engine::Ref<Engine::SceneObject> _ball;
    SwitchedEffect _lightBall, _blink, _change, _lightBallAfterChange;
    std::string _flight;  // names the flying effect and its motion
    bool _isDisguised = false;
    Engine::Vec3 _end{0};
    float _flyTime = 0;
};

/// Makes its object the light ball of one reward, which can be tapped once.
class UIRewardClickObj : public Engine::Component {
public:
    /// At the tap, and when the ball has arrived.
    Foundation::Event<const RewardData&> OnClickEvent, OnCallbackEvent;

    void Init(size_t rewardIndex);
    void SetLightBall(const UIEffectSetting& setting, const Engine::SceneObject* flyTarget);
    void Release();
    bool IsUsed() const { return _rewardIndex && *_rewardIndex < BoosterPackDataHelper::Rewards().size(); }
    bool IsClicked() const { return _isClicked; }

    static void Describe(Engine::Type<UIRewardClickObj>&) {}

private:
    void OnCreate() override;
    void Click();
    void Arrive();
    const RewardData& Reward() const { return BoosterPackDataHelper::Rewards()[*_rewardIndex]; }

    std::optional<size_t> _rewardIndex;  // in the model, whose disguises change as the book opens
    UILightBallEffectPlayer _player;
    bool _isClicked = false;
};

}  // namespace Tavro::Gameplay::Halvane
