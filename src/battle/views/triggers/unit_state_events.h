#pragma once

#include <string>

#include "engine/core/type_registry.h"
#include "framework/state_event.h"

namespace Tavro::Gameplay::Halvane {

class EntityUnit;

/// The view that a model serves; none for a ghost.
EntityUnit* UnitOf(const Engine::Animator& animator);

/// Gives a unit the look of death and despawns it a while later. Without one of these on the states Death and TimeOut,
/// dead units never leave.
class UnitEndStateEvent : public Core::StateEvent {
public:
    float DelayDespawnTime = 2;

    template <class Self>
    static void Describe(Engine::Type<Self>& type) {
        type.template Inherit<StateEvent>().Field("DelayDespawnTime", &Self::DelayDespawnTime);
    }

protected:
    explicit UnitEndStateEvent(std::string_view name) : _name(name) {}

private:
    void OnTriggerEvent(Engine::Animator& animator, const Engine::AnimatorStateInfo&, int) override;

    std::string_view _name;
};

class UnitDeathStateEvent : public UnitEndStateEvent {
public:
    UnitDeathStateEvent() : UnitEndStateEvent("UnitDeathStateEvent") {}
};

class UnitTimeOutStateEvent : public UnitEndStateEvent {
public:
    UnitTimeOutStateEvent() : UnitEndStateEvent("UnitTimeOutStateEvent") {}
};

TAVRO_ENUM(ComboType, int32_t, Random, Increase)

/// Tells the unit which variant of its attack plays, and picks the next one when the state is left.
class StateComboTrigger : public Core::StateEvent {
public:
    void OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;
    void OnStateExit(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;

    static void Describe(Engine::Type<StateComboTrigger>& type);

private:
    ComboType _type = ComboType::Random;
    int _comboCount = 1;
    std::string _comboString = "Combo";  // the machine's parameter
    int _currentCombo = 1;
};

}  // namespace Tavro::Gameplay::Halvane
