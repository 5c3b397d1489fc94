/*
 * Makes one encoded sample for each record type in a list: an empty record is filled by overloads
 * that call each other down to the single values, then serialized, and paired with a function that
 * decodes and encodes such bytes again. That function carries the record's type inside it, so a
 * caller can compare bytes without naming the type. Each record gets a new generator with the
 * default seed, so the values are the same on every run.
 */
#include "support/net/record_samples.h"

#include <optional>
#include <random>
#include <tuple>
#include <type_traits>

#include "foundation/type_name.h"
#include "records/announce_records.h"
#include "records/battle_records.h"
#include "records/billboard_records.h"
#include "records/board_records.h"
#include "records/guild_records.h"
#include "records/match_records.h"
#include "records/player_records.h"
#include "records/presence_records.h"
#include "records/quest_records.h"
#include "records/replay_records.h"
#include "records/room_records.h"
#include "records/shop_records.h"

namespace Tavro::Gameplay {

using namespace Halvane;
using namespace Payload;

namespace {

/// Fills every field with values of its own, so that two fields that changed places would show.
class RecordFiller {
public:
    template <class T>
    void Fill(T& value) {
        if constexpr (Record<T>) {
            // The comma fold runs from left to right, so the fields take their values from the
            // generator in the order in which WithFields hands them over.
            value.WithFields([this](auto&... fields) { (Fill(fields), ...); });
            // The cast is to a reference, so the inherited part of this very record is filled; a
            // cast to the plain type would fill a copy and lose it.
            if constexpr (requires { typename T::Base; }) Fill(static_cast<typename T::Base&>(value));
        } else if constexpr (std::is_same_v<T, bool>) {
            value = Next() % 2 != 0;
        } else if constexpr (std::is_same_v<T, std::string>) {
            // The first character takes three bytes in UTF-8, so a length counted in characters
            // instead of bytes would show.
            value = "火" + std::to_string(Next());
        } else if constexpr (std::is_same_v<T, Foundation::DateTime>) {
            value = Foundation::DateTime(static_cast<int64_t>(Next()));
        } else {
            // Fifteen bits are kept, 0 to 32767, so a signed 16-bit field holds the number and
            // never turns negative: a draw of 0x18005 becomes 5. A field of one byte keeps the low
            // byte, so 0x1234 becomes 0x34.
            value = static_cast<T>(Next() & 0x7FFF);
        }
    }
    template <class R>
    void Fill(std::optional<R>& record) {
        // The record is created first, so an optional one is always present in the sample, at any
        // depth.
        Fill(record.emplace());
    }
    template <class T>
    void Fill(WireArray<T>& array) {
        array = std::vector<T>(3);
        for (auto& item : array)
            Fill(item);
    }

private:
    uint32_t Next() { return _random(); }
    std::mt19937 _random;
};

template <class... R>
std::vector<RecordSample> Sample() {
    // The argument is an empty optional that only tells the lambda the type, since One is deduced
    // from it. Filling then puts a record inside.
    const auto one = []<class One>(std::optional<One> record) {
        RecordFiller().Fill(record);
        return RecordSample{Foundation::ShortTypeName<One>(), PayloadSerializer::Serialize(record),
                            [](std::span<const uint8_t> bytes) {
                                return PayloadSerializer::Serialize(PayloadSerializer::Deserialize<One>(bytes));
                            }};
    };
    // A braced list is evaluated from left to right, so the samples stand in the order of the type
    // list.
    return {one(std::optional<R>())...};
}

}  // namespace

// A record type gets a sample only by being named here, so a new one has to be added to the list.
std::vector<RecordSample> SampleRecords() {
    return Sample<
        HVBattleCardInfoData, HVPlayerInfoData, HVInitInfoData, HVPlayerBattleStatusInfoData,
        HVAllPlayerBattleStatusInfoData, HVDeployInfoData, HVTickInfoData, HVPlayerTickInfoData, HVTickFullInfoData,
        HVDeployCmdQueueInfoData, HVBattlePlayerMiscInfoData, HVBattleMiscInfoData, HVReinitInfoData,
        HVBattleResultInfoData, HVCardInfoData, HVCardInfoDataWithExtraOrb, HVCardInitInfoData, HVDeckInfoData,
        HVDeckInitInfoData, HVPvpRoomReqCreateInfoData, HVPvpRoomReqJoinInfoData, HVPvpRoomReqLeaveInfoData,
        HVPvpRoomReqGetListInfoData, HVPvpRoomReqStartMatchInfoData, HVPvpRoomReqSetReadyInfoData,
        HVPvpRoomReqCreateTournamentKeyInfoData, HVPvpRoomReqCreateTournamentInfoData,
        HVPvpRoomReqQueryTournamentInfoData, HVPvpRoomReqJoinTournamentInfoData, HVPvpRoomReqCheckOwnRoomInfoData,
        HVPvpRoomRespInfoDataBase, HVPvpRoomRespCreateTournamentKeyInfoDataBase, HVPvpRoomEventInfoInfoData,
        HVPvpRoomEventSomeoneJoinInfoData, HVPvpRoomEventSomeoneLeaveInfoData, HVPvpRoomEventGetListInfoData,
        HVPvpRoomEventMemberUpdateInfoData, HVGuildPlayerInfoData, HVGuildInfoData, HVGuildReqCreateInfoData,
        HVGuildReqJoinInfoData, HVGuildReqQuitInfoData, HVGuildReqSearchInfoData, HVGuildReqGetDataInfoData,
        HVGuildReqGetListInfoData, HVGuildReqSetPrivilegeInfoData, HVGuildReqKickMemberInfoData,
        HVGuildReqSetConfigInfoData, HVGuildReqGetRewardInfoData, HVGuildRespCreateInfoData, HVGuildRespJoinInfoData,
        HVGuildRespQuitInfoData, HVGuildRespSearchInfoData, HVGuildRespGetDataInfoData, HVGuildRespGetListInfoData,
        HVGuildRespSetPrivilegeInfoData, HVGuildRespKickMemberInfoData, HVGuildRespSetConfigInfoData,
        HVGuildRespGetRewardInfoData, HVPlayerActivityData, HVPlayerActivityReqSearchInfoData,
        HVPlayerActivityRespSearchInfoData, HVMiscDataInfoData, HVWinCountInfoData, HVWinCountInfoDataList,
        HVPlayerOnQueryInfoData, HVScenarioInfoData, HVCurrencyInfoData, HVVoucherInfoData, HVVoucherInfoDataList,
        HVHeadIconInfoData, HVHeadIconListInfoData, HVCardPackRewardInfoData, HVCardPackRewardInfoDataList,
        HVShopLimitNumInfoData, HVShopLimitNumInfoDataList, HVQuestInfoData, HVQuestInfoDataList, HVMatchPayloadResp,
        HVObserverPayloadResp, HVReplayInfoData, HVReplayMetaInfoData, HVReplayMetaListInfoData,
        HVBillboardBaseInfoData, HVBillboardRankScoreInfoData, HVBillboardWinCountInfoData,
        HVBillboardRankScoreInfoDataList, HVBillboardWinCountInfoDataList, ArticleData>();
}

}  // namespace Tavro::Gameplay
