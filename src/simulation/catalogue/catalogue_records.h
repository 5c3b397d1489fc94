#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "records/battle_enums.h"
#include "simulation/arguments.h"
#include "simulation/buff_value.h"
#include "simulation/catalogue/attribute_rows.h"
#include "simulation/catalogue/catalogue_enums.h"
#include "simulation/sim_math.h"

namespace Tavro::Gameplay::Halvane {

// The records of the battle catalogue: everything that a battle can contain, each thing at one level. Times are in
// seconds of battle time, distances in field units. The client stores records that extend these with what views show.

/// One attack cycle. The lists run parallel, an entry for each hit.
struct HVAttackPatternData {
    int32_t Id = 0;
    int32_t Level = 0;
    float AttackPeriod = 0;
    float CancelAttackTime = 0;
    std::vector<float> AttackTime;
    std::vector<int32_t> AttackDamage;
    std::vector<int32_t> AttackSkill;

    HVAttackPatternData() = default;
    explicit HVAttackPatternData(const IAttackPatternAttrData& row);
};
std::string ToText(const HVAttackPatternData& pattern);

struct HVSkillData {
    int32_t Id = 0;
    int32_t Level = 0;
    HVAffectRangeType OwnRangeType{};
    float AffectRadius = 0;
    float AffectRadius2 = 0;
    float OnAffectSecs = 0;
    float TotalCastTime = 0;
    std::string AttackTrigger;
    HVMissileType ShiftType{};
    float ShiftSpeed = 0;
    HVAffectPosition AffectPosition{};
    bool HasMotion = false;  ///< for the views
    std::vector<int32_t> SpellAffectIds;
    std::vector<float> SpellAffectDelaySecs;  ///< one for each id; more don't count

    HVSkillData() = default;
    /// Throws std::invalid_argument when an affect lacks its delay.
    explicit HVSkillData(const ISkillAttrData& row);
};

/// What makes a unit cast a skill, and on whom.
struct HVSkillTriggerData {
    int32_t Id = 0;
    int32_t Level = 0;
    HVSkillTriggerType SkillTriggerType{};
    HVTargetCampType SkillTargetType{};
    bool CanTriggerByAutoDeploy = false;
    bool CanStack = false;
    int32_t SkillId = 0;
    HVSkillTriggerArg SkillTriggerArg;

    HVSkillTriggerData() = default;
    explicit HVSkillTriggerData(const ISkillTriggerAttrData& row);
};

/// One thing that a skill does to whom it reaches.
struct HVSpellAffectData {
    int32_t Id = 0;
    int32_t Level = 0;
    HVEffectSourceType SourceType{};
    HVUnitType TargetUnitType{};
    HVMilitaryType TargetMilitaryType{};
    bool IsBuff = false;
    HVSpellAffectType AffectType{};
    HVTargetCampType TargetType{};
    HVSpellAffectArg Arg;

    HVSpellAffectData() = default;
    explicit HVSpellAffectData(const ISpellAffectAttrData& row);
};
std::string ToText(const HVSpellAffectData& affect);

struct HVBuffData {
    int32_t Id = 0;
    int32_t Level = 0;
    std::vector<HVBuffType> AffectType;
    HVBuffValue OwnBuffValue;
    float PeriodSecs = 0;  ///< 0 or less: the whole battle
    bool IsBuff = false;   ///< false for a debuff
    int32_t StackLimit = 0;
    bool CanInherit = false;  ///< by the unit that replaces its owner
    std::vector<int32_t> FinalAffect;
    std::vector<int32_t> AffectImmunity;
    std::vector<int32_t> AttachSkillTrigger;
    float CirculateAffectStart = 0;
    float CirculateAffectFrequency = 0;  ///< 0 or less: no periodic effect
    HVBuffCirculateType CirculateAffectType{};
    HVBuffCirculateArg CirculateAffectArgs;

    HVBuffData() = default;
    /// Throws std::invalid_argument when a kind of value is unknown or lacks its amount.
    explicit HVBuffData(const IBuffAttrData& row);
};

/// How a unit creates another unit.
struct HVAutoDeployData {
    int32_t Id = 0;
    int32_t Level = 0;
    HVAutoDeployDataSourceType DataSource{};
    int32_t DeployId = 0;
    HVAutoDeployLvSourceType DeployLvSource{};
    HVAutoDeployHpMaxSourceType HpMaxSource{};
    int32_t HpMaxRatio = 0;
    bool InheritHpRatio = false;
    HVDeployInitPosType DeployInitPosType{};
    bool InheritDeployData = false;
    bool InheritBuff = false;
    bool InheritScale = false;
    bool IgnoreSkillTriggerBorn = false;
    std::vector<int32_t> AttachSkillTriggerIds;

    HVAutoDeployData() = default;
    explicit HVAutoDeployData(const IAutoDeployAttrData& row);
};

struct HVUnitBaseData {
    int32_t Id = 0;
    int32_t Level = 1;
    HVUnitType UnitType{};
    std::string AiName;  ///< of its behaviour tree

    virtual ~HVUnitBaseData() = default;
};

/// A unit with a body.
struct HVEntityUnitData : HVUnitBaseData {
    int32_t HpMax = 0;
    float ExistTime = 0;
    float Radius = 0;
    float Radius2 = 0;
    float MoveSpeed = 0;
    HVMilitaryType MilitaryType{};
    HVMilitaryType TargetMilitaryType{};
    HVUnitType TargetUnitType{};
    HVTargetCampType TargetCampType{};
    float TerritoryRange = 0;
    std::vector<Vector2> TerritoryCover;
    float AttackAoeMeleeOffset = 0;
    float SearchRange = 0;
    float AttackRange = 0;
    float ChaseRange = 0;
    float AuraRadius = 0;
    std::vector<const HVAttackPatternData*> AttackPatternDatas;
    std::vector<const HVSkillTriggerData*> SkillTriggerDatas;

    bool IsGround() const { return MilitaryType == HVMilitaryType::Ground; }
    /// Whether there is anything that it attacks.
    bool HasTargets() const {
        return TargetUnitType != HVUnitType::None && TargetMilitaryType != HVMilitaryType::None &&
               TargetCampType != HVTargetCampType::None;
    }
};

struct HVMonsterData : HVEntityUnitData {
    HVMonsterData() { UnitType = HVUnitType::Monster; }
    explicit HVMonsterData(HVEntityUnitData unit) : HVEntityUnitData(std::move(unit)) {}
};

struct HVTotemData : HVEntityUnitData {
    HVTotemData() { UnitType = HVUnitType::Totem; }
    explicit HVTotemData(HVEntityUnitData unit) : HVEntityUnitData(std::move(unit)) {}
};

struct HVSpellData : HVUnitBaseData {
    int32_t ChannelNum = 0;
    float ChannelPeriod = 0;
    HVSpellChannelDirType ChannelDir{};
    float ChannelSpeed = 0;
    int32_t SkillRef = 0;

    HVSpellData() { UnitType = HVUnitType::Spell; }
    explicit HVSpellData(const ISpellAttrData& row);
};

struct HVCardData {
    int32_t Id = 0;
    int32_t Level = 1;
    HVElementType ElementType{};
    HVRarity Rarity{};
    int32_t RankStage = 0;  ///< at which the card unlocks
    bool IsShowData = false;
    int32_t Cost = 0;
    HVUnitType UnitType{};
    float DeploySecs = 0;
    bool DeployAsTotem = false;
    HVDeployInitPosType DeployInitPosType{};
    HVDeployTerritoryType DeployTerritoryType{};

    virtual ~HVCardData() = default;
};

/// A card that deploys monsters or a totem. The lists run parallel, an entry for each unit.
struct HVMonsterCardData : HVCardData {
    std::vector<int32_t> MonsterIds;
    std::vector<int32_t> MonsterLvs;
    std::vector<float> PosXOffsets;
    std::vector<float> PosYOffsets;

    HVMonsterCardData() = default;
    explicit HVMonsterCardData(const IMonsterCardAttrData& row);
};

struct HVSpellCardData : HVCardData {
    int32_t SkillRef = 0;

    HVSpellCardData() { UnitType = HVUnitType::Spell; }
    explicit HVSpellCardData(const ISpellAttrData& row);
};

}  // namespace Tavro::Gameplay::Halvane
