/*
 * Plays small fights and checks in which tick each thing happens, at ten ticks to the second. The
 * fixture registers a passive victim; a test registers its own fighter, lets Meet put the two side
 * by side and then steps the field. Attacks and damage are only committed at first and show in the
 * hit points after a Step. Buffs, triggers and skills are registered before the units that use
 * them are deployed.
 */
#include "battle_fixture.h"

namespace Tavro::Gameplay::Halvane::FightingTests {
namespace {

constexpr int32_t Fighter = 1;
constexpr int32_t Victim = 2;

class Fighting : public BattleFixture {
protected:
    Fighting() {
        // The victim never picks a target and hardly moves, so it neither strikes back nor leaves
        // the fighter's reach, and 1000 hit points outlast every test.
        AddMonster(Victim, [](auto& unit) {
            unit.HpMax = 1000;
            unit.MoveSpeed = 0.001f;
            unit.TargetCampType = HVTargetCampType::None;
        });
    }

    /// A fighter that stands beside its victim.
    void Meet(HVBattleField& field) {
        Fighter1 = &DeployAt(field, HVCamp::Player1, Fighter, {0.0f, 0.0f});
        Victim1 = &DeployAt(field, HVCamp::Player2, Victim, {0.0f, 1.2f});
    }

    /// The ticks in which the victim lost hit points, counted from the first hit of the first cycle.
    std::vector<int> HitTicks(HVBattleField& field, int ticks) {
        std::vector<int> hits;
        for (int tick = 1; tick <= ticks; ++tick) {
            // Hit points are compared across one Step, so several hits in the same tick count as
            // one entry. Tick 1 is the first Step of this call.
            const int32_t before = Victim1->Hp;
            field.Step();
            if (Victim1->Hp < before) hits.push_back(tick);
        }
        return hits;
    }

    // Set by Meet and valid only for the field passed to it, so a test that makes a new field must
    // call Meet again.
    HVEntityUnit* Fighter1 = nullptr;
    HVEntityUnit* Victim1 = nullptr;
};

TEST_F(Fighting, HitsLandAtTheTimesOfTheirPattern) {
    // The cycle lasts 1 s, ten ticks. A hit at 0.5 s lands in tick 1 + 5 = 6 and then every ten
    // ticks, while one at 0 s lands in tick 2. With 25 % more speed the cycle shrinks to 1 / 1.25
    // = 0.8 s and the hit to 0.4 s: tick 5, then every eight ticks.
    const struct {
        std::vector<float> Times;
        int32_t SpeedPercent;
        std::vector<int> Ticks;
    } cases[] = {
        // The attack starts in tick 1, the cycle's first wait comes in tick 2.
        {{0.5f}, 0, {6, 16, 26}},
        {{0.0f, 0.3f, 0.6f}, 0, {2, 4, 7, 12, 14, 17, 22, 24, 27}},
        {{0.5f}, 25, {5, 13, 21, 29}},
    };
    for (const auto& test : cases) {
        // Each time needs its own damage, so the second list is made as long as the first.
        const auto* pattern = AddPattern(2, 1.0f, test.Times, std::vector<int32_t>(test.Times.size(), 5));
        AddMonster(Fighter, [&](auto& unit) { unit.AttackPatternDatas = {pattern}; });
        HVBattleField field;
        Meet(field);
        if (test.SpeedPercent != 0) {
            // A period of 0 does not end the buff: the faster rhythm is expected up to tick 29.
            AddBuff(1, HVBuffType::AttackSpeedPercent, test.SpeedPercent, [](auto& buff) { buff.PeriodSecs = 0.0f; });
            field.OwnBuffManager().AddEntityBuff(*Fighter1, 1, 1, 1.0f, -1);
            // Buff values are worked out before the first Step, because the expected ticks count
            // the higher speed from the first cycle on.
            field.OwnBuffManager().CalcAllEntityBuff();
        }
        EXPECT_EQ(HitTicks(field, 30), test.Ticks) << test.Times.size() << " hits, " << test.SpeedPercent << " %";
    }
}

TEST_F(Fighting, TriggersCountWhatHappensAndCoolDown) {
    // OnHit with 0.5 s and a count of 2 fires at 2, then rests for five ticks. What happens
    // meanwhile is not counted, so 7 is the first again and 8 the second. A count of 0 fires every
    // time, like a count of 1.
    const struct {
        HVSkillTriggerType Type;
        std::vector<std::string> Arguments;
        std::vector<int> FiresAt;  // which evaluations, one a tick
    } cases[] = {
        {HVSkillTriggerType::Hit, {"3"}, {3, 6, 9, 12}},
        {HVSkillTriggerType::Hit, {"0"}, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}},
        {HVSkillTriggerType::OnHit, {"0.5", "2"}, {2, 8}},
        {HVSkillTriggerType::Kill, {"0", "4"}, {4, 8, 12}},
        {HVSkillTriggerType::HpBelowRatio, {"50"}, {1}},
        {HVSkillTriggerType::Roar, {}, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}},
    };
    AddSkill(1, HVSpellAffectType::DamageShield, {});
    for (const auto& test : cases) {
        const auto* trigger = AddTrigger(1, test.Type, test.Arguments);
        AddMonster(Fighter, [&](auto& unit) {
            unit.SkillTriggerDatas = {trigger};
            // 50 of 101 hit points are just below half, which HpBelowRatio needs. It fires once on
            // falling below, not again in each tick spent there.
            unit.HpMax = 101;
        });
        HVBattleField field;
        auto& unit = DeployAt(field, HVCamp::Player1, Fighter, {});
        unit.Hp = 50;
        std::vector<int> firesAt;
        for (int evaluation = 1; evaluation <= 12; ++evaluation) {
            // This trigger is evaluated by the Step itself, so the shield that its skill gives is
            // the sign that it fired. The shield is taken off each round, or the first cast would
            // seem to repeat for ever.
            if (test.Type == HVSkillTriggerType::HpBelowRatio) {
                unit.SetDamageShield(false);
                field.Step();
                if (unit.DamageShield()) firesAt.push_back(evaluation);
                continue;
            }
            if (unit.TryTriggerSkills(test.Type)) firesAt.push_back(evaluation);
            field.Step();
        }
        EXPECT_EQ(firesAt, test.FiresAt) << Foundation::EnumName(test.Type);
    }
}

TEST_F(Fighting, TimedSkillIsCastAgainAndAgainButNotWhileFrozen) {
    // With cast time and effect time at 0, each heal has landed by the time the hit points are
    // read.
    AddSkill(1, HVSpellAffectType::Heal, {"1"},
             [](auto& skill, auto&) { skill.TotalCastTime = skill.OnAffectSecs = 0.0f; });
    const auto* trigger = AddTrigger(1, HVSkillTriggerType::Time, {"0.5", "2"});
    AddMonster(Fighter, [&](auto& unit) {
        unit.SkillTriggerDatas = {trigger};
        unit.HpMax = 100;
    });
    HVBattleField field;
    auto& unit = DeployAt(field, HVCamp::Player1, Fighter, {});
    unit.Hp = 1;
    std::vector<int32_t> casts;
    // CurTick still holds the number of ticks completed while the event runs, so one is added to
    // count from 1.
    unit.OnSetSkillInvokeEvent.Add([&](int32_t, int32_t, int32_t) { casts.push_back(field.CurTick + 1); });
    Step(field, 50);
    // The first cast waits 0.5 s, tick 1 + 5 = 6, and the next ones 2 s each. Three heals of 1
    // raise the hit points from 1 to 4.
    EXPECT_EQ(casts, (std::vector<int32_t>{6, 26, 46}));
    EXPECT_EQ(unit.Hp, 4);

    AddBuff(1, HVBuffType::FrozenFlag, 1);
    field.OwnBuffManager().AddEntityBuff(unit, 1, 1, 1.0f, -1);
    Step(field, 25);
    EXPECT_EQ(casts.back(), 46);
    // Without the freeze the cast would come in tick 46 + 20 = 66. Ten frozen ticks move it to 76,
    // the very next after the 50 + 25 played so far.
    Step(field);
    EXPECT_EQ(casts.back(), 76) << "the second during which it was frozen does not count";
}

TEST_F(Fighting, MeleeDamageIsReflectedAndShared) {
    AddMonster(Fighter);
    AddBuff(1, HVBuffType::MeleeDamageReflectionPercent, 30);
    AddBuff(2, HVBuffType::DamageApportionFlag, 1, [](auto& buff) { buff.StackLimit = 1; });
    HVBattleField field;
    Meet(field);
    auto& helper1 = DeployAt(field, HVCamp::Player2, Victim, {3.0f, 5.0f});
    auto& helper2 = DeployAt(field, HVCamp::Player2, Victim, {-3.0f, 5.0f});
    auto& buffs = field.OwnBuffManager();
    buffs.AddEntityBuff(*Victim1, 1, 1, 1.0f, -1);
    const auto attack = [&](int32_t damage, bool isMelee) {
        // Every call plays one tick, three in all. More of them could let the fighter's own blows
        // into the sums below.
        field.CommitAttack(Victim1->Uid, damage, HVEffectSourceType::Monster, Fighter, 1, Fighter1->Uid, isMelee, true,
                           true);
        Step(field);
    };
    attack(15, true);
    // 30 % of 15 is 4.5, cut to 4. Reflection takes nothing off the victim's own loss, and the
    // second attack, which is not melee, sends nothing back.
    EXPECT_EQ(Fighter1->Hp, 20 - 4);
    attack(15, false);
    EXPECT_EQ(Fighter1->Hp, 20 - 4);
    EXPECT_EQ(Victim1->Hp, 1000 - 30);

    // The last argument names the helper who shares. Two helpers both count despite a StackLimit
    // of 1. Of 10 damage each takes 10 / 3 = 3, and the victim keeps the remaining 4.
    buffs.AddEntityBuff(*Victim1, 2, 1, 1.0f, helper1.Uid);
    buffs.AddEntityBuff(*Victim1, 2, 1, 1.0f, helper2.Uid);
    attack(10, false);
    EXPECT_EQ(Victim1->Hp, 1000 - 30 - 4);
    EXPECT_EQ(helper1.Hp, 1000 - 3);
    EXPECT_EQ(helper2.Hp, 1000 - 3);
}

TEST_F(Fighting, OnlyTheFirstKillerWhomItTriggersAnythingGetsTheKill) {
    AddSkill(1, HVSpellAffectType::DamageShield, {});
    const auto* trigger = AddTrigger(1, HVSkillTriggerType::Kill, {"0", "1"});
    AddMonster(Fighter, [&](auto& unit) { unit.SkillTriggerDatas = {trigger}; });
    AddMonster(3);
    HVBattleField field;
    auto& plain = DeployAt(field, HVCamp::Player1, 3, {-4.0f, 0.0f});
    auto& first = DeployAt(field, HVCamp::Player1, Fighter, {0.0f, -3.0f});
    auto& second = DeployAt(field, HVCamp::Player1, Fighter, {3.0f, -3.0f});
    auto& victim = DeployAt(field, HVCamp::Player2, 3, {0.0f, 7.0f});
    // Each blow of 30 would kill the victim alone, so the order of the commits decides. The first
    // comes from a unit without a Kill trigger, which is passed over.
    for (const auto* killer : {&plain, &first, &second})
        field.CommitDamage(victim.Uid, 30, HVEffectSourceType::Monster, false, 0, 0, killer->Uid);
    Step(field);
    EXPECT_FALSE(field.UnitMap().contains(victim.Uid));
    EXPECT_TRUE(first.DamageShield());
    EXPECT_FALSE(second.DamageShield());
}

TEST_F(Fighting, UnitsOfEqualStrengthKillEachOther) {
    AddMonster(Fighter, [](auto& unit) { unit.HpMax = 10; });
    HVBattleField field;
    std::vector<int32_t> dead;
    field.OnUnitDeadEvent.Add([&](int32_t uid) { dead.push_back(uid); });
    DeployAt(field, HVCamp::Player1, Fighter, {0.0f, -2.0f});
    DeployAt(field, HVCamp::Player2, Fighter, {0.0f, 2.0f});
    Step(field, 100);
    // Both must fall although unit 2 is hit first: a unit that is due to die still gets its own
    // blow in.
    EXPECT_EQ(dead, (std::vector<int32_t>{2, 1})) << "in the order in which they were first hit";
    EXPECT_TRUE(field.UnitMap().empty());
}

TEST_F(Fighting, MonsterTurnsToAnotherEnemyWhenItsTargetIsGone) {
    // A range of 6 takes in the second enemy, 5 away, which is out of reach until the fighter
    // walks.
    AddMonster(Fighter, [](auto& unit) { unit.SearchRange = unit.ChaseRange = 6.0f; });
    HVBattleField field;
    Meet(field);
    auto& other = DeployAt(field, HVCamp::Player2, Victim, {0.0f, 5.0f});
    Step(field, 3);
    EXPECT_EQ(Fighter1->AttackTarget(), Victim1);
    EXPECT_TRUE(Fighter1->IsAttacking());
    field.SetVanish(*Victim1);
    Step(field, 12);
    EXPECT_EQ(Fighter1->AttackTarget(), &other);
    const float before = Fighter1->GetPos().Y;
    Step(field, 10);
    EXPECT_GT(Fighter1->GetPos().Y, before + 0.5f) << "it walks after it";
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane::FightingTests
