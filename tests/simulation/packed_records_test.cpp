/*
 * Checks that battle records survive the trip through text, where each byte is a decimal number
 * and numbers of several bytes start with the lowest one. Values are packed and read back, fixed
 * recordings pin the layout, and damaged ones must end in a DecodeError or a plain result. The
 * later tests work on the deploy queue, which maps a tick to its commands and can be filtered,
 * switched to the other camp or restored from a list of ticks. The last one covers the list of
 * fighters that goes into the record of a battle.
 */
#include "simulation/packed_records.h"

#include <gtest/gtest.h>

#include "foundation/random.h"
#include "simulation/participants.h"
#include "support/recording_logger.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Foundation::Bytes;
using Foundation::Params;
using Payload::DecodeError;

// Builds a command for card 100010100 at level 1. Only camp and position vary, since the tests
// tell commands apart by these alone.
HVDeployInfoData Command(uint8_t camp, float x = 0, float y = 0) {
    return {camp, HVBattleCardInfoData{100010100, 1}, x, y, 0};
}

}  // namespace

TEST(PackedRecords, HoldBytesAsDecimalNumbers) {
    EXPECT_EQ(BinaryDumper::Pack(Bytes{0, 7, 255}), "0, 7, 255");
    EXPECT_EQ(BinaryDumper::Pack({}), "");
    EXPECT_EQ(BinaryDumper::Unpack(""), Bytes{});
    // Empty pieces are skipped, so a trailing separator does no harm. The separator is a comma
    // with its space, which is why "1,2" below counts as one broken number, and 256 fails because
    // it does not fit a byte.
    EXPECT_EQ(BinaryDumper::Unpack("1, , 2, "), (Bytes{1, 2}));
    for (const char* broken : {"1,2", "256", "-1", "x", "1, 2.5"})
        EXPECT_THROW(BinaryDumper::Unpack(broken), DecodeError) << broken;

    // 300 is 44 + 1 * 256, hence 44, 1, 0, 0. Surplus bytes at the end are ignored, as the 9 in
    // the next check shows, while four bytes are too few for two numbers.
    EXPECT_EQ(Pack(HVBattleResult{100, 300}), "100, 0, 0, 0, 44, 1, 0, 0");
    EXPECT_EQ(Unpack<HVBattleResult>("100, 0, 0, 0, 44, 1, 0, 0, 9").GridP2, 300);
    EXPECT_THROW(Unpack<HVBattleResult>("100, 0, 0, 0"), DecodeError);
}

TEST(PackedRecords, ComeBackAsTheyWere) {
    // One deploy in tick 0: camp 1, card 100010100 at level 1, at (0, 3).
    const std::string recorded =
        "1, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 1, 116, 8, 246, 5, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 64, 64, 0, 0, 0, 0";
    // The recording reads as one tick, tick number 0, one command, camp 1, then the card: 116 + 8
    // * 256 + 246 * 65536 + 5 * 16777216 = 100010100. The bytes 0, 0, 64, 64 are the float 3.0 of
    // PosY.
    auto queue = Unpack<HVDeployCmdQueue>(recorded);
    ASSERT_NE(queue.Query(0), nullptr);
    const HVDeployInfoData& command = queue.Query(0)->at(0);
    EXPECT_EQ(command.Card->CardId, 100010100);
    EXPECT_EQ(command.PosY, 3.0f);
    EXPECT_EQ(Pack(queue), recorded);
    // Four bytes of 255 are a count of -1, which reads as a queue without ticks. Empty text is
    // different: the deploy queue refuses it, whereas the emoji queue below takes it as having no
    // entries.
    EXPECT_EQ(Unpack<HVDeployCmdQueue>("255, 255, 255, 255, 9").MaxTick(), -1);
    EXPECT_THROW(Unpack<HVDeployCmdQueue>(""), DecodeError);
    EXPECT_EQ(Unpack<HVEmojiQueue>("").Query(0), nullptr);

    HVEmojiQueue emojis;
    emojis.Add(12, {2, 301});
    EXPECT_EQ(Unpack<HVEmojiQueue>(Pack(emojis)).Query(12)->at(0).EmojiId, 301);

    HVInitData participants;
    participants.AddFighter({{"Ayu", 11, HVCamp::Player1}, "守り人", 900});
    const HVInitInfoData info = Unpack<HVInitInfoData>(Pack(participants.GenInfoData(77)));
    EXPECT_EQ(info.BattlefieldUid, 77);
    EXPECT_EQ(info.Fighters.at(0).GuildName, "守り人");
    EXPECT_EQ(info.Fighters.at(0).RankScore, 900);

    // An old record ends after the camp of the fighter and holds no guild name, so UnpackOld fills
    // in a fixed one. The name is stored with its length before it: 1, 65 is "A".
    const HVInitInfoData old = UnpackOld("1, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 1, 65, 5, 0, 0, 0, 0, 0, 0, 0, 2");
    EXPECT_EQ(old.Fighters.at(0).PlayerName, "A");
    EXPECT_EQ(old.Fighters.at(0).GuildName, "ThisIsOldReplay");

    HVAllPlayerBattleStatusInfoData status;
    HVPlayerBattleStatusInfoData player;
    player.CardList = {{1, 2}, {3, 4}};
    player.ManaTicking = 999;
    status.PlayerStatusArray = {player};
    const auto back = Unpack<HVAllPlayerBattleStatusInfoData>(Pack(status));
    EXPECT_EQ(back.PlayerStatusArray.at(0).CardList.at(1).CardId, 3);
    EXPECT_EQ(back.PlayerStatusArray.at(0).ManaTicking, 999);
}

// Passes if nothing but a DecodeError leaves Unpack and no read goes astray. There is no
// expectation inside, because a changed record may still be readable by chance.
TEST(PackedRecords, NeverReadPastBrokenData) {
    HVDeployCmdQueue queue;
    for (int32_t tick = 0; tick < 4; ++tick)
        queue.Add(tick, Command(1));
    const Bytes good = BinaryDumper::Unpack(Pack(queue));
    // The fixed seed makes each run try the same 5000 records, so a failure can be repeated.
    Foundation::Random random(1);
    for (int i = 0; i < 5000; ++i) {
        Bytes broken = good;
        for (int32_t changes = random.Range(1, 5); changes > 0; --changes)
            broken[static_cast<size_t>(random.Below(static_cast<int32_t>(broken.size())))] =
                static_cast<uint8_t>(random.Below(256));
        // Only ever shortens the bytes or leaves their length alone, down to nothing at all, so
        // that reading stops in the middle of numbers and lists.
        broken.resize(static_cast<size_t>(random.Range(0, static_cast<int32_t>(broken.size()))));
        const std::string text = BinaryDumper::Pack(broken);
        // The type_identity argument carries the type to read, as a lambda's template argument is
        // awkward to name in a call. The same bytes are read as three types, two of which they
        // were never packed as.
        const auto attempt = [&]<class T>(std::type_identity<T>) {
            try {
                Unpack<T>(text);
            } catch (const DecodeError&) {
            }
        };
        attempt(std::type_identity<HVDeployCmdQueue>{});
        attempt(std::type_identity<HVInitInfoData>{});
        attempt(std::type_identity<HVAllPlayerBattleStatusInfoData>{});
    }
}

TEST(DeployCmdQueue, TurnsARecordedPlayerIntoTheOpponent) {
    HVDeployCmdQueue queue;
    for (const uint8_t camp : {2, 1, 2, 1})
        queue.Add(5, Command(camp, camp == 1 ? 1.5f : 0.0f, -3));
    queue.Add(9, Command(2));
    // Keeps the two commands of Player1 in tick 5 and drops the others. Tick 9 had a command of
    // Player2 alone, so its list becomes empty but can still be queried.
    queue.Filter(HVCamp::Player1);
    ASSERT_EQ(queue.Query(5)->size(), 2u);
    ASSERT_NE(queue.Query(9), nullptr) << "an emptied tick stays";
    EXPECT_TRUE(queue.Query(9)->empty());
    queue.Add(9, Command(2, 1, 1));
    // Commands that change camp are turned about the centre of the field: (1.5, -3) becomes (-1.5,
    // 3). The one added to tick 9 after the filter belongs to Player2 already and must not be
    // turned.
    queue.SetCamp(HVCamp::Player2);
    EXPECT_EQ(queue.Query(5)->at(0).PosX, -1.5f);
    EXPECT_EQ(queue.Query(5)->at(0).PosY, 3.0f);
    EXPECT_EQ(queue.Query(9)->at(0).PosX, 1.0f) << "a command already of that camp keeps its place";
}

TEST(DeployCmdQueue, IsRestoredFromARunOfTicks) {
    HVDeployCmdQueue queue;
    // With no ticks the highest one is -1, so that it differs from a queue whose only tick is 0.
    EXPECT_EQ(queue.MaxTick(), -1);
    EXPECT_FALSE(queue.GenTickInfoData(3).DeployList.IsAbsent()) << "a tick without commands is sent as empty";
    HVDeployCmdQueueInfoData data;
    data.TickInfoDataList = {{3, {Command(1), Command(2)}}, {8, {Command(1)}}};
    queue.Restore(data);
    EXPECT_EQ(queue.MaxTick(), 8);
    EXPECT_EQ(queue.GenTickInfoData(3).DeployList.size(), 2u);
    // Ticks 3 and 8 are there already, and restoring them a second time is refused instead of
    // doubling their commands.
    EXPECT_THROW(queue.Restore(data), std::invalid_argument);
}

// Both fighters have the id 11. Name and camp differ, yet the second is skipped with one warning,
// so it is the id that counts.
TEST(Participants, AreNamedOnce) {
    Foundation::RecordingLogger logger;
    Foundation::ShareLogger::Instance().SetInner(&logger);
    HVInitData participants;
    participants.AddFighter({{"A", 11, HVCamp::Player1}, "", 0});
    participants.AddFighter({{"B", 11, HVCamp::Player2}, "", 0});
    // The shared logger outlives this test while the recording one is a local, so it has to be
    // taken out before it goes.
    Foundation::ShareLogger::Instance().SetInner(nullptr);
    EXPECT_EQ(logger.Count(Foundation::LogLevel::Warn, "[HVInitData.AddFighter] repeated fighter, skip"), 1);
    const HVInitInfoData info = participants.GenInfoData(1);
    EXPECT_EQ(info.Fighters.size(), 1u);
    EXPECT_FALSE(info.Observers.IsAbsent());
}

}  // namespace Tavro::Gameplay::Halvane
