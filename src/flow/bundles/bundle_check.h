#pragma once

#include <string>
#include <vector>

#include "flow/loaders/batch_load_agent.h"
#include "flow/states/game_data_loader_helper.h"
#include "flow/states/load_multi_scene_event.h"

// Loading bundles without a word to the player.

namespace Tavro::Gameplay::Core {

/// Refreshes the bundle system until it is active, then loads each of its bundles until it has come, with a pause
/// between the attempts. Nothing to do in a build without bundles.
class BundleCheckHelper : public GameDataLoaderHelper {
public:
    std::vector<std::string> DownloadList;
    Engine::Routine PreloadHandler() override;

    static void Describe(Engine::Type<BundleCheckHelper>& type);
};

/// The same as a state: after its scene change it fetches the bundle "scene_0", and ends.
class BundleCheckEvent : public LoadMultiSceneEvent {
public:
    void OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override;
    void OnStateExit(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override { _isCurrent = false; }

    static void Describe(Engine::Type<BundleCheckEvent>& type) { type.Inherit<LoadMultiSceneEvent>(); }

private:
    void StartCheckBundle();
    Engine::Routine CheckBundle();
    void GoToNextState() const;

    bool _isCurrent = false;
};

/// Downloads bundles with their dependencies, one after the other; one that fails isn't noticed.
class Downloader : public Framework::BatchLoader<std::string> {
protected:
    Engine::Routine OnEachLoad(std::string name) override;
};

class DownloadAgent : public Framework::BatchLoadAgent<std::string> {
protected:
    std::unique_ptr<Framework::BatchLoader<std::string>> CreateBatchLoader() override {
        return std::make_unique<Downloader>();
    }
};

}  // namespace Tavro::Gameplay::Core
