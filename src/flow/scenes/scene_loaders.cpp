#include "flow/scenes/scene_loaders.h"

#include <stdexcept>

#include "assets/loading/asset_path.h"
#include "assets/loading/load_manager.h"
#include "engine/core/game.h"

namespace Tavro::Framework {

Engine::Routine NameBatchLoader::LoadScene(std::string path, bool additive) {
    const auto onProgress = [this](const std::string& name, float progress) { UpdateProgressCallback(name, progress); };
    return LoadSystem::LoadManager::LoadSceneAsync(std::move(path), additive, onProgress);
}

void SceneSequenceMultiLoaderBase::SetProgressWeights(float weightOfPreload, float weightOfLoad,
                                                      float weightOfPostload) {
    const float sum = weightOfPreload + weightOfLoad + weightOfPostload;
    if (weightOfPreload < 0 || weightOfLoad < 0 || weightOfPostload < 0 || sum == 0)
        throw std::invalid_argument("Invalid progress weights");
    _weightOfPreloadProgress = weightOfPreload / sum;
    _weightOfLoadProgress = weightOfLoad / sum;
    _weightOfPostloadProgress = weightOfPostload / sum;
}

Engine::Routine SceneSequenceMultiLoaderBase::OnSequenceReleaseHandler() {
    PreReleaseDelegate();
    co_await OnReleaseHandler();
    PostReleaseDelegate();
}

Engine::Routine SceneSequenceMultiLoaderBase::OnPreLoad() {
    PreloadProgress = 0;
    co_await PreloadHandler();
    PreloadProgress = 1;
}

Engine::Routine SceneSequenceMultiLoaderBase::OnPostLoad() {
    PostloadProgress = 0;
    co_await PostloadHandler();
    PostloadProgress = 1;
}

Engine::Routine MultiSceneLoader::OnEachLoad(std::string path) {
    struct Watch : Foundation::Tracked {
        bool HasFailed = false;
    } watch;
    Engine::Game::Current().Scenes.OnFailed.Add(
        &watch, [&](const std::string& name) { watch.HasFailed |= name == LoadSystem::BareName(path); });
    co_await LoadScene(path, /*additive=*/_loadIndex > 0);
    if (watch.HasFailed) throw std::runtime_error("The scene " + path + " can't be loaded.");
}

}  // namespace Tavro::Framework
