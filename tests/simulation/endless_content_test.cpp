/*
 * Loads skills, triggers and buffs that set themselves off again and checks that the battle still
 * comes to an end. Tests that use Play first register skill 1, then call AddCaster to make unit 1
 * cast it, and Play runs the fight and reads the error log. A chain is stopped either with a
 * "without end" error or by the limit of 300 units, which logs "the field is full".
 */
#include "battle_fixture.h"
#include "simulation/packed_records.h"

namespace Tavro::Gameplay::Halvane {
namespace {

/// Tables by which a thing brings about its like without end. Whoever loads them must still see the end of the battle.
class EndlessContent : public BattleFixture {
protected:
    /// Adds a unit that casts skill 1 whenever something of that type happens to it, also when the simulation deployed
    /// it.
    void AddCaster(HVSkillTriggerType type, std::vector<std::string> arguments = {}) {
        // AddTrigger hands back the stored record, so a copy is changed and loaded again. Without
        // CanTriggerByAutoDeploy, units called by a skill would not cast in their turn and the
        // chain would break after one link.
        HVSkillTriggerData trigger = *AddTrigger(1, type, std::move(arguments));
        trigger.CanTriggerByAutoDeploy = true;
        HVUnitDataMgr::ReloadSingleSkillTrigger(trigger);
        AddMonster(1, [](auto& unit) {
            unit.HpMax = 1000;
            unit.Radius = 0.0f;  // hundreds of bodies on one spot take their time
            unit.MoveSpeed = 0.1f;
            unit.SearchRange = unit.AttackRange = 20.0f;
            // Looked up again after the reload, so that the unit uses the record with the flag
            // set.
            unit.SkillTriggerDatas = {HVUnitDataMgr::GetSkillTriggerData(1, 1)};
        });
    }
    /// Plays until nothing more comes of it; a battle that runs away ends the test program.
    void Play(int ticks, std::string_view complaint = "without end") {
        // Three enemies give the caster something to fight, which the Kill tests need: their skill
        // is cast only after a first kill.
        AddMonster(2);
        HVBattleField field(nullptr, 0, false, false, &_errors);
        Deploy(field, HVCamp::Player1, 1, {});
        for (const float x : {-3.0f, 0.0f, 3.0f})
            Deploy(field, HVCamp::Player2, 2, {x, 0.0f});
        Step(field, ticks);
        EXPECT_GE(_errors.Count(Foundation::LogLevel::Error, complaint), 1);
        // A runaway chain must be reported exactly once, not once per link or tick; where a full
        // field is expected, this error must not appear at all.
        EXPECT_EQ(_errors.Count(Foundation::LogLevel::Error, "without end"), complaint == "without end" ? 1 : 0);
        EXPECT_LE(field.UnitMap().size(), 300u);
    }

private:
    Foundation::RecordingLogger _errors{Foundation::LogLevel::Error};
};

// A radius of 30 takes in everyone whom Play deploys, at most 3 from the middle. The second
// parameter is there because AddSkill hands its callback both records.
void Everywhere(HVSkillData& skill, HVSpellAffectData&) {
    skill.OwnRangeType = HVAffectRangeType::Circle;
    skill.AffectRadius = 30.0f;
}

TEST_F(EndlessContent, KillThatKills) {
    AddSkill(1, HVSpellAffectType::Dead, {}, Everywhere);
    AddCaster(HVSkillTriggerType::Kill, {"0", "1"});
    Play(100);
}

// The delay of 0.1 s is one tick, so the links of the chain are spread over ticks instead of
// following at once.
TEST_F(EndlessContent, KillThatKillsALittleLater) {
    AddSkill(1, HVSpellAffectType::Dead, {}, [](auto& skill, auto& affect) {
        Everywhere(skill, affect);
        skill.SpellAffectDelaySecs = {0.1f};
    });
    AddCaster(HVSkillTriggerType::Kill, {"0", "1"});
    Play(100);
}

TEST_F(EndlessContent, BirthThatGivesBirth) {
    AddSkill(1, HVSpellAffectType::DeploySpellCard, {"1", "1", "0", "0", "0", "0"});
    AddCaster(HVSkillTriggerType::Born);
    Play(1, "the field is full");
}

// First wait and period are both 0.2 s, two ticks, so 30 ticks allow at most fifteen rounds.
// Doubling from one unit passes 300 after nine.
TEST_F(EndlessContent, UnitThatKeepsCallingItsLike) {
    AddSkill(1, HVSpellAffectType::DeploySpellCard, {"1", "1", "0", "1", "0", "0"});
    AddCaster(HVSkillTriggerType::Time, {"0.2", "0.2"});
    Play(30, "the field is full");
}

TEST_F(EndlessContent, AFullFieldRefusesOneDeployAndNothingElse) {
    AddSkill(1, HVSpellAffectType::DeploySpellCard, {"2", "1", "0", "0", "0", "0"});
    AddCaster(HVSkillTriggerType::Born);
    AddMonster(2, [](auto& unit) { unit.Radius = 0.0f; });
    HVBattleField field(nullptr, 0, false, false, &Log);
    // 299 helpers and one caster make exactly 300, so the only thing refused is the unit that the
    // caster calls at its birth.
    for (int i = 0; i < 299; ++i)
        PlayCard(field, HVCamp::Player1, 2, {});
    PlayCard(field, HVCamp::Player1, 1, {});
    Step(field);
    ASSERT_EQ(Errors("the field is full"), 1);

    // Ten units die, struck in the name of the caster, uid 300, which leaves 290. The new caster
    // and its helper then make 292.
    for (int32_t uid = 1; uid <= 10; ++uid)
        field.CommitAttack(uid, 1000, HVEffectSourceType::Monster, 1, 1, 300, true, true, true);
    Step(field, 2);
    ASSERT_EQ(field.UnitMap().size(), 290u);
    PlayCard(field, HVCamp::Player1, 1, {});
    Step(field);
    EXPECT_EQ(field.UnitMap().size(), 292u) << "it has called its helper";
}

TEST_F(EndlessContent, RecordingThatDeploysWithoutEnd) {
    AddMonster(1, [](auto& unit) { unit.Radius = 0.0f; });
    HVDeployCmdQueue commands;
    for (int i = 0; i < 5000; ++i)
        commands.Add(0, {1, HVBattleCardInfoData{1, 1}, 0.0f, 0.0f, 0});
    const std::string dump = HVBattleField::RunAndDump(Pack(commands));
    // The tabs on both sides keep a longer number from matching. Uid 301 must be missing, so a
    // refused deploy leaves no unit in the dump.
    EXPECT_NE(dump.find("\tUid:300\t"), std::string::npos);
    EXPECT_EQ(dump.find("\tUid:301\t"), std::string::npos);
}

TEST_F(EndlessContent, BuffThatGivesItself) {
    AddSkill(1, HVSpellAffectType::Buff, {"1"});
    AddBuff(1, HVBuffType::AttackDamage, 1, [](auto& buff) {
        buff.StackLimit = -1;
        buff.CirculateAffectFrequency = 1.0f;
        buff.CirculateAffectArgs = HVBuffCirculateArgsOfTriggerSpellAffect{1};
    });
    AddCaster(HVSkillTriggerType::Born);
    Play(2);
}

TEST_F(EndlessContent, BuffThatLeavesADozenOfItself) {
    AddSkill(1, HVSpellAffectType::Buff, {"1"});
    AddBuff(1, HVBuffType::AttackDamage, 1, [](auto& buff) {
        buff.PeriodSecs = 0.1f;
        buff.StackLimit = -1;
        // Each buff ends after one tick and leaves twelve, so the number would go 1, 12, 144, 1728
        // and reach 248832 after five rounds.
        buff.FinalAffect.assign(12, 1);
    });
    AddCaster(HVSkillTriggerType::Born);
    Play(6);
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
