#include <gtest/gtest.h>

#include "screens/replays/replay_summary.h"
#include "services/agents/guild_agent.h"
#include "support/game/battles.h"
#include "support/game/lobby.h"
#include "support/game/playing.h"
#include "support/screenshots.h"
#include "support/servers/scripted_player.h"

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

TEST(Observing, OnlineGuildMembersAreListedAndCanBeReserved) {
    WholeGame game;
    int64_t guildId = 0;
    for (const char* name : {"Ann", "Bob"}) {
        game.Servers.AddPlayer(name);
        guildId = game.Servers.JoinGuild(name, "Paper Moons");
    }
    DevServer::ScriptedPlayer bob(game.Servers, "Bob");
    ASSERT_TRUE(EnterLobby(game));
    auto& guilds = Gameplay::Halvane::HVGuildAgent::Instance();
    guilds.SelfGuildId = guildId;
    guilds.SendReqGuildGetData(guildId);
    ASSERT_TRUE(game.Tap("ReplaysEntry") && game.Tap("LiveTab") && game.RunUntilText("Bob"));
    ASSERT_TRUE(game.Tap("Reserve") && game.RunUntilShown("Searching"));
    ScreenshotScreen(game, "replays_live");
}

}  // namespace
}  // namespace Tavro
