/*
 * Pins the byte layout of game records and checks how the reader treats gaps, surplus bytes and
 * damage. Expected bytes are written as spaced hex and turned into Bytes by FromHex, then compared
 * with what PayloadSerializer writes or fed to it for reading. A record starts with a presence
 * byte, so a missing one reads as an empty optional, while truncated or impossible data throws
 * DecodeError.
 */
#include <gtest/gtest.h>

#include "foundation/digest.h"
#include "records/battle_records.h"
#include "records/billboard_records.h"
#include "records/card_records.h"
#include "records/guild_records.h"
#include "records/match_records.h"

namespace {

using namespace Tavro::Foundation;
using namespace Tavro::Gameplay::Halvane;
using namespace Tavro::Gameplay::Payload;

// Spaces are dropped before the digits are paired, so they can mark field borders freely: "01 0A"
// gives the bytes 1 and 10. An odd digit at the end is ignored.
Bytes FromHex(std::string_view text) {
    Bytes bytes;
    std::string digits;
    for (const char c : text) {
        if (c != ' ') digits += c;
    }
    for (size_t i = 0; i + 1 < digits.size(); i += 2)
        bytes.push_back(static_cast<uint8_t>(std::stoi(digits.substr(i, 2), nullptr, 16)));
    return bytes;
}

TEST(RecordCodec, WritesTheBytesThatPeersExpect) {
    const HVDeckInfoData deck{.DeckId = 5, .DeckName = "火A", .Profession = 2, .CardList = {40001003, 7}};
    const HVBattleResultInfoData result{.Tick = 1200,
                                        .Winner = HVCamp::Player2,
                                        .GridP1 = 40,
                                        .GridP2 = 61,
                                        .RankStage = 3,
                                        .RankScore = 1500,
                                        .Orb = 250,
                                        .PlayerLevel = 7,
                                        .PlayerExp = 90};
    // Numbers are stored low byte first: 40001003 is 0x02625DEB, written EB5D6202. Text carries
    // its length in bytes, so "火A" has length 4. A null array is the single byte 00, but an empty
    // one is 01 followed by a zero count. In the billboard row the score 1500 precedes the rank,
    // although the initializer names the rank first.
    const std::pair<Bytes, std::string> cases[] = {
        {PayloadSerializer::Serialize(HVBattleCardInfoData{7, 3}), "01 07000000 03000000"},
        {PayloadSerializer::Serialize(std::optional<HVBattleCardInfoData>()), "00"},
        {PayloadSerializer::Serialize(deck), "01 05000000 04E781AB41 02000000 01 02000000 EB5D6202 07000000"},
        {PayloadSerializer::Serialize(result),
         "01 B0040000 02000000 28000000 3D000000 03000000 DC050000 FA00000000000000 0700 5A000000"},
        {PayloadSerializer::Serialize(HVGuildReqCreateInfoData{.GuildName = "X",
                                                               .GuildBadge = 3,
                                                               .ScoreLimit = 1000,
                                                               .Language = HVGuildLanguage::English,
                                                               .ValidateType = HVGuildValidateType::Approval}),
         "01 00000000 0158 03000000 E8030000 01000000 01000000 00"},
        {PayloadSerializer::Serialize(HVMatchPayloadResp{HVMatchAck::AboutToShutdown}), "01 08000000"},
        {PayloadSerializer::Serialize(HVBillboardRankScoreInfoData{{.Rank = 1, .PlayerName = "A"}, 1500}),
         "01 DC050000 01000000 0000000000000000 0141 0000000000000000 00 00000000"},
        {PayloadSerializer::Serialize(HVDeckInitInfoData{}), "01 00"},
        {PayloadSerializer::Serialize(HVDeckInitInfoData{WireArray<HVDeckInfoData>::Empty()}), "01 01 00000000"},
        {PayloadSerializer::Serialize(HVTickFullInfoData{}), "01 0000000000000000 00 00 0000000000000000"},
    };
    for (const auto& [bytes, expected] : cases)
        EXPECT_EQ(Hex(bytes), Hex(FromHex(expected)));
}

TEST(RecordCodec, KeepsTheGapsThatASenderLeftInAnArray) {
    // After the two presence bytes comes a count of 4, then the slots: absent, card 7, absent,
    // card 8.
    const Bytes sent = FromHex("01 01 04000000 00 01 07000000 0102 09000000 00 01 08000000 0304 0A000000");
    const auto cards = PayloadSerializer::Deserialize<HVCardInitInfoData>(sent);
    ASSERT_TRUE(cards);
    // Size and index cover the cards that are present; Slot also sees the gaps.
    ASSERT_EQ(cards->Cards.size(), 2u);
    EXPECT_EQ(cards->Cards[1].CardId, 8);
    EXPECT_EQ(cards->Cards[1].CardLevelRead, 4);
    std::vector<int32_t> bySlot;
    // The loop goes one past the last slot on purpose: slot 4 of 4 must give null, which adds the
    // final 0.
    for (size_t slot = 0; slot <= cards->Cards.SlotCount(); ++slot)
        bySlot.push_back(cards->Cards.Slot(slot) ? cards->Cards.Slot(slot)->CardId : 0);
    EXPECT_EQ(bySlot, (std::vector{0, 7, 0, 8, 0}));
    // Writing must put the gaps back, or the slots of later cards would shift.
    EXPECT_EQ(Hex(PayloadSerializer::Serialize(*cards)), Hex(sent));
}

TEST(RecordCodec, ReadsWhatFitsAFieldAndIgnoresWhatFollowsTheRecord) {
    Bytes sent = PayloadSerializer::Serialize(HVBattleResultInfoData{});
    // Byte 0 is the presence byte and bytes 1 to 4 hold Tick, so Winner starts at byte 5. The
    // bytes 02 01 make 258, of which the low byte 2 is kept.
    sent[5] = 2;
    sent[6] = 1;  // 258 in a field of one byte
    sent.push_back(99);
    EXPECT_EQ(PayloadSerializer::Deserialize<HVBattleResultInfoData>(sent)->Winner, HVCamp::Player2);
    EXPECT_FALSE(PayloadSerializer::Deserialize<HVBattleResultInfoData>(FromHex("00 01")));
}

TEST(RecordCodec, RefusesBrokenBytes) {
    const Bytes whole = PayloadSerializer::Serialize(HVDeckInfoData{.DeckName = std::string(200, 'x')});
    // The length 200 takes two bytes of seven bits each: 200 = 72 + 128, so 72 with the
    // continuation bit is c8, followed by 01.
    EXPECT_EQ(Hex(Bytes(whole.begin() + 5, whole.begin() + 7)), "c801");
    // Cuts the record at each possible length, from nothing to one byte short.
    for (size_t size = 0; size < whole.size(); ++size)
        EXPECT_THROW(PayloadSerializer::Deserialize<HVDeckInfoData>(std::span(whole).first(size)), DecodeError) << size;

    // The bad counts are -1 and then 2147483647 with two bytes behind it. The text length after
    // them runs to six bytes, more than a 32-bit number needs.
    EXPECT_THROW(PayloadSerializer::Deserialize<HVCardInitInfoData>(FromHex("01 01 FFFFFFFF")), DecodeError);
    EXPECT_THROW(PayloadSerializer::Deserialize<HVCardInitInfoData>(FromHex("01 01 FFFFFF7F 00 00")), DecodeError);
    EXPECT_THROW(PayloadSerializer::Deserialize<HVDeckInfoData>(FromHex("01 05000000 FFFFFFFFFF01")), DecodeError);
    // The length of this record is right; its last eight bytes hold a value that the reader
    // refuses.
    EXPECT_THROW(
        PayloadSerializer::Deserialize<HVTickFullInfoData>(FromHex("01 0000000000000000 00 00 FFFFFFFFFFFFFF7F")),
        DecodeError);
}

}  // namespace
