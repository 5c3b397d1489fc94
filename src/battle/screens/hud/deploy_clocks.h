#pragma once

#include "ui/tweens/tween_animation_controller.h"

namespace Tavro::Gameplay::Halvane {

struct HVDeployInfoData;

/// A dial that fills while a card arrives on the field. It plays once, and ends its object.
class UIDeployClock : public Engine::Component {
public:
    bool IsPlaying() const { return _isPlaying; }
    void Play(float deployTime);

    static void Describe(Engine::Type<UIDeployClock>& type);

private:
    Engine::Routine Run(float deployTime);

    Engine::Ref<Core::UI::TweenAnimationController> _fadeAnimationController, _finishAnimationController;
    Engine::Ref<Engine::CanvasImage> _clockImage;
    float _finishTime = 0, _fadeOutTime = 0;
    bool _isPlaying = false;
};

/// Puts one over each card that takes time to arrive. It stands on an overlay canvas.
class UIBattleDeployClock : public Engine::Component {
public:
    void DeployClockAction(const HVDeployInfoData& deploy);

    static void Describe(Engine::Type<UIBattleDeployClock>& type);

private:
    void OnCreate() override;

    Engine::Ref<UIDeployClock> _playerDeployClock, _enemyDeployClock;  // the templates
};

}  // namespace Tavro::Gameplay::Halvane
