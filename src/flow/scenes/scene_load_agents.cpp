#include "flow/scenes/scene_load_agents.h"

#include "flow/scenes/multi_scene_manager.h"

namespace Tavro::Framework {

namespace {

struct WaitHandlers {
    std::vector<Engine::Routine> List;
};

}  // namespace

std::unique_ptr<BatchLoader<std::string>> SceneLoadAgent::CreateBatchLoader() {
    Object().KeepAcrossScenes();
    return std::make_unique<SceneLoader>();
}

Engine::Routine SceneLoadAgent::UnloadSceneAsync() const { return MultiSceneManager::UnloadScenesAsync(LoadObjects); }

void SceneLoadAgent::OnDestroy() {
    if (!Engine::Game::Current().IsQuitting()) MultiSceneManager::Instance()->StartRoutine(UnloadSceneAsync());
}

void BackgroundSceneLoadAgent::Describe(Engine::Type<BackgroundSceneLoadAgent>& type) {
    type.Fields(TAVRO_MEMBERS(BackgroundSceneLoadAgent, LoadNames, LoadTrigger, UnloadTrigger, CollisionTag));
    type.Operation("StopCurrentLoad", &BackgroundSceneLoadAgent::StopCurrentLoad);
}

std::unique_ptr<BackgroundSceneLoader> BackgroundSceneLoadAgent::CreateBatchLoader() {
    return std::make_unique<BackgroundSceneLoader>();
}

void BackgroundSceneLoadAgent::OnStart() {
    _backgroundLoader = CreateBatchLoader();
    _backgroundLoader->LoadObjects = LoadNames;
    Init();
    SceneLoaderHandle(TriggerCondition::LevelStart);
}

void BackgroundSceneLoadAgent::OnDestroy() {
    if (!Engine::Game::Current().IsQuitting()) StopCurrentLoad();
}

void BackgroundSceneLoadAgent::StopCurrentLoad() {
    if (_backgroundLoader) _backgroundLoader->StopCurrentLoad();
}

void BackgroundSceneLoadAgent::OnContact(const Engine::Collider& other, TriggerCondition condition) {
    if (CollisionTag.empty() || other.Object().Tag() == CollisionTag) SceneLoaderHandle(condition);
}

void BackgroundSceneLoadAgent::SceneLoaderHandle(TriggerCondition condition) {
    if (!_backgroundLoader) return;
    if (condition == LoadTrigger) {
        _backgroundLoader->StartBackgroundLoad();
    } else if (condition == UnloadTrigger) {
        StopCurrentLoad();
        MultiSceneManager::Instance()->UnloadScenes(LoadNames);
    }
}

void MultiSceneWaiter::AddWaitHandler(Engine::Routine handler) {
    Engine::Game::Current().System<WaitHandlers>().List.push_back(std::move(handler));
}

Engine::Routine MultiSceneWaiter::Wait() {
    auto& handlers = Engine::Game::Current().System<WaitHandlers>().List;
    while (handlers.empty())
        co_await Engine::NextFrame();
    for (size_t index = 0; index < handlers.size(); ++index)
        co_await Engine::Routine(handlers[index]);
    handlers.clear();
}

}  // namespace Tavro::Framework
