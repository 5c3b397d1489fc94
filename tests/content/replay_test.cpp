/*
 * Plays twenty battles from fixed seeds, then replays each from the command queue its field holds
 * after playing, and expects equal ticks from both.
 */
#include <gtest/gtest.h>

#include "support/battle/random_battle.h"
#include "support/paths.h"
#include "tables/battle_data.h"

namespace Tavro::Gameplay::Halvane {

TEST(Replay, GoesTickByTickAsTheBattleDidWhateverIsPlayed) {
    ASSERT_TRUE(AttributeData::LoadGameData(BinaryDir() / "content/tables").empty());
    for (uint64_t seed = 0; seed < 20; ++seed) {
        RandomBattle battle(seed);
        const auto ticks = battle.Play();
        EXPECT_EQ(RandomBattle::Replay(battle.Field.CmdQueue), ticks) << "battle " << seed;
    }
}

}  // namespace Tavro::Gameplay::Halvane
