/*
 * Keeps the grid of territory, who owns each cell, and the countdown to a win by territory.
 * Changes of ownership end in ChangeSingleGrid, which protects fixed cells, raises the event and
 * keeps the counts per value in step with the array. CalcGrid needs only those counts, so it never
 * scans the grid. ResetGrids must run first, since it fills both the array and the counts.
 */
#include "simulation/battle_field.h"
#include "simulation/monster.h"

namespace Tavro::Gameplay::Halvane {

namespace {

bool IsFixed(HVGridValue value) { return value == HVGridValue::Player1Fixed || value == HVGridValue::Player2Fixed; }

}  // namespace

bool HVBattleField::GetGridByPos(Vector2 position, HVGridPos& cell) {
    return BattleRules::Get().GetGridByPos(position, cell);
}

Vector2 HVBattleField::GetPosByGrid(HVGridPos cell) {
    const auto& rules = BattleRules::Get();
    // An invalid cell is logged in detail and yields a default position, so the caller cannot tell
    // the failure from the result alone.
    if (rules.IsGridPosValid(cell)) return rules.GridPosMapping[rules.CellIndex(cell)];
    auto& logger = Foundation::ShareLogger::Instance();
    logger.Error("[CalcPosByGrid] Error: {0}", "no such cell");
    logger.Error("[CalcPosByGrid] gridPos: {0}", cell);
    logger.Error("[CalcPosByGrid] gridPos.X: {0}", cell.X);
    logger.Error("[CalcPosByGrid] gridPos.Y: {0}", cell.Y);
    logger.Error("[CalcPosByGrid] GridPosMapping.Count: {0}", rules.GridXNum);
    if (cell.X >= 0 && cell.X < rules.GridXNum) {
        logger.Error("[CalcPosByGrid] GridPosMapping[x].Count: {0}", rules.GridYNum);
    }
    return {};
}

HVGridValue HVBattleField::GetGridValueByPos(Vector2 position) const {
    HVGridPos cell;
    _rules.GetGridByPos(position, cell);
    return GetGridValue(cell);
}

HVCamp HVBattleField::GetGridCampByGridValue(HVGridValue value) {
    switch (value) {
        case HVGridValue::None: return HVCamp::Obeserver;
        case HVGridValue::Player1:
        case HVGridValue::Player1Fixed: return HVCamp::Player1;
        default: return HVCamp::Player2;
    }
}

float HVBattleField::CalcGridNumPercent(int32_t count) {
    return static_cast<float>(count) / static_cast<float>(BattleRules::Get().GridTotalNum) * 100.0f;
}

void HVBattleField::ResetGrids() {
    _gridArray.clear();
    _gridCountMap.fill(0);
    for (int32_t x = 0; x < _rules.GridXNum; ++x) {
        for (int32_t y = 0; y < _rules.GridYNum; ++y) {
            // With 10 rows and 3 initial ones, rows 0 to 2 go to Player1, 3 to 6 to nobody and 7
            // to 9 to Player2.
            const auto value = y < _rules.GridYInitNum                     ? HVGridValue::Player1
                               : y < _rules.GridYNum - _rules.GridYInitNum ? HVGridValue::None
                                                                           : HVGridValue::Player2;
            // Cells are appended column by column, and CellIndex has to follow the same order.
            _gridArray.push_back(value);
            ++_gridCountMap[static_cast<size_t>(value)];
        }
    }
}

// Returns true once one player has held enough cells for the whole countdown. Each call takes one
// simulation step off the remaining time, so it belongs in a tick exactly once. Player1 is tested
// first if both reach the threshold.
bool HVBattleField::CalcGrid() {
    const auto count = [this](HVGridValue value) { return _gridCountMap[static_cast<size_t>(value)]; };
    _gridP1 = count(HVGridValue::Player1) + count(HVGridValue::Player1Fixed);
    _gridP2 = count(HVGridValue::Player2) + count(HVGridValue::Player2Fixed);
    const auto leader = _gridP1 >= _rules.WinGridNum   ? HVCamp::Player1
                        : _gridP2 >= _rules.WinGridNum ? HVCamp::Player2
                                                       : HVCamp::Obeserver;
    // Any change of leader, also to nobody, restores the full time, and this call takes nothing
    // off. With 3 seconds and steps of 0.5, the first call sets 3 and the seventh returns true.
    if (leader != _winCountdownPlayer) {
        _winCountdownPlayer = leader;
        Logger->Debug("[{0}.CalcGrid] WinCountdownPlayer become {1}", *this, leader);
        _winCountdownSecsRemain = _rules.WinCountDownSec;
        return false;
    }
    if (leader == HVCamp::Obeserver) return false;
    _winCountdownSecsRemain -= BattleRules::WorldStepDeltaSec;
    if (_winCountdownSecsRemain > 0.0f) return false;
    Logger->Debug("[{0}.CalcGrid] winner is {1}", *this, leader);
    return true;
}

void HVBattleField::TakeTerritory(HVMonster& monster) {
    const auto& record = *monster.EntityUnitData;
    // Touchdown takes precedence over the normal trail. A mind-controlled monster near the end
    // does not score, but can still claim the cells around it.
    if (monster.DistBetweenEnd() < BattleRules::TouchdownThreshold && !monster.IsMindControlled()) {
        SetTouchDown(monster);
    } else if (record.IsGround() && record.TerritoryRange > 0.0f) {
        SetRangeGrid(monster.GetPos(), record.TerritoryCover, monster.Scale, monster.OwnCamp, false);
    }
}

void HVBattleField::SetRangeGrid(Vector2 centre, std::span<const Vector2> cover, float scale, HVCamp camp,
                                 bool isTouchdown) {
    SetGridByAction(centre, cover, scale, [&](HVGridPos cell) { SetGrid(cell, camp, isTouchdown, false); });
}

void HVBattleField::SetGrid(HVGridPos cell, HVCamp camp, bool isSetLineGrid, bool allowUnfix) {
    const bool isPlayer1 = camp == HVCamp::Player1;
    if (isSetLineGrid) {
        // A touchdown uses only the column of the cell; its row does not matter.
        ChangeLineGrid(cell.X, isPlayer1 ? HVGridValue::Player1Fixed : HVGridValue::Player2Fixed, allowUnfix);
    } else {
        ChangeSingleGrid(cell, isPlayer1 ? HVGridValue::Player1 : HVGridValue::Player2, allowUnfix);
    }
}

void HVBattleField::ChangeLineGrid(int32_t column, HVGridValue value, bool allowUnfix) {
    for (int32_t row = 0; row < _rules.GridYNum; ++row)
        ChangeSingleGrid({column, row}, value, allowUnfix);
}

void HVBattleField::ChangeSingleGrid(HVGridPos cell, HVGridValue value, bool allowUnfix) {
    const HVGridValue old = GetGridValue(cell);
    if (old == value) return;
    // A fixed cell refuses a plain value unless unfixing is allowed, but accepts the other
    // player's fixed one: Player1Fixed withstands Player2 and yields to Player2Fixed.
    if (!allowUnfix && IsFixed(old) && (value == HVGridValue::Player1 || value == HVGridValue::Player2)) return;
    _gridArray[_rules.CellIndex(cell)] = value;
    Raise(OnGridChangeEvent, cell, value);
    // One count goes down and one goes up, so their sum stays the number of cells. Writing to the
    // array elsewhere without this would mislead CalcGrid.
    --_gridCountMap[static_cast<size_t>(old)];
    ++_gridCountMap[static_cast<size_t>(value)];
}

void HVBattleField::UnfixLineGrid(HVGridPos cell, HVCamp camp) {
    const HVGridValue value = GetGridValue(cell);
    if (camp == HVCamp::Player1) {
        // One fixed cell releases its whole column: if cell (4, 7) is Player1Fixed, all of column
        // 4 becomes Player1. Unfixing must be allowed here, or ChangeSingleGrid would refuse the
        // plain value.
        if (value == HVGridValue::Player1Fixed) ChangeLineGrid(cell.X, HVGridValue::Player1, true);
    } else if (camp != HVCamp::Player2 || value == HVGridValue::Player2Fixed) {
        ChangeLineGrid(cell.X, HVGridValue::Player2, true);
    }
}

}  // namespace Tavro::Gameplay::Halvane
