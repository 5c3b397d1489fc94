/*
 * Plays a clip by adding up unscaled frame time and giving Target a new texture whenever the
 * picture number changes. Prepare creates the decoder, whose presence is what counts as prepared;
 * Stop drops it, so the next Play starts from the beginning.
 */
#include "engine/video/video_player.h"

#include "engine/canvas/canvas_image.h"
#include "engine/core/game.h"
#include "engine/sound/audio_source.h"

namespace Tavro::Engine {

void VideoPlayer::Prepare() {
    if (!Clip) return;
    _decoder = std::make_unique<VideoDecoder>(Clip);
    _time = 0;
    if (TargetAudioSource) TargetAudioSource->Clip = Clip->Sound;
    Show(0);
}

void VideoPlayer::Play() {
    if (!IsPrepared()) Prepare();
    // Without a clip Prepare does nothing, and the player stays stopped.
    _isPlaying = IsPrepared();
}

void VideoPlayer::Stop() {
    _isPlaying = false;
    _decoder = nullptr;
}

void VideoPlayer::OnStart() {
    if (PlayOnAwake) Play();
}

void VideoPlayer::OnUpdate() {
    if (!_isPlaying || !Clip) return;
    _time += static_cast<double>(Foundation::Clock::Current().UnscaledDeltaTime());
    // The time may run past the end within one update: at 30 pictures a second, 10.02 seconds of a
    // clip with 300 give 300, which is held at 299.
    const size_t frame = std::min(static_cast<size_t>(_time * Clip->FramesPerSecond), Clip->Frames.size() - 1);
    if (frame != _shown) Show(frame);
    if (_time < Clip->Seconds()) return;
    // A decoder can't go back, so a loop needs Stop to drop it before Play makes a new one. The
    // event comes last, so a handler that calls Stop also ends a loop.
    Stop();
    if (IsLooping) Play();
    OnLoopPointReached();
}

void VideoPlayer::Show(size_t frame) {
    _shown = frame;
    if (Target) Target->SetTexture(std::make_shared<Texture>(_decoder->Frame(frame)));
}

void VideoPlayer::Describe(Type<VideoPlayer>& type) {
    type.Field("clip", &VideoPlayer::Clip).Field("target", &VideoPlayer::Target);
    type.Field("audioSource", &VideoPlayer::TargetAudioSource);
    type.Field("loop", &VideoPlayer::IsLooping).Field("playOnAwake", &VideoPlayer::PlayOnAwake);
    type.Operation("Play", &VideoPlayer::Play).Operation("Stop", &VideoPlayer::Stop);
}

void RegisterVideoTypes(TypeRegistry& types) {
    types.Add<VideoPlayer>();
    AssetTable::Current().SetLoader<VideoClip>([](const std::string& path) -> Asset<VideoClip> {
        const auto file = Game::Current().Content.ReadBytes(path + ".ogv");
        return file ? std::make_shared<VideoClip>(VideoClip::Read(*file)) : nullptr;
    });
}

}  // namespace Tavro::Engine
