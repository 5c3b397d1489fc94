#pragma once

#include <string>

#include "flow/states/game_data_loader_helper.h"
#include "flow/states/load_multi_scene_event.h"

namespace Tavro::Gameplay::Core {

namespace UI {
class IUILoading;
}

/// A state that changes scenes behind a loading screen, if it is told to use one.
class LoadingSceneEvent : public LoadMultiSceneEvent {
public:
    bool UseLoadingUI = false;
    std::string LoadingScene;
    Foundation::Handler<void()> OnStartFadeOutLoadingUI;

    // A state that overrides these calls them.
    void OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override;
    void OnStateExit(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override { ++_exits; }

    static void Describe(Engine::Type<LoadingSceneEvent>& type);

protected:
    virtual void OpenLoadingScene();
    /// Changes scenes once the screen covers the old ones.
    virtual Engine::Routine WaitFadeIn(Engine::Ref<UI::IUILoading> screen);

private:
    int _exits = 0;
    int _exitsAtOpening = -1;  // equal to _exits while the state still waits for its screen
};

/// A state that runs its loader steps while it changes scenes. The steps hear the state's enter, update and exit calls.
class GameDataLoadEvent : public LoadingSceneEvent {
public:
    using GameDataLoader = Core::GameDataLoader;

    void OnStateEnter(Engine::Animator& machine, const Engine::AnimatorStateInfo& state, int layer) override;
    void OnStateUpdate(Engine::Animator& machine, const Engine::AnimatorStateInfo& state, int layer) override;
    void OnStateExit(Engine::Animator& machine, const Engine::AnimatorStateInfo& state, int layer) override;

    static void Describe(Engine::Type<GameDataLoadEvent>& type);

protected:
    void ChangeScene() override;

    GameDataLoaderHelpers _gameDataLoaderHelpers;
};

/// The same with scenes that whoever leads the flow here may choose, through the data store.
class GameplayEvent : public GameDataLoadEvent {
public:
    static void Describe(Engine::Type<GameplayEvent>& type) { type.Inherit<GameDataLoadEvent>(); }

protected:
    void ChangeScene() override;
    void ChangeLoadScene();
};

}  // namespace Tavro::Gameplay::Core
