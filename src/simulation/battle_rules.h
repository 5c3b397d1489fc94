#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "foundation/enum_names.h"
#include "records/battle_enums.h"
#include "simulation/sim_math.h"

namespace Tavro::Gameplay::Halvane {

/// A cell of the territory grid: column and row, from Player1's left corner.
struct HVGridPos {
    int32_t X = 0;
    int32_t Y = 0;

    friend bool operator==(HVGridPos, HVGridPos) = default;
};
std::string ToText(const HVGridPos& cell);

/// Whose a territory cell is; a fixed one is safe from walkers.
TAVRO_ENUM(HVGridValue, uint8_t, None = 0, Player1 = 1, Player2 = 2, Player1Fixed = 3, Player2Fixed = 4)

/// How a camp moves: from its own end line to the far one.
struct HVMoveInfo {
    float YStart = 0.0f;
    float YEnd = 0.0f;
    float YSpeedFactor = 0.0f;
    /// Where a missile fired from behind the camp's own end starts.
    Vector2 MissileStartPos;
};

/// The constants of every battle: those fixed in code, and those computed once from the parameter table.
class BattleRules {
public:
    static constexpr int32_t WorldStepHz = 10;
    static constexpr float WorldStepDeltaSec = 0.1f;
    static constexpr int32_t WorldStepDeltaMs = 100;
    static constexpr int32_t BadTickDiffMs = 50;
    static constexpr int32_t PhysicsStepsPerTick = 6;
    static constexpr float PhysicsDeltaSec = 1.0f / 60.0f;
    static constexpr int32_t WorldVelocityIter = 5;
    static constexpr int32_t WorldPositionIter = 5;
    static constexpr bool WorldDoSleep = true;
    static constexpr int32_t PlayerNum = 2;
    static constexpr float SecsThreshold = 0.001f;
    static constexpr float DistThreshold = 0.01f;
    static constexpr int32_t FixFloatDigit = 2;
    static constexpr float TouchdownThreshold = 0.05f;
    static constexpr float DeployBoundShift = 0.01f;
    static constexpr float MissileFromSkyHeight = 25.0f;
    static constexpr float BashDistRadiusBase = 0.25f;
    static constexpr int32_t ManaRegenFactorNormal = 10000;

    /// Computed on first use; throws when the parameter table lacks a row or value.
    static const BattleRules& Get();
    /// Has them computed anew on their next use, as another parameter table is loaded. No battle field may exist.
    static void Forget();

    int32_t GridYInitNum = 0;
    int32_t ConservationAreaRowNum = 0;
    int64_t DelayStartMs = 0;
    int32_t TickManaBoost = 0;
    int32_t TickEnd = 0;
    int32_t ManaRegenFactorBoost = 0;
    int32_t GridXNum = 0;
    int32_t GridYNum = 0;
    int32_t GridTotalNum = 0;
    float WorldWidth = 0.0f;
    float WorldHeight = 0.0f;
    float AttackRangeExtend = 0.0f;
    float WorldMinX = 0.0f;
    float WorldMaxX = 0.0f;
    float WorldMinY = 0.0f;
    float WorldMaxY = 0.0f;
    float WorldMinXForDeploy = 0.0f;
    float WorldMaxXForDeploy = 0.0f;
    float WorldMinYForDeploy = 0.0f;
    float WorldMaxYForDeploy = 0.0f;
    float GridXSize = 0.0f;
    float GridYSize = 0.0f;
    int32_t WinGridNum = 0;
    float WinCountDownSec = 0.0f;
    float MissileFromBehindYPosOffset = 0.0f;
    /// The centre of every cell, column by column.
    std::vector<Vector2> GridPosMapping;
    /// By camp; the observers' entry moves nowhere.
    std::array<HVMoveInfo, 3> MoveInfoMap;

    const HVMoveInfo& MoveInfo(HVCamp camp) const { return MoveInfoMap[static_cast<size_t>(camp)]; }
    /// The cell under a position, or the nearest one. False when the position lies on the cell's lower border.
    bool GetGridByPos(Vector2 position, HVGridPos& cell) const {
        const float x = (position.X - WorldMinX) / GridXSize;
        const float y = (position.Y - WorldMinY) / GridYSize;
        cell = {IndexBelow(GridXNum, x), IndexBelow(GridYNum, y)};
        return std::abs(x - static_cast<float>(cell.X)) >= 0.01f && std::abs(y - static_cast<float>(cell.Y)) >= 0.01f;
    }
    bool IsGridPosValid(HVGridPos cell) const {
        return cell.X >= 0 && cell.X < GridXNum && cell.Y >= 0 && cell.Y < GridYNum;
    }
    /// Where a valid cell stands in a list of cells, column by column.
    size_t CellIndex(HVGridPos cell) const {
        return static_cast<size_t>(cell.X) * static_cast<size_t>(GridYNum) + static_cast<size_t>(cell.Y);
    }

private:
    BattleRules();

    /// The integer part, within 0 and count - 1; 0 for what is not a number.
    static int32_t IndexBelow(int32_t count, float value) {
        return static_cast<int32_t>(std::max(0.0f, std::min(value, static_cast<float>(count - 1))));
    }
};

}  // namespace Tavro::Gameplay::Halvane
