#pragma once

#include <string>
#include <vector>

#include "engine/core/scene.h"
#include "engine/core/scene_event.h"

namespace Tavro::Framework {

/// Screens are scenes that are loaded over the open ones: these load, show, hide and unload them.
class LoadSceneAdditiveUtility {
public:
    using Names = std::vector<std::string>;
    using Callback = Foundation::Handler<void()>;

    /// One after the other, on the persistent host; calls back when the last has loaded.
    static void LoadSceneAdditive(const std::string& sceneName, Callback onFinish = {});
    static void LoadSceneAdditive(Names sceneNames, Callback onFinish = {});
    static Engine::Routine ILoadSceneAdditive(Names scenePaths, Callback onFinish = {});

    /// Switches all root objects of a scene.
    static void SetSceneActive(const std::string& sceneName, bool value);
    static void SetSceneActive(const Names& sceneNames, bool value);
    static void SetSceneActive(const Engine::Scene& scene, bool value);
    static void SetSceneActive(const std::vector<Engine::Scene*>& scenes, bool value);
    static void SetRootObject(const std::vector<Engine::Ref<Engine::SceneObject>>& roots, bool value);

    static void UnloadScene(const std::string& sceneName);
    static void UnloadScenes(Names sceneNames);
    static void UnloadScene(Engine::Scene& scene);
    static void UnloadScenes(const std::vector<Engine::Scene*>& scenes);
};

TAVRO_ENUM(LifeActionType, int32_t, None, DoForward, DoBackward)
TAVRO_ENUM(SceneActionType, int32_t, LoadScene, UnloadScene, ActiveScene, DeactivateScene)

struct SceneAdditiveData {
    SceneActionType SceneAction = SceneActionType::LoadScene;
    std::string SceneName;

    static void Describe(Engine::Type<SceneAdditiveData>& type);
};

/// Goes from one screen to the next by a list of actions, and back by their opposites.
class SceneAdditiveHelper : public Engine::Component {
public:
    /// For so many seconds after an action, and until its scenes have loaded, further ones are ignored.
    float CooldownTime = 1;
    LifeActionType OnStartAction = LifeActionType::None;
    LifeActionType OnEnableAction = LifeActionType::None;
    LifeActionType OnDisableAction = LifeActionType::None;
    LifeActionType OnDestroyAction = LifeActionType::None;
    std::vector<SceneAdditiveData> SceneAdditiveDatas;
    Engine::SceneEvent<> OnStartCallback;
    /// When the scenes have loaded, before any is unloaded, shown or hidden.
    Engine::SceneEvent<> OnFinishCallback;

    void DoForward() { DoHelper(true); }
    void DoBackward() { DoHelper(false); }
    void DoLifeAction(LifeActionType action);

    static void Describe(Engine::Type<SceneAdditiveHelper>& type);

private:
    void OnStart() override { DoLifeAction(OnStartAction); }
    void OnEnable() override { DoLifeAction(OnEnableAction); }
    void OnDisable() override { DoLifeAction(OnDisableAction); }
    void OnDestroy() override { DoLifeAction(OnDestroyAction); }
    void DoHelper(bool forward);

    bool _isLoading = false, _isCoolingDown = false;
};

}  // namespace Tavro::Framework
