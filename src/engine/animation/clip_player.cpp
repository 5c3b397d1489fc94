/*
 * Plays one clip at a time by adding the scaled frame time to that clip's own time, applying the
 * pose there and then raising the events passed on the way. OnCreate binds each clip once, and the
 * calls by name reach these bindings through Find. Disabling takes the player out of the
 * AnimationSystem but keeps the clip and its time, while deactivating stops it.
 */
#include "engine/animation/clip_player.h"

#include <algorithm>
#include <cmath>

#include "engine/core/game.h"

namespace Tavro::Engine {

void ClipPlayer::Describe(Type<ClipPlayer>& type) {
    type.Field("clips", &ClipPlayer::_clips).Field("autoPlay", &ClipPlayer::_autoPlay);
    type.Field("speed", &ClipPlayer::Speed).Field("loops", &ClipPlayer::Loops);
    type.Operation("Stop", &ClipPlayer::Stop);
}

void ClipPlayer::OnCreate() {
    for (const auto& clip : _clips)
        _playables.push_back(std::make_unique<Playable>(Playable{ClipBinding(clip, Object())}));
}

void ClipPlayer::OnEnable() {
    Game::Current().System<AnimationSystem>().Add(*this);
    if (_autoPlay && !_playing) Play();
}
void ClipPlayer::OnDisable() { Game::Current().System<AnimationSystem>().Remove(*this); }

void ClipPlayer::OnDeactivated() { Stop(); }

ClipPlayer::Playable* ClipPlayer::Find(std::string_view clip) const {
    for (const auto& playable : _playables) {
        // An empty name fits the first playable, which makes it the default clip.
        if (clip.empty() || playable->Binding.Clip()->Name == clip) return playable.get();
    }
    return nullptr;
}

bool ClipPlayer::Play(std::string_view clip) {
    Playable* found = Find(clip);
    // An unknown name leaves the present clip playing.
    if (found) _playing = found;
    return found != nullptr;
}

void ClipPlayer::Stop() {
    if (_playing) _playing->Time = 0;
    _playing = nullptr;
}

float ClipPlayer::NormalizedTime(std::string_view clip) const {
    const Playable* found = Find(clip);
    const float length = found ? found->Binding.Clip()->Length : 0;
    return length > 0 ? static_cast<float>(found->Time) / length : 0;
}

void ClipPlayer::SetNormalizedTime(std::string_view clip, float time) {
    if (Playable* found = Find(clip)) found->Time = static_cast<double>(time * found->Binding.Clip()->Length);
}

void ClipPlayer::Animate() {
    if (!_playing) return;
    Playable& playing = *_playing;
    const auto length = static_cast<double>(playing.Binding.Clip()->Length);
    const double from = playing.Time;
    const double to = from + static_cast<double>(Foundation::Clock::Current().DeltaTime() * Speed);
    // With a length of 2, 2.5 wraps to 0.5, and -0.5, from a negative speed, to 1.5. A length of 0
    // can't be divided by, so it clamps to 0.
    playing.Time = Loops && length > 0 ? to - std::floor(to / length) * length : std::clamp(to, 0.0, length);
    playing.Binding.Apply(static_cast<float>(playing.Time), 1);
    const bool isAtEnd = !Loops && (to >= length || to < 0);
    // Stopped before the events go out, so that a Play called during them stands. The playable
    // itself lives on in _playables.
    if (isAtEnd) Stop();
    if (length > 0) playing.Binding.RaiseEvents(from == 0 ? -1e-9 : from / length, to / length, Loops);
}

}  // namespace Tavro::Engine
