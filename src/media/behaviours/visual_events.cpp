/*
 * Carries out the visual effects that animation states fire at their trigger ratio: material
 * changes, effect players, shakes and camera zoom. Most of them start a tween or shake and return,
 * so the callbacks hold what they need after the event method has ended. Camera events look up the
 * main camera when they fire and do nothing without one. StateEffectEvent alone keeps something
 * between calls, the player that it prepares on entry, enables at the trigger and may disable on
 * exit.
 */
#include "media/behaviours/visual_events.h"

#include "engine/animation/tween.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"

namespace Tavro::Gameplay::Core {

using Engine::Animator;
using Engine::AnimatorStateInfo;
using Engine::SceneObject;
using Engine::Vec3;

namespace {

// Each step takes the last one back, so that shakes which overlap leave the object where it belongs.

void ShakePosition(SceneObject& object, const Engine::ShakeOptions& options) {
    Engine::Shake(&object, options, [&object, last = Vec3(0)](const Vec3& offset) mutable {
        // Adds just the difference to the previous offset. Offsets of 3, 5 and 0 on one axis move
        // the object by +3, +2 and -5, which adds up to nothing, and other movement made meanwhile
        // is kept.
        object.SetLocalPosition(object.LocalPosition() + offset - std::exchange(last, offset));
    });
}

void ShakeRotation(SceneObject& object, const Engine::ShakeOptions& options) {
    Engine::Shake(&object, options, [&object, last = Vec3(0)](const Vec3& degrees) mutable {
        // The same on Euler angles, added axis by axis in degrees.
        object.SetLocalEuler(object.LocalEuler() + degrees - std::exchange(last, degrees));
    });
}

}  // namespace

void StateMaterialEvent::Describe(Engine::Type<StateMaterialEvent>& type) {
    type.Inherit<StateEvent>();
    type.Fields(TAVRO_MEMBERS(StateMaterialEvent, Name, Value, Duration));
}

void StateMaterialEvent::OnTriggerEvent(Animator&, const AnimatorStateInfo&, int) {
    // OwnMaterial comes first so that the change below doesn't reach other objects that share the
    // material.
    if (!_object || !_object->OwnMaterial()) return;
    const Engine::Asset<Engine::Material> material = _object->SharedMaterial();  // its own by now
    const Engine::ValueId id(Name);
    if (Duration <= 0) return material->Set(id, Value);
    // Starts from the material's present value. The lambdas copy the material handle and the id,
    // since they run after this method has returned.
    Engine::TweenTo(
        _object.Get(), [material, id] { return material->Get<Engine::Vec4>(id); },
        [material, id](const Engine::Vec4& value) { material->Set(id, value); }, Value, {Duration});
}

void StateEffectEvent::Describe(Engine::Type<StateEffectEvent>& type) {
    type.Inherit<StateEvent>();
    type.Fields(TAVRO_MEMBERS(StateEffectEvent, FXPack, Offset, Scale, PlaybackSpeed, DestroyOn));
}

void StateEffectEvent::CreateEffectPlayer(SceneObject& object) {
    // The player is reused while it is disabled, has no pack or plays a loop. One that is enabled
    // with a pack that doesn't loop may still be playing, so a further component is added and the
    // earlier one is left to itself.
    if (_effectPlayer && (!_effectPlayer->IsEnabled() || !_effectPlayer->FXPack() || _effectPlayer->FXPack()->IsLoop))
        return;
    _effectPlayer = object.AddComponent<Framework::EffectSystem::EffectPlayer>();
    _effectPlayer->SetFXPack(FXPack);
    _effectPlayer->Offset = Offset;
    _effectPlayer->SetScale(Scale);
    _effectPlayer->SetPlaybackSpeed(PlaybackSpeed);
    _effectPlayer->IsOnce = false;
}

void StateEffectEvent::OnStateEnter(Animator& animator, const AnimatorStateInfo& state, int layer) {
    StateEvent::OnStateEnter(animator, state, layer);
    CreateEffectPlayer(animator.Object());
}

void StateEffectEvent::OnTriggerEvent(Animator& animator, const AnimatorStateInfo&, int) {
    // Called again because the player from the entry may be gone, or still busy with an earlier
    // run.
    CreateEffectPlayer(animator.Object());
    _effectPlayer->SetEnabled(true);
}

void StateEffectEvent::OnStateExit(Animator& animator, const AnimatorStateInfo& state, int layer) {
    StateEvent::OnStateExit(animator, state, layer);
    if (DestroyOn == DestroyTrigger::StateExit) {
        // Acts on the latest player; earlier ones that CreateEffectPlayer replaced are no longer
        // referenced here.
        if (_effectPlayer) _effectPlayer->SetEnabled(false);
    } else if (FXPack && FXPack->IsLoop) {
        // A looping pack doesn't end by itself, so any other DestroyOn setting is reported as an
        // error when the state exits.
        throw std::logic_error(FXPack->Name + "should be stopped before State Exit.");
    }
}

void StateCameraShakePositionEvent::OnTriggerEvent(Animator&, const AnimatorStateInfo&, int) {
    if (Engine::Camera* camera = Engine::RenderSystem::Current().MainCamera())
        ShakePosition(camera->Object(), {Duration, Strength, Vibrate, Randomness});
}

void StateCameraShakeRotationEvent::OnTriggerEvent(Animator&, const AnimatorStateInfo&, int) {
    if (Engine::Camera* camera = Engine::RenderSystem::Current().MainCamera())
        ShakeRotation(camera->Object(), {Duration, Strength, Vibrate, Randomness});
}

void StateObjectShakePositionEvent::Describe(Engine::Type<StateObjectShakePositionEvent>& type) {
    using Self = StateObjectShakePositionEvent;
    type.Inherit<StateEvent>();
    type.Fields(TAVRO_MEMBERS(Self, ShakeStrength, ShakeDuration, ShakeVibrate, Randomness));
}

void StateObjectShakePositionEvent::OnTriggerEvent(Animator& animator, const AnimatorStateInfo&, int) {
    // Shakes the animated object itself, where the two events above shake the main camera's
    // object.
    ShakePosition(animator.Object(), {ShakeDuration, ShakeStrength, ShakeVibrate, Randomness});
}

void StateCameraZoomEvent::Describe(Engine::Type<StateCameraZoomEvent>& type) {
    type.Inherit<StateEvent>();
    type.Fields(TAVRO_MEMBERS(StateCameraZoomEvent, ZoomEnd, Duration));
}

void StateCameraZoomEvent::OnTriggerEvent(Animator&, const AnimatorStateInfo&, int) {
    Engine::Camera* camera = Engine::RenderSystem::Current().MainCamera();
    if (!camera) return;
    const auto zoom = [camera](float degrees) { camera->FieldOfView = degrees; };
    // Without a positive duration the field of view is set at once and no tween is started.
    if (Duration <= 0) return zoom(ZoomEnd);
    Engine::TweenTo(camera, [camera] { return camera->FieldOfView; }, zoom, ZoomEnd, {Duration});
}

}  // namespace Tavro::Gameplay::Core
