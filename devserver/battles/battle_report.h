#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "records/replay_records.h"
#include "simulation/catalogue/catalogue_enums.h"

namespace Tavro::DevServer {

/// Only free and ranked battles count for anything.
enum class MatchType : int32_t { Free = 1, Ranked = 2, Room = 3, Tournament = 4 };

/// How a battle went, for the services that count it.
struct BattleReport {
    struct Card {
        Gameplay::Halvane::HVUnitType Type;
        Gameplay::Halvane::HVElementType Element;
    };
    struct Fighter {
        int64_t PlayerId = 0;
        bool IsComputer = false;
        int32_t RankScore = 0;  ///< before the battle
        int32_t Profession = 0;
        bool HasWon = false;
        int32_t Cells = 0, TouchDowns = 0;
        std::vector<Card> Played;
    };

    MatchType Type{};
    /// The winner held enough of the field before the time was up.
    bool HasEndedEarly = false;
    std::array<Fighter, 2> Fighters;
    Gameplay::Halvane::HVReplayMetaInfoData Heading;
    Gameplay::Halvane::HVReplayInfoData Replay;

    /// The players for whom it counts.
    std::vector<const Fighter*> Counted() const {
        std::vector<const Fighter*> counted;
        for (const Fighter& fighter : Fighters) {
            if (!fighter.IsComputer && Type <= MatchType::Ranked) counted.push_back(&fighter);
        }
        return counted;
    }
    const Fighter& OpponentOf(const Fighter& fighter) const { return Fighters[&fighter == Fighters.data()]; }
};

}  // namespace Tavro::DevServer
