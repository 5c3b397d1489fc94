#include <gtest/gtest.h>

#include "battle/session/battle_agent.h"
#include "battle/session/observer_agent.h"
#include "engine/canvas/button.h"
#include "engine/canvas/input_field.h"
#include "engine/text/localisation.h"
#include "framework/message_cmd.h"
#include "net/session/service_agent.h"
#include "screens/replays/replay_summary.h"
#include "support/game/battles.h"
#include "support/game/lobby.h"
#include "support/game/playing.h"
#include "support/screenshots.h"
#include "support/servers/scripted_player.h"

namespace Tavro {
namespace {

TEST(Replays, AnAgeNamesOnlyTheUnitsThatItHasReached) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game));
    for (const auto& [language, seconds, text] : {std::tuple{"Chinese (Traditional)", 59, " 0分鐘前"},
                                                  {"Chinese (Traditional)", 5400, " 1小時30分鐘前"},
                                                  {"Chinese (Traditional)", 86400, "1天 0小時 0分鐘前"},
                                                  {"Chinese (Traditional)", -600, " 0分鐘前"},
                                                  {"English", 5400, "1 h 30 min ago"},
                                                  {"Japanese", 86400, "1日0時間0分前"}}) {
        Engine::Localisation::Current().SetLanguage(language);
        EXPECT_EQ(Gameplay::Halvane::ReplayAgeText(Foundation::TimeSpan::FromSeconds(seconds)), text);
    }
}

TEST(Replays, AShareIsRoundedAsTheBattlesResultWas) {
    for (const auto& [cells, field, text] : {std::tuple{100, 150, "66.67%"},
                                             {37, 150, "24.67%"},
                                             {37, 160, "23.12%"},
                                             {25, 160, "15.62%"},
                                             {39, 160, "24.38%"},
                                             {0, 160, "0.00%"}})
        EXPECT_EQ(Gameplay::Halvane::TerritoryShareText(cells, field), text);
}

TEST(Replays, WithoutBattlesOrAGuildTheListsSaySoAndASearchIsRefused) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game) && game.Tap("ReplaysEntry") && game.RunUntilShown("OwnReplays/Nothing"));
    ScreenshotScreen(game, "replays_empty");
    ASSERT_TRUE(game.Tap("LiveTab") && game.RunUntilShown("NoGuild"));
    ScreenshotScreen(game, "replays_live_empty");
    for (const auto& [id, message] : {std::pair{"123456789", "BadId"}, {"Bob", "BadId"}, {"1234567890", "NoTarget"}}) {
        game.Find("TargetId")->Get<Engine::InputField>()->SetContent(id);
        EXPECT_TRUE(game.Tap("SearchBattle") && game.RunUntilShown(message) && !game.IsShown("Searching")) << id;
    }
}

TEST(Replays, ListsThatDontComeCanBeAskedForAgain) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game));
    game.Servers.Fail("30/0=Silent");
    ASSERT_TRUE(game.Tap("ReplaysEntry") && game.RunUntilShown("OwnReplays/NotLoaded"));
    EXPECT_FALSE(game.IsShown("OwnReplays/Nothing"));
    ASSERT_TRUE(game.Tap("OwnReplays/LoadAgain") && game.RunUntilShown("OwnReplays/Nothing"));
    EXPECT_FALSE(game.IsShown("OwnReplays/NotLoaded"));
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
    game.Run(3);
    game.Screenshot("replay_battle");
}

TEST(Replays, WhoeverLeavesABattleWhileItLoadsComesBackToTheLobby) {
    WholeGame game;
    for (const char* name : {"Ann", "Bob"}) {
        game.Servers.AddPlayer(name);
        game.Servers.JoinGuild(name, "Lamplighters");
    }
    DevServer::ScriptedPlayer bob(game.Servers, "Bob"), cat(game.Servers, "Cat");
    for (auto* player : {&bob, &cat})
        player->Ask(Gameplay::SubsystemCategory::HVMatchSystem, Gameplay::Halvane::MatchCode::ReqMatchRank);
    ASSERT_TRUE(EnterLobby(game));
    for (const auto& [tab, entry] : {std::pair{"TopTab", "WatchReplay"}, {"LiveTab", "Observe"}}) {
        ASSERT_TRUE(game.Tap("ReplaysEntry") && game.Tap(tab) && game.Tap(entry));
        ASSERT_TRUE(game.RunUntil([&] { return game.Find("Quit"); }) && game.ShowsLoadingScreen());
        game.Press(Engine::Key::Escape);
        ASSERT_TRUE(game.RunUntilSettled("Lobby")) << entry;
    }
}

/// Ann in the lobby, and a battle of her guild's Bob with Cat, unless they still wait for her.
struct LateBattles : testing::Test {
    void SetUp() override {
        game.FrameTime = 0.05;
        for (const char* name : {"Ann", "Bob"}) {
            game.Servers.AddPlayer(name);
            game.Servers.JoinGuild(name, "Lamplighters");
        }
        bob.emplace(game.Servers, "Bob"), cat.emplace(game.Servers, "Cat");
    }
    void Fight() {
        for (auto* player : {&*bob, &*cat})
            player->Ask(Gameplay::SubsystemCategory::HVMatchSystem, Gameplay::Halvane::MatchCode::ReqMatchRank);
    }
    bool IsUsable(std::string_view button) { return game.Find(button)->Get<Engine::Button>()->IsInteractable(); }

    WholeGame game;
    std::optional<DevServer::ScriptedPlayer> bob, cat;
};

TEST_F(LateBattles, WhoWatchesIsAskedForOneBattleUntilItComesOrIsRefused) {
    Fight();
    ASSERT_TRUE(EnterLobby(game) && game.Tap("ReplaysEntry") && game.Tap("TopTab"));
    game.Servers.Fail("30/2=Refuse:5");
    ASSERT_TRUE(game.Tap("WatchReplay"));
    game.Run(1);
    EXPECT_TRUE(IsUsable("WatchReplay"));
    game.Servers.Fail("30/2=Delay:8000");
    ASSERT_TRUE(game.Tap("WatchReplay"));
    game.Run(6);
    EXPECT_FALSE(IsUsable("WatchReplay"));
    game.Screenshot("replays_awaited");
    ASSERT_TRUE(game.Tap("LiveTab") && game.RunUntilShown("Observe"));
    EXPECT_FALSE(IsUsable("Observe")) << "Both would be shown.";
    ASSERT_TRUE(RunUntilFighting(game));
    EXPECT_EQ(game.State(), "ReplayBattle");
}

TEST_F(LateBattles, WhoTapsOnWhileTheBattleOpensStaysInIt) {
    Fight();
    ASSERT_TRUE(EnterLobby(game) && game.Tap("ReplaysEntry") && game.Tap("LiveTab") && game.RunUntilShown("Observe"));
    const auto hasCome = [] { return Gameplay::Halvane::HVBattleAgent::Instance().IsFighterInfoReady; };
    ASSERT_TRUE(game.Tap("Observe") && game.RunUntil(hasCome));
    game.Servers.Fail("40/2=Delay:3000");
    while (auto* watch = game.Find("Observe")) {
        watch->Get<Engine::Button>()->Click();
        game.Frame();
    }
    ASSERT_TRUE(RunUntilFighting(game));
    game.Run(6);
    EXPECT_EQ(game.State(), "ObserverBattle");
}

TEST_F(LateBattles, ABattleWhosePageHasGoneIsNotShown) {
    Fight();
    ASSERT_TRUE(EnterLobby(game));
    for (const auto& [request, tab, entry] :
         {std::tuple{"30/2", "TopTab", "WatchReplay"}, {"40/2", "LiveTab", "Observe"}}) {
        SCOPED_TRACE(entry);
        ASSERT_TRUE(game.Tap("ReplaysEntry") && game.Tap(tab) && game.RunUntilShown(entry));
        game.Servers.Fail(Foundation::Format("{0}=Delay:3000", request));
        ASSERT_TRUE(game.Tap(entry) && game.Tap("ReplayPage/Back") && game.RunUntilGone("ReplayPage"));
        game.Run(6);
        EXPECT_EQ(game.State(), "Lobby");
    }
}

TEST_F(LateBattles, OneWhoseReservationIsBeingTakenBackIsNotShown) {
    ASSERT_TRUE(EnterLobby(game) && game.Tap("ReplaysEntry") && game.Tap("LiveTab") && game.Tap("Reserve") &&
                game.RunUntilShown("Searching"));
    game.Run(0.5);
    game.Servers.Fail("40/1=Delay:3000");
    ASSERT_TRUE(game.Tap("ReplayPage/Back") && game.RunUntilGone("ReplayPage"));
    Fight();
    game.Run(6);
    EXPECT_EQ(game.State(), "Lobby");
}

TEST_F(LateBattles, ABattleThatComesInTheMiddleOfAnotherLeavesThatWithoutAResult) {
    struct : Foundation::Tracked {
        bool HasEnding = false;
    } seen;
    Gameplay::MessageSystem::MessageCmd::PreBattleEnding.AddListener(
        &seen, [&seen](const Gameplay::MessageSystem::ReadyCollector&) { seen.HasEnding = true; });
    ASSERT_TRUE(EnterArcadeBattle(game));
    Gameplay::Halvane::HVMatchAgent::Instance().SendReqMatchRank();
    EXPECT_TRUE(game.RunUntilState("ReinitBattle") && RunUntilFighting(game));
    EXPECT_FALSE(seen.HasEnding);
}

TEST(Observing, OnlineGuildMembersAreListedAndCanBeReserved) {
    WholeGame game;
    for (const char* name : {"Ann", "Bob"}) {
        game.Servers.AddPlayer(name);
        game.Servers.JoinGuild(name, "Paper Moons");
    }
    DevServer::ScriptedPlayer bob(game.Servers, "Bob");
    ASSERT_TRUE(EnterLobby(game));
    ASSERT_TRUE(game.Tap("ReplaysEntry") && game.Tap("LiveTab") && game.RunUntilText("Bob"));
    ASSERT_TRUE(game.Tap("Reserve") && game.RunUntilShown("Searching"));
    ScreenshotScreen(game, "replays_live");
    Gameplay::Halvane::HVObserverAgent::Instance().SendReqJoin(game.Servers.IdOf("Bob"), 1, "");
    for (int times = 0; times < 3; ++times)
        ASSERT_TRUE(game.Tap("Reserve"));
    game.Run(0.5);
    EXPECT_TRUE(game.IsShown("Searching") && !game.IsShown("Refused")) << "A new search takes the old one's place.";
    ASSERT_TRUE(game.Tap("CancelSearch") && game.RunUntilGone("Searching"));
    for (int visit = 0; visit < 2; ++visit) {
        ASSERT_TRUE(game.Tap("Reserve") && game.RunUntilShown("Searching"));
        game.Run(0.5);
        EXPECT_FALSE(game.IsShown("Refused")) << "The last visit's reservation is still there.";
        ASSERT_TRUE(game.Tap("ReplayPage/Back") && game.Tap("ReplaysEntry") && game.Tap("LiveTab"));
    }
}

TEST(Observing, TheServersKeepTheReservationThatIsShownHoweverTheyAnswer) {
    using Gameplay::Halvane::HVObserverAck;
    struct Unregistering : Foundation::Tracked {
        std::optional<HVObserverAck> Answer;
    };
    struct Case {
        const char* Fault;  ///< once there is a reservation; 40/0 makes one, 40/1 gives it up
        std::vector<const char*> Taps;
        bool IsReserved;
    };
    WholeGame game;
    for (const char* name : {"Ann", "Bob"}) {
        game.Servers.AddPlayer(name);
        game.Servers.JoinGuild(name, "Paper Moons");
    }
    DevServer::ScriptedPlayer bob(game.Servers, "Bob");
    ASSERT_TRUE(EnterLobby(game));
    auto& observers = Gameplay::Halvane::HVObserverAgent::Instance();
    constexpr const char* Leave = "ReplayPage/Back";
    for (const auto& [fault, taps, isReserved] :
         {Case{"40/1=Delay:300*2", {"CancelSearch", "Reserve"}, true},
          {"40/1=Delay:300", {"CancelSearch", "Reserve", "CancelSearch"}, false},
          {"40/1=Delay:2000", {Leave, "ReplaysEntry", "LiveTab", "Reserve"}, true},
          {"40/0=Delay:2000", {"CancelSearch", "Reserve", Leave, "ReplaysEntry", "LiveTab"}, false},
          {"40/0=Silent", {"CancelSearch", "Reserve"}, false},
          {"40/1=Silent", {"CancelSearch"}, false},
          {"40/1=Silent", {Leave, "ReplaysEntry", "LiveTab"}, false}}) {
        SCOPED_TRACE(Foundation::Format("{0}, {1} taps", fault, taps.size()));
        ASSERT_TRUE(game.Tap("ReplaysEntry") && game.Tap("LiveTab") && game.Tap("Reserve"));
        game.Run(1);  // the entry to the page has to rest
        game.Servers.Fail(fault);
        for (const char* name : taps)
            ASSERT_TRUE(game.Tap(name)) << name;
        const bool isSilent = std::string_view(fault).ends_with("Silent");
        game.Run(isSilent ? Gameplay::Core::ServiceSystem::ServiceAgent::LongestPause + 1 : 6);
        EXPECT_EQ(game.IsShown("Searching"), isReserved);

        Unregistering last;
        observers.OnRespUnregisterAck.Add(&last, [&last](HVObserverAck ack) { last.Answer = ack; });
        observers.SendReqUnregister();
        ASSERT_TRUE(game.RunUntil([&] { return last.Answer.has_value(); }));
        EXPECT_EQ(last.Answer, isReserved ? HVObserverAck::Success : HVObserverAck::NotRegistered);
        ASSERT_TRUE(game.Tap(Leave) && game.RunUntilGone("ReplayPage"));
        game.Run(0.5);
    }

    for (int visit = 0; visit < 2; ++visit) {
        ASSERT_TRUE(game.Tap("ReplaysEntry") && game.Tap("LiveTab"));
        EXPECT_FALSE(game.IsShown("Searching")) << "New servers know of no reservation.";
        game.Find("TargetId")->Get<Engine::InputField>()->SetContent(std::to_string(game.Servers.IdOf("Bob")));
        ASSERT_TRUE(game.Tap("SearchBattle") && game.RunUntilShown("Searching"));
        game.Run(0.5);
        EXPECT_TRUE(game.IsShown("Searching") && !game.IsShown("Refused"));
        game.Servers.Restart();
        ASSERT_TRUE(game.Confirm() && ReturnToLobby(game));
    }
}

}  // namespace
}  // namespace Tavro
