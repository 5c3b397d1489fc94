/*
 * Applies one spell affect to the entity units it reaches. OnSpellAffectOfEntityUnits picks the
 * targets, leaves out the immune and calls ApplyAffect for the rest, which chooses by AffectType.
 * Damage, healing, removal, territory and skills go back through the battle field's own methods,
 * so one affect can lead to further hits, skills and marks for removal. The others change the
 * target, its buffs or its triggers directly. Three affect ids depart from the general rules and
 * are tested for by id.
 */
#include <algorithm>
#include <cmath>

#include "simulation/battle_field.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/monster.h"
#include "simulation/spell.h"
#include "simulation/territory_cover.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// Affects with rules of their own.
constexpr int32_t FatalSickleId = 220050200;  ///< hits only the first unit, and ends its spell
constexpr int32_t TsunamiId = 220020100;      ///< pushes along the field, and marks whom it pushed
constexpr int32_t WaveId = 220020910;         ///< pushes along the field

}  // namespace

void HVBattleField::OnSpellAffectOfEntityUnits(const HVSpellAffectData& affect, const SpellAffectCall& call) {
    const bool isFatalSickle = affect.Id == FatalSickleId;
    const auto targets = GetAffectTargets(affect, call, isFatalSickle);
    if (isFatalSickle && !targets.empty()) {
        // Decided before immunity is checked, so an immune unit also ends the spell. A source that
        // is missing or no spell gives null from the cast and is passed over.
        if (auto* spell = dynamic_cast<HVSpell*>(FindUnit(call.SrcUnitUid))) spell->ForceDisappear();
    }
    for (auto* target : targets) {
        if (_buffManager.IsImmune(*target, affect.Id, call.SrcUnitUid)) continue;
        // Damage and Heal raise no hit event here; they go through CommitAttack and CommitHeal
        // instead.
        if (affect.AffectType != HVSpellAffectType::Damage && affect.AffectType != HVSpellAffectType::Heal) {
            Raise(target->OnUnitEffectHitEvent, affect.SourceType, affect.Id, affect.Level);
        }
        // Bash returns true for units that are no monsters, so these get the mark too, although
        // nothing pushed them.
        if (ApplyAffect(affect, call, *target) && affect.Id == TsunamiId) {
            _buffManager.AddEntityBuff(*target, static_cast<int32_t>(HVBuffId::TsunamiImmune), affect.Level, 1.0f, -1);
        }
    }
}

/// False when the affect found nothing to work with.
bool HVBattleField::ApplyAffect(const HVSpellAffectData& affect, const SpellAffectCall& call, HVEntityUnit& target) {
    switch (affect.AffectType) {
        case HVSpellAffectType::Damage: {
            // Damage preset in the custom data replaces the table's amount, unless it is 0.
            // Without custom data the cast gives null and the table's amount is used.
            const auto* preset = dynamic_cast<const HVSpellAffectPresetCustomData*>(call.CustomData.get());
            const int32_t amount = preset && preset->DamagePreset != 0
                                       ? preset->DamagePreset
                                       : ArgOf<HVSpellAffectArgsOfHpChange>(affect).Amount;
            // Scaled first and then truncated: 15 at a ratio of 1.5 is 22.5 and hits for 22.
            // IsAttackSkill is passed for both trigger flags, so only attack skills set off Hit
            // skills and melee reflection.
            CommitAttack(target.Uid, TruncateToInt(static_cast<float>(amount) * call.AffectRatio), affect.SourceType,
                         affect.Id, affect.Level, call.SrcUnitUid, call.IsMelee, call.IsAttackSkill,
                         call.IsAttackSkill);
            return true;
        }
        case HVSpellAffectType::Heal:
            // The amount is taken as it stands; AffectRatio scales damage and is passed on with
            // buffs, but does not touch healing.
            CommitHeal(target.Uid, ArgOf<HVSpellAffectArgsOfHpChange>(affect).Amount, affect.SourceType, affect.Id,
                       affect.Level, -1);
            return true;
        case HVSpellAffectType::Buff:
            _buffManager.AddEntityBuff(target, ArgOf<HVSpellAffectArgsOfBuff>(affect).BuffId, affect.Level,
                                       call.AffectRatio, call.SrcUnitUid);
            return true;
        case HVSpellAffectType::Bash: return Bash(affect, call, target);
        case HVSpellAffectType::TakeTerritory:
            // Units that are no monsters take no territory, yet the affect still counts as
            // applied.
            if (target.AsMonster()) {
                const auto radius = static_cast<float>(ArgOf<HVSpellAffectArgsOfTakeTerritory>(affect).Radius);
                SetRangeGrid(target.GetPos(), HVUtility::GenTerritoryCover(radius), 1.0f, target.OwnCamp, false);
            }
            return true;
        case HVSpellAffectType::DamageShield: target.SetDamageShield(true); return true;
        case HVSpellAffectType::Taunt: return Taunt(call, target);
        case HVSpellAffectType::AuraBuff: {
            const auto& aura = ArgOf<HVSpellAffectArgsOfAuraBuff>(affect);
            _buffManager.AddAuraBuff(target, aura.TargetCampType, aura.BuffId, affect.Level, call.AffectRatio);
            return true;
        }
        case HVSpellAffectType::Vanish: SetVanish(target); return true;
        case HVSpellAffectType::Dead:
            // The target is only marked here and leaves in StepOfRemoveUnit, so the Kill skills of
            // the source are triggered while it is still on the field.
            SetDead(target);
            if (auto* source = TryGetEntityUnit(call.SrcUnitUid)) source->TryTriggerSkills(HVSkillTriggerType::Kill);
            return true;
        case HVSpellAffectType::RemoveBuff:
            _buffManager.RemoveEntityUnitSingleBuff(target, ArgOf<HVSpellAffectArgsOfBuff>(affect).BuffId);
            return true;
        case HVSpellAffectType::DeploySpellCard: DeployBeside(affect, call, target); return true;
        case HVSpellAffectType::ApproachAttackTarget: return Approach(target);
        case HVSpellAffectType::RemoveSkillTrigger:
            target.RemoveTriggerSkill(ArgOf<HVSpellAffectArgsOfSkillTrigger>(affect).SkillTriggerId);
            return true;
        case HVSpellAffectType::AttachSkillTrigger:
            target.AddTriggerSkill(ArgOf<HVSpellAffectArgsOfSkillTrigger>(affect).SkillTriggerId, affect.Level, 0);
            return true;
        case HVSpellAffectType::ModelScale: {
            const float scale = ArgOf<HVSpellAffectArgsOfModelScale>(affect).FinalScale;
            // An unchanged scale raises no event and leaves the physics body alone.
            if (target.Scale == scale) return true;
            // Raised before Scale is overwritten, so that it can carry both the old and the new
            // value. The body is regenerated last, once the new scale is in place.
            Raise(OnUnitModelScaleChangeEvent, target.Uid, target.Scale, scale);
            target.Scale = scale;
            target.ReGenBodyInPhysicsSelf();
            return true;
        }
        case HVSpellAffectType::BuffBacklash:
            StrikeBack(ArgOf<HVSpellAffectArgsOfBuffBacklash>(affect), target);
            return true;
        case HVSpellAffectType::ChangeAttackPattern: {
            const int32_t pattern = ArgOf<HVSpellAffectArgsOfChangeAttackPattern>(affect).AttackPattern;
            const auto count = static_cast<int32_t>(target.EntityUnitData->AttackPatternDatas.size());
            // The pattern is an index into AttackPatternDatas; one outside it leaves the unit's
            // pattern as it was.
            if (pattern >= 0 && pattern < count) {
                target.AttackPattern = pattern;
                return true;
            }
            Logger->Warn(
                "[{0}.OnSpellEffectByAffectData.ChangeAttackPattern] Invalid attackPattern:{1} for MonsterID:{2}",
                *this, pattern, target.EntityUnitData->Id);
            return false;
        }
        case HVSpellAffectType::SuckingBlood: {
            const float ratio = ArgOf<HVSpellAffectArgsOfSuckingBlood>(affect).SuckingRatio;
            // DamageCache holds the damage of the unit's last attack that triggered Hit skills, as
            // set by CommitAttack. 40 at a ratio of 0.25 heals 10, while 3 gives 0.75, truncates
            // to 0 and heals nothing.
            const int32_t heal = TruncateToInt(static_cast<float>(target.DamageCache) * ratio);
            if (heal >= 1) CommitHeal(target.Uid, heal, affect.SourceType, affect.Id, affect.Level, -1);
            return true;
        }
        default: return true;  // what only concerns camps
    }
}

bool HVBattleField::Bash(const HVSpellAffectData& affect, const SpellAffectCall& call, HVEntityUnit& target) {
    auto* monster = target.AsMonster();
    if (!monster) return true;
    // The heavier the unit, the shorter its way.
    const float k = target.EntityUnitData->Radius + 1.0f - BattleRules::BashDistRadiusBase;
    const float distance = ArgOf<HVSpellAffectArgsOfBash>(affect).Distance * (1.0f / (k * k));
    // The direction is chosen in order: along the field for the two waves, whatever the call's
    // direction; then the call's direction; and last away from the position of the source, which
    // must then still exist.
    if (affect.Id == WaveId || affect.Id == TsunamiId) {
        monster->ApplyBashDirectly({0.0f, distance * _rules.MoveInfo(call.SrcCamp).YSpeedFactor});
    } else if (!call.Dir.IsZero()) {
        monster->ApplyBashDirectly(call.Dir * distance);
    } else if (const auto* source = FindUnit(call.SrcUnitUid)) {
        monster->ApplyBash(source->GetPos(), distance);
    } else {
        Logger->Warn("[{0}.OnSpellEffectByAffectData.Bash] Failed to get unit by UID:{1}", *this, call.SrcUnitUid);
        return false;
    }
    return true;
}

bool HVBattleField::Taunt(const SpellAffectCall& call, HVEntityUnit& target) {
    auto* unit = FindUnit(call.SrcUnitUid);
    if (!unit) {
        Logger->Warn("[{0}.OnSpellEffectByAffectData.Taunt] Failed to get unit by UID:{1}", *this, call.SrcUnitUid);
        return false;
    }
    auto* source = unit->AsEntityUnit();
    if (!source) {
        Logger->Warn("[{0}.OnSpellEffectByAffectData] Failed to cast unit of UID:{1} to HVEntityUnit", *this,
                     call.SrcUnitUid);
        return false;
    }
    // The first taunt holds: a later one neither replaces the attack target nor counts as a
    // failure.
    if (target.IsTaunted) return true;
    target.SetNextAttackTarget(*source, true);
    target.IsTaunted = true;
    return true;
}

void HVBattleField::DeployBeside(const HVSpellAffectData& affect, const SpellAffectCall& call, HVEntityUnit& target) {
    const auto& argument = ArgOf<HVSpellAffectArgsOfDeploySpellCard>(affect);
    // For any camp but Player1 the offset is mirrored through the origin before it is turned.
    const float sign = target.OwnCamp == HVCamp::Player1 ? 1.0f : -1.0f;
    const double x = sign * argument.PosOffsetX;
    const double y = sign * argument.PosOffsetY;
    const double angle = std::atan2(static_cast<double>(call.Dir.Y), static_cast<double>(call.Dir.X));
    // Turns the offset by the angle of Dir, so X runs along Dir and Y to its left. With Dir (0,
    // 1), an offset of (2, 0) for Player1 becomes (0, 2), and for Player2 (0, -2).
    const Vector2 offset{static_cast<float>(x * std::cos(angle) - y * std::sin(angle)),
                         static_cast<float>(y * std::cos(angle) + x * std::sin(angle))};
    HVAutoDeployInfoData deploy(target.OwnCamp, argument.CardId, argument.CardLevel, target.GetPos() + offset);
    deploy.DeployInitPosType = argument.InitPosType;
    deploy.DelaySecs = argument.DelaySecs;
    deploy.Dir = call.Dir;
    // Only this card gets custom data, generated from the affect and the target.
    if (argument.CardId == static_cast<int32_t>(HVCardId::DeployMonsterCard)) {
        deploy.CustomData = GenAutoDeployCustomData(affect, &target);
    }
    SetAutomaticDeploy(std::move(deploy));
}

bool HVBattleField::Approach(HVEntityUnit& target) {
    const auto* enemy = target.AttackTarget();
    if (!enemy) return false;
    const Vector2 way = target.GetPos() - enemy->GetPos();
    const float distance = way.Length();
    // On the same spot there is no direction from which to approach.
    if (distance == 0.0f) return true;
    const float touching = enemy->EntityUnitData->Radius + target.EntityUnitData->Radius;
    // Moves the target at once along the line between the two until the circles touch. With radii
    // of 1 and 0.5 at distance 10 the factor is 0.15, which leaves 1.5 between the centres. A unit
    // that is closer than that is moved outwards.
    target.SetPosition(enemy->GetPos() + way * (touching / distance));
    return true;
}

void HVBattleField::StrikeBack(const HVSpellAffectArgsOfBuffBacklash& argument, HVEntityUnit& target) {
    // The target itself is the source of the skill, cast once for each matching buff at the unit
    // that generated it. Level and ratio come from the buff's state, not from the affect.
    // Generators that are gone are skipped.
    for (const auto& state : _buffManager.GetEntityUnitBuffsOfId(target, argument.BuffId)) {
        auto* generator = TryGetEntityUnit(state->GeneratorUnitUid);
        if (!generator) continue;
        CommitSkill({.SkillData = HVUnitDataMgr::GetSkillData(argument.SkillId, state->BuffLv),
                     .SrcCamp = target.OwnCamp,
                     .SrcUnit = &target,
                     .TarEntityUnit = generator,
                     .TarPos = generator->GetPos(),
                     .NormalDir = (generator->GetPos() - target.GetPos()).Normalized(),
                     .AffectRatio = state->AffectRatio});
    }
}

}  // namespace Tavro::Gameplay::Halvane
