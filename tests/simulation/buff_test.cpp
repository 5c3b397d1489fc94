/*
 * Checks how long buffs last, how they stack, what they do while they run and what they leave
 * behind. Tests describe a buff in the content, hand it to the field's buff manager for a unit, an
 * aura or a camp, and then step the field to compare values, events or targets at given ticks.
 * Many expectations are exact tick counts, so a change in the order of work within a tick can
 * shift them.
 */
#include "battle_fixture.h"

namespace Tavro::Gameplay::Halvane::BuffTests {
namespace {

constexpr int32_t Unit = 1;

class Buffs : public BattleFixture {
protected:
    // The unit hardly moves, looks for no target and has HP to spare, so that position and health
    // change only through what a test does to it. AuraRadius matters only to the aura test.
    Buffs() {
        AddMonster(Unit, [](auto& unit) {
            unit.HpMax = 1000;
            unit.AuraRadius = 2.0f;
            unit.MoveSpeed = 0.001f;
            unit.TargetCampType = HVTargetCampType::None;
        });
        AddCard(Unit, HVUnitType::Monster, [](auto& card) { card.DeployInitPosType = HVDeployInitPosType::NoLimit; });
    }

    // The manager returns null for a unit it holds no buffs for, which counts as none.
    size_t CountOf(HVBattleField& field, const HVEntityUnit& unit) {
        const auto* buffs = field.OwnBuffManager().GetEntityUnitBuffs(unit);
        return buffs ? buffs->size() : 0;
    }
};

TEST_F(Buffs, RunOutInTheirTick) {
    // The ticks are not simply ten for each second: 0.5 seconds take 6 ticks and 3 take 31, while
    // 10 take exactly 100. The buff must still be there one tick before and be gone in the tick
    // given.
    const struct {
        float Seconds;
        int Ticks;
    } cases[] = {{0.5f, 6}, {1.0f, 10}, {2.0f, 20}, {3.0f, 31}, {5.0f, 51}, {10.0f, 100}};
    for (const auto& [seconds, ticks] : cases) {
        AddBuff(1, HVBuffType::AttackDamage, 1, [seconds = seconds](auto& buff) { buff.PeriodSecs = seconds; });
        HVBattleField field;
        auto& unit = Deploy(field, HVCamp::Player1, Unit, {});
        // The last argument is the generator's uid; -1 stands for no unit on the field.
        field.OwnBuffManager().AddEntityBuff(unit, 1, 1, 1.0f, -1);
        Step(field, ticks - 1);
        EXPECT_EQ(CountOf(field, unit), 1u) << seconds;
        Step(field);
        EXPECT_EQ(CountOf(field, unit), 0u) << seconds;
    }
}

TEST_F(Buffs, StackAsTheirLimitSays) {
    // With a limit of 0 there is a single state however many generators add to it, yet each
    // addition raises the event. A limit of 2 holds for each generator: the third buff from 5 is
    // dropped without an event and the one from 6 is taken, which makes 3 states. A limit of -1
    // stacks freely.
    const struct {
        int32_t Limit;
        std::vector<int32_t> Generators;
        size_t States;
        int Events;
    } cases[] = {
        {0, {5, 6, 6}, 1, 3},
        {2, {5, 5, 5, 6}, 3, 3},
        {-1, {5, 5, 5}, 3, 3},
    };
    for (const auto& test : cases) {
        AddBuff(1, HVBuffType::AttackDamage, 10, [&](auto& buff) { buff.StackLimit = test.Limit; });
        HVBattleField field;
        auto& unit = Deploy(field, HVCamp::Player1, Unit, {});
        int events = 0;
        unit.OnSetBuffStateEvent.Add([&](int32_t, int32_t, int32_t, bool) { ++events; });
        for (const int32_t generator : test.Generators)
            field.OwnBuffManager().AddEntityBuff(unit, 1, 1, 1.0f, generator);
        EXPECT_EQ(CountOf(field, unit), test.States);
        EXPECT_EQ(events, test.Events);
        Step(field);
        // Each state adds its 10 to the unit's value, so 3 states give 30.
        EXPECT_EQ(unit.BuffValue(HVBuffType::AttackDamage), static_cast<int32_t>(test.States) * 10);
        EXPECT_TRUE(field.OwnBuffManager().HasBuffByType(unit, HVBuffType::AttackDamage));
        EXPECT_FALSE(field.OwnBuffManager().HasBuffByType(unit, HVBuffType::ConcealFlag));
    }
}

TEST_F(Buffs, PeriodicEffectsKeepTheirPace) {
    // A frequency of 1.0 second comes round every 11 ticks. At 0.5 the first gap is 7 ticks and
    // the later ones are 6. A start of 1.0 moves the first effect from tick 1 to tick 11.
    const struct {
        float Start;
        float Frequency;
        std::vector<int> Ticks;
    } cases[] = {{0.0f, 1.0f, {1, 12, 23, 34}}, {0.0f, 0.5f, {1, 8, 14, 20, 26, 32}}, {1.0f, 1.0f, {11, 22, 33}}};
    for (const auto& test : cases) {
        AddBuff(1, HVBuffType::AttackDamage, 1, [&](auto& buff) {
            // With a period of 0 the buff does not run out during the 34 ticks.
            buff.PeriodSecs = 0.0f;
            buff.CirculateAffectStart = test.Start;
            buff.CirculateAffectFrequency = test.Frequency;
            buff.CirculateAffectArgs = HVBuffCirculateArgsOfHp{-5};
        });
        HVBattleField field;
        auto& unit = Deploy(field, HVCamp::Player1, Unit, {});
        field.OwnBuffManager().AddEntityBuff(unit, 1, 1, 1.0f, -1);
        std::vector<int> ticks;
        for (int tick = 1; tick <= 34; ++tick) {
            const int32_t before = unit.Hp;
            field.Step();
            // Health is compared within a single tick, so an effect that came twice in one tick
            // would not be noted.
            if (unit.Hp == before - 5) ticks.push_back(tick);
        }
        EXPECT_EQ(ticks, test.Ticks) << test.Start << "/" << test.Frequency;
    }
}

TEST_F(Buffs, AuraReachesWhomItsFilterAdmitsUntilItsUnitIsGone) {
    using enum HVTargetCampType;
    // Uids start at 1 in each new field: 1 is the generator, 2 and 3 are of its camp and 4 is of
    // the other. Unit 2 at 2.3 is still reached with an AuraRadius of 2.0, while unit 3 at 3.0 is
    // not. Friend includes the generator; FriendWithoutSelf leaves it out but also covers unit 4.
    const struct {
        HVTargetCampType Filter;
        std::vector<int32_t> Reached;
    } cases[] = {{Enemy, {4}}, {Friend, {1, 2}}, {Both, {1, 2, 4}}, {FriendWithoutSelf, {2, 4}}, {AttackTarget, {}}};
    AddBuff(1, HVBuffType::AttackDamage, 1);
    for (const auto& test : cases) {
        HVBattleField field;
        auto& generator = Deploy(field, HVCamp::Player1, Unit, {});
        Deploy(field, HVCamp::Player1, Unit, {2.3f, 0.0f});
        Deploy(field, HVCamp::Player1, Unit, {0.0f, 3.0f});
        Deploy(field, HVCamp::Player2, Unit, {-2.0f, 0.0f});
        field.OwnBuffManager().AddAuraBuff(generator, test.Filter, 1, 1, 1.0f);
        Step(field, 30);
        const auto reached = [&] {
            std::vector<int32_t> uids;
            for (const auto& [uid, unit] : field.UnitMap()) {
                if (field.OwnBuffManager().HasBuff(*unit->AsEntityUnit(), 1)) uids.push_back(uid);
            }
            return uids;
        };
        EXPECT_EQ(reached(), test.Reached) << Foundation::EnumName(test.Filter);
        field.SetVanish(generator);
        // The copies handed out by the aura last a little longer than the generator, hence the
        // twelve ticks.
        Step(field, 12);
        EXPECT_TRUE(reached().empty()) << "copies run out once the aura is gone";
    }
}

TEST_F(Buffs, FrozenDazedAndImprisonedUnitsStandStillUntilAllIsOver) {
    AddMonster(2, [](auto& unit) { unit.MoveSpeed = 2.0f; });
    AddBuff(1, HVBuffType::FrozenFlag, 1);
    // The imprisonment lasts longer than the freeze, so the unit has to stay put after the first
    // buff is over.
    AddBuff(2, HVBuffType::ImprisonFlag, 1, [](auto& buff) { buff.PeriodSecs = 2.0f; });
    HVBattleField field;
    auto& unit = Deploy(field, HVCamp::Player1, 2, {});
    std::vector<std::pair<bool, HVInactiveType>> events;
    unit.OnSetInactiveStateEvent.Add([&](bool isActive, HVInactiveType type) { events.emplace_back(isActive, type); });
    Step(field, 5);
    field.OwnBuffManager().AddEntityBuff(unit, 1, 1, 1.0f, -1);
    field.OwnBuffManager().AddEntityBuff(unit, 2, 1, 1.0f, -1);
    Step(field, 2);
    const Vector2 stopped = unit.GetPos();
    Step(field, 18);
    EXPECT_EQ(unit.GetPos(), stopped);
    Step(field, 10);
    EXPECT_GT(unit.GetPos().Y, stopped.Y + 1.0f);
    // Both buffs announce themselves, but only the end of the last one is reported. The bool is
    // true when the unit is stopped and false when it may move again.
    EXPECT_EQ(events, (std::vector<std::pair<bool, HVInactiveType>>{{true, HVInactiveType::Frozen},
                                                                    {true, HVInactiveType::Imprison},
                                                                    {false, HVInactiveType::Imprison}}));
}

TEST_F(Buffs, LastEffectsRunOnTheHolderAndTriggersGoWithTheBuff) {
    AddSkill(1, HVSpellAffectType::DamageShield, {});
    AddSkill(2, HVSpellAffectType::Heal, {"7"});
    AddTrigger(2, HVSkillTriggerType::Roar);
    // FinalAffect is applied when the buff ends, and AttachSkillTrigger lends its trigger only
    // while the buff lasts. Both change in tick 10: after 9 ticks there is no shield and the
    // trigger still works, one tick later it is the other way round.
    AddBuff(1, HVBuffType::AttackDamage, 1, [](auto& buff) {
        buff.FinalAffect = {1};
        buff.AttachSkillTrigger = {2};
    });
    HVBattleField field;
    auto& unit = Deploy(field, HVCamp::Player1, Unit, {});
    field.OwnBuffManager().AddEntityBuff(unit, 1, 1, 1.0f, -1);
    Step(field, 9);
    EXPECT_FALSE(unit.DamageShield());
    EXPECT_TRUE(unit.TryTriggerSkills(HVSkillTriggerType::Roar));
    Step(field);
    EXPECT_TRUE(unit.DamageShield());
    EXPECT_FALSE(unit.TryTriggerSkills(HVSkillTriggerType::Roar));
}

TEST_F(Buffs, CampBuffStrengthensSpellsWhileItsGiverLives) {
    // The period of 0 leaves the giver's death as the only thing that ends the buff here.
    AddBuff(1, HVBuffType::SpellDamagePercent, 50, [](auto& buff) { buff.PeriodSecs = 0.0f; });
    HVBattleField field;
    auto& giver = Deploy(field, HVCamp::Player2, Unit, {});
    field.OwnBuffManager().AddCampBuff(HVCamp::Player2, 1, 1, 1.0f, giver);
    const auto value = [&](HVCamp camp) {
        return field.OwnBuffManager().CampBuffValue(camp)[HVBuffType::SpellDamagePercent];
    };
    Step(field);
    EXPECT_EQ(value(HVCamp::Player2), 50);
    EXPECT_EQ(value(HVCamp::Player1), 0);
    field.SetDead(giver);
    Step(field, 3);
    EXPECT_EQ(value(HVCamp::Player2), 0);
}

TEST_F(Buffs, MindControlMakesFriendsLetGoOfEachOther) {
    // All three units are within a range of 9.0 of each other, and 1000 HP keeps them alive to the
    // end, so a change of target comes from the buff and not from a death.
    AddMonster(2, [](auto& unit) {
        unit.HpMax = 1000;
        unit.SearchRange = unit.ChaseRange = 9.0f;
    });
    AddCard(2, HVUnitType::Monster, [](auto& card) { card.DeployInitPosType = HVDeployInitPosType::NoLimit; });
    AddBuff(1, HVBuffType::MindControlledFlag, 1, [](auto& buff) { buff.PeriodSecs = 3.0f; });
    HVBattleField field;
    auto& ours = Deploy(field, HVCamp::Player1, 2, {-1.0f, 0.0f});
    auto& comrade = Deploy(field, HVCamp::Player1, 2, {1.0f, 0.0f});
    auto& theirs = Deploy(field, HVCamp::Player2, 2, {0.0f, 4.0f});
    Step(field, 2);
    EXPECT_EQ(ours.AttackTarget(), &theirs);
    field.OwnBuffManager().AddEntityBuff(ours, 1, 1, 1.0f, -1);
    Step(field, 2);
    EXPECT_EQ(ours.AttackTarget(), &comrade);
    // A buff of 3 seconds runs out in its 31st tick, so these 40 leave time to find the old target
    // again.
    Step(field, 40);
    EXPECT_EQ(ours.AttackTarget(), &theirs);
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane::BuffTests
