#include <gtest/gtest.h>

#include "screens/help/faq.h"
#include "support/game/whole_game.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;

TEST(Help, EachTabHasItsQuestionsAndOneAnswerOpen) {
    WholeGame game;
    ASSERT_TRUE(game.StartAtScene("UI_Faq") && game.TapText("HV2/FAQ/Win/Question"));
    ASSERT_TRUE(game.RunUntilText("HV2/FAQ/Win/Answer") && game.TapText("HV2/FAQ/Territory/Question"));
    ASSERT_TRUE(game.RunUntilText("HV2/FAQ/Territory/Answer"));
    EXPECT_FALSE(game.ShowsText("HV2/FAQ/Win/Answer") || game.ShowsText("HV2/FAQ/Ranks/Question"));
    ScreenshotScreen(game, "help", [&] {  // it translates its questions as it opens
        game.Game.Scenes.Load("UI_Faq");
        game.Run(0.5);
        game.TapText("HV2/FAQ/Territory/Question");
    });

    ASSERT_TRUE(game.Tap("RankHelp") && game.RunUntilText("HV2/FAQ/Packs/Question"));
    EXPECT_EQ(game.TextOf("Question/Asked"), "How do I rise in rank?");
    EXPECT_FALSE(game.ShowsText("HV2/FAQ/Territory/Question") || game.IsShown("Answer"));
    ASSERT_TRUE(game.Tap("BattleHelp") && game.TapText("HV2/FAQ/Territory/Question"));
    EXPECT_TRUE(game.RunUntilText("HV2/FAQ/Territory/Answer"));

    game.Find("HelpPage")->Get<UIFaq>()->OnSwitchTab(FAQTab::None);  // no question stands there
    ASSERT_TRUE(game.RunUntilShown("NoQuestions"));
    ScreenshotScreen(game, "help_empty");
}

TEST(Help, MadeUpEntriesFillEveryTab) {
    WholeGame game;
    ASSERT_TRUE(game.StartAtScene("Empty"));
    game.Build(
        R"([{"template": "ui/page", "children": [{"template": "ui/list", "children": [{"template": "help/question", "active": false}]}],
        "UIFaq": {"_inDebug": true, "_defatultTab": "Three", "_scrollContent": "Content", "_faqElementSource": "Question"}}])");
    EXPECT_TRUE(game.RunUntilText("304Three"));
}

}  // namespace
}  // namespace Tavro
