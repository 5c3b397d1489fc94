#include "framework/screen_log.h"

#include "engine/core/game.h"
#include "foundation/text.h"
#include "framework/framework.h"
#include "support/headless_game.h"
#include "support/paths.h"

namespace Tavro::Framework {

TEST(ScreenLogTest, KeepsTheLastMessagesInAWindowThatOpensAndMoves) {
    Engine::HeadlessGame game;
    RegisterFrameworkTypes(game.Game.Types);
    game.Game.Content.AddRoot(BinaryDir() / "content");
    for (int i = 0; i < 150; ++i)
        ScreenLog::Push("message " + std::to_string(i));
    const auto lines = Foundation::Split(ScreenLog::Text(), '\n');
    EXPECT_EQ(lines.size(), 102u) << "101 messages, each with a line feed";
    EXPECT_EQ(lines.front(), "message 49");

    ASSERT_NE(ScreenLog::GetInstance(), nullptr);
    EXPECT_EQ(ScreenLog::GetInstance(), ScreenLog::GetInstance());
    game.Frame(2);
    game.Tap("Switch");
    game.Frame(30);
    ASSERT_NE(game.Find("Panel"), nullptr) << "the window is open";
    EXPECT_EQ(game.Find("Messages")->Get<Engine::Text>()->Content(), ScreenLog::Text());
    const auto before = game.PlaceOf("Title");
    game.Drag(before, before - Engine::Vec2(0, 200));
    EXPECT_NEAR(game.PlaceOf("Title").y, before.y - 200, 20);
    game.Tap("Switch");
    EXPECT_EQ(game.Find("Panel"), nullptr);
}

}  // namespace Tavro::Framework
