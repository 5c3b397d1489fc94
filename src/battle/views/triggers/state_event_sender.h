#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/scene_event.h"
#include "framework/state_event.h"

namespace Tavro::Gameplay::Halvane {

/// Hears, by an id, of the moments of animation states.
class IStateEvent {
public:
    virtual ~IStateEvent() = default;
    virtual void EnterState(const std::string& id) = 0;
    virtual void ExitState(const std::string& id) = 0;
    virtual void TriggerState(const std::string& id) = 0;
    /// The state was played backwards past its start.
    virtual void PlaybackState(const std::string& id) = 0;
};

/// Tells the IStateEvent on the animated object of its state's moments.
class StateEventTrigger : public Core::StateEvent {
public:
    void OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;
    void OnStateUpdate(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;
    void OnStateExit(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;

    static void Describe(Engine::Type<StateEventTrigger>& type);

private:
    void OnTriggerEvent(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override;

    std::string _id;
    Engine::Ref<IStateEvent> _stateEvent;
    bool _isPlaybacked = false;
};

TAVRO_ENUM(StateType, int32_t, Enter, Exit, Trigger, Playback)

struct StateEventData {
    std::string Id;
    StateType State = StateType::Enter;
    Engine::SceneEvent<> Action;

    void SendEvent() { Action(); }

    static void Describe(Engine::Type<StateEventData>& type);
};

/// Turns those moments into calls that a scene has wired: the first entry that fits is sent.
class StateEventSender : public Engine::Component, public IStateEvent {
public:
    void EnterState(const std::string& id) override { Send(id, StateType::Enter); }
    void ExitState(const std::string& id) override { Send(id, StateType::Exit); }
    void TriggerState(const std::string& id) override { Send(id, StateType::Trigger); }
    void PlaybackState(const std::string& id) override { Send(id, StateType::Playback); }

    static void Describe(Engine::Type<StateEventSender>& type);

private:
    void Send(const std::string& id, StateType state);

    std::vector<StateEventData> _stateEventDatas;
};

}  // namespace Tavro::Gameplay::Halvane
