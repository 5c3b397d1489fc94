#include <gtest/gtest.h>

#include <algorithm>

#include "battle/screens/sides.h"
#include "battle/session/modes/battle_adapter.h"
#include "battle/session/replay_agent.h"
#include "battle/views/markers/unit_base_marker.h"
#include "battle/views/units/unit_managers.h"
#include "records/match_records.h"
#include "support/game/playing.h"

namespace Tavro::Gameplay::Halvane {
namespace {

TEST(PlayedBattle, ARankedBattleGoesFromItsOpeningThroughItsResultToTheLobby) {
    WholeGame game;
    game.FrameTime = 1.0 / 20;
    ASSERT_TRUE(EnterLobby(game));
    HVMatchAgent::Instance().SendReqMatchRank();
    ASSERT_TRUE(game.RunUntilShown("Versus", 60));
    game.Run(1);
    EXPECT_EQ(game.TextOf("OwnName"), "Ann");
    ScreenshotScreen(game, "battle_opening");
    ASSERT_TRUE(RunUntilFighting(game));
    game.Run(0.3);
    game.Screenshot("battle_start");

    const auto& field = *HVBattleAgent::Instance().BattleField();
    Finger finger;
    const auto playUntil = [&](float secondsLeft) {
        const auto isTime = [&] {
            finger.Step();
            return static_cast<float>(field.CurTick) / 10 >= HVBattleField::GetTickEndTime() - secondsLeft &&
                   !Engine::Input::Current().IsPointerDown();
        };
        return game.RunUntil(isTime, 300);
    };
    ASSERT_TRUE(playUntil(HVBattleField::GetTickEndTime() - 25));
    EXPECT_GE(finger.Drops(), 3);
    ScreenshotScreen(game, "battle");
    ASSERT_TRUE(PlayUntilBattleEnd(game));

    ASSERT_TRUE(game.RunUntilShown("Continue"));
    ScreenshotScreen(game, "battle_result");
    const auto result = BaseAdapter::Instance().GetGameplayResultInfo();
    ASSERT_TRUE(result);
    EXPECT_EQ(game.TextOf("RankChange"), std::to_string(std::abs(result->ToRankScore - result->FromRankScore)));
    EXPECT_EQ(game.TextOf("OwnShare/Integer"), std::to_string(static_cast<int>(CurrentShares().Own)));
    EXPECT_TRUE(game.IsShown(field.Winner == HVCamp::Obeserver                     ? "Draw"
                             : field.Winner == HVBattleAgent::Instance().OwnerCamp ? "Victory"
                                                                                   : "Defeat"));
    game.Run(5);
    EXPECT_EQ(game.State(), "Battle") << "it waits for the tap";
    ASSERT_TRUE(TapThroughResult(game));

    auto& replays = HVReplayAgent::Instance();
    replays.SendReqRetrieve();
    ASSERT_TRUE(game.RunUntil([&] { return !replays.ReplayList().empty(); }));
    replays.SendReqGetOneReplay(replays.ReplayList().front().ReplayId);
    ASSERT_TRUE(RunUntilFighting(game));
    game.Run(25);
    ScreenshotScreen(game, "battle_replay");
    game.Press(Engine::Key::Escape);  // the back key leaves as the button does
    EXPECT_TRUE(game.RunUntilSettled("Lobby"));
}

// The servers begin after a minute without who is still loading.
TEST(PlayedBattle, WhoLoadsForLongSeesWhatStandsOnTheFieldOrHowTheBattleEnded) {
    for (const double loadingSeconds : {75, 200}) {
        SCOPED_TRACE(loadingSeconds);
        WholeGame game;
        game.FrameTime = 0.1;
        DevServer::ScriptedPlayer bob(game.Servers, "Bob");
        ASSERT_TRUE(EnterLobby(game));
        auto& agent = HVBattleAgent::Instance();
        bob.Ask(SubsystemCategory::HVMatchSystem, MatchCode::ReqMatchRank);
        HVMatchAgent::Instance().SendReqMatchRank();
        ASSERT_TRUE(game.RunUntil([&] { return agent.IsMiscInfoReady && agent.IsFighterInfoReady; }));
        for (double seconds = 0; seconds < loadingSeconds; seconds += game.FrameTime) {
            agent.IsMiscInfoReady = false;  // the first step of the loading waits for it
            if (bob.TicksHeard == 50) bob.PlayCard(0, 1, -6);
            game.Frame();
        }
        agent.IsMiscInfoReady = true;
        ASSERT_TRUE(RunUntilFighting(game));
        if (loadingSeconds > 100) {
            EXPECT_TRUE(TapThroughResult(game));
            continue;
        }
        ASSERT_TRUE(game.RunUntil([&] { return agent.BattleField()->CurTick > 60; }));
        EXPECT_FALSE(agent.BattleField()->UnitMap().empty());
        for (const auto& [uid, unit] : agent.BattleField()->UnitMap())
            EXPECT_TRUE(EntityUnitManager::TryGetEntityUnit(uid)) << uid;
    }
}

TEST(PlayedBattle, ACardThatIsHeldWhenTheBattleEndsLeavesTheFieldAndIsNoErrorWhenLetGo) {
    WholeGame game;
    game.FrameTime = 0.1;
    ASSERT_TRUE(EnterMatchedBattle(game));
    game.Run(20);
    DragCard(game, 0, {0, -6.5f}, /*release=*/false);
    const auto isAimed = [] {
        const auto types = {HVUnitType::Monster, HVUnitType::Totem, HVUnitType::Spell};
        return std::ranges::any_of(types, [](auto type) { return UnitBaseMarker::Instance(type)->IsActive(); });
    };
    EXPECT_TRUE(isAimed());
    HVBattleAgent::Instance().OnBattleResult();
    ASSERT_TRUE(game.RunUntilShown("StopBanner"));
    EXPECT_FALSE(isAimed());
    EXPECT_EQ(PlayersHand()->HandCardUI()->CurrentSelect(), -1);
    game.Release(ScreenPointOf({0, -6.5f}));
    game.Run(1);
    EXPECT_EQ(game.TakeErrors(), 0);
}

TEST(PlayedBattle, OnlyADropOnTheFieldPlaysACardAlsoWhileTheLastOneIsStillReplaced) {
    WholeGame game;
    ASSERT_TRUE(EnterArcadeBattle(game, {.HasEndlessEnergy = true}));
    game.Run(1);
    const CardPtr first = CardInSlot(0), last = CardInSlot(3), next = PlayersHand()->GameDeck()->NextCards().front();
    game.Drag(ScreenPointOfSlot(0), game.PlaceOf("NextCard"));
    game.Run(0.5);
    EXPECT_EQ(CardInSlot(0), first);
    EXPECT_EQ(PlayersHand()->HandCardUI()->CurrentSelect(), 1);

    DragCard(game, 3, {-2, -6});
    DragCard(game, 0, {2, -6}, /*release=*/false);
    game.Run(1);
    EXPECT_EQ(CardInSlot(3), next);
    game.Screenshot("battle_drag");
    game.Release(ScreenPointOf({2, -6}));
    game.Run(0.5);
    EXPECT_EQ(SlotOfCard(first->ID), -1);
    EXPECT_EQ(SlotOfCard(last->ID), -1);

    game.Tap("EmoteButton");
    game.Tap("EmoteList/Laugh");
    game.Run(0.5);
    EXPECT_FALSE(game.IsShown("EmoteList"));
    ASSERT_EQ(game.Find("OwnEmote")->ChildCount(), 1u);

    EndArcadeBattle(HVCamp::Player1);
    ASSERT_TRUE(game.RunUntilShown("Victory"));
    EXPECT_TRUE(TapThroughResult(game));
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
