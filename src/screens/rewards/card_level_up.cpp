/*
 * Shows a card's rise in level in two parts. UICardLevelUpAnimator waits hidden for a message,
 * puts the card on its face and plays the animation that brings it in. UICardLevelUpAttr gets its
 * numbers through SetValue and then, on Play, counts the bonus into the value. Both hand
 * themselves to the sender's collector and report through IsReady when they are done.
 */
#include "screens/rewards/card_level_up.h"

#include <string>
#include <utility>

#include "assets/factories/sprite_factory.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/localised_text.h"
#include "engine/canvas/text.h"
#include "engine/core/scene_object.h"
#include "engine/core/type_registry.h"
#include "foundation/format.h"
#include "framework/debug_logger.h"
#include "framework/message_cmd.h"
#include "ui/cards/card.h"
#include "ui/game_system_config.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UICardLevelUpAnimator::OnStart() {
    // Without a card face no listener is attached, so OnPlay can rely on finding one.
    if (!_cardObject || !_cardObject->Get<IUICard>()) return Framework::DebugLogger::LogError("IUICard is null.");
    MessageSystem::MessageCmd::PlayCardLevelUp.AddListener(this, &UICardLevelUpAnimator::OnPlay);
    Object().SetActive(false);
}

void UICardLevelUpAnimator::OnPlay(const MessageSystem::ReadyCollector& collect, BattleCard* card) {
    // Leaving before Notify keeps this component out of the collector, so nobody waits for a show
    // that doesn't take place.
    if (Object().Parent() && !Object().Parent()->IsActive()) return;  // it belongs to a detail that is closed
    if (card) {
        IUICard& face = *_cardObject->Get<IUICard>();
        // The face gets a copy of its own, so later changes to the caller's card don't reach it.
        face.SetCardData(std::make_shared<BattleCard>(*card));
        face.Refresh();
    }
    // Must be false before the collector learns of this component, or the last show's true would
    // count as done.
    _isReady = false;
    collect.Notify(this);
    Object().SetActive(true);
    _animator->SetTrigger(_forwardTrigger);
}

void UICardLevelUpAnimator::OnGoInTrigger() {
    _isReady = true;
    _animator->SetTrigger(_backwardTrigger);
    Object().SetActive(false);
}

void UICardLevelUpAnimator::Describe(Engine::Type<UICardLevelUpAnimator>& type) {
    type.Required(TAVRO_MEMBERS(UICardLevelUpAnimator, _animator));
    type.Fields(TAVRO_MEMBERS(UICardLevelUpAnimator, _cardObject, _forwardTrigger, _backwardTrigger));
    type.Operation("OnGoInTrigger", &UICardLevelUpAnimator::OnGoInTrigger);
}

void UICardLevelUpAttr::SetValue(const std::string& nameTerm, const std::string& iconName, float value, float bonus) {
    _value = value;
    _bonus = bonus;
    _isUsed = true;
    // A setting for this attribute takes precedence for icon and number format. Without one the
    // given icon is used and up to two decimals are shown: 1.50 as 1.5, 2 as 2.
    const CardTipAttrSetting* setting = GameSystemConfig::Instance().GetCardTipAttr(nameTerm);
    if (_attrName) _attrName->SetTerm(nameTerm);
    Core::UI::SetPicture(_icon, setting && !setting->IconName.empty() ? setting->IconName : iconName,
                         SpriteSystem::SpriteType::SkillIcon);
    UISafeSet::SetText(_valueText, setting ? setting->ValueText(value) : Foundation::Format("{0:0.##}", value));
    UISafeSet::SetText(_bonusText, Foundation::Format("{0:0.##}", bonus));
    ShowBonus(bonus > 0);
}

void UICardLevelUpAttr::Play(float delay, const MessageSystem::ReadyCollector& collect) {
    _isReady = false;
    collect.Notify(this);
    ShowBonus(true);
    StartRoutine(CountUp(delay));
}

Engine::Routine UICardLevelUpAttr::CountUp(float delay) {
    co_await Engine::Seconds(delay);
    // Start values are captured once, so each step reckons from them and not from the last step.
    // With 100 and a bonus of 20, half way shows 110 and 10; the sum stays 120.
    _tween = Engine::StartTween(this, {Duration}, [this, value = _value, bonus = _bonus](float ratio) {
        _value = value + bonus * ratio;
        _bonus = bonus * (1 - ratio);
        UISafeSet::SetText(_valueText, Foundation::Format("{0:0.##}", _value));
        UISafeSet::SetText(_bonusText, Foundation::Format("{0:0.##}", _bonus));
    });
    _tween->OnComplete.Add(this, [this] {
        ShowBonus(false);
        _isReady = true;
    });
}

void UICardLevelUpAttr::CompleteTweener() {
    // During the delay after a row's first Play there is no tween yet, so this changes nothing and
    // the count still runs.
    if (_tween) _tween->Complete();
}

void UICardLevelUpAttr::OnDisable() {
    // Empties the handle as well, so a later CompleteTweener can't reach the killed tween.
    if (const auto tween = std::exchange(_tween, nullptr)) tween->Kill();
    _isUsed = false;
    _isReady = true;  // nobody is to wait for a row that has gone
}

void UICardLevelUpAttr::ShowBonus(bool isShown) {
    UISafeSet::SetActive(_bonusText, isShown);
    UISafeSet::SetActive(_plusMark, isShown);
}

void UICardLevelUpAttr::Describe(Engine::Type<UICardLevelUpAttr>& type) {
    type.Fields(TAVRO_MEMBERS(UICardLevelUpAttr, _icon, _valueText, _bonusText, _attrName, _plusMark, Duration));
}

}  // namespace Tavro::Gameplay::Halvane
