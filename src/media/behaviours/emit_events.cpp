/*
 * Spawns copies of an object from an animation state. Entry resolves the anchors; the trigger then
 * goes through the indices up to Count, asks CheckIndex about each, creates and places a copy, and
 * hands it to OnCreated. The subclasses use that last step to give the copy's agent its goal.
 */
#include "media/behaviours/emit_events.h"

#include "engine/core/game.h"
#include "framework/object_extension.h"
#include "media/behaviours/track_agent.h"

namespace Tavro::Gameplay::Core {

using Engine::SceneObject;

EmitEvent::Factory& EmitEvent::Factory::Current() { return Engine::Game::Current().System<Factory>(); }

void EmitEvent::Describe(Engine::Type<EmitEvent>& type) {
    type.Inherit<StateEvent>();
    type.Fields(TAVRO_MEMBERS(EmitEvent, AutoObject, Count, OffsetAnchor, Offest, RotationAnchor, Rotation, Scale));
}

void EmitEvent::OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) {
    StateEvent::OnStateEnter(animator, state, layer);
    const auto partOrWhole = [&](const std::string& name) {
        SceneObject* part = Framework::GameObjectExtension::GetGameObjectByName(animator.Object(), name);
        // A name that is not found falls back to the whole animated object, so the anchors are
        // never null after entry.
        return part ? part : &animator.Object();
    };
    _transform = &animator.Object();
    _offsetAnchorTransform = partOrWhole(OffsetAnchor);
    _rotationAnchorTransform = partOrWhole(RotationAnchor);
}

void EmitEvent::OnTriggerEvent(Engine::Animator&, const Engine::AnimatorStateInfo&, int) {
    // The comparison respects the sign, so a negative Count creates nothing instead of turning
    // into a huge number.
    for (size_t index = 0; std::cmp_less(index, Count); ++index) {
        if (SceneObject* copy = CheckIndex(index) ? CreateAutoObject() : nullptr) OnCreated(*copy, index);
    }
}

SceneObject* EmitEvent::CreateAutoObject() {
    SceneObject* copy = AutoObject ? Factory::Current().CreateGameObject(*AutoObject) : nullptr;
    if (!copy) return nullptr;
    // The offset follows the anchor's rotation: with an anchor at (1, 0, 0) turned by 180 degrees
    // about y, an offset of (0, 0, 2) leads to (1, 0, -2).
    copy->SetPosition(_offsetAnchorTransform->Position() + _offsetAnchorTransform->Rotation() * Offest);
    copy->SetRotation(_rotationAnchorTransform->Rotation() * Engine::FromEuler(Rotation));
    copy->SetLocalScale(Scale);
    return copy;
}

void TargetEvent::OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) {
    EmitEvent::OnStateEnter(animator, state, layer);
    if (!_targetWrapper) _targetWrapper = animator.Object().Get<ITargetWrapper>();
}

// Indices past the end and empty targets are skipped: a Count of 5 with three targets, one of them
// null, makes two copies.
bool TargetEvent::CheckIndex(size_t index) const {
    return _targetWrapper && index < _targetWrapper->Targets().size() && _targetWrapper->Targets()[index];
}

void TargetEvent::OnCreated(SceneObject& copy, size_t index) {
    if (auto* agent = copy.Get<TargetAgent>()) {
        // The index has passed CheckIndex. The target is set before the agent is enabled, so that
        // it starts with its goal known.
        agent->Target = _targetWrapper->Targets()[index];
        agent->SetEnabled(true);
    }
}

void TrackEvent::OnCreated(SceneObject& copy, size_t index) {
    if (auto* agent = copy.Get<TrackAgent>()) {
        // Positions are relative to the animated object and are converted at this moment, so its
        // later movement does not shift the goal.
        agent->TargetPosition = _transform->ToWorld(Positions[index]);
        agent->SetEnabled(true);
    }
}

}  // namespace Tavro::Gameplay::Core
