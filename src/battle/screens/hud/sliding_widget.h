#pragma once

#include "ui/tweens/tween_animation_controller.h"

namespace Tavro::Gameplay::Halvane {

/// Something that slides in before the fight and out after it. No phase waits for it.
class SlidingWidget : public Engine::Component {
public:
    void PlayForwardAction() { _tweenController->DoPlayForward(); }
    void PlayBackwardAction() { _tweenController->DoPlayBackwards(); }

    static void Describe(Engine::Type<SlidingWidget>& type);

protected:
    void OnCreate() override;

private:
    Engine::Routine OpeningCoroutine();
    Engine::Routine EndingCoroutine();

    Engine::Ref<Core::UI::TweenAnimationController> _tweenController;
    float _delayStartTime = 0, _delayStopTime = 0;
};

}  // namespace Tavro::Gameplay::Halvane
