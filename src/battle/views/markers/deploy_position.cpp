/*
 * Turns the place under the pointer into a landing place by handing the card's limits and the
 * player's camp to HVUnitFactory. The factory at the end picks the class, which decides whether
 * the territory limit is passed on.
 */
#include "battle/views/markers/deploy_position.h"

#include "battle/session/battle_agent.h"
#include "simulation/battle_field.h"

namespace Tavro::Gameplay::Halvane {

DeployBaseOnTerritoryType::DeployBaseOnTerritoryType(HVDeployTerritoryType territoryType, HVDeployInitPosType initType)
    : _originRotation(Engine::FromEuler({0, HVBattleAgent::Instance().PlayerCamp() == HVCamp::Player2 ? 180 : 0, 0})),
      _initType(initType),
      _territoryType(territoryType) {}

Engine::Vec3 DeployBaseOnTerritoryType::GetPos(Engine::Vec3 input, const UnitGroup& units, HVUnitType unittype) const {
    const auto& agent = HVBattleAgent::Instance();
    // The call adjusts x and z of this function's own copy in place; y is not passed.
    HVUnitFactory::FindAvailablePos(input.x, input.z, *agent.BattleField(), unittype, _initType, _territoryType,
                                    agent.PlayerCamp(), units, /*isAutoDeploy=*/false);
    return input;
}

HVCamp DeployBaseOnTerritoryType::GetHVCamp() const {
    if (_territoryType == HVDeployTerritoryType::EnemyCamp) return HVBattleAgent::Instance().EnemyCamp();
    if (_territoryType == HVDeployTerritoryType::OwnCamp) return HVBattleAgent::Instance().PlayerCamp();
    return HVCamp::Player1;
}

std::unique_ptr<IDeployPos> DeployPosFactory::Create(HVDeployInitPosType initPosType,
                                                     HVDeployTerritoryType territoryType) {
    // AtStart overrides a territory limit: together with OwnCamp it still gives
    // DeployBaseOnPosType, which searches with NoLimit.
    if (initPosType == HVDeployInitPosType::AtStart || territoryType == HVDeployTerritoryType::NoLimit)
        return std::make_unique<DeployBaseOnPosType>(initPosType);
    return std::make_unique<DeployBaseOnTerritoryType>(territoryType, initPosType);
}

}  // namespace Tavro::Gameplay::Halvane
