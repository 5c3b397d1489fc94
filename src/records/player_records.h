/*
 * Declares the command numbers, answer codes, records and parameter dictionaries of the
 * player-progress and head-icon services. PayloadSerializer writes a record's members in the order
 * of its TAVRO_FIELDS, without names, so both ends need the same list. Larger records nest smaller
 * ones as optional values or WireArrays, which can travel as absent. The dictionaries in
 * HVMiscDataPayload use keys that don't overlap, so one command can combine several of them,
 * whereas HVMiscDataRespPayloadHelper accepts only a dictionary with exactly one entry.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "foundation/enum_names.h"
#include "records/card_records.h"
#include "records/payload.h"

namespace Tavro::Gameplay::Common {

// EventGetAccountPriority carries this as an int16_t, although the enumeration is 32 bits wide. A
// new value therefore has to fit in 16 bits: 70000 would arrive as 4464.
TAVRO_ENUM(AccountPriority, int32_t, Normal = 0, Gm = 1, Admin = 2)

}  // namespace Tavro::Gameplay::Common

/// The player-progress service and the head-icon service.
namespace Tavro::Gameplay::Halvane {

namespace MiscDataCode {
// Where a request and an answer share a name, the answer is the request plus 20: ReqPing = 1 gives
// RespPing = 21. A new pair should keep that distance, and existing numbers must stay, since both
// ends compare them.
enum : int16_t {
    ReqRetrieve = 0,
    ReqPing = 1,
    ReqRetrieveWinCount = 2,
    ReqChangeName = 3,
    ReqRetrieveVoucher = 4,
    ReqRetrieveServerTime = 5,
    ReqGetAccountPriority = 6,
    ReqQueryPlayer = 7,
    ReqGetDailyReward = 8,
    ReqGetGridReward = 9,
    ReqGetNewbieReward = 10,
    // Number 11 is left out on the request side; its counterpart 31 is RespGetGuildReward.
    ReqSetTutorialProgress = 12,
    ReqPassScenarioLevel = 13,
    ReqGetScenarioLevelReward = 14,
    ReqSetVarskBound = 15,
    ReqGetSeasonReward = 16,
    ReqExeLoginGmCmds = 17,
    ReqReadRankStageMax = 18,
    // Has no answer code: 19 + 20 would be 39, which is EventRetrieve.
    ReqSetValidPlayer = 19,

    RespRetrieve = 20,
    RespPing = 21,
    RespRetrieveWinCount = 22,
    RespChangeName = 23,
    RespRetrieveVoucher = 24,
    RespRetrieveServerTime = 25,
    RespGetAccountPriority = 26,
    RespQueryPlayer = 27,
    RespGetDailyReward = 28,
    RespGetGridReward = 29,
    RespGetNewbieReward = 30,
    RespGetGuildReward = 31,
    RespSetTutorialProgress = 32,
    RespPassScenarioLevel = 33,
    RespGetScenarioLevelReward = 34,
    RespSetVarskBound = 35,
    RespGetSeasonReward = 36,
    RespExeLoginGmCmds = 37,
    RespReadRankStageMax = 38,

    // Events keep no fixed distance from their requests: EventRetrieve is 39 above its request,
    // EventRetrieveWinCount 40 above. Look them up by name instead of computing them.
    EventRetrieve = 39,
    EventRetrieveWinCount = 42,
    EventCurrency = 43,
    EventReward = 44,
    EventRetrieveVoucher = 45,
    EventOneVoucher = 46,
    EventRetrieveServerTime = 47,
    EventGetAccountPriority = 48,
    EventQueryPlayer = 49,
    EventScenarioState = 52,
};
}  // namespace MiscDataCode

// HVMiscDataRespPayloadHelper carries this as an int32_t at key 0, while head-icon answers use an
// int16_t. Its ParsePayload clears the output first, and a cleared code is 0, the same as Success,
// so the returned bool must be checked before the code is used.
TAVRO_ENUM(HVMiscDataAck, int16_t, Success = 0, ParseReqError = 1, ParseRespError = 2, NoPlayer = 3, NoData = 4,
           NoMiscData = 5, NoDeckData = 6, NoWinCountData = 7, NoCardData = 8, CardDataNotEnough = 9,
           CheckValidStringFailed = 10, UseNameFailed = 11, DbError = 12, GetRewardCoolingDown = 13,
           GetRewardNotCompleted = 14, GetRewardError = 15, GetRewardFailed = 16, NoScenarioData = 17,
           AlreadyGetScenarioReward = 18, InvalidScenarioState = 19, GetScenarioRewardFailed = 20, InChangeNameCd = 21,
           AlreadyGiveVarskBoundReward = 22, SendVarskBoundRewardFailed = 23, CannotGetSeasonReward = 24,
           NoSeasonRewardRankId = 25, NoSeasonRewardData = 26, GiveSeasonRewardFailed = 27, NoEventRewardData = 28,
           AccountPriorityTooLow = 29, PlayerIsBanned = 30, UnknownError = 31)

namespace HeadIconCode {
// Each answer is its request plus 3, as ReqSelect = 2 and RespSelect = 5. EventAdd has no request
// of its own.
enum : int16_t {
    ReqRetrieve = 0,
    ReqRead = 1,
    ReqSelect = 2,

    RespRetrieve = 3,
    RespRead = 4,
    RespSelect = 5,

    EventRetrieve = 6,
    EventAdd = 7,
};
}  // namespace HeadIconCode

// AckPayload::Parse returns ParseRespError itself when key 0 can't be read, so that code doesn't
// have to come from the server, and the enumerator must keep this name for the template to
// compile.
TAVRO_ENUM(HVHeadIconAck, int16_t, Success = 0, ParseReqError = 1, ParseRespError = 2, NoPlayer = 3, NoData = 4,
           InvalidIconId = 5, UnknownError = 6)

/// The player's own record.
struct HVMiscDataInfoData {
    int32_t RankScore = 0;
    int32_t RankScoreMaxThisSeason = 0;
    int32_t RankScoreMaxAllTime = 0;
    Foundation::DateTime RankScoreNextRefreshTime;
    int32_t RankStage = 0;
    int32_t RankStageMax = 0;
    int32_t RankStageMaxRead = 0;  ///< the highest rank stage that the player has been shown
    bool IsValidPlayer = false;
    int64_t Dust = 0;  ///< Orb
    int64_t Money = 0;
    int64_t Diamond = 0;
    int64_t PurchaseDiamond = 0;
    int64_t FreeDiamond = 0;
    Foundation::DateTime LastChangeQuestTime;
    Foundation::DateTime MaxCreateQuestTime;
    int32_t DailyRewardLevel = 0;
    Foundation::DateTime DailyRewardTime;
    int32_t GridRewardProgress = 0;
    Foundation::DateTime GridRewardTime;
    int32_t NewbieRewardLevel = 0;
    Foundation::DateTime NewbieRewardTime;
    Foundation::DateTime GuildRewardTime;
    int32_t TutorialProgress = 0;
    int32_t ScenarioProgressMain = 0;
    int32_t ScenarioProgressSub = 0;
    // Holds a StoryState for the newest section: 1 means that it is won and its reward still
    // waits, 2 that the reward was taken.
    int32_t ScenarioProgressState = 0;
    int32_t DailyWinRewardCount = 0;
    Foundation::DateTime DailyWinRewardLastChange;
    Foundation::DateTime LastChangeNameTime;
    int64_t GuildId = 0;
    int32_t GuildPrivilege = 0;           ///< an HVGuildPrivilege
    bool IsGiveVarskBoundReward = false;  ///< the reward for binding a member account was given
    int32_t ArenaSeasonRewardState = 0;
    int32_t ArenaSeasonRewardSeason = 0;
    int32_t ArenaSeasonRewardRankStage = 0;
    int32_t SelectedHeadIconId = 0;

    // The compiler rejects this list when its length differs from the number of members, but not
    // when two names are swapped, because the structured binding goes by position. A swap changes
    // the order on the wire: with Money and Diamond exchanged at one end only, each would arrive
    // as the other.
    TAVRO_FIELDS(RankScore, RankScoreMaxThisSeason, RankScoreMaxAllTime, RankScoreNextRefreshTime, RankStage,
                 RankStageMax, RankStageMaxRead, IsValidPlayer, Dust, Money, Diamond, PurchaseDiamond, FreeDiamond,
                 LastChangeQuestTime, MaxCreateQuestTime, DailyRewardLevel, DailyRewardTime, GridRewardProgress,
                 GridRewardTime, NewbieRewardLevel, NewbieRewardTime, GuildRewardTime, TutorialProgress,
                 ScenarioProgressMain, ScenarioProgressSub, ScenarioProgressState, DailyWinRewardCount,
                 DailyWinRewardLastChange, LastChangeNameTime, GuildId, GuildPrivilege, IsGiveVarskBoundReward,
                 ArenaSeasonRewardState, ArenaSeasonRewardSeason, ArenaSeasonRewardRankStage, SelectedHeadIconId)
};

// One win counter. A StatisticsType of 101 or 102 is a WinKind, and other values belong to a
// profession, so {102, 40} means 40 wins under AllWins.
struct HVWinCountInfoData {
    int32_t StatisticsType = 0;  ///< which kind of win is counted
    int32_t WinCount = 0;

    TAVRO_FIELDS(StatisticsType, WinCount)
};
std::string ToText(const HVWinCountInfoData& count);

// Wrapping the array in a record adds a presence byte. A list with one counter is written as 1 for
// the list, 1 for DataList, the count 1, 1 for the counter, and then its two numbers.
struct HVWinCountInfoDataList {
    WireArray<HVWinCountInfoData> DataList;

    TAVRO_FIELDS(DataList)
};

/// Another player's public profile.
struct HVPlayerOnQueryInfoData {
    int64_t PlayerId = 0;
    std::string PlayerName;
    int64_t CardCount = 0;
    // An absent record travels as a single 0 byte and is read back as an empty optional, so test
    // it before use; the same holds for Deck and WinCountList.
    std::optional<HVMiscDataInfoData> MiscData;
    std::optional<HVDeckInfoData> Deck;
    // Absent and empty are different states here: an absent array is one 0 byte, an empty one is a
    // 1 followed by a count of 0. A default-constructed WireArray is absent.
    WireArray<HVCardInfoData> CardList;
    std::optional<HVWinCountInfoDataList> WinCountList;
    int32_t RankScoreRank = 0;  ///< the place on the rank-score board

    TAVRO_FIELDS(PlayerId, PlayerName, CardCount, MiscData, Deck, CardList, WinCountList, RankScoreRank)
};
std::string ToText(const HVPlayerOnQueryInfoData& player);

/// How far the player is in the story.
struct HVScenarioInfoData {
    int32_t ProgressMain = 0;
    int32_t ProgressSub = 0;
    int32_t ProgressState = 0;

    TAVRO_FIELDS(ProgressMain, ProgressSub, ProgressState)
};

// The amount is the new total and not the change, so a receiver replaces its figure: after 450, a
// message with 500 means 500 and not 950.
struct HVCurrencyInfoData {
    int32_t CurrencyType = 0;    ///< an HVCurrencyType
    int64_t CurrencyAmount = 0;  ///< what the player has now

    TAVRO_FIELDS(CurrencyType, CurrencyAmount)
};

struct HVVoucherInfoData {
    int32_t VoucherId = 0;
    int64_t VoucherNum = 0;  ///< how many the player has

    TAVRO_FIELDS(VoucherId, VoucherNum)
};
std::string ToText(const HVVoucherInfoData& voucher);

// Vouchers sent as absent become gaps and not elements. If three entries arrive and the second is
// absent, size() is 2, and the gap is kept so that writing the list again gives three entries.
struct HVVoucherInfoDataList {
    WireArray<HVVoucherInfoData> DataList;

    TAVRO_FIELDS(DataList)
};

struct HVHeadIconInfoData {
    int32_t HeadIconId = 0;
    bool Read = false;  ///< the player has seen it

    TAVRO_FIELDS(HeadIconId, Read)
};
std::string ToText(const HVHeadIconInfoData& icon);

// Each icon has its own presence byte inside DataList, besides the byte of the array and that of
// this record.
struct HVHeadIconListInfoData {
    WireArray<HVHeadIconInfoData> DataList;

    TAVRO_FIELDS(DataList)
};

using HVMiscDataRespPayloadHelper = Payload::ExactPayload<"HVMiscDataRespPayloadHelper", "  Failed to try get ",
                                                          Payload::Entry<HVMiscDataAck, "Result", int32_t>>;

namespace HVMiscDataPayload {
using Payload::At;
using Payload::KeyedPayload;
using ChangeName = KeyedPayload<At<0, std::string>>;
using PlayerId = KeyedPayload<At<4, int64_t>>;
using TutorialProgress = KeyedPayload<At<5, int32_t>>;
/// The server's local time and its UTC time.
using EventRetrieveServerTime =
    KeyedPayload<At<1, Foundation::DateTime, "", int64_t>, At<2, Foundation::DateTime, "", int64_t>>;
using EventGetAccountPriority = KeyedPayload<At<3, Common::AccountPriority, "", int16_t>>;
}  // namespace HVMiscDataPayload

namespace HVHeadIconPayload {
using Resp = Payload::AckPayload<HVHeadIconAck>;
using HeadIconId =
    Payload::KeyedPayload<Payload::At<1, int32_t, "[HVHeadIconPayload.HeadIconId.Parse] parse HeadIconId failed">>;
}  // namespace HVHeadIconPayload

}  // namespace Tavro::Gameplay::Halvane
