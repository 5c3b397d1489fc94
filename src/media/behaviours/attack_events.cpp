/*
 * Ties an attack component to the collider it switches, and lets an attack state give that
 * collider its own sphere on entry.
 */
#include "media/behaviours/attack_events.h"

#include "framework/debug_logger.h"

namespace Tavro::Gameplay::Core {

void AttackAgent::OnCreate() {
    if (!AttackCollider) AttackCollider = Object().Get<Engine::Collider>();
}

void AttackAgent::SetVolumeEnabled(bool enabled) {
    if (AttackCollider) AttackCollider->SetEnabled(enabled);
}

void ShpereAttackEvent::Describe(Engine::Type<ShpereAttackEvent>& type) {
    type.Inherit<AttackEvent>();
    type.Fields(TAVRO_MEMBERS(ShpereAttackEvent, Center, Radius));
}

void ShpereAttackEvent::OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) {
    AttackEvent::OnStateEnter(animator, state, layer);
    if (!_object) return;
    auto* sphere = dynamic_cast<Engine::SphereCollider*>(_object->AttackCollider.Get());
    // A missing collider ends here too, because the cast of a null pointer is null.
    if (!sphere) return Framework::DebugLogger::LogError("SphereAttackEvent need a SphereCollider.");
    // Nothing here restores the former sphere on exit, so these values last until something else
    // sets them.
    sphere->SetCentre(Center);
    sphere->SetRadius(Radius);
}

}  // namespace Tavro::Gameplay::Core
