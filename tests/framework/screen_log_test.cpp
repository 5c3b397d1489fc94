/*
 * Pushes more messages than the on-screen log keeps, then opens and closes its window by tapping
 * the buttons, looking at what the panels drew last.
 */
#include "framework/screen_log.h"

#include <algorithm>

#include "engine/panels/panels.h"
#include "support/headless_game.h"

namespace Tavro::Framework {

TEST(ScreenLogTest, ShowsTheLastMessagesInAWindowThatOpensAndCloses) {
    Engine::HeadlessGame game;
    for (int i = 0; i < 150; ++i)
        ScreenLog::Push("message " + std::to_string(i));
    EXPECT_EQ(ScreenLog::GetInstance(), ScreenLog::GetInstance());
    game.Frame(2);

    // The result points into the list of the last drawing, so it is looked up anew after frames
    // have passed.
    const auto shown = [](std::string_view text) -> const Engine::Panels::Drawn* {
        const auto& drawn = Engine::Panels::Current().LastDrawn();
        const auto found = std::find_if(drawn.begin(), drawn.end(), [&](const auto& one) { return one.Text == text; });
        return found == drawn.end() ? nullptr : &*found;
    };
    ASSERT_TRUE(shown("Expand"));
    EXPECT_FALSE(shown("message 149"));
    game.Tap(shown("Expand")->Place.Center());
    game.Frame(2);
    // Of the messages 0 to 149 the last 101 remain, so 49 is the oldest and 48 is gone.
    EXPECT_FALSE(shown("message 48"));
    EXPECT_TRUE(shown("message 49")) << "the last 101 are kept";
    EXPECT_TRUE(shown("message 149"));
    ASSERT_TRUE(shown("Collapse"));
    game.Tap(shown("Collapse")->Place.Center());
    game.Frame(2);
    EXPECT_FALSE(shown("message 149"));
}

}  // namespace Tavro::Framework
