#pragma once

#include "engine/animation/animator.h"

namespace Tavro::Gameplay::Core {

/// A state behaviour that acts once, at a chosen point of its state's playback. One that overrides the enter, update or
/// exit call calls this one's first.
class StateEvent : public Engine::StateBehaviour {
public:
    /// When OnTriggerEvent is raised: 0 at the start of a play, 1 at its end.
    double TriggerRatio = 0;
    /// Also when the state is left before that, unless its motion loops.
    bool MustTrigger = false;
    bool UseTransitionEvent = false;
    /// Once for each loop instead of once for each entry.
    bool Loop = false;

    void OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;
    void OnStateUpdate(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;
    void OnStateExit(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;

    static void Describe(Engine::Type<StateEvent>& type);

protected:
    virtual void OnTriggerEvent(Engine::Animator&, const Engine::AnimatorStateInfo&, [[maybe_unused]] int layer) {}
    /// A transition out of the state has begun.
    virtual void OnTransitionBegin(Engine::Animator&, const Engine::AnimatorStateInfo&, [[maybe_unused]] int layer) {}

    // To be read only.
    double _stateRatio = 0;  // within the current loop
    int32_t _loopCount = 0;
    bool _isTriggered = false;
    bool _isInTransition = false;
};

}  // namespace Tavro::Gameplay::Core
