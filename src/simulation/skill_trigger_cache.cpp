/*
 * Tracks the cast times, cooldown and event count of one skill trigger. The constructor prepares
 * it for the first launch through Reset(true), and Reset(false) sets it up for a later one.
 * AttrData is only pointed to, so the trigger's record must outlive this object.
 */
#include "simulation/skill_trigger_cache.h"

#include "simulation/catalogue/catalogue.h"
#include "simulation/state_digest.h"

namespace Tavro::Gameplay::Halvane {

SkillTriggerCacheData::SkillTriggerCacheData(int32_t indexOfSkill, const HVSkillTriggerData& trigger)
    : IndexOfSkill(indexOfSkill), AttrData(&trigger) {
    Reset(true);
}

void SkillTriggerCacheData::Reset(bool isInitialize) {
    // Without a skill record the cast times keep their earlier values, which are 0 after
    // construction.
    if (const auto* skill = HVUnitDataMgr::GetSkillData(AttrData->SkillId, AttrData->Level)) {
        TotalCastTime = skill->TotalCastTime;
        OnAffectTime = skill->OnAffectSecs;
    }
    EventCount = 0;
    const auto& arguments = AttrData->SkillTriggerArg;
    // A timed trigger waits CirculateStart before its first launch and CirculateFrequency before
    // later ones. Other kinds start with no cooldown; on a later reset, a kind not named below
    // keeps the cooldown it has.
    if (const auto* time = ArgAs<HVSkillTriggerArgsOfTime>(arguments)) {
        CooldownTime = isInitialize ? time->CirculateStart : time->CirculateFrequency;
    } else if (isInitialize) {
        CooldownTime = 0.0f;
    } else if (const auto* hit = ArgAs<HVSkillTriggerArgsOfOnHit>(arguments)) {
        CooldownTime = hit->CooldownTime;
    } else if (const auto* damage = ArgAs<HVSkillTriggerArgsOfOnDamage>(arguments)) {
        CooldownTime = damage->CooldownTime;
    } else if (const auto* kill = ArgAs<HVSkillTriggerArgsOfKill>(arguments)) {
        CooldownTime = kill->CooldownTime;
    }
}

void SkillTriggerCacheData::AddTo(StateDigest& digest) const {
    digest.Add(AttrData->Id);
    digest.Add(AttrData->Level);
    digest.Add(TotalCastTime);
    digest.Add(OnAffectTime);
    digest.Add(CooldownTime);
    digest.Add(EventCount);
}

}  // namespace Tavro::Gameplay::Halvane
