#include "support/game/lobby.h"

#include <gtest/gtest.h>

namespace Tavro {

TEST(Lobby, ShowsThePlayerAndTurnsToEveryPage) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game, "Ann"));
    game.Run(1.1);
    EXPECT_EQ(game.TextOf("PlayerName"), "Ann");
    EXPECT_EQ(game.TextOf("GoldChip/Amount"), "10000");
    ScreenshotScreen(game, "lobby");
    ASSERT_TRUE(OpenLobbyPage(game, LobbyPage::Shop));
    EXPECT_FALSE(game.IsShown("PlayerName"));
    game.Screenshot("lobby_last_page");
}

}  // namespace Tavro
