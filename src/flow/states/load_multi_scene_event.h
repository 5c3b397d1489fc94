#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/animation/state_behaviour.h"
#include "flow/scenes/multi_scene_manager.h"

namespace Tavro::Gameplay::Core {

/// A state of the flow that changes to its scenes when it is entered, by way of the empty scene, and once no other
/// change runs. When its own fails the player is told, and the flow starts over.
class LoadMultiSceneEvent : public Engine::StateBehaviour {
public:
    std::vector<std::string> LoadScenes;
    Foundation::Handler<void()> OnTimeoutCallback;  ///< when set, the change is watched
    Foundation::Handler<void()> OnFinish;

    static bool IsReadyToLoad();
    void OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override { ChangeScene(); }

    static void Describe(Engine::Type<LoadMultiSceneEvent>& type);

protected:
    /// A state with a loader of its own overrides this and passes it to ChangeSceneWith.
    virtual void ChangeScene() { ChangeSceneWith(std::make_shared<Framework::MultiSceneLoader>()); }
    void ChangeSceneWith(std::shared_ptr<Framework::MultiSceneLoader> loader, bool loadEmptyScene = true);

private:
    static Engine::Routine ProcessActionOnReady(Foundation::Handler<void()> action);
};

/// The same with a loader of that class, and the empty scene only when asked for.
template <class TSceneLoader>
class LoadMultiSceneEventOf : public LoadMultiSceneEvent {
public:
    bool LoadEmptyScene = false;

    template <class State>
    static void Describe(Engine::Type<State>& type) {
        type.template Inherit<LoadMultiSceneEvent>();
        type.Fields(TAVRO_MEMBERS(LoadMultiSceneEventOf, LoadEmptyScene));
    }

protected:
    void ChangeScene() override { ChangeSceneWith(std::make_shared<TSceneLoader>(), LoadEmptyScene); }
};

/// Another name for the same.
class LoadMultiSceneOnReadyEvent : public LoadMultiSceneEvent {
public:
    static void Describe(Engine::Type<LoadMultiSceneOnReadyEvent>& type) { type.Inherit<LoadMultiSceneEvent>(); }
};

}  // namespace Tavro::Gameplay::Core
