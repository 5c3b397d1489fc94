/*
 * Shows logos as fading images, as a row of objects activated in turn, or as a video clip. The
 * image and video players end by raising OnFinished and then deactivating their object. The
 * selector goes on when PlayNextLogo is called, so the end of one logo has to be tied to it.
 */
#include "flow/logo/logo_players.h"

#include "engine/canvas/canvas_image.h"
#include "engine/sound/audio_source.h"
#include "engine/video/video_player.h"

namespace Tavro::Gameplay::Core {

void LogoPlayer::Describe(Engine::Type<LogoPlayer>& type) {
    type.Fields(TAVRO_MEMBERS(LogoPlayer, Duration, FadeTime, DelayTime, OnFinished, _logos));
}

void LogoPlayer::OnCreate() {
    if (_logos.empty()) {
        for (auto* image : Object().GetAllInChildren<Engine::CanvasImage>())
            _logos.emplace_back(image);
    }
    // Alpha 0 hides the images until their fade begins.
    for (const auto& logo : _logos)
        logo->SetColour({1, 1, 1, 0});
}

void LogoPlayer::OnEnable() {
    _hasFinished = false;
    FadeIn();
}

void LogoPlayer::FadeIn() {
    // Past the last logo, or with no logos at all, the player disables itself and leaves the
    // finishing to OnDisable.
    if (_currentIndex >= _logos.size()) return SetEnabled(false);
    _fadeInTweener = Fade(1, DelayTime, &LogoPlayer::FadeOut);
}

void LogoPlayer::FadeOut() {
    // FadeIn and FadeOut call each other through the tweens. With the default times a logo takes 1
    // s delay, 1 s fade in, 2 s shown and 1 s fade out: 5 s.
    _fadeOutTweener = Fade(0, Duration, &LogoPlayer::FadeIn);
    // Raised after Fade has picked its image, so that this logo fades out and the next FadeIn
    // takes the one after it.
    ++_currentIndex;
}

Engine::TweenHandle LogoPlayer::Fade(float to, float delay, void (LogoPlayer::*next)()) {
    const auto goOn = [this, next] {
        if (!_hasFinished) (this->*next)();
    };
    return Engine::TweenTo(*_logos[_currentIndex], &Engine::Graphic::Colour, &Engine::Graphic::SetColour, {1, 1, 1, to},
                           {.Seconds = FadeTime, .Delay = delay, .UsesUnscaledTime = true, .OnComplete = goOn});
}

void LogoPlayer::OnDisable() {
    _currentIndex = 0;
    // Set before the tweens are completed: goOn then starts no further fade, even if Complete
    // calls it.
    _hasFinished = true;
    for (auto* fade : {&_fadeInTweener, &_fadeOutTweener}) {
        if (const auto tween = std::exchange(*fade, nullptr); tween && tween->IsPlaying()) tween->Complete();
    }
    OnFinished();
    Object().SetActive(false);
}

void LogoSelector::Describe(Engine::Type<LogoSelector>& type) {
    type.Fields(TAVRO_MEMBERS(LogoSelector, OnFinished, _logos));
    type.Operation("PlayNextLogo", &LogoSelector::PlayNextLogo);
}

void LogoSelector::PlayNextLogo() {
    // An empty slot ends the row just as its end does. The index stays there, so a further call
    // only raises OnFinished again.
    if (_nextLogo >= _logos.size() || !_logos[_nextLogo]) return OnFinished();
    _logos[_nextLogo++]->SetActive(true);  // counted first: the logo may finish inside the call
}

void LogoVideoPlayer::Describe(Engine::Type<LogoVideoPlayer>& type) {
    type.Fields(TAVRO_MEMBERS(LogoVideoPlayer, OnFinished, _logoVideo));
    type.Operation("ForceFinish", &LogoVideoPlayer::ForceFinish);
}

void LogoVideoPlayer::OnCreate() {
    _videoPlayer = Object().Get<Engine::VideoPlayer>();
    _audioSource = Object().Get<Engine::AudioSource>();
    if (!_logoVideo || !_videoPlayer || !_audioSource) return ForceFinish();
    _videoPlayer->OnLoopPointReached.Add(this, &LogoVideoPlayer::ForceFinish);
}

Engine::Routine LogoVideoPlayer::PlayVideo() {
    if (!_logoVideo || !_videoPlayer || !_audioSource) co_return;
    _videoPlayer->PlayOnAwake = false;
    _videoPlayer->Clip = _logoVideo;
    // The clip runs once; OnCreate has tied its loop point to ForceFinish.
    _videoPlayer->IsLooping = false;
    _videoPlayer->TargetAudioSource = _audioSource;
    _videoPlayer->Prepare();
    co_await Engine::NextFrame();  // the frame that built the scene was a long one
    _videoPlayer->Play();
    _audioSource->Play();
}

void LogoVideoPlayer::ForceFinish() {
    // OnCreate also comes here when the video player is missing.
    if (_videoPlayer) _videoPlayer->Stop();
    OnFinished();
    Object().SetActive(false);
}

}  // namespace Tavro::Gameplay::Core
