#pragma once

#include <cstdint>
#include <string>

#include "foundation/enum_names.h"
#include "records/payload.h"

namespace Tavro::Gameplay::Halvane {

using Payload::WireArray;

namespace ReplayCode {
enum : int16_t {
    ReqRetrieve = 0,
    ReqRetrieveRecommanded = 1,
    ReqGetOneReplay = 2,

    RespRetrieve = 3,
    RespRetrieveRecommanded = 4,
    RespGetOneReplay = 5,

    EventRetrieve = 6,
    EventRetrieveRecommanded = 7,
    EventGetOneReplay = 8,
    EventDump = 9,
};
}  // namespace ReplayCode

TAVRO_ENUM(HVReplayAck, int16_t, Success = 0, ParseReqError = 1, ParseRespError = 2, NoPlayer = 3, DbQueryError = 4,
           NoReplayData = 5, UnknownError = 6)

/// A battle to play back. The texts are battle records in their packed form.
struct HVReplayInfoData {
    int64_t ReplayId = 0;
    int32_t BattleStage = 0;
    int32_t MatchType = 0;
    std::string InitData;
    std::string CardData;
    std::string ReplayData;
    std::string EmojiData;

    TAVRO_FIELDS(ReplayId, BattleStage, MatchType, InitData, CardData, ReplayData, EmojiData)
};

/// A battle in the list of those that can be played back.
struct HVReplayMetaInfoData {
    int64_t ReplayId = 0;
    int32_t MatchType = 0;
    int32_t WinnerCamp = 0;  ///< an HVCamp
    int64_t PlayerId1 = 0;
    int64_t PlayerId2 = 0;
    std::string InitData;
    std::string CardData;
    std::string ResultData;
    Foundation::DateTime CreateTime;
    bool IsExpired = false;
    int64_t PlayerHeadIconId1 = 0;
    int64_t PlayerHeadIconId2 = 0;

    TAVRO_FIELDS(ReplayId, MatchType, WinnerCamp, PlayerId1, PlayerId2, InitData, CardData, ResultData, CreateTime,
                 IsExpired, PlayerHeadIconId1, PlayerHeadIconId2)
};
std::string ToText(const HVReplayMetaInfoData& replay);

struct HVReplayMetaListInfoData {
    WireArray<HVReplayMetaInfoData> DataList;

    TAVRO_FIELDS(DataList)
};

namespace HVReplayPayload {
using Payload::At;
using Payload::KeyedPayload;
using ReqReplayId = KeyedPayload<At<1, int64_t>>;
using Resp = Payload::AckPayload<HVReplayAck>;
/// The replay's data and the server's own dump of the battle.
using EventDump = KeyedPayload<At<2, std::string>, At<3, std::string>>;
}  // namespace HVReplayPayload

}  // namespace Tavro::Gameplay::Halvane
