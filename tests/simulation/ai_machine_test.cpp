#include "simulation/ai_machine.h"

#include "battle_fixture.h"

namespace Tavro::Gameplay::Halvane::AiMachineTests {
namespace {

constexpr int32_t Monster = 1, Totem = 2, Spell = 5, Skill = 9;

class AIMachine : public BattleFixture {
protected:
    AIMachine() {
        AddMonster(Monster);
        AddTotem(Totem, [](auto& totem) { totem.ExistTime = 60.0f; });
    }

    /// A spell of Player1 whose skill has one affect, both changed before they are stored.
    void AddAimedSpell(const std::function<void(HVSkillData&, HVSpellAffectData&)>& change, int32_t id = Spell) {
        AddSkill(Skill, HVSpellAffectType::Damage, {"10"}, [&](auto& skill, auto& affect) {
            affect.TargetType = HVTargetCampType::Enemy;
            change(skill, affect);
        });
        AddSpell(id, [](auto& spell) { spell.SkillRef = Skill; });
    }

    static HVDeployInfoTargetData OrderOf(int32_t cardId) {
        HVDeployInfoTargetData order;
        order.OwnCamp = HVCamp::Player1;
        order.DeployId = cardId;
        order.DeployLevel = 1;
        order.PosX = 7;
        return order;
    }

    static Vector2 PositionOf(const HVDeployInfoTargetData& order) { return {order.PosX, order.PosY}; }
};

const auto SmallCircle = [](HVSkillData& skill, HVSpellAffectData&) {
    skill.OwnRangeType = HVAffectRangeType::Circle;
    skill.AffectRadius = 1.0f;
};

}  // namespace

TEST_F(AIMachine, AimsAreaSpellsWhereTheyReachMost) {
    AddAimedSpell(SmallCircle);
    HVBattleField field;
    Deploy(field, HVCamp::Player2, Totem, {-3, 4});
    Deploy(field, HVCamp::Player2, Totem, {2, 4});
    Deploy(field, HVCamp::Player2, Totem, {3, 4});
    Deploy(field, HVCamp::Player1, Totem, {-3, -4});
    Deploy(field, HVCamp::Player1, Totem, {-3, -3});
    for (uint64_t seed = 0; seed < 20; ++seed) {
        auto order = OrderOf(Spell);
        ASSERT_TRUE(HVAIMachine(field, Log, Foundation::Random(seed)).CalcBestDeployPosition(order));
        EXPECT_LE(Distance(PositionOf(order), {2, 4}), 1.0f) << "it covers both";
        EXPECT_LE(Distance(PositionOf(order), {3, 4}), 1.0f);
    }
}

TEST_F(AIMachine, SearchesTheFieldAndNoFurther) {
    for (const auto shape : {HVAffectRangeType::Circle, HVAffectRangeType::Rectangle}) {
        AddAimedSpell([&](auto& skill, auto&) {
            skill.OwnRangeType = shape;
            skill.AffectRadius = skill.AffectRadius2 = 1e10f;
        });
        HVBattleField field;
        Deploy(field, HVCamp::Player2, Totem, {0, 4});
        auto order = OrderOf(Spell);
        EXPECT_TRUE(field.OwnAIMachine().CalcBestDeployPosition(order));
    }
}

TEST_F(AIMachine, ExpectsVictimsWhereTheyWillBe) {
    AddAimedSpell(SmallCircle);
    HVSpellCardData card;
    card.Id = Spell;
    card.DeploySecs = 1.5f;
    card.SkillRef = Skill;
    HVUnitDataMgr::AddCardData(card);
    HVBattleField field;
    Deploy(field, HVCamp::Player2, Monster, {0, 3}).DirSpeed = {0, -2};
    auto order = OrderOf(Spell);
    ASSERT_TRUE(field.OwnAIMachine().CalcBestDeployPosition(order));
    EXPECT_LE(Distance(PositionOf(order), {0, 4.5f}), 1.0f) << "it started at its end of the field";
}

TEST_F(AIMachine, KeepsASpellThatWouldReachNobody) {
    AddAimedSpell(SmallCircle);
    HVBattleField field;
    Deploy(field, HVCamp::Player1, Totem, {0, 0});
    auto order = OrderOf(Spell);
    EXPECT_FALSE(field.OwnAIMachine().CalcBestDeployPosition(order));

    // A skill for friends and enemies at once is for nobody.
    HVSkillData both = *HVUnitDataMgr::GetSkillData(Skill, 1);
    HVSpellAffectData forFriends = *HVUnitDataMgr::GetSpellAffectData(Skill, 1);
    forFriends.Id = 10;
    forFriends.TargetType = HVTargetCampType::Friend;
    HVUnitDataMgr::ReloadSingleSpellAffect(forFriends);
    both.SpellAffectIds = {Skill, 10};
    both.SpellAffectDelaySecs = {0, 0};
    HVUnitDataMgr::ReloadSingleSkill(both);
    Deploy(field, HVCamp::Player2, Totem, {0, 2});
    EXPECT_FALSE(field.OwnAIMachine().CalcBestDeployPosition(order));
}

TEST_F(AIMachine, GivesASingleTargetSpellATargetThatItCanSee) {
    AddAimedSpell([](auto& skill, auto&) { skill.AffectRadius = 2.0f; });
    HVBattleField field;
    Deploy(field, HVCamp::Player2, Totem, {0, 5}).OwnBuffValue[HVBuffType::ConcealFlag] = 1;
    const auto& seen = Deploy(field, HVCamp::Player2, Totem, {3, 5});
    auto order = OrderOf(Spell);
    ASSERT_TRUE(field.OwnAIMachine().CalcBestDeployPosition(order));
    EXPECT_EQ(order.TargetUid, seen.Uid);
    EXPECT_EQ(PositionOf(order), seen.GetPos());

    // A player's own spell takes the nearest one in its reach.
    order = OrderOf(Spell);
    order.PosX = 0;
    order.PosY = 5;
    field.OwnAIMachine().CalcBestSpellSingleTarget(order);
    EXPECT_EQ(order.TargetUid, 0) << "the near one is concealed, the other too far";
    order.PosX = 2;
    field.OwnAIMachine().CalcBestSpellSingleTarget(order);
    EXPECT_EQ(order.TargetUid, seen.Uid);
    order.TargetUid = 77;
    field.OwnAIMachine().CalcBestSpellSingleTarget(order);
    EXPECT_EQ(order.TargetUid, 77) << "a chosen target stays";
}

TEST_F(AIMachine, OfEquallyNearTargetsTakesTheEarlierOne) {
    AddAimedSpell([](auto& skill, auto&) { skill.AffectRadius = 3.0f; });
    HVBattleField field;
    const auto& earlier = Deploy(field, HVCamp::Player2, Totem, {2, 5});
    const auto& later = Deploy(field, HVCamp::Player2, Totem, {-2, 5});
    auto order = OrderOf(Spell);
    order.PosX = 0;
    order.PosY = 5;
    ASSERT_EQ(earlier.DistBetweenPoint(PositionOf(order)), later.DistBetweenPoint(PositionOf(order)));
    field.OwnAIMachine().CalcBestSpellSingleTarget(order);
    EXPECT_EQ(order.TargetUid, earlier.Uid);
}

TEST_F(AIMachine, StartsTheGreatWaveBeforeItsVictims) {
    const auto wave = static_cast<int32_t>(HVCardId::Tsunami);
    AddAimedSpell(
        [](auto& skill, auto&) {
            skill.OwnRangeType = HVAffectRangeType::Rectangle;
            skill.AffectRadius = 2.0f;
            skill.AffectRadius2 = 1.0f;
        },
        wave);
    HVSpellData rolling;
    rolling.Id = wave;
    rolling.ChannelNum = 4;
    rolling.ChannelPeriod = 0.5f;
    rolling.ChannelSpeed = 1.0f;
    HVUnitDataMgr::AddUnitData(rolling);
    HVBattleField field;
    Deploy(field, HVCamp::Player2, Totem, {0, 4});
    float lowest = 8;
    for (uint64_t seed = 0; seed < 50; ++seed) {
        auto order = OrderOf(wave);
        ASSERT_TRUE(HVAIMachine(field, Log, Foundation::Random(seed)).CalcBestDeployPosition(order));
        EXPECT_GE(order.PosY, -0.5f);
        EXPECT_LE(order.PosY, 4.5f);
        lowest = std::min(lowest, order.PosY);
    }
    EXPECT_LT(lowest, 1.0f);
}

TEST_F(AIMachine, PutsTotemsOnOwnGround) {
    AddTotem(3, [](auto& totem) {
        totem.AttackRange = 3.0f;
        totem.TargetMilitaryType = HVMilitaryType::All;
    });
    HVBattleField field;
    const auto& enemy = Deploy(field, HVCamp::Player2, Monster, {0, 8});
    auto order = OrderOf(3);
    EXPECT_FALSE(field.OwnAIMachine().CalcBestDeployPosition(order)) << "its reach lies on the enemy's ground";

    const auto cover = HVUtility::GenTerritoryCover(2);
    field.SetRangeGrid(enemy.GetPos(), cover, 1, HVCamp::Player1, false);
    ASSERT_TRUE(field.OwnAIMachine().CalcBestDeployPosition(order));
    EXPECT_EQ(field.GetGridCampByPos(PositionOf(order)), HVCamp::Player1);
    EXPECT_LE(Distance(PositionOf(order), enemy.GetPos()), 3.0f);
}

TEST_F(AIMachine, LeavesMonstersWhereTheyAre) {
    HVBattleField field;
    auto order = OrderOf(Monster);
    EXPECT_TRUE(field.OwnAIMachine().CalcBestDeployPosition(order));
    EXPECT_EQ(order.PosX, 7.0f);
    order = OrderOf(999);
    EXPECT_FALSE(field.OwnAIMachine().CalcBestDeployPosition(order));
    EXPECT_EQ(Errors("CalcBestDeployPosition] Cannot cast any CardType"), 1);
}

}  // namespace Tavro::Gameplay::Halvane::AiMachineTests
