#pragma once

#include "engine/render/renderer.h"
#include "media/behaviours/state_object_event.h"
#include "media/effects/effect_player.h"

namespace Tavro::Gameplay::Core {

/// Sets, or fades, a vector of the first renderer's own material.
class StateMaterialEvent : public StateObjectEvent<Engine::Renderer> {
public:
    std::string Name = "_EffectColor";
    Engine::Vec4 Value{1, 0, 0, 1};
    float Duration = 0;

    static void Describe(Engine::Type<StateMaterialEvent>& type);

protected:
    void OnTriggerEvent(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override;
};

TAVRO_ENUM(DestroyTrigger, int32_t, PlayFinish, StateExit)

/// Plays an effect pack on the animated object.
class StateEffectEvent : public StateEvent {
public:
    Engine::Asset<Framework::EffectSystem::EffectPack> FXPack;
    Engine::Vec3 Offset{0};
    float Scale = 1, PlaybackSpeed = 1;
    DestroyTrigger DestroyOn = DestroyTrigger::StateExit;

    void OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;
    void OnStateExit(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;

    static void Describe(Engine::Type<StateEffectEvent>& type);

protected:
    void OnTriggerEvent(Engine::Animator& animator, const Engine::AnimatorStateInfo&, int) override;
    /// Keeps the one that it has, unless that is busy with a pack that will end.
    void CreateEffectPlayer(Engine::SceneObject& object);

    Engine::Ref<Framework::EffectSystem::EffectPlayer> _effectPlayer;
};

/// A shake of the main camera that dies away.
class StateCameraShakeEvent : public StateEvent {
public:
    Engine::Vec3 Strength{1, 0, 0};
    float Duration = 1;
    int Vibrate = 10;
    float Randomness = 0;

    template <class Self>
    static void Describe(Engine::Type<Self>& type) {
        type.template Inherit<StateEvent>().Field("Strength", &Self::Strength).Field("Duration", &Self::Duration);
        type.Fields(TAVRO_MEMBERS(Self, Vibrate, Randomness));
    }
};

class StateCameraShakePositionEvent : public StateCameraShakeEvent {
protected:
    void OnTriggerEvent(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override;
};

/// Its strength is in degrees.
class StateCameraShakeRotationEvent : public StateCameraShakeEvent {
protected:
    void OnTriggerEvent(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override;
};

/// A shake of the animated object.
class StateObjectShakePositionEvent : public StateEvent {
public:
    Engine::Vec3 ShakeStrength{1, 0, 0};
    float ShakeDuration = 1;
    int ShakeVibrate = 10;
    float Randomness = 0;

    static void Describe(Engine::Type<StateObjectShakePositionEvent>& type);

protected:
    void OnTriggerEvent(Engine::Animator& animator, const Engine::AnimatorStateInfo&, int) override;
};

/// Moves the main camera's field of view.
class StateCameraZoomEvent : public StateEvent {
public:
    float ZoomEnd = 60, Duration = 1;

    static void Describe(Engine::Type<StateCameraZoomEvent>& type);

protected:
    void OnTriggerEvent(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override;
};

}  // namespace Tavro::Gameplay::Core
