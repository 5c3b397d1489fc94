#pragma once

#include <limits>
#include <optional>
#include <vector>

#include "foundation/slot_map.h"
#include "simulation/buff_value.h"
#include "simulation/physics_world.h"
#include "simulation/skill_trigger_cache.h"
#include "simulation/spell_affect_range.h"
#include "simulation/unit_base.h"

namespace Tavro::Gameplay::Halvane {

/// A unit with a body and hit points: it finds enemies, attacks them, and casts skills when something triggers them.
/// Views follow its events.
class HVEntityUnit : public HVUnitBase {
public:
    HVEntityUnit(HVBattleField& battlefield, HVCamp camp, float deploySecs, bool deployAsTotem, int32_t unitId,
                 int32_t cardLevel, int32_t uid, Vector2 position, std::shared_ptr<const HVCustomData> customData);

    HVEntityUnit* AsEntityUnit() override { return this; }
    void Dispose() override;
    void AddTo(StateDigest& digest) const override;

    // What views follow.

    Foundation::Event<> OnUnitHpChangeEvent;
    /// Unit and target uid; 0 for no target.
    Foundation::Event<int32_t, int32_t> OnSetAttackDirectionByTargetEvent;
    Foundation::Event<int32_t, int32_t> OnSetAttackDirectionByPositionEvent;
    /// Uid and speed rate, as an attack cycle starts.
    Foundation::Event<int32_t, float> OnSetAttackSpeedEvent;
    Foundation::Event<int32_t, bool> OnSetAttackStateEvent;
    Foundation::Event<int32_t, bool> OnSetDamageShieldStateEvent;
    /// Uid, buff id and level, and whether the buff begins.
    Foundation::Event<int32_t, int32_t, int32_t, bool> OnSetBuffStateEvent;
    Foundation::Event<bool, HVInactiveType> OnSetInactiveStateEvent;
    /// Skill id and level, and the trigger's place in the unit's record.
    Foundation::Event<int32_t, int32_t, int32_t> OnSetSkillInvokeEvent;
    Foundation::Event<HVSkillTriggerType> OnSkillTriggerEvent;
    Foundation::Event<float> OnExistRemainTimeChangeEvent;
    Foundation::Event<> OnCancelAttackTarget;
    /// What hit or healed the unit: kind, id and level.
    Foundation::Event<HVEffectSourceType, int32_t, int32_t> OnUnitEffectHitEvent;
    /// The effect of a skill that the next hit will trigger.
    Foundation::Event<const std::string&> OnUnitEffectTriggerHitPrepareEvent;

    // Body and position.

    Vector2 GetPos() const override { return _pos; }
    Vector2 GetPrevPos() const { return _posPrev; }
    void SetPosition(Vector2 position);
    /// Gives the bodies the wanted velocity and reads where they stand, before the worlds step.
    void UpdateMoveDir();
    /// Takes over what UpdateMoveDir read.
    void UpdatePosition();

    /// Makes the unit's bodies anew where it stands, at its current size.
    void ReGenBodyInPhysicsSelf();
    void ReGenBodyInPhysicsSelf(bool isStatic);
    void DestroyWorldBody();

    /// From the unit's edge, at least 0. From inside a rectangular unit it is the way to its nearest edge.
    float DistBetweenPoint(Vector2 position) const;
    /// From edge to edge, at least 0.
    float DistBetweenEntityUnit(const HVEntityUnit& target) const;
    float DistBetweenEntityUnit(Vector2 source, Vector2 target, const HVEntityUnit& targetUnit) const;
    float DistBetweenEntityUnit(Vector2 source, Vector2 target, float targetRadius, float targetRadius2) const;
    /// The ground under a unit that isn't round.
    HVSpellAffectRange OwnRectangle() const;

    // State.

    int32_t HpMax() const { return _hpMax != 0 ? _hpMax : EntityUnitData->HpMax; }
    void SetHpMax(int32_t value) { _hpMax = value; }
    bool DamageShield() const { return _damageShield; }
    void SetDamageShield(bool value);
    /// Seconds left on the field, or -1 for as long as the battle lasts.
    float ExistRemainTime() const { return _existRemainTime; }
    void SetExistRemainTime(float value);

    int32_t BuffValue(HVBuffType type) const { return OwnBuffValue[type]; }
    bool IsInactive() const;
    /// It fights for the other camp.
    bool IsMindControlled() const { return BuffValue(HVBuffType::MindControlledFlag) > 0; }
    void InactiveTriggerEvent(bool isActive, HVInactiveType inactiveType);
    void BuffTriggerEvent(int32_t buffId, int32_t buffLv, bool isActive);

    // Fighting.

    HVEntityUnit* AttackTarget() const { return _attackTarget; }
    void SetAttackTarget(HVEntityUnit* target);
    bool IsAttacking() const { return _attacking; }
    void SetIsAttacking(bool value);
    bool IsAttackTargetAvailable() const;
    /// Takes the nearest enemy as target; in replace mode the old one stays when there is none.
    void SearchEnemy(bool replaceMode);
    /// Imposes a target, which the unit takes at its next search.
    void SetNextAttackTarget(HVEntityUnit& target, bool isIgnoreChaseRange);
    void CancelAttackTarget(bool preserveTarget, bool keepPosition);

    // Skill triggers.

    void AddTriggerSkill(const HVSkillTriggerData& trigger, int32_t indexOfSkill);
    void AddTriggerSkill(int32_t skillTriggerId, int32_t skillTriggerLv, int32_t indexOfSkill);
    void RemoveTriggerSkill(int32_t skillTriggerId);
    /// Drops the triggers that a unit made by an auto deploy doesn't have.
    void KeepTriggersOfAutoDeploy();
    /// Launches the skills that something of that type triggers now; false when there are none.
    bool TryTriggerSkills(HVSkillTriggerType type, int32_t targetUid = -1);

    const HVEntityUnitData* EntityUnitData = nullptr;
    int32_t Hp = 0;
    float Scale = 1.0f;
    /// The velocity that the unit wants for the next physics step.
    Vector2 DirSpeed;
    float AttackTargetDist = std::numeric_limits<float>::max();
    /// Seconds for which that distance has not shrunk.
    float TargetNotClosingTime = 0.0f;
    /// It stands fixed while it deploys.
    bool DeployAsTotem;
    bool IsTaunted = false;
    bool IsIgnoreChaseRange = false;
    /// The pattern of the next attack cycle, as an index into the record's.
    int32_t AttackPattern = 0;
    /// The damage of the unit's latest direct hit.
    int32_t DamageCache = 0;
    HVBuffValue OwnBuffValue;
    HVBuffValue OwnBuffValueOld;

private:
    using Triggers = std::vector<std::shared_ptr<SkillTriggerCacheData>>;

    void ReGenBodyInPhysicsSelf(Vector2 position, bool isStatic);
    PhysicsWorld& GetWorld() const;
    HVSpellAffectRange Rectangle(float width, float length) const;
    void RegisterLeaves();
    void OnUnitDeployDone() override;

    void ResetAllTriggerSkills();
    bool IsTriggerDue(SkillTriggerCacheData& trigger);
    template <class T>
    const T* ArgumentsOf(const HVSkillTriggerData& trigger) const;
    void StepOfCooldownTimeCountDown();
    void TryLaunchTriggeredSkill();
    void CastSkill(const SkillTriggerCacheData& trigger);
    std::shared_ptr<const HVCustomData> PresetDamageOf(const HVSkillData& skill) const;
    int32_t BoostedDamage(int32_t damage) const;
    /// Triggers the skills, and tells the views when one was launched.
    void TriggerSkillsAloud(HVSkillTriggerType type, int32_t targetUid = -1);

    HVEntityUnit* SearchNearestEnemy() const;
    BehaviorReturnCode InitAttack(float skillDelay);
    void LandHit(size_t turn);

    bool _conditionHasSkillTrigger();
    BehaviorReturnCode _behaveActionDisapear();
    BehaviorReturnCode _behaveActionClearDirSpeed();
    BehaviorReturnCode _behaveActionUseSkill();
    BehaviorReturnCode _behaveActionCalcTargetDist();
    BehaviorReturnCode _behaveActionAttackCdWait();
    BehaviorReturnCode _behaveActionAttackDone();
    BehaviorReturnCode _behaveActionAttackStart();

    std::vector<PhysicsBody> BodyInPhysicsList;
    Vector2 _posNext;
    Vector2 _pos;
    Vector2 _posPrev;
    int32_t _hpMax = 0;
    float _existRemainTime = 0.0f;
    bool _damageShield = false;

    HVEntityUnit* _attackTarget = nullptr;
    HVEntityUnit* _nextAttackTarget = nullptr;
    bool _attacking = false;
    const HVAttackPatternData* AttackPatternData = nullptr;  ///< of the current cycle
    float _attackWaitingSecs = 0.0f;                         ///< left in the cycle
    std::vector<float> _attackTimeOffset;                    ///< for each hit, what is left of the cycle when it lands
    std::optional<Vector2> _aoeTarget;                       ///< where the cycle aims

    Foundation::SlotMap<HVSkillTriggerType, Triggers> SkillTriggerTable;
    std::vector<std::shared_ptr<SkillTriggerCacheData>> _triggeredSkills;  ///< waiting to be cast, first in, first out
    std::shared_ptr<SkillTriggerCacheData> _triggeringSkill;               ///< being cast
};

}  // namespace Tavro::Gameplay::Halvane
