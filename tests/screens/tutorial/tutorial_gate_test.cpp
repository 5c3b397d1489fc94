#include <gtest/gtest.h>

#include "battle/session/battle_agent.h"
#include "engine/store/settings_store.h"
#include "screens/tutorial/tutorial_enter.h"
#include "support/game/whole_game.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;

struct GateCase {
    const char* Name;
    int32_t Stored;
    enum { Nobody, Self, Other } Skips;
    const char* State;
    int32_t StoredAfter;
};

class TutorialGate : public testing::TestWithParam<GateCase> {};

TEST_P(TutorialGate, LeadsToTheNextStepOrTheLobby) {
    const GateCase& the = GetParam();
    WholeGame game;
    game.Servers.AddPlayer("Ann");
    game.Servers.ChangePlayer("Ann", [&](DevServer::Player& ann) { ann.Progress.TutorialProgress = the.Stored; });
    const std::string id = std::to_string(game.Servers.IdOf("Ann"));
    game.BeforeStart = [&] {
        game.Game.Content.Provide("tutorial/steps.json",
                                  R"({"UITutorialStart": {}, "UITutorialEnter": {"_deployEventList": [
            {"Progress": 1}, {"Progress": 2, "TutorialType": "Lobby"},
            {"Progress": 3, "StartTimeSecs": 2, "AIName": "Owl", "AIProfession": "Witch"}]}})");
        if (the.Skips != GateCase::Nobody)
            Engine::SettingsStore::Current().SetText("TutorialSkip", the.Skips == GateCase::Self ? id : "1");
    };
    ASSERT_TRUE(game.StartAs("Ann") && game.RunUntilState(the.State));
    game.Frame(4);

    const auto& settings = Engine::SettingsStore::Current();
    EXPECT_EQ(game.Servers.ReadPlayer("Ann").Progress.TutorialProgress, the.StoredAfter);
    EXPECT_EQ(settings.GetText("TutorialLastPlayerID"), id);
    EXPECT_EQ(settings.GetInt("TutorialFinish"), the.StoredAfter == 999 ? 1 : 0);
    EXPECT_EQ(settings.GetText("TutorialSkip") == id, the.StoredAfter != the.Stored);
    auto& battle = HVBattleAgent::Instance();
    EXPECT_EQ(battle.PlayerName, "Ann");
    if (the.State == std::string_view("TutorialBattle")) {
        EXPECT_EQ(battle.TutorialStartTick, the.Stored == 20 ? 20 : 10);
    }
}

INSTANTIATE_TEST_SUITE_P(Progress, TutorialGate,
                         testing::Values(GateCase{"WithinTheFirstStep", 9, GateCase::Other, "TutorialBattle", 9},
                                         GateCase{"AtALobbyStep", 10, GateCase::Nobody, "TutorialLobby", 10},
                                         GateCase{"AtTheLastStep", 20, GateCase::Nobody, "TutorialBattle", 20},
                                         GateCase{"AfterTheLastStep", 30, GateCase::Other, "Lobby", 999},
                                         GateCase{"Skipped", 0, GateCase::Self, "Lobby", 999},
                                         GateCase{"FinishedBefore", 999, GateCase::Nobody, "Lobby", 999}),
                         [](const auto& test) { return std::string(test.param.Name); });

TEST(TutorialGateRequests, AreRepeatedWhenRefusedUntilThePlayerHasToSignInAnew) {
    WholeGame game;
    for (const char* fault : {"31/0=Refuse:1", "7/7=Refuse:4", "28/0=Refuse:1", "28/1=Malformed"})
        game.Servers.Fail(fault);
    ASSERT_TRUE(game.StartAs("Ann") && game.RunUntilSettled("Lobby"));
    game.Servers.Fail("7/7=Refuse:4*-1");
    game.Restart();
    ASSERT_TRUE(game.RunUntilSettled("Login") && game.Tap("Enter") && game.RunUntilState("TutorialGate"));
    ASSERT_TRUE(game.RunUntilShown("PopupConfirm", 60) && game.Confirm() && game.RunUntilSettled("Login"));
    game.TakeErrors();
}

TEST(TutorialControls, LeadDevelopersFromTheLobbyToAStepAndOnToTheNext) {
    WholeGame game;
    game.ShowsTutorial = true;
    ASSERT_TRUE(game.StartAs("Ann") && game.RunUntilSettled("Lobby"));
    const auto press = [&](const char* button) {
        game.Game.Scenes.Load("UI_CommandTerminal", Engine::LoadMode::Additive);
        return game.Tap(button);
    };
    ASSERT_TRUE(press("ToTutorialBattle") && game.RunUntilSettled("TutorialBattle"));
    EXPECT_EQ(game.Servers.ReadPlayer("Ann").Progress.TutorialProgress, 0);
    ASSERT_TRUE(press("EndToTutorialLobby") && game.RunUntilSettled("TutorialLobby"));
    EXPECT_EQ(game.Servers.ReadPlayer("Ann").Progress.TutorialProgress, 10);
}

TEST(TutorialSkip, IsOfferedOnceToWhoeverPassedTheGateLast) {
    WholeGame game;
    ASSERT_TRUE(game.StartAtScene("Empty"));
    const auto isOffered = [&] {
        game.Build(R"([{"template": "ui/screen", "children": [{"template": "tutorial/skip_button"}]}])");
        game.Frame(2);
        return game.IsShown("SkipTutorial");
    };
    auto& settings = Engine::SettingsStore::Current();
    EXPECT_FALSE(isOffered());
    settings.SetText("TutorialLastPlayerID", "42");
    settings.SetText("TutorialSkip", "7");
    ASSERT_TRUE(isOffered() && game.Tap("SkipTutorial"));
    EXPECT_EQ(settings.GetText("TutorialSkip"), "42");
    EXPECT_FALSE(isOffered());
}

TEST(TutorialBattle, DeploysFallOnTheNextTickAndBrokenOnesAreIgnored) {
    const auto queue = UITutorialEnter::GetDeployQueue({{0.3f, 2, 7, 1},
                                                        {1.1f, 1, 7, 1},
                                                        {0.11f, 2, 7, 1},
                                                        {0.05f, 2, 7, 1},
                                                        {0, 2, 7, 1},
                                                        {2, 3, 7, 1},
                                                        {3, 2, 0, 1},
                                                        {4, 2, 7, 0}});
    std::set<int32_t> ticks;
    for (const auto& [tick, deploys] : queue)
        ticks.insert(tick);
    EXPECT_EQ(ticks, (std::set{1, 2, 3, 11}));
}

}  // namespace
}  // namespace Tavro
