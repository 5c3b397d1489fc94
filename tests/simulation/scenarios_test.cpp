/*
 * Plays short battles from end to end and compares positions, territory, health and the text dump
 * with exact numbers. Units are deployed on a field and Step advances it by whole ticks, ten of
 * which make a second. Commits of damage, heals and skills made between two steps take effect in a
 * later one. CurTick goes up at the end of a step, so an event raised during a step still sees the
 * previous number. The expected values depend on the order of work inside a tick, and changing
 * that order shows up here first.
 */
#include "battle_fixture.h"

namespace Tavro::Gameplay::Halvane::ScenariosTests {
namespace {

constexpr int32_t Walker = 100010100;

using Scenario = BattleFixture;

TEST_F(Scenario, LoneWalkerCrossesTheFieldAndFixesItsColumns) {
    AddMonster(Walker);
    HVBattleField field;
    std::vector<int32_t> touchedDown;
    field.OnUnitTouchDownEvent.Add([&](int32_t uid) { touchedDown.push_back(uid); });
    // Holds a shared pointer because the unit is used throughout the walk, and a plain reference
    // would depend on the field keeping it. Although deployed at y = 3, the unit starts in the
    // back row at -7.5.
    const auto unit = Deploy(field, HVCamp::Player1, Walker, {0.0f, 3.0f}).shared_from_this();
    EXPECT_EQ(unit->GetPos(), (Vector2{0.0f, -7.5f}));

    // The first tick brings no movement, and each one after it adds 0.1. After 11 ticks the unit
    // has made 10 moves and is at -6.5, and after 151 it has made 150 and is at 7.5, so it touches
    // down in tick 152.
    Step(field);
    EXPECT_FLOAT_EQ(unit->GetPos().Y, -7.5f);
    Step(field);
    EXPECT_NEAR(unit->GetPos().Y, -7.4f, 0.001f);
    Step(field, 9);
    EXPECT_NEAR(unit->GetPos().Y, -6.5f, 0.001f);
    Step(field, 140);
    EXPECT_NEAR(unit->GetPos().X, 0.02f, 0.001f);
    EXPECT_TRUE(touchedDown.empty());
    Step(field);
    EXPECT_EQ(field.CurTick, 152);
    EXPECT_EQ(touchedDown, std::vector<int32_t>{1});
    for (int32_t column = 0; column < 10; ++column) {
        const bool isFixed = column >= 4 && column <= 6;
        EXPECT_EQ(field.GetGridValue({column, 15}), isFixed ? HVGridValue::Player1Fixed : HVGridValue::Player2);
    }
    // Three fixed columns of 16 cells are 48, and the other seven keep the two rows at each end
    // that belong to a camp from the start. That makes 48 + 14 = 62 for Player1 and 14 for
    // Player2.
    EXPECT_EQ(field.GridP1(), 62);
    EXPECT_EQ(field.GridP2(), 14);
}

TEST_F(Scenario, RecordedWalkerGivesTheSameDumpAgain) {
    AddMonster(Walker);
    const std::string recorded =
        "1, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 1, 116, 8, 246, 5, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 64, 64, 0, 0, 0, 0";
    const std::string dump = HVBattleField::RunAndDump(recorded);
    EXPECT_TRUE(
        dump.starts_with("Tick0\tDeploy\tCamp:Player1\tCardId:100010100\tCardLv:1\tPosX:0\tPosY:3\tTar:0\n"
                         "Tick0\tDeployUnits\tUid:1\tPosX:0\tPosY:-7.5\n"))
        << dump;
    // The field has 10 * 16 = 160 cells, so 62 are 38.75% and 14 are 8.75%. Tick 1800 is the end
    // after three minutes.
    EXPECT_TRUE(dump.ends_with("Tick1800\tBattleEnd\tWinner:Player1\tP1:62(38.75%)\tP2:14(8.75%)\n")) << dump;
    // A replay is only of use if the same commands give the same battle, so the whole dump is
    // compared and not just the result.
    EXPECT_EQ(HVBattleField::RunAndDump(recorded), dump);
}

TEST_F(Scenario, DumpTellsOfEveryHitAndHeal) {
    AddMonster(Walker, [](auto& unit) { unit.HpMax = 12; });
    HVBattleField field(nullptr, 0, false, true);
    auto& unit = Deploy(field, HVCamp::Player1, Walker, {0.0f, 3.0f});
    // Drops the lines about the deploy, so that the text below holds nothing but hits and heals.
    field.DumpMsg.clear();
    field.CommitDamage(unit.Uid, 8, HVEffectSourceType::Monster, false, unit.Uid, 1, 7);
    field.CommitDamage(unit.Uid, 1, HVEffectSourceType::Buff, false, -1, -1, -1);
    field.CommitHeal(unit.Uid, 5, HVEffectSourceType::Buff, -1, -1, -1);
    Step(field);
    // Damage is written when it is committed and again when it is applied, a heal only when
    // applied. The heal comes first although it was committed last: 12 stays 12 at the maximum,
    // then 8 and 1 lead to 4 and 3. A hit with no source unit has N/A for its position.
    EXPECT_EQ(field.DumpMsg,
              "Tick0\tCommitDamage\tUid:7\tPosX:0\tPosY:-7.5\tDamage:8\tTarUid:1\n"
              "Tick0\tCommitDamage\tUid:-1\tPosX:N/A\tPosY:N/A\tDamage:1\tTarUid:1\n"
              "Tick0\tHeal\tUid:1\tPosX:0\tPosY:-7.5\tHpOld:12\tHpNew:12\n"
              "Tick0\tDamage\tUid:1\tPosX:0\tPosY:-7.5\tHpOld:12\tHpNew:4\n"
              "Tick0\tDamage\tUid:1\tPosX:0\tPosY:-7.5\tHpOld:4\tHpNew:3\n");
}

TEST_F(Scenario, EachKindOfCountdownRunsOutInItsTick) {
    AddMonster(Walker);
    AddSkill(1, HVSpellAffectType::DamageShield, {}, [](auto& skill, auto&) {
        skill.ShiftType = HVMissileType::FromAttacker;
        skill.ShiftSpeed = 10.0f;
    });
    AddCard(Walker, HVUnitType::Monster, [](auto& card) { card.DeploySecs = 0.3f; });

    HVBattleField field;
    auto& shooter = Deploy(field, HVCamp::Player1, Walker, {-4.0f, 0.0f});
    auto& target = Deploy(field, HVCamp::Player1, Walker, {1.0f, 0.0f});
    int deployedInTick = 0;
    // Adds 1 because CurTick still holds the number of the tick before while the event runs.
    shooter.OnUnitDeployFinishEvent.Add([&](int32_t, HVUnitBase&) { deployedInTick = field.CurTick + 1; });
    HVAutoDeployInfoData later(HVCamp::Player1, Walker, 1, {0.0f, 5.0f});
    later.DelaySecs = 0.3f;
    field.SetAutomaticDeploy(later);
    // The missile has to cover 5 units, from x = -4 to x = 1, at a speed of 10. That takes half a
    // second, and the shield is up in the sixth tick but not yet in the fifth.
    field.CommitSkill({.SkillData = HVUnitDataMgr::GetSkillData(1, 1),
                       .SrcCamp = HVCamp::Player1,
                       .SrcUnit = &shooter,
                       .TarEntityUnit = &target});

    // Both countdowns of 0.3 seconds, the deploy and the delayed third unit, are still open after
    // three ticks and run out in the fourth.
    Step(field, 3);
    EXPECT_EQ(deployedInTick, 0);
    EXPECT_EQ(field.UnitMap().size(), 2u);
    Step(field);
    EXPECT_EQ(deployedInTick, 4);
    EXPECT_EQ(field.UnitMap().size(), 3u);
    Step(field);
    EXPECT_FALSE(target.DamageShield());
    Step(field);
    EXPECT_TRUE(target.DamageShield());
}

TEST_F(Scenario, HealsAndDamageOfATickAreSummedBeforeAnyoneDies) {
    AddMonster(Walker, [](auto& unit) { unit.HpMax = 12; });
    const auto hurt = [](HVBattleField& field, HVEntityUnit& unit, int32_t damage) {
        field.CommitDamage(unit.Uid, damage, HVEffectSourceType::Buff, false, -1, -1, -1);
    };
    const auto heal = [](HVBattleField& field, HVEntityUnit& unit, int32_t amount) {
        field.CommitHeal(unit.Uid, amount, HVEffectSourceType::Buff, -1, -1, -1);
    };
    // Heals come before damage whichever was committed first. 10 + 5 is cut to the maximum of 12,
    // and 12 - 8 leaves 4; the other order would give 7.
    for (const bool healsFirst : {true, false}) {
        HVBattleField field;
        auto& unit = Deploy(field, HVCamp::Player1, Walker, {});
        unit.Hp = 10;
        if (healsFirst) heal(field, unit, 5);
        hurt(field, unit, 8);
        if (!healsFirst) heal(field, unit, 5);
        Step(field);
        EXPECT_EQ(unit.Hp, 4);
    }
    HVBattleField field;
    auto& shielded = Deploy(field, HVCamp::Player1, Walker, {});
    shielded.SetDamageShield(true);
    // The shield is used up by the first hit, even one of 0 damage. The second goes through in
    // full, so 12 - 9 leaves 3.
    hurt(field, shielded, 0);
    hurt(field, shielded, 9);
    Step(field);
    EXPECT_EQ(shielded.Hp, 3);
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane::ScenariosTests
