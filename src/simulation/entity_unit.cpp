/*
 * Sets up a unit, moves it, measures distances from it and keeps its lifetime and state. The
 * constructor makes the bodies, registers the behaviour tree's leaves by name and then loads the
 * triggers. Movement takes two calls: UpdateMoveDir passes DirSpeed to the bodies and fills
 * _posNext, and UpdatePosition then shifts _posNext to _pos and _pos to _posPrev. Distances use
 * _pos, so they don't change between these calls. State setters raise events for the views, and
 * AddTo feeds the unit's state into a digest.
 */
#include "simulation/entity_unit.h"

#include <algorithm>

#include "simulation/battle_field.h"
#include "simulation/state_digest.h"

namespace Tavro::Gameplay::Halvane {

namespace {

/// A totem so large that neither walkers nor fliers pass it.
constexpr int32_t BodyInBothWorldsId = 500030200;

}  // namespace

// UnitData must point to an HVEntityUnitData, as the cast's result is used without a test. Members
// are initialised in the order of their declaration, so EntityUnitData has to stay declared ahead
// of Hp, which reads it.
HVEntityUnit::HVEntityUnit(HVBattleField& battlefield, HVCamp camp, float deploySecs, bool deployAsTotem,
                           int32_t unitId, int32_t cardLevel, int32_t uid, Vector2 position,
                           std::shared_ptr<const HVCustomData> customData)
    : HVUnitBase(battlefield, camp, deploySecs, unitId, cardLevel, uid, std::move(customData)),
      EntityUnitData(dynamic_cast<const HVEntityUnitData*>(UnitData)),
      Hp(EntityUnitData->HpMax),
      DeployAsTotem(deployAsTotem),
      _posNext(position),
      _pos(position),
      _posPrev(position) {
    if (const auto* inherited = dynamic_cast<const HVAutoDeployMonsterCustomData*>(CustomData.get())) {
        // The scale must be known before the bodies are made below, because it multiplies their
        // radii.
        Scale = inherited->ModelScale;
    }
    ReGenBodyInPhysicsSelf(position, EntityUnitData->UnitType == HVUnitType::Totem || DeployAsTotem);
    RegisterLeaves();
    SetExistRemainTime(EntityUnitData->ExistTime);
    ResetAllTriggerSkills();
}

// The lambdas hold `this`, so they work only as long as the unit stays at its address.
void HVEntityUnit::RegisterLeaves() {
    // Tests just the pointer. A target that is concealed or has left the field still counts here;
    // IsAttackTargetAvailable tells the difference.
    ConditionMap["HasAttackTarget"] = [this] { return _attackTarget != nullptr; };
    ConditionMap["Attacking"] = [this] { return _attacking; };
    ConditionMap["IsMonsterType"] = [this] { return EntityUnitData->UnitType == HVUnitType::Monster; };
    // Compares the distance stored by the latest CalcTargetDist, not a fresh one. Without an
    // available target that leaf stores the largest float, which puts the target out of range.
    ConditionMap["RangeInAttack"] = [this] { return AttackTargetDist <= EntityUnitData->AttackRange; };
    ConditionMap["HasSkillTrigger"] = [this] { return _conditionHasSkillTrigger(); };
    ConditionMap["IsInactive"] = [this] { return IsInactive(); };

    ActionMap["ClearDirSpeed"] = [this] { return _behaveActionClearDirSpeed(); };
    ActionMap["Disapear"] = [this] { return _behaveActionDisapear(); };
    ActionMap["UseSkill"] = [this] { return _behaveActionUseSkill(); };
    ActionMap["CalcTargetDist"] = [this] { return _behaveActionCalcTargetDist(); };
    const auto search = [this](bool replaceMode) {
        SearchEnemy(replaceMode);
        return BehaviorReturnCode::Success;
    };
    // `search` is captured by copy, since the local lambda is gone when the action runs. The
    // action succeeds even when no enemy was found.
    ActionMap["SearchEnemy"] = [search] { return search(false); };
    ActionMap["SearchEnemyReplace"] = [search] { return search(true); };
    ActionMap["AttackCdWait"] = [this] { return _behaveActionAttackCdWait(); };
    ActionMap["AttackDone"] = [this] { return _behaveActionAttackDone(); };
    ActionMap["AttackStart"] = [this] { return _behaveActionAttackStart(); };
    ActionMap["CancelAttackTarget"] = [this] {
        if (IsDebug) Logger().Info("[{0}.ActionCancelAttackTarget]", *this);
        CancelAttackTarget(false, false);
        return BehaviorReturnCode::Success;
    };
}

void HVEntityUnit::Dispose() {
    if (!_battlefield) return;
    // Uses the setter so that views are told of target 0; the imposed target has no event and is
    // simply cleared.
    SetAttackTarget(nullptr);
    _nextAttackTarget = nullptr;
    DestroyWorldBody();
    HVUnitBase::Dispose();
}

// Body and position.

PhysicsWorld& HVEntityUnit::GetWorld() const {
    return _battlefield->GetWorld(EntityUnitData->MilitaryType == HVMilitaryType::Ground);
}

void HVEntityUnit::ReGenBodyInPhysicsSelf(Vector2 position, bool isStatic) {
    // The old bodies go first, so a repeated call replaces them and the unit never stands in a
    // world twice.
    DestroyWorldBody();
    const float radius1 = EntityUnitData->Radius * Scale;
    const float radius2 = EntityUnitData->Radius2 * Scale;
    // A unit without a positive radius gets no body; UpdateMoveDir and SetPosition then handle its
    // position themselves.
    if (!(radius1 > 0.0f)) return;
    const auto addTo = [&](PhysicsWorld& world) {
        auto body = radius2 <= 0.0f ? BodyGenerator::Gen(world, position, radius1)
                                    : BodyGenerator::Gen(world, position, radius1, radius2);
        if (isStatic) body.MakeStatic();
        BodyInPhysicsList.push_back(std::move(body));
    };
    if (EntityUnitData->Id == BodyInBothWorldsId) {
        addTo(_battlefield->GetWorld(true));
        addTo(_battlefield->GetWorld(false));
    } else {
        addTo(GetWorld());
    }
}

void HVEntityUnit::ReGenBodyInPhysicsSelf(bool isStatic) { ReGenBodyInPhysicsSelf(GetPos(), isStatic); }

void HVEntityUnit::ReGenBodyInPhysicsSelf() {
    // A Totem is fixed for good, whereas a unit with DeployAsTotem gets a movable body once this
    // runs with IsDeploying off.
    ReGenBodyInPhysicsSelf(EntityUnitData->UnitType == HVUnitType::Totem || (DeployAsTotem && IsDeploying));
}

void HVEntityUnit::DestroyWorldBody() { BodyInPhysicsList.clear(); }

void HVEntityUnit::SetPosition(Vector2 position) {
    if (BodyInPhysicsList.empty()) _posNext = position;
    for (auto& body : BodyInPhysicsList)
        body.SetPosition(position);
    UpdatePosition();
}

void HVEntityUnit::UpdateMoveDir() {
    if (IsDebug) Logger().Info("[{0}.UpdateMoveDir] ({1}, {2})", *this, DirSpeed.X, DirSpeed.Y);
    if (BodyInPhysicsList.empty()) {
        // No physics world moves a unit without a body, so the step is calculated here: a speed of
        // 2 adds 2 times the step's seconds.
        _posNext = _pos + DirSpeed * BattleRules::WorldStepDeltaSec;
        return;
    }
    for (auto& body : BodyInPhysicsList)
        body.SetVelocity(DirSpeed);
    // The velocity just set takes effect in the next physics step, so this reads the outcome of
    // the previous one. All bodies get the same velocity, and the first speaks for them.
    _posNext = BodyInPhysicsList.front().Position();
}

void HVEntityUnit::UpdatePosition() {
    // _pos has to be saved before it is overwritten. A second call without UpdateMoveDir in
    // between makes both positions equal.
    _posPrev = _pos;
    _pos = _posNext;
}

HVSpellAffectRange HVEntityUnit::Rectangle(float width, float length) const {
    // The direction lies along the Y axis and follows this unit's camp, even when the size passed
    // in is that of a target.
    return {HVAffectRangeType::Rectangle, width, length,
            Vector2{0.0f, BattleRules::Get().MoveInfo(OwnCamp).YSpeedFactor}};
}

HVSpellAffectRange HVEntityUnit::OwnRectangle() const {
    return Rectangle(EntityUnitData->Radius * Scale, EntityUnitData->Radius2 * Scale);
}

float HVEntityUnit::DistBetweenPoint(Vector2 position) const {
    // For a round unit, a centre distance of 5 with radius 1 and scale 1.5 gives 3.5. Points
    // inside the circle come out negative and are raised to 0 below.
    const float distance = EntityUnitData->Radius2 == 0.0f
                               ? Distance(_pos, position) - EntityUnitData->Radius * Scale
                               : HVSpellAffectRange::DistBetweenPointAndRect(position, _pos, OwnRectangle()).Distance;
    return std::max(distance, 0.0f);
}

float HVEntityUnit::DistBetweenEntityUnit(const HVEntityUnit& target) const {
    return DistBetweenEntityUnit(_pos, target._pos, target);
}

float HVEntityUnit::DistBetweenEntityUnit(Vector2 source, Vector2 target, const HVEntityUnit& targetUnit) const {
    const auto* record = targetUnit.EntityUnitData;
    if (!record) {
        Logger().Warn(
            "[{0}.DistBetweenEntityUnit] The targetUnit is null. You should call the other overloading method.", *this);
        return 0.0f;
    }
    return DistBetweenEntityUnit(source, target, record->Radius * targetUnit.Scale, record->Radius2 * targetUnit.Scale);
}

float HVEntityUnit::DistBetweenEntityUnit(Vector2 source, Vector2 target, float targetRadius,
                                          float targetRadius2) const {
    // This unit counts as round here whatever its shape; only the target can be a rectangle. For
    // round ones, centres 6 apart with radii 1 and 0.5 give 4.5.
    const float ownRadius = EntityUnitData->Radius * Scale;
    float distance;
    if (targetRadius2 != 0.0f) {
        const auto area = Rectangle(targetRadius, targetRadius2);
        distance = HVSpellAffectRange::DistBetweenPointAndRect(source, target, area).Distance - ownRadius;
    } else {
        distance = Distance(source, target) - ownRadius - targetRadius;
    }
    return std::max(distance, 0.0f);
}

// State.

void HVEntityUnit::SetDamageShield(bool value) {
    if (_damageShield == value) return;
    _damageShield = value;
    Raise(OnSetDamageShieldStateEvent, Uid, value);
}

void HVEntityUnit::SetExistRemainTime(float value) {
    if (_existRemainTime == value) return;
    // With an ExistTime of 10, a value of 12 becomes 10. With an ExistTime of -1 every value ends
    // up as -1, so such a unit can't be given a time limit.
    _existRemainTime = std::max(-1.0f, std::min(EntityUnitData->ExistTime, value));
    Raise(OnExistRemainTimeChangeEvent, _existRemainTime);
}

BehaviorReturnCode HVEntityUnit::_behaveActionDisapear() {
    if (IsDebug) Logger().Info("[{0}.ActionDisapear]", *this);
    // -1 is the mark for no limit, so it must not be counted down. Failure means that the unit
    // stays, Success that its time has just run out.
    if (_existRemainTime == -1.0f) return BehaviorReturnCode::Failure;
    SetExistRemainTime(_existRemainTime - BattleRules::WorldStepDeltaSec);
    if (_existRemainTime > 0.0f) return BehaviorReturnCode::Failure;
    _battlefield->SetTimeout(*this);
    return BehaviorReturnCode::Success;
}

BehaviorReturnCode HVEntityUnit::_behaveActionClearDirSpeed() {
    if (IsDebug) Logger().Info("[{0}.ActionClearDirSpeed]", *this);
    DirSpeed = {};
    return BehaviorReturnCode::Success;
}

bool HVEntityUnit::IsInactive() const {
    return BuffValue(HVBuffType::FrozenFlag) > 0 || BuffValue(HVBuffType::DazeFlag) > 0 ||
           BuffValue(HVBuffType::ImprisonFlag) > 0;
}

void HVEntityUnit::InactiveTriggerEvent(bool isActive, HVInactiveType inactiveType) {
    Raise(OnSetInactiveStateEvent, isActive, inactiveType);
    if (!isActive) return;
    // The target is kept, so the unit can go on with it afterwards, and views aren't told to turn
    // it away. DirSpeed is cleared as well, or the next UpdateMoveDir would still pass the old
    // velocity on.
    if (_attacking) CancelAttackTarget(true, true);
    DirSpeed = {};
}

void HVEntityUnit::BuffTriggerEvent(int32_t buffId, int32_t buffLv, bool isActive) {
    Raise(OnSetBuffStateEvent, Uid, buffId, buffLv, isActive);
}

void HVEntityUnit::AddTo(StateDigest& digest) const {
    HVUnitBase::AddTo(digest);
    digest.Add(_pos);
    digest.Add(_posNext);
    for (const auto& body : BodyInPhysicsList)
        digest.Add(body.Position());
    digest.Add(DirSpeed);
    digest.Add(Scale);
    digest.Add(Hp);
    digest.Add(HpMax());
    digest.Add(_existRemainTime);
    digest.Add(_damageShield);
    digest.Add(IsTaunted);
    digest.Add(IsIgnoreChaseRange);
    digest.Add(TargetNotClosingTime);
    digest.Add(AttackTargetDist);
    // Units go in by uid, with 0 for none, because their addresses differ from run to run.
    digest.Add(_attackTarget ? _attackTarget->Uid : 0);
    digest.Add(_nextAttackTarget ? _nextAttackTarget->Uid : 0);
    digest.Add(_attacking);
    digest.Add(_attackWaitingSecs);
    digest.Add(AttackPattern);
    digest.Add(DamageCache);
    for (const int32_t value : OwnBuffValue.ValueList)
        digest.Add(value);
    for (const auto& [type, triggers] : SkillTriggerTable) {
        for (const auto& trigger : triggers)
            trigger->AddTo(digest);
    }
    // Only the length of the waiting queue is added, not which skills wait in it.
    digest.Add(_triggeredSkills.size());
}

}  // namespace Tavro::Gameplay::Halvane
