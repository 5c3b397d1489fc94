#pragma once

#include <string>

#include "engine/core/component.h"
#include "engine/core/type_registry.h"
#include "engine/sound/sound_system.h"

namespace Tavro::Engine {

/// Plays a clip as it is, without a bank or an event. It falls silent when it is disabled.
class AudioSource : public Component {
public:
    Asset<SoundClip> Clip;
    std::string Bus = "bus:/SFX";

    float Volume() const { return _volume; }
    void SetVolume(float volume);
    float Pitch() const { return _pitch; }
    void SetPitch(float pitch);
    bool IsLoop() const { return _isLoop; }
    void SetLoop(bool isLoop);

    /// From the beginning.
    void Play();
    void Stop();
    bool IsPlaying() const { return _instance.Playback() != SoundPlayback::Stopped; }

    static void Describe(Type<AudioSource>& type);

private:
    void OnDisable() override { Stop(); }

    float _volume = 1, _pitch = 1;
    bool _isLoop = false;
    SoundInstance _instance;
};

}  // namespace Tavro::Engine
