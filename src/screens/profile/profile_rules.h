#pragma once

#include <optional>
#include <vector>

#include "records/card_records.h"
#include "records/guild_records.h"
#include "records/player_records.h"

namespace Tavro::Gameplay::Halvane {

/// What one member of a guild may do to another.
struct GuildActions {
    bool Transfer = false;  ///< of the presidency
    bool Promote = false, Demote = false, Expel = false;

    static GuildActions Of(HVGuildPrivilege own, HVGuildPrivilege shown);
    friend bool operator==(const GuildActions&, const GuildActions&) = default;
};

/// A player's wins, as the record page lists them.
struct WinCounts {
    std::optional<int32_t> FullWins, Wins;
    /// The professions that have won at all, the best first.
    std::vector<HVWinCountInfoData> ByProfession;

    static WinCounts Of(const HVWinCountInfoDataList& counts);
};

/// Another player's deck, laid beside the cards that the viewer could put into it.
struct DeckCopy {
    HVDeckInfoData Deck;                  ///< in no slot yet
    std::vector<size_t> LackCardIndexes;  ///< places in the deck
    std::vector<int32_t> UnusedCards;     ///< ids

    /// Each card of the pool serves once.
    static DeckCopy Of(HVDeckInfoData deck, std::vector<int32_t> pool);
    /// Puts unused cards in the place of lacking ones, as far as they reach, and tells how many.
    size_t FillGaps();
};

/// How many cards there are to collect.
int32_t AvailableCardCount();

}  // namespace Tavro::Gameplay::Halvane
