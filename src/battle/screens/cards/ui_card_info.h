#pragma once

#include "battle/screens/cards/ui_card_unit.h"
#include "ui/tweens/tween_animation_controller.h"

namespace Tavro::Gameplay::Halvane {

/// Shows name and description of the card that is selected in a group, with a tween at each change.
class UICardInfo : public Engine::Component {
public:
    /// Null clears it.
    void SelectCardAction(UICardUnit* cardunit);

    static void Describe(Engine::Type<UICardInfo>& type);

private:
    void OnCreate() override { _cardGroup->OnSelectCard.Add(this, &UICardInfo::SelectCardAction); }

    Engine::Ref<Core::UI::TweenAnimationController> _tweenController;
    Engine::Ref<UICardGroup> _cardGroup;
    Engine::Ref<Engine::Text> _cardInfo;
    Engine::Ref<Engine::LocalisedText> _localize, _cardName;
};

/// Names the tweens of a card's unit, so that the hand can play "Selected" or "Supply".
class UICardTweener : public Engine::Component {
public:
    struct TweenerInfo {
        std::string Name;
        Engine::Ref<Core::UI::TweenAnimationController> Controller;
        static void Describe(Engine::Type<TweenerInfo>& type);
    };
    std::vector<TweenerInfo> TweenerInfoList;

    /// The first of that name, or null.
    Core::UI::TweenAnimationController* GetTweenAnimationController(std::string_view name) const;

    static void Describe(Engine::Type<UICardTweener>& type);
};

}  // namespace Tavro::Gameplay::Halvane
