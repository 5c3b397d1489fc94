#pragma once

#include "engine/core/assets.h"
#include "engine/core/component.h"
#include "media/effects/effect_pack.h"
#include "screens/rewards/exp_bar.h"
#include "screens/rewards/reward_data.h"
#include "ui/tweens/tween_animation_controller.h"

namespace Tavro::Engine {

class Animator;
class CanvasImage;
class SceneObject;
class Text;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// Shows the card or the currency of a reward, on the face that is for it, and hides the other.
void ShowRewardFace(const RewardData& reward, Engine::SceneObject& cardFace, Engine::SceneObject& currencyFace);

/// The lights around a revealed reward.
class UIRewardInfoEffect : public Engine::Component {
public:
    void PlayCardEffect(const RewardData& reward);
    void PlayNewCardEffect(Engine::SceneObject& on);
    void PlayCardLevelUpEffect(Engine::SceneObject& on);

    static void Describe(Engine::Type<UIRewardInfoEffect>& type);

private:
    Engine::Asset<Framework::EffectSystem::EffectPack> _item, _normal, _rare, _superRare, _ultimateRare, _superRareBack,
        _ultimateRareBack, _newCard, _cardLevelUp;
};

/// Reveals one reward, on "OpenRewardInfo"; a card's bar then fills by what it has gained. A tap cuts that short, the
/// next closes it with "CloseRewardInfo".
class UIRewardInfo : public Engine::Component {
public:
    void OpenUI(const RewardData& reward);
    void TriggerGoIn();
    void TriggerGoOut();
    void TriggerSkip();
    // The ends of the two animations.
    void OnGoInTrigger();
    void OnGoOutTrigger() { Close(); }
    void OnClick();

    static void Describe(Engine::Type<UIRewardInfo>& type);

private:
    void OnCreate() override;
    void ShowCard();
    void Close();

    Engine::Ref<Engine::SceneObject> _canvas;
    Engine::Ref<Engine::Animator> _animator;
    Engine::Ref<Engine::SceneObject> _cardFace, _currencyFace, _obtainedMark, _superRareMark, _ultimateRareMark,
        _dustObject, _nameObject, _levelUpAnchor;
    Engine::Ref<Core::UI::TweenAnimationController> _levelUpTweens, _newCardTweens;
    Engine::Ref<Engine::CanvasImage> _elementImage, _cardBack;
    Engine::Ref<Engine::Text> _nameText, _amountText, _dustText;
    Engine::Ref<UIExpBar> _expBar;
    Engine::Ref<UIRewardInfoEffect> _effect;

    RewardData _reward;
    bool _takesClicks = false, _isEnd = false;
};

}  // namespace Tavro::Gameplay::Halvane
