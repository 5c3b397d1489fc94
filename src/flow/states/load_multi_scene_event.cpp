/*
 * Turns a flow state into a scene change. ChangeSceneWith packs the scenes, the loader and the
 * callbacks into one SceneChange and gives it to the scene manager, at once if that is ready, or
 * else from a routine that waits for it. When the change fails, the player gets a notice whose
 * callback sets the flow's relogin trigger.
 */
#include "flow/states/load_multi_scene_event.h"

#include "flow/machine/game_flow.h"
#include "framework/script_localization.h"
#include "ui/dialog/ask.h"

namespace Tavro::Gameplay::Core {

using Framework::MultiSceneManager;

namespace {

void StartOver() { GameFlow::Controller()->SetTrigger(GameFlow::Relogin); }

void TellOfFailedChange() {
    using Framework::ScriptLocalization::Get;
    UI::ShowNotice(Get("Error/Loading/DataErrorTitle"), Get("Error/Loading/DataError"), &StartOver);
}

}  // namespace

void LoadMultiSceneEvent::Describe(Engine::Type<LoadMultiSceneEvent>& type) {
    type.Fields(TAVRO_MEMBERS(LoadMultiSceneEvent, LoadScenes));
}

void LoadMultiSceneEvent::ChangeSceneWith(std::shared_ptr<Framework::MultiSceneLoader> loader, bool loadEmptyScene) {
    Framework::SceneChange change{.Loader = std::move(loader),
                                  .LoadScenes = LoadScenes,
                                  .LoadEmptyScene = loadEmptyScene,
                                  .OnFinish = OnFinish,
                                  .OnFailed = &TellOfFailedChange};
    if (OnTimeoutCallback) change.OnTimeoutCallback = OnTimeoutCallback;
    // Holds its own copy of the change, so a delayed start uses the scenes and callbacks as they
    // were at the time of asking.
    const auto start = [change] { MultiSceneManager::Instance()->ChangeScene(change); };
    if (IsReadyToLoad()) return start();
    Framework::SingletonHost::StartRoutine(ProcessActionOnReady({this, start}));
}

bool LoadMultiSceneEvent::IsReadyToLoad() {
    using enum Framework::SceneState;
    const auto state = MultiSceneManager::Instance()->CurrentSceneState;
    return state == Ready || state == BackgroundLoading;  // the latter gives way
}

Engine::Routine LoadMultiSceneEvent::ProcessActionOnReady(Foundation::Handler<void()> action) {
    const int32_t state = GameFlow::Controller()->CurrentState().FullPathHash;
    co_await Engine::Until(&IsReadyToLoad);
    // The flow may have moved on during the wait. The change is then dropped, without any
    // callback, so that it can't open the scenes of a state that was left.
    if (GameFlow::Controller()->CurrentState().FullPathHash == state) action.Notify();
}

}  // namespace Tavro::Gameplay::Core
