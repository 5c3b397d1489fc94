#pragma once

#include <string>
#include <vector>

#include "engine/animation/animator.h"

namespace Tavro::Gameplay::Halvane {

/// Makes the button of its object end the flow's state.
class GameFlowIsFinishedButtonHelper : public Engine::Component {
public:
    bool UseNextStateType = false;
    int32_t NextStateType = 0;

    static void Describe(Engine::Type<GameFlowIsFinishedButtonHelper>& type);

private:
    void OnStart() override;
    void Click();
};

/// Makes it send the flow to scenes of its own choice.
class LoadSceneButtonHelper : public Engine::Component {
public:
    static constexpr Engine::AnimatorName LoadSceneHelper = "LoadSceneHelper";  ///< the flow's trigger

    std::vector<std::string> SceneNames;
    bool UseLoadingSceneSetting = false;
    std::string LoadingSceneName;

    static void Describe(Engine::Type<LoadSceneButtonHelper>& type);

private:
    void OnStart() override;
    void Click();
};

/// Lets a control start the game over.
class ReloginHelper : public Engine::Component {
public:
    void Invoke();

    static void Describe(Engine::Type<ReloginHelper>& type);
};

/// The developers' keys: Escape shows the command input, F12 goes on to the console. A released game has neither.
class GameController : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> CommandInputObj;

    static void Describe(Engine::Type<GameController>& type);

private:
    void OnUpdate() override;
};

}  // namespace Tavro::Gameplay::Halvane
