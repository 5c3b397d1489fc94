#pragma once

#include <vector>

#include "engine/sound/audio_source.h"
#include "framework/state_event.h"
#include "media/audio/audio_event.h"

namespace Tavro::Gameplay::Core {

/// Plays an event on the animated object, which it shares with all who play the same path there.
class StateAudioEvent : public StateEvent {
public:
    std::string Event;
    std::vector<Framework::AudioParam> Params;
    bool StopOnStateExit = true, AllowFadeout = true;
    bool TriggerOnce = false;  // for subclasses
    bool UseOnStopDelegate = false;
    Engine::Ref<Framework::AudioEvent> EmitterEvent;

    void OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;
    void OnStateExit(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;

    static void Describe(Engine::Type<StateAudioEvent>& type);

protected:
    void OnTriggerEvent(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override;
    virtual Framework::AudioEvent* PrepareAudioEvent(Engine::Animator& animator);
};

/// Speaks the recorded line of a key.
class StateDialogueEvent : public StateAudioEvent {
public:
    std::string Sound;

    static void Describe(Engine::Type<StateDialogueEvent>& type);

protected:
    Framework::AudioEvent* PrepareAudioEvent(Engine::Animator& animator) override;
};

/// Sets the parameter "Surface" by the tag of the ground. The event's property "Surface=0.5": "Grass" says that ground
/// tagged "Grass" is 0.5; the first such property serves for all other ground.
class StateFootstepEvent : public StateAudioEvent {
public:
    void OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;

    static void Describe(Engine::Type<StateFootstepEvent>& type) { type.Inherit<StateAudioEvent>(); }

protected:
    void OnTriggerEvent(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;

private:
    struct Surface {
        std::string Tag;
        float Parameter = 0;
    };

    void GetUserProperties();
    void GetSurfaceProperty(const Framework::AudioEvent::UserProperty& property);
    size_t SurfaceIndexByTag(const std::string& tag) const;

    std::vector<Surface> _surfaces;
};

/// Sets a parameter of an event that something else plays on the animated object.
class StateAudioParameterEvent : public StateEvent {
public:
    std::string EventPath;
    Framework::AudioParam Param;

    void OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;

    static void Describe(Engine::Type<StateAudioParameterEvent>& type);

protected:
    void OnTriggerEvent(Engine::Animator& animator, const Engine::AnimatorStateInfo&, int) override;
    /// May replace the value.
    virtual void GetCustomValue(Engine::Animator&, [[maybe_unused]] float& value) {}

private:
    Engine::Ref<Framework::AudioEvent> _audioEvent;
};

TAVRO_ENUM(StopTrigger, int32_t, PlayFinish, StateExit)

/// Plays a plain clip, through as many audio sources as its sounds overlap.
class StateAudioEventLegacy : public StateEvent {
public:
    Engine::Asset<Engine::SoundClip> Clip;
    bool IsLoop = false;
    float FadeOutTime = 0.5f;
    float Volume = 1, VolumeFluctuation = 0, Pitch = 1, PitchFluctuation = 0;
    StopTrigger StopOn = StopTrigger::StateExit;

    void OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;
    void OnStateExit(Engine::Animator& animator, const Engine::AnimatorStateInfo& state, int layer) override;

    static void Describe(Engine::Type<StateAudioEventLegacy>& type);

protected:
    void OnTriggerEvent(Engine::Animator& animator, const Engine::AnimatorStateInfo&, int) override;

private:
    void CreateSource(Engine::Animator& animator);
    /// Makes one that is silent the current one.
    void GetSource(Engine::Animator& animator);
    void PlaySource();
    void StopSource(Engine::AudioSource& source) const;

    Engine::Ref<Engine::AudioSource> _source;
    std::vector<Engine::Ref<Engine::AudioSource>> _sourceList;
};

}  // namespace Tavro::Gameplay::Core
