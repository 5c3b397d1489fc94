/*
 * Runs a two-state machine without a screen and checks two things that hang on its states: a
 * counter that picks the attack variant, and events that switch scene objects on and off. A bool
 * drives the machine in and out of Strike, and after each stretch of time the test notes which
 * objects are active.
 */
#include <gtest/gtest.h>

#include "battle/views/triggers/state_event_sender.h"
#include "battle/views/triggers/unit_state_events.h"
#include "engine/animation/animator.h"
#include "support/headless_game.h"

namespace Tavro::Gameplay::Halvane {
namespace {

TEST(StateEvents, WireAStatesMomentsToTheSceneAndTakeAnAttacksVariantsInTurn) {
    Engine::HeadlessGame game;
    // The JSON below names these types, so they are registered before anything is built from it.
    game.Game.Types.Add<StateComboTrigger, StateEventTrigger, StateEventSender>();
    game.Game.Content.Provide("machine.json", R"({"parameters": {"Combo": 1, "Strikes": false}, "states": {
        "Wait": {"transitions": [{"to": "Strike", "when": "Strikes"}]},
        "Strike": {
            "StateComboTrigger": {"_type": "Increase", "_comboCount": 3}, "StateEventTrigger": {"_id": "Blow", "TriggerRatio": 0.5},
            "transitions": [{"to": "Wait", "when": "!Strikes"}]
        }}})");
    // No state sends Leap, so its entry must never hide the dust.
    game.Build(R"([{"Animator": {"machine": "machine"}, "StateEventSender": {"_stateEventDatas": [
        {"Id": "Blow", "State": "Enter", "Action": {"on": "Swing", "call": "SetActive", "with": true}},
        {"Id": "Blow", "State": "Trigger", "Action": {"on": "Dust", "call": "SetActive", "with": true}},
        {"Id": "Leap", "State": "Exit", "Action": {"on": "Dust", "call": "SetActive", "with": false}},
        {"Id": "Blow", "State": "Exit", "Action": {"on": "Swing", "call": "SetActive", "with": false}}
    ]}, "children": [{"name": "Swing", "active": false}, {"name": "Dust", "active": false}]}])");

    auto& animator = *game.Game.Scenes.FindFirst<Engine::Animator>();
    std::string variants, shown;
    const auto look = [&](double seconds) {
        game.Run(seconds);
        // Find passes over inactive objects, so a letter stands for an active one.
        shown += std::string(game.Find("Swing") ? "S" : "") + (game.Find("Dust") ? "D" : "") + " ";
    };
    // One blow more than the three variants, to see the count go back to 1.
    for (int blow = 0; blow < 4; ++blow) {
        animator.SetBool("Strikes", true);
        look(0.3);
        variants += std::to_string(animator.GetInteger("Combo"));
        look(0.5);
        animator.SetBool("Strikes", false);
        look(0.3);
    }
    EXPECT_EQ(variants, "1231");
    // Swing shows on entry, dust joins at half of the state, and on leaving only the swing goes.
    // Later blows look different because the dust stays, so only the first is compared.
    EXPECT_EQ(shown.substr(0, 7), "S SD D ");
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
