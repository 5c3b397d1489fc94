#pragma once

#include <vector>

#include "media/audio/audio_event.h"
#include "media/audio/game_event_listener.h"

namespace Tavro::Framework {

/// Plays, stops, pauses or mutes an event when something happens to its object, or when it is called. It has its event
/// from its start on.
class AudioEventEmitter : public GameEventListener {
public:
    std::string Event;
    GameEventTrigger PlayEvent{}, StopEvent{}, PauseEvent{}, UnpauseEvent{}, MuteEvent{}, UnmuteEvent{};
    std::string PauseCollisionTag, MuteCollisionTag;
    bool AllowFadeout = true, TriggerOnce = false, UseOnStopDelegate = false;
    std::vector<AudioParam> Params;  // applied before every play
    Engine::Ref<AudioEvent> EmitterEvent;

    virtual void Play();
    virtual void Stop();
    virtual void Pause(bool isPause);
    virtual void Mute(bool isMute);
    void HandleGameEvent(GameEventTrigger gameEvent) override;

    static void Describe(Engine::Type<AudioEventEmitter>& type);

protected:
    virtual AudioEvent* PrepareAudioEvent();

private:
    void OnStart() override;
    void OnDestroy() override;
    void OnTrigger(GameEventTrigger gameEvent, const Engine::SceneObject& other) override;

    void HandleGameEventPlay(GameEventTrigger gameEvent);
    void HandleGameEventPause(GameEventTrigger gameEvent);
    void HandleGameEventMute(GameEventTrigger gameEvent);
    void RemoveUnreferencedEvent();

    bool _hasTriggered = false;
};

/// Its event is the music, which outlives the scene.
class MusicEventEmitter : public AudioEventEmitter {
public:
    void Play() override;
    /// Whichever track plays.
    void Stop() override;

    static void Describe(Engine::Type<MusicEventEmitter>& type) { type.Inherit<AudioEventEmitter>(); }

private:
    AudioEvent* PrepareAudioEvent() override;
};

/// Speaks the recorded line of a key.
class DialogueEventEmitter : public AudioEventEmitter {
public:
    std::string Sound;

    static void Describe(Engine::Type<DialogueEventEmitter>& type);

private:
    AudioEvent* PrepareAudioEvent() override {
        return DialogueEvent::Prepare(Object(), Event, Sound, AllowFadeout, UseOnStopDelegate);
    }
};

}  // namespace Tavro::Framework
