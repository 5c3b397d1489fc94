/*
 * Renders leaderboard rows as short texts: player id, then rank, then the figure that the derived
 * row adds to its base.
 */
#include "records/billboard_records.h"

#include "foundation/format.h"

namespace Tavro::Gameplay::Halvane {

using Foundation::Format;

std::string ToText(const HVBillboardRankScoreInfoData& row) {
    return Format("HVBillboardRankScoreInfoData({0}/{1}/{2})", row.PlayerId, row.Rank, row.RankScore);
}

std::string ToText(const HVBillboardWinCountInfoData& row) {
    return Format("HVBillboardWinCountInfoData({0}/{1}/{2})", row.PlayerId, row.Rank, row.WinCount);
}

}  // namespace Tavro::Gameplay::Halvane
