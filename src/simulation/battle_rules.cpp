/*
 * Holds the battle's constants in one shared object, read from the parameter table. Get builds it
 * on first use and Forget drops it, so that the next Get reads the table again. The constructor
 * checks the grid and field sizes before it derives bounds, cell sizes, the winning count and the
 * cell centres from them.
 */
#include "simulation/battle_rules.h"

#include <memory>
#include <stdexcept>

#include "foundation/format.h"
#include "simulation/catalogue/game_parameters.h"

namespace Tavro::Gameplay::Halvane {

namespace {

std::unique_ptr<const BattleRules>& Shared() {
    static std::unique_ptr<const BattleRules> rules;
    return rules;
}

}  // namespace

std::string ToText(const HVGridPos& cell) { return Foundation::Format("HVGridPos({0}, {1})", cell.X, cell.Y); }

const BattleRules& BattleRules::Get() {
    auto& rules = Shared();
    // If the constructor throws, the pointer stays empty and the next call tries again.
    if (!rules) rules.reset(new BattleRules);
    return *rules;
}

// References handed out by Get must not be used after this.
void BattleRules::Forget() { Shared().reset(); }

BattleRules::BattleRules() {
    using enum ParamType;
    using Table = HVParameterAttrDataPostLoader;
    GridYInitNum = Table::Param(HVBattlefieldGridConst, 0);
    ConservationAreaRowNum = Table::Param(HVBattlefieldGridConst, 1);
    DelayStartMs = Table::Param(HVBattlefieldTimeConst, 0);
    TickManaBoost = Table::Param(HVBattleFieldConst, 5);
    TickEnd = Table::Param(HVBattleFieldConst, 6);
    ManaRegenFactorBoost = Table::Param(HVBattleFieldConst, 9);
    GridXNum = Table::Param(HVBattleFieldConst, 7);
    GridYNum = Table::Param(HVBattleFieldConst, 8);
    // Keeps the product below within a million cells and the later divisions by these counts away
    // from zero.
    if (GridXNum < 1 || GridXNum > 1000 || GridYNum < 1 || GridYNum > 1000) {
        throw std::runtime_error(
            Foundation::Format("The parameter table has a grid of {0} x {1} cells.", GridXNum, GridYNum));
    }
    GridTotalNum = GridXNum * GridYNum;
    WorldWidth = Table::Param10(HVBattleFieldSizeX);
    WorldHeight = Table::Param10(HVBattleFieldSizeY);
    // Written as a negated range so that NaN, which fails every comparison, is refused as well.
    if (!(WorldWidth > 0.0f && WorldWidth <= 1000.0f && WorldHeight > 0.0f && WorldHeight <= 1000.0f)) {
        throw std::runtime_error(
            Foundation::Format("The parameter table has a field of {0} x {1}.", WorldWidth, WorldHeight));
    }
    AttackRangeExtend = Table::Param10(HVAttackRangeExtend);

    // The field is centred on the origin.
    WorldMinX = -WorldWidth * 0.5f;
    WorldMaxX = WorldWidth * 0.5f;
    WorldMinY = -WorldHeight * 0.5f;
    WorldMaxY = WorldHeight * 0.5f;
    WorldMinXForDeploy = WorldMinX + DeployBoundShift;
    WorldMaxXForDeploy = WorldMaxX - DeployBoundShift;
    WorldMinYForDeploy = WorldMinY + DeployBoundShift;
    WorldMaxYForDeploy = WorldMaxY - DeployBoundShift;
    GridXSize = WorldWidth / static_cast<float>(GridXNum);
    GridYSize = WorldHeight / static_cast<float>(GridYNum);

    const float winShare = static_cast<float>(Table::Param(HVBattleFieldConst, 0)) / 100.0f;
    // Rounded up, so the share is fully reached: 50 percent of 25 cells needs 13.
    WinGridNum = TruncateToInt(std::ceil(winShare * static_cast<float>(GridTotalNum)));
    WinCountDownSec = static_cast<float>(Table::Param(HVBattleFieldConst, 1));
    MissileFromBehindYPosOffset = static_cast<float>(Table::Param(HVBattleFieldConst, 2));

    const Vector2 behindPlayer1{0.0f, WorldMinY - MissileFromBehindYPosOffset};
    const Vector2 behindPlayer2{0.0f, WorldMaxY + MissileFromBehindYPosOffset};
    // The camps mirror each other: Player1 goes from the lowest Y upwards, Player2 from the
    // highest downwards, each with its missile start behind its own edge.
    MoveInfoMap[static_cast<size_t>(HVCamp::Player1)] = {WorldMinY, WorldMaxY, 1.0f, behindPlayer1};
    MoveInfoMap[static_cast<size_t>(HVCamp::Player2)] = {WorldMaxY, WorldMinY, -1.0f, behindPlayer2};

    GridPosMapping.reserve(static_cast<size_t>(GridTotalNum));
    for (int32_t x = 0; x < GridXNum; ++x) {
        // Y runs fastest, so cell (x, y) lies at x * GridYNum + y: with 10 rows, cell (2, 3) is
        // entry 23. The added half gives the centre of the cell.
        for (int32_t y = 0; y < GridYNum; ++y) {
            GridPosMapping.push_back({WorldMinX + (static_cast<float>(x) + 0.5f) * GridXSize,
                                      WorldMinY + (static_cast<float>(y) + 0.5f) * GridYSize});
        }
    }
}

}  // namespace Tavro::Gameplay::Halvane
