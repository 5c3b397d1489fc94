#include <gtest/gtest.h>

#include "screens/leaderboard/leaderboard_provider.h"
#include "support/game/playing.h"
#include "support/screenshots.h"

namespace Tavro {
namespace {

bool OpenLeaderboard(WholeGame& game) {
    return EnterLobby(game) && game.Tap("LeadersEntry") && game.RunUntilShown("LeaderboardPage");
}

TEST(Leaderboard, SeasonTimesAreShiftedByWholeHours) {
    for (const auto& [minutes, hours] : {std::pair{160, 3}, {20, 0}, {45, 1}, {-45, 0}, {-110, -1}})
        EXPECT_EQ(Gameplay::Halvane::SeasonShiftHours(Foundation::TimeSpan::FromSeconds(minutes * 60)), hours)
            << minutes;
}

TEST(Leaderboard, ShowsBothBoardsAndFetchesThemAnewWhenOpenedAgain) {
    WholeGame game;
    game.Servers.AddPlayer("Bob");
    game.Servers.SetRank("Bob", 4321);
    ASSERT_TRUE(OpenLeaderboard(game) && game.RunUntilText("4321") && game.RunUntilText(" ~ "));
    game.Run(1);
    EXPECT_EQ(game.TextOf("Own/PlayerName"), "Ann");
    const std::string thisSeason = game.TextOf("ScoreBoard/SeasonTime");
    ScreenshotScreen(game, "leaderboard");

    ASSERT_TRUE(game.Tap("WinsTab") && game.Tap("Druid") && game.Tap("WinBoard/LastSeason"));
    game.Run(1);
    EXPECT_EQ(game.TextOf("WinBoard/Score"), "0");
    EXPECT_FALSE(game.IsShown("WinBoard/Own/Place"));
    EXPECT_NE(game.TextOf("WinBoard/SeasonTime"), thisSeason);
    ScreenshotScreen(game, "leaderboard_wins");

    ASSERT_TRUE(game.Tap("LeaderboardPage/Back") && game.RunUntilGone("LeaderboardPage"));
    game.Servers.SetRank("Bob", 4400);
    ASSERT_TRUE(OpenLeaderboard(game) && game.RunUntilText("4400"));
}

TEST(Leaderboard, ARankedWinTakesTheWinnerPastTheLoser) {
    using namespace Gameplay::Halvane;
    WholeGame game;
    game.FrameTime = 0.05;
    game.Servers.AddPlayer("Ann");
    DevServer::ScriptedPlayer bob(game.Servers, "Bob");  // who only watches
    game.Servers.SetRank("Ann", 4000);
    game.Servers.SetRank("Bob", 4001);
    const auto leader = [&] {
        OpenLeaderboard(game) && game.RunUntilShown("Leaders/Leader(Clone)");
        game.Run(1);
        const std::string name = game.TextOf("Leader(Clone)/PlayerName") + game.TextOf("Own/Place");
        game.Tap("LeaderboardPage/Back") && game.RunUntilGone("LeaderboardPage");
        return name;
    };
    EXPECT_EQ(leader(), "Bob2");
    ASSERT_TRUE(EnterMatchedBattle(game, bob, HVCamp::Player1) && PlayUntilBattleEnd(game) && TapThroughResult(game));
    EXPECT_EQ(leader(), "Ann1");
}

TEST(Leaderboard, ALateAnswerIsNotTakenForTheOtherSeasons) {
    WholeGame game;
    game.Servers.AddPlayer("Bob");
    game.Servers.SetRank("Bob", 4321);
    game.Servers.Fail("35/0=Delay:6000*-1");
    ASSERT_TRUE(OpenLeaderboard(game) && game.RunUntilShown("ScoreBoard/NotLoaded") &&
                game.Tap("ScoreBoard/LastSeason"));
    for (int i = 0; i < 16; ++i) {
        game.Run(0.5);
        ASSERT_FALSE(game.ShowsText("4321")) << "this season's first";
    }
    ASSERT_TRUE(game.Tap("ScoreBoard/LastSeason") && game.RunUntilText("4321"));
}

TEST(Leaderboard, AnUnansweredFirstRequestEndsAndTheNextFillsTheBoard) {
    WholeGame game;
    game.Servers.AddPlayer("Bob");
    game.Servers.SetRank("Bob", 4321);
    game.Servers.Fail("35/0=Silent");
    ASSERT_TRUE(OpenLeaderboard(game) && game.RunUntilShown("ScoreBoard/NotLoaded"));
    EXPECT_FALSE(game.ShowsText("4321") || game.IsShown("ScoreBoard/Nothing"));
    ScreenshotScreen(game, "leaderboard_not_loaded");
    ASSERT_TRUE(game.Tap("ScoreBoard/LoadAgain") && game.RunUntilText("4321"));
    EXPECT_FALSE(game.IsShown("ScoreBoard/NotLoaded"));
}

}  // namespace
}  // namespace Tavro
