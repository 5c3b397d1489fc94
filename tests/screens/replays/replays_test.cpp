#include <gtest/gtest.h>

#include "screens/replays/replay_summary.h"
#include "support/game/battles.h"
#include "support/game/lobby.h"
#include "support/game/playing.h"
#include "support/screenshots.h"

namespace Tavro {
namespace {

TEST(Replays, AnAgeNamesOnlyTheUnitsThatItHasReached) {
    for (const auto& [seconds, text] :
         {std::pair{59, " 0分鐘前"}, {5400, " 1小時30分鐘前"}, {86400, "1天 0小時 0分鐘前"}, {-600, " 0分鐘前"}})
        EXPECT_EQ(Gameplay::Halvane::ReplayAgeText(Foundation::TimeSpan::FromSeconds(seconds)), text);
}

TEST(Replays, AFinishedBattleIsListedAndWatched) {
    WholeGame game;
    ASSERT_TRUE(EnterMatchedBattle(game) && RunUntilBattleEnd(game) && TapThroughResult(game));
    ASSERT_TRUE(game.RunUntilSettled("Lobby") && game.Tap("ReplaysEntry") && game.RunUntilShown("WatchReplay"));
    EXPECT_EQ(game.TextOf("LeftSide/Fighter"), "Ann");
    ScreenshotScreen(game, "replays");
    ASSERT_TRUE(game.Tap("ReplayDetails"));
    ScreenshotScreen(game, "replay_info");
    EXPECT_TRUE(game.Tap("WatchThis") && RunUntilFighting(game));
}

}  // namespace
}  // namespace Tavro
