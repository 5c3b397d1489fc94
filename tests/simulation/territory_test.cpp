/*
 * Checks how positions map to cells and how cells change hands. The field is 10 columns by 16 rows
 * of unit size around the origin, with row 0 at y = -8. SetRangeGrid gives cells to a camp, and a
 * step afterwards counts them and runs the countdown of a camp that holds enough. A touch-down
 * fixes a whole column, which later walkers can't take back.
 */
#include "battle_fixture.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Territory = BattleFixture;

// The column is x + 5 and the row y + 8, both rounded down and kept within the field: x = 8 gives
// column 9. A position on the lower border of a cell, or barely above it, still reports that cell
// but returns false; 0.005 is too close and 0.02 is far enough.
TEST_F(Territory, PositionsFallIntoCellsAndTheirLowerBordersIntoNone) {
    const struct {
        Vector2 Position;
        HVGridPos Cell;
        bool IsInside;
    } cases[] = {
        {{-4.5f, -7.5f}, {0, 0}, true},  {{4.99f, 7.99f}, {9, 15}, true}, {{0.0f, 0.5f}, {5, 8}, false},
        {{0.005f, 0.5f}, {5, 8}, false}, {{0.02f, 0.5f}, {5, 8}, true},   {{0.5f, 2.0f}, {5, 10}, false},
        {{8.0f, 0.5f}, {9, 8}, true},    {{-9.0f, -20.0f}, {0, 0}, true}, {{1e30f, -1e30f}, {9, 0}, true},
        {{5.0f, 0.5f}, {9, 8}, true},
    };
    for (const auto& [position, cell, isInside] : cases) {
        HVGridPos found;
        EXPECT_EQ(HVBattleField::GetGridByPos(position, found), isInside) << position.X << ", " << position.Y;
        EXPECT_EQ(found, cell) << position.X << ", " << position.Y;
    }
}

TEST_F(Territory, HoldingEnoughOfItForTheCountdownWinsTheBattle) {
    HVBattleField field;
    const auto take = [&](HVCamp camp, float radius) {
        field.SetRangeGrid({}, HVUtility::GenTerritoryCover(radius), 1.0f, camp, false);
    };
    take(HVCamp::Player2, 10.0f);
    Step(field);
    EXPECT_EQ(field.WinCountdownPlayer(), HVCamp::Player2);
    EXPECT_EQ(field.WinCountdownSecsRemain(), 10.0f);
    // Uses up half of Player2's ten seconds, so a countdown that merely went on would show about 5
    // after the change of leader.
    Step(field, 50);
    take(HVCamp::Player1, 10.0f);
    Step(field);
    EXPECT_EQ(field.WinCountdownPlayer(), HVCamp::Player1);
    EXPECT_EQ(field.WinCountdownSecsRemain(), 10.0f) << "a new leader has the whole time before it";
    // Ten seconds are 100 ticks: 99 don't end the battle and the next one does.
    Step(field, 99);
    EXPECT_FALSE(field.IsBattleEnd);
    Step(field);
    EXPECT_TRUE(field.IsBattleEnd);
    EXPECT_TRUE(field.IsCallGame);
    EXPECT_EQ(field.Winner, HVCamp::Player1);
}

TEST_F(Territory, WalkersNeverTakeFixedColumnsButAnotherTouchDownDoes) {
    HVBattleField field;
    const std::vector<Vector2> here = {{0.0f, 0.0f}};
    const auto valueAfter = [&](HVCamp camp, bool isTouchdown) {
        field.SetRangeGrid({0.5f, 0.5f}, here, 1.0f, camp, isTouchdown);
        // Asks for row 3 while the unit stands in row 8 of the same column. The cell therefore
        // changes only if the whole column is taken.
        return field.GetGridValue({5, 3});
    };
    EXPECT_EQ(valueAfter(HVCamp::Player1, false), HVGridValue::None) << "a walker takes only where it stands";
    EXPECT_EQ(valueAfter(HVCamp::Player1, true), HVGridValue::Player1Fixed);
    EXPECT_EQ(valueAfter(HVCamp::Player2, false), HVGridValue::Player1Fixed);
    EXPECT_EQ(valueAfter(HVCamp::Player2, true), HVGridValue::Player2Fixed);
    Step(field);
    // Column 5 gives its 16 cells to Player2. In each of the other nine columns both camps still
    // have their two cells from the start.
    EXPECT_EQ(field.GridP2(), 9 * 2 + 16);
    EXPECT_EQ(field.GridP1(), 9 * 2);
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
