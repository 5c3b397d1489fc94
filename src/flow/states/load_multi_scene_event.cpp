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
    MultiSceneManager::Instance()->ChangeScene(std::move(change));
}

bool LoadMultiSceneOnReadyEvent::IsReadyToLoad() {
    return MultiSceneManager::Instance()->CurrentSceneState == Framework::SceneState::Ready;
}

void LoadMultiSceneOnReadyEvent::ChangeScene() {
    _waiting = Framework::SingletonHost::StartRoutine(
        ProcessActionOnReady({this, [this] { LoadMultiSceneEvent::ChangeScene(); }}));
}

void LoadMultiSceneOnReadyEvent::OnStateExit(Engine::Animator&, const Engine::AnimatorStateInfo&, int) {
    Engine::Game::Current().Routines.Stop(_waiting);
}

Engine::Routine LoadMultiSceneOnReadyEvent::ProcessActionOnReady(Foundation::Handler<void()> action) {
    co_await Engine::Until(&IsReadyToLoad);
    action.Notify();
}

}  // namespace Tavro::Gameplay::Core
