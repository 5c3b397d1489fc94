#pragma once

#include "simulation/entity_unit.h"

namespace Tavro::Gameplay::Halvane {

/// A unit that walks: towards the far end of the field, or towards its target. It claims the ground it walks over.
class HVMonster : public HVEntityUnit {
public:
    /// The unit's record must be a monster's.
    HVMonster(HVBattleField& battlefield, HVCamp camp, float deploySecs, bool deployAsTotem, int32_t unitId,
              int32_t cardLevel, int32_t uid, Vector2 position, std::shared_ptr<const HVCustomData> customData);

    HVMonster* AsMonster() override { return this; }
    void AddTo(StateDigest& digest) const override;

    /// Uid and the rate of its usual speed, whenever it walks.
    Foundation::Event<int32_t, float> OnSetMoveSpeedEvent;

    float ComputeMoveSpeed() const;
    /// What is left to the far end line; below 0 beyond it.
    float DistBetweenEnd() const;

    /// Pushes it away from a place, by so much within the tick.
    void ApplyBash(Vector2 srcPos, float dist);
    void ApplyBashDirectly(Vector2 offset);
    /// Adds the pushes of the tick to the wanted velocity.
    void SumDir();
    void ClearDirOther() { _dirOther = {}; }

private:
    bool _conditionRangeInChase();
    bool _conditionLongTimeNoClose();
    BehaviorReturnCode _behaveActionSetMoveToEnd();
    BehaviorReturnCode _behaveActionSetMoveToAttackTarget();
    BehaviorReturnCode _behaveActionResolveStucked();

    Vector2 _dirOther;  ///< the pushes of this tick
};

/// A unit that stands where it was deployed.
class HVTotem : public HVEntityUnit {
public:
    HVTotem(HVBattleField& battlefield, HVCamp camp, float deploySecs, bool deployAsTotem, int32_t unitId,
            int32_t cardLevel, int32_t uid, Vector2 position, std::shared_ptr<const HVCustomData> customData);
};

}  // namespace Tavro::Gameplay::Halvane
