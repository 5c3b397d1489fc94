#pragma once

#include <optional>

#include "battle/session/hand/card_game_manager.h"
#include "ui/tweens/tween_animation_controller.h"

namespace Tavro::Gameplay::Halvane {

/// Says that a card was dropped which can't be paid for.
class UIBattleWarning : public Engine::Component {
public:
    void OnCardEndDrag(const Engine::Pointer& pointer, ClickResult result);

    static void Describe(Engine::Type<UIBattleWarning>& type);

private:
    void OnCreate() override;
    void OnStart() override;

    Engine::Ref<Core::UI::TweenAnimationController> _tweenController;
    Engine::Ref<Engine::Text> _warning;
    std::string _audioName;
};

/// Shows up whenever a ping stays unanswered, until the battle goes on. Its tween leads from there to its rest, out of
/// sight.
class UIBattleWifiWarning : public Engine::Component {
public:
    void BadConnectionAction();

    static void Describe(Engine::Type<UIBattleWifiWarning>& type);

private:
    void OnCreate() override;
    void OnStart() override { _tweenController->DoComplete(); }
    void OnTick();

    Engine::Ref<Core::UI::TweenAnimationController> _tweenController;
    std::optional<double> _shownAt;  // while it may still be seen
};

}  // namespace Tavro::Gameplay::Halvane
