#pragma once

#include <cstdint>
#include <string>

#include "foundation/enum_names.h"
#include "records/payload.h"

/// The leaderboards.
namespace Tavro::Gameplay::Halvane {

using Payload::WireArray;

/// The answer about this season's rank has the number of its request.
namespace BillboardCode {
enum : int16_t {
    ReqRetrieve = 0,
    ReqGetSelfRankScoreBySeason = 1,
    ReqGetSelfWinCountBySeason = 2,
    ReqGetSelfRankThisSeason = 3,

    RespGetSelfRankThisSeason = 3,
    RespRetrieve = 4,
    RespGetSelfRankScoreBySeason = 5,
    RespGetSelfWinCountBySeason = 6,

    EventRetrieve = 8,
    EventGetSelfRankScoreBySeason = 9,
    EventGetSelfWinCountBySeason = 10,
    EventGetSelfRankThisSeason = 11,
};
}  // namespace BillboardCode

TAVRO_ENUM(HVBillboardAck, int16_t, Success = 0, ParseReqError = 1, ParseRespError = 2, NoPlayer = 3, NoData = 4,
           Calculating = 5, DbError = 6, UnknownError = 7)

/// What every row of a board shows.
struct HVBillboardBaseInfoData {
    int32_t Rank = 0;
    int64_t PlayerId = 0;
    std::string PlayerName;
    int64_t GuildId = 0;
    std::string GuildName;
    int32_t PlayerIcon = 0;

    TAVRO_FIELDS(Rank, PlayerId, PlayerName, GuildId, GuildName, PlayerIcon)
};

struct HVBillboardRankScoreInfoData : HVBillboardBaseInfoData {
    int32_t RankScore = 0;

    using Base = HVBillboardBaseInfoData;
    TAVRO_SOME_FIELDS(RankScore)
};
std::string ToText(const HVBillboardRankScoreInfoData& row);

struct HVBillboardWinCountInfoData : HVBillboardBaseInfoData {
    int32_t WinCount = 0;

    using Base = HVBillboardBaseInfoData;
    TAVRO_SOME_FIELDS(WinCount)
};
std::string ToText(const HVBillboardWinCountInfoData& row);

struct HVBillboardRankScoreInfoDataList {
    WireArray<HVBillboardRankScoreInfoData> DataList;

    TAVRO_FIELDS(DataList)
};

struct HVBillboardWinCountInfoDataList {
    WireArray<HVBillboardWinCountInfoData> DataList;

    TAVRO_FIELDS(DataList)
};

namespace HVBillboardPayload {
using Payload::At;
using Payload::KeyedPayload;
constexpr int32_t RankScoreBoard = 1001;
/// The board, and whether last season's is meant. Every other board has the number of an HVProfession, whose wins it
/// counts.
using ReqRetrieve = KeyedPayload<At<1, int32_t>, At<2, bool, "", uint8_t>>;
using ReqIsLastSeason = KeyedPayload<At<2, bool, "", uint8_t>>;
using Resp = Payload::AckPayload<HVBillboardAck>;
using EventRankScore = KeyedPayload<At<3, int32_t, "[HVBillboardPayload.EventRankScore.Parse] parse RankScore failed">>;
using EventRank = KeyedPayload<At<4, int32_t, "[HVBillboardPayload.EventRank.Parse] parse Rank failed">>;
}  // namespace HVBillboardPayload

}  // namespace Tavro::Gameplay::Halvane
