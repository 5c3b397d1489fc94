/*
 * Fills the static catalogue tables with rows made in code, so that a battle can run without the
 * game's own tables. The constructor stores the parameters, the behaviours and attack pattern 1,
 * which monsters look up, so it has to run before monsters are added. The Add methods set
 * defaults, let the caller's function change them, and only then store the row. The object has no
 * fields: what it adds lives in tables shared by the whole process, under ids that tie units,
 * cards, skills and affects together.
 */
#include "support/battle/battle_content.h"

#include "foundation/files.h"
#include "foundation/xml.h"
#include "simulation/behaviour_tree.h"
#include "simulation/catalogue/game_parameters.h"
#include "simulation/territory_cover.h"
#include "support/paths.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// Takes the first child of what the parser returns; further children of the text are ignored.
Foundation::XmlElement Behaviour(const std::string& name) {
    const auto text = Foundation::ReadFile(SourceDir() / "content/tables/AI" / (name + ".xml"));
    return Foundation::XmlElement::Parse(text.value()).Children.at(0);
}

// Integers go to Param and the float to Param10, so a parameter that is a single float passes an
// empty list.
void AddParameter(const std::string& key, std::vector<int32_t> values, float value10 = 0.0f) {
    IParameterAttrData row;
    row.Key = key;
    row.Param = std::move(values);
    row.Param10 = value10;
    HVParameterAttrDataPostLoader::ReloadSingle(row);
}

}  // namespace

BattleContent::BattleContent() {
    AddParameter("HVBattleFieldConst", {70, 10, 2, 5, 10, 1200, 1800, 10, 16, 20000}, 0.7f);
    AddParameter("HVBattleFieldSizeX", {}, 10.0f);
    AddParameter("HVBattleFieldSizeY", {}, 16.0f);
    AddParameter("HVAttackRangeExtend", {}, 0.5f);
    AddParameter("HVBattlefieldTimeConst", {10000});
    AddParameter("HVBattlefieldGridConst", {2, 4});

    // The loader must be registered before the loop below, which gives LoadAi nothing but a name.
    HVAiDataMgr::RegLoader([](const auto& name, const auto& onPattern) { onPattern(Behaviour(name)); });
    for (const auto* name : {"Monster", "Totem", "Spell"})
        HVAiDataMgr::LoadAi(name);
    // One hit for 5 damage, 0.5 into a period of 1. AddMonster asks for this pattern by id 1 and
    // level 1.
    AddPattern(1, 1.0f, {0.5f}, {5});
}

void BattleContent::AddMonster(int32_t id, const std::function<void(HVMonsterData&)>& change) {
    HVMonsterData unit;
    unit.Id = id;
    unit.AiName = "Monster";
    unit.HpMax = 20;
    unit.ExistTime = -1.0f;
    unit.Radius = 0.5f;
    unit.MoveSpeed = 1.0f;
    unit.MilitaryType = HVMilitaryType::Ground;
    unit.TargetMilitaryType = HVMilitaryType::All;
    unit.TargetUnitType = HVUnitType::All;
    unit.TargetCampType = HVTargetCampType::Enemy;
    unit.TerritoryRange = 1.0f;
    unit.SearchRange = 3.0f;
    unit.ChaseRange = 3.0f;
    unit.AttackRange = 0.5f;
    unit.AttackPatternDatas = {HVUnitDataMgr::GetAttackPatternData(1, 1)};
    // Runs after the defaults, so it can override them, and before the cover is made, so a new
    // TerritoryRange counts.
    if (change) change(unit);
    // Derived from the final TerritoryRange; whatever the change wrote to TerritoryCover is
    // replaced here.
    unit.TerritoryCover = HVUtility::GenTerritoryCover(unit.TerritoryRange);
    HVUnitDataMgr::AddUnitData(unit);
    AddCard(id, HVUnitType::Monster);
}

// Unlike a monster, a totem gets no attack pattern and no territory cover here; a change has to
// bring the pattern itself.
void BattleContent::AddTotem(int32_t id, const std::function<void(HVTotemData&)>& change) {
    HVTotemData unit;
    unit.Id = id;
    unit.AiName = "Totem";
    unit.HpMax = 50;
    unit.ExistTime = -1.0f;
    unit.Radius = 0.5f;
    unit.MilitaryType = HVMilitaryType::Ground;
    if (change) change(unit);
    HVUnitDataMgr::AddUnitData(unit);
    AddCard(id, HVUnitType::Totem);
}

void BattleContent::AddCard(int32_t id, HVUnitType type, const std::function<void(HVMonsterCardData&)>& change) {
    HVMonsterCardData card;
    card.Id = id;
    card.ElementType = HVElementType::RedStrength;
    card.UnitType = type;
    card.Cost = 3;
    card.DeployInitPosType = type == HVUnitType::Monster ? HVDeployInitPosType::AtStart : HVDeployInitPosType::NoLimit;
    // The four lists describe one unit between them: the card's own id, level 1, no offset. A
    // change that adds a unit has to keep them in step.
    card.MonsterIds = {id};
    card.MonsterLvs = {1};
    card.PosXOffsets = {0.0f};
    card.PosYOffsets = {0.0f};
    if (change) change(card);
    HVUnitDataMgr::ReloadSingleMonsterCard(card);
}

void BattleContent::AddSpell(int32_t id, const std::function<void(HVSpellData&)>& change) {
    HVSpellData spell;
    spell.Id = id;
    spell.AiName = "Spell";
    // Called without a test for empty, as a spell without a SkillRef of its own would be of little
    // use; an empty function throws here.
    change(spell);
    HVUnitDataMgr::ReloadSingleSpell(spell);
    HVSpellCardData card;
    card.Id = id;
    card.Cost = 3;
    card.IsShowData = true;
    // Copied after the change has run, so the card and the spell name the same skill.
    card.SkillRef = spell.SkillRef;
    HVUnitDataMgr::ReloadSingleSpellCard(card);
}

const HVAttackPatternData* BattleContent::AddPattern(int32_t id, float period, std::vector<float> times,
                                                     std::vector<int32_t> damages, std::vector<int32_t> skills) {
    // Times, damages and skills are lists by hit: entry 0 of each belongs to the first hit. The
    // skills may be left empty.
    HVAttackPatternData pattern;
    pattern.Id = id;
    pattern.Level = 1;
    pattern.AttackPeriod = period;
    pattern.AttackTime = std::move(times);
    pattern.AttackDamage = std::move(damages);
    pattern.AttackSkill = std::move(skills);
    HVUnitDataMgr::ReloadSingleAttackPattern(pattern);
    // Hands out the catalogue's entry, not the local row, which ends with this call.
    return HVUnitDataMgr::GetAttackPatternData(id, 1);
}

void BattleContent::AddSkill(int32_t id, HVSpellAffectType type, std::vector<std::string> arguments,
                             const std::function<void(HVSkillData&, HVSpellAffectData&)>& change) {
    HVSkillData skill;
    skill.Id = id;
    skill.Level = 1;
    skill.SpellAffectIds = {id};
    skill.SpellAffectDelaySecs = {0.0f};
    HVSpellAffectData affect;
    affect.Id = id;
    affect.Level = 1;
    affect.AffectType = type;
    affect.TargetUnitType = HVUnitType::All;
    affect.TargetMilitaryType = HVMilitaryType::All;
    affect.TargetType = HVTargetCampType::Both;
    // Parsed for the given type before the change runs. A change that sets another AffectType must
    // therefore replace Arg as well.
    affect.Arg = MakeSpellAffectArg(type, arguments);
    if (change) change(skill, affect);
    HVUnitDataMgr::ReloadSingleSkill(skill);
    HVUnitDataMgr::ReloadSingleSpellAffect(affect);
}

const HVSkillTriggerData* BattleContent::AddTrigger(int32_t id, HVSkillTriggerType type,
                                                    std::vector<std::string> arguments, HVTargetCampType target,
                                                    int32_t skillId) {
    HVSkillTriggerData trigger;
    trigger.Id = id;
    trigger.Level = 1;
    trigger.SkillTriggerType = type;
    trigger.SkillTargetType = target;
    // Zero stands for the trigger's own id: trigger 7 casts skill 7 by default, and skill 9 if 9
    // is passed.
    trigger.SkillId = skillId != 0 ? skillId : id;
    trigger.SkillTriggerArg = MakeSkillTriggerArg(type, arguments);
    HVUnitDataMgr::ReloadSingleSkillTrigger(trigger);
    return HVUnitDataMgr::GetSkillTriggerData(id, 1);
}

void BattleContent::AddBuff(int32_t id, HVBuffType type, int32_t value,
                            const std::function<void(HVBuffData&)>& change) {
    HVBuffData buff;
    buff.Id = id;
    buff.Level = 1;
    buff.AffectType = {type};
    // The value is filed under the buff's type, so a change that adds a type to AffectType must
    // add its value here too.
    buff.OwnBuffValue[type] = value;
    buff.PeriodSecs = 1.0f;
    if (change) change(buff);
    HVUnitDataMgr::ReloadSingleBuff(buff);
}

}  // namespace Tavro::Gameplay::Halvane
