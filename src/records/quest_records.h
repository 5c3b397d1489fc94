/*
 * Declares the command numbers, answer codes, records and dictionaries of the quest service. Quest
 * records go through the record codec, while single numbers and times stand at fixed keys in
 * HVQuestPayload. Dictionaries can share a command only where their keys differ:
 * EventNextQuestTime and EventGetChangeQuestPeriod both use key 1, and Progress already contains
 * the key 4 of QuestId.
 */
#pragma once

#include <cstdint>
#include <string>

#include "foundation/enum_names.h"
#include "records/payload.h"

namespace Tavro::Gameplay::Halvane {

using Payload::WireArray;

namespace QuestCode {
// Each answer is its request plus 7, as ReqBuyQuest = 5 and RespBuyQuest = 12. Events follow no
// such rule.
enum : int16_t {
    ReqRetrieve = 0,
    ReqGetReward = 1,
    ReqChangeQuest = 2,
    ReqNextQuestTime = 3,
    ReqGetChangeQuestPeriod = 4,
    ReqBuyQuest = 5,
    ReqProgressByClient = 6,

    RespRetrieve = 7,
    RespGetReward = 8,
    RespChangeQuest = 9,
    RespNextQuestTime = 10,
    RespGetChangeQuestPeriod = 11,
    RespBuyQuest = 12,
    RespProgressByClient = 13,

    EventRetrieve = 14,
    EventNextQuestTime = 15,
    EventGetChangeQuestPeriod = 16,
    EventChangeQuest = 17,
    EventNewQuest = 18,
    EventProgress = 19,
};
}  // namespace QuestCode

// Travels as an int16_t at key 0. ParseRespError can also arise at the receiver, when AckPayload
// can't read that key.
TAVRO_ENUM(HVQuestAck, int16_t, Success = 0, ParseReqError = 1, ParseRespError = 2, NoPlayer = 3, NoData = 4,
           NoPlayerMiscData = 5, NoQuest = 6, CannotChangeQuestYet = 7, NoAttrData = 8, ProgressNotYet = 9,
           PayingCurrencyFailed = 10, GetNextQuestFailed = 11, ThisQuestCannotChange = 12, UnknownError = 13)

struct HVQuestInfoData {
    int32_t QuestId = 0;
    int32_t QuestProgress = 0;
    // Takes four bytes on the wire; making it a bool would shift every field after it.
    int32_t IsRead = 0;
    Foundation::DateTime CreateTime;

    TAVRO_FIELDS(QuestId, QuestProgress, IsRead, CreateTime)
};
std::string ToText(const HVQuestInfoData& quest);

// DataList can be absent as well as empty, and the codec keeps the two apart.
struct HVQuestInfoDataList {
    WireArray<HVQuestInfoData> DataList;

    TAVRO_FIELDS(DataList)
};

namespace HVQuestPayload {
using Foundation::DateTime;
using Payload::At;
using Payload::KeyedPayload;
using Resp = Payload::AckPayload<HVQuestAck>;
using QuestId = KeyedPayload<At<4, int32_t>>;
using QuestArg = KeyedPayload<At<6, int32_t>>;
using EventNextQuestTime =
    KeyedPayload<At<1, DateTime, "[HVQuestPayload.EventNextQuestTime.Parse] parse Time failed", int64_t>>;
/// The last change, and when the period began and ends.
using EventGetChangeQuestPeriod =
    KeyedPayload<At<1, DateTime, "[HVQuestPayload.EventGetChangeQuestPeriod.Parse] parse StartTime failed", int64_t>,
                 At<2, DateTime, "[HVQuestPayload.EventGetChangeQuestPeriod.Parse] parse StartTime failed", int64_t>,
                 At<3, DateTime, "[HVQuestPayload.EventGetChangeQuestPeriod.Parse] parse EndTime failed", int64_t>>;
/// A quest's id and its progress.
using Progress = KeyedPayload<At<4, int32_t, "[HVQuestPayload.Progress.Parse] parse QuestId failed">,
                              At<5, int32_t, "[HVQuestPayload.Progress.Parse] parse Progress failed">>;
}  // namespace HVQuestPayload

}  // namespace Tavro::Gameplay::Halvane
