#include "ui/loading/ui_loading_screen.h"

#include "engine/animation/tween.h"
#include "engine/canvas/canvas_group.h"
#include "engine/core/game.h"
#include "engine/core/guard.h"
#include "ui/loading/ui_progress_bar.h"

namespace Tavro::Gameplay::Core::UI {

void UILoadingScreen::OnCreate() {
    UIScene::OnCreate();
    Engine::Scene& own = *Scene();
    Object().KeepAcrossScenes();
    if (&own != Scene()) Engine::Game::Current().Scenes.Unload(own);
    if (_progressBar && !_sync) _progressBar->SetValue(0);
    if (_fadeInTime > 0) FadeIn();
}

void UILoadingScreen::FadeIn() {
    if (!_canvasGroup) return;
    _canvasGroup->SetAlpha(0);
    Engine::TweenTo(*_canvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 1, {_fadeInTime});
}

void UILoadingScreen::StartScyncProgress() {
    if (_sync && !_sync.IsDone()) {
        // A further wait begins while the last one is ending: the screen covers that too.
        StopRoutine(_sync);
        if (_progressBar && _progressBar->Value() >= 1) _progressBar->Reset();
        if (_canvasGroup) {
            Engine::KillTweens(*_canvasGroup);
            _canvasGroup->SetAlpha(1);
        }
    }
    _sync = StartRoutine(SyncProgress());
}

Routine UILoadingScreen::SyncProgress() {
    while ((_progressBar ? _progressBar->Value() : Progress()) < 1) {
        if (_progressBar) _progressBar->SetValue(Progress());
        co_await Engine::EndOfFrame();
    }
    co_await Engine::Seconds(_delayFadeOutTime);
    co_await FadeOut();
}

Routine UILoadingScreen::FadeOut() {
    if (_destroyAtLast) RemoveListener();  // who asks from now on gets a new one
    if (!_onStartFadeOut.IsEmpty()) {
        Engine::RaiseGuarded(_onStartFadeOut);
        OnFadeOutAnnounced();
    }
    if (_fadeOutTime > 0 && _canvasGroup) {
        Engine::KillTweens(*_canvasGroup);
        const auto fade =
            Engine::TweenTo(*_canvasGroup, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0, {_fadeOutTime});
        co_await fade;
        _canvasGroup->SetTakesHits(false);  // one that stays must not lie unseen over the game
    }
    if (_destroyAtLast) Object().Destroy();
}

void UILoadingScreen::UnloadSceneAsync() {
    RemoveListener();
    Object().Destroy();
}

void UILoadingScreen::Describe(Type<UILoadingScreen>& type) {
    type.Inherit<UIScene>();
    type.Fields(TAVRO_MEMBERS(UILoadingScreen, _fadeInTime, _delayFadeOutTime, _fadeOutTime, _destroyAtLast,
                              _canvasGroup, _progressBar));
    type.Operation("StartScyncProgress", &UILoadingScreen::StartScyncProgress);
}

}  // namespace Tavro::Gameplay::Core::UI
