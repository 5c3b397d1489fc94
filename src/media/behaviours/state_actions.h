/*
 * Carries moments of the animation state machine to components that implement a matching IAction.
 * A relay gathers its listeners from the animated object on entry, keeps them in an ActionList,
 * and later calls them with the state or path hash and itself. The relay's own type is part of the
 * listener interface, so one component can listen to several relays through overloads.
 * StateActionReceiver does so and turns the calls into events. Gathering has to come before
 * relaying, because a list that was never gathered calls nobody.
 */
#pragma once

#include <optional>
#include <vector>

#include "framework/state_event.h"

namespace Tavro::Gameplay::Core {

/// A component that relays call. The last argument is the relay, whose type tells the forms apart.
template <class... A>
class IAction {
public:
    virtual ~IAction() = default;
    virtual void Action(A... arguments) = 0;
};

/// The components of the animated object that listen to a relay, as they were when it was first entered.
template <class Argument, class Relay>
class ActionList {
public:
    void Gather(const Engine::Animator& animator) {
        // An empty optional means not searched yet, while an empty vector means searched and
        // nobody found. An object without listeners is therefore not searched again, and listeners
        // added after the first entry are not noticed.
        if (_actions) return;
        const auto found = animator.Object().GetAll<Listener>();
        _actions.emplace(found.begin(), found.end());
    }
    void DoAction(Argument argument, Relay& relay) const {
        // Without a gathered list the call does nothing and reports no error.
        if (!_actions) return;
        for (const auto& action : *_actions) {
            // The references are kept across entries, so one that has become empty since is
            // skipped.
            if (action) action->Action(argument, relay);
        }
    }

private:
    using Listener = IAction<Argument, Relay&>;
    std::optional<std::vector<Engine::Ref<Listener>>> _actions;
};

/// Relays a moment of a state to the animated object's components.
template <class T>
class StateAction : public Engine::StateBehaviour {
public:
    void OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo&, int) override {
        _actions.Gather(animator);
    }
    static void Describe(Engine::Type<T>&) {}

protected:
    // The cast is valid because T derives from StateAction<T>; it gives listeners the exact relay
    // type that their overload names.
    void DoAction(const Engine::AnimatorStateInfo& state) { _actions.DoAction(state, static_cast<T&>(*this)); }

private:
    ActionList<const Engine::AnimatorStateInfo&, T> _actions;
};

class StateEnterAction : public StateAction<StateEnterAction> {
public:
    void OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override {
        // The base gathers here, so it must run before DoAction; the other way round, the first
        // entry would reach nobody.
        StateAction::OnStateEnter(animator, state, layer);
        DoAction(state);
    }
};

class StateExitAction : public StateAction<StateExitAction> {
public:
    // Relies on the inherited OnStateEnter having gathered the listeners when the state was
    // entered.
    void OnStateExit(Engine::Animator&, const Engine::AnimatorStateInfo& state, int) override { DoAction(state); }
};

class StateUpdateAction : public StateAction<StateUpdateAction> {
public:
    void OnStateUpdate(Engine::Animator&, const Engine::AnimatorStateInfo& state, int) override { DoAction(state); }
};

/// The same for a group of states, with the id of its path.
template <class T>
class StateMachineAction : public Engine::StateBehaviour {
public:
    void OnStateMachineEnter(Engine::Animator& animator, int32_t) override { _actions.Gather(animator); }
    static void Describe(Engine::Type<T>&) {}

protected:
    // Passes the path hash where StateAction passes the state info, so listeners implement IAction
    // with an int32_t.
    void DoAction(int32_t pathHash) { _actions.DoAction(pathHash, static_cast<T&>(*this)); }

private:
    ActionList<int32_t, T> _actions;
};

class StateMachineEnterAction : public StateMachineAction<StateMachineEnterAction> {
public:
    void OnStateMachineEnter(Engine::Animator& animator, int32_t pathHash) override {
        // Gathers first, for the same reason as in StateEnterAction.
        StateMachineAction::OnStateMachineEnter(animator, pathHash);
        DoAction(pathHash);
    }
};

class StateMachineExitAction : public StateMachineAction<StateMachineExitAction> {
public:
    void OnStateMachineExit(Engine::Animator&, int32_t pathHash) override { DoAction(pathHash); }
};

/// Relays the state's trigger ratio.
template <class T>
class BaseStateActionEvent : public StateEvent {
public:
    void OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override {
        StateEvent::OnStateEnter(animator, state, layer);
        // Gathered at entry, so that the list is ready when OnTriggerEvent relays the trigger
        // later.
        _actions.Gather(animator);
    }
    static void Describe(Engine::Type<T>& type) { type.template Inherit<StateEvent>(); }

protected:
    void OnTriggerEvent(Engine::Animator&, const Engine::AnimatorStateInfo& state, int) override {
        _actions.DoAction(state, static_cast<T&>(*this));
    }

private:
    ActionList<const Engine::AnimatorStateInfo&, T> _actions;
};

class StateActionEvent : public BaseStateActionEvent<StateActionEvent> {};

/// Turns the calls of all relays into events.
class StateActionReceiver : public Engine::Component,
                            public IAction<const Engine::AnimatorStateInfo&, StateEnterAction&>,
                            public IAction<const Engine::AnimatorStateInfo&, StateExitAction&>,
                            public IAction<const Engine::AnimatorStateInfo&, StateUpdateAction&>,
                            public IAction<const Engine::AnimatorStateInfo&, StateActionEvent&>,
                            public IAction<int32_t, StateMachineEnterAction&>,
                            public IAction<int32_t, StateMachineExitAction&> {
public:
    using State = Engine::AnimatorStateInfo;

    // Each event also passes the object of this component, so one handler can serve several
    // receivers.
    Engine::Event<const State&, Engine::SceneObject&> OnStateEnter, OnStateExit, OnStateUpdate, OnStateTrigger;
    Engine::Event<int32_t, Engine::SceneObject&> OnStateMachineEnter, OnStateMachineExit;

    void Action(const State& state, StateEnterAction&) override { OnStateEnter(state, Object()); }
    void Action(const State& state, StateExitAction&) override { OnStateExit(state, Object()); }
    void Action(const State& state, StateUpdateAction&) override { OnStateUpdate(state, Object()); }
    void Action(const State& state, StateActionEvent&) override { OnStateTrigger(state, Object()); }
    void Action(int32_t pathHash, StateMachineEnterAction&) override { OnStateMachineEnter(pathHash, Object()); }
    void Action(int32_t pathHash, StateMachineExitAction&) override { OnStateMachineExit(pathHash, Object()); }

    static void Describe(Engine::Type<StateActionReceiver>&) {}
};

}  // namespace Tavro::Gameplay::Core
