/*
 * Follows a deploy order from the wanted position to the units on the field. One test asks
 * HVUnitFactory::FindAvailablePos directly, the others let HVBattleField place, refuse or replace
 * units and then look at positions, uids, hit points and the recorded commands. Unit, card, buff
 * and auto-deploy definitions are registered first, because the field looks them up by id when an
 * order comes in.
 */
#include <cmath>
#include <limits>

#include "battle_fixture.h"
#include "simulation/unit_factory.h"

namespace Tavro::Gameplay::Halvane::DeployTests {
namespace {

using DeployTest = BattleFixture;
constexpr int32_t Monster = 1;
constexpr int32_t Pair = 2;

TEST_F(DeployTest, PositionsMoveToWhereTheCardMayStand) {
    AddMonster(Monster);
    using enum HVDeployInitPosType;
    using Territory = HVDeployTerritoryType;
    // Territory and area limit a position together. Player1's OwnCamp takes y from 0.5 to -6.0
    // when the area is NoLimit, but from -3.0 to -4.0 under ConservationArea, while -7.2 already
    // fits and stays. The camps are mirrored: FrontCourt ends at -0.5 for Player1 and at 0.5 for
    // Player2.
    const struct {
        HVCamp Camp;
        HVDeployInitPosType Area;
        Territory Ground;
        Vector2 Wanted;
        Vector2 Found;
    } cases[] = {
        {HVCamp::Player1, AtStart, Territory::NoLimit, {-9.0f, 3.0f}, {-4.5f, -7.5f}},
        {HVCamp::Player2, AtStart, Territory::NoLimit, {9.0f, 3.0f}, {4.5f, 7.5f}},
        {HVCamp::Player1, FrontCourt, Territory::NoLimit, {1.0f, 3.0f}, {1.0f, -0.5f}},
        {HVCamp::Player2, FrontCourt, Territory::NoLimit, {1.0f, -3.0f}, {1.0f, 0.5f}},
        {HVCamp::Player1, BackCourt, Territory::NoLimit, {1.0f, -3.0f}, {1.0f, 0.5f}},
        {HVCamp::Player1, ConservationArea, Territory::NoLimit, {1.0f, 7.0f}, {1.0f, 3.5f}},
        {HVCamp::Player2, ConservationArea, Territory::NoLimit, {1.0f, -7.0f}, {1.0f, -3.5f}},
        {HVCamp::Player1, NoLimit, Territory::OwnCamp, {0.5f, 0.5f}, {0.5f, -6.0f}},
        {HVCamp::Player1, NoLimit, Territory::EnemyCamp, {0.5f, 0.5f}, {0.5f, 6.0f}},
        {HVCamp::Player1, NoLimit, Territory::OwnCamp, {0.5f, -7.2f}, {0.5f, -7.2f}},
        {HVCamp::Player1, ConservationArea, Territory::OwnCamp, {0.5f, -3.0f}, {0.5f, -4.0f}},
    };
    const HVBattleField field;
    for (const auto& test : cases) {
        const int32_t one = 1;
        const float zero = 0.0f;
        // The search overwrites the coordinates it is given, so it works on a copy and the table
        // keeps the wanted position.
        Vector2 found = test.Wanted;
        // The four lists describe a single unit without offset; each is a pointer with a length of
        // 1, so the locals behind them must outlive the call.
        HVUnitFactory::FindAvailablePos(found.X, found.Y, field, HVUnitType::Monster, test.Area, test.Ground, test.Camp,
                                        {{&Monster, 1}, {&one, 1}, {&zero, 1}, {&zero, 1}}, false);
        EXPECT_NEAR(found.X, test.Found.X, 1e-5f) << Foundation::Format("{0} {1}", test.Camp, test.Area);
        EXPECT_NEAR(found.Y, test.Found.Y, 1e-5f) << Foundation::Format("{0} {1}", test.Camp, test.Area);
    }
}

TEST_F(DeployTest, UnitsOfACardStandMirroredForTheOtherCamp) {
    AddMonster(Monster);
    // The lists run in parallel: entry i of ids, levels and offsets belongs to the same unit, so
    // they must stay equally long.
    AddCard(Pair, HVUnitType::Monster, [](auto& card) {
        card.DeployInitPosType = HVDeployInitPosType::NoLimit;
        card.MonsterIds = {Monster, Monster};
        card.MonsterLvs = {1, 1};
        card.PosXOffsets = {-1.0f, 0.5f};
        card.PosYOffsets = {0.0f, -1.0f};
    });
    HVBattleField field(nullptr, 0, true);
    std::vector<int32_t> uids;
    field.OnUnitDeployEvent.Add([&](int32_t uid, HVUnitBase&, float) { uids.push_back(uid); });
    auto& second = Deploy(field, HVCamp::Player2, Pair, {1.0f, 5.0f});
    EXPECT_EQ(uids, (std::vector<int32_t>{1, 2}));
    // For Player2 the offsets are subtracted: x is 1 - (-1) = 2 and y is 5 - 0 = 5. The second
    // unit gets 1 - 0.5 = 0.5 and 5 - (-1) = 6.
    EXPECT_EQ(field.TryGetEntityUnit(1)->GetPos(), (Vector2{2.0f, 5.0f}));
    EXPECT_EQ(second.GetPos(), (Vector2{0.5f, 6.0f}));

    Deploy(field, HVCamp::Player1, Pair, {-20.0f, 0.0f});
    // No Step has run yet, so both orders are recorded under tick 0, Player2's at index 0 and this
    // one at index 1.
    const auto* recorded = field.CmdQueue.Query(0);
    ASSERT_TRUE(recorded && recorded->size() == 2u);
    EXPECT_EQ(recorded->at(1).PosX, -20.0f) << "a replay moves the position again";
}

TEST_F(DeployTest, CommandsThatMakeNoSenseAreRefused) {
    AddMonster(Monster);
    const float nan = std::numeric_limits<float>::quiet_NaN();
    const float infinity = std::numeric_limits<float>::infinity();
    // Camps are plain numbers here so that values outside the enum can be tried. The unknown card
    // 12345 leaves the ack at Success, so only the return value and the logged error tell that it
    // was refused.
    const struct {
        int32_t Camp;
        int32_t Card;
        float PosX;
        float PosY;
        HVBattleAck Ack;
    } cases[] = {
        {0, Monster, 0.0f, 0.0f, HVBattleAck::InvalidCamp}, {77, Monster, 0.0f, 0.0f, HVBattleAck::InvalidCamp},
        {1, Monster, nan, 0.0f, HVBattleAck::UnknownError}, {1, Monster, 0.0f, -infinity, HVBattleAck::UnknownError},
        {1, 12345, 0.0f, 0.0f, HVBattleAck::Success},
    };
    HVBattleField field(nullptr, 0, true, false, &Log);
    for (const auto& test : cases) {
        HVDeployInfoTargetData order;
        order.OwnCamp = static_cast<HVCamp>(test.Camp);
        order.DeployId = test.Card;
        order.DeployLevel = 1;
        order.PosX = test.PosX;
        order.PosY = test.PosY;
        HVBattleAck ack;
        // The log is shared by all cases, so each one compares with the count taken just before
        // its own order.
        const int errors = Log.Count(Foundation::LogLevel::Error);
        EXPECT_FALSE(field.Deploy(order, ack));
        EXPECT_EQ(ack, test.Ack);
        EXPECT_GT(Log.Count(Foundation::LogLevel::Error), errors);
    }
    // A tick is played before looking, so that an order that was refused but still queued would
    // show up as a unit.
    Step(field);
    EXPECT_TRUE(field.UnitMap().empty());
    EXPECT_FALSE(field.CmdQueue.Query(0));
}

TEST_F(DeployTest, ReplacementInheritsHitPointsBuffsAndSize) {
    constexpr int32_t Replacement = 3;
    AddMonster(Monster, [](auto& unit) { unit.HpMax = 40; });
    AddMonster(Replacement, [](auto& unit) { unit.HpMax = 100; });
    // Only buff 7 is marked CanInherit; buff 8 is the counterpart that must stay behind with the
    // old unit.
    AddBuff(7, HVBuffType::AttackDamage, 3, [](auto& buff) {
        buff.PeriodSecs = 5.0f;
        buff.CanInherit = true;
    });
    AddBuff(8, HVBuffType::MoveSpeed, 3);
    HVAutoDeployData record;
    record.Id = 5;
    record.Level = 1;
    record.DataSource = HVAutoDeployDataSourceType::FromAttrData;
    record.DeployId = Replacement;
    record.DeployLvSource = HVAutoDeployLvSourceType::FromSpellAffect;
    record.HpMaxSource = HVAutoDeployHpMaxSourceType::FromAttrData;
    record.HpMaxRatio = 50;
    record.InheritHpRatio = record.InheritBuff = record.InheritScale = true;
    HVUnitDataMgr::ReloadSingleAutoDeploy(record);
    HVSpellAffectData affect;
    affect.Id = 9;
    affect.Level = 1;
    affect.AffectType = HVSpellAffectType::DeploySpellCard;
    affect.Arg =
        MakeSpellAffectArg(affect.AffectType, std::vector<std::string>{"200090100", "1", "0", "0", "0", "0", "5"});

    HVBattleField field;
    auto& unit = Deploy(field, HVCamp::Player1, Monster, {});
    unit.Hp = 10;
    unit.Scale = 1.5f;
    field.OwnBuffManager().AddEntityBuff(unit, 7, 1, 1.0f, -1);
    field.OwnBuffManager().AddEntityBuff(unit, 8, 1, 1.0f, -1);
    // Called after hit points, scale and buffs are set and before SetVanish, since the
    // replacement's state is taken from this unit.
    const auto data = field.GenAutoDeployCustomData(affect, &unit);
    ASSERT_TRUE(data);
    HVAutoDeployInfoData deploy(HVCamp::Player1, data->TargetId, data->Level, {1.0f, 1.0f});
    deploy.CustomData = data;
    field.SetAutomaticDeploy(deploy);
    field.SetVanish(unit);
    Step(field);

    const auto* replacement = field.TryGetEntityUnit(2);
    ASSERT_TRUE(replacement);
    // HpMaxRatio is a percentage of the replacement's own maximum: 100 * 50 % = 50. The old unit
    // had 10 of 40 left, and a quarter of 50 is 12.5, which is cut to 12.
    EXPECT_EQ(replacement->HpMax(), 50);
    EXPECT_EQ(replacement->Hp, 12) << "a quarter, as the other had left";
    EXPECT_EQ(replacement->Scale, 1.5f);
    EXPECT_TRUE(field.OwnBuffManager().HasBuff(*replacement, 7));
    EXPECT_FALSE(field.OwnBuffManager().HasBuff(*replacement, 8));
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane::DeployTests
