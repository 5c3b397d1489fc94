/*
 * Chooses targets and runs the attack cycle through leaves of the behaviour tree. AttackStart
 * opens the fight, and InitAttack sets the countdown _attackWaitingSecs and an offset for each
 * hit. AttackCdWait lowers the countdown and calls LandHit whenever it passes an offset. Once it
 * has run out, AttackDone starts another cycle, changes the target or ends the attack. A target
 * imposed by SetNextAttackTarget waits in _nextAttackTarget until SearchEnemy takes it.
 */
#include <algorithm>
#include <utility>

#include "simulation/battle_field.h"
#include "simulation/camp_rules.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/entity_unit.h"

namespace Tavro::Gameplay::Halvane {

namespace {

/// Serves wounded units: whoever has all its hit points is no target.
constexpr int32_t HealerId = 900030600;
/// Casts its attack skills at itself.
constexpr int32_t SelfCasterId = 500040400;

}  // namespace

// Finding and dropping targets.

bool HVEntityUnit::IsAttackTargetAvailable() const {
    // _attackTarget can outlast its use, so a target that is concealed or no longer in the unit
    // map is refused here. The pointer is read before the lookup, so the object must outlive its
    // entry in the map.
    return _attackTarget && _attackTarget->BuffValue(HVBuffType::ConcealFlag) == 0 &&
           _battlefield->UnitMap().contains(_attackTarget->Uid);
}

HVEntityUnit* HVEntityUnit::SearchNearestEnemy() const {
    return _battlefield->SearchNearestEnemy(*this, EntityUnitData->Id == HealerId);
}

void HVEntityUnit::SetAttackTarget(HVEntityUnit* target) {
    _attackTarget = target;
    // Raised even when the target is the same as before, unlike the event of SetIsAttacking, which
    // needs a change.
    Raise(OnSetAttackDirectionByTargetEvent, Uid, target ? target->Uid : 0);
}

void HVEntityUnit::SetIsAttacking(bool value) {
    if (_attacking == value) return;
    _attacking = value;
    Raise(OnSetAttackStateEvent, Uid, value);
}

void HVEntityUnit::SearchEnemy(bool replaceMode) {
    // A taunted unit doesn't trade its target for a nearer one, but a plain search still works for
    // it. IgnoreEnemyFlag blocks both kinds.
    if ((replaceMode && IsTaunted) || BuffValue(HVBuffType::IgnoreEnemyFlag) != 0) return;
    // An imposed target goes ahead of the nearest enemy and is used up by this one search.
    if (_nextAttackTarget) {
        SetAttackTarget(_nextAttackTarget);
        _nextAttackTarget = nullptr;
    } else if (auto* enemy = SearchNearestEnemy()) {
        SetAttackTarget(enemy);
    } else {
        if (!replaceMode) SetAttackTarget(nullptr);
        return;
    }
    // Reached only after a target was set, so the pointer can be used. Roar is triggered even if
    // the search found the same enemy again.
    TriggerSkillsAloud(HVSkillTriggerType::Roar, _attackTarget->Uid);
}

void HVEntityUnit::SetNextAttackTarget(HVEntityUnit& target, bool isIgnoreChaseRange) {
    if (BuffValue(HVBuffType::IgnoreEnemyFlag) > 0 || &target == _attackTarget || &target == _nextAttackTarget ||
        !HVUtility::CanAttack(*this, target)) {
        return;
    }
    Logger().Debug("[{0}.SetNextTarget] _nextAttackTarget set to {1}", *this, target);
    _nextAttackTarget = &target;
    // The cancel leaves _nextAttackTarget alone but resets IsIgnoreChaseRange, which is why that
    // flag is set after it. IsTaunted is cleared too, so a caller that wants it must set it after
    // this call.
    CancelAttackTarget(false, false);
    IsIgnoreChaseRange = isIgnoreChaseRange;
}

void HVEntityUnit::CancelAttackTarget(bool preserveTarget, bool keepPosition) {
    // Noted before the target may be cleared, since the last event is raised only if there was one
    // to lose.
    const bool hadTarget = _attackTarget != nullptr;
    // LeaveBattle belongs to giving up the target; CancelAttack below is triggered in either case.
    if (!preserveTarget) {
        SetAttackTarget(nullptr);
        TriggerSkillsAloud(HVSkillTriggerType::LeaveBattle);
    }
    if (!keepPosition) Raise(OnSetAttackDirectionByPositionEvent, Uid, 0);
    SetIsAttacking(false);
    IsTaunted = false;
    IsIgnoreChaseRange = false;
    _aoeTarget.reset();
    TriggerSkillsAloud(HVSkillTriggerType::CancelAttack);
    if (hadTarget) Raise(OnCancelAttackTarget);
}

BehaviorReturnCode HVEntityUnit::_behaveActionCalcTargetDist() {
    const float before = AttackTargetDist;
    AttackTargetDist =
        IsAttackTargetAvailable() ? DistBetweenEntityUnit(*_attackTarget) : std::numeric_limits<float>::max();
    // A distance that stays equal counts as not closing. Without a target both values are the
    // largest float, so the time keeps growing.
    if (AttackTargetDist < before) {
        TargetNotClosingTime = 0.0f;
    } else {
        TargetNotClosingTime += BattleRules::WorldStepDeltaSec;
    }
    // The result is the same with and without a target; the outcome is in the two fields.
    return BehaviorReturnCode::Failure;
}

// The attack cycle. What a leaf needs and does not find makes it fail there, with what it changed before.

BehaviorReturnCode HVEntityUnit::_behaveActionAttackStart() {
    if (IsDebug) Logger().Info("[{0}.ActionAttackStart]", *this);
    SetIsAttacking(true);
    if (!_attackTarget) {
        Logger().Error("[{0}.ActionAttackStart] no target", *this);
        return BehaviorReturnCode::Failure;
    }
    float delay = 0.0f;
    // One launched skill is enough to make the wait cover all triggers of this type: cast times of
    // 0.5 and 0.8 give a delay of 1.3.
    if (TryTriggerSkills(HVSkillTriggerType::EnterBattle, _attackTarget->Uid)) {
        if (const auto* triggers = SkillTriggerTable.Find(HVSkillTriggerType::EnterBattle)) {
            for (const auto& trigger : *triggers)
                delay += trigger->TotalCastTime;
        }
    }
    return InitAttack(delay);
}

BehaviorReturnCode HVEntityUnit::InitAttack(float skillDelay) {
    // The old countdown is left as it is, so after a finished cycle the next AttackDone can try
    // again.
    if (_battlefield->IsTouchingDown(Uid)) return BehaviorReturnCode::Success;
    if (skillDelay > 0.0f) {
        // The cycle is a wait for the skills that open the fight; the pattern stays.
        _attackWaitingSecs = skillDelay;
        _attackTimeOffset.assign(1, skillDelay);
        return BehaviorReturnCode::Success;
    }
    // The lower bound limits how far slowing buffs can stretch a cycle, since the times below are
    // divided by this rate.
    const float rate = HVBuffValue::CalcPercentProp(
        std::max(BuffValue(HVBuffType::AttackSpeedPercent), HVBuffValue::GeneralBuffPercentMin));
    if (!_attackTarget) Logger().Error("[{0}.InitAttack] AttackTarget null!!", *this);
    TriggerSkillsAloud(HVSkillTriggerType::InitAttack);
    Raise(OnSetAttackDirectionByPositionEvent, Uid, _attackTarget ? _attackTarget->Uid : 0);
    Raise(OnSetAttackSpeedEvent, Uid, rate);

    const auto& patterns = EntityUnitData->AttackPatternDatas;
    // A chosen pattern holds for one cycle, after which the choice is back at 0. A negative one
    // turns into a huge index and ends in the error branch.
    const auto index = static_cast<size_t>(std::exchange(AttackPattern, 0));
    if (index >= patterns.size()) {
        Logger().Error("[{0}.InitAttack] no attack pattern {1}", *this, index);
        return BehaviorReturnCode::Failure;
    }
    AttackPatternData = patterns[index];
    // A period of 2 with a hit at 0.5 and a rate of 2 gives a countdown from 1 and an offset of
    // 0.75, so the hit lands after 0.25 seconds.
    _attackWaitingSecs = AttackPatternData->AttackPeriod / rate;
    _attackTimeOffset.clear();
    for (const float time : AttackPatternData->AttackTime)
        _attackTimeOffset.push_back((AttackPatternData->AttackPeriod - time) / rate);
    if (!_attackTarget) return BehaviorReturnCode::Failure;
    // The aim is fixed as the cycle starts; an attack skill goes by this place even if the target
    // walks on.
    _aoeTarget = _attackTarget->GetPos();
    return BehaviorReturnCode::Success;
}

BehaviorReturnCode HVEntityUnit::_behaveActionAttackCdWait() {
    const float before = _attackWaitingSecs;
    _attackWaitingSecs -= BattleRules::WorldStepDeltaSec;
    // Both errors come of a fight that begins with a skill; the behaviour tree logs them and fails the action.
    if (!AttackPatternData) throw std::logic_error("AttackCdWait has no attack pattern.");
    // Early in the cycle a lost target ends it at once. At rate 1, with a period of 2 and a
    // CancelAttackTime of 0.5, that holds while more than 1.5 is left. The zero lets AttackDone
    // look for another enemy.
    if (_attackWaitingSecs > AttackPatternData->AttackPeriod - AttackPatternData->CancelAttackTime &&
        !IsAttackTargetAvailable()) {
        _attackWaitingSecs = 0.0f;
        return BehaviorReturnCode::Success;
    }
    for (size_t turn = 0; turn < AttackPatternData->AttackTime.size(); ++turn) {
        if (turn >= _attackTimeOffset.size()) throw std::out_of_range("AttackCdWait has no offset for this turn.");
        // A hit lands in the one tick whose countdown passes its offset: 1.5 falls between 1.55
        // and 1.45. The upper end is included, so a hit at time 0, whose offset is the whole
        // countdown, lands on the first tick.
        if (before >= _attackTimeOffset[turn] && _attackTimeOffset[turn] > _attackWaitingSecs) LandHit(turn);
    }
    return BehaviorReturnCode::Success;
}

void HVEntityUnit::LandHit(size_t turn) {
    if (IsDebug) Logger().Info("[{0}.AttackCdWait] do attackTurn = {1}", *this, turn);
    const auto& pattern = *AttackPatternData;
    // Positive damage makes the turn a direct hit; otherwise the turn's skill is cast, if it has
    // one.
    if (turn < pattern.AttackDamage.size() && pattern.AttackDamage[turn] > 0) {
        const float range = EntityUnitData->AttackRange + BattleRules::Get().AttackRangeExtend;
        // The distance is measured afresh and AttackRangeExtend allows for a target that has
        // stepped back a little. A miss uses up the turn.
        if (!IsAttackTargetAvailable() || DistBetweenEntityUnit(*_attackTarget) > range) return;
        _battlefield->CommitAttack(_attackTarget->Uid, BoostedDamage(pattern.AttackDamage[turn]),
                                   HVEffectSourceType::Monster, EntityUnitData->Id, EntityUnitData->Level, Uid, true,
                                   true, true);
        return;
    }
    if (turn >= pattern.AttackSkill.size() || pattern.AttackSkill[turn] <= 0 || !_aoeTarget) return;
    const auto* skill = HVUnitDataMgr::GetSkillData(pattern.AttackSkill[turn], EntityUnitData->Level);
    if (!skill) return;
    const Vector2 direction = (*_aoeTarget - _pos).Normalized();
    const Vector2 inFront = _pos + direction * (EntityUnitData->AttackAoeMeleeOffset * Scale);
    // Unlike a direct hit, a skill needs only the aimed place, not an available target. With a
    // ShiftSpeed it is sent to that place; otherwise it acts at the point in front of the unit.
    _battlefield->CommitSkill({.SkillData = skill,
                               .SrcCamp = HVUtility::GetSubmitCamp(*this),
                               .SrcUnit = this,
                               .TarEntityUnit = EntityUnitData->Id == SelfCasterId ? this : _attackTarget,
                               .TarPos = skill->ShiftSpeed > 0.0f ? *_aoeTarget : inFront,
                               .NormalDir = direction,
                               .IsAttackSkill = true,
                               .CustomData = PresetDamageOf(*skill)});
}

BehaviorReturnCode HVEntityUnit::_behaveActionAttackDone() {
    if (_attackWaitingSecs > 0.0f) return BehaviorReturnCode::Success;
    const bool isTargetAvailable = IsAttackTargetAvailable();
    if (IsDebug) Logger().Info("[{0}.AttackDone] isTargetAvailable = {1}", *this, isTargetAvailable);
    if (isTargetAvailable) {
        // A fully healed target is still available, so without this test the healer would stay
        // with it.
        if (EntityUnitData->Id == HealerId && _attackTarget->Hp == _attackTarget->HpMax()) {
            CancelAttackTarget(false, false);
            return BehaviorReturnCode::Success;
        }
        // The next cycle follows directly, without the opening skills and their delay, and the
        // unit remains in its attacking state.
        if (AttackTargetDist <= EntityUnitData->AttackRange) return InitAttack(0.0f);
        // The target is out of range but kept, so the unit leaves the attacking state without
        // having to search again.
        CancelAttackTarget(true, false);
    } else if (auto* enemy = SearchNearestEnemy()) {
        // Only the target changes; the countdown is still spent, so the next AttackDone either
        // starts a cycle on it or cancels for lack of range.
        SetAttackTarget(enemy);
        IsIgnoreChaseRange = false;
        TriggerSkillsAloud(HVSkillTriggerType::CancelAttack);
    } else {
        CancelAttackTarget(false, false);
    }
    return BehaviorReturnCode::Success;
}

int32_t HVEntityUnit::BoostedDamage(int32_t damage) const {
    // The factor applies before the flat bonus, and the fraction is dropped at the end: 25 with a
    // factor of 1.1 and a bonus of 3 is 30.5, which gives 30.
    return TruncateToInt(static_cast<float>(damage) *
                             HVBuffValue::CalcPercentProp(BuffValue(HVBuffType::AttackDamagePercent)) +
                         static_cast<float>(BuffValue(HVBuffType::AttackDamage)));
}

}  // namespace Tavro::Gameplay::Halvane
