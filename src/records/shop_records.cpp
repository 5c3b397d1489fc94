/*
 * Gives rewards and purchase limits a short text, with list sizes in place of the items.
 */
#include "records/shop_records.h"

#include "foundation/format.h"

namespace Tavro::Gameplay::Halvane {

using Foundation::Format;

// Two items, one changed card and pool 7 give "HVCardPackRewardInfoDataList(2/1/PoolId-7)".
std::string ToText(const HVCardPackRewardInfoDataList& reward) {
    return Format("HVCardPackRewardInfoDataList({0}/{1}/PoolId-{2})", reward.DataList.size(),
                  reward.UpdatedCardList.size(), reward.PoolId);
}

std::string ToText(const HVShopLimitNumInfoData& limit) {
    return Format("HVShopLimitNumInfoData({0}/{1})", limit.ShopId, limit.ShoppedNum);
}

}  // namespace Tavro::Gameplay::Halvane
