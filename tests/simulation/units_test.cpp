/*
 * Watches single units through their life: deploying, walking, casting, fighting and leaving. Each
 * test writes its own rows for monster, card, skill or buff, starts a field and reads the unit
 * after a number of steps. Rows must be in place before the deploy that uses them, and loops
 * replace them for each case. Times are pinned to the exact tick, so a change in the order of work
 * within a tick or in how seconds are counted down breaks these numbers.
 */
#include <cmath>

#include "battle_fixture.h"

namespace Tavro::Gameplay::Halvane::UnitsTests {
namespace {

using Units = BattleFixture;
constexpr int32_t Unit = 1;

TEST_F(Units, LeaveInTheTickInWhichTheirTimeIsOver) {
    // The ticks can't be had by multiplying by ten: 1 second ends in tick 10, but 0.5 ends in tick
    // 6 and 3 in tick 31. A time of 0 is over in the first tick, and with -1 the unit is still
    // there after 40, so leftIn stays 0.
    const struct {
        float ExistTime;
        int32_t Tick;
    } cases[] = {{0.0f, 1}, {0.5f, 6}, {1.0f, 10}, {3.0f, 31}, {-1.0f, 0}};
    for (const auto& [time, tick] : cases) {
        AddMonster(Unit, [&](auto& unit) { unit.ExistTime = time; });
        HVBattleField field;
        int32_t leftIn = 0;
        field.OnUnitTimeoutEvent.Add([&](int32_t) { leftIn = field.CurTick + 1; });
        Deploy(field, HVCamp::Player1, Unit, {});
        Step(field, 40);
        EXPECT_EQ(leftIn, tick) << time << " s";
    }
}

TEST_F(Units, StandLikeTotemsWhileTheyDeployAsSuch) {
    constexpr int32_t Pusher = 2;
    AddMonster(Unit);
    AddMonster(Pusher, [](auto& unit) { unit.MoveSpeed = 3.0f; });
    for (const bool asTotem : {false, true}) {
        HVBattleField field;
        AddCard(Unit, HVUnitType::Monster, [&](auto& card) {
            card.DeployInitPosType = HVDeployInitPosType::NoLimit;
            card.DeploySecs = 1.0f;
            card.DeployAsTotem = asTotem;
        });
        auto& unit = Deploy(field, HVCamp::Player1, Unit, {});
        // The faster unit comes from behind and runs into the one that deploys. An ordinary unit
        // gets pushed, whereas one that deploys as a totem must not move at all, hence the exact
        // comparison with 0.
        DeployAt(field, HVCamp::Player1, Pusher, {0.0f, -1.1f});
        Step(field, 10);
        EXPECT_TRUE(unit.IsDeploying);
        EXPECT_EQ(unit.GetPos().Y == 0.0f, asTotem);
        Step(field);
        EXPECT_FALSE(unit.IsDeploying);
        const float before = unit.GetPos().Y;
        // Once deployed, the unit has to walk like any other. At one unit per second it gains
        // about 1 in ten ticks.
        Step(field, 10);
        EXPECT_GT(unit.GetPos().Y, before + 0.8f);
    }
}

TEST_F(Units, FrozenOnesDeployUntilTheyThaw) {
    AddMonster(Unit);
    AddBuff(1, HVBuffType::FrozenFlag, 1, [](auto& buff) { buff.PeriodSecs = 0.5f; });
    HVBattleField field;
    auto& unit = Deploy(field, HVCamp::Player1, Unit, {});
    field.OwnBuffManager().AddEntityBuff(unit, 1, 1, 1.0f, -1);
    // Calculates the buff before the first step, so that the unit is frozen from the start of its
    // deploy.
    field.OwnBuffManager().CalcAllEntityBuff();
    Step(field, 5);
    EXPECT_TRUE(unit.IsDeploying);
    // The half second of frost is over by now, and the deploy can finish.
    Step(field, 5);
    EXPECT_FALSE(unit.IsDeploying);
}

TEST_F(Units, MeetOnlyBodiesOfTheirOwnWorldButForTheTotemInBoth) {
    constexpr int32_t Flier = 2;
    constexpr int32_t Rock = 3;
    constexpr int32_t Tower = 500030200;
    // Without a camp to target, the walkers don't stop to fight and only a body can hold them up.
    AddMonster(Unit, [](auto& unit) { unit.TargetCampType = HVTargetCampType::None; });
    AddMonster(Flier, [](auto& unit) {
        unit.TargetCampType = HVTargetCampType::None;
        unit.MilitaryType = HVMilitaryType::Sky;
    });
    AddTotem(Rock);
    AddTotem(Tower);
    const struct {
        int32_t Walker;
        int32_t Obstacle;
        bool Passes;
    } cases[] = {{Unit, Rock, false}, {Flier, Rock, true}, {Unit, Tower, false}, {Flier, Tower, false}};
    for (const auto& [walker, obstacle, passes] : cases) {
        HVBattleField field;
        Deploy(field, HVCamp::Player2, obstacle, {0.0f, 0.0f});
        const auto& unit = DeployAt(field, HVCamp::Player1, walker, {0.0f, -1.5f});
        // Twenty ticks carry a free walker from -1.5 to about 0.4, past the obstacle at 0. The
        // flier passes the common totem but not the one with id 500030200, which stops both kinds.
        Step(field, 20);
        EXPECT_EQ(unit.GetPos().Y > 0.0f, passes) << walker << " against " << obstacle;
    }
}

TEST_F(Units, WalkAsFastAsTheirBuffsLetThem) {
    AddMonster(Unit, [](auto& unit) { unit.MoveSpeed = 2.0f; });
    HVBattleField field;
    auto* unit = Deploy(field, HVCamp::Player1, Unit, {}).AsMonster();
    float rate = -1.0f;
    unit->OnSetMoveSpeedEvent.Add([&](int32_t, float value) { rate = value; });
    const struct {
        int32_t Percent;
        int32_t Flat;
        float Speed;
    } cases[] = {{0, 0, 2.0f}, {-50, 1, 2.0f}, {50, 0, 3.0f}, {-200, 0, 0.2f}, {-90, -1, 0.0f}};
    for (const auto& [percent, flat, speed] : cases) {
        unit->OwnBuffValue[HVBuffType::MoveSpeedPercent] = percent;
        unit->OwnBuffValue[HVBuffType::MoveSpeed] = flat;
        EXPECT_FLOAT_EQ(unit->ComputeMoveSpeed(), speed) << percent << " %, " << flat;
        // The event reports the share of the base speed and not the speed itself, so 3.0 arrives
        // as 1.5.
        EXPECT_FLOAT_EQ(rate, speed / 2.0f) << percent << " %, " << flat;
    }
}

TEST_F(Units, StopToCastWhatTakesTime) {
    AddSkill(1, HVSpellAffectType::DamageShield, {}, [](auto& skill, auto&) {
        skill.OnAffectSecs = 0.2f;
        skill.TotalCastTime = 0.5f;
    });
    const auto* trigger = AddTrigger(1, HVSkillTriggerType::DeployDone);
    AddMonster(Unit, [&](auto& unit) { unit.SkillTriggerDatas = {trigger}; });
    HVBattleField field;
    auto& unit = Deploy(field, HVCamp::Player1, Unit, {});
    int32_t shieldedIn = 0;
    int32_t walksIn = 0;
    // The event comes in the middle of a step and needs the + 1, while walksIn is read after the
    // step, when CurTick has moved on already.
    unit.OnSetDamageShieldStateEvent.Add([&](int32_t, bool) { shieldedIn = field.CurTick + 1; });
    while (field.CurTick < 20 && walksIn == 0) {
        Step(field);
        if (unit.DirSpeed.Y != 0.0f) walksIn = field.CurTick;
    }
    // The shield comes in tick 3, while the cast goes on and keeps the unit in place until it
    // walks in tick 8. The loop ends at that point, or after 20 ticks if it never walks.
    EXPECT_EQ(shieldedIn, 3);
    EXPECT_EQ(walksIn, 8);
}

TEST_F(Units, OpenTheFightWithASkillAndThenGoOnFighting) {
    AddSkill(1, HVSpellAffectType::DamageShield, {}, [](auto& skill, auto&) { skill.TotalCastTime = 0.5f; });
    const auto* trigger = AddTrigger(1, HVSkillTriggerType::EnterBattle);
    AddMonster(Unit, [&](auto& unit) { unit.SkillTriggerDatas = {trigger}; });
    AddTotem(2);
    HVBattleField field;
    auto& unit = DeployAt(field, HVCamp::Player1, Unit, {});
    auto& victim = Deploy(field, HVCamp::Player2, 2, {0.0f, 1.2f});
    std::vector<int32_t> hits;
    victim.OnUnitHpChangeEvent.Add([&] { hits.push_back(field.CurTick + 1); });
    Step(field, 40);
    EXPECT_TRUE(unit.DamageShield());
    // After the opening skill the hits follow each other by ten ticks, one a second. A unit stuck
    // in its cast would leave this list empty.
    EXPECT_EQ(hits, (std::vector<int32_t>{19, 29, 39}));
}

// The values lie at the ends of what a float can hold: 3e38 becomes infinite when doubled, and
// 1e-30 becomes 0 when squared. Each case only has to reach tick 20 without throwing or hanging;
// where the units end up is left open.
TEST_F(Units, ThatATableMadeAbsurdDontStopTheBattle) {
    const struct {
        float Radius;
        float Radius2;
        float Offset;
        float Speed;
    } cases[] = {{1e-5f, 1e-5f, 0.0f, 1.0f}, {1e-30f, 0.0f, 0.0f, 1.0f}, {3e38f, 0.0f, 0.0f, 1.0f},
                 {0.5f, 3e38f, 0.0f, 1.0f},  {0.5f, 0.0f, -3e38f, 1.0f}, {0.5f, 0.5f, 0.0f, 3e38f}};
    for (const auto& test : cases) {
        AddMonster(Unit, [&](auto& unit) {
            unit.Radius = test.Radius;
            unit.Radius2 = test.Radius2;
            unit.MoveSpeed = test.Speed;
        });
        AddCard(Unit, HVUnitType::Monster, [&](auto& card) { card.PosYOffsets = {test.Offset}; });
        HVBattleField field;
        // Three units side by side, so that their bodies are also compared with each other.
        for (const float x : {-1.0f, 0.0f, 1.0f})
            Deploy(field, HVCamp::Player1, Unit, {x, 0.0f});
        Step(field, 20);
        EXPECT_EQ(field.CurTick, 20);
    }
}

TEST_F(Units, NoticeWhenTheyHaveNotComeCloserForASecond) {
    AddMonster(Unit);
    HVBattleField field;
    auto& unit = Deploy(field, HVCamp::Player1, Unit, {});
    std::vector<int> noticedAt;
    for (int run = 1; run <= 25; ++run) {
        // Calls the action and the condition by name, as one tick would, but without a step, so
        // the unit stays where it is. Ten runs are one second without coming closer. The count
        // then starts again, which is why run 20 is next and not run 11.
        unit.ActionMap["CalcTargetDist"]();
        if (unit.ConditionMap["LongTimeNoClose"]()) noticedAt.push_back(run);
    }
    EXPECT_EQ(noticedAt, (std::vector<int>{10, 20}));
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane::UnitsTests
