/*
 * Moves a unit over the field and gives its behaviour tree the conditions and actions of walking,
 * registered by name before the tree is set up. The move actions add to DirSpeed at the speed from
 * ComputeMoveSpeed(), while pushes gather apart in _dirOther. SumDir() brings the two together, so
 * it belongs after the pushes of a tick, and ClearDirOther() has to follow before the next.
 * HVTotem sets up its tree without adding any of this.
 */
#include "simulation/monster.h"

#include <algorithm>

#include "simulation/battle_field.h"
#include "simulation/camp_rules.h"
#include "simulation/state_digest.h"

namespace Tavro::Gameplay::Halvane {

namespace {

constexpr int32_t SpaMonsterId = 900040800;

}  // namespace

HVMonster::HVMonster(HVBattleField& battlefield, HVCamp camp, float deploySecs, bool deployAsTotem, int32_t unitId,
                     int32_t cardLevel, int32_t uid, Vector2 position, std::shared_ptr<const HVCustomData> customData)
    : HVEntityUnit(battlefield, camp, deploySecs, deployAsTotem, unitId, cardLevel, uid, position,
                   std::move(customData)) {
    // The functions hold this very object's address, so a monster must not be copied or moved with
    // its maps.
    ConditionMap["IsSPAMonster"] = [this] { return EntityUnitData->Id == SpaMonsterId; };
    ConditionMap["RangeInChase"] = [this] { return _conditionRangeInChase(); };
    ConditionMap["LongTimeNoClose"] = [this] { return _conditionLongTimeNoClose(); };
    // Failure is no error here: the ground is claimed and the node still reports Failure, so a
    // selector would go on to its next child.
    ActionMap["TakeTerritory"] = [this] {
        _battlefield->TakeTerritory(*this);
        return BehaviorReturnCode::Failure;
    };
    ActionMap["SetMoveToAttackTarget"] = [this] { return _behaveActionSetMoveToAttackTarget(); };
    ActionMap["SetMoveToEnd"] = [this] { return _behaveActionSetMoveToEnd(); };
    ActionMap["ResolveStucked"] = [this] { return _behaveActionResolveStucked(); };
    SetupBehaviorTree();
}

float HVMonster::ComputeMoveSpeed() const {
    const float base = EntityUnitData->MoveSpeed;
    const int32_t percent = std::max(BuffValue(HVBuffType::MoveSpeedPercent), HVBuffValue::GeneralBuffPercentMin);
    const float speed =
        base * HVBuffValue::CalcPercentProp(percent) + static_cast<float>(BuffValue(HVBuffType::MoveSpeed));
    // A flat slowdown can exceed the rest, as 2 - 3 = -1; without the floor of 0 the unit would
    // walk backwards.
    const float forward = std::max(speed, 0.0f);
    // Every call raises this event, so asking for the speed just to look at it also notifies the
    // listeners.
    Raise(OnSetMoveSpeedEvent, Uid, forward / base);
    return forward;
}

float HVMonster::DistBetweenEnd() const {
    // Measured from the unit's edge: at Y 3 with the end at 10, radius 0.5 and scale 1, 6.5 is
    // left.
    return std::abs(GetPos().Y - BattleRules::Get().MoveInfo(OwnCamp).YEnd) - EntityUnitData->Radius * Scale;
}

void HVMonster::ApplyBash(Vector2 srcPos, float dist) { ApplyBashDirectly((GetPos() - srcPos).Normalized() * dist); }

void HVMonster::ApplyBashDirectly(Vector2 offset) {
    _dirOther += offset;
    if (IsDebug) {
        Logger().Warn("[{0}.ApplyBashDirectly] offset = ({1}, {2}), _dirOther =  ({3}, {4})", *this, offset.X, offset.Y,
                      _dirOther.X, _dirOther.Y);
    }
}

void HVMonster::SumDir() {
    const Vector2 before = DirSpeed;
    // A push is a distance within one tick, so it is multiplied by the ticks per second to become
    // a velocity. At 20 ticks, a push of 0.5 adds 10. The pushes are not cleared here, so a second
    // call would add them again.
    DirSpeed = before + _dirOther * static_cast<float>(BattleRules::WorldStepHz);
    if (IsDebug && DirSpeed != before) {
        Logger().Warn("[{0}.SumDir] _dirSpeed from ({1}, {2}) to ({3}, {4})", *this, before.X, before.Y, DirSpeed.X,
                      DirSpeed.Y);
    }
}

bool HVMonster::_conditionRangeInChase() {
    if (!IsAttackTargetAvailable()) CancelAttackTarget(false, false);
    const bool result = IsIgnoreChaseRange || EntityUnitData->ChaseRange >= AttackTargetDist;
    if (IsDebug) {
        Logger().Info("[{0}.ConditionRangeInChase] AttackTargetDist = {1}, chaseRange = {2}, result = {3}", *this,
                      AttackTargetDist, EntityUnitData->ChaseRange, result);
    }
    return result;
}

bool HVMonster::_conditionLongTimeNoClose() {
    // A true answer starts the time anew, so asking uses it up.
    if (TargetNotClosingTime < 1.0f) return false;
    TargetNotClosingTime = 0.0f;
    return true;
}

BehaviorReturnCode HVMonster::_behaveActionSetMoveToEnd() {
    if (IsDebug) Logger().Info("[{0}.ActionSetMoveToEnd]", *this);
    DirSpeed.Y += ComputeMoveSpeed() * BattleRules::Get().MoveInfo(HVUtility::GetSubmitCamp(*this)).YSpeedFactor;
    return BehaviorReturnCode::Success;
}

BehaviorReturnCode HVMonster::_behaveActionSetMoveToAttackTarget() {
    if (IsDebug) Logger().Info("[{0}.ActionSetMoveToAttackTarget]", *this);
    const auto* target = AttackTarget();
    if (!target) {
        Logger().Error("[{0}.ActionSetMoveToAttackTarget] no target", *this);
        return BehaviorReturnCode::Failure;
    }
    DirSpeed += (target->GetPos() - GetPos()).Normalized() * ComputeMoveSpeed();
    return BehaviorReturnCode::Success;
}

BehaviorReturnCode HVMonster::_behaveActionResolveStucked() {
    // A unit that did not move and has no sideways speed gets a small one, to slip past what
    // blocks it. The side depends on the camp.
    if (GetPos() == GetPrevPos() && DirSpeed.X == 0.0f) {
        DirSpeed.X += 0.1f * static_cast<float>(HVUtility::GetCampSign(HVUtility::GetSubmitCamp(*this)));
    }
    return BehaviorReturnCode::Failure;
}

void HVMonster::AddTo(StateDigest& digest) const {
    HVEntityUnit::AddTo(digest);
    // Pending pushes still change the movement, so they belong to the compared state.
    digest.Add(_dirOther);
}

HVTotem::HVTotem(HVBattleField& battlefield, HVCamp camp, float deploySecs, bool deployAsTotem, int32_t unitId,
                 int32_t cardLevel, int32_t uid, Vector2 position, std::shared_ptr<const HVCustomData> customData)
    : HVEntityUnit(battlefield, camp, deploySecs, deployAsTotem, unitId, cardLevel, uid, position,
                   std::move(customData)) {
    SetupBehaviorTree();
}

}  // namespace Tavro::Gameplay::Halvane
