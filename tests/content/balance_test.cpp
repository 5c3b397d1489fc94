/*
 * Checks the balance and the completeness of the card tables by reading them and by playing whole
 * battles between drill decks. The enumerations are compared with the values in the tables, a
 * census notes what took effect in play, and the last two tests count wins. Decks and seeds are
 * derived from running numbers, so each battle gets a fixed pair of decks and a fixed seed. The
 * limits are whole-number percentages of the battles played.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "content/battle_census.h"
#include "simulation/buff_value.h"
#include "simulation/catalogue/catalogue.h"
#include "support/paths.h"
#include "tables/battle_data.h"
#include "tables/battle_rows.h"

namespace Tavro::Tools {
namespace {

using namespace Gameplay::AttributeData;
using namespace Gameplay::Halvane;
using Foundation::EnumName;

class Balance : public testing::Test {
protected:
    // The tables are loaded once for the suite, before any deck is built from them. An empty
    // result means that loading raised no complaint.
    static void SetUpTestSuite() { ASSERT_TRUE(LoadGameData(BinaryDir() / "content/tables").empty()); }

    /// Ten of the profession's cards. Which two stay out changes with the number, so that all have their turn.
    static Deck DeckOf(HVProfession profession, size_t number) {
        Deck deck{profession, 1, {}};
        for (const auto& [id, levels] : HVUnitDataMgr::CardData()) {
            const auto* card = levels.at(1);
            if (card->IsShowData && HVUnitDataMgr::CheckProfessionElement(profession, card->ElementType)) {
                deck.Cards.push_back(id);
            }
        }
        // The index is worked out afresh as the deck shrinks. With 12 cards and number 3 it is 15
        // % 12 = 3, then 15 % 11 = 4, which takes out the fourth and the sixth of the original
        // cards. A deck of ten or fewer stays as it is.
        while (deck.Cards.size() > 10)
            deck.Cards.erase(deck.Cards.begin() + static_cast<std::ptrdiff_t>(number * 5 % deck.Cards.size()));
        return deck;
    }

    static std::vector<HVProfession> Professions() {
        std::vector<HVProfession> professions;
        for (const auto& entry : Foundation::EnumEntries<HVProfession>())
            professions.push_back(static_cast<HVProfession>(entry.Value));
        return professions;
    }
};

/// The values of an enumeration that nothing in the game's tables has.
template <class E, class Row>
std::set<std::string> Unused(const std::function<std::vector<int32_t>(const Row&)>& valuesOf) {
    // Starts with all names of the enumeration and strikes out those that a row uses, so what
    // remains is unused.
    std::set<std::string> names;
    for (const auto& entry : Foundation::EnumEntries<E>())
        names.emplace(entry.Name);
    for (const auto& row : BaseScriptableParser<Row>::Instance()->Data()) {
        for (const int32_t value : valuesOf(row))
            names.erase(EnumName(static_cast<E>(value)));
    }
    return names;
}

using Names = std::set<std::string>;

}  // namespace

TEST_F(Balance, TheCardsUseAllThatBattlesKnow) {
    // The results are compared as whole sets, so a check also fails when a value listed as unused
    // comes into use; the list must then be shortened. The extra parentheses keep the macro from
    // splitting the template arguments at their comma.
    EXPECT_EQ((Unused<HVAffectRangeType, SkillAttrData>([](const auto& row) { return std::vector{row.AreaShape}; })),
              Names{});
    EXPECT_EQ((Unused<HVMissileType, SkillAttrData>([](const auto& row) { return std::vector{row.ShiftType}; })),
              Names{"FromAltar"})
        << "no missile can start there";
    EXPECT_EQ((Unused<HVSkillTriggerType, SkillTriggerAttrData>(
                  [](const auto& row) { return std::vector{row.SkillTriggerType}; })),
              (Names{"None", "Aura", "Prepare", "Touchdown", "Adventage", "Disadventage", "OnDamage"}))
        << "nothing triggers these";
    EXPECT_EQ(
        (Unused<HVSpellAffectType, SpellAffectAttrData>([](const auto& row) { return std::vector{row.SpellType}; })),
        Names{"None"});
    EXPECT_EQ((Unused<HVBuffType, BuffAttrData>([](const auto& row) { return row.AffectType; })),
              (Names{"None", "AttachSkillTrigger", "Count"}))
        << "these are no values";
    EXPECT_EQ((Unused<HVBuffCirculateType, BuffAttrData>(
                  [](const auto& row) { return std::vector{row.CirculateAffectType}; })),
              Names{});
}

TEST_F(Balance, EveryCardPlaysAndEverythingTakesEffect) {
    BattleCensus census;
    uint64_t seed = 0;
    for (const auto first : Professions()) {
        for (const auto second : Professions()) {
            // The seed counts skipped pairs too, so a pair's seed depends on its place alone. Each
            // pairing is played once, mirror matches included: 55 battles for ten professions. The
            // second deck takes the next number, so that mirror matches need not have equal decks.
            ++seed;
            if (first <= second) census.Watch(DeckOf(first, seed), DeckOf(second, seed + 1), seed);
        }
    }

    for (const auto& [id, levels] : HVUnitDataMgr::CardData()) {
        // Cards that are not shown never enter a deck, so they are exempt.
        EXPECT_TRUE(!levels.at(1)->IsShowData || census.Cards.contains(id)) << "card " << id << " was never played";
    }
    for (const auto& row : MonsterSoParser::Instance()->Data())
        EXPECT_TRUE(census.Units.contains(row.MonsterId)) << "unit " << row.MonsterId << " never came";
    for (const auto& row : SpellAffectSoParser::Instance()->Data())
        EXPECT_TRUE(census.Affects.contains(row.SpellAffectId)) << "affect " << row.SpellAffectId << " reached nobody";
    for (const auto& row : BuffSoParser::Instance()->Data())
        EXPECT_TRUE(census.Buffs.contains(row.BuffId)) << "nobody had the buff " << row.BuffId;
    for (const auto& row : SkillTriggerSoParser::Instance()->Data()) {
        // Triggers are compared by the name of their type, not by id, because the census takes
        // them from log text.
        const std::string type = EnumName(static_cast<HVSkillTriggerType>(row.SkillTriggerType));
        EXPECT_TRUE(census.Triggers.contains(type)) << type << " triggered nothing";
    }
    for (const auto& row : SkillSoParser::Instance()->Data()) {
        const auto type = static_cast<HVMissileType>(row.ShiftType);
        EXPECT_TRUE(type == HVMissileType::None || census.Missiles.contains(type)) << EnumName(type);
    }
}

TEST_F(Balance, NeitherCampIsFavoured) {
    constexpr int Battles = 200;
    std::map<HVCamp, int> wins;
    const auto professions = Professions();
    for (size_t i = 0; i < Battles; ++i) {
        Deck deck = DeckOf(professions[i % professions.size()], i);
        // The level goes round from 1 to 3. Both camps get the same deck and level, so a lopsided
        // result comes from the camp and not from the cards.
        deck.Level = 1 + static_cast<int32_t>(i % 3);
        DrillBattle battle(deck, deck, 1000 + i);
        battle.PlayToEnd();
        ++wins[battle.Field().Winner];
    }
    // Neither camp may win more than 120 of the 200 battles. A winner of any other value is
    // counted under its own key and helps neither.
    EXPECT_LE(wins[HVCamp::Player1], Battles * 6 / 10);
    EXPECT_LE(wins[HVCamp::Player2], Battles * 6 / 10);
}

TEST_F(Balance, NoProfessionIsUnbeatableAndMostBattlesStayOpenToTheEnd) {
    std::map<HVProfession, int> wins;
    int wholeBattles = 0;
    constexpr int Rounds = 2;
    uint64_t seed = 5000;
    for (int round = 0; round < Rounds; ++round) {
        for (const auto first : Professions()) {
            for (const auto second : Professions()) {
                // Pairs are played in both orders, so that each profession fights from both camps.
                // Mirror matches are left out, as they would say nothing about strength.
                if (first == second) continue;
                ++seed;
                DrillBattle battle(DeckOf(first, seed), DeckOf(second, seed + 1), seed);
                battle.PlayToEnd();
                if (battle.Field().Winner == HVCamp::Player1) ++wins[first];
                if (battle.Field().Winner == HVCamp::Player2) ++wins[second];
                if (battle.Field().CurTick >= BattleRules::Get().TickEnd) ++wholeBattles;
            }
        }
    }
    // Ten professions make 90 ordered pairs a round, 180 battles in two. At least 108 of them must
    // last until the final tick.
    EXPECT_GE(wholeBattles, Rounds * 90 * 60 / 100) << "whoever leads has won too soon";

    // In a round a profession meets nine others from both camps, 18 battles, so 36 in all. It must
    // win between 10 and 25 of them, as the division rounds down. A battle without a winner still
    // counts among the 36.
    const int battles = Rounds * 18;
    for (const auto profession : Professions()) {
        EXPECT_GE(wins[profession], battles * 30 / 100) << EnumName(profession);
        EXPECT_LE(wins[profession], battles * 70 / 100) << EnumName(profession);
    }
}

}  // namespace Tavro::Tools
