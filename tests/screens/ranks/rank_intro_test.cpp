#include <gtest/gtest.h>

#include "support/game/lobby.h"
#include "support/screenshots.h"

namespace Tavro {
namespace {

TEST(RankIntro, OpensOnThePlayersStageAndFoldsItAway) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game) && game.Tap("RanksEntry") && game.RunUntilText("+12"));
    EXPECT_FALSE(game.ShowsText("+16"));
    ScreenshotScreen(game, "rank_intro");
    ASSERT_TRUE(game.TapText("Understudy")) << "the lowest stage has been scrolled to";
    game.Run(0.5);
    EXPECT_FALSE(game.ShowsText("+12"));
    EXPECT_TRUE(game.TapText("Strolling Player") && game.RunUntilText("+16"));
}

TEST(RankIntro, ACardOpensItsDetailWithoutALevelUp) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game) && game.Tap("RanksEntry") && game.RunUntilShown("NewCards"));
    game.Run(0.5);
    ASSERT_TRUE(game.Tap("NewCards/CardUnit(Clone)"));
    ASSERT_TRUE(game.RunUntilShown("DetailCard"));
    EXPECT_FALSE(game.IsShown("Enhance"));
}

}  // namespace
}  // namespace Tavro
