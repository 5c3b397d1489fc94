/*
 * Lets states and scene events write parameters of an animator. Overloads of SetParameter and
 * GetParameter pick the animator call from the value's C++ type, so the templates below are
 * written once and instantiated per type. Events write at the trigger ratio, in-state behaviours
 * write on entry and can restore on exit, and receivers write when an operation is called on them.
 * Triggers use TriggerValue instead of bool, which keeps them apart from boolean parameters.
 */
#pragma once

#include <string>
#include <type_traits>

#include "framework/animator_behaviour.h"
#include "framework/state_event.h"

namespace Tavro::Gameplay::Core {

/// The value of a trigger parameter: whether it is set or reset.
enum class TriggerValue : bool { Reset, Set };

inline void SetParameter(Engine::Animator& animator, Engine::AnimatorName name, bool value) {
    animator.SetBool(name, value);
}
inline void SetParameter(Engine::Animator& animator, Engine::AnimatorName name, float value) {
    animator.SetFloat(name, value);
}
inline void SetParameter(Engine::Animator& animator, Engine::AnimatorName name, int32_t value) {
    animator.SetInteger(name, value);
}
inline void SetParameter(Engine::Animator& animator, Engine::AnimatorName name, TriggerValue value) {
    // Both directions go through one overload, so code templated on the value can set or reset a
    // trigger without knowing which.
    value == TriggerValue::Set ? animator.SetTrigger(name) : animator.ResetTrigger(name);
}

// The result comes back through a reference because overloads can't differ by return type alone;
// the type of the variable selects the getter.
inline void GetParameter(const Engine::Animator& animator, Engine::AnimatorName name, bool& value) {
    value = animator.GetBool(name);
}
inline void GetParameter(const Engine::Animator& animator, Engine::AnimatorName name, float& value) {
    value = animator.GetFloat(name);
}
inline void GetParameter(const Engine::Animator& animator, Engine::AnimatorName name, int32_t& value) {
    value = animator.GetInteger(name);
}

/// Sets a parameter of the machine at the trigger ratio.
template <class T>
class StateParameterEvent : public StateEvent {
public:
    Engine::AnimatorName Name;
    // Value-initialised, so the defaults are false, 0 and TriggerValue::Reset.
    T Value{};

    template <class Self>
    static void Describe(Engine::Type<Self>& type) {
        type.template Inherit<StateEvent>().Field("Name", &Self::Name);
        // For triggers the value is not a described field, since the class itself fixes whether it
        // sets or resets.
        if constexpr (!std::is_same_v<T, TriggerValue>) type.Fields(TAVRO_MEMBERS(Self, Value));
    }

protected:
    void OnTriggerEvent(Engine::Animator& animator, const Engine::AnimatorStateInfo&, int) override {
        SetParameter(animator, Name, Value);
    }
};

class StateSetBooleanEvent : public StateParameterEvent<bool> {};
class StateSetFloatEvent : public StateParameterEvent<float> {};
class StateSetIntegerEvent : public StateParameterEvent<int32_t> {};
// Needs no constructor, because the default Value is already Reset.
class StateResetTriggerEvent : public StateParameterEvent<TriggerValue> {};
class StateSetTriggerEvent : public StateParameterEvent<TriggerValue> {
public:
    // Overrides the default, which would reset the trigger.
    StateSetTriggerEvent() { Value = TriggerValue::Set; }
};

/// Gives a parameter a value from the entry of its state on, and the old one back at the exit.
template <class T>
class InStateParameter : public Engine::StateBehaviour {
public:
    Engine::AnimatorName Name;
    T Value{};
    // When false, the old value is neither read nor written back, and Value stays in place after
    // the exit.
    bool NeedRestore = true;

    void OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo&, int) override {
        // Must be read before the write below, or the exit would restore Value itself. With the
        // parameter at false and Value true, the state runs with true and leaves false behind.
        if (NeedRestore) GetParameter(animator, Name, _restoreValue);
        SetParameter(animator, Name, Value);
    }
    void OnStateExit(Engine::Animator& animator, const Engine::AnimatorStateInfo&, int) override {
        // Writes the value from the entry, even if something else changed the parameter while the
        // state was active.
        if (NeedRestore) SetParameter(animator, Name, _restoreValue);
    }

    template <class Self>
    static void Describe(Engine::Type<Self>& type) {
        type.Fields(TAVRO_MEMBERS(Self, Name, Value, NeedRestore));
    }

private:
    T _restoreValue{};
};

class InStateBoolean : public InStateParameter<bool> {};
class InStateFloat : public InStateParameter<float> {};
class InStateInteger : public InStateParameter<int32_t> {};

/// Lets scene events set a parameter of its object's machine: "with": {"Name": "Open", "Value": true}.
template <class T>
class ParameterReceiver : public AnimatorBehaviour {
public:
    // The argument of the described operation: name and value travel together as one object.
    struct Message {
        std::string Name;
        T Value{};
        static void Describe(Engine::Type<Message>& type) { type.Fields(TAVRO_MEMBERS(Message, Name, Value)); }
    };

    virtual void Receive(const std::string& name, T value) {
        // Without an animator the call is ignored.
        if (Engine::Animator* animator = Animator()) SetParameter(*animator, name, value);
    }

    template <class Self>
    static void Describe(Engine::Type<Self>& type) {
        type.Operation("Receive", &ParameterReceiver::ReceiveMessage);
    }

private:
    // Unpacks the message and goes through the virtual Receive, so an override also sees calls
    // from scene events.
    void ReceiveMessage(const Message& message) { Receive(message.Name, message.Value); }
};

class BooleanReceiver : public ParameterReceiver<bool> {};
class FloatReceiver : public ParameterReceiver<float> {};
class IntegerReceiver : public ParameterReceiver<int32_t> {};

/// The same for a trigger, which needs only its name.
template <TriggerValue Value>
class BaseTriggerReceiver : public AnimatorBehaviour {
public:
    virtual void Receive(const std::string& name) {
        // Value is a template argument of type TriggerValue, which selects the trigger overload at
        // compile time.
        if (Engine::Animator* animator = Animator()) SetParameter(*animator, name, Value);
    }

    template <class Self>
    static void Describe(Engine::Type<Self>& type) {
        // A name is all that is needed, so Receive is registered directly, without a message type
        // in between.
        type.Operation("Receive", &Self::Receive);
    }
};

class TriggerReceiver : public BaseTriggerReceiver<TriggerValue::Set> {};
class ResetTriggerReceiver : public BaseTriggerReceiver<TriggerValue::Reset> {};

}  // namespace Tavro::Gameplay::Core
