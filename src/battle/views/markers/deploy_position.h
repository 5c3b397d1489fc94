#pragma once

#include <memory>

#include "engine/core/math.h"
#include "simulation/unit_factory.h"

namespace Tavro::Gameplay::Halvane {

/// Where a card's units would land, by the simulation's own rule, and how they would face.
class IDeployPos {
public:
    virtual ~IDeployPos() = default;
    /// Keeps the height.
    virtual Engine::Vec3 GetPos(Engine::Vec3 input, const UnitGroup& units, HVUnitType unittype) const = 0;
    virtual Engine::Quat GetRotation() const = 0;
};

/// For a card that must land on the cells of one camp.
class DeployBaseOnTerritoryType : public IDeployPos {
public:
    DeployBaseOnTerritoryType(HVDeployTerritoryType territoryType, HVDeployInitPosType initType);

    Engine::Vec3 GetPos(Engine::Vec3 input, const UnitGroup& units, HVUnitType unittype) const override;
    Engine::Quat GetRotation() const override { return _originRotation; }
    /// Whose cells those are.
    HVCamp GetHVCamp() const;

private:
    Engine::Quat _originRotation;
    HVDeployInitPosType _initType;
    HVDeployTerritoryType _territoryType;
};

/// For a card that minds only the rows.
class DeployBaseOnPosType : public DeployBaseOnTerritoryType {
public:
    explicit DeployBaseOnPosType(HVDeployInitPosType deployType)
        : DeployBaseOnTerritoryType(HVDeployTerritoryType::NoLimit, deployType) {}
};

struct DeployPosFactory {
    static std::unique_ptr<IDeployPos> Create(HVDeployInitPosType initPosType, HVDeployTerritoryType territoryType);
};

}  // namespace Tavro::Gameplay::Halvane
