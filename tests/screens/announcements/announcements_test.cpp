/*
 * Plays the announcement page through a whole game, tapping widgets by name and reading back what
 * the screen shows. What counts as read is followed across a restart and through the developers'
 * history buttons. The order and look of the list are tested by calling the agent's response
 * callback directly, so the page has to be open before the made-up answer goes in.
 */
#include <gtest/gtest.h>

#include "engine/canvas/canvas_image.h"
#include "engine/store/settings_store.h"
#include "screens/lobby/entry_checks.h"
#include "services/agents/announce_agent.h"
#include "support/game/lobby.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;
using Foundation::DateTime;

bool ShowsBanner(const WholeGame& game, const std::string& article) {
    // False for an article without a banner object as well as for one whose image is inactive or
    // disabled, so it can be polled while the page still fills.
    const Engine::SceneObject* banner = game.Find(article + "/Banner");
    return banner && banner->Get<Engine::CanvasImage>()->IsActiveAndEnabled();
}

TEST(Announcements, TheyGreetOnceADayAndStayRead) {
    WholeGame game;
    ASSERT_TRUE(game.StartAs("Ann"));
    // With a display date far in the past the page opens by itself. After the restart below it
    // takes a tap on NewsEntry.
    Engine::SettingsStore::Current().SetText(UIAnnounceChecker::DailyAnnouncementDisplay, "2020/01/01 00:00:00");
    ASSERT_TRUE(game.RunUntil([&] { return ShowsBanner(game, "Subtitle 1") && ShowsBanner(game, "Subtitle 3"); }));
    ScreenshotScreen(game, "announcements");
    ASSERT_TRUE(game.Tap("Subtitle 1") && game.RunUntilText("Servers/News/Welcome/Text"));
    EXPECT_FALSE(game.IsShown("Subtitle 1/Unread"));
    ScreenshotScreen(game, "announcements_open");
    ASSERT_TRUE(game.Tap("NewsPage/Back") && game.RunUntilGone("NewsPage"));
    // One article is read and others are not, so the dot must stay.
    EXPECT_TRUE(game.IsShown("NewsDot"));

    game.Restart();
    ASSERT_TRUE(game.Tap("Enter") && EnterLobby(game) && game.Tap("NewsEntry") && game.RunUntilShown("Subtitle 4"));
    EXPECT_FALSE(game.IsShown("Subtitle 1/Unread"));
    // The first article was read before the restart. The dot is checked before each of these taps
    // and may go only after the last one.
    for (const std::string article : {"Subtitle 2", "Subtitle 3", "Subtitle 4"}) {
        EXPECT_TRUE(game.IsShown(article + "/Unread") && game.IsShown("NewsDot"));
        ASSERT_TRUE(game.Tap(article + "/ArticleTitle"));
        game.Run(1);  // it moves to the top
        EXPECT_FALSE(game.IsShown(article + "/Unread"));
    }
    EXPECT_FALSE(game.IsShown("NewsDot"));
}

TEST(Announcements, ArticlesAreSortedAndTheirWidgetsReused) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game) && game.Tap("NewsEntry") && game.RunUntilShown("Subtitle 4"));
    const DateTime march(2019, 3, 5, 9, 7, 0);
    auto& answer = HVAnnounceAgent::Instance().OnAnnouncementResp;
    // Expected order is 13, 12, 11: the pinned one comes first although it is the oldest, then the
    // newer before the older. The title gets its language appended for "test", but not for "Test"
    // or for none.
    answer({{.Serial = 11, .ReleaseTime = DateTime(2019, 3, 6), .Language = "Test", .Title = "Older"},
            {.Serial = 12, .ReleaseTime = DateTime(2019, 3, 12), .BannerUrl = "file:///etc/passwd", .Title = "Newer"},
            {.Serial = 13, .ReleaseTime = march, .OnTop = true, .Language = "test", .Title = "Pinned"}});
    EXPECT_EQ(game.TextOf("Subtitle 1/ArticleTitle"), "Pinned (test)");
    // The month is not padded, while day, hour and minute are.
    EXPECT_EQ(game.TextOf("Subtitle 1/Released"), "Published: 2019/3/05 09:07");
    EXPECT_EQ(game.TextOf("Subtitle 2/ArticleTitle"), "Newer");
    EXPECT_EQ(game.TextOf("Subtitle 3/ArticleTitle"), "Older");
    EXPECT_FALSE(game.Find("Articles")->FindRecursively("Subtitle Stock")->IsActive());
    // An article without a banner address shows none at once. The one with a file address loses
    // its banner too, but the test has to wait for that.
    EXPECT_FALSE(game.IsShown("Subtitle 1/Banner"));
    EXPECT_TRUE(game.RunUntilGone("Subtitle 2/Banner"));

    // An empty list is a valid answer and brings up a widget of its own.
    answer({});
    ASSERT_TRUE(game.RunUntilShown("Articles/Nothing"));
    ScreenshotScreen(game, "announcements_empty");
}

TEST(Announcements, DevelopersCanKeepAndForgetWhatTheyHaveRead) {
    WholeGame game;
    game.Servers.Configure("ShowReporter", "true");
    ASSERT_TRUE(EnterLobby(game) && game.Tap("NewsEntry") && game.Tap("Subtitle 1/ArticleTitle"));
    ASSERT_TRUE(game.Tap("SaveHistory"));
    // A reference to the agent's own history, so the later count sees the clearing. The number
    // read before must be above zero, or the final zero would prove nothing.
    const auto& history = HVAnnounceAgent::Instance().ReadHistory();
    const int32_t read = history.Count();
    EXPECT_GT(read, 0);
    // Loading after clearing would bring the saved entries back if only the list in memory had
    // been emptied.
    ASSERT_TRUE(game.Tap("ClearHistory") && game.Tap("LoadHistory"));
    EXPECT_EQ(history.Count(), 0);
}

}  // namespace
}  // namespace Tavro
