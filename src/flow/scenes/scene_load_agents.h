#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/physics/collider.h"
#include "flow/loaders/batch_load_agent.h"
#include "flow/scenes/background_scene_loader.h"

namespace Tavro::Framework {

/// Replaces the open scenes by its own when it starts, outlives that, and unloads them when it ends.
class SceneLoadAgent : public BatchLoadAgent<std::string> {
public:
    Engine::Routine UnloadSceneAsync() const;

protected:
    std::unique_ptr<BatchLoader<std::string>> CreateBatchLoader() override;
    void OnDestroy() override;
};

TAVRO_ENUM(TriggerCondition, int32_t, None, LevelStart, TriggerEnter, TriggerExit, CollisionEnter, CollisionExit)

/// Loads scenes in the background on one condition, and unloads them on another.
class BackgroundSceneLoadAgent : public Engine::Component,
                                 public Engine::ITriggerListener,
                                 public Engine::ICollisionListener {
public:
    std::vector<std::string> LoadNames;
    TriggerCondition LoadTrigger = TriggerCondition::None;
    TriggerCondition UnloadTrigger = TriggerCondition::None;
    /// When not empty, only contacts with objects of this tag count.
    std::string CollisionTag;

    float Progress() const { return _backgroundLoader ? _backgroundLoader->Progress : 0; }
    std::string LoadingName() const { return _backgroundLoader ? _backgroundLoader->LoadingObject() : ""; }
    void StopCurrentLoad();
    void SceneLoaderHandle(TriggerCondition condition);

    void OnTriggerEnter(Engine::Collider& other) override { OnContact(other, TriggerCondition::TriggerEnter); }
    void OnTriggerExit(Engine::Collider& other) override { OnContact(other, TriggerCondition::TriggerExit); }
    void OnCollisionEnter(Engine::Collider& other) override { OnContact(other, TriggerCondition::CollisionEnter); }
    void OnCollisionExit(Engine::Collider& other) override { OnContact(other, TriggerCondition::CollisionExit); }

    static void Describe(Engine::Type<BackgroundSceneLoadAgent>& type);

protected:
    virtual std::unique_ptr<BackgroundSceneLoader> CreateBatchLoader();
    virtual void Init() {}
    void OnStart() override;
    void OnDestroy() override;

private:
    void OnContact(const Engine::Collider& other, TriggerCondition condition);

    std::unique_ptr<BackgroundSceneLoader> _backgroundLoader;
};

/// Routines for somebody to wait for.
class MultiSceneWaiter {
public:
    static void AddWaitHandler(Engine::Routine handler);
    /// Until there is one, and then until all have run, in their order.
    static Engine::Routine Wait();
};

}  // namespace Tavro::Framework
