/*
 * Collects damage and healing during a tick and turns them into hit points in separate steps.
 * CommitDamage and CommitHeal only append to lists; StepOfDamagePreprocess lets targets react to
 * being hit, StepOfHeal and StepOfDamage work on pending values in _hpUpdateDict, and
 * StepOfUpdateHp writes those values to the units and marks the dead. StepOfUpdateHp has to come
 * after the other list steps, since it empties both lists and the pending values.
 */
#include <algorithm>
#include <utility>

#include "simulation/battle_field.h"
#include "simulation/entity_unit.h"

namespace Tavro::Gameplay::Halvane {

void HVBattleField::CommitDamage(int32_t uid, int32_t damage, HVEffectSourceType srcType, bool allowTriggerSkill,
                                 int32_t srcId, int32_t srcLv, int32_t srcUid) {
    const HVDamageData data{uid, damage, srcType, srcId, srcLv, srcUid, allowTriggerSkill};
    Logger->Debug("[{0}.CommitDamage] data = {1}", *this, data);
    // Nothing is subtracted here; the unit keeps its hit points until StepOfUpdateHp.
    _damageList.push_back(data);
    if (!_isDump) return;
    // The position is looked up by the source's catalogue id: whoever compares dumps expects it so.
    const auto* source = srcUid >= 0 ? FindUnit(srcId) : nullptr;
    Dump("Tick{0}\tCommitDamage\tUid:{1}\tPosX:{2}\tPosY:{3}\tDamage:{4}\tTarUid:{5}\n", CurTick, srcUid,
         source ? DumpText(source->GetPos().X) : "N/A", source ? DumpText(source->GetPos().Y) : "N/A", damage, uid);
}

void HVBattleField::CommitHeal(int32_t uid, int32_t healVal, HVEffectSourceType srcType, int32_t srcId, int32_t srcLv,
                               int32_t srcUid) {
    const HVDamageData data{uid, healVal, srcType, srcId, srcLv, srcUid, false};
    Logger->Debug("[{0}.CommitHeal] data = {1}", *this, data);
    _healList.push_back(data);
}

/// The target of an entry. One that left is passed over silently, one without hit points with an error.
HVEntityUnit* HVBattleField::TargetOf(int32_t uid, std::string_view error) const {
    auto* unit = FindUnit(uid);
    if (!unit) return nullptr;
    auto* target = unit->AsEntityUnit();
    if (!target) Logger->Error(error, *this, uid);
    return target;
}

void HVBattleField::StepOfDamagePreprocess() {
    // Triggers may commit further damage, which triggers nothing in this tick.
    const size_t count = _damageList.size();
    for (size_t i = 0; i < count; ++i) {
        // The entry is copied because a triggered skill may commit damage, and growing the list
        // can move its elements. Entries added that way stay in the list for StepOfDamage.
        const HVDamageData data = _damageList[i];
        auto* target = TargetOf(data.TarUid, "[{0}.StepOfDamagePreprocess] not entityUnit @ uid = {1}");
        if (target && data.AllowTriggerSkill) target->TryTriggerSkills(HVSkillTriggerType::OnHit, data.SrcUid);
    }
}

void HVBattleField::StepOfHeal() {
    for (size_t i = 0; i < _healList.size(); ++i) {
        const HVDamageData data = _healList[i];
        auto* target = TargetOf(data.TarUid, "[{0}.Step.Heal] not entityUnit @ uid = {1}");
        if (!target) continue;
        int32_t& hp = PendingHp(*target);
        // The cap applies to each entry, so order matters. With 90 of 100 hit points, healing 25
        // and then losing 30 leaves 70, while the reverse order leaves 85.
        const int32_t old = std::exchange(hp, std::min(target->HpMax(), hp + data.Damage));
        Raise(target->OnUnitEffectHitEvent, data.SrcType, data.SrcId, data.SrcLv);
        Logger->Debug("[{0}.Step.Heal] HP {1} -> {2} @ uid = {3}", *this, old, hp, data.TarUid);
        Dump("Tick{0}\tHeal\tUid:{1}\tPosX:{2}\tPosY:{3}\tHpOld:{4}\tHpNew:{5}\n", CurTick, data.TarUid,
             DumpText(target->GetPos().X), DumpText(target->GetPos().Y), old, hp);
    }
}

void HVBattleField::StepOfDamage() {
    for (size_t i = 0; i < _damageList.size(); ++i) {
        const HVDamageData data = _damageList[i];
        auto* target = TargetOf(data.TarUid, "[{0}.Step.Damage] not entityUnit @ uid = {1}");
        // This test comes before the shield, so a unit that takes no damage keeps its shield and
        // raises no hit event.
        if (!target || target->BuffValue(HVBuffType::ZeroDamageFlag) > 0) continue;
        int32_t amount = data.Damage;
        // The shield absorbs one entry whole, whatever its size, and is then gone. The entry still
        // counts as a hit: the event below is raised with the hit points unchanged.
        if (target->DamageShield()) {
            target->SetDamageShield(false);
            amount = 0;
        }
        if (_buffManager.HasDamageBoostOnDebuff(data.SrcUid, *target)) amount *= 2;
        int32_t& hp = PendingHp(*target);
        const int32_t old = std::exchange(hp, hp - amount);
        Raise(target->OnUnitEffectHitEvent, data.SrcType, data.SrcId, data.SrcLv);
        Logger->Debug("[{0}.Step.Damage] HP {1} -> {2} @ uid = {3}", *this, old, hp, data.TarUid);
        Dump("Tick{0}\tDamage\tUid:{1}\tPosX:{2}\tPosY:{3}\tHpOld:{4}\tHpNew:{5}\n", CurTick, data.TarUid,
             DumpText(target->GetPos().X), DumpText(target->GetPos().Y), old, hp);
    }
}

/// What the unit's hit points will be at the end of the tick, as far as it is known.
int32_t& HVBattleField::PendingHp(const HVEntityUnit& unit) {
    // emplace leaves an existing value alone, so the first entry of a tick starts from unit.Hp and
    // later ones continue from the running result.
    return _hpUpdateDict.emplace(unit.Uid, unit.Hp).first->second;
}

void HVBattleField::StepOfUpdateHp() {
    for (const auto& [uid, hp] : _hpUpdateDict) {
        auto* target = TargetOf(uid, "[{0}.Step.UpdateHp] not entityUnit @ uid = {1}");
        if (!target) continue;
        target->Hp = hp;
        Raise(target->OnUnitHpChangeEvent);
        if (hp >= 1) continue;
        // A unit already marked as dead or vanishing gives no second reward. RewardKiller searches
        // _damageList, which is why the lists are cleared only after this loop.
        if (!PreSet(Leaving::Dead).contains(uid) && !PreSet(Leaving::Vanish).contains(uid)) RewardKiller(uid);
        SetDead(*target);
    }
    _hpUpdateDict.clear();
    _damageList.clear();
    _healList.clear();
}

/// Of those who hit the unit, the first one that a kill triggers anything for gets it.
void HVBattleField::RewardKiller(int32_t uid) {
    for (size_t i = 0; i < _damageList.size(); ++i) {
        if (_damageList[i].TarUid != uid) continue;
        auto* killer = TryGetEntityUnit(_damageList[i].SrcUid);
        // A hitter that is gone, or whose skills do not respond to a kill, is skipped and the next
        // one in commit order is tried.
        if (killer && killer->TryTriggerSkills(HVSkillTriggerType::Kill)) return;
    }
}

void HVBattleField::StepOfHpSkill() {
    for (const auto& [uid, unit] : _unitMap) {
        auto* entity = unit->AsEntityUnit();
        // Units already marked as leaving are left out, so a unit that has just died does not
        // start a low-health skill.
        if (entity && !IsMarkedBefore(uid, LeavingKinds)) entity->TryTriggerSkills(HVSkillTriggerType::HpBelowRatio);
    }
}

}  // namespace Tavro::Gameplay::Halvane
