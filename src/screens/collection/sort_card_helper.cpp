/*
 * Sorts card lists with a stable merge sort and one comparer per sort type. Each main comparer
 * falls back on the unit type when its keys tie, and that one falls back on the id, so only cards
 * of equal id can tie to the end. Elements and unit types follow the order lists of
 * GameSystemConfig.
 */
#include "screens/collection/sort_card_helper.h"

#include <algorithm>
#include <array>
#include <span>

#include "simulation/catalogue/catalogue.h"
#include "ui/cards/battle_card.h"
#include "ui/game_system_config.h"

namespace Tavro::Gameplay::Halvane {

namespace {

template <class Key>
int CompareKeys(Key a, Key b) {
    // Gives -1, 0 or 1 without subtracting the keys, which could overflow; it also works for keys
    // that only have <, such as enumerators and iterators.
    return (b < a) - (a < b);
}

/// By their places in the list, or by value when it lacks either.
template <class Key>
int CompareByOrder(const std::vector<Key>& order, Key a, Key b) {
    const auto placeA = std::ranges::find(order, a), placeB = std::ranges::find(order, b);
    // With the order {3, 1}, 3 comes before 1 by place, but 1 before 2 and 2 before 3 by value: a
    // circle.
    return placeA != order.end() && placeB != order.end() ? CompareKeys(placeA, placeB) : CompareKeys(a, b);
}

/// An incomplete order list can make the comparison circular, which the library's sorts don't allow.
void MergeSortCards(std::span<std::shared_ptr<BattleCard>> cards,
                    int (*compare)(const BattleCard&, const BattleCard&)) {
    if (cards.size() < 2) return;
    // Five cards split into two and three; both spans look into the same storage, so the halves
    // are sorted in place.
    const auto front = cards.first(cards.size() / 2), back = cards.subspan(front.size());
    MergeSortCards(front, compare);
    MergeSortCards(back, compare);
    // Moving the front half out frees its slots for the merge. The free slots always equal the
    // cards still waiting, so writing can't overtake the unread back half, and what is left of
    // that half at the end is already in place.
    std::vector waiting(std::make_move_iterator(front.begin()), std::make_move_iterator(front.end()));
    auto place = cards.begin(), right = back.begin();
    for (auto& left : waiting) {
        // Only a strictly smaller right card goes first, so equal cards keep their order.
        while (right != back.end() && compare(**right, *left) < 0)
            *place++ = std::move(*right++);
        *place++ = std::move(left);
    }
}

}  // namespace

void SortCardHelper::SortCard(SortType type, std::vector<std::shared_ptr<BattleCard>>& cards) {
    // Indexed by the value of SortType, so both must keep the same order. A negative type turns
    // into a huge index and fails the bound below.
    static constexpr std::array comparers{CostComparer, RarityComparer, ElementComparer, LevelComparer,
                                          RankStageComparer};
    const auto index = static_cast<size_t>(type);
    if (index < comparers.size()) MergeSortCards(cards, comparers[index]);
}

int SortCardHelper::CostComparer(const BattleCard& a, const BattleCard& b) {
    return a.Cost == b.Cost ? UnitTypeComparer(a, b) : CompareKeys(a.Cost, b.Cost);
}

int SortCardHelper::RarityComparer(const BattleCard& a, const BattleCard& b) {
    return a.Rarity == b.Rarity ? UnitTypeComparer(a, b) : CompareKeys(a.Rarity, b.Rarity);
}

int SortCardHelper::ElementComparer(const BattleCard& a, const BattleCard& b) {
    const HVCardData* rowA = HVUnitDataMgr::GetCardData(a.ID, a.Level, /*isStrictMode=*/true);
    const HVCardData* rowB = HVUnitDataMgr::GetCardData(b.ID, b.Level, /*isStrictMode=*/true);
    // A missing record counts as a tie, so such cards are ordered by unit type and id.
    if (!rowA || !rowB || rowA->ElementType == rowB->ElementType) return UnitTypeComparer(a, b);
    return CompareByOrder(GameSystemConfig::Instance().ElementOrder, rowA->ElementType, rowB->ElementType);
}

int SortCardHelper::LevelComparer(const BattleCard& a, const BattleCard& b) {
    return a.Level == b.Level ? UnitTypeComparer(a, b) : CompareKeys(a.Level, b.Level);
}

int SortCardHelper::RankStageComparer(const BattleCard& a, const BattleCard& b) {
    // Read at level 1 whatever the card's own level, so raising a card doesn't move it in this
    // order.
    const HVCardData* rowA = HVUnitDataMgr::GetCardData(a.ID, 1);
    const HVCardData* rowB = HVUnitDataMgr::GetCardData(b.ID, 1);
    if (!rowA || !rowB || rowA->RankStage == rowB->RankStage) return UnitTypeComparer(a, b);
    return CompareKeys(rowA->RankStage, rowB->RankStage);
}

int SortCardHelper::UnitTypeComparer(const BattleCard& a, const BattleCard& b) {
    if (a.UnitType == b.UnitType) return IDComparer(a, b);
    return CompareByOrder(GameSystemConfig::Instance().UnitTypeOrder, a.UnitType, b.UnitType);
}

int SortCardHelper::IDComparer(const BattleCard& a, const BattleCard& b) { return CompareKeys(a.ID, b.ID); }

}  // namespace Tavro::Gameplay::Halvane
