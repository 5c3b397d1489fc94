/*
 * Runs battles tick by tick and checks how units leave the field and how a battle ends. Each test
 * fills the content, deploys units through the field, marks them with calls such as SetDead and
 * lets Step carry the marks out. Handlers on the field's events note what was reported and in
 * which order. Content has to be added before a unit or card that uses it is deployed.
 */
#include "battle_fixture.h"

namespace Tavro::Gameplay::Halvane::BattleCourseTests {
namespace {

constexpr int32_t Unit = 1;

class BattleCourse : public BattleFixture {
protected:
    // NoLimit lets the tests put units at whatever coordinates they need. PlayCard expects its
    // order to be accepted, so a refused place would fail the test.
    BattleCourse() {
        AddMonster(Unit);
        AddCard(Unit, HVUnitType::Monster, [](auto& card) { card.DeployInitPosType = HVDeployInitPosType::NoLimit; });
    }
};

TEST_F(BattleCourse, UnitsLeaveForTheWeightiestReasonInTheOrderOfTheirMarks) {
    HVBattleField field;
    std::string left;
    field.OnUnitVanishEvent.Add([&](int32_t uid) { left += "vanish" + std::to_string(uid) + " "; });
    field.OnUnitDeadEvent.Add([&](int32_t uid) { left += "dead" + std::to_string(uid) + " "; });
    field.OnUnitTouchDownEvent.Add([&](int32_t uid) { left += "down" + std::to_string(uid) + " "; });
    field.OnUnitTimeoutEvent.Add([&](int32_t uid) { left += "time" + std::to_string(uid) + " "; });
    // The null at index 0 makes the index equal to the uid, as uids count from 1 in a new field.
    std::vector<HVEntityUnit*> units = {nullptr};
    for (int i = 0; i < 7; ++i)
        units.push_back(&Deploy(field, HVCamp::Player1, Unit, {static_cast<float>(i) - 3.0f, 0.0f}));
    // Units 2 and 5 get two marks but leave once, for the heavier one: 2 touches down rather than
    // timing out, 5 vanishes rather than dying. Within one kind the order of marking counts, so 6
    // is reported before 3.
    field.SetTimeout(*units[1]);
    field.SetTimeout(*units[2]);
    field.SetTouchDown(*units[2]);
    field.SetDead(*units[6]);
    field.SetDead(*units[3]);
    field.SetDead(*units[5]);
    field.SetVanish(*units[5]);
    Step(field);
    EXPECT_EQ(left, "vanish5 dead6 dead3 down2 time1 ");

    // The places that were freed last are taken first.
    for (int i = 0; i < 3; ++i)
        Deploy(field, HVCamp::Player1, Unit, {static_cast<float>(i), -5.0f});
    std::vector<int32_t> order;
    for (const auto& [uid, unit] : field.UnitMap())
        order.push_back(uid);
    // Units 5, 6, 3, 2 and 1 left in that order, so 8, 9 and 10 move into the places of 1, 2 and
    // 3. The map is walked by place and not by uid, which puts them ahead of 4 and 7.
    EXPECT_EQ(order, (std::vector<int32_t>{8, 9, 10, 4, 7}));
}

TEST_F(BattleCourse, DeathCanTakeOthersAlongInTheSameTick) {
    AddSkill(1, HVSpellAffectType::Dead, {}, [](auto& skill, auto& affect) {
        skill.OwnRangeType = HVAffectRangeType::Circle;
        skill.AffectRadius = 2.0f;
        affect.TargetType = HVTargetCampType::FriendWithoutSelf;
    });
    const auto* trigger = AddTrigger(1, HVSkillTriggerType::Death);
    AddMonster(2, [&](auto& unit) { unit.SkillTriggerDatas = {trigger}; });
    AddCard(2, HVUnitType::Monster, [](auto& card) { card.DeployInitPosType = HVDeployInitPosType::NoLimit; });
    HVBattleField field;
    std::vector<int32_t> dead;
    field.OnUnitDeadEvent.Add([&](int32_t uid) { dead.push_back(uid); });
    // Unit 1 stands 1.0 from the bomb and is inside the radius of 2.0; unit 3 at 4.0 is outside
    // and remains. The bomb's own death is reported first.
    Deploy(field, HVCamp::Player1, Unit, {-1.0f, 0.0f});
    auto& bomb = Deploy(field, HVCamp::Player1, 2, {0.0f, 0.0f});
    Deploy(field, HVCamp::Player1, Unit, {4.0f, 0.0f});
    field.SetDead(bomb);
    Step(field);
    EXPECT_EQ(dead, (std::vector<int32_t>{2, 1}));
    EXPECT_EQ(field.UnitMap().size(), 1u);
}

TEST_F(BattleCourse, WhoeverRunsOutOfTimeDiesButWhoeverArrivesDoesNot) {
    AddSkill(1, HVSpellAffectType::Heal, {"1"});
    const auto* trigger = AddTrigger(1, HVSkillTriggerType::Death);
    AddMonster(2, [&](auto& unit) {
        unit.SkillTriggerDatas = {trigger};
        unit.TerritoryRange = 0.0f;
    });
    HVBattleField field;
    std::string seen;
    field.OnUnitVanishEvent.Add([&](int32_t) { seen += "vanished "; });
    field.OnUnitTouchDownEvent.Add([&](int32_t) { seen += "arrived "; });
    field.OnUnitTimeoutEvent.Add([&](int32_t) { seen += "timeout "; });
    // A timeout runs the Death trigger before its event is raised. With a TerritoryRange of 0 the
    // touchdown turns into a vanish, which fires neither the trigger nor the touchdown event.
    for (const auto mark : {&HVBattleField::SetTimeout, &HVBattleField::SetTouchDown}) {
        auto& unit = Deploy(field, HVCamp::Player1, 2, {});
        unit.OnSetSkillInvokeEvent.Add([&](int32_t, int32_t, int32_t) { seen += "last words, "; });
        (field.*mark)(unit);
        Step(field);
    }
    EXPECT_EQ(seen, "last words, timeout vanished ") << "who takes no ground just vanishes at the end of the field";
}

TEST_F(BattleCourse, EndsByTimeOrByForceButNotInTheBoostTick) {
    const auto& rules = BattleRules::Get();
    HVBattleField field;
    // The first Step lands on TickManaBoost, where the forced end has to wait; the second ends the
    // battle one tick later. The third must leave CurTick as it is.
    field.CurTick = rules.TickManaBoost - 1;
    field.OnForceBattleEnd(HVCamp::Player2);
    Step(field);
    EXPECT_FALSE(field.IsBattleEnd);
    EXPECT_EQ(field.ManaRegenFactor(), 20000);
    Step(field);
    EXPECT_TRUE(field.IsBattleEnd);
    EXPECT_EQ(field.Winner, HVCamp::Player2);
    Step(field);
    EXPECT_EQ(field.CurTick, rules.TickManaBoost + 1) << "nothing happens after the end";

    HVBattleField scripted;
    scripted.SetWillEnd(false);
    // Three steps from here go past TickEnd without an end, because SetWillEnd(false) holds it
    // back.
    scripted.CurTick = rules.TickEnd - 1;
    Step(scripted, 3);
    EXPECT_FALSE(scripted.IsBattleEnd);
    // No unit is deployed in this field, so Player1 gets its ground directly.
    scripted.SetRangeGrid({}, HVUtility::GenTerritoryCover(1.0f), 1.0f, HVCamp::Player1, false);
    scripted.SetWillEnd(true);
    Step(scripted);
    EXPECT_TRUE(scripted.IsBattleEnd);
    EXPECT_FALSE(scripted.IsCallGame);
    EXPECT_EQ(scripted.Winner, HVCamp::Player1);
    EXPECT_EQ(scripted.ResultString, "24, 0, 0, 0, 20, 0, 0, 0");
}

TEST_F(BattleCourse, ViewThatFailsStopsNothing) {
    HVBattleField field(nullptr, 7, false, false, &Log);
    int seen = 0;
    field.OnUnitDeployEvent.Add([](int32_t, HVUnitBase&, float) { throw std::runtime_error("no model"); });
    field.OnGridChangeEvent.Add([&](HVGridPos, HVGridValue) {
        ++seen;
        throw std::runtime_error("no ground");
    });
    Deploy(field, HVCamp::Player1, Unit, {0.0f, 0.0f});
    Step(field, 20);
    // More than five calls show that a handler goes on being called after it has thrown.
    EXPECT_GT(seen, 5);
    EXPECT_GT(field.GridP1(), 25);
    EXPECT_EQ(Errors("no model"), 1);
}

TEST_F(BattleCourse, UnitOutlivesItsFieldForThoseWhoStillShowIt) {
    std::shared_ptr<HVUnitBase> kept;
    {
        HVBattleField field;
        // The shared pointer keeps the unit alive beyond the field's destructor. The catalogue
        // behind UnitData is still loaded then, as the fixture empties it only before and after a
        // test.
        kept = Deploy(field, HVCamp::Player1, Unit, {}).shared_from_this();
        Step(field, 3);
    }
    EXPECT_EQ(kept->UnitData->Id, Unit);
    EXPECT_EQ(kept->AsEntityUnit()->HpMax(), 20);
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane::BattleCourseTests
