/*
 * Carries skills and hits from the call to their effect. CommitSkill runs a skill at once or
 * queues it, and OnSkill splits on ShiftSpeed: a skill with speed becomes a missile, any other
 * goes straight to OnNormalSkill. StepOfMissile counts the missiles down, and Land brings them to
 * OnNormalSkill as well, which hands the skill's spell affects to CommitSpellAffect. OnSpell feeds
 * spells into the same path. CommitAttack is where a hit is reflected, shared out and answered by
 * Hit skills, which may start the path again.
 */
#include <cmath>
#include <limits>

#include "simulation/battle_field.h"
#include "simulation/camp_rules.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/countdown.h"
#include "simulation/entity_unit.h"
#include "simulation/spell.h"

namespace Tavro::Gameplay::Halvane {

std::string ToText(const HVMissile& missile) {
    return Foundation::Format("HVMissile({0}/{1}/{2}/{3})", missile.SrcUnit->Uid, missile.TarUid,
                              missile.TriggerSkill->Id, missile.SecsLeft);
}

// Returns null when nobody qualifies. Concealed units are passed over, and with skipFullHP so are
// those at full health.
HVEntityUnit* HVBattleField::SearchNearestEnemy(const HVEntityUnit& unit, bool skipFullHP) const {
    HVEntityUnit* nearest = nullptr;
    float best = std::numeric_limits<float>::max();
    const float searchRange = unit.EntityUnitData->SearchRange;
    for (const auto& [uid, other] : _unitMap) {
        auto* enemy = other->AsEntityUnit();
        if (!enemy || enemy == &unit || enemy->BuffValue(HVBuffType::ConcealFlag) != 0 ||
            !HVUtility::CanAttack(unit, *enemy) || (skipFullHP && enemy->Hp == enemy->HpMax())) {
            continue;
        }
        const float distance = unit.DistBetweenEntityUnit(*enemy);
        // The edge of the range still counts. Of two units at the same distance, the one met first
        // in _unitMap is kept.
        if (distance < best && distance <= searchRange) {
            nearest = enemy;
            best = distance;
        }
    }
    return nearest;
}

// A hit.

void HVBattleField::CommitAttack(int32_t tarUid, int32_t damage, HVEffectSourceType srcType, int32_t srcId,
                                 int32_t srcLv, int32_t srcUid, bool isMelee, bool triggerSrcEntitySkill,
                                 bool triggerTarEntitySkill) {
    auto* unit = FindUnit(tarUid);
    if (!unit) {
        Logger->Info("[HVBattleField.CommitAttack] tarUnit null @ tarUid = {0}", tarUid);
        return;
    }
    auto* target = unit->AsEntityUnit();
    if (!target) {
        Logger->Warn(
            "[HVBattleField({0}).CommitAttack] tarEntityUnit cast null @ tarUid = {1}, srcType = {2}, tarType = {3}, tarId = {4}",
            BattleFieldUid, tarUid, srcType, unit->UnitData->UnitType, unit->UnitData->Id);
        return;
    }

    // Reflected hits are committed with both trigger flags false, so they fail this test and are
    // not reflected again. Reflection comes before the target's own damage is committed.
    if (isMelee && triggerTarEntitySkill) {
        const auto reflect = [&](int32_t reflected) {
            CommitAttack(srcUid, reflected, HVEffectSourceType::SpellAffectWithDamage, target->EntityUnitData->Id,
                         target->EntityUnitData->Level, tarUid, true, false, false);
        };
        const auto valueOf = [](const HVBuffState& state, HVBuffType type) {
            // A buff without data counts as a value of 0.
            const auto* buff = HVUnitDataMgr::GetBuffData(state.BuffId, state.BuffLv);
            return buff ? buff->OwnBuffValue[type] : 0;
        };
        using enum HVBuffType;
        for (const auto& state : _buffManager.GetEntityUnitBuffsOfAffectType(*target, MeleeDamageReflection))
            reflect(valueOf(*state, MeleeDamageReflection));
        for (const auto& state : _buffManager.GetEntityUnitBuffsOfAffectType(*target, MeleeDamageReflectionPercent)) {
            const auto percent = static_cast<float>(valueOf(*state, MeleeDamageReflectionPercent));
            // Taken from the full damage, before any sharing, and truncated: 25 percent of 50 is
            // 12.5 and reflects 12.
            reflect(TruncateToInt(static_cast<float>(damage) * (percent / 100.0f)));
        }
    }

    const auto sharers = _buffManager.GetEntityUnitBuffsOfAffectType(*target, HVBuffType::DamageApportionFlag);
    const auto count = static_cast<int32_t>(sharers.size());
    // The division rounds down and the target bears the remainder, so the parts add up: 100 with
    // two sharers gives them 33 each and leaves 34.
    const int32_t share = damage / (count + 1);
    CommitDamage(tarUid, damage - count * share, srcType, triggerTarEntitySkill, srcId, srcLv, srcUid);
    for (const auto& state : sharers) {
        // When the generator is gone its share is dropped; the target's part was worked out with
        // it counted in.
        if (TryGetEntityUnit(state->GeneratorUnitUid)) {
            CommitDamage(state->GeneratorUnitUid, share, srcType, false, srcId, srcLv, srcUid);
        }
    }

    // False for reflected hits, so the reflecting unit gets no Hit skills from them.
    if (!triggerSrcEntitySkill) return;
    if (auto* source = FindUnit(srcUid)) {
        if (auto* attacker = source->AsEntityUnit()) {
            // Set before the Hit skills are triggered, because the SuckingBlood affect works out
            // its healing from DamageCache. It holds the full damage, not the part left after
            // sharing.
            attacker->DamageCache = damage;
            attacker->TryTriggerSkills(HVSkillTriggerType::Hit, tarUid);
        } else {
            Logger->Error("[HVBattleField.CommitAttack] srcEntityUnit null @ srcUid = {0}", srcUid);
        }
    }
}

// A skill.

void HVBattleField::CommitSkill(const SkillCall& call, float delaySecs) {
    // Checked here because OnSkill and the methods behind it dereference SkillData without asking.
    if (!call.SkillData) {
        Logger->Error("[{0}.OnSkill] SkillData Error", *this);
        return;
    }
    Logger->Debug("[{0}.CommitSkill] skillId = {1}, srcCamp = {2}, srcUnit = {3}, delaySecs = {4}", *this,
                  call.SkillData->Id, call.SrcCamp, call.SrcUnit->Uid, delaySecs);
    if (delaySecs > 0.0f) {
        // The call is captured by value, as the caller's object may be gone by the time the action
        // runs.
        OnSpellActionDelay(delaySecs, [this, call] { OnSkill(call); });
    } else {
        OnSkill(call);
    }
}

void HVBattleField::OnSkill(const SkillCall& call) {
    if (call.SkillData->ShiftSpeed > 0.0f) {
        OnMissileSkill(call);
    } else {
        OnNormalSkill(call);
    }
}

void HVBattleField::OnNormalSkill(const SkillCall& call) {
    const auto& skill = *call.SkillData;
    // A missile that lands passes through here too, but its ShiftSpeed is above zero, so IsMelee
    // is false and CommitAttack does not reflect its damage.
    SpellAffectCall affect{.SrcUnitUid = call.SrcUnit->Uid,
                           .SrcCamp = call.SrcCamp,
                           .SearchSubmitCamp = call.SearchSubmitCamp,
                           .Pos = call.TarPos,
                           .Dir = call.NormalDir,
                           .IsMelee = skill.ShiftSpeed == 0.0f,
                           .AffectRatio = call.AffectRatio,
                           .IsAttackSkill = call.IsAttackSkill,
                           .CustomData = call.CustomData};
    switch (skill.OwnRangeType) {
        case HVAffectRangeType::SingleTarget:
            // Without a target a single-target skill has no effect at all.
            if (!call.TarEntityUnit) return;
            affect.IsSingle = true;
            affect.SingleTargetUnitUid = call.TarEntityUnit->Uid;
            break;
        case HVAffectRangeType::Circle:
            affect.AoeRange = {skill.OwnRangeType, skill.AffectRadius, skill.AffectRadius2, std::nullopt};
            break;
        case HVAffectRangeType::Rectangle:
        case HVAffectRangeType::Fan:
            // A rectangle or fan needs a direction. Without one it points up or down the field by
            // the camp's YSpeedFactor: 1 for Player1, -1 for Player2.
            if (affect.Dir.IsZero()) affect.Dir.Y = _rules.MoveInfo(call.SrcCamp).YSpeedFactor;
            affect.AoeRange = {skill.OwnRangeType, skill.AffectRadius, skill.AffectRadius2, affect.Dir};
            break;
        default: Logger->Warn("[{0}.OnSkill] Unknown skill type:{1}.", *this, skill.OwnRangeType); return;
    }
    // Ids and delays are paired by index, so the skill needs a delay for each of its affect ids.
    for (size_t i = 0; i < skill.SpellAffectIds.size(); ++i)
        CommitSpellAffect(skill.SpellAffectIds[i], skill.Level, affect, skill.SpellAffectDelaySecs[i]);
}

void HVBattleField::OnMissileSkill(const SkillCall& call) {
    // Only the flight time is derived from this. The missile has no moving position; it is a
    // countdown of distance over speed, fixed at launch, so 12 units at speed 8 take 1.5 seconds
    // even if the target walks away.
    float distance = 0.0f;
    switch (call.SkillData->ShiftType) {
        case HVMissileType::FromAttacker:
            distance =
                Distance(call.SrcUnit->GetPos(), call.TarEntityUnit ? call.TarEntityUnit->GetPos() : call.TarPos);
            break;
        case HVMissileType::FromSky: distance = BattleRules::MissileFromSkyHeight; break;
        case HVMissileType::FromBehind:
            distance = Distance(_rules.MoveInfo(call.SrcCamp).MissileStartPos, call.TarPos);
            break;
        case HVMissileType::FromAltar:
            Logger->Error("[{0}.CommitMissile] Try to Commit Missile with ShiftType.FromAltar but not finished", *this);
            return;
        default: Logger->Error("[{0}.CommitMissile] Try to Commit Missile with ShiftType.None", *this); return;
    }
    // The source is held through shared_from_this, so it outlives its removal from the field until
    // the missile lands. The target is kept as a uid and looked up again on landing.
    const auto missile = std::make_shared<HVMissile>(
        HVMissile{.SrcId = call.SrcUnit->UnitData->Id,
                  .SrcUnit = call.SrcUnit->shared_from_this(),
                  .SrcCamp = call.SrcCamp,
                  .TarUid = call.TarEntityUnit ? call.TarEntityUnit->Uid : HVMissile::NoTarget,
                  .TriggerSkill = call.SkillData,
                  .SecsLeft = distance / call.SkillData->ShiftSpeed,
                  .TarPos = call.TarPos,
                  .Dir = call.NormalDir,
                  .SearchSubmitCamp = call.SearchSubmitCamp,
                  .AffectRatio = call.AffectRatio,
                  .IsAttackSkill = call.IsAttackSkill,
                  .CustomData = call.CustomData});
    Logger->Debug("[{0}.CommitMissile] {1}", *this, *missile);
    _missileList.push_back(missile);
    Raise(OnMissileEvent, missile);
}

void HVBattleField::StepOfMissile() {
    // Backwards, so that missiles launched by those that land wait for the next tick.
    for (size_t i = _missileList.size(); i-- > 0;) {
        // A copy of the shared pointer, not a reference into the list: Land may launch further
        // missiles, and growing the list could move its elements.
        const auto missile = _missileList[i];
        missile->SecsLeft -= BattleRules::WorldStepDeltaSec;
        if (missile->SecsLeft > 0.0f) continue;
        Land(*missile);
        // Index i still names the missile that landed, because OnMissileSkill appends new ones at
        // the end.
        _missileList.erase(_missileList.begin() + static_cast<std::ptrdiff_t>(i));
    }
}

void HVBattleField::Land(const HVMissile& missile) {
    const auto& skill = *missile.TriggerSkill;
    SkillCall call{.SkillData = missile.TriggerSkill,
                   .SrcCamp = missile.SrcCamp,
                   .SrcUnit = missile.SrcUnit.get(),
                   .TarPos = missile.TarPos,
                   .NormalDir = missile.Dir,
                   .SearchSubmitCamp = missile.SearchSubmitCamp,
                   .AffectRatio = missile.AffectRatio,
                   .IsAttackSkill = missile.IsAttackSkill,
                   .CustomData = missile.CustomData};
    // Skills bound to a target strike where it stands now, not where it stood at launch, and
    // fizzle if it has left the field. ByPosition skills strike the stored TarPos.
    if (skill.OwnRangeType == HVAffectRangeType::SingleTarget || skill.AffectPosition == HVAffectPosition::ByTarget) {
        call.TarEntityUnit = TryGetEntityUnit(missile.TarUid);
        if (!call.TarEntityUnit) return;
        call.TarPos = call.TarEntityUnit->GetPos();
    } else if (skill.AffectPosition != HVAffectPosition::ByPosition) {
        return;
    }
    // OnNormalSkill is called directly, since OnSkill would see the ShiftSpeed and launch the
    // missile again.
    OnNormalSkill(call);
}

// Spells, and what happens later.

void HVBattleField::OnSpell(HVSpell& spell, Vector2 dir) {
    const auto& record = *spell.SpellUnitData;
    Logger->Debug("[{0}.OnSpell] {1}", *this, record.Id);
    auto* target = TryGetEntityUnit(spell.TargetUid);
    const auto* card = HVUnitDataMgr::GetCardData(record.Id, record.Level, true);
    float affectRatio = 1.0f;
    // The camp's bonus counts only for spells whose card is found and has IsShowData set. A bonus
    // of 25 gives a ratio of 1.25.
    if (card && card->IsShowData) {
        const int32_t bonus = _buffManager.CampBuffValue(spell.OwnCamp)[HVBuffType::SpellDamagePercent];
        affectRatio = 1.0f + static_cast<float>(bonus) / 100.0f;
    }
    // A spell with a living target strikes at it and points from itself to it; otherwise it acts
    // on its own position along dir.
    const Vector2 position = target ? target->GetPos() : spell.GetPos();
    CommitSkill({.SkillData = HVUnitDataMgr::GetSkillData(record.SkillRef, record.Level),
                 .SrcCamp = spell.OwnCamp,
                 .SrcUnit = &spell,
                 .TarEntityUnit = target,
                 .TarPos = position,
                 .NormalDir = (target ? position - spell.GetPos() : dir).Normalized(),
                 .AffectRatio = affectRatio,
                 .CustomData = spell.CustomData});
}

// Even a delay of zero only queues the action; it runs from StepOfDelaySpellAction.
void HVBattleField::OnSpellActionDelay(float delaySecs, std::function<void()> action) {
    _spellActionDelayList.push_back({delaySecs, std::move(action)});
}

void HVBattleField::StepOfDelaySpellAction() {
    RunWhatIsDue(_spellActionDelayList, [](const HVSpellActionDelayer& delayer) { delayer.DelayAction(); });
}

}  // namespace Tavro::Gameplay::Halvane
