/*
 * Runs scene loads in the background on MultiSceneManager and keeps its scene state in step with
 * them. A loader registers itself, starts its routine on the manager, and deregisters when it
 * finishes or is stopped. The controller's list of loaders decides when the state changes between
 * Ready and BackgroundLoading.
 */
#include "flow/scenes/background_scene_loader.h"

#include "assets/loading/load_manager.h"
#include "flow/scenes/multi_scene_manager.h"

namespace Tavro::Framework {

BackgroundSceneLoader::BackgroundSceneLoader() {
    OnFinish = [this](Loader&) { DeregisterBackgroundLoader(); };
}

void BackgroundSceneLoader::StartBackgroundLoad() {
    StopCurrentLoad();
    // Must come before the start, as registering also creates the routine in _currentLoad.
    RegisterBackgroundLoader();
    if (auto* manager = MultiSceneManager::Instance()) manager->StartRoutine(_currentLoad);
}

void BackgroundSceneLoader::StopCurrentLoad() {
    auto* manager = MultiSceneManager::InstanceOrNull();
    if (!_currentLoad || !manager) return;
    manager->StopRoutine(_currentLoad);
    DeregisterBackgroundLoader();
}

void BackgroundSceneLoader::RegisterBackgroundLoader() {
    if (auto* manager = MultiSceneManager::Instance()) manager->BackgroundLoadController.RegisterBackgroundLoader(this);
    _currentLoad = Load();
}

void BackgroundSceneLoader::DeregisterBackgroundLoader() {
    if (auto* manager = MultiSceneManager::InstanceOrNull())
        manager->BackgroundLoadController.DeregisterBackgroundLoader(this);
    _currentLoad = {};
}

void BackgoundLoadController::RegisterBackgroundLoader(BackgroundSceneLoader* loader) {
    _backgroundLoaders.push_back(loader);
    SceneState& state = MultiSceneManager::Instance()->CurrentSceneState;
    // Only Ready is replaced; any other state is left as it is.
    if (state == SceneState::Ready) state = SceneState::BackgroundLoading;
}

void BackgoundLoadController::DeregisterBackgroundLoader(BackgroundSceneLoader* loader) {
    std::erase(_backgroundLoaders, loader);
    SceneState& state = MultiSceneManager::Instance()->CurrentSceneState;
    // With two loaders, the first to leave changes nothing; the second empties the list and brings
    // back Ready.
    if (_backgroundLoaders.empty() && state == SceneState::BackgroundLoading) state = SceneState::Ready;
}

void BackgoundLoadController::StopBackgroundLoading() {
    // Goes through a copy, since each stopped loader erases itself from the list.
    for (BackgroundSceneLoader* loader : std::vector(_backgroundLoaders))
        loader->StopCurrentLoad();
    LoadSystem::LoadManager::StopAll();
}

}  // namespace Tavro::Framework
