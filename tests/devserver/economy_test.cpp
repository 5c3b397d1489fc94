#include "devserver/rules/ladder.h"
#include "devserver/rules/loot.h"
#include "devserver/world/inventory.h"
#include "records/account_payloads.h"
#include "records/announce_records.h"
#include "records/billboard_records.h"
#include "records/mail_records.h"
#include "service_world.h"
#include "simulation/catalogue/catalogue.h"

namespace Tavro::DevServer {

using namespace Gameplay::Mail;

class Economy : public ServiceWorld {
protected:
    static constexpr int32_t Ticket = 1, Money = 2, Diamonds = 3, NormalTicket = 11000001, Colossus = 100030200;
    static constexpr auto Gifts = static_cast<uint8_t>(MailSystem);

    int32_t Buy(int32_t type, int32_t offer) {
        return _ann.Ask(HVCurrencyShopSystem, CurrencyShopCode::ReqShop,
                        HVCurrencyShopPayload::ReqShop::Create(type, offer));
    }
    int32_t Claim(int16_t code) { return _ann.Ask(HVMiscDataSystem, code); }
    int32_t AskQuest(int16_t code, int32_t id) {
        return _ann.Ask(HVQuestSystem, code, HVQuestPayload::QuestId::Create(id));
    }
    HVCardPackRewardInfoDataList LastReward() {
        return _ann.Last<HVCardPackRewardInfoDataList>(HVMiscDataSystem, MiscDataCode::EventReward);
    }
    std::vector<HVQuestInfoData> Quests() {
        _ann.Ask(HVQuestSystem, QuestCode::ReqRetrieve);
        return _ann.Last<HVQuestInfoDataList>(HVQuestSystem, QuestCode::EventRetrieve).DataList;
    }

    static std::vector<MailInfoData> MailsOf(ScriptedPlayer& player, uint8_t box = Gifts) {
        std::vector<MailInfoData> mails;
        player.Ask(MailSystem, MailCode::ReqGetMailList, GetMailListReqCmdHelper::CreatePayload(box, 0, 1000));
        GetMailListRespCmdHelper::ParsePayload(*player.Last(MailSystem, MailCode::RespGetMailList), box, mails);
        return mails;
    }
    /// The last value of the answer: its verdict, or the flags of the attachments.
    static Value OnMail(ScriptedPlayer& player, int16_t code, int64_t id) {
        player.Ask(MailSystem, code, ReadMailReqCmdHelper::CreatePayload(Gifts, id));
        return *player.Last(MailSystem, code + 1)->Find(2);
    }
};

TEST_F(Economy, TheShopTakesWhatItQuotesAndRefusesWithTheReason) {
    using enum HVCurrencyShopAck;
    const std::tuple<int32_t, int32_t, HVCurrencyShopAck> cases[] = {{4, 101, InvalidShopType},
                                                                     {Money, 7, InvalidShopId},
                                                                     {Money, 201, IsLockedShopId},
                                                                     {Money, 102, CannotUseThisShopType},
                                                                     {Ticket, 103, CannotUseThisShopType},
                                                                     {Ticket, 101, PropertyNotEnough},
                                                                     {Money, 101, Success},
                                                                     {Diamonds, 105, Success},
                                                                     {Diamonds, 105, NumLimitExceeded}};
    for (const auto& [type, offer, expected] : cases)
        EXPECT_ACK(Buy(type, offer), expected) << type << " " << offer;
    EXPECT_EQ(Progress().Money, 10'000 - 300);
    EXPECT_EQ(Progress().Diamond, 1'000 - 160);
    EXPECT_EQ(LastReward().CardPackId, 1501);

    _world.Give("Ann", {NormalTicket, 1});
    EXPECT_ACK(Buy(Ticket, 101), Success);
    EXPECT_EQ(_ann.Last<HVVoucherInfoData>(HVMiscDataSystem, MiscDataCode::EventOneVoucher).VoucherNum, 0);
    EXPECT_EQ(_ann.Last<HVShopLimitNumInfoDataList>(HVShopCommonSystem, ShopCommonCode::EventRetrieveNumLimit)
                  .DataList.at(0)
                  .ShoppedNum,
              2);

    _world.ChangePlayer(
        "Ann", [](Player& ann) { FindEntry(ann.Purchases, &HVShopLimitNumInfoData::ShopId, 101)->ShoppedNum = 10; });
    _world.Give("Ann", {NormalTicket, 1});
    EXPECT_ACK(Buy(Money, 101), NumLimitExceeded);
    EXPECT_ACK(Buy(Ticket, 101), Success) << "A ticket is good for its pack.";

    SkipHours(49);
    EXPECT_ACK(Buy(Diamonds, 105), Success) << "The limit begins anew each day.";
    EXPECT_ACK(Buy(Diamonds, 9001), NotInTimeLimit) << "The offer for new players lasts two days.";
    _world.ChangePlayer("Ann", [](Player& ann) { ann.Progress.Dust = Inventory::MostOfAnItem; });
    const int64_t diamonds = Progress().Diamond;
    EXPECT_ACK(Buy(Diamonds, 103), GiveProductFailed);
    EXPECT_EQ(Progress().Diamond, diamonds) << "Nothing is paid for what doesn't come.";
    SkipHours(24 * 500);
    EXPECT_ACK(Buy(Diamonds, 105), NotInTimeLimit);
}

TEST_F(Economy, PacksFollowTheirPoolsChancesAndGuarantees) {
    const Tables& tables = _world.Servers().World.Tables;
    constexpr int packs = 2000;
    std::map<HVRarity, double> share;
    int withUltimate = 0;
    for (int i = 0; i < packs; ++i) {
        for (const Item& item : DrawReward(tables, HVRewardType::CardPack, 1006, _chance).Items)
            share[HVUnitDataMgr::GetCardData(item.Id, 1)->Rarity] += static_cast<double>(item.Amount) / (5 * packs);
        std::map<HVRarity, int64_t> special;
        for (const Item& item : DrawReward(tables, HVRewardType::CardPack, 1501, _chance).Items) {
            const HVCardData* card = HVUnitDataMgr::GetCardData(item.Id, 1);
            ASSERT_EQ(card->RankStage, 1);
            special[card->Rarity] += item.Amount;
        }
        ASSERT_TRUE(special[HVRarity::Normal] == 0 && special[HVRarity::SuperRare] > 0);
        ASSERT_EQ(special[HVRarity::Rare] + special[HVRarity::SuperRare] + special[HVRarity::UltimateRare], 5);
        withUltimate += special[HVRarity::UltimateRare] > 0;
    }
    EXPECT_NEAR(static_cast<double>(withUltimate) / packs, 0.472, 0.035) << "As the shop quotes it.";
    EXPECT_NEAR(share[HVRarity::Normal], 0.655, 0.015);
    EXPECT_NEAR(share[HVRarity::SuperRare], 0.065, 0.008);
    EXPECT_NEAR(share[HVRarity::UltimateRare], 0.04, 0.006);
}

TEST_F(Economy, CopiesOfACardBecomeLevelsAndThenOrb) {
    constexpr int32_t runners = 100010100;  // 4 experience or 2 Orb a copy; 20 and 60 to a level
    _world.Give("Ann", {runners, 6});
    auto change = _ann.Last<HVCardInfoDataWithExtraOrb>(HVCardSystem, CardCode::EventCardToExp);
    EXPECT_EQ(std::tuple(change.InfoData->CardLevel, change.InfoData->CardExpRemain, change.ExtraOrb),
              std::tuple(2, 4, 0));
    _world.Give("Ann", {runners, 17});
    change = _ann.Last<HVCardInfoDataWithExtraOrb>(HVCardSystem, CardCode::EventCardToExp);
    EXPECT_EQ(std::tuple(change.InfoData->CardLevel, change.InfoData->CardExpRemain, change.ExtraOrb),
              std::tuple(3, 0, 6));
    EXPECT_EQ(_ann.Last<HVCurrencyInfoData>(HVMiscDataSystem, MiscDataCode::EventCurrency).CurrencyAmount, 10'006);

    _ann.Ask(HVHeadIconSystem, HeadIconCode::ReqRetrieve);
    _world.Give("Ann", {Colossus, 1});
    EXPECT_TRUE(_ann.Last(HVCardSystem, CardCode::EventAddCard) && _ann.Last(HVHeadIconSystem, HeadIconCode::EventAdd));
}

TEST_F(Economy, FreeRewardsComeOnceAndAgainInTheirTime) {
    using enum HVMiscDataAck;
    for (const auto& [hours, pack] : {std::pair(4, 1101), {8, 1101}, {12, 1201}, {4, 1101}}) {
        EXPECT_ACK(Claim(MiscDataCode::ReqGetDailyReward), Success);
        EXPECT_EQ(LastReward().CardPackId, pack);
        SkipHours(hours - 0.1);
        EXPECT_ACK(Claim(MiscDataCode::ReqGetDailyReward), GetRewardCoolingDown);
        SkipHours(0.1);
    }
    for (int day = 2; day <= 8; ++day) {
        SkipHours(24);
        EXPECT_ACK(Claim(MiscDataCode::ReqGetNewbieReward), day <= 7 ? Success : GetRewardCoolingDown) << day;
        EXPECT_ACK(Claim(MiscDataCode::ReqGetNewbieReward), GetRewardCoolingDown);
    }
    EXPECT_EQ(Progress().NewbieRewardLevel, 8);

    _world.ChangePlayer("Ann", [](Player& ann) { ann.Progress.GridRewardProgress = 1000; });
    EXPECT_ACK(Claim(MiscDataCode::ReqGetGridReward), Success);
    EXPECT_ACK(Claim(MiscDataCode::ReqGetGridReward), GetRewardNotCompleted);
    EXPECT_ACK(Claim(MiscDataCode::ReqSetVarskBound), SendVarskBoundRewardFailed) << "The account is a guest's.";
    EXPECT_ACK(Claim(MiscDataCode::ReqExeLoginGmCmds), AccountPriorityTooLow);
}

TEST_F(Economy, TheStoryPaysEachSectionOnceUpToItsEnd) {
    using enum HVMiscDataAck;
    for (int section = 1; section <= 30; ++section) {
        EXPECT_ACK(Claim(MiscDataCode::ReqGetScenarioLevelReward), InvalidScenarioState);
        EXPECT_ACK(Claim(MiscDataCode::ReqPassScenarioLevel), Success);
        EXPECT_ACK(Claim(MiscDataCode::ReqGetScenarioLevelReward), Success) << section;
    }
    const auto end = _ann.Last<HVScenarioInfoData>(HVMiscDataSystem, MiscDataCode::EventScenarioState);
    EXPECT_EQ(std::tuple(end.ProgressMain, end.ProgressSub, end.ProgressState), std::tuple(10, 3, 2));
    EXPECT_ACK(Claim(MiscDataCode::ReqPassScenarioLevel), InvalidScenarioState);
    EXPECT_ACK(Claim(MiscDataCode::ReqGetScenarioLevelReward), AlreadyGetScenarioReward);
    EXPECT_EQ(Progress().Money, 13'000);
}

TEST_F(Economy, ANameIsNobodyElsesAndChangesOnceADay) {
    using enum HVMiscDataAck;
    _world.AddPlayer("Bob");
    const std::pair<const char*, HVMiscDataAck> cases[] = {
        {"bob", UseNameFailed},          {"Maestro", UseNameFailed}, {"", CheckValidStringFailed},
        {"<b>", CheckValidStringFailed}, {"Anna", Success},          {"Anne", InChangeNameCd}};
    for (const auto& [name, expected] : cases)
        EXPECT_ACK(_ann.Ask(HVMiscDataSystem, MiscDataCode::ReqChangeName, HVMiscDataPayload::ChangeName::Create(name)),
                   expected)
            << name;
    EXPECT_EQ(_world.IdOf("Anna"), _ann.Id);
}

TEST_F(Economy, QuestsCountWhatIsPlayedAndComeByTheCalendar) {
    using enum HVQuestAck;
    ASSERT_EQ(Quests().size(), 3u);
    EXPECT_ACK(AskQuest(QuestCode::ReqGetReward, 1001), ProgressNotYet);
    EXPECT_ACK(_ann.Ask(HVQuestSystem, QuestCode::ReqBuyQuest), GetNextQuestFailed);
    EXPECT_ACK(AskQuest(QuestCode::ReqChangeQuest, 1002), Success);
    EXPECT_ACK(AskQuest(QuestCode::ReqChangeQuest, 1003), CannotChangeQuestYet);

    for (int battle = 0; battle < 3; ++battle) {
        _ann.Ask(HVMatchSystem, MatchCode::ReqMatchFree);
        Finish(_ann);
        EXPECT_TRUE(_ann.Last(HVQuestSystem, QuestCode::EventProgress));
    }
    EXPECT_EQ(Quests()[2].QuestProgress, 20) << "Monsters deployed, up to what is asked.";
    EXPECT_GT(Progress().GridRewardProgress, 100);

    SkipHours(100);  // with a full list, so nothing piles up
    for (const int32_t id : {1001, 1003}) {
        EXPECT_ACK(AskQuest(QuestCode::ReqGetReward, id), Success);
        EXPECT_ACK(AskQuest(QuestCode::ReqGetReward, id), NoQuest);
    }
    EXPECT_EQ(Progress().Money, 10'140);
    EXPECT_EQ(Quests().size(), 1u);
    SkipHours(8);
    EXPECT_EQ(Quests().size(), 2u);
    EXPECT_ACK(_ann.Ask(HVQuestSystem, QuestCode::ReqBuyQuest), Success);
    EXPECT_EQ(Progress().Diamond, 995);
}

TEST_F(Economy, AnAttachmentIsItsReceiversAndGrantedOnce) {
    const Value taken(std::vector{true}), refused(std::vector{false});
    ScriptedPlayer bob(_world, "Bob");
    _world.SendMail("Ann", {HVCurrencyType::Money, 70});
    const int64_t id = MailsOf(_ann).at(0).Content.MailId;
    EXPECT_EQ(OnMail(bob, MailCode::ReqReadMail, id), Value(false));
    EXPECT_EQ(OnMail(bob, MailCode::ReqGetAttachment, id), refused);
    EXPECT_EQ(OnMail(_ann, MailCode::ReqDelMail, id), Value(false)) << "It still holds something.";
    EXPECT_EQ(OnMail(_ann, MailCode::ReqGetAttachment, id), taken);
    EXPECT_EQ(OnMail(_ann, MailCode::ReqGetAttachment, id), taken);
    EXPECT_EQ(OnMail(bob, MailCode::ReqDelMail, id), Value(false));
    EXPECT_EQ(OnMail(_ann, MailCode::ReqDelMail, id), Value(true));
    EXPECT_EQ(Progress().Money + Progress("Bob").Money, 20'070);

    _world.SendMail("Ann", {HVCurrencyType::Money, Inventory::MostOfAnItem});
    EXPECT_EQ(OnMail(_ann, MailCode::ReqGetAttachment, id + 1), refused);
    SkipHours(31 * 24);
    EXPECT_TRUE(OnMail(_ann, MailCode::ReqGetAttachment, id + 1).IsNull()) << "It has expired.";
    EXPECT_EQ(OnMail(_ann, MailCode::ReqDelMail, id + 1), Value(true));

    const auto texts = static_cast<uint8_t>(TextMailSystem);
    bob.Ask(MailSystem, MailCode::ReqSendMail,
            SendMailReqCmdHelper::CreatePayload(texts, _ann.Id, "Hi", "Servers/Mail/Card"));
    EXPECT_EQ(MailsOf(_ann, texts).at(0).Content.Content, "Servers/Mail/Card") << "A player's text is no term.";
    EXPECT_TRUE(MailsOf(bob, texts).empty());

    const size_t gifts = MailsOf(_ann).size();
    for (int i = 0; i < 300; ++i) {
        _world.SendMail("Ann", {HVCurrencyType::Money, 1});
        bob.Ask(MailSystem, MailCode::ReqSendMail, SendMailReqCmdHelper::CreatePayload(texts, _ann.Id, "Hi", "Again"));
    }
    EXPECT_EQ(MailsOf(_ann).size(), gifts + 300) << "As many as were asked for.";
    EXPECT_EQ(MailsOf(_ann, texts).size(), 10u) << "The box has room for others.";
}

TEST_F(Economy, ASeasonsEndKeepsItsBoardLowersScoresAndPaysOnce) {
    const auto first = [this](bool isLastSeason) {
        _ann.Ask(HVBillboardSystem, BillboardCode::ReqRetrieve,
                 HVBillboardPayload::ReqRetrieve::Create(1001, isLastSeason));
        return _ann.Last<HVBillboardRankScoreInfoDataList>(HVBillboardSystem, BillboardCode::EventRetrieve)
            .DataList.at(0)
            .PlayerName;
    };
    _world.SetRank("Ann", 3000);
    _world.ChangePlayer("Ann", [](Player& ann) { ann.Progress.ArenaSeasonRewardState = Fought; });
    EXPECT_EQ(first(false) + first(true), "AnnMaestro");
    EXPECT_ACK(Claim(MiscDataCode::ReqGetSeasonReward), HVMiscDataAck::CannotGetSeasonReward);

    _clock.SetUtc(DateTime(2026, 2, 28, 23, 58, 0).ToUtc());
    EXPECT_ACK(_ann.Ask(HVMatchSystem, MatchCode::ReqMatchRank), HVMatchAck::AboutToEndSeason);
    SkipHours(1);
    EXPECT_EQ(first(false) + first(true), "MaestroAnn");
    EXPECT_EQ(Progress().RankScore, 1400);
    EXPECT_ACK(Claim(MiscDataCode::ReqGetSeasonReward), HVMiscDataAck::CannotGetSeasonReward) << "it came by mail";
}

TEST_F(Economy, ASeasonsPackComesAsATicketWithWordOfTheScoreAndOpensAtEveryRank) {
    constexpr int32_t seasonTicket = 11001606;
    _world.SetRank("Ann", 2016);
    _world.ChangePlayer("Ann", [](Player& ann) { ann.Progress.ArenaSeasonRewardState = Fought; });
    const auto newsTime = [this] {
        _ann.Ask(HVAnnounceSystem, AnnounceCode::ReqRetrieve, SendAnnoucementReqCmdHelper::CreatePayload({}, "en"));
        bool isNew = false;
        DateTime updated;
        WireArray<ArticleData> articles;
        HVAnnounceInfoDataPayloadPayloadHelper::ParsePayload(*_ann.Last(HVAnnounceSystem, AnnounceCode::RespRetrieve),
                                                             isNew, updated, articles);
        return std::ranges::max(articles, {}, &ArticleData::ModifiedTime).ModifiedTime;
    };
    const DateTime before = newsTime();
    const size_t older = MailsOf(_ann).size();
    _clock.SetUtc(DateTime(2026, 3, 1, 1, 0, 0).ToUtc());
    Run(0.1);
    EXPECT_GT(newsTime(), before);
    const auto mails = MailsOf(_ann);
    ASSERT_EQ(mails.size(), older + 1) << "Ann is online.";
    EXPECT_EQ(*_ann.Last(MailSystem, MailCode::RespCheckMail),
              CheckMailRespCmdHelper::CreatePayload(Gifts, true, static_cast<int32_t>(mails.size())));
    Claim(MiscDataCode::ReqRetrieve);
    EXPECT_EQ(MailsOf(_ann).size(), mails.size());
    EXPECT_NE(mails[0].Content.Content.find("2016"), std::string::npos);
    EXPECT_NE(mails[0].Content.Content.find("1400"), std::string::npos);
    OnMail(_ann, MailCode::ReqGetAttachment, mails[0].Content.MailId);
    EXPECT_ACK(Buy(Ticket, 51606), HVCurrencyShopAck::Success);
    EXPECT_EQ(LastReward().CardPackId, 1606);
    EXPECT_EQ(_ann.Last<HVVoucherInfoData>(HVMiscDataSystem, MiscDataCode::EventOneVoucher).VoucherId, seasonTicket);
}

TEST_F(Economy, SeasonShopAndQuestsAreOnInTenYearsToo) {
    _world.ChangePlayer("Ann", [](Player& ann) { ann.Quests.clear(); });
    SkipHours(10 * 365 * 24);
    EXPECT_ACK(_ann.Ask(HVMatchSystem, MatchCode::ReqMatchRank), HVMatchAck::Success);
    EXPECT_ACK(Buy(Diamonds, 102), HVCurrencyShopAck::Success);
    EXPECT_EQ(Quests().size(), 3u);
}

TEST_F(Economy, TheConsoleGivesButNotInARelease) {
    const auto type = [this](const char* line) {
        _ann.Ask(SimpleCmdSystem, Gameplay::Common::SimpleCmdCode::ReqStringInput, Params{{0, line}});
    };
    for (const char* line : {"Give 10000002 5", "Give 40001001 5", "Give 10000002 -7",
                             "Give 10000002 9223372036854775807", "Give 1 1", "Give"})
        type(line);
    _world.Configure("ReleaseVersion", "True");
    type("Give 10000002 5");
    EXPECT_EQ(Progress().Money, 10'010);
}

}  // namespace Tavro::DevServer
