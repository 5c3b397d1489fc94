#pragma once

#include <vector>

#include "engine/animation/tween.h"
#include "engine/core/scene_event.h"

namespace Tavro::Engine {
class AudioSource;
class CanvasImage;
struct VideoClip;
class VideoPlayer;
}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Core {

/// Fades still images in and out, one after the other, in unscaled time; then hides its object.
class LogoPlayer : public Engine::Component {
public:
    // Seconds for each logo.
    float Duration = 2;
    float FadeTime = 1;
    float DelayTime = 1;
    /// After the last one, or when it is disabled before.
    Engine::SceneEvent<> OnFinished;
    bool HasFinished() const { return _hasFinished; }

    static void Describe(Engine::Type<LogoPlayer>& type);

private:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void FadeIn();
    void FadeOut();
    Engine::TweenHandle Fade(float to, float delay, void (LogoPlayer::*next)());

    std::vector<Engine::Ref<Engine::CanvasImage>> _logos;  // when empty, all below its object
    size_t _currentIndex = 0;
    Engine::TweenHandle _fadeInTweener, _fadeOutTweener;
    bool _hasFinished = false;
};

/// Activates logos one at a time; each calls PlayNextLogo when it has finished.
class LogoSelector : public Engine::Component {
public:
    Engine::SceneEvent<> OnFinished;
    void PlayNextLogo();

    static void Describe(Engine::Type<LogoSelector>& type);

private:
    void OnCreate() override { PlayNextLogo(); }

    std::vector<Engine::Ref<Engine::SceneObject>> _logos;
    size_t _nextLogo = 0;
};

/// Plays a clip with the video player and the audio source of its object; then hides that.
class LogoVideoPlayer : public Engine::Component {
public:
    Engine::SceneEvent<> OnFinished;
    void ForceFinish();

    static void Describe(Engine::Type<LogoVideoPlayer>& type);

private:
    void OnCreate() override;
    void OnEnable() override { StartRoutine(PlayVideo()); }
    Engine::Routine PlayVideo();

    Engine::Asset<Engine::VideoClip> _logoVideo;
    Engine::Ref<Engine::VideoPlayer> _videoPlayer;
    Engine::Ref<Engine::AudioSource> _audioSource;
};

}  // namespace Tavro::Gameplay::Core
