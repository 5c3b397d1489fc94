/*
 * Launches skills that fly as missiles and checks when they land and whom they hit. A test
 * registers skill 9 through AddMissile, deploys its units and lets Launch commit the skill
 * directly, without a unit casting it. Stepping the field then moves the missile, and a drop in
 * hit points shows that it landed.
 */
#include "battle_fixture.h"

namespace Tavro::Gameplay::Halvane::MissileTests {
namespace {

constexpr int32_t Skill = 9;

class Missiles : public BattleFixture {
protected:
    Missiles() {
        AddTotem(1);
        AddMonster(2, [](auto& unit) {
            // The tests take fewer than 50 hit points as the sign of a hit, so this number and
            // theirs must change together.
            unit.HpMax = 50;
            unit.MoveSpeed = 2.0f;
            unit.TargetCampType = HVTargetCampType::None;
        });
        // Lifts the limit on where the walker may stand, so that it starts at the very place the
        // test names.
        AddCard(2, HVUnitType::Monster, [](auto& card) { card.DeployInitPosType = HVDeployInitPosType::NoLimit; });
    }

    void AddMissile(HVMissileType type, float speed, const std::function<void(HVSkillData&)>& change = {}) {
        AddSkill(Skill, HVSpellAffectType::Damage, {"10"}, [&](auto& skill, auto& affect) {
            skill.ShiftType = type;
            skill.ShiftSpeed = speed;
            affect.TargetType = HVTargetCampType::Enemy;
            // Runs last, so a test can override type and speed as well as add an area.
            if (change) change(skill);
        });
    }

    static void Launch(HVBattleField& field, HVUnitBase& source, HVEntityUnit& target) {
        // TarPos is the place at the moment of launching; a skill aimed by position keeps to it
        // while TarEntityUnit walks on.
        field.CommitSkill({.SkillData = HVUnitDataMgr::GetSkillData(Skill, 1),
                           .SrcCamp = source.OwnCamp,
                           .SrcUnit = &source,
                           .TarEntityUnit = &target,
                           .TarPos = target.GetPos()});
    }
};

TEST_F(Missiles, FlyAsFarAsTheirKindSays) {
    using enum HVMissileType;
    // The units stand 5 apart, so at speed 10 a missile from the attacker flies for half a second.
    // FromAltar and None launch nothing here and do no damage.
    const struct {
        HVMissileType Type;
        float Speed;
        int Ticks;  // until it lands; 0 for never
    } cases[] = {
        {FromAttacker, 10.0f, 6}, {FromAttacker, 50.0f, 1}, {FromSky, 25.0f, 10},
        {FromBehind, 26.0f, 6},   {FromAltar, 10.0f, 0},    {None, 10.0f, 0},
    };
    for (const auto& test : cases) {
        AddMissile(test.Type, test.Speed);
        HVBattleField field;
        auto& source = Deploy(field, HVCamp::Player1, 1, {0.0f, -2.0f});
        auto& target = Deploy(field, HVCamp::Player2, 1, {0.0f, 3.0f});
        int launched = 0;
        // Attached before Launch, because the event comes while the skill is committed and the
        // count is checked before any Step.
        field.OnMissileEvent.Add([&](const std::shared_ptr<HVMissile>&) { ++launched; });
        Launch(field, source, target);
        EXPECT_EQ(launched, test.Ticks > 0 ? 1 : 0) << Foundation::EnumName(test.Type);
        int landedIn = 0;
        for (int tick = 1; tick <= 20; ++tick) {
            Step(field);
            // Keeps the first tick with a loss, since the hit points stay low in all later ones.
            if (landedIn == 0 && target.Hp < 50) landedIn = tick;
        }
        EXPECT_EQ(landedIn, test.Ticks) << Foundation::EnumName(test.Type) << " at " << test.Speed;
        EXPECT_TRUE(field.MissileList().empty());
    }
}

TEST_F(Missiles, FollowATargetOrKeepToAPlace) {
    struct Hits {
        bool Target, Bystander;
        bool operator==(const Hits&) const = default;
    };
    // The walker has left the place when the missile comes down, so one that follows it misses the
    // bystander, and one that keeps to the place hits only the bystander. If the followed target
    // is gone, nobody is hit.
    const struct {
        HVAffectPosition Position;
        bool IsTargetGone;
        Hits Expected;
    } cases[] = {
        {HVAffectPosition::ByTarget, false, {true, false}},
        {HVAffectPosition::ByTarget, true, {false, false}},
        {HVAffectPosition::ByPosition, false, {false, true}},
        {HVAffectPosition::ByPosition, true, {false, true}},
    };
    for (const auto& test : cases) {
        AddMissile(HVMissileType::FromSky, 12.5f, [&](auto& skill) {
            // The bystander stands 1.4 from the place aimed at, so a radius of 1 reaches it only
            // by its body's edge.
            skill.OwnRangeType = HVAffectRangeType::Circle;
            skill.AffectRadius = 1.0f;
            skill.AffectPosition = test.Position;
        });
        HVBattleField field;
        auto& source = Deploy(field, HVCamp::Player1, 1, {0.0f, -7.0f});
        auto& bystander = Deploy(field, HVCamp::Player2, 1, {1.4f, 5.0f});
        auto& target = Deploy(field, HVCamp::Player2, 2, {0.0f, 5.0f});  // it walks out of the place
        Launch(field, source, target);
        if (test.IsTargetGone) field.SetVanish(target);
        field.SetVanish(source);  // whoever launched it need not live to see it land
        // At speed 25 the fall from the sky takes ten ticks, so at 12.5 it takes about twenty, and
        // 25 leave some to spare.
        Step(field, 25);
        EXPECT_EQ((Hits{target.Hp < 50, bystander.Hp < 50}), test.Expected)
            << Foundation::EnumName(test.Position) << (test.IsTargetGone ? " of one who is gone" : "");
    }
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane::MissileTests
