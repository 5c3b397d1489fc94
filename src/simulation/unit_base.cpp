/*
 * Carries a unit from its deploy phase into its behaviour tree. The constructor registers the
 * deploy action, SetupBehaviorTree builds the tree from the unit's record, and Behave steps it.
 * Dispose takes the tree, the maps and the battlefield away but leaves the record and logger
 * readable.
 */
#include "simulation/unit_base.h"

#include "simulation/battle_field.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/entity_unit.h"
#include "simulation/state_digest.h"

namespace Tavro::Gameplay::Halvane {

HVUnitBase::HVUnitBase(HVBattleField& battlefield, HVCamp camp, float deploySecs, int32_t unitId, int32_t level,
                       int32_t uid, std::shared_ptr<const HVCustomData> customData)
    : UnitData(HVUnitDataMgr::GetUnitData(unitId, level)),
      OwnCamp(camp),
      Uid(uid),
      CustomData(std::move(customData)),
      _battlefield(&battlefield),
      _logger(battlefield.Logger),
      _deploySecRemain(deploySecs) {
    // The action captures a bare this, which holds because units can't be copied and the map
    // belongs to the unit.
    ActionMap["Deploy"] = [this] { return _behaveActionDeploy(); };
}

void HVUnitBase::SetupBehaviorTree() {
    if (const auto* pattern = HVAiDataMgr::GetPatterm(UnitData->AiName)) {
        _behaviorTree = HVAiDataMgr::GenBehaviorTree(*pattern, *this);
    } else {
        // The unit stays without a tree, and each later Behave logs an error and returns Failure.
        Logger().Warn("[{0}.SetupBehaviorTree] no aiMode @ AiName = {1}", *this, UnitData->AiName);
    }
}

BehaviorReturnCode HVUnitBase::Behave() {
    if (IsDebug) Logger().Info("[{0}.Behave] pos = ({1}, {2})", *this, GetPos().X, GetPos().Y);
    if (_behaviorTree) return _behaviorTree->Behave();
    Logger().Error("[{0}.Behave] no _behaviorTree", *this);
    return BehaviorReturnCode::Failure;
}

// Success means the unit is still busy deploying; Failure means that phase is over, also on the
// very step that ends it.
BehaviorReturnCode HVUnitBase::_behaveActionDeploy() {
    if (!IsDeploying) return BehaviorReturnCode::Failure;
    if (IsDebug) Logger().Info("[{0}.ActionDeploy]", *this);
    if (_deploySecRemain >= BattleRules::SecsThreshold) {
        _deploySecRemain -= BattleRules::WorldStepDeltaSec;
        return BehaviorReturnCode::Success;
    }
    if (auto* entity = AsEntityUnit()) {
        // An inactive entity goes on deploying with its time used up, until a step finds it
        // active.
        if (entity->IsInactive()) return BehaviorReturnCode::Success;
        IsDeploying = false;
        entity->ReGenBodyInPhysicsSelf();
    } else {
        IsDeploying = false;
    }
    // The subclass hook runs before the event, so listeners meet a unit that has finished its own
    // change.
    OnUnitDeployDone();
    Raise(OnUnitDeployFinishEvent, Uid, *this);
    return BehaviorReturnCode::Failure;
}

void HVUnitBase::Dispose() {
    _behaviorTree.reset();
    ActionMap.clear();
    ConditionMap.clear();
    _battlefield = nullptr;
}

// The digest depends on order, so both machines must add the same fields in the same sequence. The
// remaining time goes in by its bits.
void HVUnitBase::AddTo(StateDigest& digest) const {
    digest.Add(Uid);
    digest.Add(OwnCamp);
    digest.Add(IsDeploying);
    digest.Add(_deploySecRemain);
}

std::string ToText(const HVUnitBase& unit) {
    return Foundation::Format("HVUnitBase({0}/{1})", unit.UnitData ? unit.UnitData->Id : 0, unit.Uid);
}

}  // namespace Tavro::Gameplay::Halvane
