/*
 * Checks how rows become records in the catalogue, which rows are refused and how the texts in
 * them are read as typed arguments. Records refer to one another, so a unit needs its attack
 * patterns, triggers and skills loaded first, and a card needs its units. Bad rows mostly throw
 * std::invalid_argument, which ErrorOf turns into text to compare, while failed lookups only log
 * an error and return null. The last two tests need no catalogue and cover the sample points of a
 * territory and the guard around calls into a view.
 */
#include "simulation/catalogue/catalogue.h"

#include "battle_data_fixture.h"
#include "simulation/guarded_call.h"
#include "simulation/territory_cover.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Foundation::LogLevel;

using Catalogue = BattleDataFixture;

// Returns an empty string if nothing was thrown. Only invalid_argument is caught; another kind of
// exception leaves this function and fails the test.
std::string ErrorOf(const std::function<void()>& action) {
    try {
        action();
    } catch (const std::invalid_argument& error) {
        return error.what();
    }
    return "";
}

// The row's ID joins the monster's id and level, so Monster(7, 2) appears as 72 in the messages.
IMonsterAttrData Monster(int32_t id, int32_t level) {
    IMonsterAttrData row;
    row.ID = id * 10 + level;
    row.MonsterId = id;
    row.MonsterLv = level;
    row.UnitType = static_cast<int32_t>(HVUnitType::Monster);
    row.TerritoryRange = 1;
    return row;
}

// Gives all lists the same length, as a card needs them, and puts each unit at level 1 without an
// offset. The units are moved last because the other lists take their size from them.
HVMonsterCardData Card(std::vector<int32_t> units) {
    HVMonsterCardData card;
    card.Id = 100;
    card.ElementType = HVElementType::GreenNature;
    card.UnitType = HVUnitType::Monster;
    card.MonsterLvs.assign(units.size(), 1);
    card.PosXOffsets.assign(units.size(), 0.0f);
    card.PosYOffsets = card.PosXOffsets;
    card.MonsterIds = std::move(units);
    return card;
}

}  // namespace

TEST_F(Catalogue, TellsAMissingIdFromAMissingLevel) {
    HVBuffData buff;
    buff.Id = 5;
    buff.Level = 1;
    buff.StackLimit = 7;
    HVUnitDataMgr::ReloadSingleBuff(buff);
    const auto* first = HVUnitDataMgr::GetBuffData(5, 1);
    ASSERT_NE(first, nullptr);

    EXPECT_EQ(HVUnitDataMgr::GetBuffData(5, 2), nullptr);
    EXPECT_EQ(Errors("[HVUnitDataMgr.GetBuffData] no dataReturn @ buffId = 5, level = 2"), 1);
    EXPECT_EQ(HVUnitDataMgr::GetBuffData(6, 1), nullptr);
    // Compared as a whole to show that no level is mentioned when the id itself is unknown.
    EXPECT_EQ(Log.Lines.back().second, "[HVUnitDataMgr.GetBuffData] no dataReturn @ buffId = 6");

    // The last argument decides whether a miss is logged as an error or only for debugging.
    HVUnitDataMgr::GetCardData(1, 1, false);
    EXPECT_EQ(Log.Lines.back().first, LogLevel::Debug);
    HVUnitDataMgr::GetCardData(1, 1, true);
    EXPECT_EQ(Log.Lines.back().first, LogLevel::Error);

    // Loading the same id and level again adds a new record instead of overwriting the old one, so
    // pointers handed out before stay readable.
    buff.StackLimit = 8;
    HVUnitDataMgr::ReloadSingleBuff(buff);
    EXPECT_EQ(HVUnitDataMgr::GetBuffData(5, 1)->StackLimit, 8) << "the later row counts";
    EXPECT_EQ(first->StackLimit, 7) << "who holds the earlier record may go on reading it";
}

TEST_F(Catalogue, RefusesUnitsWhosePartsAreMissingAtTheirLevel) {
    IMonsterAttrData row = Monster(7, 2);
    row.TargetUnitType = row.TargetMilitaryType = 3;
    row.TargetCampType = 1;
    // Takes the row by reference, so each call sees the latest changes. Every repair below gets
    // the load one check further: attack pattern, then trigger, then the trigger's skill.
    const auto load = [&] { HVUnitDataMgr::AddUnitData(HVMonsterData(HVUnitDataMgr::ReloadSingleMonster(row))); };
    EXPECT_EQ(ErrorOf(load),
              "[HVUnitDataMgr.ReloadSingleMonster] Invalid AttackPatternDatas for Attackable EntityUnit of the "
              "monsterID = 72.");

    HVAttackPatternData pattern;
    pattern.Id = 3;
    // The monster is of level 2, so a pattern that exists only at level 1 does not count.
    pattern.Level = 1;
    HVUnitDataMgr::ReloadSingleAttackPattern(pattern);
    row.AttackPattern = {3};
    EXPECT_EQ(ErrorOf(load), "[HVUnitDataMgr.ReloadSingleMonster] Invalid AttackPatternID = 3 in the monsterID = 72.");
    pattern.Level = 2;
    HVUnitDataMgr::ReloadSingleAttackPattern(pattern);

    row.SkillTrigger = {4};
    EXPECT_EQ(ErrorOf(load), "[HVUnitDataMgr.ReloadSingleMonster] Invalid SkillTriggerID = 4 in the monsterID = 72.");
    HVSkillTriggerData trigger;
    trigger.Id = 4;
    trigger.Level = 2;
    trigger.SkillId = 9;
    HVUnitDataMgr::ReloadSingleSkillTrigger(trigger);
    EXPECT_EQ(ErrorOf(load),
              "[HVUnitDataMgr.ReloadSingleMonster] Invalid skillID = 9 in the monsterID = 72, but not in the skill "
              "table.");
    HVSkillData skill;
    skill.Id = 9;
    skill.Level = 1;  // some level is enough
    HVUnitDataMgr::ReloadSingleSkill(skill);

    load();
    const auto* unit = dynamic_cast<const HVEntityUnitData*>(HVUnitDataMgr::GetUnitData(7, 2));
    ASSERT_NE(unit, nullptr);
    EXPECT_EQ(unit->AttackPatternDatas.at(0)->Level, 2);
    EXPECT_EQ(unit->SkillTriggerDatas.at(0)->SkillId, 9);
    // The cover is worked out from the row's TerritoryRange of 1; the TerritoryCover test below
    // shows how the 53 points come about.
    EXPECT_EQ(unit->TerritoryCover.size(), 53u);

    row.UnitType = 3;
    EXPECT_EQ(ErrorOf(load), "[HVUnitDataMgr.ReloadSingleMonster] Invalid HVUnitType=3 of the monsterID=72.");
}

TEST_F(Catalogue, RefusesCardsThatDontFitTheirUnits) {
    HVUnitDataMgr::AddUnitData(HVMonsterData(HVUnitDataMgr::ReloadSingleMonster(Monster(1, 1))));

    HVMonsterCardData card = Card({1, 1});
    card.PosYOffsets.pop_back();
    EXPECT_EQ(ErrorOf([&] { HVUnitDataMgr::ReloadSingleMonsterCard(card); }),
              "[HVUnitDataMgr.ReloadSingleMonsterCard] Invalid length between MonsterId.Length=2, MonsterLv.Length=2, "
              "PosXOffset.Length = 2 and PosYOffset.Length = 1 of ID: 100");
    // Only unit 1 is loaded, so the second entry finds nothing at (2, 1).
    EXPECT_EQ(ErrorOf([] {
                  HVUnitDataMgr::ReloadSingleMonsterCard(Card({1, 2}));
              }),
              "[HVUnitDataMgr.ReloadSingleMonsterCard] unitData is null @ (2, 1)");
    card = Card({1});
    card.UnitType = HVUnitType::Spell;
    EXPECT_EQ(ErrorOf([&] { HVUnitDataMgr::ReloadSingleMonsterCard(card); }),
              "[HVUnitDataMgr.ReloadSingleMonsterCard] Invalid type from Spell of ID:100, Level:1");

    // An unknown element is logged and the card left out, without an exception. The empty CardData
    // also shows that the three cards refused above left nothing behind.
    card = Card({1});
    card.ElementType = HVElementType{};
    HVUnitDataMgr::ReloadSingleMonsterCard(card);
    EXPECT_EQ(Errors("[HVUnitDataMgr.ReloadSingleMonster] invalid ElementType = 0 @ ID = 100"), 1);
    EXPECT_TRUE(HVUnitDataMgr::CardData().empty());

    // Stands for a record to which a client has added fields of its own. If only the base part
    // were stored, the cast below would give null.
    struct ShownCard : HVMonsterCardData {
        explicit ShownCard(const HVMonsterCardData& card) : HVMonsterCardData(card) {}
        std::string Name = "Otter";
    };
    const ShownCard shown(Card({1}));
    HVUnitDataMgr::ReloadSingleMonsterCard(shown);
    const auto* stored = dynamic_cast<const ShownCard*>(HVUnitDataMgr::GetCardData(100, 1));
    ASSERT_NE(stored, nullptr) << "the client's extended records are kept whole";
    EXPECT_EQ(stored->Name, "Otter");
}

TEST_F(Catalogue, KnowsTheElementsOfEachProfession) {
    EXPECT_TRUE(HVUnitDataMgr::CheckProfessionElement(HVProfession::SwordMan, HVElementType::WhiteLight));
    EXPECT_FALSE(HVUnitDataMgr::CheckProfessionElement(HVProfession::SwordMan, HVElementType::BlueVaries));
    EXPECT_FALSE(HVUnitDataMgr::CheckProfessionElement(HVProfession{11}, HVElementType::RedStrength));
    // Tries every profession with every element, so a new profession without exactly two elements
    // fails here.
    for (const auto& profession : Foundation::EnumEntries<HVProfession>()) {
        int count = 0;
        for (const auto& element : Foundation::EnumEntries<HVElementType>()) {
            count += HVUnitDataMgr::CheckProfessionElement(static_cast<HVProfession>(profession.Value),
                                                           static_cast<HVElementType>(element.Value));
        }
        EXPECT_EQ(count, 2) << profession.Name;
    }
}

TEST_F(Catalogue, ReadsArgumentsByTypeAndPosition) {
    using Texts = std::vector<std::string>;
    // Spaces around a number are ignored, and a text that is left out reads as empty. A number
    // that is left out is an error, as the next case shows, and positions in messages count from
    // 1.
    const auto hit = MakeSkillTriggerArg(HVSkillTriggerType::Hit, Texts{" 3 "});
    EXPECT_EQ(ArgAs<HVSkillTriggerArgsOfHit>(hit)->AttackTimes, 3);
    EXPECT_EQ(ArgAs<HVSkillTriggerArgsOfHit>(hit)->EffectPrepare, "");
    EXPECT_EQ(ErrorOf([] { MakeSkillTriggerArg(HVSkillTriggerType::Kill, Texts{"1.5"}); }), "Argument 2 is missing.");
    EXPECT_EQ(ErrorOf([] {
                  MakeSkillTriggerArg(HVSkillTriggerType::Kill, Texts{"1.5", "x"});
              }),
              "Argument 2 is no number: \"x\".");
    // Usual number parsers accept "nan", so it has to be turned away explicitly.
    EXPECT_EQ(ErrorOf([] { MakeSpellAffectArg(HVSpellAffectType::Bash, Texts{"nan"}); }),
              "Argument 1 is no number: \"nan\".");
    // Born takes no arguments: the text is ignored and the variant stays at its first alternative.
    EXPECT_EQ(MakeSkillTriggerArg(HVSkillTriggerType::Born, Texts{"whatever"}).index(), 0u);

    ISpellAffectAttrData affect;
    affect.SpellType = static_cast<int32_t>(HVSpellAffectType::DeploySpellCard);
    affect.Arg = {"200090100", "1", "0", "0.5", "-1", "0.3", "42"};
    const HVSpellAffectData deploy(affect);
    EXPECT_EQ(ArgAs<HVSpellAffectArgsOfDeploySpellCardOfDeployMonsterCard>(deploy.Arg)->AutoDeployId, 42);
    EXPECT_EQ(ArgAs<HVSpellAffectArgsOfDeploySpellCard>(deploy.Arg)->DelaySecs, 0.3f) << "also read as what it extends";
    EXPECT_EQ(deploy.SourceType, HVEffectSourceType::SpellAffect);
    // The first argument helps to choose the type: with this value the same texts no longer give
    // the DeployMonsterCard form.
    affect.Arg[0] = "200090101";
    const HVSpellAffectData other(affect);
    EXPECT_EQ(ArgAs<HVSpellAffectArgsOfDeploySpellCardOfDeployMonsterCard>(other.Arg), nullptr);
    affect.SpellType = static_cast<int32_t>(HVSpellAffectType::Damage);
    EXPECT_EQ(HVSpellAffectData(affect).SourceType, HVEffectSourceType::SpellAffectWithDamage);
}

TEST_F(Catalogue, RefusesASkillWhoseAffectLacksItsDelay) {
    ISkillAttrData row;
    row.SpellAffectId = {1, 2};
    // There must be at least as many delays as affects. One delay for two affects is refused,
    // while the third of three is ignored.
    row.SpellAffectDelay = {0.5f};
    EXPECT_EQ(ErrorOf([&] { HVSkillData{row}; }), "SpellAffectId has 2 values, SpellAffectDelay 1.");
    row.SpellAffectDelay = {0.5f, 0, 0};
    EXPECT_EQ(HVSkillData(row).SpellAffectIds.size(), 2u) << "a delay without an affect does no harm";
}

TEST_F(Catalogue, GivesABuffOneAmountForEachKind) {
    IBuffAttrData row;
    row.BuffId = row.BuffLv = 1;
    // Type 1 appears twice and the later 30 replaces the 10 instead of adding to it. The 99 under
    // type 0 is dropped.
    row.AffectType = {1, 0, 1, 5};
    row.AffectValue = {10, 99, 30, -20};
    row.CirculateAffectType = static_cast<int32_t>(HVBuffCirculateType::DeploySpell);
    row.CirculateAffectArg = {"200090100", "1", "0", "0", "7", "0.5", "1", "0", "12"};
    const HVBuffData buff(row);
    EXPECT_EQ(buff.OwnBuffValue[HVBuffType::AttackDamage], 30);
    EXPECT_EQ(buff.OwnBuffValue[HVBuffType::None], 0);
    const auto* args = ArgAs<HVBuffCirculateArgsOfDeploySpellOfDeployMonsterCard>(buff.CirculateAffectArgs);
    ASSERT_NE(args, nullptr);
    EXPECT_TRUE(args->IgnoreBornSkillTriggers);
    EXPECT_EQ(args->SkillTriggerIds, std::vector{12}) << "the 0 before it names none";

    // SumUp looks the buff up by id and level, so it has to be loaded first. Unlike repeated types
    // within one row, repeated buffs do add up: -20 twice gives -40.
    HVUnitDataMgr::ReloadSingleBuff(buff);
    HVBuffValue sum;
    sum.SumUp(1, 1);
    sum.SumUp(1, 1);
    EXPECT_EQ(sum[HVBuffType::MoveSpeedPercent], -40);
    sum.SumUp(1, 2);
    EXPECT_EQ(Errors("[HVBuffValue.SumUp] invalid buffId = 1, buffLv = 2"), 1);
    // The percentage is added to 100, so -90 leaves a tenth.
    EXPECT_FLOAT_EQ(HVBuffValue::CalcPercentProp(-90), 0.1f);

    row.AffectType.push_back(6);
    EXPECT_EQ(ErrorOf([&] { HVBuffData{row}; }), "AffectType has 5 values, AffectValue 4.");
    // The complaint is about the kind 22, though one type now stands against four values.
    row.AffectType = {22};
    EXPECT_EQ(ErrorOf([&] { HVBuffData{row}; }), "AffectType names no kind of value: 22.");
}

TEST(TerritoryCover, SamplesALatticeAndThenItsEdge) {
    // The lattice has a spacing of 0.5 and holds 1, 5 or 13 points for ranges of 0, 0.5 and 1. The
    // edge adds 40 each time, which gives 41, 45 and 53; at range 0 they all fall on the origin.
    EXPECT_EQ(HVUtility::GenTerritoryCover(0), std::vector<Vector2>(41));
    const auto cover = HVUtility::GenTerritoryCover(1);
    ASSERT_EQ(cover.size(), 53u);
    const std::vector<Vector2> start(cover.begin(), cover.begin() + 5);
    EXPECT_EQ(start, (std::vector<Vector2>{{-1, 0}, {-0.5f, -0.5f}, {-0.5f, 0}, {-0.5f, 0.5f}, {0, -1}}));
    // Lattice points take indexes 0 to 12, so this is the first one on the edge.
    EXPECT_EQ(cover[13], (Vector2{1, 0}));
    EXPECT_EQ(HVUtility::GenTerritoryCover(0.5f).size(), 45u);
}

TEST(GuardedCall, KeepsAFailingViewFromTheBattle) {
    Foundation::RecordingLogger logger;
    HVUtility::TryMethod(logger, [] { throw std::runtime_error("no such model"); });
    HVUtility::TryMethod(logger, [] { throw 5; });
    // Each failure writes two lines, the message and then the calls that led to it. The thrown int
    // is caught as well, though it is no std::exception.
    ASSERT_EQ(logger.Lines.size(), 4u);
    EXPECT_NE(logger.Lines[0].second.find("no such model"), std::string::npos);
    // The program's own name is expected among the calls, so renaming the test program would break
    // this.
    EXPECT_NE(logger.Lines[1].second.find("test_simulation"), std::string::npos) << "the calls that led there";
}

}  // namespace Tavro::Gameplay::Halvane
