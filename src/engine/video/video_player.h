#pragma once

#include <memory>
#include <optional>

#include "engine/core/type_registry.h"
#include "engine/video/video_clip.h"

namespace Tavro::Engine {

class AudioSource;
class RawImage;

/// Plays a clip on an image of a canvas, in unscaled time. The last picture stays there when it stops.
class VideoPlayer : public Component {
public:
    Asset<VideoClip> Clip;
    Ref<RawImage> Target;
    /// Gets the clip's sound track, and is played by its owner.
    Ref<AudioSource> TargetAudioSource;
    bool IsLooping = false;
    bool PlayOnAwake = true;
    /// At the end of the clip, also of each loop.
    Event<> OnLoopPointReached;

    /// Shows the first picture and hands over the sound.
    void Prepare();
    bool IsPrepared() const { return _decoder != nullptr; }
    void Play();
    void Stop();
    bool IsPlaying() const { return _isPlaying; }

    static void Describe(Type<VideoPlayer>& type);

private:
    void OnStart() override;
    void OnUpdate() override;
    void Show(size_t frame);

    std::unique_ptr<VideoDecoder> _decoder;
    double _time = 0;
    size_t _shown = 0;
    bool _isPlaying = false;
};

/// Also tells the running game how clips are loaded.
void RegisterVideoTypes(TypeRegistry& types);

}  // namespace Tavro::Engine
