#include "support/game/whole_game.h"
#include "tables/all_tables.h"

namespace Tavro {
namespace {

TEST(StartUp, GoesFromTheLogoThroughTheTitleToLoadedTables) {
    WholeGame game;
    game.ShowsTitle = game.ReadsOwnTables = true;
    game.Start();
    ASSERT_TRUE(game.RunUntilShown("Sparkles"));
    game.Run(0.12);
    game.Screenshot("screens/logo");
    ASSERT_TRUE(game.RunUntilState("WebConfig"));
    EXPECT_LT(game.Clock.UnscaledTime(), 2.0);

    ASSERT_TRUE(game.RunUntilShown("Line3"));
    game.Run(0.5);
    game.Screenshot("screens/title_introduction");
    ASSERT_TRUE(game.RunUntilShown("TapToStart"));
    ScreenshotScreen(game, "title");
    EXPECT_EQ(game.State(), "Start");
    EXPECT_FALSE(Gameplay::AttributeData::AllTables().front().IsLoaded());

    game.Tap("TapToStart");
    ASSERT_TRUE(game.RunUntilState("Login"));
    for (const auto& table : Gameplay::AttributeData::AllTables())
        EXPECT_TRUE(table.IsLoaded()) << table.ParserName;
}

}  // namespace
}  // namespace Tavro
