#pragma once

#include "framework/state_event.h"

namespace Tavro::Gameplay::Core {

/// A state event that acts on a component, which it finds once. Without one an entry doesn't arm it anew.
template <class T>
class StateObjectEvent : public StateEvent {
public:
    void OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override {
        if (!_object) _object = GetObject(animator);
        if (_object) StateEvent::OnStateEnter(animator, state, layer);
    }

protected:
    /// The first on the animated object or its active children.
    virtual T* GetObject(Engine::Animator& animator) { return animator.Object().GetInChildren<T>(); }

    Engine::Ref<T> _object;
};

/// Enables a component from the trigger ratio to `DisableRatio`, or to the state's exit.
template <class T>
class StateEnableEvent : public StateObjectEvent<T> {
public:
    double DisableRatio = 1;

    void OnStateUpdate(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override {
        if (!this->_object) return;
        StateEvent::OnStateUpdate(animator, state, layer);
        if (this->_stateRatio >= DisableRatio) Disable();
    }
    void OnStateExit(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override {
        if (!this->_object) return;
        StateEvent::OnStateExit(animator, state, layer);
        Disable();
    }

    template <class Self>
    static void Describe(Engine::Type<Self>& type) {
        type.template Inherit<StateEvent>().Field("DisableRatio", &Self::DisableRatio);
    }

protected:
    virtual void BeforeEnable() {}
    virtual bool NeedDisable() const { return this->_object->IsEnabled(); }

    void OnTriggerEvent(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override {
        BeforeEnable();
        this->_object->SetEnabled(true);
    }

private:
    void Disable() {
        if (this->_object && NeedDisable()) this->_object->SetEnabled(false);
    }
};

}  // namespace Tavro::Gameplay::Core
