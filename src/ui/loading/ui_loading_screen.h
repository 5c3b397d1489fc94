#pragma once

#include "framework/ui_scene.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Core::UI {

class UIProgressBar;

/// A screen that covers a wait, as the flow drives it. Times are in seconds.
class IUILoading {
public:
    virtual ~IUILoading() = default;

    virtual float FadeInTime() const = 0;
    virtual void SetFadeInTime(float seconds) = 0;
    virtual float DelayFadeOutTime() const = 0;
    virtual void SetDelayFadeOutTime(float seconds) = 0;
    virtual float FadeOutTime() const = 0;
    virtual void SetFadeOutTime(float seconds) = 0;
    virtual Event<>& OnStartFadeOutLoadingUI() = 0;
    /// From now on it follows the progress, and fades out when that is complete.
    virtual void StartScyncProgress() = 0;
};

/// What the loading screen and the download screen have in common: it leaves its scene, so that no scene change takes
/// it along, fades in, follows a progress to its end, and fades out.
class UILoadingScreen : public LoadUISceneSystem::UIScene, public IUILoading {
public:
    float FadeInTime() const override { return _fadeInTime; }
    void SetFadeInTime(float seconds) override { _fadeInTime = seconds; }
    float DelayFadeOutTime() const override { return _delayFadeOutTime; }
    void SetDelayFadeOutTime(float seconds) override { _delayFadeOutTime = seconds; }
    float FadeOutTime() const override { return _fadeOutTime; }
    void SetFadeOutTime(float seconds) override { _fadeOutTime = seconds; }
    Event<>& OnStartFadeOutLoadingUI() override { return _onStartFadeOut; }
    void StartScyncProgress() override;
    /// It has no scene of its own any more: it goes itself, also where the wait will never end.
    void UnloadSceneAsync() override;

    static void Describe(Type<UILoadingScreen>& type);

protected:
    void OnCreate() override;

    UIProgressBar* ProgressBar() const { return _progressBar.Get(); }

    /// From 0 to 1.
    virtual float Progress() const = 0;
    /// After the handlers of OnStartFadeOutLoadingUI, when there are any.
    virtual void OnFadeOutAnnounced() {}

    virtual void FadeIn();
    virtual Routine SyncProgress();
    virtual Routine FadeOut();

private:
    float _fadeInTime = 0, _delayFadeOutTime = 0, _fadeOutTime = 0;
    bool _destroyAtLast = false;
    Ref<CanvasGroup> _canvasGroup;
    Ref<UIProgressBar> _progressBar;
    Event<> _onStartFadeOut;
    Routine _sync;
};

}  // namespace Tavro::Gameplay::Core::UI
