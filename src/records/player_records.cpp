/*
 * Turns four player records into short texts of the form Type(first/second). For a queried profile
 * only the id and the name appear, so its cards, deck and win counts have to be printed separately
 * where they matter.
 */
#include "records/player_records.h"

#include "foundation/format.h"

namespace Tavro::Gameplay::Halvane {

using Foundation::Format;

std::string ToText(const HVWinCountInfoData& count) {
    return Format("HVWinCountInfoData({0}/{1})", count.StatisticsType, count.WinCount);
}

std::string ToText(const HVPlayerOnQueryInfoData& player) {
    return Format("HVPlayerOnQueryInfoData({0}/{1})", player.PlayerId, player.PlayerName);
}

std::string ToText(const HVVoucherInfoData& voucher) {
    return Format("HVVoucherInfoData({0}/{1})", voucher.VoucherId, voucher.VoucherNum);
}

std::string ToText(const HVHeadIconInfoData& icon) {
    return Format("HVHeadIconInfoData({0}/{1})", icon.HeadIconId, icon.Read);
}

}  // namespace Tavro::Gameplay::Halvane
