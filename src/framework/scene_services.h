#pragma once

#include <functional>
#include <string>

#include "engine/core/scene_object.h"

namespace Tavro::Framework {

/// What the framework needs of the rooms above it, for the running game. Each fills in its part at start-up.
struct SceneServices {
    static SceneServices& Current();

    /// Starts to load a scene over what is open. At first the engine's own load.
    std::function<void(const std::string& sceneName)> LoadSceneAdditive;
    /// How far the running scene change is, from 0 to 1, for the loading screen.
    std::function<float()> SceneChangeProgress;
    /// Makes the full-screen blocker "Waiting"; null when it can't.
    std::function<Engine::SceneObject*()> SpawnWaitingUI;
    /// Makes what is built into the program loadable. Empty in a build that loads from bundles, whose start-up does so.
    std::function<void()> InitBundleSystem;
    /// Lets requests to the game's services go on that wait for an answer to one before them.
    std::function<void()> ReleaseSendLock;

    /// Raised once for each scene change, when the old scenes' things are cleared away.
    Foundation::Event<> OnCleanup;

    SceneServices();
};

}  // namespace Tavro::Framework
