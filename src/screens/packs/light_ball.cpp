#include "screens/packs/light_ball.h"

#include <utility>

#include "engine/animation/ease.h"
#include "engine/animation/tween.h"
#include "engine/core/scene_object.h"
#include "framework/object_extension.h"
#include "media/effects/effect_player.h"
#include "screens/packs/pack_effects.h"
#include "ui/framework/input/trigger_helpers.h"

namespace Tavro::Gameplay::Halvane {

void UILightBallEffectPlayer::SetLightBall(const UIEffectSetting& setting, HVRewardType type, HVRarity disguised,
                                           HVRarity real, Engine::SceneObject& ball,
                                           const Engine::SceneObject* flyTarget) {
    _ball = &ball;
    _isDisguised = false;
    _end = flyTarget ? flyTarget->Position() : Engine::Vec3(0);
    _flyTime = setting.LightBallFlyTime;
    const UIEffectData* data = setting.GetData(type, disguised);
    if (!data) return;
    _lightBall.Create(ball, data->LightBall);
    _lightBall.Switch(true);
    if (disguised != real) {
        data = setting.GetData(type, real);
        if (!data) return;
        _change.Create(ball, data->LightBallChange);
        _lightBallAfterChange.Create(ball, data->LightBall);
        _isDisguised = _change.Player() != nullptr;
        if (_isDisguised)
            _change.Player()->AddOnStop({this, [this](Framework::EffectSystem::EffectPlayer&) { Fly(); }});
    }
    _blink.Create(ball, data->LightBallBlink);
    _flight.Create(ball, data->LightBallFly);
}

void UILightBallEffectPlayer::PlayEffect() {
    _lightBall.Switch(false);
    if (!_isDisguised) return Fly();
    _lightBallAfterChange.Switch(true);
    _change.Switch(true);
}

void UILightBallEffectPlayer::Fly() {
    if (!_ball || !_ball->IsActive()) return;  // the change also stops when the opening is skipped
    _lightBallAfterChange.Switch(false);
    _blink.Switch(true);
    _flight.Switch(true);
    _home = _ball->LocalPosition();
    Engine::TweenPosition(*_ball, _end, {.Seconds = _flyTime, .Curve = Engine::Ease::BackIn})
        ->OnComplete.Add(this, [this] { OnFinish(); });
}

void UILightBallEffectPlayer::ResetData() {
    if (const auto ball = std::exchange(_ball, nullptr); ball && _home) {
        Engine::KillTweens(*ball);
        ball->SetLocalPosition(*_home);
    }
    _home.reset();
    for (SwitchedEffect* effect : {&_lightBall, &_blink, &_change, &_lightBallAfterChange, &_flight})
        effect->Destroy();
}

void UIRewardClickObj::OnCreate() {
    Framework::GameObjectExtension::GetOrAddComponent<UIEventListener>(Object())->OnClickEvent.Add(
        this, [this](const auto&) { Click(); });
    _player.OnFinish.Add(this, &UIRewardClickObj::Arrive);
}

void UIRewardClickObj::Init(size_t rewardIndex) {
    Release();
    _rewardIndex = rewardIndex;
}

void UIRewardClickObj::SetLightBall(const UIEffectSetting& setting, const Engine::SceneObject* flyTarget) {
    if (!IsUsed()) return;
    const RewardData& reward = Reward();
    _player.SetLightBall(setting, reward.RewardType, reward.DisguiseRarity,
                         reward.IsCard() ? reward.CardData.Rarity : reward.DisguiseRarity, Object(), flyTarget);
}

void UIRewardClickObj::Release() {
    _rewardIndex.reset();
    _isClicked = false;
    OnClickEvent.Clear();
    OnCallbackEvent.Clear();
    _player.ResetData();
}

void UIRewardClickObj::Click() {
    if (!IsUsed() || std::exchange(_isClicked, true)) return;
    OnClickEvent(Reward());
    _player.PlayEffect();
}

void UIRewardClickObj::Arrive() {
    Object().SetActive(false);
    if (IsUsed()) OnCallbackEvent(Reward());
}

}  // namespace Tavro::Gameplay::Halvane
