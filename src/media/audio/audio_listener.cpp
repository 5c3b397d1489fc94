/*
 * Reports where its object stands, how it faces and how fast its rigid body moves to the sound
 * system under ListenerNumber, on enable and on update, and withdraws that listener on disable.
 */
#include "media/audio/audio_listener.h"

#include "media/audio/audio_manager.h"

namespace Tavro::Framework {

void AudioLurexListener::Describe(Engine::Type<AudioLurexListener>& type) {
    type.Fields(TAVRO_MEMBERS(AudioLurexListener, ListenerNumber, DirectionReference));
}

void AudioLurexListener::OnEnable() {
    // Looked up once per enable, so a rigid body added later counts from the next enable on.
    _rigidBody = Object().Get<Engine::RigidBody>();
    SetListenerLocation();
}

void AudioLurexListener::OnDisable() {
    Engine::SoundSystem::Current().SetListenerPresent(static_cast<size_t>(ListenerNumber), false);
}

void AudioLurexListener::SetListenerLocation() {
    AudioManager::Instance()->SetListenerLocation(
        ListenerNumber, Object(), DirectionReference ? *DirectionReference : Object(), _rigidBody.Get());
}

}  // namespace Tavro::Framework
