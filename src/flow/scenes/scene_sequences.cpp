#include "flow/scenes/scene_sequences.h"

#include <algorithm>

#include "engine/core/game.h"
#include "flow/scenes/multi_scene_manager.h"
#include "flow/scenes/scene_loaders.h"

namespace Tavro::Framework {

using Engine::Routine;

Routine SceneSequenceFrame::ProceedSequence() {
    _progress = 0;
    co_await MainSceneSequence();
    _progress = 1;
}

void SceneSequenceBasic::AddSceneSequenceHandlers(const Routine& handler) {
    if (std::ranges::find(_sceneSequenceHandlers, handler) == _sceneSequenceHandlers.end())
        _sceneSequenceHandlers.push_back(handler);
}

Routine SceneSequenceBasic::MainSceneSequence() {
    const auto count = static_cast<float>(_sceneSequenceHandlers.size());
    for (size_t index = 0; index < _sceneSequenceHandlers.size(); ++index) {  // a handler may add another
        _progress = static_cast<float>(index) / count;
        co_await Routine(_sceneSequenceHandlers[index]);
    }
}

Routine SequenceOnRelease::MainSceneSequence() {
    co_await SceneSequenceBasic::MainSceneSequence();
    Clear();
    co_await ClearSceneAssets();
}

// Assets need no sweep: each goes with its last handle.
Routine SequenceOnRelease::ClearSceneAssets() {
    if (LoadEmptyScene) {
        const auto load = Engine::Game::Current().Scenes.Load(MultiSceneLoader::EmptyScene);
        // One frame, unless a screen that was asked for earlier is still being read.
        while (!load->IsDone())
            co_await Engine::NextFrame();
    }
    MultiSceneManager::Instance()->Cleanup();
}

void SequenceOnLoadStart::Clear() {
    SceneSequenceBasic::Clear();
    OnSequenceStartEvents.Clear();
}

Routine SequenceOnLoadStart::MainSceneSequence() {
    OnSequenceStartEvents();
    co_await SceneSequenceBasic::MainSceneSequence();
}

void SequenceOnLoadEnd::Clear() {
    SceneSequenceBasic::Clear();
    OnSequenceEndEvents.Clear();
}

Routine SequenceOnLoadEnd::MainSceneSequence() {
    co_await SceneSequenceBasic::MainSceneSequence();
    OnSequenceEndEvents();
}

Routine SequenceOnLoading::MainSceneSequence() {
    const auto loader = Loader;
    if (!loader) co_return;
    Routine load = loader->Load();
    for (;;) {
        const Engine::Wait* wait = load.Step();
        _progress = loader->WeightOfPreloadProgress() * loader->PreloadProgress +
                    loader->WeightOfLoadProgress() * loader->Progress +
                    loader->WeightOfPostloadProgress() * loader->PostloadProgress;
        if (!wait) co_return;
        co_await Engine::Wait(*wait);
    }
}

}  // namespace Tavro::Framework
