#pragma once

#include "devserver/rules/tables.h"
#include "records/player_records.h"
#include "records/player_states.h"

/// Rank scores, and the stages to which they lead.
namespace Tavro::DevServer {

/// An ArenaSeasonRewardState.
enum SeasonState : int32_t { HaventFought = 0, Fought = 1, RewardAvailable = 2 };

/// By Elo's rule, with the weights of the player's stage. A win is always worth something.
int32_t ScoreChange(const Rows::RankSettingAttrData& stage, int32_t score, int32_t opponentScore, bool hasWon,
                    bool isAgainstComputer);

/// With the stage and the best marks that follow from it; never below 0.
void SetRankScore(const Tables& tables, Gameplay::Halvane::HVMiscDataInfoData& progress, int32_t score);

}  // namespace Tavro::DevServer
