#pragma once

#include <cstdint>

namespace Tavro::Gameplay::Halvane {

// What the plain numbers in a player's records stand for, at both ends.

/// HVMiscDataInfoData::ScenarioProgressState: of the newest section of the story.
enum StoryState : int32_t { NotWon = 0, RewardWaits = 1, RewardTaken = 2 };

/// HVWinCountInfoData::StatisticsType: the counts that are no profession's.
enum WinKind : int32_t { EarlyWins = 101, AllWins = 102 };

}  // namespace Tavro::Gameplay::Halvane
