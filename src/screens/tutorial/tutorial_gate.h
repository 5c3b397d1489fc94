#pragma once

#include <memory>

#include "flow/states/game_data_load_event.h"
#include "screens/tutorial/tutorial_def.h"

namespace Tavro::Gameplay::Halvane {

/// The state between signing in and the lobby, and after each step of the tutorial. Once the player's record, name and
/// cards are there, it starts the next step, or lets the player through. It changes no scenes itself.
class TutorialEnterEvent : public Core::GameDataLoadEvent {
public:
    void OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override;
    void OnStateExit(Engine::Animator& machine, const Engine::AnimatorStateInfo& state, int layer) override;

    static void Describe(Engine::Type<TutorialEnterEvent>& type);

private:
    /// One stay in the state. It owns all that waits, so that nothing answers into a later one.
    struct Visit;

    void AwaitRecord();
    void AwaitName();
    void AwaitCards();
    /// For whatever is missing, again and again; in the end the player has to sign in anew.
    void Ask();
    /// Each of the answers that are awaited counts once.
    void CountDown(bool& isAwaited);
    void StartTutorial();
    static void StartStep(const UITutorialDef::Steps& steps, int32_t completed);
    static void Finish();

    Core::GameDataLoaderHelpers _dataLoaderHelpers;  // run before a step starts
    std::shared_ptr<Visit> _visit;
};

}  // namespace Tavro::Gameplay::Halvane
