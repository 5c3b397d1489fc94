/*
 * Works out how far a match moves a rank score, and stores a score with all that depends on it.
 * ScoreChange returns only the difference, while SetRankScore takes the whole new score.
 */
#include "devserver/rules/ladder.h"

#include <algorithm>
#include <cmath>

namespace Tavro::DevServer {

int32_t ScoreChange(const Rows::RankSettingAttrData& stage, int32_t score, int32_t opponentScore, bool hasWon,
                    bool isAgainstComputer) {
    // The expected share of wins: 0.5 for equal scores, 1/11 against an opponent 400 points
    // higher. At 0.5, a weight of 32 moves 16 points.
    const double expected = 1 / (1 + std::pow(10.0, (static_cast<double>(opponentScore) - score) / 400));
    if (!hasWon)
        return -static_cast<int32_t>(std::lround((isAgainstComputer ? stage.AILoseK : stage.LoseK) * expected));
    const int32_t weight = isAgainstComputer ? stage.AIWinK : stage.WinK;
    return std::max(static_cast<int32_t>(std::lround(weight * (1 - expected))), 1);
}

void SetRankScore(const Tables& tables, Gameplay::Halvane::HVMiscDataInfoData& progress, int32_t score) {
    progress.RankScore = std::clamp(score, 0, 999'999);
    progress.RankStage = 1;
    // The last row that fits wins, so the rows must ascend by RankMin.
    for (const auto& stage : tables.Stages.Data()) {
        if (stage.RankMin <= progress.RankScore) progress.RankStage = stage.ID;
    }
    progress.RankStageMax = std::max(progress.RankStageMax, progress.RankStage);
    progress.RankScoreMaxThisSeason = std::max(progress.RankScoreMaxThisSeason, progress.RankScore);
    progress.RankScoreMaxAllTime = std::max(progress.RankScoreMaxAllTime, progress.RankScore);
}

}  // namespace Tavro::DevServer
