/*
 * Checks how requests, answers and events are laid out as keyed parameter tables, and what parsing
 * leaves behind when a value is absent or has the wrong type. The helpers' Create functions are
 * compared with literal tables, and their parsers are fed tables that are complete, short or
 * mistyped. Most parsers return false and log a line for a bad table, while bytes or times that
 * cannot be decoded throw DecodeError. The fixture captures the log, so the exact wording and the
 * absence of lines are tested too.
 */
#include <gtest/gtest.h>

#include "foundation/digest.h"
#include "records/announce_records.h"
#include "records/battle_payloads.h"
#include "records/billboard_records.h"
#include "records/board_records.h"
#include "records/guild_records.h"
#include "records/login_payloads.h"
#include "records/mail_records.h"
#include "records/match_records.h"
#include "records/player_records.h"
#include "records/quest_records.h"
#include "records/replay_records.h"
#include "records/shop_records.h"
#include "support/recording_logger.h"

namespace {

using namespace Tavro::Foundation;
using namespace Tavro::Gameplay;
using namespace Tavro::Gameplay::Halvane;
using namespace Tavro::Gameplay::Payload;

// Points the shared logger at this test's own log. The destructor body runs before the members are
// destroyed, so the shared logger lets go of _log while it still exists.
class Payloads : public testing::Test {
protected:
    Payloads() { ShareLogger::Instance().SetInner(&_log); }
    ~Payloads() override { ShareLogger::Instance().SetInner(nullptr); }

    /// What was logged since the last call.
    std::string Logged() {
        std::string text;
        // The exchange empties the log while the loop walks over the old lines, so each check sees
        // just what came after the previous one.
        for (const auto& [level, line] : std::exchange(_log.Lines, {}))
            text += EnumName(level) + " " + line + "\n";
        return text;
    }

    RecordingLogger _log;
};

TEST_F(Payloads, ARecordStandsAloneAtKeyZero) {
    std::optional<HVCardInfoDataWithExtraOrb> card;
    using Cards = RecordPayload<HVCardInfoDataWithExtraOrb>;
    // A missing record is still sent, as the single byte 0 under key 0. Parsing it succeeds and
    // leaves the optional empty, so the return value alone does not tell whether there is a
    // record.
    EXPECT_EQ(Cards::CreatePayload(std::nullopt), (Params{{0, Bytes{0}}}));
    EXPECT_TRUE(Cards::ParsePayload({{0, Bytes{0}}}, card));
    EXPECT_FALSE(card);
    EXPECT_EQ(Logged(), "");

    // An extra entry fails the count check, even though key 0 is valid. A value of the wrong type
    // under key 0 gets past that check and logs a different message.
    EXPECT_FALSE(Cards::ParsePayload({{0, Bytes{0}}, {1, true}}, card));
    EXPECT_EQ(Logged(), "Warn [HVCardInfoDataPayloadPayloadHelper.ParsePayload] The payload is null or error count.\n");
    EXPECT_FALSE(Cards::ParsePayload({{0, 5}}, card));
    EXPECT_EQ(Logged(), "Warn [HVCardInfoDataPayloadPayloadHelper.ParsePayload]  Failed to try get OwnInfoData.\n");

    std::optional<HVGuildReqJoinInfoData> join;
    EXPECT_FALSE(RecordPayload<HVGuildReqJoinInfoData>::ParsePayload({}, join));
    EXPECT_EQ(Logged(),
              "Warn [HVGuildReqJoinInfoDataPayloadCoderPayloadHelper.ParsePayload] The payload is null or error "
              "count.\n");
    // A null under key 0 is reported by exception, not by false and a log line.
    EXPECT_THROW(Cards::ParsePayload({{0, nullptr}}, card), DecodeError);
}

TEST_F(Payloads, RequestsHoldExactlyTheirValues) {
    // The comparison includes the type of each value, so int64_t{42} and 42 are different entries.
    // The flag true travels as a uint8_t. The second day of year 1 is one day after the start of
    // time, so its ticks equal TimeSpan::PerDay, with nothing added for its Local kind.
    const std::pair<Params, Params> cases[] = {
        {HVMiscDataPayload::PlayerId::Create(42), {{4, int64_t{42}}}},
        {HVCurrencyShopPayload::ReqShop::Create(2, 501), {{1, 2}, {2, 501}}},
        {HVObserverPayload::ReqJoin::Create(9, 123, "S"), {{0, int64_t{9}}, {1, int64_t{123}}, {2, "S"}}},
        {HVBillboardPayload::ReqRetrieve::Create(1001, true), {{1, 1001}, {2, uint8_t{1}}}},
        {SendAnnoucementReqCmdHelper::CreatePayload(DateTime(1, 1, 2, 0, 0, 0, DateTimeKind::Local), "en"),
         {{0, TimeSpan::PerDay}, {1, "en"}}},
        {Mail::GetAttachmentReqCmdHelper::CreatePayload(42, 77), {{0, uint8_t{42}}, {1, int64_t{77}}}},
        {Core::LoginSystem::LoginParamsPayloadHelper::CreatePayload(Core::LoginSystem::AuthenticateType::TestLogin, "a",
                                                                    "t", 0),
         {{0, 1}, {1, "a"}, {2, "t"}, {3, 0}}},
    };
    for (const auto& [made, expected] : cases)
        EXPECT_EQ(made, expected);
}

TEST_F(Payloads, AnAnswerWithoutItsCodeIsAParseError) {
    EXPECT_EQ(HVCardPayload::Resp::Parse({{0, int16_t{14}}}), HVCardAck::DustNotEnough);
    EXPECT_EQ(HVHeadIconPayload::Resp::Parse({}), HVHeadIconAck::ParseRespError);
    // The code must be an int16_t. A plain 0 has the wrong type and is treated like a missing
    // code, without a log line.
    EXPECT_EQ(HVHeadIconPayload::Resp::Parse({{0, 0}}), HVHeadIconAck::ParseRespError);
    EXPECT_EQ(Logged(), "");

    HVMiscDataAck ack{};
    // This helper expects a 32-bit code instead. 65538 is more than 16 bits can hold, yet parsing
    // succeeds and the caller finds ParseRespError in ack. The int16_t below is the wrong type
    // here and makes parsing fail.
    EXPECT_TRUE(HVMiscDataRespPayloadHelper::ParsePayload({{0, 65538}}, ack));
    EXPECT_EQ(ack, HVMiscDataAck::ParseRespError);
    EXPECT_FALSE(HVMiscDataRespPayloadHelper::ParsePayload({{0, int16_t{0}}}, ack));
    EXPECT_EQ(Logged(), "Warn [HVMiscDataRespPayloadHelper.ParsePayload]  Failed to try get Result.\n");
}

TEST_F(Payloads, ValuesBeforeTheOneThatFailsAreKept) {
    const DateTime day(2020, 2, 29, 12, 0, 0, DateTimeKind::Utc);
    DateTime last, start, end;
    // The second value is missing. The first is kept, but the third is not read although it is in
    // the table, so end stays at its default.
    EXPECT_FALSE(
        HVQuestPayload::EventGetChangeQuestPeriod::Parse({{1, day.ToBinary()}, {3, day.ToBinary()}}, last, start, end));
    EXPECT_EQ(Logged(), "Error [HVQuestPayload.EventGetChangeQuestPeriod.Parse] parse StartTime failed\n");
    EXPECT_EQ(last, day);
    // ToBinary carries the kind along with the time.
    EXPECT_EQ(last.Kind(), DateTimeKind::Utc);
    EXPECT_EQ(start, DateTime());
    EXPECT_EQ(end, DateTime());

    // Starting at 7 shows that outputs are reset: progress becomes 0 even though parsing stopped
    // at the quest before it.
    int32_t quest = 7, progress = 7;
    EXPECT_FALSE(HVQuestPayload::Progress::Parse({{5, 3}}, quest, progress));
    EXPECT_EQ(Logged(), "Error [HVQuestPayload.Progress.Parse] parse QuestId failed\n");
    EXPECT_EQ(progress, 0);

    std::string replay, dump;
    EXPECT_FALSE(HVReplayPayload::EventDump::Parse({{3, "dump"}}, replay, dump));
    EXPECT_EQ(dump, "");

    int32_t rank = 7;
    // An int64_t does not pass for an int32_t, even when the value would fit.
    EXPECT_FALSE(HVBillboardPayload::EventRank::Parse({{4, int64_t{1}}}, rank));
    EXPECT_EQ(Logged(), "Error [HVBillboardPayload.EventRank.Parse] parse Rank failed\n");
    EXPECT_EQ(rank, 0);

    int32_t result = 0;
    Bytes token;
    using Core::ServiceSystem::AuthCmdPayloadHelper;
    EXPECT_FALSE(AuthCmdPayloadHelper::ParsePayload({{0, 5}, {2, Bytes{1}}}, result, token));
    EXPECT_EQ(Logged(), "Warn [AuthCmdPayloadHelper.ParsePayload]  Failed to try get customToken.\n");
    EXPECT_EQ(result, 5);
    // A null token counts as present, unlike the missing key above.
    EXPECT_TRUE(AuthCmdPayloadHelper::ParsePayload({{0, 5}, {1, nullptr}}, result, token));

    bool hasNew = false;
    DateTime updated;
    WireArray<ArticleData> articles;
    // The flag under key 0 is read before the failure, so hasNew is already true when the call
    // returns false.
    EXPECT_FALSE(
        HVAnnounceInfoDataPayloadPayloadHelper::ParsePayload({{0, true}, {3, 0}, {4, 0}}, hasNew, updated, articles));
    EXPECT_TRUE(hasNew);
    EXPECT_TRUE(HVAnnounceInfoDataPayloadPayloadHelper::ParsePayload(
        HVAnnounceInfoDataPayloadPayloadHelper::CreatePayload(true, day, {ArticleData{.Title = "News"}}), hasNew,
        updated, articles));
    EXPECT_EQ(updated, day);
    EXPECT_EQ(articles.at(0).Title, "News");
}

TEST_F(Payloads, ADeployIsAnsweredWithItsSerial) {
    // The number 5'000'000'000 does not fit 32 bits and travels as int64_t, while the other values
    // are int32_t.
    EXPECT_EQ(HVBattlePayload::ReqDeploy::Create(2, 150, -275, 0, 5'000'000'000, 17),
              (Params{{1, 2}, {2, 150}, {3, -275}, {4, 0}, {7, int64_t{5'000'000'000}}, {8, 17}}));

    HVBattleAck ack{};
    int64_t uid = 0;
    int32_t serial = 0, card = 0;
    using HVBattlePayload::RespDeploy;
    // Values are read in the order of the outputs: key 0, then 7, 8 and 1. The card has a low key
    // but comes last, which the next call relies on.
    EXPECT_TRUE(RespDeploy::Parse({{0, int16_t{10}}, {7, int64_t{5}}, {8, 17}, {1, 2}}, ack, uid, serial, card));
    EXPECT_EQ(ack, HVBattleAck::DeployAtInvalidTick);
    EXPECT_EQ(card, 2);
    // Without key 8 the serial fails, so the card under key 1 is not reached and falls back to 0
    // from the 2 of the call before.
    EXPECT_FALSE(RespDeploy::Parse({{0, int16_t{0}}, {7, int64_t{5}}, {1, 2}}, ack, uid, serial, card));
    EXPECT_EQ(uid, 5);
    EXPECT_EQ(card, 0) << "Reading stops at the first value that is missing.";
    // An int32_t is the wrong type for the code. Reading stops at once, and uid loses the 5 it
    // held.
    EXPECT_FALSE(RespDeploy::Parse({{0, 10}, {7, int64_t{5}}, {8, 17}, {1, 2}}, ack, uid, serial, card));
    EXPECT_EQ(ack, HVBattleAck::ParseRespError);
    EXPECT_EQ(uid, 0);

    HVCamp camp{};
    int32_t emoji = 0;
    // The camp must be a uint8_t; the int 1 is refused and leaves Obeserver in the output.
    EXPECT_FALSE(HVBattlePayload::EventEmoji::Parse({{5, 1}, {6, 301}}, camp, emoji));
    EXPECT_EQ(camp, HVCamp::Obeserver);
    EXPECT_TRUE(HVBattlePayload::EventEmoji::Parse({{5, uint8_t{2}}, {6, 301}}, camp, emoji));
    EXPECT_EQ(camp, HVCamp::Player2);
}

TEST_F(Payloads, ATimeThatCannotBeIsBrokenData) {
    DateTime time;
    // The value has the right type, so the parser accepts it and fails only on turning it into a
    // time. That throws instead of returning false.
    EXPECT_THROW(HVQuestPayload::EventNextQuestTime::Parse({{1, int64_t{0x3FFFFFFFFFFFFFFF}}}, time), DecodeError);
}

TEST_F(Payloads, GroupIdentitiesAreKindAndId) {
    using namespace Common;
    const GroupIdentity ann(GroupDefinition::Player, 12345, "Ann");
    const Bytes bytes = CustomSerializer::GroupIdentitySerializer(ann);
    EXPECT_EQ(bytes.size(), 16u);
    const auto read = CustomSerializer::GroupIdentityDeserializer(bytes);
    EXPECT_EQ(read, ann);
    // The key string is a letter for the kind followed by the id.
    EXPECT_EQ(read.KeyString, "p12345");
    EXPECT_EQ(read.DisplayName, "Ann");
    const Bytes nameless = CustomSerializer::GroupIdentitySerializer({GroupDefinition::Player, 1, ""});
    EXPECT_EQ(CustomSerializer::GroupIdentityDeserializer(nameless).DisplayName, "");
    EXPECT_EQ(GlobalGroupIdentity::ServerIdentities().at(ServerIdDefinition::Match).DisplayName, "v201");
    EXPECT_EQ(GlobalGroupIdentity::SystemIdentities().size(), 8u);
    // Equality looks at kind and id and ignores the display name.
    EXPECT_EQ(GroupIdentity(GroupDefinition::Guild, 5, "a"), GroupIdentity(GroupDefinition::Guild, 5));
    EXPECT_NE(GroupIdentity(GroupDefinition::Guild, 5), GroupIdentity(GroupDefinition::Player, 5));
    // Shows that nothing was logged up to here, so the error below belongs to the undefined kind
    // 7. That kind is logged, not thrown, and its key string has no id.
    EXPECT_EQ(Logged(), "");
    EXPECT_EQ(GroupIdentity(static_cast<GroupDefinition>(7), 5).KeyString, "i");
    EXPECT_EQ(Logged(), "Error [GroupIdentity.ctor] GroupDefinition(long) not defined. type 7\n");
}

TEST_F(Payloads, AMailKeepsItsAttachmentsAndWhichWereClaimed) {
    using namespace Mail;
    const DateTime day(2020, 2, 29);
    // The last part holds the claim flags, one for each attachment in the same order, then whether
    // the mail was read.
    const MailInfoData mail{{GroupIdentity(Common::GroupDefinition::System, 0),
                             GroupIdentity(Common::GroupDefinition::Player, 7),
                             9,
                             "Title",
                             "Text",
                             {{1, 10}, {2, 20}},
                             day,
                             day},
                            {{true, false}, true}};
    const Bytes bytes = Mail::CustomSerializer::MailInfoDataSerializer(mail);
    // Each attachment takes 13 bytes: 4 for the id, 8 for the amount and 1 for its claim flag, so
    // two take 26. The flags travel beside their attachments, although in memory they form a
    // separate list.
    EXPECT_EQ(Hex(std::span(bytes).last(26)),
              "01000000"
              "0a00000000000000"
              "01"
              "02000000"
              "1400000000000000"
              "00");
    const auto read = Mail::CustomSerializer::MailInfoDataDeserializer(bytes);
    // Compares the bytes written from the copy with the first ones, which covers the fields
    // without comparing them singly.
    EXPECT_EQ(Hex(Mail::CustomSerializer::MailInfoDataSerializer(read)), Hex(bytes));
    EXPECT_EQ(ToText(read),
              "Sender : s0 Sender Name : s0 Receiver Group : p7 Mail Id : 9 Title : Title Content : Text Read ? True "
              "Attachment 0 Id : 1 Amount : 10 Got ? True Attachment 1 Id : 2 Amount : 20 Got ? False "
              "Send Time 02/29/2020 00:00:00 Deadline 02/29/2020 00:00:00");

    Bytes negative = bytes;
    // The attachment count is the four bytes just before those 26, so it starts 30 from the end.
    // Filling it with FF makes it -1.
    std::fill_n(negative.end() - 30, 4, 0xFF);
    EXPECT_THROW(Mail::CustomSerializer::MailInfoDataDeserializer(negative), DecodeError);

    uint8_t box = 0;
    int64_t id = 0;
    std::vector<bool> claimed;
    // The claims must be an array of flags; a single bool is refused.
    EXPECT_FALSE(
        GetAttachmentRespCmdHelper::ParsePayload({{0, uint8_t{41}}, {1, int64_t{9}}, {2, true}}, box, id, claimed));
    EXPECT_EQ(Logged(), "Warn [GetAttachmentRespCmdHelper.ParsePayload] Failed to try get and cast Result.\n");
    // Starts with one mail to show that a failed parse clears the list.
    std::vector<MailInfoData> mails(1);
    EXPECT_FALSE(GetMailListRespCmdHelper::ParsePayload({{0, uint8_t{41}}, {2, 0}}, box, mails));
    EXPECT_EQ(Logged(), "Warn [GetMailListRespCmdHelper.ParsePayload] Failed to try get and cast Mails.\n");
    EXPECT_TRUE(mails.empty());
    EXPECT_TRUE(
        GetMailListRespCmdHelper::ParsePayload(GetMailListRespCmdHelper::CreatePayload(41, {mail, mail}), box, mails));
    EXPECT_EQ(mails.size(), 2u);
}

TEST_F(Payloads, ABoardAnswerSkipsMissingMessagesAndRefusesImpossibleCounts) {
    using namespace Core::MsgBoard;
    using Answer = GetRecentMsgResponseCmdHelper;
    Answer::PayloadData data{5, {{.MsgId = 1, .Msg = "a"}, {.MsgId = 2, .Msg = "b"}, {.MsgId = 3, .Msg = "c"}}};
    Params payload = Answer::CreatePayload(data);
    // Key 1 holds the count and the messages start at key 2, so this removes the second one, "b".
    // The count still says 3, yet parsing succeeds with a warning and closes the gap: "c" moves to
    // index 1.
    payload.Remove(3);
    EXPECT_TRUE(Answer::ParsePayload(payload, data));
    EXPECT_EQ(Logged(), "Warn [GetRecentMsgResponseCmdHelper.ParsePayload] Failed to try get MsgData.\n");
    ASSERT_EQ(data.Msgs.size(), 2u);
    EXPECT_EQ(data.Msgs[1].Msg, "c");
    // A count that cannot be right fails the whole answer, unlike a single missing message.
    for (const int count : {-1, 254, 32767}) {
        payload.Set(1, static_cast<int16_t>(count));
        EXPECT_FALSE(Answer::ParsePayload(payload, data)) << count;
    }

    SendMsgResponseCmdHelper::PayloadData sent;
    // A null under key 2 means that there is no message, which is a valid answer.
    EXPECT_TRUE(SendMsgResponseCmdHelper::ParsePayload({{0, ""}, {1, int64_t{5}}, {2, nullptr}}, sent));
    EXPECT_FALSE(sent.Msg);
    EXPECT_TRUE(SendMsgResponseCmdHelper::ParsePayload(
        SendMsgResponseCmdHelper::CreatePayload({"", 5, MessageData{.MsgId = 8}}), sent));
    EXPECT_EQ(sent.Msg->MsgId, 8);
}

}  // namespace
