#include "flow/scenes/multi_scene_manager.h"

#include "assets/loading/asset_path.h"
#include "assets/loading/load_manager.h"
#include "engine/core/guard.h"
#include "foundation/clock.h"

namespace Tavro::Framework {

using Engine::Routine;
using Engine::Wait;

namespace {

/// Tells when a change has gone on for too long without progress.
class Watchdog {
public:
    /// After each step of the change. Only one that asks for the next frame and nothing more can be late.
    bool HasTimedOut(float progress, const Wait& wait) {
        const int64_t now = Foundation::Clock::Current().Milliseconds();
        if (progress != _progress) {
            _progress = progress;
            _isStalled = false;
        } else if (!_isStalled) {
            _isStalled = true;
            _stalledSince = now;
        } else if (wait.For == Wait::Kind::NextFrame &&
                   now - _stalledSince > MultiSceneConfig::Instance().MaxWaitingTime) {
            _isStalled = false;
            return true;
        }
        return false;
    }

private:
    float _progress = 0;
    bool _isStalled = false;
    int64_t _stalledSince = 0;
};

/// Keeps a loader alive until it has released what it holds.
Routine ReleaseOf(std::shared_ptr<SceneSequenceMultiLoaderBase> loader) { co_await loader->OnSequenceReleaseHandler(); }

}  // namespace

void MultiSceneConfig::Describe(Engine::Type<MultiSceneConfig>& type) {
    type.Fields(TAVRO_MEMBERS(MultiSceneConfig, WeightOfSequenceOnRelease, WeightOfSequenceOnLoadStart,
                              WeightOfSequenceOnPreloadResource, WeightOfSequenceOnLoadScene, WeightOfSequenceOnLoadEnd,
                              MaxWaitingTime));
}

void MultiSceneManager::ChangeScene(SceneChange change) {
    if (change.OnTimeoutCallback && !*change.OnTimeoutCallback)
        return DebugLogger::LogError("Timeout Callback cannot be null.");
    if (CurrentSceneState == SceneState::BackgroundLoading) {
        BackgroundLoadController.StopBackgroundLoading();
    } else if (CurrentSceneState != SceneState::Ready) {
        return DebugLogger::LogError("Current scene state is not ready to load another scene.");
    }
    _change = ChangeSceneProgress(std::move(change));
    StartRoutine(_change);
}

Routine MultiSceneManager::ChangeSceneProgress(SceneChange change) {
    const uint32_t number = ++_changeNumber;
    Routine stages = RunStages(change);
    Watchdog watchdog;
    ResetSceneSequenceProgress();
    for (;;) {
        const Wait* wait = nullptr;
        if (!Engine::Guard(this, [&] { wait = stages.Step(); })) {
            AbandonChange();
            change.OnFailed.Notify();
            co_return;
        }
        if (!_change || number != _changeNumber) co_return;  // dropped from inside one of its stages
        UpdateProgress();
        if (!wait) break;
        if (change.OnTimeoutCallback && watchdog.HasTimedOut(_progress, *wait)) {
            _isPause = true;
            change.OnTimeoutCallback->Notify();
            while (_isPause)
                co_await Engine::NextFrame();
        }
        co_await Wait(*wait);
    }
    EndChange();
    _progress = 1;
    change.OnFinish.Notify();
}

Routine MultiSceneManager::RunStages(SceneChange change) {
    CurrentSceneState = SceneState::Releasing;
    _sequenceOnRelease.LoadEmptyScene = change.LoadEmptyScene;
    co_await _sequenceOnRelease.ProceedSequence();

    CurrentSceneState = SceneState::OnLoadStart;
    co_await _sequenceOnLoadStart.ProceedSequence();

    CurrentSceneState = SceneState::Preloading;
    co_await RunLoadingStage(_sequenceOnPreloadResource, change.Preloader, change.PreloadGroups);

    CurrentSceneState = SceneState::Loading;
    co_await RunLoadingStage(_sequenceOnLoadScene, change.Loader, change.LoadScenes);

    CurrentSceneState = SceneState::OnLoadEnd;
    co_await _sequenceOnLoadEnd.ProceedSequence();
}

Routine MultiSceneManager::RunLoadingStage(SequenceOnLoading& stage,
                                           std::shared_ptr<SceneSequenceMultiLoaderBase> loader,
                                           std::vector<std::string> names) {
    stage.Loader = loader;
    if (loader) {
        loader->LoadObjects = std::move(names);
        // Before it loads, so that also a loader that is cut short gives back what it has.
        _sequenceOnRelease.AddSceneSequenceHandlers(ReleaseOf(loader));
    }
    co_await stage.ProceedSequence();
    stage.Loader = nullptr;
}

void MultiSceneManager::AbandonChange() {
    if (!_change) return;
    StopRoutine(_change);
    LoadSystem::LoadManager::StopAll();
    EndChange();
}

void MultiSceneManager::EndChange() {
    _change = {};
    _isPause = false;
    _endFrame = Foundation::Clock::Current().FrameCount();
    CurrentSceneState = SceneState::Ready;
}

float MultiSceneManager::ShownProgress() const {
    return _endFrame == Foundation::Clock::Current().FrameCount() ? 1 : _progress;
}

void MultiSceneManager::StopOutOfTimeChangeScene() {
    AbandonChange();
    CurrentSceneState = SceneState::Ready;
}

void MultiSceneManager::ClearAllDelegatesAndHandlers() {
    _sequenceOnLoadStart.Clear();
    _sequenceOnLoadEnd.Clear();
}

void MultiSceneManager::ResetSceneSequenceProgress() {
    _sequenceOnRelease.ResetProgress();
    _sequenceOnLoadStart.ResetProgress();
    _sequenceOnPreloadResource.ResetProgress();
    _sequenceOnLoadScene.ResetProgress();
    _sequenceOnLoadEnd.ResetProgress();
    _progress = 0;
}

void MultiSceneManager::UpdateProgress() {
    const auto& config = MultiSceneConfig::Instance();
    _progress = config.WeightOfSequenceOnRelease * _sequenceOnRelease.Progress() +
                config.WeightOfSequenceOnLoadStart * _sequenceOnLoadStart.Progress() +
                config.WeightOfSequenceOnPreloadResource * _sequenceOnPreloadResource.Progress() +
                config.WeightOfSequenceOnLoadScene * _sequenceOnLoadScene.Progress() +
                config.WeightOfSequenceOnLoadEnd * _sequenceOnLoadEnd.Progress();
}

Routine MultiSceneManager::UnloadSceneAsync(std::string name) {
    auto& scenes = Engine::Game::Current().Scenes;
    if (name.empty()) {
        DebugLogger::LogWarning("Attemp to unload a scene by a null or empty name.");
    } else if (Engine::Scene* scene = scenes.Find(LoadSystem::BareName(name))) {
        const auto unload = scenes.Unload(*scene);
        while (!unload->IsDone())
            co_await Engine::NextFrame();
    } else {
        DebugLogger::LogWarning("Scene [{0}] is not loaded. Skip the unload request.", name);
    }
}

Routine MultiSceneManager::UnloadScenesAsync(std::optional<std::vector<std::string>> names) {
    if (!names) {
        DebugLogger::LogWarning("Attemp to unload null scene list.");
        co_return;
    }
    for (const std::string& name : *names)
        co_await UnloadSceneAsync(name);
}

void MuliSceneManagerExtension::ChangeScene(MultiSceneManager& instance, const LoadType& loadType, SceneChange change) {
    change.Loader = loadType();
    instance.ChangeScene(std::move(change));
}

}  // namespace Tavro::Framework
