#include <gtest/gtest.h>

#include <random>
#include <type_traits>

#include "foundation/digest.h"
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

namespace {

using namespace Tavro::Foundation;
using namespace Tavro::Gameplay::Halvane;
using namespace Tavro::Gameplay::Payload;

/// Fills every field with values of its own, so that two fields that changed places would show.
class Filler {
public:
    template <class T>
    void Fill(T& value) {
        if constexpr (Record<T>) {
            std::apply([this](auto&... fields) { (Fill(fields), ...); }, value.Fields());
            if constexpr (requires { typename T::Base; }) Fill(static_cast<typename T::Base&>(value));
        } else if constexpr (std::is_same_v<T, bool>) {
            value = Next() % 2 != 0;
        } else if constexpr (std::is_same_v<T, std::string>) {
            value = "火" + std::to_string(Next());
        } else if constexpr (std::is_same_v<T, DateTime>) {
            value = DateTime(static_cast<int64_t>(Next()));
        } else {
            value = static_cast<T>(Next() & 0x7FFF);
        }
    }
    template <class R>
    void Fill(std::optional<R>& record) {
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

template <class R>
class EveryRecord : public testing::Test {};

/// Every record that is the whole payload of a command; together they contain all others.
using Records = testing::Types<
    HVInitInfoData, HVReinitInfoData, HVAllPlayerBattleStatusInfoData, HVBattleMiscInfoData, HVBattleResultInfoData,
    HVTickFullInfoData, HVDeployCmdQueueInfoData, HVCardInfoDataWithExtraOrb, HVCardInitInfoData, HVDeckInfoData,
    HVDeckInitInfoData, HVPvpRoomReqCreateInfoData, HVPvpRoomReqJoinInfoData, HVPvpRoomRespInfoDataBase,
    HVPvpRoomRespCreateTournamentKeyInfoDataBase, HVPvpRoomEventInfoInfoData, HVPvpRoomEventSomeoneJoinInfoData,
    HVPvpRoomEventGetListInfoData, HVGuildReqCreateInfoData, HVGuildReqSetPrivilegeInfoData,
    HVGuildReqSetConfigInfoData, HVGuildRespJoinInfoData, HVGuildRespSearchInfoData, HVGuildRespGetDataInfoData,
    HVPlayerActivityReqSearchInfoData, HVPlayerActivityRespSearchInfoData, HVMiscDataInfoData, HVCurrencyInfoData,
    HVVoucherInfoDataList, HVScenarioInfoData, HVPlayerOnQueryInfoData, HVHeadIconListInfoData,
    HVCardPackRewardInfoDataList, HVShopLimitNumInfoDataList, HVQuestInfoDataList, HVMatchPayloadResp,
    HVObserverPayloadResp, HVReplayInfoData, HVReplayMetaListInfoData, HVBillboardRankScoreInfoDataList,
    HVBillboardWinCountInfoDataList, ArticleData>;
TYPED_TEST_SUITE(EveryRecord, Records);

TYPED_TEST(EveryRecord, ComesBackAsItWasSentAndRefusesToBeCut) {
    std::optional<TypeParam> sent;
    Filler().Fill(sent);
    const auto payload = RecordPayload<TypeParam>::CreatePayload(sent);
    std::optional<TypeParam> received;
    ASSERT_TRUE(RecordPayload<TypeParam>::ParsePayload(payload, received));
    ASSERT_TRUE(received);
    const Bytes bytes = PayloadSerializer::Serialize(sent);
    EXPECT_EQ(Hex(PayloadSerializer::Serialize(received)), Hex(bytes));
    EXPECT_GT(bytes.size(), sizeof(int32_t));
    for (size_t size = 0; size < bytes.size(); ++size)
        ASSERT_THROW(PayloadSerializer::Deserialize<TypeParam>(std::span(bytes).first(size)), DecodeError) << size;
}

}  // namespace
