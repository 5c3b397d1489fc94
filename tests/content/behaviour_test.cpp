/*
 * Plays short battles with the real game tables and compares what happens with what is expected or
 * with the figures on the cards' pages. A fixture owns one field per test: Deploy puts units on
 * it, PlaySeconds steps it, and ChangeOf measures how many hit points are lost or gained in a span
 * of time. The tables are loaded once for the whole suite, before the first field is used. Tests
 * that try several cases on one field clear it between them, since units left over would disturb
 * the next measurement.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "simulation/battle_field.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/entity_unit.h"
#include "support/paths.h"
#include "tables/battle_data.h"
#include "tables/client_records.h"

namespace Tavro::Gameplay::Halvane {
namespace {

constexpr int32_t FireEater = 100010300, FallingStar = 200010600, ChoirSprite = 100030300, LanternGuard = 100030100,
                  HedgeKnight = 100040200, MossBear = 100040400, RollingGourd = 100040800, Overgrowth = 200040600,
                  HexLamp = 100050500, ReapersErrand = 200050200, WarBanner = 100010500, PaperColossus = 100030200,
                  GreatWave = 200020100, TideClock = 100020500, PowderKeg = 100010400, ChapelBell = 100030500,
                  CurtainCall = 200030400, SunArcher = 100030600, FrostWeaver = 100020400, MirrorDancer = 100020300;

const AttributeData::CardViewColumns& PageOf(int32_t cardId, int32_t level) {
    // The card must exist at that level, since the pointer is followed unchecked; a record of
    // another type makes the cast throw std::bad_cast.
    return dynamic_cast<const AttributeData::CardViewColumns&>(*HVUnitDataMgr::GetCardData(cardId, level));
}

/// What a line of a card's page says, or 0 without that line.
float Figure(int32_t cardId, int32_t level, const std::string& line) {
    const auto& page = PageOf(cardId, level);
    const auto found = std::ranges::find(page.TipAttrName, "HV2/CardAttr/" + line);
    // Names and figures are parallel lists, so the place of the name is the place of its figure;
    // at() throws if the second list is shorter.
    return found == page.TipAttrName.end() ? 0 : page.TipAttrParam.at(found - page.TipAttrName.begin());
}

/// The game's own behaviours, each in a small battle.
class Behaviour : public testing::Test {
protected:
    static void SetUpTestSuite() { ASSERT_TRUE(AttributeData::LoadGameData(BinaryDir() / "content/tables").empty()); }

    /// Puts a card where the order says, whatever its own rules, and returns its unit, or null for a spell.
    std::shared_ptr<HVUnitBase> Deploy(HVCamp camp, int32_t cardId, Vector2 position, int32_t level = 1) {
        std::shared_ptr<HVUnitBase> deployed;
        // The order itself returns no unit, so the event tells which one came. If it fires more
        // than once during the order, the last unit is returned. The copied pointer keeps the unit
        // readable after it has left the field.
        const auto onDeploy = Field.OnUnitAutoDeployEvent.Add(
            [&](int32_t uid, HVUnitBase&, float, int32_t) { deployed = Field.UnitMap().at(uid); });
        HVDeployInfoTargetData order;
        order.OwnCamp = camp;
        order.DeployId = cardId;
        order.DeployLevel = level;
        order.PosX = position.X;
        order.PosY = position.Y;
        HVBattleAck ack;
        EXPECT_TRUE(Field.Deploy(order, ack, false, true));
        // The handler refers to a local variable and must not outlive this call.
        Field.OnUnitAutoDeployEvent.Remove(onDeploy);
        return deployed;
    }
    /// The first unit of that kind on the field, or null.
    HVEntityUnit* UnitOf(int32_t unitId) {
        for (const auto& [uid, unit] : Field.UnitMap()) {
            // This compares the id of the unit, not that of the card which brought it: the jester
            // below has card 100050300 but unit 500050300.
            if (unit->UnitData->Id == unitId) return unit->AsEntityUnit();
        }
        return nullptr;
    }
    void PlaySeconds(int seconds) {
        for (int tick = 0; tick < seconds * BattleRules::WorldStepHz; ++tick)
            Field.Step();
    }
    static void MakeTough(HVEntityUnit& unit) {
        constexpr int32_t Plenty = 1000000;
        // With 1000000 of 2000000 hit points there is as much room for healing as for damage, so
        // neither is cut off while it is measured.
        unit.SetHpMax(2 * Plenty);
        unit.Hp = Plenty;
    }
    /// Deploys somebody who neither dies nor is ever well nor leaves, and returns the hit points that change in that
    /// time: its own, or those of who is named.
    int32_t ChangeOf(HVCamp camp, int32_t cardId, Vector2 position, int secondsBefore, int seconds,
                     HVEntityUnit* watched = nullptr) {
        // The card must bring a unit, since null would be followed here. Only the field keeps the
        // target alive after this line, so the reference is good until the field is cleared below.
        auto& target = *Deploy(camp, cardId, position)->AsEntityUnit();
        MakeTough(target);
        if (!watched) watched = &target;
        const auto play = [&](int time) {
            for (int tick = 0; tick < time * BattleRules::WorldStepHz; ++tick) {
                // Put back before each step, the target can't walk away from whoever is meant to
                // reach it.
                target.SetPosition(position);
                Field.Step();
            }
            return watched->Hp;
        };
        // The first span lets units walk up and start; with 0 seconds nothing is stepped and the
        // count starts at once.
        const int32_t before = play(secondsBefore);
        // The sign is dropped, so damage and healing both come out as a positive number.
        const int32_t change = std::abs(play(seconds) - before);
        // Attackers go as well as the target, and the step after the loop lets that take effect
        // before the next case. References to units that only the field held must not be used
        // afterwards.
        for (const auto& [uid, unit] : Field.UnitMap())
            Field.SetVanish(*unit);
        Field.Step();
        return change;
    }
    bool IsThere(const HVUnitBase& unit) const { return Field.UnitMap().contains(unit.Uid); }

    HVBattleField Field;
};

}  // namespace

TEST_F(Behaviour, MonsterWalksToTheFarEndAndKeepsItsColumns) {
    const auto knight = Deploy(HVCamp::Player1, HedgeKnight, {0, -6});
    PlaySeconds(8);
    // From -6 it has to cover more than 5 in 8 seconds.
    EXPECT_GT(knight->GetPos().Y, -1.0f);
    EXPECT_GT(Field.GridP1(), 20) << "it takes the ground under it";
    PlaySeconds(12);
    EXPECT_FALSE(IsThere(*knight));
    EXPECT_EQ(Field.GetGridValue({5, 15}), HVGridValue::Player1Fixed);
}

TEST_F(Behaviour, MonsterFightsWhomItMeetsAndThenGoesOn) {
    const auto knight = Deploy(HVCamp::Player1, HedgeKnight, {0, -2});
    const auto weak = Deploy(HVCamp::Player2, FireEater, {0.5f, 1});
    PlaySeconds(5);
    EXPECT_EQ(knight->AsEntityUnit()->AttackTarget(), weak->AsEntityUnit());
    PlaySeconds(25);
    EXPECT_FALSE(IsThere(*weak));
    EXPECT_FALSE(IsThere(*knight)) << "it has reached the far end since";
    EXPECT_GT(Field.GridP1(), Field.GridP2());
}

TEST_F(Behaviour, TotemStrikesWhatComesNearAndGoesWhenItsTimeIsOver) {
    const auto lamp = Deploy(HVCamp::Player1, HexLamp, {0, 0});
    const auto far = Deploy(HVCamp::Player2, LanternGuard, {0, 8});
    PlaySeconds(2);
    // The guard starts 8 away, which is too far; it has to walk up before the lamp can strike it.
    EXPECT_EQ(lamp->AsEntityUnit()->AttackTarget(), nullptr);
    PlaySeconds(10);
    EXPECT_LT(far->AsEntityUnit()->Hp, far->AsEntityUnit()->HpMax());
    EXPECT_EQ(lamp->GetPos(), (Vector2{0, 0}));
    // That makes 32 seconds since the lamp was placed, by when it must have gone by itself.
    PlaySeconds(20);
    EXPECT_FALSE(IsThere(*lamp));
}

TEST_F(Behaviour, SpellCastsAndIsGone) {
    const auto guard = Deploy(HVCamp::Player2, LanternGuard, {0, 3});
    // With its shield up, the guard's hit points wouldn't show the blow.
    guard->AsEntityUnit()->SetDamageShield(false);
    const auto star = Deploy(HVCamp::Player1, FallingStar, {0, 3});
    PlaySeconds(1);
    EXPECT_FALSE(IsThere(*star));
    // The star itself has to be gone after one second, but its damage gets a second more to
    // arrive.
    PlaySeconds(1);
    EXPECT_LT(guard->AsEntityUnit()->Hp, guard->AsEntityUnit()->HpMax());
}

TEST_F(Behaviour, SpellsAndSkillsDoOnceWhatTheirCardsPromise) {
    const struct {
        int32_t Card;
        std::string Line;
        HVCamp Target;
    } cases[] = {
        {FallingStar, "Damage", HVCamp::Player2},      {Overgrowth, "Damage", HVCamp::Player2},
        {ReapersErrand, "Damage", HVCamp::Player2},    {GreatWave, "Damage", HVCamp::Player2},
        {TideClock, "SkillDamage", HVCamp::Player2},   {PowderKeg, "SkillDamage", HVCamp::Player2},
        {ChapelBell, "SkillHealing", HVCamp::Player1}, {CurtainCall, "Healing", HVCamp::Player1},
    };
    // All cases share one field and add up to 80 seconds of play, so the battle must not end by
    // itself in between.
    Field.SetWillEnd(false);
    for (const auto& c : cases) {
        for (const int32_t level : {1, 3}) {
            const float promised = Figure(c.Card, level, c.Line);
            Deploy(HVCamp::Player1, c.Card, {0, 2.5f}, level);
            // No time is skipped here, because an effect that comes once may come in the first
            // ticks. Healing is measured on a unit of the caster's own side.
            const auto change = static_cast<float>(ChangeOf(c.Target, FireEater, {0, 3}, 0, 5));
            // A twentieth either way is allowed: a promise of 200 accepts 190 to 210.
            EXPECT_NEAR(change, promised, promised / 20) << c.Card << " at level " << level;
        }
    }
}

TEST_F(Behaviour, AttacksDoInASecondWhatTheirCardsPromise) {
    Field.SetWillEnd(false);
    const auto expectPerSecond = [](int32_t change, int seconds, float promised, int32_t cardId, int32_t level) {
        // Over the whole span this allows two seconds' worth either way. For 50 a second, 120
        // seconds give 50 * 2 / 120 = 0.83, while the 12 seconds of a totem give 8.33.
        const float blow = promised * 2 / static_cast<float>(seconds);  // one more or less
        EXPECT_NEAR(static_cast<float>(change) / static_cast<float>(seconds), promised, blow + 0.05f)
            << cardId << " at level " << level;
    };
    for (const auto& [cardId, levels] : HVUnitDataMgr::CardData()) {
        for (const auto& [level, card] : levels) {
            // Dps is the figure of one unit, so a card with 12.5 and a Count of 2 has to reach 25.
            // Without a Count line the factor is 1, and without a Dps line the card is skipped.
            const float promised = Figure(cardId, level, "Dps") * std::max(1.0f, Figure(cardId, level, "Count"));
            if (promised == 0 || cardId == PowderKeg) continue;  // that one strikes nobody for long
            // A totem leaves when its time is over, so its span has to be short enough to fit.
            const int seconds = card->UnitType == HVUnitType::Totem ? 12 : 120;
            Deploy(HVCamp::Player1, cardId, {0, -0.8f}, level);
            // A gourd has no attack target of its own, so it is a target that doesn't wear down
            // the attackers while they are measured.
            const int32_t change = ChangeOf(HVCamp::Player2, RollingGourd, {0, 0}, 8, seconds);
            expectPerSecond(change, seconds, promised, cardId, level);
        }
    }

    for (const int32_t level : {1, 3}) {
        auto& bear = *Deploy(HVCamp::Player1, MossBear, {0, -0.8f}, level)->AsEntityUnit();
        MakeTough(bear);
        // The gourd is only there to be hit; the hit points watched are the bear's own, which
        // start at half so that it has something to regain.
        const int32_t change = ChangeOf(HVCamp::Player2, RollingGourd, {0, 0}, 8, 120, &bear);
        expectPerSecond(change, 120, Figure(MossBear, level, "Hps"), MossBear, level);

        Deploy(HVCamp::Player1, ChoirSprite, {1, -1}, level);
        // The knight belongs to the healer's side and stays at half of its hit points, so there is
        // somebody to heal during the whole span.
        const int32_t healing = ChangeOf(HVCamp::Player1, HedgeKnight, {0, -0.8f}, 4, 120);
        expectPerSecond(healing, 120, Figure(ChoirSprite, level, "Hps"), ChoirSprite, level);
    }
}

TEST_F(Behaviour, CardHasTheSameLinesAtEveryLevel) {
    for (const auto& [cardId, levels] : HVUnitDataMgr::CardData()) {
        for (const auto& [level, card] : levels) {
            // Lists are compared in order, so the same lines in another order fail too.
            EXPECT_EQ(PageOf(cardId, level).TipAttrName, PageOf(cardId, 1).TipAttrName) << cardId;
            EXPECT_LE(PageOf(cardId, level).TipAttrName.size(), 10u) << cardId << ": its page has no room for more";
        }
    }
}

TEST_F(Behaviour, FrostReachesThoseWhoFightItsWeaverFromAfar) {
    Deploy(HVCamp::Player1, FrostWeaver, {0, -2})->AsEntityUnit()->Hp = 1000000;
    const auto archer = Deploy(HVCamp::Player2, SunArcher, {0, 2});
    archer->AsEntityUnit()->Hp = 1000000;
    int freezes = 0;
    // A freeze is counted when it begins; the event that ends it has isInactive false and adds
    // nothing.
    archer->AsEntityUnit()->OnSetInactiveStateEvent.Add(
        [&](bool isInactive, HVInactiveType type) { freezes += isInactive && type == HVInactiveType::Frozen; });
    PlaySeconds(20);
    EXPECT_GE(freezes, 2);
}

TEST_F(Behaviour, MirrorDancerEscapesEvenTheSlowestBlowAfterFour) {
    auto& dancer = *Deploy(HVCamp::Player1, MirrorDancer, {0, -1})->AsEntityUnit();
    auto& colossus = *Deploy(HVCamp::Player2, PaperColossus, {0, 1})->AsEntityUnit();
    dancer.Hp = colossus.Hp = 1000000;
    int32_t last = 0;
    std::vector<int32_t> waits;
    // Each entry is the number of ticks since the last change, the first one counted from tick 0:
    // changes at ticks 40, 80 and 120 give 40, 40, 40. The hit points are set before this handler
    // is added, so that isn't counted.
    dancer.OnUnitHpChangeEvent.Add([&] { waits.push_back(Field.CurTick - std::exchange(last, Field.CurTick)); });
    PlaySeconds(14);
    // This has to stop the test, because the fifth entry is read next.
    ASSERT_GE(waits.size(), 5u);
    // An escaped blow changes no hit points, so the fifth wait spans it. After a wait of 40 ticks
    // it must be longer than 60.
    EXPECT_GT(waits[4], waits[3] * 3 / 2);
}

TEST_F(Behaviour, HealerServesTheWoundedAndOtherwiseWaits) {
    const auto healer = Deploy(HVCamp::Player1, ChoirSprite, {0, -5});
    PlaySeconds(4);
    // Exact equality is meant: with nobody wounded, the healer must not move at all.
    EXPECT_EQ(healer->GetPos(), (Vector2{0, -5}));
    const auto guard = Deploy(HVCamp::Player1, LanternGuard, {3.5f, -5});
    auto& wounded = *guard->AsEntityUnit();
    wounded.Hp = wounded.HpMax() / 2;
    PlaySeconds(6);
    EXPECT_GT(wounded.Hp, wounded.HpMax() / 2);
    EXPECT_GT(healer->GetPos().X, 0.1f) << "it follows";
}

TEST_F(Behaviour, MonsterWalksOnAfterBeingRootedAndStunnedInAnyOrder) {
    constexpr int32_t Roots = 230040301, Stuns[] = {230020401, 230010202};
    for (const int32_t stun : Stuns) {
        // A negative number puts the stun first: -6 means stun, six steps, then roots. With 0 both
        // come on the same tick, roots first.
        for (const int ticksBetween : {-6, -3, 0, 3}) {
            const auto knight = Deploy(HVCamp::Player1, HedgeKnight, {0, -6});
            PlaySeconds(2);
            const auto give = [&](int32_t buff) {
                Field.OwnBuffManager().AddEntityBuff(*knight->AsEntityUnit(), buff, 1, 1, -1);
            };
            give(ticksBetween < 0 ? stun : Roots);
            for (int tick = 0; tick < std::abs(ticksBetween); ++tick)
                Field.Step();
            give(ticksBetween < 0 ? Roots : stun);
            PlaySeconds(2);
            // The place is taken two seconds after the later buff, so the knight has to be walking
            // again by then to gain more than 1 in the next two.
            const float from = knight->GetPos().Y;
            PlaySeconds(2);
            EXPECT_GT(knight->GetPos().Y, from + 1)
                << "buff " << stun << ", " << ticksBetween << " ticks after the roots";
            Field.SetVanish(*knight);
            Field.Step();
        }
    }
}

TEST_F(Behaviour, EveryBannerSpursOnItsOwnSideHoweverManyThereAre) {
    const auto first = Deploy(HVCamp::Player1, WarBanner, {-3, -4});
    const auto second = Deploy(HVCamp::Player1, WarBanner, {3, -4});
    const auto theirs = Deploy(HVCamp::Player2, WarBanner, {0, 5});
    // Each knight starts 1.5 behind a banner of its own side.
    const auto ours = Deploy(HVCamp::Player1, HedgeKnight, {3, -5.5f});
    const auto enemy = Deploy(HVCamp::Player2, HedgeKnight, {0, 6.5f});
    PlaySeconds(2);
    EXPECT_GT(ours->AsEntityUnit()->BuffValue(HVBuffType::AttackSpeedPercent), 0);
    EXPECT_GT(enemy->AsEntityUnit()->BuffValue(HVBuffType::AttackSpeedPercent), 0);

    // The effect on the whole side comes from two banners here, so taking one away must not take
    // the effect with it.
    Field.SetVanish(*first);
    PlaySeconds(1);
    const auto& campValue = Field.OwnBuffManager().CampBuffValue(HVCamp::Player1);
    EXPECT_GT(campValue[HVBuffType::SpellDamagePercent], 0) << "the other one still stands";
}

TEST_F(Behaviour, FireBurnsOnHoweverFastItIsBreathed) {
    const auto colossus = Deploy(HVCamp::Player2, PaperColossus, {0, 1.5f});
    for (const float x : {-0.5f, 0.5f})
        Deploy(HVCamp::Player1, FireEater, {x, -1})->AsEntityUnit()->Hp = 1000000;
    Deploy(HVCamp::Player1, WarBanner, {0, -3});
    colossus->AsEntityUnit()->Hp = 1000000;
    int burns = 0;
    // Only hits that come from a buff are counted, so the direct blows of the fire-eaters don't
    // help to reach the number.
    colossus->AsEntityUnit()->OnUnitEffectHitEvent.Add(
        [&](HVEffectSourceType source, int32_t, int32_t) { burns += source == HVEffectSourceType::Buff; });
    PlaySeconds(10);
    // That is one burn a second on average. If each new breath put off the next burn, two
    // attackers spurred on by a banner would keep the count low.
    EXPECT_GE(burns, 10);
}

TEST_F(Behaviour, JesterIsSewnTogetherAgainAndBrittleWhenFrozen) {
    constexpr int32_t JesterCard = 100050300, Jester = 500050300, Frost = 230020810;
    for (const bool isFrozen : {false, true}) {
        HVDeployInfoTargetData order;
        order.OwnCamp = HVCamp::Player1;
        order.DeployId = JesterCard;
        order.DeployLevel = 1;
        HVBattleAck ack;
        ASSERT_TRUE(Field.Deploy(order, ack, false, false)) << "whoever is deployed by others doesn't come back";
        PlaySeconds(2);
        auto* jester = UnitOf(Jester);
        ASSERT_TRUE(jester);
        const int32_t hpMax = jester->HpMax();
        if (isFrozen) Field.OwnBuffManager().AddEntityBuff(*jester, Frost, 1, 1, -1);
        // The unit is looked up anew for each blow, because the one that comes back need not be
        // the object that fell.
        const auto strike = [&] {
            Field.CommitDamage(UnitOf(Jester)->Uid, 10000, HVEffectSourceType::Buff, false, -1, -1, -1);
        };
        strike();
        PlaySeconds(2);
        ASSERT_TRUE(UnitOf(Jester));
        // Whole numbers are halved, so 301 would become 150; after a fall while frozen, the
        // maximum is a single hit point.
        EXPECT_EQ(UnitOf(Jester)->HpMax(), isFrozen ? 1 : hpMax / 2);
        if (!isFrozen) {
            UnitOf(Jester)->Hp = 1;
            // With one hit point each, the gourd falls at once and the jester's gain is easy to
            // read: a promise of 40.5 would leave it at 1 + 40 = 41.
            Deploy(HVCamp::Player2, RollingGourd, UnitOf(Jester)->GetPos() + Vector2{0, 1})->AsEntityUnit()->Hp = 1;
            PlaySeconds(3);
            EXPECT_EQ(UnitOf(Jester)->Hp, 1 + static_cast<int32_t>(Figure(JesterCard, 1, "SkillHealing")));
        }
        strike();
        PlaySeconds(2);
        EXPECT_FALSE(UnitOf(Jester)) << "only once";
    }
}

TEST_F(Behaviour, GourdRollsPastEverybody) {
    const auto gourd = Deploy(HVCamp::Player1, RollingGourd, {3, -6});
    const auto bystander = Deploy(HVCamp::Player2, FireEater, {-4, 0});
    PlaySeconds(6);
    EXPECT_EQ(gourd->AsEntityUnit()->AttackTarget(), nullptr);
    EXPECT_GT(gourd->GetPos().Y, 0.0f);
    EXPECT_TRUE(IsThere(*bystander));
}

}  // namespace Tavro::Gameplay::Halvane
