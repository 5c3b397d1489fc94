/*
 * Turns game events, tagged trigger contacts and direct calls into play, stop, pause and mute
 * commands on one AudioEvent. OnStart takes that event through the virtual PrepareAudioEvent,
 * which decides whose object holds it; until then the commands do nothing. The event is counted by
 * its users, so OnDestroy gives up one use and destroys it only when no use is left. The music
 * variant keeps its event on the manager's object and starts and stops it through the manager.
 */
#include "media/audio/audio_event_emitter.h"

#include "media/audio/audio_manager.h"

namespace Tavro::Framework {

void AudioEventEmitter::Describe(Engine::Type<AudioEventEmitter>& type) {
    using Self = AudioEventEmitter;
    type.Inherit<GameEventListener>();
    type.Fields(TAVRO_MEMBERS(Self, Event, Params, PlayEvent, StopEvent, PauseEvent, UnpauseEvent, MuteEvent,
                              UnmuteEvent, PauseCollisionTag, MuteCollisionTag, AllowFadeout, TriggerOnce,
                              UseOnStopDelegate));
    type.Operation("Play", &Self::Play).Operation("Stop", &Self::Stop);
    type.Operation("Pause", &Self::Pause).Operation("Mute", &Self::Mute);
}

AudioEvent* AudioEventEmitter::PrepareAudioEvent() {
    return AudioManager::PrepareAudioEvent(Object(), Event, AllowFadeout, UseOnStopDelegate);
}

void AudioEventEmitter::OnStart() {
    // Comes before ObjectStart is handled; otherwise a PlayEvent of ObjectStart would find no
    // event and stay silent.
    if (!Event.empty()) EmitterEvent = PrepareAudioEvent();
    HandleGameEvent(GameEventTrigger::ObjectStart);
}

void AudioEventEmitter::OnDestroy() {
    GameEventListener::OnDestroy();
    RemoveUnreferencedEvent();
}

void AudioEventEmitter::RemoveUnreferencedEvent() {
    // A new event starts with a count of 1 and a further user adds one. With two emitters on one
    // path the count is 2: the first to go leaves 1, the second reaches 0 and destroys the event.
    if (EmitterEvent && --EmitterEvent->RefCount <= 0) Engine::SceneObject::Destroy(EmitterEvent.Get());
}

void AudioEventEmitter::Play() {
    // A call without an event returns before _hasTriggered is set, so it doesn't use up the single
    // play of TriggerOnce.
    if (!EmitterEvent || (TriggerOnce && _hasTriggered)) return;
    EmitterEvent->Retrigger(Params);
    _hasTriggered = true;
}

void AudioEventEmitter::Stop() {
    if (EmitterEvent) EmitterEvent->Stop();
}

void AudioEventEmitter::Pause(bool isPause) {
    if (EmitterEvent) EmitterEvent->ChangePauseState(isPause);
}

void AudioEventEmitter::Mute(bool isMute) {
    if (EmitterEvent) EmitterEvent->ChangeMuteStatue(isMute);
}

void AudioEventEmitter::HandleGameEvent(GameEventTrigger gameEvent) {
    HandleGameEventPlay(gameEvent);
    HandleGameEventPause(gameEvent);
    HandleGameEventMute(gameEvent);
}

void AudioEventEmitter::OnTrigger(GameEventTrigger gameEvent, const Engine::SceneObject& other) {
    if (HasTag(other, CollisionTag)) HandleGameEventPlay(gameEvent);
    if (HasTag(other, PauseCollisionTag)) HandleGameEventPause(gameEvent);
    if (HasTag(other, MuteCollisionTag)) HandleGameEventMute(gameEvent);
}

void AudioEventEmitter::HandleGameEventPlay(GameEventTrigger gameEvent) {
    if (!EmitterEvent) return;
    if (gameEvent == PlayEvent) Play();
    if (gameEvent == StopEvent) Stop();
}

void AudioEventEmitter::HandleGameEventPause(GameEventTrigger gameEvent) {
    // The state is read from the event, not from a flag in the emitter, because another user of
    // the same event may have changed it.
    if (EmitterEvent && Switches(gameEvent, EmitterEvent->IsPaused(), PauseEvent, UnpauseEvent))
        Pause(!EmitterEvent->IsPaused());
}

void AudioEventEmitter::HandleGameEventMute(GameEventTrigger gameEvent) {
    if (EmitterEvent && Switches(gameEvent, EmitterEvent->IsMuted(), MuteEvent, UnmuteEvent))
        Mute(!EmitterEvent->IsMuted());
}

AudioEvent* MusicEventEmitter::PrepareAudioEvent() {
    return AudioManager::PrepareAudioEvent(AudioManager::Instance()->Object(), Event, AllowFadeout, UseOnStopDelegate);
}

void MusicEventEmitter::Play() {
    // HasEnded is also true during a fade-out, so music that is fading can be started again, while
    // music in full play keeps its parameters and goes on.
    if (!EmitterEvent || !EmitterEvent->HasEnded()) return;
    for (const AudioParam& param : Params)
        EmitterEvent->Apply(param);
    AudioManager::Instance()->PlayMusic(Event);
}

void MusicEventEmitter::Stop() { AudioManager::Instance()->StopMusic(); }

void DialogueEventEmitter::Describe(Engine::Type<DialogueEventEmitter>& type) {
    type.Inherit<AudioEventEmitter>();
    type.Fields(TAVRO_MEMBERS(DialogueEventEmitter, Sound));
}

}  // namespace Tavro::Framework
