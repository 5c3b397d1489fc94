#pragma once

#include "screens/tutorial/tutorial_def.h"

namespace Tavro::Gameplay::Halvane {

class HVDeployCmdQueue;

/// Holds the tutorial's steps, and builds its scripted battles.
class UITutorialEnter : public Engine::Component {
public:
    using Step = UITutorialDef::ProgressEnterEvent;
    using Steps = UITutorialDef::Steps;

    const Steps& DeployEventList() const { return _deployEventList; }

    /// 0 for no steps.
    static int32_t GetMaxProgress(const Steps& steps);
    /// The last step of that number, or a battle in which nothing is scripted.
    static Step GetProgressEvent(int32_t step, const Steps& steps);
    // Hand the battle to its agent. False, with an error in the log, when the player has no deck to play with.
    static bool EnterTutorial(int32_t completedSteps, const Steps& steps);
    static bool InitBattle(const Step& step);
    static HVDeployCmdQueue GetDeployQueue(const std::vector<UITutorialDef::DeployEvent>& deploys);

    // For developers: each puts the player to the step that the scene names, and goes on when the server has answered.
    void ToTutorial();
    void EndToTutorial();
    void SendProgress(Foundation::Handler<void()> onFinish);

    static void Describe(Engine::Type<UITutorialEnter>& type);

private:
    void OnStart() override;

    int32_t _testToProgress = 0, _testToSubProgress = 0;
    Steps _deployEventList;
    Foundation::Handler<void()> _onRespProgress;
};

/// Leaves the steps in the data store for the gate, and word that the player comes from signing in.
class UITutorialStart : public Engine::Component {
public:
    static void Describe(Engine::Type<UITutorialStart>& type);

private:
    void OnStart() override;

    Engine::Ref<UITutorialEnter> _tutorialEnter;  // else that of its object
};

/// A button that lets whoever passed the gate last skip the tutorial from now on.
class UIFinishTutorialHelper : public Engine::Component {
public:
    void OnClickFinish();
    /// Forgets who played last and who skips.
    void Delete();

    static void Describe(Engine::Type<UIFinishTutorialHelper>& type);

private:
    void OnStart() override;

    std::string _playerID, _skipID;
};

}  // namespace Tavro::Gameplay::Halvane
