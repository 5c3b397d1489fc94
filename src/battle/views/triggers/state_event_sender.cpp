#include "battle/views/triggers/state_event_sender.h"

#include "engine/animation/animator.h"
#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

void StateEventTrigger::Describe(Engine::Type<StateEventTrigger>& type) {
    type.Inherit<StateEvent>();
    type.Fields(TAVRO_MEMBERS(StateEventTrigger, _id));
}

void StateEventTrigger::OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) {
    StateEvent::OnStateEnter(animator, state, layer);
    _isPlaybacked = false;
    _stateEvent = animator.Object().Get<IStateEvent>();
    if (_stateEvent) _stateEvent->EnterState(_id);
}

void StateEventTrigger::OnStateUpdate(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) {
    StateEvent::OnStateUpdate(animator, state, layer);
    if (state.NormalizedTime < 0 && _stateEvent && !std::exchange(_isPlaybacked, true)) _stateEvent->PlaybackState(_id);
}

void StateEventTrigger::OnStateExit(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) {
    StateEvent::OnStateExit(animator, state, layer);
    if (_stateEvent) _stateEvent->ExitState(_id);
}

void StateEventTrigger::OnTriggerEvent(Engine::Animator&, const Engine::AnimatorStateInfo&, int) {
    if (_stateEvent) _stateEvent->TriggerState(_id);
}

void StateEventData::Describe(Engine::Type<StateEventData>& type) {
    type.Fields(TAVRO_MEMBERS(StateEventData, Id, State, Action));
}

void StateEventSender::Describe(Engine::Type<StateEventSender>& type) {
    type.Fields(TAVRO_MEMBERS(StateEventSender, _stateEventDatas));
}

void StateEventSender::Send(const std::string& id, StateType state) {
    for (StateEventData& data : _stateEventDatas) {
        if (data.Id == id && data.State == state) return data.SendEvent();
    }
}

}  // namespace Tavro::Gameplay::Halvane
