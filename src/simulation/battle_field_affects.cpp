/*
 * Takes a spell affect from its id and level to the units or camps it works on. CommitSpellAffect
 * looks up the record and either runs it at once or fixes the targets now and queues one
 * single-target call for each. Both ways lead through OnSpellAffect, which counts calls and
 * nesting before it passes the work on. GetAffectTargets and IsValidSpellAffectTarget decide who
 * is hit. The counters are shared with Step, which sets them back to zero at the start of a tick.
 */
#include "simulation/battle_field.h"
#include "simulation/camp_rules.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/entity_unit.h"

namespace Tavro::Gameplay::Halvane {

void HVBattleField::CommitSpellAffect(int32_t spellAffectId, int32_t spellAffectLv, const SpellAffectCall& call,
                                      float delaySecs) {
    const auto rangeText = [&call](std::string_view none) {
        return call.AoeRange ? ToText(*call.AoeRange) : std::string(none);
    };
    // Asked first so that the range text is not built when debug lines are dropped.
    if (Logger->Passes(Foundation::LogLevel::Debug)) {
        Logger->Debug("[{0}.CommitSpellAffect] {1}, {2}, ({3}, {4}), {5}", *this, spellAffectId, call.SrcCamp,
                      call.Pos.X, call.Pos.Y, rangeText(""));
    }
    const auto* affect = HVUnitDataMgr::GetSpellAffectData(spellAffectId, spellAffectLv);
    if (!affect) {
        Logger->Error("[{0}.CommitSpellAffect] no affectData", *this);
        return;
    }
    // Written as a negation so that NaN, like zero and negative delays, runs at once.
    if (!(delaySecs > 0.0f)) {
        OnSpellAffect(*affect, call);
        return;
    }
    // The targets are chosen now, and hit one by one later.
    for (const auto* target : GetAffectTargets(*affect, call, false)) {
        // Each target gets its own copy of the call. It names the unit by uid, not by pointer,
        // since the unit may have left the field when the delay is over. The range is dropped
        // because it has already done its work.
        SpellAffectCall later = call;
        later.IsSingle = true;
        later.SingleTargetUnitUid = target->Uid;
        later.AoeRange.reset();
        // The call is captured by value, but the record only by pointer, so catalogue records must
        // stay in place until the action has run.
        OnSpellActionDelay(delaySecs, [this, affect, later] { OnSpellAffect(*affect, later); });
    }
}

void HVBattleField::OnSpellAffect(const HVSpellAffectData& affect, const SpellAffectCall& call) {
    if (Logger->Passes(Foundation::LogLevel::Debug)) {
        Logger->Debug(
            "[{0}.OnSpellAffect] {1}, srcCamp = {2}, pos = ({3}, {4}), isSingle = {5}, singleTarget = {6}, aoeRange = {7}, srcMonsterUid = {8}",
            *this, affect, call.SrcCamp, call.Pos.X, call.Pos.Y, call.IsSingle, call.SingleTargetUnitUid,
            call.AoeRange ? ToText(*call.AoeRange) : "NULL", call.SrcUnitUid);
    }
    // With the present limits, the 10001st affect of a tick or the 101st level of nesting stops
    // the battle's affects: the outermost call sees a depth of 0, the hundredth sees 99 and still
    // runs.
    if (++_affectsOfTick > MaxAffectsPerTick || _nestedAffects >= MaxNestedAffects) StopRunaway(affect.Id);
    // Leaves before the depth is raised, so each increment below keeps its matching decrement.
    if (_isRunaway) return;
    ++_nestedAffects;
    if (affect.TargetUnitType != HVUnitType::None) {
        OnSpellAffectOfEntityUnits(affect, call);
    } else {
        OnSpellAffectOfCamps(affect, call);
    }
    --_nestedAffects;
}

void HVBattleField::StopRunaway(int32_t affectId) {
    // Further calls return here, so the error is logged once and not for every affect that
    // follows.
    if (_isRunaway) return;
    _isRunaway = true;
    Logger->Error("[{0}.StopRunaway] affect {1} brings about its like without end: affects and auto deploys stop",
                  *this, affectId);
}

// Gives the targets as a list of their own, in the order of _unitMap, so a caller can work through
// them without iterating over the map. The pointers own nothing.
std::vector<HVEntityUnit*> HVBattleField::GetAffectTargets(const HVSpellAffectData& affect, const SpellAffectCall& call,
                                                           bool isFatalSickle) const {
    // A single target is checked for validity but not for range, even if the call carries one.
    if (call.IsSingle) {
        auto* target = TryGetEntityUnit(call.SingleTargetUnitUid);
        if (!target) {
            Logger->Warn("[{0}.GetAffectTargets] Failed to get entityUnit by UID:{1}", *this, call.SingleTargetUnitUid);
            return {};
        }
        if (!IsValidSpellAffectTarget(false, affect, true, call.SrcUnitUid, call.SrcCamp, *target,
                                      call.SearchSubmitCamp)) {
            return {};
        }
        return {target};
    }
    std::vector<HVEntityUnit*> targets;
    for (const auto& [uid, unit] : _unitMap) {
        auto* target = unit->AsEntityUnit();
        if (!target || !IsValidSpellAffectTarget(false, affect, false, call.SrcUnitUid, call.SrcCamp, *target,
                                                 call.SearchSubmitCamp)) {
            continue;
        }
        // Without a range no unit is chosen; the warning comes once for each unit that was
        // otherwise valid.
        if (!call.AoeRange) {
            Logger->Warn("[{0}.OnSpellEffectByAffectData] Invalid aoeRange of null.", *this);
        } else if (call.AoeRange->InRange(*target, call.Pos)) {
            targets.push_back(target);
            // Stops at the first match in map order, which need not be the nearest unit.
            if (isFatalSickle) break;
        }
    }
    return targets;
}

// Every test must pass: unit type, spell shield, camp relation and military type. For example, a
// unit with uid 7 that casts on its own camp passes the Friend case, but as its own target it
// fails FriendWithoutSelf.
bool HVBattleField::IsValidSpellAffectTarget(bool isSelectMode, const HVSpellAffectData& affect, bool isSingle,
                                             int32_t srcUnitUid, HVCamp srcCamp, const HVEntityUnit& unit,
                                             bool searchSubmitCamp) const {
    const auto& record = *unit.EntityUnitData;
    if (affect.TargetUnitType != HVUnitType::All && affect.TargetUnitType != record.UnitType) return false;
    // Tested before the camp, so a shield keeps off friendly affects as well.
    if (unit.BuffValue(HVBuffType::SpellShieldFlag) != 0) return false;

    const bool isEnemy = searchSubmitCamp ? HVUtility::IsEnemyCamp(unit, srcCamp) : unit.OwnCamp != srcCamp;
    // Concealment matters only while a single target is being picked, and only for enemies; an
    // affect already cast can still hit a concealed unit.
    const bool isConcealed = isSelectMode && isSingle && unit.BuffValue(HVBuffType::ConcealFlag) != 0;
    switch (affect.TargetType) {
        case HVTargetCampType::Enemy:
            if (!isEnemy || isConcealed) return false;
            break;
        case HVTargetCampType::Friend:
            if (isEnemy) return false;
            break;
        case HVTargetCampType::FriendWithoutSelf:
            if (isEnemy || unit.Uid == srcUnitUid) return false;
            break;
        // Other target types set no condition on the camp.
        default: break;
    }
    return HVUtility::CanAttackWithMilitaryType(affect.TargetMilitaryType, record.MilitaryType);
}

}  // namespace Tavro::Gameplay::Halvane
