/*
 * Covers skills and units that the simulation treats differently because of their id. The same
 * table values under another id would not get these rules, so the ids in the tests must stay as
 * they are. For the area spells, card 50 is played and repeats its affect over several ticks,
 * while the healer acts on its own through its attack pattern. The outcome is read from the units
 * after a number of steps.
 */
#include "battle_fixture.h"

namespace Tavro::Gameplay::Halvane {
namespace {

/// Units and affects whose ids have rules of their own.
class SpecialIds : public BattleFixture {
protected:
    // Registers the affect under the given id and card 50 as the spell that casts it. The circle
    // of radius 9 reaches well past the places the tests use, so range does not decide the result.
    // Nine casts lie 0.1 seconds apart, which is one per tick.
    void AddAreaSpell(int32_t affectId, HVSpellAffectType type, std::vector<std::string> arguments) {
        AddSkill(affectId, type, arguments, [](auto& skill, auto& affect) {
            skill.OwnRangeType = HVAffectRangeType::Circle;
            skill.AffectRadius = 9.0f;
            affect.TargetType = HVTargetCampType::Enemy;
        });
        AddSpell(50, [&](auto& spell) {
            spell.SkillRef = affectId;
            spell.ChannelNum = 9;
            spell.ChannelPeriod = 0.1f;
        });
    }
};

TEST_F(SpecialIds, FatalSickleTakesOneUnitAndIsGone) {
    AddTotem(1);
    AddAreaSpell(220050200, HVSpellAffectType::Dead, {});
    HVBattleField field;
    for (const float x : {-2.0f, 0.0f, 2.0f})
        Deploy(field, HVCamp::Player2, 1, {x, 3.0f});
    PlayCard(field, HVCamp::Player1, 50, {});
    // Ten ticks leave time for all nine casts, and three enemies are in reach, yet just one unit
    // goes. It is Uid 1, the first that was deployed.
    Step(field, 10);
    EXPECT_EQ(field.UnitMap().size(), 2u);
    EXPECT_FALSE(field.UnitMap().contains(1));
}

TEST_F(SpecialIds, TsunamiRollsUnitsAlongTheFieldAndMarksThem) {
    constexpr int32_t Tsunami = 220020100;
    // The unit hardly walks by itself, so what it moves comes from the wave. The NoLimit card
    // below leaves it at the place where it is deployed.
    AddMonster(1, [](auto& unit) { unit.MoveSpeed = 0.001f; });
    AddCard(1, HVUnitType::Monster, [](auto& card) { card.DeployInitPosType = HVDeployInitPosType::NoLimit; });
    AddBuff(static_cast<int32_t>(HVBuffId::TsunamiImmune), HVBuffType::TsunamiImmuneFlag, 1,
            [](auto& buff) { buff.PeriodSecs = 5.0f; });
    AddAreaSpell(Tsunami, HVSpellAffectType::Bash, {"1.5625"});
    HVBattleField field;
    auto& unit = Deploy(field, HVCamp::Player2, 1, {3.0f, 2.0f});
    PlayCard(field, HVCamp::Player1, 50, {0.0f, 5.0f});
    Step(field, 1);
    // The mark is there after the first tick already, and its 5 seconds outlast the whole test.
    EXPECT_TRUE(field.OwnBuffManager().HasBuff(unit, static_cast<int32_t>(HVBuffId::TsunamiImmune)));
    Step(field, 4);
    // A push away from the spell at (0, 5) would send the unit at (3, 2) down and to the side.
    // Instead it goes up the field and keeps its x.
    EXPECT_GT(unit.GetPos().Y, 2.9f) << "ahead, though the spell lies behind the unit";
    EXPECT_NEAR(unit.GetPos().X, 3.0f, 0.05f);
}

TEST_F(SpecialIds, HealerServesTheWoundedAndLetsGoOfTheHealthy) {
    constexpr int32_t Healer = 900030600;
    AddSkill(1, HVSpellAffectType::Heal, {"10"});
    const auto* pattern = AddPattern(2, 1.0f, {0.5f}, {0}, {1});
    AddMonster(Healer, [&](auto& unit) {
        unit.TargetCampType = HVTargetCampType::Friend;
        unit.AttackPatternDatas = {pattern};
        // Whoever the healer can find is then in reach at once, so the test doesn't depend on its
        // walking.
        unit.AttackRange = unit.SearchRange;
    });
    AddTotem(2);
    HVBattleField field;
    auto& healer = Deploy(field, HVCamp::Player1, Healer, {0.0f, 0.0f});
    auto& wounded = Deploy(field, HVCamp::Player1, 2, {1.5f, -7.0f});
    Step(field, 3);
    // A friend in full health is no target, even within range.
    EXPECT_EQ(healer.AttackTarget(), nullptr);
    wounded.Hp = 35;
    Step(field, 30);
    // With 10 for each heal, 35 becomes 45 and then 50, as the second is cut off at full health.
    // The healer then lets go of its target.
    EXPECT_EQ(wounded.Hp, 50);
    EXPECT_EQ(healer.AttackTarget(), nullptr);
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
