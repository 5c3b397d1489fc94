#pragma once

#include <memory>
#include <span>

#include "simulation/catalogue/catalogue_enums.h"
#include "simulation/deploy_orders.h"

namespace Tavro::Gameplay::Halvane {

class HVBattleField;
class HVUnitBase;

/// The units of a card: their records, and where each stands relative to the card's position. The lists run parallel.
struct UnitGroup {
    std::span<const int32_t> UnitIds;
    std::span<const int32_t> UnitLvs;
    std::span<const float> PosXOffsets;
    std::span<const float> PosYOffsets;
};

/// Finds legal positions for deploys and makes the units. Views ask it where a dragged card would land.
class HVUnitFactory {
public:
    /// How far a group reaches from its position.
    struct Region {
        float Left = 0.0f;
        float Right = 0.0f;
        float Bottom = 0.0f;
        float Top = 0.0f;
    };

    /// Makes the unit of an order, null when its type or record doesn't allow it. An auto deploy is first moved into
    /// the field.
    static std::shared_ptr<HVUnitBase> GenUnit(HVBattleField& battlefield, HVDeployInfoGenSingleUnitData& order,
                                               bool isAutoDeploy);

    static Region GetUnitsDeployRegion(const UnitGroup& group);

    /// Moves a position to where the group may be deployed.
    static void FindAvailablePos(float& posX, float& posY, const HVBattleField& battlefield, HVUnitType unitType,
                                 HVDeployInitPosType initPosType, HVDeployTerritoryType territoryType, HVCamp ownCamp,
                                 const UnitGroup& group, bool isAutoDeploy);
    /// Into the part of the field where that camp may deploy.
    static void FindAvailableDeployPos(float& posX, float& posY, HVDeployInitPosType initPosType, HVCamp camp,
                                       const Region& extension);
    static void FindAvailableDeployPos(float& posX, float& posY, HVDeployInitPosType initPosType, HVCamp camp,
                                       const UnitGroup& group);
    /// Onto the nearest cell of that camp.
    static void FindAvailableCampPos(float& posX, float& posY, HVDeployInitPosType initPosType,
                                     const HVBattleField& battlefield, HVCamp camp);

    static void ShiftByBoundary(float& posX, float& posY);
    static void ShiftYPosToStart(HVCamp camp, float& posY);
};

}  // namespace Tavro::Gameplay::Halvane
