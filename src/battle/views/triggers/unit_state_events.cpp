/*
 * Ties states of a model's animator to the EntityUnit found among its parents. The end states give
 * the unit the death look and start its delayed despawn. The combo state passes its number to the
 * unit on entry and, on exit, writes the next number into the animator, where a later entry reads
 * it.
 */
#include "battle/views/triggers/unit_state_events.h"

#include "battle/views/units/entity_unit.h"
#include "engine/animation/animator.h"
#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

EntityUnit* UnitOf(const Engine::Animator& animator) { return animator.Object().GetInParents<EntityUnit>(); }

void UnitEndStateEvent::OnTriggerEvent(Engine::Animator& animator, const Engine::AnimatorStateInfo&, int) {
    EntityUnit* unit = UnitOf(animator);
    if (!unit) return Framework::DebugLogger::LogError("[{0}.OnTriggerEvent] No EntityUnit.", _name);
    unit->SwitchRendererState(RendererState::Death, RendererState::None);
    unit->DespawnAfter(DelayDespawnTime);
}

void StateComboTrigger::Describe(Engine::Type<StateComboTrigger>& type) {
    using Self = StateComboTrigger;
    type.Inherit<StateEvent>();
    type.Fields(TAVRO_MEMBERS(Self, _type, _comboCount, _comboString));
}

void StateComboTrigger::OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) {
    StateEvent::OnStateEnter(animator, state, layer);
    _currentCombo = animator.GetInteger(_comboString);
    // GetEffectFlyingName builds the name of the missile from this number, so it must be set
    // before the attack fires.
    if (EntityUnit* unit = UnitOf(animator)) unit->NormalAtkCombo = _currentCombo;
}

void StateComboTrigger::OnStateExit(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) {
    StateEvent::OnStateExit(animator, state, layer);
    if (_type == ComboType::Random) {
        _currentCombo = Engine::Game::Current().Random.Range(1, _comboCount + 1);
    } else {
        // With a count of 3 the steps run 1, 2, 3, 1; a number above the count also goes back to
        // 1.
        _currentCombo = _currentCombo < _comboCount ? _currentCombo + 1 : 1;
    }
    animator.SetInteger(_comboString, _currentCombo);
}

}  // namespace Tavro::Gameplay::Halvane
