/*
 * Turns rows of the attribute tables into the records that battles read, with one constructor for
 * each kind of record. Numeric codes become enums, and lists and plain values are taken over.
 * Skill triggers, spell affects and buffs also build a typed argument from a kind and its raw
 * values, so the kind has to be converted before the argument. Skills and buffs compare their
 * parallel lists and throw std::invalid_argument when a needed entry is missing. A spell row feeds
 * two records, HVSpellData for the unit and HVSpellCardData for the card, which therefore share
 * id, level and skill.
 */
#include "simulation/catalogue/catalogue_records.h"

#include <stdexcept>

#include "foundation/format.h"

namespace Tavro::Gameplay::Halvane {

HVAttackPatternData::HVAttackPatternData(const IAttackPatternAttrData& row)
    : Id(row.PatternId),
      Level(row.PatternLv),
      AttackPeriod(row.AttackPeriod),
      CancelAttackTime(row.CancelAttackTime),
      AttackTime(row.AttackTime),
      AttackDamage(row.AttackDamage),
      AttackSkill(row.AttackSkill) {}

// Gives the id without the level, so two levels of one pattern read the same in a text.
std::string ToText(const HVAttackPatternData& pattern) {
    return Foundation::Format("HVAttackPatternData({0})", pattern.Id);
}

HVSkillData::HVSkillData(const ISkillAttrData& row)
    : Id(row.SkillId),
      Level(row.SkillLv),
      OwnRangeType(static_cast<HVAffectRangeType>(row.AreaShape)),
      AffectRadius(row.AffectRadius),
      AffectRadius2(row.AffectRadius2),
      OnAffectSecs(row.OnAffectTime),
      TotalCastTime(row.TotalCastTime),
      AttackTrigger(row.AttackTrigger),
      ShiftType(static_cast<HVMissileType>(row.ShiftType)),
      ShiftSpeed(row.ShiftSpeed),
      AffectPosition(static_cast<HVAffectPosition>(row.AffectPosition)),
      HasMotion(row.HasMotion),
      SpellAffectIds(row.SpellAffectId),
      SpellAffectDelaySecs(row.SpellAffectDelay) {
    // Affects and delays pair up by index, so only a shortage of delays is refused. Three ids with
    // two delays throw, while two ids with three delays pass and the third delay stays unused.
    if (SpellAffectIds.size() > SpellAffectDelaySecs.size()) {
        throw std::invalid_argument(Foundation::Format("SpellAffectId has {0} values, SpellAffectDelay {1}.",
                                                       SpellAffectIds.size(), SpellAffectDelaySecs.size()));
    }
}

// Members are initialised in the order of their declaration, not of this list. SkillTriggerArg is
// built from the member SkillTriggerType, so the header must keep declaring the type before the
// argument.
HVSkillTriggerData::HVSkillTriggerData(const ISkillTriggerAttrData& row)
    : Id(row.SkillTriggerId),
      Level(row.SkillTriggerLv),
      SkillTriggerType(static_cast<HVSkillTriggerType>(row.SkillTriggerType)),
      SkillTargetType(static_cast<HVTargetCampType>(row.SkillTargetType)),
      CanTriggerByAutoDeploy(row.CanTriggerByAutoDeploy),
      CanStack(row.CanStack),
      SkillId(row.SkillId),
      SkillTriggerArg(MakeSkillTriggerArg(SkillTriggerType, row.SkillTriggerArg)) {}

// Arg is built from the member AffectType, which must therefore stay declared ahead of it.
HVSpellAffectData::HVSpellAffectData(const ISpellAffectAttrData& row)
    : Id(row.SpellAffectId),
      Level(row.SpellAffectLv),
      TargetUnitType(static_cast<HVUnitType>(row.TargetUnitType)),
      TargetMilitaryType(static_cast<HVMilitaryType>(row.TargetMilitaryType)),
      IsBuff(row.IsBuff),
      AffectType(static_cast<HVSpellAffectType>(row.SpellType)),
      TargetType(static_cast<HVTargetCampType>(row.TargetType)),
      Arg(MakeSpellAffectArg(AffectType, row.Arg)) {
    // Set in the body because SourceType is declared before AffectType: in the initialiser list it
    // would read AffectType before that has a value. Only the kind Damage gets the source that
    // marks damage; DamageShield, for one, counts as a plain SpellAffect.
    SourceType = AffectType == HVSpellAffectType::Damage ? HVEffectSourceType::SpellAffectWithDamage
                                                         : HVEffectSourceType::SpellAffect;
}

std::string ToText(const HVSpellAffectData& affect) { return Foundation::Format("HVSpellAffectData({0})", affect.Id); }

// CirculateAffectArgs depends on CirculateAffectType in the same way as the arguments above, so
// their order in the header matters. The lists of kinds and amounts are joined in the body, where
// they can be checked.
HVBuffData::HVBuffData(const IBuffAttrData& row)
    : Id(row.BuffId),
      Level(row.BuffLv),
      PeriodSecs(row.PeriodSecs),
      IsBuff(row.IsBuff),
      StackLimit(row.StackLimit),
      CanInherit(row.CanInherit),
      FinalAffect(row.FinalAffect),
      AffectImmunity(row.AffectImmunity),
      AttachSkillTrigger(row.AttachSkillTrigger),
      CirculateAffectStart(row.CirculateAffectStart),
      CirculateAffectFrequency(row.CirculateAffectFrequency),
      CirculateAffectType(static_cast<HVBuffCirculateType>(row.CirculateAffectType)),
      CirculateAffectArgs(MakeBuffCirculateArg(CirculateAffectType, row.CirculateAffectArg)) {
    for (size_t i = 0; i < row.AffectType.size(); ++i) {
        const auto type = static_cast<HVBuffType>(row.AffectType[i]);
        // Every kind is kept, None included, so that positions in AffectType match the columns of
        // the row.
        AffectType.push_back(type);
        // None carries no amount, so it is skipped before the checks. A None past the end of
        // AffectValue is therefore no error.
        if (type == HVBuffType::None) continue;
        // Count marks the end of the kinds and is no kind itself. The check comes before the kind
        // is used as an index into OwnBuffValue.
        if (type < HVBuffType::None || type >= HVBuffType::Count) {
            throw std::invalid_argument(
                Foundation::Format("AffectType names no kind of value: {0}.", row.AffectType[i]));
        }
        // The amount sits at the same index as its kind. With three kinds other than None and two
        // amounts, the first two are stored and index 2 throws.
        if (i >= row.AffectValue.size()) {
            throw std::invalid_argument(Foundation::Format("AffectType has {0} values, AffectValue {1}.",
                                                           row.AffectType.size(), row.AffectValue.size()));
        }
        // A kind that occurs twice keeps the later amount here, though AffectType lists it both
        // times.
        OwnBuffValue[type] = row.AffectValue[i];
    }
}

// DeployId and the trigger ids stay plain numbers and aren't looked up here, so building this
// record doesn't need the records they refer to.
HVAutoDeployData::HVAutoDeployData(const IAutoDeployAttrData& row)
    : Id(row.AutoDeployId),
      Level(row.AutoDeployLv),
      DataSource(static_cast<HVAutoDeployDataSourceType>(row.DataSource)),
      DeployId(row.DeployId),
      DeployLvSource(static_cast<HVAutoDeployLvSourceType>(row.DeployLvSource)),
      HpMaxSource(static_cast<HVAutoDeployHpMaxSourceType>(row.HpMaxSource)),
      HpMaxRatio(row.HpMaxRatio),
      InheritHpRatio(row.InheritHpRatio),
      DeployInitPosType(static_cast<HVDeployInitPosType>(row.DeployInitPosType)),
      InheritDeployData(row.InheritDeployData),
      InheritBuff(row.InheritBuff),
      InheritScale(row.InheritScale),
      IgnoreSkillTriggerBorn(row.IgnoreSkillTriggerBorn),
      AttachSkillTriggerIds(row.AttachSkillTrigger) {}

// Delegates to the default constructor, which sets UnitType to Spell, as the row isn't asked for
// it. A delegating constructor can't initialise members as well, so the columns are assigned in
// the body.
HVSpellData::HVSpellData(const ISpellAttrData& row) : HVSpellData() {
    Id = row.SpellId;
    Level = row.SpellLv;
    AiName = row.AiName;
    ChannelNum = row.ChannelNum;
    ChannelPeriod = row.ChannelPeriod;
    ChannelDir = static_cast<HVSpellChannelDirType>(row.ChannelDir);
    ChannelSpeed = row.ChannelSpeed;
    SkillRef = row.SkillRef;
}

namespace {

/// What both kinds of card row say of a card.
template <class Row>
void TakeCardColumns(HVCardData& card, const Row& row) {
    // Works for both row types because they name these columns alike. Id, Level and UnitType are
    // left to the callers, which take them from different places.
    card.ElementType = static_cast<HVElementType>(row.ElementType);
    card.Rarity = static_cast<HVRarity>(row.Rarity);
    card.RankStage = row.RankStage;
    card.IsShowData = row.IsShowData;
    card.Cost = row.Cost;
    card.DeploySecs = row.DeploySecs;
    card.DeployInitPosType = static_cast<HVDeployInitPosType>(row.DeployInitPosType);
}

}  // namespace

// The initialiser list can name only the lists that this type declares itself; what it inherits
// from HVCardData is assigned in the body. UnitType comes from the row, since such a card may
// deploy monsters or a totem.
HVMonsterCardData::HVMonsterCardData(const IMonsterCardAttrData& row)
    : MonsterIds(row.MonsterId), MonsterLvs(row.MonsterLv), PosXOffsets(row.PosXOffset), PosYOffsets(row.PosYOffset) {
    TakeCardColumns(*this, row);
    Id = row.CardId;
    Level = row.CardLv;
    UnitType = static_cast<HVUnitType>(row.CardType);
    DeployAsTotem = row.DeployAsTotem;
    DeployTerritoryType = static_cast<HVDeployTerritoryType>(row.DeployTerritoryType);
}

// The default constructor sets UnitType to Spell. DeployAsTotem and DeployTerritoryType aren't
// filled from the row and keep their defaults, false and NoLimit.
HVSpellCardData::HVSpellCardData(const ISpellAttrData& row) : HVSpellCardData() {
    TakeCardColumns(*this, row);
    Id = row.SpellId;
    Level = row.SpellLv;
    SkillRef = row.SkillRef;
}

}  // namespace Tavro::Gameplay::Halvane
