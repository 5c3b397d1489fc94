/*
 * Lets computer players fight whole drill battles and checks that they never rest for long, then
 * calls their placement rule directly on a field prepared by hand. The battles need no socket,
 * only the tables that the fixture's world loads.
 */
#include "devserver/battles/computer_player.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "simulation/unit_base.h"
#include "support/servers/local_world.h"
#include "tables/account_rows.h"

namespace Tavro::DevServer {

using namespace Gameplay::Halvane;

class ComputerPlayers : public testing::Test {
protected:
    // The profession must have a row in the table; the battles below use 1 to 10.
    static Tools::Deck StarterDeck(int32_t profession) {
        const auto& row = *Rows::InitCardsSoParser::Instance()->TryGetData(profession);
        return {static_cast<HVProfession>(profession), 1, row.CardId};
    }

    LocalWorld _loadsTheTables;
};

TEST_F(ComputerPlayers, PlayOnWhetherTheyLeadOrCollapse) {
    // The second player keeps a pace of 60, so it meets one opponent with half of that and one
    // with more.
    for (const int32_t energyOfOther : {30, 100}) {
        for (int32_t seed = 1; seed <= 10; ++seed) {
            Tools::Deck other = StarterDeck(seed), own = StarterDeck(11 - seed);
            other.Pace = {energyOfOther};
            own.Pace = {60};
            Tools::DrillBattle battle(other, own, static_cast<uint64_t>(seed));
            battle.Seat(HVCamp::Player1, ComputerPlayer());
            battle.Seat(HVCamp::Player2, ComputerPlayer());
            battle.PlayToEnd();
            int32_t last = 0, longestRest = 0;
            for (const auto& [tick, commands] : battle.Field().CmdQueue) {
                // Only ticks in which Player2 (camp 2) deployed count. With cards at 50 and 180
                // and the end at 300 the rests are 50, 130 and 120, so the longest is 130.
                if (std::ranges::count(commands, 2, &HVDeployInfoData::OwnCamp) == 0) continue;
                longestRest = std::max(longestRest, tick - last);
                last = tick;
            }
            // The time from the last card to the end counts too, or a player that gave up early
            // would pass.
            longestRest = std::max(longestRest, battle.Field().CurTick - last);
            EXPECT_LT(longestRest, 200) << "seed " << seed << ", energy of the other " << energyOfOther;
        }
    }
}

TEST_F(ComputerPlayers, PutMonstersBeforeTheNearestEnemyOrIntoOpenLanes) {
    HVBattleField field;
    HVAIMachine planner(field);
    Foundation::Random random(1);
    const HVPlayerBattleStatus status(HVPlayerBattleStatusInfoData{.CampId = 2});
    const Tools::DrillSeat seat{status, field, planner, random};
    // Each order starts at x = 0.5, so any other value shows that the rule moved it.
    const auto place = [&seat] {
        HVDeployInfoTargetData order;
        order.OwnCamp = HVCamp::Player2;
        order.PosX = 0.5f;
        PlaceWhereItHelps(seat, order);
        return order;
    };
    // On an empty field the order stays where it was.
    EXPECT_EQ(place().PosX, 0.5f);

    const Vector2 point;
    field.SetRangeGrid({0.5f, BattleRules::Get().WorldMinY + 0.5f}, {&point, 1}, 1, HVCamp::Player2,
                       /*isTouchdown=*/true);
    EXPECT_NE(place().PosX, 0.5f) << "That lane is its own for good.";

    HVDeployInfoData walker{.OwnCamp = 1, .Card = HVBattleCardInfoData{100030200, 1}, .PosX = -2};
    ASSERT_TRUE(field.DeployByQueue(walker));
    EXPECT_NE(place().PosX, -2) << "It is far away.";
    // The walker is the only unit deployed, so the first in the map is the one to watch as it
    // advances towards Player2.
    while (field.UnitMap().begin()->second->GetPos().Y < 2)
        field.Step();
    const Vector2 enemy = field.UnitMap().begin()->second->GetPos();
    EXPECT_EQ(place().PosX, enemy.X);
    // Greater y is Player2's side, so the monster stands between the enemy and its own end.
    EXPECT_GT(place().PosY, enemy.Y);
}

}  // namespace Tavro::DevServer
