/*
 * Plays the built game against the real clock, as a newcomer would, by clicking named buttons on
 * its screen. ClickUntil is the engine of every stage: it presses on through whatever pages come
 * up until the goal is in reach, and the caller then clicks the goal or names it among the next
 * stage's buttons. The second start relies on what the first one left behind.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "support/game/real_game.h"

namespace Tavro {
namespace {

using namespace std::chrono_literals;

/// Clicks the first of the buttons that can be reached, again and again, until the goal can.
testing::AssertionResult ClickUntil(RealGame& game, std::vector<std::string> buttons, const std::string& goal,
                                    const std::function<void()>& meanwhile = nullptr) {
    // With the goal in front, finding it first means success, and it is left unclicked. The rest
    // stand in order of preference.
    buttons.insert(buttons.begin(), goal);
    const auto end = std::chrono::steady_clock::now() + 480s;  // a busy machine plays slowly
    for (; std::chrono::steady_clock::now() < end; std::this_thread::sleep_for(400ms)) {
        const auto sights = game.Look(buttons);
        const auto open = std::ranges::find_if(sights, [](const auto& sight) { return sight.Place.has_value(); });
        if (open == sights.begin()) return testing::AssertionSuccess();
        if (open != sights.end()) game.Click(*open->Place);
        // Runs after each round's click, but not in the round that finds the goal.
        if (meanwhile) meanwhile();
    }
    game.Screenshot("real_programs_stuck");
    return testing::AssertionFailure() << goal << " never comes within reach; see screenshots/real_programs_stuck.xwd";
}

TEST(RealPrograms, ANewcomerSignsInFightsAWholeBattleAndComesBack) {
#ifdef __SANITIZE_ADDRESS__
    GTEST_SKIP() << "With sanitizers the game can't keep up with the real clock.";
#endif
    RealGame game;
    game.Start();
    ASSERT_TRUE(ClickUntil(game, {"WorldView", "TapToStart", "Guest"}, "RandomName"));
    std::this_thread::sleep_for(2s);  // the page comes to rest
    game.Click(game.Look({"RandomName"})[0].Place.value());
    std::this_thread::sleep_for(2s);
    ASSERT_TRUE(ClickUntil(game, {"Create"}, "AskSkip"));
    const std::vector<std::string> waysOn{"SkipTutorial", "AskSkip", "Continue", "SignInDone", "RevealButton", "Back"};
    ASSERT_TRUE(ClickUntil(game, waysOn, "FreeMatchEntry"));
    // "Match" stands before "FreeMatchEntry", so it is the one clicked where both can be reached.
    std::vector<std::string> toBattle{"Match", "FreeMatchEntry"};
    toBattle.insert(toBattle.end(), waysOn.begin(), waysOn.end());
    ASSERT_TRUE(ClickUntil(game, toBattle, "Searching"));

    int drags = 0;
    bool hasSeenUnits = false, hasSeenResult = false;
    ASSERT_TRUE(ClickUntil(game, waysOn, "RankedEntry", [&] {
        const auto sights = game.Look({"HandCards", "StatusBar(Clone)", "OwnShare"});
        // These flags latch, because units and result are gone again by the time the lobby is
        // back.
        hasSeenUnits |= sights[1].IsThere;
        hasSeenResult |= sights[2].IsThere;
        if (!sights[0].IsThere || hasSeenResult || drags == 60) return;
        // Goes round the four hand slots: the sixth drag has drags at 5, so slot 1, and starts at
        // x = 0.47.
        const float slot = static_cast<float>(drags++ % 4);
        game.Drag({0.27f + 0.2f * slot, 0.86f}, {0.2f + 0.2f * slot, 0.7f});
        if (drags == 40) game.Screenshot("real_programs_battle");
    }));
    EXPECT_GT(drags, 8);
    EXPECT_TRUE(hasSeenUnits);
    EXPECT_TRUE(hasSeenResult);
    EXPECT_TRUE(game.Close());

    game.Start();
    // Neither "Guest" nor "Create" is offered here, so a game that asked for a new player would
    // get stuck.
    EXPECT_TRUE(ClickUntil(game, {"TapToStart", "Enter"}, "RankedEntry")) << "The player is known again.";
    EXPECT_TRUE(game.Close());
    EXPECT_EQ(game.Errors(), std::vector<std::string>());
}

}  // namespace
}  // namespace Tavro
