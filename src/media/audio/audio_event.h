#pragma once

#include <span>
#include <string>

#include "engine/core/component.h"
#include "engine/core/type_registry.h"
#include "engine/sound/sound_system.h"

namespace Tavro::Framework {

/// A sound as an effect drives it.
class IAudio {
public:
    virtual ~IAudio() = default;
    /// A sound with a place follows `refObject`, if there is one.
    virtual void Play(Engine::SceneObject* refObject) = 0;
    virtual void Stop() = 0;
    virtual void Pause(bool isPause) = 0;
    virtual void Mute(bool isMute) = 0;
};

/// A value for a parameter of an event; the name "Volume" means its volume.
struct AudioParam {
    std::string Name;
    float Value = 0;

    static void Describe(Engine::Type<AudioParam>& type);
};

/// Holds one instance of an authored event on an object. Its users share it: see AudioManager::PrepareAudioEvent.
class AudioEvent : public Engine::Component, public IAudio {
public:
    using UserProperty = std::pair<std::string, Engine::SoundProperty>;

    int RefCount = 1;
    std::string EventPath;

    /// With `useOnStopDelegate` the instance is released whenever it has stopped.
    virtual void Init(const std::string& path, bool allowFadeout, bool useOnStopDelegate);

    bool IsReady() const { return _instance.IsValid(); }
    /// Also while it fades out.
    bool IsPlaying() const { return _instance.Playback() != Engine::SoundPlayback::Stopped; }
    /// It has stopped, or fades out.
    bool HasEnded() const { return !IsPlaying() || _instance.Playback() == Engine::SoundPlayback::Stopping; }
    /// Whether the event ends by itself.
    bool IsOneShot() const { return _isOneShot; }
    bool IsPaused() const { return _isPaused; }
    bool IsMuted() const { return _isMuted; }

    void Play() { Play(&Object()); }
    void Play(Engine::SceneObject* refObject) override;
    /// Plays it with these values; a one-shot that still sounds goes on beside the new one.
    void Retrigger(std::span<const AudioParam> params);
    void Stop() override;
    void Pause(bool isPause) override;
    void Mute(bool isMute) override;
    // The same, whatever the state is.
    void ChangePauseState(bool isPause);
    void ChangeMuteStatue(bool isMute);

    void SetParameter(const std::string& name, float value);
    /// 1 is the authored level.
    void SetVolume(float volume);
    void Apply(const AudioParam& param);

    /// Lets the instance go and makes a fresh one.
    void ResetInstance();
    void ReleaseNonNullInstance();
    Engine::SoundResult StopInstance(Engine::SoundInstance instance) const;
    virtual void OnStopDelegate() { ReleaseNonNullInstance(); }

    int GetUserPropertyCount() const;
    bool TryGetUserPropertyByIndex(int index, UserProperty& property) const;
    bool TryGetUserProperty(const std::string& name, UserProperty& property) const;

    void AttachToGameObject(Engine::SceneObject& attachedObject);
    void DetachFromGameObject();

    static void Describe(Engine::Type<AudioEvent>& type);

protected:
    void OnDestroy() override;
    const Engine::SoundInstance& Instance() const { return _instance; }
    /// For each instance that it makes.
    virtual void OnInstanceCreated(Engine::SoundInstance&) {}

private:
    std::shared_ptr<const Engine::SoundEvent> _description;
    Engine::SoundInstance _instance;
    bool _isOneShot = false, _is3D = false, _isAttached = false;
    bool _allowFadeout = true, _useOnStopDelegate = false;
    bool _isPaused = false, _isMuted = false;
    float _cachedVolume = 1;
};

/// An event with a placeholder, which plays the recorded line of a key.
class DialogueEvent : public AudioEvent {
public:
    std::string Sound;

    /// The one that all users of the path on that object share; a new one speaks `sound`.
    static DialogueEvent* Prepare(Engine::SceneObject& object, const std::string& path, const std::string& sound,
                                  bool allowFadeout, bool useOnStopDelegate);

    static void Describe(Engine::Type<DialogueEvent>& type);

protected:
    void OnInstanceCreated(Engine::SoundInstance& instance) override;
};

}  // namespace Tavro::Framework
