/*
 * Turns deploy orders into units and moves wanted positions to where a deploy is allowed.
 * FindAvailablePos first limits a position to the camp's part of the field, shrunk by the reach of
 * the group, and then, if the territory type asks for it, moves it to a cell held by the right
 * camp. GenUnit makes one unit at the position in its order and searches for no free place itself.
 * The functions keep no state; positions are changed in place through their references.
 */
#include "simulation/unit_factory.h"

#include <algorithm>
#include <limits>

#include "simulation/battle_field.h"
#include "simulation/camp_rules.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/monster.h"
#include "simulation/plane_geometry.h"
#include "simulation/spell.h"

namespace Tavro::Gameplay::Halvane {

using HVUtility::LimitLegalRange;

std::shared_ptr<HVUnitBase> HVUnitFactory::GenUnit(HVBattleField& battlefield, HVDeployInfoGenSingleUnitData& order,
                                                   bool isAutoDeploy) {
    auto& logger = Foundation::ShareLogger::Instance();
    logger.Debug("[HVUnitFactory@{0}.GenUnit] with unitId={1} unitLv={2} and uid={3}. The before pos({4}, {5})",
                 battlefield, order.UnitId, order.UnitLv, order.Uid, order.PosX, order.PosY);
    // This writes to the order itself, so the caller sees the moved position afterwards.
    if (isAutoDeploy) ShiftByBoundary(order.PosX, order.PosY);
    logger.Debug("[HVUnitFactory@{0}.GenUnit] with unitId={1} unitLv={2} and uid={3}. The after pos({4}, {5})",
                 battlefield, order.UnitId, order.UnitLv, order.Uid, order.PosX, order.PosY);

    const Vector2 position{order.PosX, order.PosY};
    const auto* record = HVUnitDataMgr::GetUnitData(order.UnitId, order.UnitLv);
    // A dynamic_cast of a null record gives null too, so an unknown unit id ends at the error
    // below like a record of the wrong kind.
    const bool isEntity = dynamic_cast<const HVEntityUnitData*>(record) != nullptr;
    if (order.UnitType == HVUnitType::Monster && isEntity) {
        return std::make_shared<HVMonster>(battlefield, order.OwnCamp, order.DeploySecs, order.DeployAsTotem,
                                           order.UnitId, order.UnitLv, order.Uid, position, order.CustomData);
    }
    if (order.UnitType == HVUnitType::Totem && isEntity) {
        return std::make_shared<HVTotem>(battlefield, order.OwnCamp, order.DeploySecs, order.DeployAsTotem,
                                         order.UnitId, order.UnitLv, order.Uid, position, order.CustomData);
    }
    if (order.UnitType == HVUnitType::Spell && dynamic_cast<const HVSpellData*>(record)) {
        return std::make_shared<HVSpell>(battlefield, order.OwnCamp, order.DeploySecs, order.UnitId, order.UnitLv,
                                         order.Uid, position, order.TargetUid, order.Dir, order.CustomData);
    }
    logger.Error("[HVUnitFactory@{0}.GenUnit] invalid UnitType = {1}", battlefield, order.UnitType);
    return nullptr;
}

// Uses the deploy bounds of the rules, which are separate from the world bounds that the camp
// areas start from.
void HVUnitFactory::ShiftByBoundary(float& posX, float& posY) {
    const auto& rules = BattleRules::Get();
    LimitLegalRange(posX, rules.WorldMinXForDeploy, rules.WorldMaxXForDeploy);
    LimitLegalRange(posY, rules.WorldMinYForDeploy, rules.WorldMaxYForDeploy);
}

void HVUnitFactory::ShiftYPosToStart(HVCamp camp, float& posY) { posY = BattleRules::Get().MoveInfo(camp).YStart; }

// Takes the furthest reach on each side, starting from zero, so no side is negative. Two round
// units of radius 0.5 at x offsets -1 and 1 give Left = 1.5 and Right = 1.5.
HVUnitFactory::Region HVUnitFactory::GetUnitsDeployRegion(const UnitGroup& group) {
    Region region;
    // The other three lists are read with the same index, so they must be at least as long as
    // UnitIds.
    for (size_t i = 0; i < group.UnitIds.size(); ++i) {
        const auto* record =
            dynamic_cast<const HVEntityUnitData*>(HVUnitDataMgr::GetUnitData(group.UnitIds[i], group.UnitLvs[i]));
        // A unit without an entity record adds nothing to the reach of the group.
        if (!record) continue;
        // A unit that isn't round counts here as if it lay across.
        const float reachX = record->Radius2 != 0.0f ? record->Radius2 * 0.5f : record->Radius;
        // With Radius 2 and Radius2 4, the unit reaches 2 to each side in x and 1 in y.
        const float reachY = record->Radius2 != 0.0f ? record->Radius * 0.5f : record->Radius;
        region.Left = std::max(region.Left, reachX - group.PosXOffsets[i]);
        region.Right = std::max(region.Right, reachX + group.PosXOffsets[i]);
        region.Bottom = std::max(region.Bottom, reachY - group.PosYOffsets[i]);
        region.Top = std::max(region.Top, reachY + group.PosYOffsets[i]);
    }
    return region;
}

void HVUnitFactory::FindAvailablePos(float& posX, float& posY, const HVBattleField& battlefield, HVUnitType unitType,
                                     HVDeployInitPosType initPosType, HVDeployTerritoryType territoryType,
                                     HVCamp ownCamp, const UnitGroup& group, bool isAutoDeploy) {
    const bool isAnywhere = initPosType == HVDeployInitPosType::NoLimit;
    // Spells have no body to fit in, so they use an empty region, and they skip the territory
    // check. An auto deploy with no limit keeps its position untouched.
    if (unitType == HVUnitType::Spell) {
        if ((isAnywhere && !isAutoDeploy) || initPosType == HVDeployInitPosType::AtStart) {
            FindAvailableDeployPos(posX, posY, initPosType, ownCamp, Region{});
        }
        return;
    }
    // Without a limit only a player's deploy is kept in the field; with one, a defined type
    // applies to auto deploys as well.
    if (isAnywhere ? !isAutoDeploy : Foundation::IsDefined(initPosType)) {
        FindAvailableDeployPos(posX, posY, initPosType, ownCamp, group);
    }
    if (territoryType == HVDeployTerritoryType::NoLimit) return;
    const bool isOwn = territoryType == HVDeployTerritoryType::OwnCamp;
    // Whatever is neither NoLimit nor OwnCamp is taken as the opponent's territory.
    FindAvailableCampPos(posX, posY, initPosType, battlefield, isOwn ? ownCamp : HVUtility::GetOppositeCamp(ownCamp));
}

void HVUnitFactory::FindAvailableDeployPos(float& posX, float& posY, HVDeployInitPosType initPosType, HVCamp camp,
                                           const Region& extension) {
    const auto& rules = BattleRules::Get();
    const auto conservationArea = static_cast<float>(rules.ConservationAreaRowNum);
    float minX = rules.WorldMinXForDeploy;
    float maxX = rules.WorldMaxXForDeploy;
    float minY = rules.WorldMinYForDeploy;
    float maxY = rules.WorldMaxYForDeploy;
    // The extents narrow the range, so that the whole group fits in and not just its centre. A
    // camp that is neither player keeps the plain deploy bounds.
    if (camp == HVCamp::Player1) {
        minX = rules.WorldMinX + extension.Left;
        maxX = rules.WorldMaxX - extension.Right;
        minY = rules.WorldMinY + extension.Bottom;
        maxY = rules.WorldMaxY - extension.Top;
        switch (initPosType) {
            // Equal ends leave a single row, the one where the group touches the camp's own edge
            // of the world.
            case HVDeployInitPosType::AtStart: maxY = minY; break;
            // The courts meet at y = 0. With a Top of 1.5 the position stays at or below -1.5, so
            // the group doesn't cross the line.
            case HVDeployInitPosType::FrontCourt: maxY = -extension.Top; break;
            case HVDeployInitPosType::BackCourt: minY = extension.Bottom; break;
            case HVDeployInitPosType::ConservationArea: maxY = maxY - conservationArea; break;
            default: break;
        }
    } else if (camp == HVCamp::Player2) {  // its groups are turned around
        // Left and right change places, as do top and bottom, because an offset to the left in the
        // card stands to the right on the field.
        minX = rules.WorldMinX + extension.Right;
        maxX = rules.WorldMaxX - extension.Left;
        minY = rules.WorldMinY + extension.Top;
        maxY = rules.WorldMaxY - extension.Bottom;
        switch (initPosType) {
            case HVDeployInitPosType::AtStart: minY = maxY; break;
            case HVDeployInitPosType::FrontCourt: minY = extension.Top; break;
            case HVDeployInitPosType::BackCourt: maxY = -extension.Bottom; break;
            case HVDeployInitPosType::ConservationArea: minY = minY + conservationArea; break;
            default: break;
        }
    }
    LimitLegalRange(posX, minX, maxX);
    LimitLegalRange(posY, minY, maxY);
    // Comes last, so the general deploy bounds win over the camp's range where the two differ.
    ShiftByBoundary(posX, posY);
}

void HVUnitFactory::FindAvailableDeployPos(float& posX, float& posY, HVDeployInitPosType initPosType, HVCamp camp,
                                           const UnitGroup& group) {
    FindAvailableDeployPos(posX, posY, initPosType, camp, GetUnitsDeployRegion(group));
}

void HVUnitFactory::FindAvailableCampPos(float& posX, float& posY, HVDeployInitPosType initPosType,
                                         const HVBattleField& battlefield, HVCamp camp) {
    const auto& rules = BattleRules::Get();
    const Vector2 position{posX, posY};
    // The observer camp has no territory to look for, and a position already on the camp's cell
    // needs only the field bounds.
    if (camp == HVCamp::Obeserver || battlefield.GetGridCampByPos(position) == camp) {
        ShiftByBoundary(posX, posY);
        return;
    }
    const bool isConservationArea = initPosType == HVDeployInitPosType::ConservationArea;
    const auto rows = static_cast<float>(rules.ConservationAreaRowNum);
    // Inside its own conservation rows a camp may deploy whoever holds the cell, so the position
    // is left as it is.
    if (isConservationArea && ((camp == HVCamp::Player2 && posY >= rules.WorldMaxY - rows) ||
                               (camp == HVCamp::Player1 && posY <= rules.WorldMinY + rows))) {
        return;
    }

    constexpr float NoCell = std::numeric_limits<float>::max();
    float best = NoCell;
    Vector2 centre;
    for (int32_t y = 0; y < rules.GridYNum; ++y) {
        for (int32_t x = 0; x < rules.GridXNum; ++x) {
            if (battlefield.GetGridCampByGridPos({x, y}) != camp) continue;
            const Vector2 cell = HVBattleField::GetPosByGrid({x, y});
            const float distance = Distance(position, cell);
            // The strict comparison keeps the first of equally near cells, the one with the lower
            // y and then the lower x, so the same field gives the same result.
            if (distance < best) {
                best = distance;
                centre = cell;
            }
        }
    }
    if (isConservationArea) {
        const float limit = camp == HVCamp::Player1 ? rules.WorldMinY + rows : rules.WorldMaxY - rows;
        // The border of the conservation rows competes with the nearest cell's centre. With the
        // border at -7, a Player1 position at y = -5 is 2 away and moves there if the best centre
        // is 2.5 away; x stays. If the camp holds no cell, the border wins.
        if (std::abs(posY - limit) <= best) {
            posY = limit;
            return;
        }
    }
    if (best < NoCell) {
        // Moves only as far as the cell's edge, not to its centre: for a centre at x = 4.5 and a
        // cell size of 1, a position at 7.2 becomes 5.
        LimitLegalRange(posX, centre.X - rules.GridXSize * 0.5f, centre.X + rules.GridXSize * 0.5f);
        LimitLegalRange(posY, centre.Y - rules.GridYSize * 0.5f, centre.Y + rules.GridYSize * 0.5f);
    } else {
        // The camp holds no cell at all, so its start row serves instead and x is kept.
        ShiftYPosToStart(camp, posY);
    }
    ShiftByBoundary(posX, posY);
}

}  // namespace Tavro::Gameplay::Halvane
