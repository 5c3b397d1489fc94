#include "screens/packs/light_ball.h"

#include <utility>

#include "battle/views/effects/motion_effects.h"
#include "engine/core/scene_object.h"
#include "framework/delay_do_helper.h"
#include "framework/object_extension.h"
#include "media/effects/effect_player.h"
#include "screens/packs/pack_effects.h"
#include "ui/input/trigger_helpers.h"

namespace Tavro::Gameplay::Halvane {

namespace {

/// Motion effects travel through the world; this one is to stay on the canvas of its stage.
void PlayFlight(const std::string& name, Engine::SceneObject& stage, const Engine::Vec3& from, const Engine::Vec3& to,
                float seconds) {
    using namespace EffectSystem;
    const auto enterStage = [stage = Engine::Ref<Engine::SceneObject>(&stage)](auto& player) {
        player.Object().SetParent(stage.Get(), /*keepWorldPose=*/false);
        return Engine::Routine();
    };
    const auto faceAudience = [](auto& player) {  // and not where it flies
        player.MotionAnchor->SetLocalEuler(Engine::Vec3(0));
        return Engine::Routine();
    };
    MotionEffectsFactory::PlayMotionEffect(stage.ToLocal(from), stage.ToLocal(to), seconds, {.EffectFlying = name},
                                           /*effectScale=*/1, /*effectSpeed=*/1, MotionEffectAttachType::None,
                                           {.OnStart = {enterStage}, .OnUpdate = {faceAudience}});
}

}  // namespace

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
    _flight = data->LightBallFly ? data->LightBallFly->Name : "";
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
    if (!_flight.empty()) PlayFlight(_flight, *_ball->Parent(), _ball->Position(), _end, _flyTime);
    Framework::DelayDoHelper::DelayDoAction({this, [this] { OnFinish(); }}, _flyTime);
}

void UILightBallEffectPlayer::ResetData() {
    _ball = nullptr;
    for (SwitchedEffect* effect : {&_lightBall, &_blink, &_change, &_lightBallAfterChange})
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
