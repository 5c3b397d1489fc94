/*
 * Starts a load from a component: a subclass supplies the loader, OnStart gives it the list and
 * runs its routine. The agent owns the loader, because the routine works inside it until the load
 * ends.
 */
#pragma once

#include <memory>
#include <vector>

#include "engine/core/type_registry.h"
#include "flow/loaders/loader.h"

namespace Tavro::Framework {

/// Runs a batch loader over its list, once, when it starts.
template <class T>
class BatchLoadAgent : public Engine::Component {
public:
    std::vector<T> LoadObjects;

    float Progress() const { return _batchLoader ? _batchLoader->Progress : 0; }
    T LoadingObject() const { return _batchLoader ? _batchLoader->LoadingObject() : T{}; }

    // A template, so that it fits the Type of a subclass as well.
    template <class Agent>
    static void Describe(Engine::Type<Agent>& type) {
        type.Fields(TAVRO_MEMBERS(BatchLoadAgent, LoadObjects));
    }

protected:
    // With null, nothing is loaded and Progress stays 0.
    virtual std::unique_ptr<BatchLoader<T>> CreateBatchLoader() { return nullptr; }

private:
    void OnStart() override {
        _batchLoader = CreateBatchLoader();
        if (!_batchLoader) return;
        // A copy: later changes to the agent's list don't reach the running load.
        _batchLoader->LoadObjects = LoadObjects;
        StartRoutine(_batchLoader->Load());
    }

    std::unique_ptr<BatchLoader<T>> _batchLoader;
};

}  // namespace Tavro::Framework
