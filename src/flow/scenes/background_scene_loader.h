#pragma once

#include <vector>

#include "flow/scenes/scene_loaders.h"

namespace Tavro::Framework {

/// Loads scenes over the open ones while the game goes on. A scene change stops it.
class BackgroundSceneLoader : public NameBatchLoader {
public:
    BackgroundSceneLoader();
    ~BackgroundSceneLoader() override { StopCurrentLoad(); }

    /// In place of the load that is running, if any.
    void StartBackgroundLoad();
    /// The scenes that have loaded stay.
    void StopCurrentLoad();

    void RegisterBackgroundLoader();
    void DeregisterBackgroundLoader();

protected:
    Engine::Routine OnEachLoad(std::string path) override { return LoadScene(std::move(path), /*additive=*/true); }

private:
    Engine::Routine _currentLoad;
};

/// The background loads that are running.
class BackgoundLoadController {
public:
    void RegisterBackgroundLoader(BackgroundSceneLoader* loader);
    void DeregisterBackgroundLoader(BackgroundSceneLoader* loader);
    void StopBackgroundLoading();

private:
    std::vector<BackgroundSceneLoader*> _backgroundLoaders;  // each leaves the list before it ends
};

}  // namespace Tavro::Framework
