/*
 * Checks the plane geometry behind areas of effect and distances, and the rules on which camp a
 * unit may attack. Units are deployed only to have bodies and positions; no tick is played, so
 * nothing moves and values written by hand stay as they are. The expected numbers fix conventions,
 * such as whole widths against radii and the order of corners, on which callers depend.
 */
#include "battle_fixture.h"
#include "simulation/camp_rules.h"
#include "simulation/plane_geometry.h"

namespace Tavro::Gameplay::Halvane::GeometryTests {
namespace {

using Geometry = BattleFixture;
constexpr int32_t Round = 1;
constexpr int32_t Long = 2;

constexpr Vector2 Up{0.0f, 1.0f};

TEST_F(Geometry, AreasReachTheUnitsThatTheyShould) {
    AddMonster(Round, [](auto& unit) { unit.Radius = 1.0f; });
    // With Radius2 set, the body is a rectangle, and Radius is its whole width, not half of it: 2
    // wide and 4 long, so its edges lie 1 and 2 from the centre.
    AddMonster(Long, [](auto& unit) {
        unit.Radius = 2.0f;
        unit.Radius2 = 4.0f;
    });
    HVBattleField field;
    auto& round = Deploy(field, HVCamp::Player1, Round, {});
    auto& longish = Deploy(field, HVCamp::Player2, Long, {});
    const auto circle = [](float radius) { return HVSpellAffectRange{HVAffectRangeType::Circle, radius, 0.0f, {}}; };
    // Width and length are whole sizes as well. A length of 6 reaches 3 ahead, plus the body's
    // radius of 1, so a centre 3.9 away is hit; across, 1 + 1 = 2 falls short of 2.1.
    const auto rectangle = [](float width, float length, Vector2 direction) {
        return HVSpellAffectRange{HVAffectRangeType::Rectangle, width, length, direction};
    };
    const auto fan = [](float radius, float degrees, Vector2 direction) {
        return HVSpellAffectRange{HVAffectRangeType::Fan, radius, degrees, direction};
    };
    // Positions are relative to the unit, so it doesn't matter where the deploy put it. An area
    // that merely touches counts as reaching, so 2.0 is a hit for two radii of 1 and 2.01 is not.
    // In the case like a plus, neither shape has a corner inside the other.
    const struct {
        HVEntityUnit& Unit;
        HVSpellAffectRange Range;
        Vector2 At;  // seen from the unit
        bool IsReached;
        const char* Why;
    } cases[] = {
        {round, circle(1.0f), {2.0f, 0.0f}, true, "touches the edge"},
        {round, circle(1.0f), {2.01f, 0.0f}, false, "stops short of the edge"},
        {round, rectangle(2.0f, 6.0f, Up), {0.0f, 3.9f}, true, "reaches along its length"},
        {round, rectangle(2.0f, 6.0f, Up), {2.1f, 0.0f}, false, "is narrow across it"},
        {round, rectangle(2.0f, 6.0f, {1.0f, 0.0f}), {3.9f, 0.0f}, true, "turns with its direction"},
        {round, rectangle(8.0f, 8.0f, Up), {0.0f, 0.0f}, true, "holds the whole unit"},
        {round, fan(5.0f, 90.0f, Up), {0.0f, -3.0f}, true, "opens towards the unit"},
        {round, fan(5.0f, 90.0f, Up), {0.0f, 3.0f}, false, "opens away from it"},
        {round, fan(5.0f, 0.0f, Up), {0.0f, -3.0f}, false, "is closed"},
        {round, fan(5.0f, 90.0f, {}), {0.0f, -3.0f}, false, "has no direction"},
        {round, fan(5.0f, 90.0f, Up), {0.0f, -0.5f}, false, "starts under the unit"},
        {longish, circle(0.5f), {0.0f, 2.5f}, true, "touches the short edge"},
        {longish, circle(0.5f), {1.6f, 0.0f}, false, "stops short of the long edge"},
        {longish, rectangle(1.0f, 1.0f, Up), {0.0f, 0.0f}, true, "lies inside the unit"},
        {longish, rectangle(10.0f, 1.0f, Up), {0.0f, 0.0f}, false, "crosses it like a plus"},
        {longish, {HVAffectRangeType::SingleTarget, 9.0f, 9.0f, Up}, {0.0f, 0.0f}, false, "is no area"},
    };
    for (const auto& test : cases)
        EXPECT_EQ(test.Range.InRange(test.Unit, test.Unit.GetPos() + test.At), test.IsReached) << test.Why;

    EXPECT_FLOAT_EQ(longish.DistBetweenPoint(longish.GetPos()), 1.0f) << "from inside it is the way to the edge";
    // The bodies overlap by 0.5, and the distance stops at 0 instead of turning negative.
    EXPECT_FLOAT_EQ(round.DistBetweenEntityUnit({0.0f, 0.0f}, {1.5f, 0.0f}, 1.0f, 0.0f), 0.0f);
    // Here the other body is a rectangle of width 2, so 4 - 1 - 1 = 2 remains.
    EXPECT_FLOAT_EQ(round.DistBetweenEntityUnit({0.0f, 0.0f}, {4.0f, 0.0f}, 2.0f, 4.0f), 2.0f);
}

TEST_F(Geometry, CornersRunCounterClockwiseFromTheFrontRight) {
    const auto corners = HVUtility::GetRectVertexes({1.0f, 1.0f}, {HVAffectRangeType::Rectangle, 2.0f, 4.0f, Up});
    // From the centre {1, 1}, half the width is 1 and half the length 2, so the front right corner
    // is {1 + 1, 1 + 2}.
    const Vector2 expected[] = {{2.0f, 3.0f}, {0.0f, 3.0f}, {0.0f, -1.0f}, {2.0f, -1.0f}};
    for (size_t i = 0; i < corners.size(); ++i) {
        EXPECT_FLOAT_EQ(corners[i].X, expected[i].X);
        EXPECT_FLOAT_EQ(corners[i].Y, expected[i].Y);
    }
    Vector2 nearest;
    // The line ends at {0, 2}, so the nearest point is that end and the way is the root of 9 + 16.
    // A line without ends would give 3.
    EXPECT_FLOAT_EQ(HVUtility::DistOfPoint2Line({0.0f, 0.0f}, {0.0f, 2.0f}, {3.0f, 6.0f}, nearest), 5.0f);
    EXPECT_EQ(nearest, (Vector2{0.0f, 2.0f}));
    EXPECT_FLOAT_EQ(HVUtility::DistOfPoint2Line({0.0f, 0.0f}, {2.0f, 2.0f}, {2.0f, 0.0f}, nearest), std::sqrt(2.0f));
}

TEST_F(Geometry, MindControlledUnitServesTheOtherCamp) {
    AddMonster(Round);
    HVBattleField field;
    auto& turned = Deploy(field, HVCamp::Player2, Round, {});
    auto& comrade = Deploy(field, HVCamp::Player2, Round, {});
    auto& opponent = Deploy(field, HVCamp::Player1, Round, {});
    // Written straight into the unit's values without a buff behind it, which is enough as no Step
    // follows.
    turned.OwnBuffValue[HVBuffType::MindControlledFlag] = 1;
    opponent.OwnBuffValue[HVBuffType::MindControlledFlag] = 1;
    // The attacker counts by the camp it serves, the target by the camp it belongs to, so the
    // answer changes when the two are swapped.
    EXPECT_TRUE(HVUtility::CanAttack(turned, comrade));
    EXPECT_FALSE(HVUtility::CanAttack(turned, opponent)) << "whom the target serves doesn't count";
    EXPECT_FALSE(HVUtility::CanAttack(comrade, turned));
    // The order matters: the camp passed in comes first.
    EXPECT_EQ(HVUtility::JudgeSpellTargetCamps(HVTargetCampType::Both, HVCamp::Player2),
              (std::vector{HVCamp::Player2, HVCamp::Player1}));
    EXPECT_TRUE(HVUtility::JudgeSpellTargetCamps(HVTargetCampType::FriendWithoutSelf, HVCamp::Player1).empty());
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane::GeometryTests
