#include <gtest/gtest.h>

#include "screens/collection/sort_card_helper.h"
#include "support/game/lobby.h"
#include "ui/cards/battle_card.h"
#include "ui/game_system_config.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;

constexpr int32_t Red = 100010100, Blue = 100020200, Green = 100040100;
using Ids = std::vector<int32_t>;

Ids SortedBy(SortType type) {
    std::vector cards{std::make_shared<BattleCard>(Green, 2, HVRarity::Rare, HVUnitType::Monster, 1),
                      std::make_shared<BattleCard>(Red, 2, HVRarity::SuperRare, HVUnitType::Spell, 1),
                      std::make_shared<BattleCard>(Blue, 3, HVRarity::Normal, HVUnitType::Monster, 2)};
    SortCardHelper::SortCard(type, cards);
    Ids ids;
    for (const auto& card : cards)
        ids.push_back(card->ID);
    return ids;
}

TEST(SortCard, OrdersByTheKeyThenByTheConfiguredOrders) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game));
    EXPECT_EQ(SortedBy(SortType::Cost), (Ids{Green, Red, Blue}));
    EXPECT_EQ(SortedBy(SortType::Rarity), (Ids{Blue, Green, Red}));
    EXPECT_EQ(SortedBy(SortType::Element), (Ids{Red, Blue, Green}));
    EXPECT_EQ(SortedBy(SortType::Level), (Ids{Green, Red, Blue}));
    EXPECT_EQ(SortedBy(SortType{5}), (Ids{Green, Red, Blue}));

    GameSystemConfig& config = GameSystemConfig::Instance();
    config.UnitTypeOrder = {HVUnitType::Spell, HVUnitType::Monster};
    EXPECT_EQ(SortedBy(SortType::Cost), (Ids{Red, Green, Blue}));
    EXPECT_EQ(SortedBy(SortType::Level), (Ids{Red, Green, Blue}));
    config.ElementOrder = {HVElementType::GreenNature, HVElementType::BlueVaries};
    EXPECT_EQ(SortedBy(SortType::Element), (Ids{Red, Green, Blue}));

    // Spells before creatures before totems before spells: no order is right, but no card may be lost.
    std::vector<std::shared_ptr<BattleCard>> mixed;
    for (int i = 0; i < 1000; ++i)
        mixed.push_back(std::make_shared<BattleCard>(Red, i * 7 % 5, HVRarity::Normal, HVUnitType(1 + i % 3), 1));
    auto sorted = mixed;
    SortCardHelper::SortCard(SortType::Cost, sorted);
    ASSERT_TRUE(std::ranges::is_permutation(sorted, mixed));
    EXPECT_TRUE(std::ranges::is_sorted(sorted, {}, &BattleCard::Cost));
}

}  // namespace
}  // namespace Tavro
