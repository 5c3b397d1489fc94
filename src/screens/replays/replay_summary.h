#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "battle/session/replay_agent.h"
#include "records/battle_records.h"

namespace Tavro::Gameplay::Halvane {

/// What a replay's record tells of one fighter.
struct ReplayFighter {
    std::string Name;
    uint8_t CampId = 0;
    int32_t Profession = 0, Cells = 0;
    std::vector<HVBattleCardInfoData> Cards;
};

/// That player first, if they fought. None for a fighter whom the record lacks or whose texts can't be read.
std::array<std::optional<ReplayFighter>, 2> FightersOf(const HVReplayMetaInfoData& replay, int64_t playerId);

/// In per cent.
std::string TerritoryShareText(int32_t cells, int32_t cellsOfField);
std::string ReplayAgeText(Foundation::TimeSpan age);

}  // namespace Tavro::Gameplay::Halvane
