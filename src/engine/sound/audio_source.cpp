/*
 * Plays one clip at a time through a sound instance. Volume, pitch and loop are kept in fields
 * besides, so that they outlast the instance and Play can give them to the next one. The loader
 * for clips is registered here, too.
 */
#include "engine/sound/audio_source.h"

#include <algorithm>

#include "engine/core/game.h"
#include "engine/register_types.h"

namespace Tavro::Engine {

void AudioSource::Describe(Type<AudioSource>& type) {
    type.Field("clip", &AudioSource::Clip).Field("bus", &AudioSource::Bus).Field("loop", &AudioSource::_isLoop);
    // Animation goes through the setter, so that a sound that is already playing follows.
    type.Field("volume", &AudioSource::_volume).Animate("volume", &AudioSource::Volume, &AudioSource::SetVolume);
    type.Field("pitch", &AudioSource::_pitch).Animate("pitch", &AudioSource::Pitch, &AudioSource::SetPitch);
    type.Operation("Play", &AudioSource::Play).Operation("Stop", &AudioSource::Stop);
}

void AudioSource::SetVolume(float volume) { _instance.SetVolume(_volume = std::clamp(volume, 0.0f, 1.0f)); }
void AudioSource::SetPitch(float pitch) { _instance.SetPitch(_pitch = pitch); }
void AudioSource::SetLoop(bool isLoop) { _instance.SetLooping(_isLoop = isLoop); }

void AudioSource::Play() {
    // Comes before the checks, so a call without a clip still silences the previous sound.
    Stop();
    if (!Clip || !IsActiveAndEnabled()) return;
    _instance = SoundSystem::Current().CreateInstance(Clip, Bus);
    _instance.SetVolume(_volume);
    _instance.SetPitch(_pitch);
    _instance.SetLooping(_isLoop);
    _instance.Start();
}

void AudioSource::Stop() {
    _instance.Stop(SoundStop::Immediate);
    _instance.Release();
}

void RegisterSoundTypes(TypeRegistry& types) {
    types.Add<AudioSource>();
    AssetTable::Current().SetLoader<SoundClip>([](const std::string& path) -> Asset<SoundClip> {
        // The path comes without an extension, and the first file found wins: a .flac hides an
        // .ogg of the same name.
        for (const char* extension : {".flac", ".ogg", ".wav"}) {
            if (const auto file = Game::Current().Content.ReadBytes(path + extension))
                return std::make_shared<SoundClip>(DecodeSound(*file));
        }
        return nullptr;
    });
}

}  // namespace Tavro::Engine
