#include "framework/state_event.h"

namespace Tavro::Gameplay::Core {

void StateEvent::Describe(Engine::Type<StateEvent>& type) {
    type.Fields(TAVRO_MEMBERS(StateEvent, TriggerRatio, MustTrigger, UseTransitionEvent, Loop));
}

void StateEvent::OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) {
    _isTriggered = _isInTransition = false;
    _stateRatio = 0;
    _loopCount = 0;
}

void StateEvent::OnStateUpdate(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) {
    _stateRatio = static_cast<double>(state.NormalizedTime - static_cast<float>(_loopCount));
    if (Loop && _stateRatio > 1 && !animator.IsInTransition(layer)) {
        _stateRatio -= 1;
        _isTriggered = false;
        ++_loopCount;
    }
    if (!_isTriggered && _stateRatio >= TriggerRatio) {
        OnTriggerEvent(animator, state, layer);
        _isTriggered = true;
    }
    if (UseTransitionEvent && !_isInTransition && animator.IsInTransition(layer) &&
        animator.CurrentState(layer).FullPathHash == state.FullPathHash) {
        OnTransitionBegin(animator, state, layer);
        _isInTransition = true;
    }
}

void StateEvent::OnStateExit(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) {
    if (MustTrigger && !_isTriggered && !state.Loop) OnTriggerEvent(animator, state, layer);
}

}  // namespace Tavro::Gameplay::Core
