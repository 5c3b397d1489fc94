/*
 * Works out what the profile and guild pages may offer or show, without touching the screen. The
 * functions take plain records and return new values, so callers keep their own data. A deck copy
 * goes through two steps: Of sorts out which cards the viewer lacks, then FillGaps replaces them
 * from what is left over.
 */
#include "screens/profile/profile_rules.h"

#include <algorithm>

#include "records/player_states.h"
#include "screens/collection/card_models.h"
#include "screens/decks/copy_deck.h"
#include "simulation/catalogue/catalogue.h"

namespace Tavro::Gameplay::Halvane {

// Relies on the order of the privilege enumerators, since ranks are compared with < and >. Demote
// rests on Expel being set first: a plain member whom the viewer may expel is not offered for
// demotion.
GuildActions GuildActions::Of(HVGuildPrivilege own, HVGuildPrivilege shown) {
    using enum HVGuildPrivilege;
    GuildActions may;
    may.Transfer = own == President && shown == VicePresident;
    may.Promote = own > Manager && shown < VicePresident && shown < own;
    may.Expel = shown == Member && own >= Manager;
    may.Demote = !may.Expel && shown <= VicePresident && shown < own;
    return may;
}

WinCounts WinCounts::Of(const HVWinCountInfoDataList& counts) {
    WinCounts result;
    for (const HVWinCountInfoData& entry : counts.DataList) {
        if (entry.StatisticsType == EarlyWins) {
            result.FullWins = entry.WinCount;
        } else if (entry.StatisticsType == AllWins) {
            result.Wins = entry.WinCount;
        } else if (entry.WinCount > 0) {
            // Professions without a win are dropped here, while the two totals are kept even at
            // zero.
            result.ByProfession.push_back(entry);
        }
    }
    // Stable, so professions with equal wins stay in the order of the incoming list.
    std::ranges::stable_sort(result.ByProfession, std::greater(), &HVWinCountInfoData::WinCount);
    return result;
}

DeckCopy DeckCopy::Of(HVDeckInfoData deck, std::vector<int32_t> pool) {
    DeckCopy copy{std::move(deck), {}, std::move(pool)};
    copy.Deck.DeckId = NoSlotDeckId;
    for (size_t i = 0; i < copy.Deck.CardList.size(); ++i) {
        // Taking each match out of the pool makes duplicates count singly. A deck of 5, 5, 7
        // against a pool of 5, 7, 9 lacks index 1 and leaves 9 unused.
        const auto owned = std::ranges::find(copy.UnusedCards, copy.Deck.CardList[i]);
        if (owned == copy.UnusedCards.end()) {
            copy.LackCardIndexes.push_back(i);
        } else {
            copy.UnusedCards.erase(owned);
        }
    }
    return copy;
}

size_t DeckCopy::FillGaps() {
    // Neither list is shortened afterwards, so a second call writes the same cards and returns the
    // same number.
    const size_t filled = std::min(LackCardIndexes.size(), UnusedCards.size());
    for (size_t i = 0; i < filled; ++i)
        Deck.CardList[LackCardIndexes[i]] = UnusedCards[i];
    return filled;
}

int32_t AvailableCardCount() {
    int32_t count = 0;
    for (const auto& [id, levels] : HVUnitDataMgr::CardData()) {
        // A card counts once, by its first level, however many levels it has.
        const auto* first = levels.Find(1);
        if (first && CheckCardActive(**first)) ++count;
    }
    return count;
}

}  // namespace Tavro::Gameplay::Halvane
