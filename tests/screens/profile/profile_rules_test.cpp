#include "screens/profile/profile_rules.h"

#include <gtest/gtest.h>

namespace Tavro::Gameplay::Halvane {
namespace {

TEST(ProfileRules, OnlySuperiorsActOnAMember) {
    using enum HVGuildPrivilege;
    const HVGuildPrivilege ranks[] = {Member, Manager, VicePresident, President};
    const GuildActions none, expel{.Expel = true}, upOrOut{.Promote = true, .Expel = true},
        upOrDown{.Promote = true, .Demote = true}, handOver{.Transfer = true, .Demote = true};
    const GuildActions expected[4][4] = {{none, none, none, none},
                                         {expel, none, none, none},
                                         {upOrOut, upOrDown, none, none},
                                         {upOrOut, upOrDown, handOver, none}};
    for (int own = 0; own < 4; ++own) {
        for (int shown = 0; shown < 4; ++shown)
            EXPECT_EQ(GuildActions::Of(ranks[own], ranks[shown]), expected[own][shown]) << own << " on " << shown;
    }
}

TEST(ProfileRules, WinsAreListedBestFirstWithoutTotalsAndZeros) {
    const WinCounts counts = WinCounts::Of({{{101, 50}, {102, 120}, {1, 30}, {2, 60}, {3, 0}}});
    EXPECT_EQ(counts.FullWins, 50);
    EXPECT_EQ(counts.Wins, 120);
    ASSERT_EQ(counts.ByProfession.size(), 2u);
    EXPECT_EQ(counts.ByProfession[0].StatisticsType, 2);
    EXPECT_EQ(counts.ByProfession[1].WinCount, 30);
}

TEST(ProfileRules, ACopyUsesEachOwnedCardOnceAndFillsGapsAsFarAsTheSparesReach) {
    DeckCopy copy = DeckCopy::Of({.DeckId = 3, .CardList = {1, 2, 1, 3, 4}}, {8, 1, 9, 3});
    EXPECT_EQ(copy.Deck.DeckId, 2147483647);
    EXPECT_EQ(copy.LackCardIndexes, (std::vector<size_t>{1, 2, 4}));
    EXPECT_EQ(copy.FillGaps(), 2u);
    EXPECT_EQ(std::vector<int32_t>(copy.Deck.CardList), (std::vector{1, 8, 9, 3, 4}));
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
