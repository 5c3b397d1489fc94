/*
 * Follows one player's mana and cards through a battle. The status is built from plain data, gains
 * mana with each tick and pays for a card when it is used, which also changes the order of the
 * cards. The first cards in PlayCards are the hand and the rest wait behind them, so the tests
 * compare whole lists of ids to see what moved where. Odd hand sizes in the data must not lead to
 * reads outside the list.
 */
#include "simulation/player_battle_status.h"

#include "battle_fixture.h"

namespace Tavro::Gameplay::Halvane::PlayerBattleStatusTests {
namespace {

using PlayerBattleStatus = BattleFixture;

constexpr int32_t Prepare = static_cast<int32_t>(HVCardId::SummonPrepare);

// The defaults are a hand of four and at most 10 mana. The second argument is the started part of
// the next mana, in thousandths.
HVPlayerBattleStatusInfoData Info(int32_t mana, int64_t milli, std::vector<HVBattleCardInfoData> cards = {}) {
    HVPlayerBattleStatusInfoData info;
    info.CampId = 1;
    info.HandCardNum = 4;
    info.Mana = mana;
    info.ManaMax = 10;
    info.ManaTicking = milli;
    info.CardList = cards;
    return info;
}

std::vector<int32_t> Ids(const HVPlayerBattleStatus& status) {
    std::vector<int32_t> ids;
    for (const auto& card : status.PlayCards)
        ids.push_back(static_cast<int32_t>(card.Id));
    return ids;
}

// A tick at the normal factor gives 70 thousandths. 14 ticks make 980, and the 15th makes 1050,
// which is one mana and 50 left. 57 more make 50 + 3990 = 4040, enough for the last four, and the
// 40 left over are dropped at the maximum.
TEST_F(PlayerBattleStatus, RefillsToTheThousandth) {
    HVPlayerBattleStatus status(Info(5, 0));
    const auto expectAfter = [&](int ticks, int32_t mana, int64_t milli) {
        for (; ticks > 0; --ticks)
            status.Tick(BattleRules::ManaRegenFactorNormal);
        EXPECT_EQ(status.Mana(), mana);
        EXPECT_EQ(status.ManaTicking(), milli);
    };
    expectAfter(14, 5, 980);
    expectAfter(1, 6, 50);
    expectAfter(57, 10, 0);
    expectAfter(10, 10, 0);

    HVPlayerBattleStatus poor(Info(1, 300));
    // AddMana counts in thousandths too: 1300 - 2500 would be below zero, and mana stops at 0.
    poor.AddMana(-2500);
    EXPECT_EQ(poor.FloatMana(), 0.0f);
}

TEST_F(PlayerBattleStatus, PlayedCardGoesToTheEndAndThePrepareCardPullsAMonsterForward) {
    for (const int32_t id : {11, 12, 13})
        AddMonster(id);
    for (const int32_t id : {21, 22, 23, 24, Prepare}) {
        HVSpellCardData card;
        card.Id = id;
        card.Cost = 3;
        HVUnitDataMgr::AddCardData(card);
    }
    HVPlayerBattleStatus status(Info(7, 0, {{21, 1}, {Prepare, 1}, {22, 1}, {23, 1}, {11, 1}, {24, 1}, {12, 1}}));
    // The hand is 21, Prepare, 22, 23, with 11, 24 and 12 waiting. Monster 12 takes the free slot
    // 1, ahead of 11 and 24, and is marked as fake, while the played card goes to the end. It
    // costs 3, so 7 mana become 4.
    EXPECT_EQ(status.UseCard(1)->Id, HVCardId::SummonPrepare);
    EXPECT_EQ(Ids(status), (std::vector<int32_t>{21, 12, 22, 23, 11, 24, Prepare}));
    EXPECT_TRUE(status.PlayCards[1].IsFake);
    EXPECT_EQ(status.Mana(), 4);

    // An ordinary card is replaced by the first one waiting, here 11. After it 1 mana is left, so
    // the next card, which costs 3, is refused and neither the list nor the mana changes.
    EXPECT_TRUE(status.UseCard(0));
    EXPECT_EQ(Ids(status), (std::vector<int32_t>{11, 12, 22, 23, 24, Prepare, 21}));
    EXPECT_FALSE(status.UseCard(2)) << "it costs more than there is";
    EXPECT_EQ(status.PlayCards.size(), 7u);
    EXPECT_EQ(status.Mana(), 1);
}

TEST_F(PlayerBattleStatus, HandThatTheServerMadeTooLargeIsNotReadBeyondItsCards) {
    AddMonster(Prepare);
    // Only two cards exist, so slot 2 is refused even if the hand claims to be larger. With a hand
    // of -1 not even slot 0 can be played.
    for (const int32_t handCards : {4, 2147483647, -1}) {
        auto info = Info(10, 0, {{Prepare, 1}, {Prepare, 1}});
        info.HandCardNum = handCards;
        HVPlayerBattleStatus status(info);
        EXPECT_FALSE(status.UseCard(2));
        EXPECT_FALSE(status.UseCard(-1));
        EXPECT_EQ(status.UseCard(0).has_value(), handCards > 0);
        EXPECT_EQ(Ids(status), (std::vector<int32_t>{Prepare, Prepare})) << "without a waiting card it keeps its slot";
    }
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane::PlayerBattleStatusTests
