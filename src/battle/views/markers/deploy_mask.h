#pragma once

#include "simulation/catalogue/catalogue_enums.h"

namespace Tavro::Gameplay::Halvane {

/// Paints the deploy mask for a card: it covers the cells on which the card may not land. Watchers never see it.
class DeployMaskHelper {
public:
    DeployMaskHelper() = default;
    DeployMaskHelper(HVDeployInitPosType initPosType, HVDeployTerritoryType territoryType) {
        SetType(initPosType, territoryType);
    }

    void SetType(HVDeployInitPosType initPosType, HVDeployTerritoryType territoryType);
    /// For a card without limits, or one that stands on the start line, it hides the mask.
    void Open() const;
    void Close() const;

private:
    // Each tells whether it covers anything.
    bool SetMaskOfInitPosType() const;
    bool SetMaskOfTerritoryType() const;

    HVDeployInitPosType _initPosType = HVDeployInitPosType::AtStart;
    HVDeployTerritoryType _territoryType = HVDeployTerritoryType::NoLimit;
};

}  // namespace Tavro::Gameplay::Halvane
