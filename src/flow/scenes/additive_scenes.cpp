/*
 * Loads, shows, hides and unloads scenes on top of the open ones, and lets a component do so from
 * a list. The utility's name-based calls look the scene up or pass on to the scene manager, while
 * those that take a scene act on it directly. SceneAdditiveHelper sorts its list into four groups
 * by direction, loads the new scenes first, and applies the other three groups in the load's
 * callback.
 */
#include "flow/scenes/additive_scenes.h"

#include "assets/loading/load_manager.h"
#include "flow/scenes/multi_scene_manager.h"
#include "framework/delay_do_helper.h"

namespace Tavro::Framework {

void LoadSceneAdditiveUtility::LoadSceneAdditive(const std::string& sceneName, Callback onFinish) {
    LoadSceneAdditive(Names{sceneName}, std::move(onFinish));
}

void LoadSceneAdditiveUtility::LoadSceneAdditive(Names sceneNames, Callback onFinish) {
    SingletonHost::StartRoutine(ILoadSceneAdditive(std::move(sceneNames), std::move(onFinish)));
}

Engine::Routine LoadSceneAdditiveUtility::ILoadSceneAdditive(Names scenePaths, Callback onFinish) {
    // The names are taken by value, so they live in the routine and the reference stays valid
    // across each await.
    for (const std::string& path : scenePaths)
        co_await LoadSystem::LoadManager::LoadSceneAsync(path, /*additive=*/true);
    // An empty list gets here without loading anything, and the callback still runs. DoHelper
    // depends on this when it only shows, hides or unloads.
    onFinish.Notify();
}

void LoadSceneAdditiveUtility::SetSceneActive(const std::string& sceneName, bool value) {
    // A scene that isn't loaded is left out with a warning; in a list of names the others are
    // still switched.
    if (const Engine::Scene* scene = Engine::Game::Current().Scenes.Find(sceneName))
        return SetSceneActive(*scene, value);
    DebugLogger::LogWarning("[LoadSceneAdditiveUtility.SetSceneActive]Scene is not Loaded. sceneName: {0}, value: {1}",
                            sceneName, value);
}

void LoadSceneAdditiveUtility::SetSceneActive(const Names& sceneNames, bool value) {
    for (const std::string& name : sceneNames)
        SetSceneActive(name, value);
}

void LoadSceneAdditiveUtility::SetSceneActive(const Engine::Scene& scene, bool value) {
    DebugLogger::Log("SetActive: {0} To {1}", scene.Name(), value);
    std::vector<Engine::Ref<Engine::SceneObject>> roots;  // their hooks may add and end others
    for (const auto& root : scene.Roots())
        roots.emplace_back(root.get());
    SetRootObject(roots, value);
}

void LoadSceneAdditiveUtility::SetSceneActive(const std::vector<Engine::Scene*>& scenes, bool value) {
    for (const Engine::Scene* scene : scenes)
        SetSceneActive(*scene, value);
}

void LoadSceneAdditiveUtility::SetRootObject(const std::vector<Engine::Ref<Engine::SceneObject>>& roots, bool value) {
    for (const auto& root : roots) {
        // A reference is empty if its object was ended by the hook of an earlier one.
        if (root) root->SetActive(value);
    }
}

void LoadSceneAdditiveUtility::UnloadScene(const std::string& sceneName) { UnloadScenes(Names{sceneName}); }

void LoadSceneAdditiveUtility::UnloadScenes(Names sceneNames) {
    if (auto* manager = MultiSceneManager::Instance()) manager->UnloadScenes(std::move(sceneNames));
}

// Goes straight to the engine's scenes, not through MultiSceneManager as the calls by name do.
void LoadSceneAdditiveUtility::UnloadScene(Engine::Scene& scene) { Engine::Game::Current().Scenes.Unload(scene); }

void LoadSceneAdditiveUtility::UnloadScenes(const std::vector<Engine::Scene*>& scenes) {
    for (Engine::Scene* scene : scenes)
        UnloadScene(*scene);
}

void SceneAdditiveData::Describe(Engine::Type<SceneAdditiveData>& type) {
    type.Fields(TAVRO_MEMBERS(SceneAdditiveData, SceneAction, SceneName));
}

void SceneAdditiveHelper::Describe(Engine::Type<SceneAdditiveHelper>& type) {
    type.Fields(TAVRO_MEMBERS(SceneAdditiveHelper, CooldownTime, OnStartAction, OnEnableAction, OnDisableAction,
                              OnDestroyAction, SceneAdditiveDatas, OnStartCallback, OnFinishCallback));
    type.Operation("DoForward", &SceneAdditiveHelper::DoForward);
    type.Operation("DoBackward", &SceneAdditiveHelper::DoBackward);
}

void SceneAdditiveHelper::DoLifeAction(LifeActionType action) {
    // Disable and destroy hooks can also run while the game shuts down, when no new scenes should
    // be loaded.
    if (action == LifeActionType::None || Engine::Game::Current().IsQuitting()) return;
    DoHelper(action == LifeActionType::DoForward);
}

void SceneAdditiveHelper::DoHelper(bool forward) {
    using Utility = LoadSceneAdditiveUtility;
    // Both conditions must have passed, so the longer one counts: with a cooldown of 1 second, a
    // load of 3 seconds blocks for 3, and one of 0.2 for 1. A call in between is dropped, not
    // queued.
    if (_isLoading || _isCoolingDown) return;
    _isLoading = _isCoolingDown = true;
    DelayDoHelper::DelayDoAction({this, [this] { _isCoolingDown = false; }}, CooldownTime);

    Utility::Names load, unload, show, hide;
    // Backward swaps each pair. With LoadScene A and UnloadScene B, forward loads A and unloads B,
    // while backward loads B and unloads A. The order within each group stays that of the list.
    for (const auto& [action, name] : SceneAdditiveDatas) {
        switch (action) {
            case SceneActionType::LoadScene: (forward ? load : unload).push_back(name); break;
            case SceneActionType::UnloadScene: (forward ? unload : load).push_back(name); break;
            case SceneActionType::ActiveScene: (forward ? show : hide).push_back(name); break;
            case SceneActionType::DeactivateScene: (forward ? hide : show).push_back(name); break;
        }
    }
    // Called after the groups are built, so a listener that changes the list affects only later
    // runs.
    OnStartCallback();
    // The actions are carried out also when the helper's own scene has gone meanwhile.
    Utility::LoadSceneAdditive(std::move(load), [self = Engine::Ref<SceneAdditiveHelper>(this), unload, show, hide] {
        // The reference turns empty when the component is gone. The groups are copied into the
        // callback and don't depend on it.
        if (self) {
            self->_isLoading = false;
            self->OnFinishCallback();
        }
        // Unloading waits for the load, so the old screen stays until the new one is there. Hiding
        // comes last: a scene that is in both groups ends up hidden.
        Utility::UnloadScenes(unload);
        Utility::SetSceneActive(show, true);
        Utility::SetSceneActive(hide, false);
    });
}

}  // namespace Tavro::Framework
