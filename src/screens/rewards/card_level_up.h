#pragma once

#include <string>

#include "engine/animation/tween.h"
#include "engine/core/component.h"
#include "engine/core/routine.h"
#include "framework/message_cmd.h"
#include "ui/cards/battle_card.h"

namespace Tavro::Engine {

class Animator;
class CanvasImage;
class LocalisedText;
class SceneObject;
class Text;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// Brings a card that has risen a level onto the screen, on "PlayCardLevelUp". Between shows it is inactive.
class UICardLevelUpAnimator : public Engine::Component, public MessageSystem::ICheckReady {
public:
    bool IsReady() const override { return _isReady; }
    /// At the end of the animation that brings it in.
    void OnGoInTrigger();

    static void Describe(Engine::Type<UICardLevelUpAnimator>& type);

private:
    void OnStart() override;
    /// Closed in the middle of its show, it must not lie over the next card.
    void OnDisable() override { Object().SetActive(false); }
    void OnPlay(const MessageSystem::ReadyCollector& collect, BattleCard* card);

    Engine::Ref<Engine::Animator> _animator;
    Engine::Ref<Engine::SceneObject> _cardObject;
    std::string _forwardTrigger = "GoIn", _backwardTrigger = "GoOut";
    bool _isReady = false;
};

/// One attribute of a card, whose value counts up by what the next level adds.
class UICardLevelUpAttr : public Engine::Component, public MessageSystem::ICheckReady {
public:
    float Duration = 0.5f;

    bool IsReady() const override { return _isReady; }
    bool IsUsed() const { return _isUsed; }
    bool HasBonus() const { return _bonus > 0 && IsActiveAndEnabled(); }
    void SetValue(const std::string& nameTerm, const std::string& iconName, float value, float bonus);
    void Play(float delay, const MessageSystem::ReadyCollector& collect);
    void CompleteTweener();

    static void Describe(Engine::Type<UICardLevelUpAttr>& type);

private:
    void OnDisable() override;
    void ShowBonus(bool isShown);
    Engine::Routine CountUp(float delay);

    Engine::Ref<Engine::CanvasImage> _icon;
    Engine::Ref<Engine::Text> _valueText, _bonusText;
    Engine::Ref<Engine::LocalisedText> _attrName;
    Engine::Ref<Engine::SceneObject> _plusMark;
    float _value = 0, _bonus = 0;
    Engine::TweenHandle _tween;
    bool _isUsed = false, _isReady = false;
};

}  // namespace Tavro::Gameplay::Halvane
