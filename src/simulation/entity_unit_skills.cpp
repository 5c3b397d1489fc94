/*
 * Keeps a unit's table of skill triggers, decides which of them an event sets off, and carries
 * their skills through to the battlefield. An event enters through TryTriggerSkills(), which asks
 * IsTriggerDue() about the triggers of that type. A due trigger without a cast time casts at once;
 * one with a cast time waits in _triggeredSkills. From there _conditionHasSkillTrigger() moves one
 * at a time into _triggeringSkill, and _behaveActionUseSkill() plays it out over several calls, so
 * the condition must run before the action. Table, queue and current skill share their entries, so
 * a count or time changed through one shows in the others.
 */
#include <algorithm>

#include "simulation/battle_field.h"
#include "simulation/camp_rules.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/entity_unit.h"

namespace Tavro::Gameplay::Halvane {

// The table of triggers.

void HVEntityUnit::ResetAllTriggerSkills() {
    // Skills that wait in _triggeredSkills or are under way in _triggeringSkill are not dropped by
    // this, as those hold their entries themselves.
    SkillTriggerTable.clear();
    const auto& triggers = EntityUnitData->SkillTriggerDatas;
    // The index is the place in the record's list, even if an earlier trigger was refused; it goes
    // out again with OnSetSkillInvokeEvent.
    for (size_t i = 0; i < triggers.size(); ++i)
        AddTriggerSkill(*triggers[i], static_cast<int32_t>(i));
}

void HVEntityUnit::AddTriggerSkill(const HVSkillTriggerData& trigger, int32_t indexOfSkill) {
    auto& triggers = SkillTriggerTable[trigger.SkillTriggerType];
    // Only the Id is compared, so a trigger that cannot stack is refused even when the one in the
    // table has another level.
    const auto isSame = [&](const auto& other) { return other->AttrData->Id == trigger.Id; };
    if (!trigger.CanStack && std::ranges::any_of(triggers, isSame)) return;
    const auto* hit = ArgAs<HVSkillTriggerArgsOfHit>(trigger.SkillTriggerArg);
    // IsTriggerDue() raises the count before it compares, so the first hit satisfies 0 just as it
    // satisfies 1.
    if (hit && hit->AttackTimes < 1) {
        Logger().Warn("[{0}.AddTriggerSkill] AttackTimes {1} of SkillTrigger {2} counts as 1.", *this, hit->AttackTimes,
                      trigger.Id);
    }
    triggers.push_back(std::make_shared<SkillTriggerCacheData>(indexOfSkill, trigger));
}

void HVEntityUnit::AddTriggerSkill(int32_t skillTriggerId, int32_t skillTriggerLv, int32_t indexOfSkill) {
    if (const auto* trigger = HVUnitDataMgr::GetSkillTriggerData(skillTriggerId, skillTriggerLv)) {
        AddTriggerSkill(*trigger, indexOfSkill);
    } else {
        Logger().Warn("[{0}.AddTriggerSkill] Failed to get the HVSkillTriggerData by the Id:{1}, Level:{2}.", *this,
                      skillTriggerId, skillTriggerLv);
    }
}

void HVEntityUnit::RemoveTriggerSkill(int32_t skillTriggerId) {
    const auto* record = HVUnitDataMgr::GetSkillTriggerData(skillTriggerId, 1);  // any level tells the type
    if (!record) {
        Logger().Warn("[{0}.RemoveTriggerSkill] Failed to get the HVSkillTriggerData by the ID:{1}.", *this,
                      skillTriggerId);
        return;
    }
    auto* triggers = SkillTriggerTable.Find(record->SkillTriggerType);
    if (!triggers) {
        Logger().Warn("[{0}.RemoveTriggerSkill] Failed to get the SkillData List by the SkillTriggerType:{1}.", *this,
                      record->SkillTriggerType);
        return;
    }
    // Takes out one entry only: of two stacked triggers with this Id the earlier one goes and the
    // other stays.
    const auto found =
        std::ranges::find_if(*triggers, [&](const auto& trigger) { return trigger->AttrData->Id == skillTriggerId; });
    // This may leave an empty list in the table, which is why TryTriggerSkills() checks for one.
    if (found != triggers->end()) triggers->erase(found);
}

void HVEntityUnit::KeepTriggersOfAutoDeploy() {
    // The types are noted first and erased afterwards, since erasing from the table inside the
    // loop would break the walk over it.
    std::vector<HVSkillTriggerType> emptied;
    for (auto& [type, triggers] : SkillTriggerTable) {
        std::erase_if(triggers, [](const auto& trigger) { return !trigger->AttrData->CanTriggerByAutoDeploy; });
        if (triggers.empty()) emptied.push_back(type);
    }
    for (const auto type : emptied)
        SkillTriggerTable.erase(type);
}

// Evaluating them.

bool HVEntityUnit::TryTriggerSkills(HVSkillTriggerType type, int32_t targetUid) {
    // The seal holds back new triggers, and events under it are not counted. Cooldowns still run,
    // and skills already in the queue can still be launched.
    if (SkillTriggerTable.empty() || BuffValue(HVBuffType::SkillTriggerSealedFlag) > 0) return false;
    const auto* found = SkillTriggerTable.Find(type);
    if (!found || found->empty()) return false;
    bool isLaunched = false;
    // The copy shares its entries with the table, so counts are kept. A trigger removed during the
    // loop still gets its turn, and one added has to wait for the next event.
    const auto triggers = *found;  // a launched skill may add and remove triggers
    for (const auto& trigger : triggers) {
        const auto& record = *trigger->AttrData;
        if (!HVUnitDataMgr::GetSkillData(record.SkillId, record.Level)) {
            Logger().Warn("[{0}.TryTriggerSkills] Failed to get the hvskillData by the ID:{1}, Level:{2}.", *this,
                          record.SkillId, record.Level);
            continue;
        }
        const bool isWaiting = std::ranges::find(_triggeredSkills, trigger) != _triggeredSkills.end();
        // The order matters: IsTriggerDue() counts the event, so it is not asked about a trigger
        // that is still in the queue. Such a trigger neither counts on nor gets queued twice.
        if ((trigger->TotalCastTime > 0.0f && isWaiting) || !IsTriggerDue(*trigger)) continue;

        Logger().Debug("[{0}.TryTriggerSkills] skillTriggerType = {1}", *this, type);
        // With a target type other than Enemy the skill goes to the unit itself.
        trigger->TargetUid = record.SkillTargetType == HVTargetCampType::Enemy ? targetUid : Uid;
        trigger->IsSkillCasted = false;
        if (trigger->TotalCastTime > 0.0f) {
            _triggeredSkills.push_back(trigger);
        } else {
            CastSkill(*trigger);
            // For a trigger with a cast time this event comes later, from
            // TryLaunchTriggeredSkill().
            Raise(OnSetSkillInvokeEvent, record.SkillId, record.Level, trigger->IndexOfSkill);
        }
        // A skill that was only put in the queue counts as launched too.
        isLaunched = true;
    }
    return isLaunched;
}

void HVEntityUnit::TriggerSkillsAloud(HVSkillTriggerType type, int32_t targetUid) {
    // Raised once per call, however many triggers of the type fired.
    if (TryTriggerSkills(type, targetUid)) Raise(OnSkillTriggerEvent, type);
}

/// The arguments that the type of the trigger needs; null, with a warning, when it has others.
template <class T>
const T* HVEntityUnit::ArgumentsOf(const HVSkillTriggerData& trigger) const {
    const T* arguments = ArgAs<T>(trigger.SkillTriggerArg);
    if (!arguments) {
        Logger().Warn("[{0}.TryTriggerSkills.{1}] Failed to cast the CustomData of SkillTrigger, Id:{2}, SkillId:{3}.",
                      *this, trigger.SkillTriggerType, trigger.Id, trigger.SkillId);
    }
    return arguments;
}

/// Counts what happened, and tells whether the trigger fires now. One that fires starts anew.
bool HVEntityUnit::IsTriggerDue(SkillTriggerCacheData& trigger) {
    const auto& record = *trigger.AttrData;
    // Events during the cooldown are counted as well. With 3 events wanted and 5 seen while it
    // ran, the first event after it makes 6 and fires at once.
    const auto isDueAfter = [&](int32_t events) {
        ++trigger.EventCount;
        if (trigger.CooldownTime > 0.0f || trigger.EventCount < events) return false;
        trigger.Reset(false);
        return true;
    };
    if (IsDebug && record.SkillTriggerType != HVSkillTriggerType::Time)  // that one is asked in every tick
        Logger().Info("[{0}.TryTriggerSkills.{1}]", *this, record.SkillTriggerType);
    switch (record.SkillTriggerType) {
        case HVSkillTriggerType::Hit: {
            const auto* hit = ArgumentsOf<HVSkillTriggerArgsOfHit>(record);
            if (!hit) return false;
            if (isDueAfter(hit->AttackTimes)) return true;
            // With AttackTimes 3 and no cooldown, the first hit makes 1, the second makes 2, which
            // is 3 - 1 and raises the prepare event, and the third fires.
            if (trigger.EventCount == hit->AttackTimes - 1) {
                Raise(OnUnitEffectTriggerHitPrepareEvent, hit->EffectPrepare);
            }
            return false;
        }
        // One event is enough and each tick brings one, so the cooldown alone sets the pace.
        case HVSkillTriggerType::Time: return ArgumentsOf<HVSkillTriggerArgsOfTime>(record) && isDueAfter(1);
        case HVSkillTriggerType::OnHit: {
            const auto* hit = ArgumentsOf<HVSkillTriggerArgsOfOnHit>(record);
            return hit && isDueAfter(hit->AttackTimes);
        }
        case HVSkillTriggerType::OnDamage: {
            const auto* damage = ArgumentsOf<HVSkillTriggerArgsOfOnDamage>(record);
            return damage && isDueAfter(damage->AttackTimes);
        }
        case HVSkillTriggerType::Kill: {
            const auto* kill = ArgumentsOf<HVSkillTriggerArgsOfKill>(record);
            return kill && isDueAfter(kill->KillTimes);
        }
        case HVSkillTriggerType::HpBelowRatio: {
            const auto* below = ArgumentsOf<HVSkillTriggerArgsOfHpBelowRatio>(record);
            if (!below) return false;
            // With 200 as the maximum and 25 percent the limit is 50: the trigger fires at 50 Hp,
            // but not at 51.
            const float limit = static_cast<float>(HpMax()) * (static_cast<float>(below->Percent) / 100.0f);
            if (static_cast<float>(Hp) > limit) return false;
            // Leaves the table once it fires, so that it does not fire again in every later check.
            // TryTriggerSkills() walks a copy, which keeps this entry alive meanwhile.
            RemoveTriggerSkill(record.Id);
            return true;
        }
        default: return true;
    }
}

void HVEntityUnit::StepOfCooldownTimeCountDown() {
    using enum HVSkillTriggerType;
    for (const auto type : {OnHit, Kill, OnDamage, Time}) {
        auto* triggers = SkillTriggerTable.Find(type);
        // The cooldown of time triggers stands still while the unit is inactive; the other three
        // types run on.
        if (!triggers || (type == Time && IsInactive())) continue;
        for (const auto& trigger : *triggers)
            trigger->CooldownTime -= BattleRules::WorldStepDeltaSec;
    }
}

// Casting.

bool HVEntityUnit::_conditionHasSkillTrigger() {
    if (!SkillTriggerTable.empty()) {
        // Cooldowns drop before the time triggers are asked, so one that runs out in this step
        // fires in the same call. Each call takes off a whole time step, so a second call within a
        // tick would make cooldowns run twice as fast.
        StepOfCooldownTimeCountDown();
        TryTriggerSkills(HVSkillTriggerType::Time);
    }
    TryLaunchTriggeredSkill();
    return _triggeringSkill != nullptr;
}

void HVEntityUnit::TryLaunchTriggeredSkill() {
    // One skill at a time: the queue waits until _behaveActionUseSkill() has cleared the current
    // one, and the oldest entry goes first.
    if (_triggeringSkill || _triggeredSkills.empty()) return;
    _triggeringSkill = _triggeredSkills.front();
    _triggeredSkills.erase(_triggeredSkills.begin());
    const auto& record = *_triggeringSkill->AttrData;
    Raise(OnSetSkillInvokeEvent, record.SkillId, record.Level, _triggeringSkill->IndexOfSkill);
    Logger().Debug("[{0}.TryLaunchTriggeredSkill] {1}", *this, record.SkillTriggerType);
}

BehaviorReturnCode HVEntityUnit::_behaveActionUseSkill() {
    if (!_triggeringSkill) {
        Logger().Error("[{0}.UseSkill] no skill", *this);
        return BehaviorReturnCode::Failure;
    }
    const auto trigger = _triggeringSkill;
    // Both times count down, and IsSkillCasted keeps the cast to one. With a step of 0.25, a total
    // of 0.5 and an affect time of 0.25, the first call only counts, the second casts, and the
    // third ends the skill.
    if (trigger->OnAffectTime <= 0.0f && !trigger->IsSkillCasted) {
        CastSkill(*trigger);
        trigger->IsSkillCasted = true;
    }
    if (trigger->TotalCastTime <= 0.0f) {
        trigger->Reset(false);
        _triggeringSkill.reset();
    } else {
        trigger->TotalCastTime -= BattleRules::WorldStepDeltaSec;
        trigger->OnAffectTime -= BattleRules::WorldStepDeltaSec;
    }
    return BehaviorReturnCode::Success;
}

void HVEntityUnit::CastSkill(const SkillTriggerCacheData& trigger) {
    const auto& record = *trigger.AttrData;
    Logger().Debug("[{0}.CastSkill] skillId = {1}, level = {2}", *this, record.SkillId, record.Level);
    const auto* skill = HVUnitDataMgr::GetSkillData(record.SkillId, record.Level);
    // The target is looked up at the moment of the cast, which may be many ticks after the trigger
    // fired. If the uid finds no unit by then, nothing is committed.
    auto* target = _battlefield->TryGetEntityUnit(trigger.TargetUid);
    if (!skill || !target) return;
    _battlefield->CommitSkill({.SkillData = skill,
                               .SrcCamp = target == this ? OwnCamp : HVUtility::GetSubmitCamp(*this),
                               .SrcUnit = this,
                               .TarEntityUnit = target,
                               .TarPos = target->GetPos(),
                               .CustomData = PresetDamageOf(*skill)});
}

std::shared_ptr<const HVCustomData> HVEntityUnit::PresetDamageOf(const HVSkillData& skill) const {
    // The result is never null, even for a skill without damage. Damage is worked out here, when
    // the skill is cast, and travels with it.
    auto preset = std::make_shared<HVSpellAffectPresetCustomData>();
    for (const int32_t id : skill.SpellAffectIds) {
        const auto* affect = HVUnitDataMgr::GetSpellAffectData(id, skill.Level);
        if (!affect || affect->AffectType != HVSpellAffectType::Damage) continue;
        if (const auto* change = ArgAs<HVSpellAffectArgsOfHpChange>(affect->Arg)) {
            preset->DamagePreset = BoostedDamage(change->Amount);
        }
    }
    return preset;
}

// DeployDone has no case of its own in IsTriggerDue(), so its triggers fire without a count or a
// cooldown.
void HVEntityUnit::OnUnitDeployDone() { TryTriggerSkills(HVSkillTriggerType::DeployDone); }

}  // namespace Tavro::Gameplay::Halvane
