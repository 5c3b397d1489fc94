#pragma once

#include <cstdint>
#include <string>

#include "foundation/enum_names.h"
#include "records/card_records.h"
#include "records/payload.h"

/// The currency shop, the purchase limits, and what the player receives.
namespace Tavro::Gameplay::Halvane {

namespace CurrencyShopCode {
enum : int16_t {
    ReqShop = 0,
    RespShop = 1,
};
}  // namespace CurrencyShopCode

namespace ShopCommonCode {
enum : int16_t {
    ReqRetrieveNumLimit = 0,
    RespRetrieveNumLimit = 1,
    EventRetrieveNumLimit = 2,
};
}  // namespace ShopCommonCode

TAVRO_ENUM(HVCurrencyShopAck, int16_t, Success = 0, ParseReqError = 1, ParseRespError = 2, NoPlayer = 3,
           InvalidShopType = 4, InvalidShopId = 5, CannotUseThisShopType = 6, PropertyNotEnough = 7,
           ShopResultFailed = 8, GiveProductFailed = 9, NotInTimeLimit = 10, NoNumLimitData = 11, NumLimitExceeded = 12,
           IsLockedShopId = 13, UnknownError = 14)

TAVRO_ENUM(HVShopCommonAck, int16_t, Success = 0, ParseReqError = 1, ParseRespError = 2, NoPlayer = 3,
           NoNumLimitData = 4, UnknownError = 5)

/// One item received.
struct HVCardPackRewardInfoData {
    int32_t RewardType = 0;  ///< an HVRewardType
    int32_t RewardId = 0;    ///< a card's id, or an HVCurrencyType
    int32_t Amount = 0;

    TAVRO_FIELDS(RewardType, RewardId, Amount)
};

struct HVCardPackRewardInfoDataList {
    WireArray<HVCardPackRewardInfoData> DataList;
    WireArray<HVCardInfoDataWithExtraOrb> UpdatedCardList;  ///< the owned cards that the reward changed
    int32_t CardPackType = 0;
    int32_t CardPackId = 0;
    int32_t PoolId = 0;  ///< the draw pool

    TAVRO_FIELDS(DataList, UpdatedCardList, CardPackType, CardPackId, PoolId)
};
std::string ToText(const HVCardPackRewardInfoDataList& reward);

/// How often the player has bought something that is limited.
struct HVShopLimitNumInfoData {
    int32_t ShopId = 0;
    int32_t ShoppedNum = 0;
    Foundation::DateTime LastRefreshTime;

    TAVRO_FIELDS(ShopId, ShoppedNum, LastRefreshTime)
};
std::string ToText(const HVShopLimitNumInfoData& limit);

struct HVShopLimitNumInfoDataList {
    WireArray<HVShopLimitNumInfoData> DataList;

    TAVRO_FIELDS(DataList)
};

namespace HVCurrencyShopPayload {
/// Shop type and shop id.
using ReqShop = Payload::KeyedPayload<Payload::At<1, int32_t>, Payload::At<2, int32_t>>;
using Resp = Payload::AckPayload<HVCurrencyShopAck>;
}  // namespace HVCurrencyShopPayload

namespace HVShopCommonPayload {
using Resp = Payload::AckPayload<HVShopCommonAck>;
}

}  // namespace Tavro::Gameplay::Halvane
