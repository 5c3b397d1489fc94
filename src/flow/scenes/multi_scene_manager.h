#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "flow/scenes/background_scene_loader.h"
#include "flow/scenes/scene_loaders.h"
#include "flow/scenes/scene_sequences.h"
#include "framework/config.h"
#include "framework/singleton.h"

namespace Tavro::Framework {

TAVRO_ENUM(SceneState, int32_t, Ready, Releasing, OnLoadStart, Preloading, Loading, OnLoadEnd, BackgroundLoading)

class MultiSceneConfig : public Config<MultiSceneConfig> {
public:
    static constexpr std::string_view Folder = "Framework";

    // The shares of the five stages in the progress of a change.
    float WeightOfSequenceOnRelease = 0.2f;
    float WeightOfSequenceOnLoadStart = 0.2f;
    float WeightOfSequenceOnPreloadResource = 0.2f;
    float WeightOfSequenceOnLoadScene = 0.2f;
    float WeightOfSequenceOnLoadEnd = 0.2f;
    /// How many milliseconds a watched change may go without progress.
    int32_t MaxWaitingTime = 5000;

    static void Describe(Engine::Type<MultiSceneConfig>& type);
};

/// What a scene change is to do. Name what differs from the defaults:
///     manager.ChangeScene({.LoadScenes = {"Lobby", "LobbyMenu"}, .LoadEmptyScene = true});
struct SceneChange {
    std::shared_ptr<SceneSequenceMultiLoaderBase> Preloader = std::make_shared<SceneSequenceMultiLoaderBase>();
    std::shared_ptr<MultiSceneLoader> Loader = std::make_shared<MultiSceneLoader>();
    std::vector<std::string> PreloadGroups;
    std::vector<std::string> LoadScenes;
    /// The old scenes go before anything new is loaded.
    bool LoadEmptyScene = false;
    Foundation::Handler<void()> OnFinish;
    /// Turns on the watchdog: called when the change has stalled, which then waits to be continued or stopped.
    std::optional<Foundation::Handler<void()>> OnTimeoutCallback;
    /// An error has ended the change, and was logged.
    Foundation::Handler<void()> OnFailed;
};

/// Replaces the open scenes by others, in five stages: release, load-start, preload, load, load-end. What the loaders
/// of one change hold is released at the beginning of the next.
class MultiSceneManager : public Singleton<MultiSceneManager> {
public:
    using Callback = Foundation::Handler<void()>;

    /// Refused, with an error in the log, while another change runs.
    void ChangeScene(SceneChange change);
    /// With new loaders of these classes.
    template <class TSceneLoader, class TResourcePreloader = SceneSequenceMultiLoaderBase>
    void ChangeScene(SceneChange change) {
        change.Preloader = std::make_shared<TResourcePreloader>();
        change.Loader = std::make_shared<TSceneLoader>();
        ChangeScene(std::move(change));
    }

    /// Of the running change, or the last one: 0 to 1.
    float Progress() const { return _progress; }
    /// The same for loading screens: 1 throughout the frame in which a change has ended, however it did, also when the
    /// next has begun by then.
    float ShownProgress() const;
    SceneState CurrentSceneState = SceneState::Ready;
    BackgoundLoadController BackgroundLoadController;

    /// Drops the running change, if any, and its loads; it never finishes. What its loaders hold is released by the
    /// next.
    void AbandonChange();
    // The two answers to a time-out.
    void ContinueOutOfTimeChangeScene() { _isPause = false; }
    void StopOutOfTimeChangeScene();

    /// Once in each change, when the old scenes' things are cleared away.
    Foundation::Event<> OnCleanup;
    void Cleanup() const { OnCleanup(); }

    // What stays registered from change to change.
    void AddOnLoadStartDelegates(const Callback& callback) { _sequenceOnLoadStart.OnSequenceStartEvents.Add(callback); }
    void RemoveOnLoadStartDelegates(const Callback& callback) {
        _sequenceOnLoadStart.OnSequenceStartEvents.Remove(callback);
    }
    void AddOnLoadEndDelegates(const Callback& callback) { _sequenceOnLoadEnd.OnSequenceEndEvents.Add(callback); }
    void RemoveOnLoadEndDelegates(const Callback& callback) { _sequenceOnLoadEnd.OnSequenceEndEvents.Remove(callback); }
    void AddOnLoadStartHandlers(const Engine::Routine& handler) {
        _sequenceOnLoadStart.AddSceneSequenceHandlers(handler);
    }
    void RemoveOnLoadStartHandlers(const Engine::Routine& handler) {
        _sequenceOnLoadStart.RemoveSceneSequenceHandlers(handler);
    }
    void AddOnLoadEndHandlers(const Engine::Routine& handler) { _sequenceOnLoadEnd.AddSceneSequenceHandlers(handler); }
    void RemoveOnLoadEndHandlers(const Engine::Routine& handler) {
        _sequenceOnLoadEnd.RemoveSceneSequenceHandlers(handler);
    }
    void ClearAllDelegatesAndHandlers();

    // By name or path. A scene that isn't loaded is skipped with a warning.
    void UnloadScene(std::string name) { StartRoutine(UnloadSceneAsync(std::move(name))); }
    void UnloadScenes(std::optional<std::vector<std::string>> names) {
        StartRoutine(UnloadScenesAsync(std::move(names)));
    }
    static Engine::Routine UnloadSceneAsync(std::string name);
    static Engine::Routine UnloadScenesAsync(std::optional<std::vector<std::string>> names);

private:
    Engine::Routine ChangeSceneProgress(SceneChange change);
    Engine::Routine RunStages(SceneChange change);
    Engine::Routine RunLoadingStage(SequenceOnLoading& stage, std::shared_ptr<SceneSequenceMultiLoaderBase> loader,
                                    std::vector<std::string> names);
    void EndChange();
    void ResetSceneSequenceProgress();
    void UpdateProgress();

    SequenceOnRelease _sequenceOnRelease;
    SequenceOnLoadStart _sequenceOnLoadStart;
    SequenceOnLoading _sequenceOnPreloadResource;
    SequenceOnLoading _sequenceOnLoadScene;
    SequenceOnLoadEnd _sequenceOnLoadEnd;
    Engine::Routine _change;
    uint32_t _changeNumber = 0;
    float _progress = 0;
    int64_t _endFrame = -1;
    bool _isPause = false;
};

/// Changes scenes with a loader whose class is known only at run time, by what makes one.
namespace MuliSceneManagerExtension {
using LoadType = std::function<std::shared_ptr<MultiSceneLoader>()>;
void ChangeScene(MultiSceneManager& instance, const LoadType& loadType, SceneChange change);
}  // namespace MuliSceneManagerExtension

}  // namespace Tavro::Framework
