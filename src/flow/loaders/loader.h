#pragma once

#include <memory>
#include <vector>

#include "engine/core/routine.h"
#include "foundation/event.h"

namespace Tavro::Framework {

/// A loading job in three parts, with a progress from 0 to 1. Whoever runs its routine keeps the loader alive.
class Loader {
public:
    /// How long a time-sliced load may work in one frame.
    static constexpr int MaxElapsedMilliseconds = 30;

    virtual ~Loader() = default;

    /// Runs the parts once. An error in one ends the load, without OnFinish.
    Engine::Routine Load();

    Foundation::Handler<void(Loader&)> OnFinish;
    /// Time-sliced: a part that only asks for the next frame goes on in this one, while the slice lasts.
    bool IsFullLoading = false;
    float Progress = 0;

protected:
    virtual Engine::Routine OnPreLoad() { co_return; }
    virtual Engine::Routine OnLoad() { co_return; }
    virtual Engine::Routine OnPostLoad() { co_return; }

private:
    Engine::Routine RunPart(Engine::Routine part);
};

/// Loads a list of items, one after the other.
template <class T>
class BatchLoader : public Loader {
public:
    std::vector<T> LoadObjects;
    const T& LoadingObject() const { return _loadingObject; }

protected:
    virtual Engine::Routine OnEachLoad(T) { co_return; }

    Engine::Routine OnLoad() override {
        _loadInterval = LoadObjects.empty() ? 1 : 1 / static_cast<float>(LoadObjects.size());
        for (_loadIndex = 0; _loadIndex < LoadObjects.size(); ++_loadIndex) {
            SetItemProgress(0);
            _loadingObject = LoadObjects[_loadIndex];
            co_await OnEachLoad(_loadingObject);
        }
    }
    /// How far the item is that is being loaded.
    void SetItemProgress(float progress) { Progress = (static_cast<float>(_loadIndex) + progress) * _loadInterval; }

    size_t _loadIndex = 0;
    float _loadInterval = 1;

private:
    T _loadingObject{};
};

}  // namespace Tavro::Framework
