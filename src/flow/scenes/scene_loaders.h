#pragma once

#include <string>

#include "flow/loaders/loader.h"

namespace Tavro::Framework {

/// A batch over the names of scenes, or of groups of assets.
class NameBatchLoader : public BatchLoader<std::string> {
protected:
    /// Loads the scene that is being walked, and lets the progress follow it.
    Engine::Routine LoadScene(std::string path, bool additive);
    void UpdateProgressCallback(const std::string&, float progress) { SetItemProgress(progress); }
};

/// Loads a list of scenes: the first in place of all that are open, the others over it.
class SceneLoader : public NameBatchLoader {
protected:
    Engine::Routine OnEachLoad(std::string path) override { return LoadScene(std::move(path), _loadIndex > 0); }
};

/// The loader of one stage of a scene change: time-sliced, with hooks before and after its list, and hooks that give
/// back what it loaded when the next change begins.
class SceneSequenceMultiLoaderBase : public NameBatchLoader {
public:
    SceneSequenceMultiLoaderBase() { IsFullLoading = true; }

    /// The shares of the three parts in the stage's progress. Throws std::invalid_argument for a negative one, or
    /// when all are 0.
    void SetProgressWeights(float weightOfPreload, float weightOfLoad, float weightOfPostload);
    float WeightOfPreloadProgress() const { return _weightOfPreloadProgress; }
    float WeightOfLoadProgress() const { return _weightOfLoadProgress; }
    float WeightOfPostloadProgress() const { return _weightOfPostloadProgress; }

    float PreloadProgress = 0;
    float PostloadProgress = 0;
    void ResetProgress() { PreloadProgress = Progress = PostloadProgress = 0; }

    /// The three release hooks, in their order.
    Engine::Routine OnSequenceReleaseHandler();

protected:
    virtual void PreReleaseDelegate() {}
    virtual Engine::Routine OnReleaseHandler() { co_return; }
    virtual void PostReleaseDelegate() {}
    virtual Engine::Routine PreloadHandler() { co_return; }
    virtual Engine::Routine PostloadHandler() { co_return; }

    Engine::Routine OnPreLoad() override;
    Engine::Routine OnPostLoad() override;

private:
    float _weightOfPreloadProgress = 0;
    float _weightOfLoadProgress = 1;
    float _weightOfPostloadProgress = 0;
};

/// Loads the scenes of a change: the first in place of all that are open, the others over it.
class MultiSceneLoader : public SceneSequenceMultiLoaderBase {
public:
    /// The scene with nothing in it.
    static constexpr char EmptyScene[] = "Empty";

protected:
    /// A scene that is missing or broken is an error of the change: nothing would be there to go on with.
    Engine::Routine OnEachLoad(std::string path) override;
};

}  // namespace Tavro::Framework
