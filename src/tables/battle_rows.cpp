/*
 * Ties the columns of the battle's tables to the fields of their row types, so that a parser can
 * fill rows by name. Each block expands to a Columns() function that builds its list on the first
 * call and returns the same list afterwards. The macros make the column's name from the field's
 * name, so renaming a field also renames the column that the table must have. Numbered lists start
 * at 1, except Param of the parameter table, which is written out by hand to run from 0 to 9, with
 * Param10 as a field of its own.
 */
#include "tables/battle_rows.h"

#include "tables/column_macros.h"

namespace Tavro::Gameplay::AttributeData {

// Stands for three entries, so it goes into a column list like a single argument. It fits only row
// types that inherit TipColumns, here monsters, monster cards and spells. The three lists run
// parallel, so their bounds of 10 must change together.
#define TIP_COLUMNS LIST(TipAttrIcon, 10), LIST(TipAttrName, 10), LIST(TipAttrParam, 10)

// COLUMN(MoveSpeed) becomes the name "MoveSpeed" with a pointer to that member, and
// LIST(AttackPattern, 3) adds the numbers 1 to 3. The members may come from a base: ModelId,
// ModelScale and EffectBegin belong to UnitViewColumns, which TakeUnit's client records copy from
// the row. A new field needs an entry here as well, or it keeps its default.
TABLE_COLUMNS(MonsterAttrData, COLUMN(ID), COLUMN(MonsterId), COLUMN(MonsterLv), COLUMN(AiName), COLUMN(ModelId),
              COLUMN(ModelScale), COLUMN(EffectBegin), COLUMN(UnitType), COLUMN(MilitaryType), COLUMN(TargetUnitType),
              COLUMN(TargetMilitaryType), COLUMN(TargetCampType), COLUMN(HpMax), COLUMN(Radius), COLUMN(Radius2),
              COLUMN(ExistTime), COLUMN(MoveSpeed), LIST(AttackPattern, 3), COLUMN(AuraRadius), COLUMN(SearchRange),
              COLUMN(AttackRange), COLUMN(ChaseRange), COLUMN(AttackAoeMeleeOffset), COLUMN(TerritoryRange),
              LIST(SkillTrigger, 5), TIP_COLUMNS)

TABLE_COLUMNS(TotemAttrData, COLUMN(ID), COLUMN(ElementType), COLUMN(Rarity), COLUMN(Name), COLUMN(Desc),
              COLUMN(DescMore), COLUMN(IconId), COLUMN(Cost), COLUMN(DeploySecs), COLUMN(AiName), COLUMN(ModelId),
              COLUMN(HpMax), COLUMN(Radius), COLUMN(Radius2), COLUMN(ExistTime), COLUMN(AffectRadius))

TABLE_COLUMNS(MonsterCardAttrData, COLUMN(ID), COLUMN(CardId), COLUMN(CardLv), COLUMN(ElementType), COLUMN(Rarity),
              COLUMN(RankStage), COLUMN(Name), COLUMN(IsShowData), COLUMN(Desc), COLUMN(DescMore), COLUMN(IconId),
              COLUMN(CardType), COLUMN(DeployInitPosType), COLUMN(DeployTerritoryType), COLUMN(Cost),
              COLUMN(DeploySecs), COLUMN(DeployRadius), COLUMN(DeployAsTotem), LIST(MonsterId, 6), LIST(MonsterLv, 6),
              LIST(PosXOffset, 6), LIST(PosYOffset, 6), TIP_COLUMNS)

TABLE_COLUMNS(SkillAttrData, COLUMN(ID), COLUMN(SkillId), COLUMN(SkillLv), COLUMN(AreaShape), COLUMN(AffectRadius),
              COLUMN(AffectRadius2), COLUMN(TotalCastTime), COLUMN(OnAffectTime), COLUMN(ShiftType), COLUMN(ShiftSpeed),
              COLUMN(AffectPosition), COLUMN(AttackTrigger), COLUMN(HasMotion), LIST(SpellAffectId, 3),
              LIST(SpellAffectDelay, 3))

TABLE_COLUMNS(SkillTriggerAttrData, COLUMN(ID), COLUMN(SkillTriggerId), COLUMN(SkillTriggerLv),
              COLUMN(SkillTriggerType), COLUMN(CanTriggerByAutoDeploy), COLUMN(CanStack), COLUMN(SkillTargetType),
              LIST(SkillTriggerArg, 3), COLUMN(SkillId))

TABLE_COLUMNS(SpellAttrData, COLUMN(ID), COLUMN(SpellId), COLUMN(SpellLv), COLUMN(ElementType), COLUMN(Rarity),
              COLUMN(RankStage), COLUMN(Name), COLUMN(IsShowData), COLUMN(Desc), COLUMN(DescMore), COLUMN(IconId),
              COLUMN(Cost), COLUMN(DeployInitPosType), COLUMN(DeploySecs), COLUMN(AiName), COLUMN(ChannelNum),
              COLUMN(ChannelPeriod), COLUMN(ChannelDir), COLUMN(ChannelSpeed), COLUMN(SkillRef), TIP_COLUMNS)

TABLE_COLUMNS(SpellAffectAttrData, COLUMN(ID), COLUMN(SpellAffectId), COLUMN(SpellAffectLv), COLUMN(TargetUnitType),
              COLUMN(TargetMilitaryType), COLUMN(IsBuff), COLUMN(TargetType), COLUMN(SpellType), LIST(Arg, 10))

TABLE_COLUMNS(AttackPatternAttrData, COLUMN(ID), COLUMN(PatternId), COLUMN(PatternLv), COLUMN(AttackPeriod),
              COLUMN(CancelAttackTime), LIST(AttackTime, 10), LIST(AttackDamage, 10), LIST(AttackSkill, 10))

TABLE_COLUMNS(AutoDeployAttrData, COLUMN(ID), COLUMN(AutoDeployId), COLUMN(AutoDeployLv), COLUMN(DataSource),
              COLUMN(DeployId), COLUMN(DeployLvSource), COLUMN(HpMaxSource), COLUMN(HpMaxRatio), COLUMN(InheritHpRatio),
              COLUMN(DeployInitPosType), COLUMN(ModelScale), COLUMN(InheritDeployData), COLUMN(InheritBuff),
              COLUMN(InheritScale), COLUMN(IgnoreSkillTriggerBorn), LIST(AttachSkillTrigger, 3))

TABLE_COLUMNS(BuffAttrData, COLUMN(ID), COLUMN(BuffId), COLUMN(BuffLv), COLUMN(IsBuff), COLUMN(StackLimit),
              COLUMN(CanInherit), COLUMN(PeriodSecs), LIST(AffectType, 5), LIST(AffectValue, 5), LIST(FinalAffect, 3),
              LIST(AffectImmunity, 3), LIST(AttachSkillTrigger, 3), COLUMN(CirculateAffectStart),
              COLUMN(CirculateAffectFrequency), COLUMN(CirculateAffectType), LIST(CirculateAffectArg, 10))

TABLE_COLUMNS(ParameterAttrData, COLUMN(ID), COLUMN(Key), {"Param", &Row::Param, 0, 9}, COLUMN(Param10),
              COLUMN(ParamString))

TABLE_COLUMNS(DirtyCharAttrData, COLUMN(ID), COLUMN(Word), COLUMN(Replace))

TABLE_COLUMNS(ReplayAiAttrData, COLUMN(ID), COLUMN(Camp), COLUMN(PlayerName), COLUMN(AvatarIcon), COLUMN(CardData),
              COLUMN(ReplayData))

}  // namespace Tavro::Gameplay::AttributeData
