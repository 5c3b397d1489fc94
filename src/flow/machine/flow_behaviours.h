#pragma once

#include <string>

#include "engine/animation/state_behaviour.h"
#include "engine/core/component.h"

namespace Tavro::Gameplay::Core {

/// Sets a trigger of the flow, for buttons and clips to call. Does nothing before the flow has started.
class GameFlowTrigger : public Engine::Component {
public:
    std::string Name = "IsFinished";
    void Trigger();

    static void Describe(Engine::Type<GameFlowTrigger>& type);
};

/// Makes its state one that the flow only passes through.
class GameFlowFinishEvent : public Engine::StateBehaviour {
public:
    void OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override;

    static void Describe(Engine::Type<GameFlowFinishEvent>&) {}
};

/// A developer's button that ends the current state.
class GameFlowFinishButton : public Engine::Component {
public:
    static void Describe(Engine::Type<GameFlowFinishButton>&) {}

private:
    void OnGui() override;
};

/// Keeps the screen awake from its state on.
class ScreenNeverSleepHelper : public Engine::StateBehaviour {
public:
    void OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override;

    static void Describe(Engine::Type<ScreenNeverSleepHelper>&) {}
};

/// Stands on the state that "Relogin" leads to. Drops the scene change that may still run, so that the next state can
/// start its own, and forgets the triggers that were meant for the state that was left.
class GameFlowRestartEvent : public Engine::StateBehaviour {
public:
    void OnStateEnter(Engine::Animator& machine, const Engine::AnimatorStateInfo&, int) override;

    static void Describe(Engine::Type<GameFlowRestartEvent>&) {}
};

}  // namespace Tavro::Gameplay::Core
