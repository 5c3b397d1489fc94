/*
 * Shows a unit's fighting: attacks, skills, hits, stops, shields and buffs. FollowCombat connects
 * the simulation's events to the handlers, which turn them into motions, effects and renderer
 * states. The target, the shield, the animator speed and the running buffs are kept in _shown,
 * where OnUpdate, the controllers and a model that arrives later read them. While the view is
 * catching up, passing effects such as hits are left out, but lasting ones such as an active
 * shield or buff are still shown.
 */
#include <cmath>
#include <limits>

#include "battle/views/acts/act_controller.h"
#include "battle/views/effects/effects_factory.h"
#include "battle/views/effects/skill_effect_data.h"
#include "battle/views/models/model_adapter.h"
#include "battle/views/settings/buff_effect_data.h"
#include "battle/views/settings/entity_effect_data.h"
#include "battle/views/units/entity_unit.h"
#include "battle/views/units/unit_managers.h"
#include "engine/animation/animator.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/entity_unit.h"

namespace Tavro::Gameplay::Halvane {

using Framework::DebugLogger;

namespace {

/// What the last of the buffs has brought.
template <class T>
T LastOf(const Foundation::DualKeyDictionary<int32_t, int32_t, T>& buffs, T otherwise) {
    // The last is the last in the dictionary's own order; an empty dictionary gives back the
    // fallback.
    for (const auto& [buff, brought] : buffs)
        otherwise = brought;
    return otherwise;
}

}  // namespace

// Init calls this before the model is loaded, so a handler may run while there is no model yet.
void EntityUnit::FollowCombat(HVEntityUnit& entity) {
    Follow(entity.OnUnitEffectHitEvent, &EntityUnit::EffectHitEvent);
    Follow(entity.OnUnitHpChangeEvent, &EntityUnit::HpChangeEvent);
    Follow(entity.OnSetAttackSpeedEvent, &EntityUnit::SetAttackSpeed);
    Follow(entity.OnSetAttackDirectionByPositionEvent, &EntityUnit::SetAttackTargetPosition);
    Follow(entity.OnSetAttackDirectionByTargetEvent, &EntityUnit::SetAttackTargetUnit);
    Follow(entity.OnSetAttackStateEvent, &EntityUnit::SetAttackState);
    Follow(entity.OnCancelAttackTarget, &EntityUnit::SetCancelBehavior);
    Follow(entity.OnSetInactiveStateEvent, &EntityUnit::StopAnimatorAndReturnIdle);
    Follow(entity.OnSetDamageShieldStateEvent, &EntityUnit::SetDamageShieldState);
    Follow(entity.OnSetBuffStateEvent, &EntityUnit::SetBuffState);
    Follow(entity.OnSetSkillInvokeEvent, &EntityUnit::SetSkillState);
    Follow(entity.OnUnitEffectTriggerHitPrepareEvent, &EntityUnit::OnPreEffectTriggerHitEventHandler);
    Follow(entity.OnSkillTriggerEvent, &EntityUnit::OnSkillTriggerEvent);
}

void EntityUnit::OnUnitDeployFinish(int32_t uid, HVUnitBase& unit) {
    UnitBase::OnUnitDeployFinish(uid, unit);
    _modelAdapter->DeployFinish();
    // From now on a stop may cancel the unit's behaviour again.
    _shown.IsDeploying = false;
}

// ---- Attacks

EntityUnit* EntityUnit::TargetUnit() const {
    // The view alone does not identify a target, because it can pass to another unit. The service
    // remembered with it must still be the view's current one.
    EntityUnit* target = _shown.Target.Get();
    return target && _shown.TargetService == target->CurrentService() ? target : nullptr;
}

void EntityUnit::SetTargetUnit(EntityUnit* target) {
    _shown.Target = target;
    // Stored together with the view, since TargetUnit() compares the two.
    _shown.TargetService = target ? target->CurrentService() : nullptr;
}

void EntityUnit::SetAttackTargetUnit(int32_t, int32_t targetUid) {
    EntityUnit* target = EntityUnitManager::TryGetEntityUnit(targetUid);
    // Running effects are interrupted only by a change to another known target. An unknown uid
    // clears the target without interrupting them.
    if (target && target != TargetUnit()) InterruptEffectAction();
    SetTargetUnit(target);
}

void EntityUnit::SetAttackTargetPosition(int32_t, int32_t targetUid) {
    // A uid of 0 drops the kept place, and OnUpdate goes back to the live target. An unknown uid
    // leaves the kept place as it was.
    if (targetUid == 0) return _shown.TargetUnitPositionCache.reset();
    const EntityUnit* target = EntityUnitManager::TryGetEntityUnit(targetUid);
    if (!target) return;
    // The animated body may stand apart from its view's object, so its position is preferred when
    // there is a model.
    const Engine::Animator* model = target->ModelAdapter()->MainAnimator();
    _shown.TargetUnitPositionCache = (model ? model->Object() : target->Object()).Position();
}

void EntityUnit::SetAttackSpeed(int32_t uid, float speedRate) {
    // A view that came in the middle of a fight was never told of its target.
    const HVEntityUnit* attackTarget = Entity()->AttackTarget();
    if (!TargetUnit() && attackTarget) SetAttackTargetUnit(uid, attackTarget->Uid);
    // Without a target, even after the attempt above, the attack motion is not started.
    if (!TargetUnit()) {
        DebugLogger::LogError("[EntityUnit.SetAttackSpeed] TargetUnit == null @ name = {0}, Entity = {1}",
                              Object().Name(), ToText(*Unit()));
        return DebugLogger::LogError("[EntityUnit.SetAttackSpeed] Entity.AttackTarget = {0}",
                                     attackTarget ? ToText(*attackTarget) : "null");
    }
    // Pattern and speeds are in place before the motion starts, so that it does not begin with
    // those of the last attack.
    _modelAdapter->SetAttackPattern(Entity()->AttackPattern);
    _modelAdapter->SetMotionSpeed(ModelAnimState::Idle, speedRate);
    _modelAdapter->SetMotionSpeed(ModelAnimState::Attack, speedRate);
    _modelAdapter->SetMotion(ModelAnimState::Attack);
}

void EntityUnit::SetAttackState(int32_t, bool) {
    // Puts back both speeds that SetAttackSpeed has changed, whatever the flag says.
    _modelAdapter->SetMotionSpeed(ModelAnimState::Idle, 1);
    _modelAdapter->SetMotionSpeed(ModelAnimState::Attack, 1);
}

void EntityUnit::SetCancelBehavior() {
    InterruptEffectAction();
    _modelAdapter->TriggerCancelBehavior();
}

std::string EntityUnit::GetEffectFlyingName(const EffectEventData& effectEvent) const {
    // While attacking at combo step 2, "Arrow" becomes "Arrow_2". At step 0, the value after
    // Release, the name stays plain, and an empty name stays empty.
    const bool isCombo =
        Entity() && Entity()->IsAttacking() && NormalAtkCombo >= 1 && !effectEvent.EffectFlying.empty();
    return isCombo ? effectEvent.EffectFlying + "_" + std::to_string(NormalAtkCombo) : effectEvent.EffectFlying;
}

// ---- Skills

void EntityUnit::SetSkillState(int32_t skillId, int32_t skillLv, int32_t skillIndex) {
    const HVSkillData* skill = HVUnitDataMgr::GetSkillData(skillId, skillLv);
    // A skill with a motion plays only that here. The effect below is for skills without one, and
    // is left out while catching up.
    if (skill && skill->HasMotion) return _modelAdapter->SetMotion(ModelAnimState::Skill, skillIndex);
    const EffectEventData* event = skill && !IsCatchingUp() ? GetSkillEffectEventData(skillId, skillLv) : nullptr;
    if (!event) return;
    if (!event->EffectFlying.empty()) {
        DebugLogger::LogError("[EntityUnit.SetSkillState] Don't use EffectFlying Field! Name: {0}, EffectName: {1}.",
                              Object().Name(), event->EffectFlying);
    } else if (event->EffectLink.empty()) {
        PlayStartAndEnd(*event);
    } else if (EntityUnit* target = TargetUnit(); target && target->HasModel() && HasModel()) {
        // A link runs between two units, so both need their models; if either is missing, it is
        // not played.
        PlayLinkEffect(*this, *target, *event);
    }
}

void EntityUnit::OnPreEffectTriggerHitEventHandler(const std::string& effectName) {
    if (!IsCatchingUp()) PlayEffect(effectName);
}

void EntityUnit::OnSkillTriggerEvent(HVSkillTriggerType type) {
    if (type == HVSkillTriggerType::Roar) _modelAdapter->TriggerEnemyInsight(true);
    if (type == HVSkillTriggerType::LeaveBattle) _modelAdapter->TriggerEnemyInsight(false);
}

// ---- What is done to it

void EntityUnit::HpChangeEvent() { _shown.HP = static_cast<float>(Entity()->Hp); }

void EntityUnit::EffectHitEvent(HVEffectSourceType sourceType, int32_t sourceId, int32_t sourceLv) {
    // Hits of the past are neither shown nor heard when a view catches up.
    if (IsCatchingUp()) return;
    PlayHitEffect(sourceType, sourceId, sourceLv);
    // A plain SpellAffect shows its hit effect but neither shakes the model nor flashes it.
    if (sourceType != HVEffectSourceType::Monster && sourceType != HVEffectSourceType::SpellAffectWithDamage) return;
    _shakeController->Shake();
    _rendererController.SwitchState(RendererState::OnHit, RendererState::None);
}

/// Its packs are not among the unit's own, which end with it: the blow that kills is seen and heard, too.
void EntityUnit::PlayHitEffect(HVEffectSourceType sourceType, int32_t sourceId, int32_t sourceLv) {
    if (sourceType == HVEffectSourceType::Monster) {
        // The source type decides what the id means: here it is the monster that struck, below it
        // is the spell, and each has its own table.
        const auto* setting = EntityEffectData::Instance().GetData(sourceId, sourceLv);
        if (!setting) {
            return DebugLogger::LogWarning(
                "[EntityUnit.PlayHitEffect] EntityEffectData not include this monsterID ID: {0}, LV: {1}", sourceId,
                sourceLv);
        }
        EffectSystem::EffectsFactory::PlayEffect(Object(), setting->EffectHit);
    } else if (sourceType == HVEffectSourceType::SpellAffect ||
               sourceType == HVEffectSourceType::SpellAffectWithDamage) {
        const auto* setting = SkillHitEffectData::Instance().GetData(sourceId, sourceLv);
        if (!setting) {
            return DebugLogger::LogWarning(
                "[EntityUnit.PlayHitEffect] SkillHitEffectData not include this SpellAffect ID: {0}, LV: {1}", sourceId,
                sourceLv);
        }
        EffectSystem::EffectsFactory::PlayEffect(Object(), setting->EffectHit);
        _rendererController.SetOnGlowRenderer(setting->GlowHit);
        _actController->CreateAct(sourceId, *this);
    }
}

void EntityUnit::StopAnimatorAndReturnIdle(bool isStop, HVInactiveType type) {
    // Going on only restores the speed; a cancelled behaviour is not resumed.
    if (!isStop) return SetAnimatorSpeed(1);
    if (type == HVInactiveType::Frozen) SetAnimatorSpeed(0);
    // A unit that is still deploying keeps its deploy motion instead of being sent back to idle.
    if (!_shown.IsDeploying) SetCancelBehavior();
    _actController->ReleaseActs();
}

/// A model that still loads takes it when it comes.
void EntityUnit::SetAnimatorSpeed(float speed) {
    _shown.AnimatorSpeed = speed;
    if (HasModel()) _modelAdapter->MainAnimator()->Speed = speed;
}

// A radius of 3 without a second one gives the diameter, 6; radii of 3 and 4 give the root of the
// sum of their squares, 5.
float EntityUnit::GetBuffSize(float radius, float radius2) {
    return radius2 <= 0 ? 2 * radius : std::hypot(radius, radius2);
}

void EntityUnit::SetDamageShieldState(int32_t, bool isActive) {
    _shown.ShieldActive = isActive;
    const auto& config = PrefabSystem::PrefabConfig::Instance();
    // The lasting effect ends even while catching up; only the short one that marks the shield's
    // end is then left out.
    if (!isActive) StopEffect(config.ShieldEffect);
    if (!isActive && IsCatchingUp()) return;
    PlayEffect(isActive ? config.ShieldEffect : config.ShieldEffectOff,
               GetBuffSize(EntityData()->Radius, EntityData()->Radius2));
}

void EntityUnit::SetBuffState(int32_t, int32_t buffId, int32_t buffLv, bool isActive) {
    const BuffEffectSetting* setting = BuffEffectData::Instance().GetData(buffId, buffLv);
    if (!setting)
        return DebugLogger::LogWarning("[EntityUnit.SetBuffState] unknown Buff ID: {0} or LV: {1}", buffId, buffLv);
    const bool fades = setting->AlphaModifier < 1;

    if (isActive) {
        PlayEffect(setting->EffectName, GetBuffSize(EntityData()->Radius, EntityData()->Radius2), 1,
                   /*isSingleEffect=*/true);
        if (fades) {
            // Remembered by id and level, so that the end of one buff can bring back the opacity
            // of another.
            _shown.Fades.Set(buffId, buffLv, setting->AlphaModifier);
            _rendererController.SetOnBuffBornAlpha(setting->AlphaModifier,
                                                   {ModelAdapter(), &Halvane::ModelAdapter::ForcedSetAlpha});
        }
        // A colour with an alpha of 0 means that the buff has no tint.
        if (setting->ShaderEffect.EffectColor.a > std::numeric_limits<float>::denorm_min()) {
            // Only a pointer is kept, so the setting must stay in place for as long as the buff is
            // in the cache.
            _shown.BuffCache.Set(buffId, buffLv, &setting->ShaderEffect);
            _rendererController.SetOnBuffRenderer(&setting->ShaderEffect);
        }
        return;
    }

    StopEffect(setting->EffectName);
    // The buff's own entry has to go before the next tint is looked up, or it could be chosen
    // again. With two tints running, the end of one shows the other.
    _shown.BuffCache.erase({buffId, buffLv});
    if (const ShaderSetting* tint = LastOf(_shown.BuffCache, {})) {
        _rendererController.SetOnBuffRenderer(tint);
    } else {
        // No tint is left, so the look goes back to the default, and a hit flash still running
        // ends with it.
        _rendererController.SwitchState(RendererState::Default, RendererState::OnHit | RendererState::OnBuff);
    }
    if (!fades) return;
    _shown.Fades.erase({buffId, buffLv});
    // Of two fades at 0.5 and 0.3, the end of the second brings back 0.5; when none is left, the
    // model's own alpha returns.
    _rendererController.SetOnBuffBornAlpha(LastOf(_shown.Fades, _modelAdapter->ModelAlpha()));
}

}  // namespace Tavro::Gameplay::Halvane
