#pragma once

#include <vector>

#include "framework/message_cmd.h"
#include "ui/tweens/tween_animation_controller.h"

namespace Tavro::Gameplay::Halvane {

/// A word across the field: it appears with one tween, stays, and leaves with another.
class BattleBanner : public Engine::Component {
public:
    void SetActiveObjects(bool active);

    static void Describe(Engine::Type<BattleBanner>& type);

protected:
    explicit BattleBanner(float delayWaitTime) : _delayWaitTime(delayWaitTime) {}

    void OnCreate() override { SetActiveObjects(false); }
    void OnDestroy() override { SetActiveObjects(false); }
    Engine::Routine TweenActionCoroutine();

    bool _hasPlayed = false;

private:
    std::vector<Engine::Ref<Engine::SceneObject>> _activeObjects;
    Engine::Ref<Core::UI::TweenAnimationController> _startAnimationController, _stopAnimationController;
    float _delayStartTime = 0, _delayWaitTime, _delayStopTime = 0;
};

/// After the opening. The fight doesn't wait for it.
class UIBattleStart : public BattleBanner {
public:
    UIBattleStart() : BattleBanner(2) {}

    static void Describe(Engine::Type<UIBattleStart>& type) { type.Inherit<BattleBanner>(); }

private:
    void OnCreate() override;
};

/// Before the ending, which waits for it.
class UIBattleStop : public BattleBanner, public MessageSystem::ICheckReady {
public:
    UIBattleStop() : BattleBanner(3) {}

    bool IsReady() const override { return _hasPlayed; }

    static void Describe(Engine::Type<UIBattleStop>& type) { type.Inherit<BattleBanner>(); }

private:
    void OnCreate() override;
};

}  // namespace Tavro::Gameplay::Halvane
