#pragma once

#include "engine/physics/collider.h"
#include "media/behaviours/state_object_event.h"

namespace Tavro::Gameplay::Core {

/// While it is enabled, its trigger volume calls Receive("Hurt") on whatever enters it.
class AttackAgent : public Engine::Component, public Engine::ITriggerListener {
public:
    Engine::Ref<Engine::Collider> AttackCollider;  // its object's own when it is none
    /// Who enabled it last.
    Engine::Ref<Engine::StateBehaviour> User;

    void OnTriggerEnter(Engine::Collider& other) override { other.Object().Call("Receive", "Hurt"); }
    void OnTriggerExit(Engine::Collider&) override {}

    static void Describe(Engine::Type<AttackAgent>& type) { type.Fields(TAVRO_MEMBERS(AttackAgent, AttackCollider)); }

private:
    void OnCreate() override;
    void OnEnable() override { SetVolumeEnabled(true); }
    void OnDisable() override { SetVolumeEnabled(false); }
    void SetVolumeEnabled(bool enabled);
};

/// Enables the attack for a part of its state. It never ends one that another event has taken over.
class AttackEvent : public StateEnableEvent<AttackAgent> {
protected:
    void BeforeEnable() override { _object->User = this; }
    bool NeedDisable() const override { return _object->IsEnabled() && _object->User == this; }
};

/// The same, with a sphere of its own size.
class ShpereAttackEvent : public AttackEvent {
public:
    Engine::Vec3 Center{0};
    float Radius = 0;

    void OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;

    static void Describe(Engine::Type<ShpereAttackEvent>& type);
};

}  // namespace Tavro::Gameplay::Core
