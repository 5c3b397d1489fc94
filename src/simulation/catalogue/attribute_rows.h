/*
 * Holds table rows as plain values, with enums still as numbers and references to other rows still
 * as ids. Each column has a default, so one that is not filled reads as zero, false or empty.
 * Nothing is checked here: a monster row, for example, goes through
 * HVUnitDataMgr::ReloadSingleMonster, which casts the numbers to enums, resolves ids to stored
 * records and throws when something does not fit.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Tavro::Gameplay::Halvane {

// What the battle's catalogue and rules read of the rows of the data tables. The tables fill these, and may add columns
// that only screens and views use. Columns are named as in the table files.

/// The base of every row: its key.
struct BaseScriptable {
    // Error messages about a monster row quote this key, while the unit built from the row is
    // stored under MonsterId and MonsterLv.
    int32_t ID = 0;
};

struct IMonsterCardAttrData : BaseScriptable {
    int32_t CardId = 0;
    int32_t CardLv = 0;
    int32_t ElementType = 0;
    int32_t Rarity = 0;
    int32_t RankStage = 0;
    bool IsShowData = false;
    int32_t CardType = 0;
    int32_t DeployInitPosType = 0;
    int32_t DeployTerritoryType = 0;
    int32_t Cost = 0;
    float DeploySecs = 0;
    bool DeployAsTotem = false;
    // This list and the next three run in parallel: entry i of each belongs to the same unit.
    // CheckMonsterCard refuses a card whose lists differ in length, or whose id and level pair has
    // no stored unit.
    std::vector<int32_t> MonsterId;
    std::vector<int32_t> MonsterLv;
    std::vector<float> PosXOffset;
    std::vector<float> PosYOffset;
};

/// Gives both a card and the unit that the card puts on the field.
struct ISpellAttrData : BaseScriptable {
    int32_t SpellId = 0;
    int32_t SpellLv = 0;
    int32_t ElementType = 0;
    int32_t Rarity = 0;
    int32_t RankStage = 0;
    bool IsShowData = false;
    int32_t Cost = 0;
    int32_t DeployInitPosType = 0;
    float DeploySecs = 0;
    std::string AiName;
    int32_t ChannelNum = 0;
    float ChannelPeriod = 0;
    int32_t ChannelDir = 0;
    float ChannelSpeed = 0;
    int32_t SkillRef = 0;
};

/// A unit with a body: monster or totem.
struct IMonsterAttrData : BaseScriptable {
    int32_t MonsterId = 0;
    // Also the level at which the ids in AttackPattern and SkillTrigger are looked up.
    int32_t MonsterLv = 0;
    std::string AiName;
    // Must be the number of HVUnitType::Monster or HVUnitType::Totem; any other value makes
    // ReloadSingleMonster throw.
    int32_t UnitType = 0;
    int32_t MilitaryType = 0;
    int32_t TargetUnitType = 0;
    int32_t TargetMilitaryType = 0;
    int32_t TargetCampType = 0;
    int32_t HpMax = 0;
    float Radius = 0;
    float Radius2 = 0;
    float ExistTime = 0;
    float MoveSpeed = 0;
    // Each id needs a stored pattern at this row's MonsterLv. The list may be empty only for a
    // unit that has no targets.
    std::vector<int32_t> AttackPattern;
    float AuraRadius = 0;
    float SearchRange = 0;
    float AttackRange = 0;
    float ChaseRange = 0;
    float AttackAoeMeleeOffset = 0;
    // The unit's TerritoryCover is generated from this as well, so a change here alters both.
    float TerritoryRange = 0;
    // Each id needs a stored trigger at this row's MonsterLv, and that trigger's skill must
    // already be in the skill table.
    std::vector<int32_t> SkillTrigger;
};

struct ISkillAttrData : BaseScriptable {
    int32_t SkillId = 0;
    int32_t SkillLv = 0;
    int32_t AreaShape = 0;
    float AffectRadius = 0;
    float AffectRadius2 = 0;
    float TotalCastTime = 0;
    float OnAffectTime = 0;
    int32_t ShiftType = 0;
    float ShiftSpeed = 0;
    int32_t AffectPosition = 0;
    std::string AttackTrigger;
    bool HasMotion = false;
    std::vector<int32_t> SpellAffectId;
    std::vector<float> SpellAffectDelay;
};

// Monsters look up triggers at their own level, so a trigger needs a row for each monster level
// that names it.
struct ISkillTriggerAttrData : BaseScriptable {
    int32_t SkillTriggerId = 0;
    int32_t SkillTriggerLv = 0;
    int32_t SkillTriggerType = 0;
    bool CanTriggerByAutoDeploy = false;
    bool CanStack = false;
    int32_t SkillTargetType = 0;
    std::vector<std::string> SkillTriggerArg;
    // Names the skill without a level. When a monster uses the trigger, loading checks only that
    // this id exists at some level.
    int32_t SkillId = 0;
};

struct ISpellAffectAttrData : BaseScriptable {
    int32_t SpellAffectId = 0;
    int32_t SpellAffectLv = 0;
    int32_t TargetUnitType = 0;
    int32_t TargetMilitaryType = 0;
    bool IsBuff = false;
    // Read as HVTargetCampType, it decides through JudgeSpellAffectCamps which camps the affect
    // reaches.
    int32_t TargetType = 0;
    int32_t SpellType = 0;
    std::vector<std::string> Arg;
};

// As with triggers, a monster of level 3 that names a pattern needs that pattern's row with
// PatternLv 3.
struct IAttackPatternAttrData : BaseScriptable {
    int32_t PatternId = 0;
    int32_t PatternLv = 0;
    float AttackPeriod = 0;
    float CancelAttackTime = 0;
    std::vector<float> AttackTime;
    std::vector<int32_t> AttackDamage;
    std::vector<int32_t> AttackSkill;
};

struct IAutoDeployAttrData : BaseScriptable {
    int32_t AutoDeployId = 0;
    int32_t AutoDeployLv = 0;
    int32_t DataSource = 0;
    int32_t DeployId = 0;
    int32_t DeployLvSource = 0;
    int32_t HpMaxSource = 0;
    int32_t HpMaxRatio = 0;
    bool InheritHpRatio = false;
    int32_t DeployInitPosType = 0;
    float ModelScale = 0;
    bool InheritDeployData = false;
    bool InheritBuff = false;
    bool InheritScale = false;
    bool IgnoreSkillTriggerBorn = false;
    std::vector<int32_t> AttachSkillTrigger;
};

struct IBuffAttrData : BaseScriptable {
    int32_t BuffId = 0;
    int32_t BuffLv = 0;
    bool IsBuff = false;
    int32_t StackLimit = 0;
    bool CanInherit = false;
    float PeriodSecs = 0;
    std::vector<int32_t> AffectType;
    std::vector<int32_t> AffectValue;
    std::vector<int32_t> FinalAffect;
    std::vector<int32_t> AffectImmunity;
    std::vector<int32_t> AttachSkillTrigger;
    float CirculateAffectStart = 0;
    float CirculateAffectFrequency = 0;
    int32_t CirculateAffectType = 0;
    std::vector<std::string> CirculateAffectArg;
};

struct IParameterAttrData : BaseScriptable {
    std::string Key;
    std::vector<int32_t> Param;
    float Param10 = 0;
    std::string ParamString;
};

struct IEventRewardAttrData : BaseScriptable {
    int32_t EventID = 0;
    int32_t EventSubID = 0;
    int32_t Rank = 0;
    int32_t Arg = 0;
    int32_t RewardType = 0;
    int32_t RewardArg = 0;
};

/// The rank setting's columns that the battle rules read.
struct IRankSettingAttrData : BaseScriptable {
    int32_t RankMin = 0;
    int32_t RankUpCashPack = 0;
};

struct IDirtyCharAttrData : BaseScriptable {
    std::string Word;
    std::string Replace;
};

}  // namespace Tavro::Gameplay::Halvane
