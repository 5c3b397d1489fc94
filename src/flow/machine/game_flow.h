#pragma once

#include "engine/animation/animator.h"
#include "framework/animator_behaviour.h"

// The game's flow is one animation machine, content/Flow/GameFlow.json: start-up and the game's modes are its states.
// Code moves it on only by its parameters, through the two holders that stand on its object:
//     GameFlow::Controller()->SetTrigger(GameFlow::IsFinished);

namespace Tavro::Gameplay::Core {

/// Publishes the flow's machine and the parameters that every step of the start-up uses.
class GameFlow : public AnimatorBehaviour {
public:
    static constexpr Engine::AnimatorName IsFinished = "IsFinished";  ///< trigger: the state's work is done
    static constexpr Engine::AnimatorName Relogin = "Relogin";        ///< trigger: start over, from any state
    /// The player goes on, after a lost link or to another account: the title screen asks for no tap.
    static constexpr Engine::AnimatorName Resumes = "Resumes";
    static constexpr Engine::AnimatorName SkipLogin = "SkipLogin";
    static constexpr Engine::AnimatorName SkipWebConfig = "SkipWebConfig";
    static constexpr Engine::AnimatorName SkipBundlePreload = "SkipBundlePreload";
    static constexpr Engine::AnimatorName NextStateType = "NextStateType";  ///< integer: one of several ways on

    /// Null until the holder has started.
    static Engine::Animator* Controller();

    /// Makes its machine the one that code moves on, as it does when it starts: after another flow has stood in for it.
    void TakeOver();

    static void Describe(Engine::Type<GameFlow>&) {}

private:
    void OnStart() override { TakeOver(); }
};

}  // namespace Tavro::Gameplay::Core

namespace Tavro::Gameplay::Halvane {

/// Publishes the same machine and the parameters of this game's modes. A switch stays set until whoever set it clears
/// it, or the flow starts over.
class GameFlow : public Core::AnimatorBehaviour {
public:
    static constexpr Engine::AnimatorName IsAR = "IsAR";
    static constexpr Engine::AnimatorName GameplayType = "GameplayType";  ///< integer: the battle's GameplayMode
    static constexpr Engine::AnimatorName EnterGameplay = "EnterGameplay";
    static constexpr Engine::AnimatorName BroadcastType = "BroadcastType";  ///< integer
    static constexpr Engine::AnimatorName EnterBroadcast = "EnterBroadcast";
    static constexpr Engine::AnimatorName EnterTVRoom = "EnterTVRoom";
    static constexpr Engine::AnimatorName EnterMatchRoom = "EnterMatchRoom";
    static constexpr Engine::AnimatorName EnterBroadcastRoom = "EnterBroadcastRoom";
    static constexpr Engine::AnimatorName EnterTutorial = "EnterTutorial";
    static constexpr Engine::AnimatorName EnterTutorialBattle = "EnterTutorialBattle";  ///< trigger
    static constexpr Engine::AnimatorName EnterTutorialLobby = "EnterTutorialLobby";    ///< trigger
    static constexpr Engine::AnimatorName EnterScenario = "EnterScenario";
    static constexpr Engine::AnimatorName IsPatchCheckingAnimFinish = "IsPatchCheckingAnimFinish";
    static constexpr Engine::AnimatorName IsPatched = "IsPatched";

    /// Null until the holder has started.
    static Engine::Animator* Controller();

    static void Describe(Engine::Type<GameFlow>&) {}

private:
    void OnStart() override;
};

}  // namespace Tavro::Gameplay::Halvane
