#include "battle_fixture.h"

namespace Tavro::Gameplay::Halvane::AffectsTests {
namespace {

constexpr int32_t Unit = 1;
constexpr int32_t Totem = 2;
constexpr int32_t Helper = 3;

class SpellAffects : public BattleFixture {
protected:
    SpellAffects() {
        const auto* second = AddPattern(2, 1.0f, {0.5f}, {50});
        AddMonster(Unit, [&](auto& unit) {
            unit.HpMax = 100;
            unit.AttackPatternDatas.push_back(second);
        });
        AddTotem(Totem);
        AddMonster(Helper);
        for (const int32_t id : {Unit, Helper}) {
            AddCard(id, HVUnitType::Monster, [](auto& card) { card.DeployInitPosType = HVDeployInitPosType::NoLimit; });
        }
        AddBuff(1, HVBuffType::AttackDamage, 1, [](auto& buff) { buff.PeriodSecs = 0.0f; });
        AddSkill(8, HVSpellAffectType::Heal, {"1"});
        AddTrigger(8, HVSkillTriggerType::Roar);
    }

    /// Has the source cast a skill with that affect on the target.
    void Affect(HVBattleField& field, HVUnitBase& source, HVEntityUnit& target, HVSpellAffectType type,
                std::vector<std::string> arguments, const std::function<void(SkillCall&)>& change = {}) {
        AddSkill(9, type, arguments);
        SkillCall call{.SkillData = HVUnitDataMgr::GetSkillData(9, 1),
                       .SrcCamp = source.OwnCamp,
                       .SrcUnit = &source,
                       .TarEntityUnit = &target,
                       .TarPos = target.GetPos()};
        if (change) change(call);
        field.CommitSkill(call);
    }
};

TEST_F(SpellAffects, EachDoesItsThingToAUnit) {
    using enum HVSpellAffectType;
    struct World {
        HVBattleField& Field;
        HVEntityUnit& Source;
        HVEntityUnit& Target;
    };
    const struct {
        HVSpellAffectType Type;
        std::vector<std::string> Arguments;
        std::function<bool(World&)> IsDone;  // after the next tick
    } cases[] = {
        {Damage, {"40"}, [](auto& w) { return w.Target.Hp == 50 - 60; }},
        {Heal, {"20"}, [](auto& w) { return w.Target.Hp == 70; }},
        {Buff, {"1"}, [](auto& w) { return w.Target.BuffValue(HVBuffType::AttackDamage) == 1; }},
        {Bash, {"2"}, [](auto& w) { return w.Target.GetPos().Y > 1.5f; }},
        {TakeTerritory, {"2"}, [](auto& w) { return w.Field.GridP2() > 30; }},
        {DamageShield, {}, [](auto& w) { return w.Target.DamageShield(); }},
        {Taunt, {}, [](auto& w) { return w.Target.IsTaunted && w.Target.AttackTarget() == &w.Source; }},
        {AuraBuff, {"1", "2"}, [](auto& w) { return w.Field.OwnBuffManager().HasBuff(w.Target, 1); }},
        {Vanish, {}, [](auto& w) { return !w.Field.UnitMap().contains(w.Target.Uid); }},
        {Dead, {}, [](auto& w) { return !w.Field.UnitMap().contains(w.Target.Uid); }},
        {RemoveBuff, {"2"}, [](auto& w) { return w.Target.BuffValue(HVBuffType::TsunamiImmuneFlag) == 0; }},
        {DeploySpellCard,
         {"3", "1", "0", "1", "2", "0"},
         [](auto& w) {
             const auto* helper = w.Field.TryGetEntityUnit(3);
             return helper && helper->OwnCamp == HVCamp::Player2;
         }},
        {ApproachAttackTarget, {}, [](auto& w) { return w.Target.DistBetweenEntityUnit(w.Source) < 0.1f; }},
        {AttachSkillTrigger, {"8"}, [](auto& w) { return w.Target.TryTriggerSkills(HVSkillTriggerType::Roar); }},
        {ModelScale, {"1.5"}, [](auto& w) { return w.Target.Scale == 1.5f; }},
        {ChangeAttackPattern, {"1"}, [](auto& w) { return w.Target.AttackPattern == 1; }},
        {SuckingBlood, {"0.5"}, [](auto& w) { return w.Target.Hp == 50 + 15; }},
    };
    AddBuff(2, HVBuffType::TsunamiImmuneFlag, 1, [](auto& buff) { buff.PeriodSecs = 0.0f; });
    for (const auto& test : cases) {
        HVBattleField field;
        World world{field, Deploy(field, HVCamp::Player1, Unit, {0.0f, -2.0f}),
                    Deploy(field, HVCamp::Player2, Unit, {0.0f, 1.0f})};
        Step(field);  // a unit's body is made anew as its deploy phase ends
        world.Target.Hp = 50;
        world.Target.DamageCache = 30;
        world.Target.SetAttackTarget(&world.Source);
        field.OwnBuffManager().AddEntityBuff(world.Target, 2, 1, 1.0f, -1);
        Affect(field, world.Source, world.Target, test.Type, test.Arguments,
               [](auto& call) { call.AffectRatio = 1.5f; });
        Step(field, test.Type == Bash || test.Type == ApproachAttackTarget ? 3 : 1);
        EXPECT_TRUE(test.IsDone(world)) << Foundation::EnumName(test.Type);
    }
}

TEST_F(SpellAffects, WhoIsTauntedStaysWithTheFirstTaunter) {
    HVBattleField field;
    auto& first = Deploy(field, HVCamp::Player1, Unit, {-1.0f, -1.0f});
    auto& second = Deploy(field, HVCamp::Player1, Unit, {1.0f, -1.0f});
    auto& target = Deploy(field, HVCamp::Player2, Unit, {0.0f, 1.0f});
    Step(field);
    Affect(field, first, target, HVSpellAffectType::Taunt, {});
    Affect(field, second, target, HVSpellAffectType::Taunt, {});
    Step(field);
    EXPECT_EQ(target.AttackTarget(), &first);
}

TEST_F(SpellAffects, ACalledUnitLosesTheTriggersThatItMayNotUse) {
    AddMonster(4, [](auto& unit) { unit.SkillTriggerDatas = {HVUnitDataMgr::GetSkillTriggerData(8, 1)}; });
    HVBattleField field;
    auto& caller = Deploy(field, HVCamp::Player1, 4, {});
    Affect(field, caller, caller, HVSpellAffectType::DeploySpellCard, {"4", "1", "0", "1", "2", "0"});
    Step(field);
    ASSERT_TRUE(field.TryGetEntityUnit(2));
    EXPECT_TRUE(caller.TryTriggerSkills(HVSkillTriggerType::Roar));
    EXPECT_FALSE(field.TryGetEntityUnit(2)->TryTriggerSkills(HVSkillTriggerType::Roar));
}

TEST_F(SpellAffects, EachDoesItsThingToACamp) {
    AddSkill(1, HVSpellAffectType::TakeTerritory, {"1"});
    const auto cast = [&](HVBattleField& field, HVUnitBase& source, HVSpellAffectType type,
                          std::vector<std::string> arguments, HVTargetCampType target) {
        AddSkill(9, type, arguments, [target](auto& skill, auto& affect) {
            skill.OwnRangeType = HVAffectRangeType::Circle;
            skill.AffectRadius = 2.0f;
            affect.TargetUnitType = HVUnitType::None;
            affect.TargetType = target;
        });
        field.CommitSkill(
            {.SkillData = HVUnitDataMgr::GetSkillData(9, 1), .SrcCamp = source.OwnCamp, .SrcUnit = &source});
    };
    HVBattleField field;
    auto& source = Deploy(field, HVCamp::Player1, Totem, {0.0f, -7.0f});
    std::vector<std::pair<HVCamp, float>> energy;
    field.OnPlayerManaChangeEvent.Add(
        [&](HVCamp camp, float change, HVEntityUnit*) { energy.emplace_back(camp, change); });

    using enum HVTargetCampType;
    cast(field, source, HVSpellAffectType::ManaRecover, {"2"}, Both);
    EXPECT_EQ(energy, (std::vector<std::pair<HVCamp, float>>{{HVCamp::Player1, 2.0f}, {HVCamp::Player2, 2.0f}}));
    cast(field, source, HVSpellAffectType::CampBuff, {"1"}, Enemy);
    cast(field, source, HVSpellAffectType::TakeTerritory, {"1"}, Enemy);
    cast(field, source, HVSpellAffectType::DeploySpellCard, {"3", "1", "0", "9", "9", "0"}, Friend);
    Step(field);
    EXPECT_EQ(field.OwnBuffManager().CampBuffValue(HVCamp::Player2)[HVBuffType::AttackDamage], 1);
    EXPECT_EQ(field.GetGridCampByPos({0.5f, 0.5f}), HVCamp::Player2);
    EXPECT_EQ(field.TryGetEntityUnit(2)->OwnCamp, HVCamp::Player1);

    field.SetRangeGrid({0.5f, 0.5f}, std::vector<Vector2>{{}}, 1.0f, HVCamp::Player2, true);
    EXPECT_EQ(field.GetGridValue({5, 0}), HVGridValue::Player2Fixed);
    cast(field, source, HVSpellAffectType::UnlockTerritory, {"1"}, Friend);
    EXPECT_EQ(field.GetGridValue({5, 0}), HVGridValue::Player2);
}

TEST_F(SpellAffects, AffectsGoWhereTheirFiltersSay) {
    AddBuff(3, HVBuffType::SpellShieldFlag, 1);
    AddBuff(4, HVBuffType::ConcealFlag, 1);
    AddBuff(5, HVBuffType::AttackDamage, 1, [](auto& buff) { buff.AffectImmunity = {9}; });
    HVBattleField field;
    auto& source = Deploy(field, HVCamp::Player1, Unit, {0.0f, -2.0f});
    auto& enemy = Deploy(field, HVCamp::Player2, Unit, {0.0f, 4.0f});
    auto& buffs = field.OwnBuffManager();
    const auto hurts = [&] {
        const int32_t before = enemy.Hp;
        Affect(field, source, enemy, HVSpellAffectType::Damage, {"1"});
        Step(field);
        return enemy.Hp < before;
    };
    EXPECT_TRUE(hurts());
    buffs.AddEntityBuff(enemy, 3, 1, 1.0f, -1);
    Step(field);
    EXPECT_FALSE(hurts()) << "a spell shield keeps everything away";
    Step(field, 10);
    buffs.AddEntityBuff(enemy, 5, 1, 1.0f, 77);
    EXPECT_TRUE(hurts());
    buffs.AddEntityBuff(enemy, 5, 1, 1.0f, source.Uid);
    buffs.RemoveEntityUnitSingleBuff(enemy, 5);
    buffs.AddEntityBuff(enemy, 5, 1, 1.0f, source.Uid);
    EXPECT_FALSE(hurts()) << "a buff spares its holder the affects of whoever gave it";

    buffs.AddEntityBuff(enemy, 4, 1, 1.0f, -1);
    Step(field);
    HVSpellAffectData affect = *HVUnitDataMgr::GetSpellAffectData(9, 1);
    affect.TargetType = HVTargetCampType::Enemy;
    const auto isValid = [&](bool isSelectMode, bool isSingle) {
        return field.IsValidSpellAffectTarget(isSelectMode, affect, isSingle, 0, HVCamp::Player1, enemy, false);
    };
    EXPECT_FALSE(isValid(true, true)) << "nobody picks whom he cannot see";
    EXPECT_TRUE(isValid(true, false));
    EXPECT_TRUE(isValid(false, true));
}

TEST_F(SpellAffects, DelayedAffectHitsThoseWhoWereThereWhenItWasCast) {
    AddSkill(9, HVSpellAffectType::Damage, {"10"}, [](auto& skill, auto&) {
        skill.OwnRangeType = HVAffectRangeType::Circle;
        skill.AffectRadius = 2.0f;
        skill.SpellAffectDelaySecs = {0.5f};
    });
    HVBattleField field;
    auto& source = Deploy(field, HVCamp::Player1, Totem, {0.0f, -7.0f});
    auto& inside = Deploy(field, HVCamp::Player2, Totem, {0.0f, 3.0f});
    field.CommitSkill({.SkillData = HVUnitDataMgr::GetSkillData(9, 1),
                       .SrcCamp = HVCamp::Player1,
                       .SrcUnit = &source,
                       .TarPos = inside.GetPos()});
    auto& late = Deploy(field, HVCamp::Player2, Totem, {1.0f, 3.0f});
    Step(field, 5);
    EXPECT_EQ(inside.Hp, 50);
    Step(field);
    EXPECT_EQ(inside.Hp, 40);
    EXPECT_EQ(late.Hp, 50);
}

TEST_F(SpellAffects, UnitOnTheSpotOfItsTargetStaysWhereItIs) {
    AddMonster(Unit, [](auto& unit) { unit.Radius = 0.0f; });
    AddCard(Unit, HVUnitType::Monster, [](auto& card) { card.DeployInitPosType = HVDeployInitPosType::NoLimit; });
    HVBattleField field;
    auto& source = Deploy(field, HVCamp::Player1, Unit, {1.0f, 1.0f});
    auto& target = Deploy(field, HVCamp::Player2, Unit, {1.0f, 1.0f});
    target.SetAttackTarget(&source);
    Affect(field, source, target, HVSpellAffectType::ApproachAttackTarget, {});
    EXPECT_EQ(target.GetPos(), (Vector2{1.0f, 1.0f}));
}

TEST_F(SpellAffects, BuffStrikesBackAtEachWhoGaveIt) {
    AddSkill(7, HVSpellAffectType::Damage, {"10"},
             [](auto&, auto& affect) { affect.TargetType = HVTargetCampType::Enemy; });
    AddBuff(3, HVBuffType::AttackDamage, 1, [](auto& buff) { buff.StackLimit = 1; });
    HVBattleField field;
    auto& cursed = Deploy(field, HVCamp::Player2, Totem, {0.0f, 3.0f});
    std::vector<HVEntityUnit*> givers;
    for (const float x : {-3.0f, 0.0f, 3.0f}) {
        givers.push_back(&Deploy(field, HVCamp::Player1, Totem, {x, -5.0f}));
        field.OwnBuffManager().AddEntityBuff(cursed, 3, 1, 2.0f, givers.back()->Uid);
    }
    field.SetVanish(*givers[1]);
    Step(field);
    Affect(field, *givers[0], cursed, HVSpellAffectType::BuffBacklash, {"3", "7"});
    Step(field);
    EXPECT_EQ(givers[0]->Hp, 30) << "as strong as the buff was";
    EXPECT_EQ(givers[1]->Hp, 50);
    EXPECT_EQ(givers[2]->Hp, 30);
    EXPECT_EQ(cursed.Hp, 50);
}

TEST_F(SpellAffects, SpellFollowsItsTargetAndIsAsStrongAsItsCamp) {
    AddBuff(3, HVBuffType::SpellDamagePercent, 50, [](auto& buff) { buff.PeriodSecs = 0.0f; });
    AddSkill(9, HVSpellAffectType::Damage, {"10"});
    AddSpell(5, [](auto& spell) { spell.SkillRef = 9; });
    for (const bool isShowData : {true, false}) {
        HVSpellCardData card;
        card.Id = 5;
        card.IsShowData = isShowData;
        HVUnitDataMgr::ReloadSingleSpellCard(card);
        HVBattleField field;
        auto& giver = Deploy(field, HVCamp::Player1, Totem, {0.0f, -5.0f});
        auto& target = Deploy(field, HVCamp::Player2, Totem, {3.0f, 3.0f});
        field.OwnBuffManager().AddCampBuff(HVCamp::Player1, 3, 1, 1.0f, giver);
        Step(field);
        HVDeployInfoData command{1, HVBattleCardInfoData{5, 1}, 0.0f, 0.0f, target.Uid};
        EXPECT_TRUE(field.DeployByQueue(command));
        Step(field);
        EXPECT_EQ(target.Hp, isShowData ? 35 : 40) << "what no player holds does not grow with the camp";
    }
}

TEST_F(SpellAffects, SpellCastsWhatItsRecordSays) {
    AddSkill(9, HVSpellAffectType::Damage, {"10"}, [](auto& skill, auto& affect) {
        skill.OwnRangeType = HVAffectRangeType::Circle;
        skill.AffectRadius = 1.0f;
        affect.TargetType = HVTargetCampType::Enemy;
    });
    const struct {
        int32_t ChannelNum;
        HVSpellChannelDirType Dir;
        int32_t HpNear;
        int32_t HpFar;
    } cases[] = {
        {0, HVSpellChannelDirType::NoMove, 40, 50},
        {3, HVSpellChannelDirType::NoMove, 20, 50},
        {3, HVSpellChannelDirType::MoveToEnemyCamp, 40, 40},
    };
    for (const auto& test : cases) {
        AddSpell(5, [&](auto& spell) {
            spell.SkillRef = 9;
            spell.ChannelNum = test.ChannelNum;
            spell.ChannelPeriod = 0.5f;
            spell.ChannelDir = test.Dir;
            spell.ChannelSpeed = 2.0f;
        });

        HVBattleField field;
        auto& nearby = Deploy(field, HVCamp::Player2, Totem, {0.0f, 0.0f});
        auto& far = Deploy(field, HVCamp::Player2, Totem, {0.0f, 4.0f});
        PlayCard(field, HVCamp::Player1, 5, {0.0f, 0.0f});
        Step(field, 20);
        EXPECT_EQ(nearby.Hp, test.HpNear);
        EXPECT_EQ(far.Hp, test.HpFar);
        EXPECT_EQ(field.UnitMap().size(), 2u) << "the spell is gone";
    }
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane::AffectsTests
