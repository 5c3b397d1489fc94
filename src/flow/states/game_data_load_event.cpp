#include "flow/states/game_data_load_event.h"

#include "framework/data_keys.h"
#include "framework/load_ui_scene_helper.h"
#include "ui/loading/ui_loading_screen.h"

namespace Tavro::Gameplay::Core {

using UI::IUILoading;

void LoadingSceneEvent::Describe(Engine::Type<LoadingSceneEvent>& type) {
    type.Inherit<LoadMultiSceneEvent>();
    type.Fields(TAVRO_MEMBERS(LoadingSceneEvent, UseLoadingUI, LoadingScene));
}

void LoadingSceneEvent::OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) {
    if (!UseLoadingUI) {
        ChangeScene();
    } else if (LoadingScene.empty()) {
        Framework::DebugLogger::LogWarning(
            "[LoadingSceneEvent.OnStateEnter] UseLoadingUI is true but LoadingScene is empty, please enter loading "
            "scene name");
    } else {
        OpenLoadingScene();
    }
}

void LoadingSceneEvent::OpenLoadingScene() {
    _exitsAtOpening = _exits;
    const auto onScreen = [this](IUILoading* screen) {
        screen->OnStartFadeOutLoadingUI().Add(OnStartFadeOutLoadingUI);
        Engine::Game::Current().Routines.Start(WaitFadeIn(screen), this);
    };
    LoadUISceneSystem::LoadUISceneHelper::GetUISceneInstance<IUILoading>(LoadingScene, {this, onScreen});
}

Engine::Routine LoadingSceneEvent::WaitFadeIn(Engine::Ref<IUILoading> screen) {
    co_await Engine::Seconds(screen->FadeInTime());
    // When the state was left meanwhile, the screen covers the change of the one that followed.
    if (std::exchange(_exitsAtOpening, -1) == _exits) ChangeScene();
    if (screen) screen->StartScyncProgress();
}

void GameDataLoadEvent::Describe(Engine::Type<GameDataLoadEvent>& type) {
    type.Inherit<LoadingSceneEvent>();
    type.Fields(TAVRO_MEMBERS(GameDataLoadEvent, _gameDataLoaderHelpers));
}

void GameDataLoadEvent::OnStateEnter(Engine::Animator& machine, const Engine::AnimatorStateInfo& state, int layer) {
    for (const auto& step : _gameDataLoaderHelpers)
        step->OnStateEnter(machine, state, layer);
    LoadingSceneEvent::OnStateEnter(machine, state, layer);
}

void GameDataLoadEvent::OnStateUpdate(Engine::Animator& machine, const Engine::AnimatorStateInfo& state, int layer) {
    for (const auto& step : _gameDataLoaderHelpers)
        step->OnStateUpdate(machine, state, layer);
}

void GameDataLoadEvent::OnStateExit(Engine::Animator& machine, const Engine::AnimatorStateInfo& state, int layer) {
    LoadingSceneEvent::OnStateExit(machine, state, layer);
    for (const auto& step : _gameDataLoaderHelpers)
        step->OnStateExit(machine, state, layer);
}

void GameDataLoadEvent::ChangeScene() { ChangeSceneWith(std::make_shared<GameDataLoader>(_gameDataLoaderHelpers)); }

void GameplayEvent::ChangeScene() {
    ChangeLoadScene();
    GameDataLoadEvent::ChangeScene();
}

void GameplayEvent::ChangeLoadScene() {
    using namespace DataDepositorySystem;
    const auto take = [](const auto& key, auto& into) {
        auto value = DataDepositoryCenter::TryGetData(key, /*remove=*/true);
        if (value) into = std::move(*value);
        return value.has_value();
    };
    if (!take(DataKeys::CustomStateLoadScene, LoadScenes)) return;
    take(DataKeys::CustomUseLoadingScene, UseLoadingUI);
    take(DataKeys::CustomLoadingScene, LoadingScene);
}

}  // namespace Tavro::Gameplay::Core
