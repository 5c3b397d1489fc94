#pragma once

#include "devserver/rules/item.h"
#include "devserver/world/world.h"
#include "records/billboard_records.h"

/// Ranked play over time: the boards, and what the end of a season does.
namespace Tavro::DevServer::Seasons {

/// The board of rank scores; every other is that of a profession's wins.
using Gameplay::Halvane::HVBillboardPayload::RankScoreBoard;

struct Standing {
    int64_t PlayerId = 0;
    int32_t Score = 0;
};

/// When the calendar shows another season than the store: keeps the boards, lowers the scores, and lays out the
/// rewards.
void TurnIfDue(World& world);

/// The best first.
std::vector<Standing> Top(World& world, int32_t board, bool isLastSeason, int32_t count);
int32_t ScoreOf(World& world, int64_t playerId, int32_t board, bool isLastSeason);
/// On this season's board of rank scores, from 1; 0 without a score.
int32_t PlaceOf(World& world, const Player& player);
/// Each rank stage that is new to the player sends a ticket for its pack.
void Score(World& world, Player& player, int32_t score);
void CountWin(World& world, int64_t playerId, int32_t profession);

/// No screen asks for the last season's reward. So its ticket comes by mail, which also tells what became of the score.
void SendReward(World& world, Player& player);
/// The last season's reward, which is then no longer there; empty when there is none.
Loot TakeReward(World& world, Player& player);

}  // namespace Tavro::DevServer::Seasons
