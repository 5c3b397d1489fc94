#include <gtest/gtest.h>

#include "battle/screens/sides.h"
#include "battle/session/modes/battle_adapter.h"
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
    EXPECT_TRUE(game.IsShown(field.Winner == HVCamp::Obeserver                       ? "Draw"
                             : field.Winner == HVBattleAgent::Instance().OwnerCamp ? "Victory"
                                                                                   : "Defeat"));
    game.Run(5);
    EXPECT_EQ(game.State(), "Battle") << "it waits for the tap";
    EXPECT_TRUE(TapThroughResult(game));
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
