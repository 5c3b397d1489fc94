#include <gtest/gtest.h>

#include "battle/screens/cards/ui_card_unit.h"
#include "battle/screens/hand/ui_energy_bar.h"
#include "framework/data_keys.h"
#include "support/game/whole_game.h"

namespace Tavro::Gameplay::Halvane {
namespace {

TEST(BattleSamples, HandEnergyBarAndChoiceOfArenaWorkWithoutABattle) {
    WholeGame game;
    game.FrameTime = 1.0 / 20;
    ASSERT_TRUE(game.StartAtScene("BattleSamples"));
    const auto& slots = *game.Find("Slots")->Get<UICardGroup>();
    game.Tap("Deal7");
    EXPECT_EQ(slots.CardAmount(), 7);
    game.Tap("Deal5");
    EXPECT_EQ(slots.CardAmount(), 5);

    const auto& bar = *game.Find("EnergyBar")->Get<UIEnergyBar>();
    game.Tap("Cells10");
    game.Tap("Cells6");
    game.Run(3);
    EXPECT_EQ(game.Find("Lines")->ChildCount(), 5u);
    EXPECT_EQ(bar.CurrentEnergy(), 6) << "it stops at its end";
    game.Tap("Pause");
    game.Tap("Use3");
    game.Run(1);
    EXPECT_EQ(bar.CurrentEnergy(), 3);

    using namespace Core::DataDepositorySystem;
    game.TapText("Forge");
    game.TapText("Harbour");
    EXPECT_EQ(DataDepositoryCenter::TryGetData(DataKeys::ArtSceneName), "BattleArt_Harbour");
    game.Tap("PaintEach");
    game.Screenshot("battle_samples");
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
