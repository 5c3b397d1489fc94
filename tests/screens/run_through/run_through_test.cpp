#include <gtest/gtest.h>

#include "screens/run_through/integration_test_scheduler.h"
#include "support/game/lobby.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;
using Texts = std::vector<std::string>;

Texts TakeSteps(WholeGame& game) {
    Texts steps;
    for (const auto& entry : game.Entries) {
        if (const size_t at = entry.Text.find("[IntegrationTest"); at != std::string::npos)
            steps.push_back(entry.Text.substr(at));
    }
    game.Take(Engine::ConsoleEntryType::Warning, "[IntegrationTest");
    game.TakeErrors("[IntegrationTest");
    return steps;
}

TEST(RunThrough, ItPlaysFromTheLobbyIntoAScreenAndBack) {
    WholeGame game;
    ASSERT_TRUE(game.StartAs("Ann"));
    game.Build(R"([{"IntegrationTestHandler": {"StartTest": true}}])");
    ASSERT_TRUE(game.RunUntilShown("NewsPage") && game.RunUntilGone("NewsPage"));
    game.Run(11);
    EXPECT_EQ(TakeSteps(game), (Texts{"[IntegrationTest] Scheduler:Lobby RunIntegrationTest:0",
                                      "[IntegrationTest/Lobby] UIButton:NewsEntry.Click()",
                                      "[IntegrationTest] Scheduler:Announcements RunIntegrationTest:0",
                                      "[IntegrationTest/Announcements] UIButton:Back.Click()"}));
    EXPECT_EQ(IntegrationTestHandler::Instance()->CurrentStackNum, 0);
}

TEST(RunThrough, EachEntryRunsTheNextScheduleAndATimeOutReleasesTheWait) {
    constexpr char scene[] = R"([{"name": "Screen",
        "IntegrationTestScheduler": {"SchedulerName": "S", "TestSchedules": [
            {"TestGroups": [{"TestUnits": ["Dead", "Pause"]}, {"TestUnits": ["Plain"]}]},
            {"TestGroups": [{"TestUnits": ["Plain", "Plain"]}]}]},
        "children": [
            {"name": "Dead", "Button": {}, "UIButtonTest": {"TimeOut": 1, "SwitchToNextScheduler": true}},
            {"name": "Pause", "IntegrationTestPause": {}},
            {"name": "Plain", "Button": {}, "UIButtonTest": {"DelaySecs": 0.1}}]}])";
    WholeGame game;
    ASSERT_TRUE(game.StartAtScene("Empty"));
    const auto enter = [&] {
        Engine::Scene* entered = game.Build(scene);
        game.Run(2);
        game.Game.Scenes.Unload(*entered);
        game.Frame(2);
        return TakeSteps(game);
    };
    EXPECT_EQ(enter(), Texts());  // the game's own handler is off

    game.Build(R"([{"IntegrationTestHandler": {"StartTest": true}}])", "Handler");
    game.Frame();
    const std::string plain = "[IntegrationTest/S] UIButton:Plain.Click()";
    EXPECT_EQ(enter(), (Texts{"[IntegrationTest] Scheduler:S RunIntegrationTest:0",
                              "[IntegrationTest/S] UIButton:Dead.Click()", "[IntegrationTest/S] Timeout", plain}));
    EXPECT_EQ(enter(), (Texts{"[IntegrationTest] Scheduler:S RunIntegrationTest:1", plain, plain}));
    EXPECT_EQ(enter(), Texts());
}

}  // namespace
}  // namespace Tavro
