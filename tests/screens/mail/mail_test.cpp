#include <gtest/gtest.h>

#include "devserver/world/mailbox.h"
#include "engine/canvas/button.h"
#include "framework/message_cmd.h"
#include "screens/mail/mail_rules.h"
#include "screens/mail/mail_units.h"
#include "services/agents/mail_agent.h"
#include "support/game/lobby.h"
#include "support/screenshots.h"

namespace Tavro {
namespace {

using Foundation::TimeSpan;
using Gameplay::Halvane::HVCurrencyType;

constexpr int32_t GiftCard = 100030200;

class MailScreen : public testing::Test {
protected:
    MailScreen() {
        game.Servers.AddPlayer("Ann");
        WithBox([](DevServer::Mailbox& box) {
            for (const int64_t id : box.Ids(0, box.Count()))
                box.Remove(id);
        });
    }

    void WithBox(const std::function<void(DevServer::Mailbox&)>& work) {
        const int64_t ann = game.Servers.IdOf("Ann");
        game.Servers.With([&](DevServer::World& world) {
            DevServer::Mailbox box(world, ann);
            work(box);
        });
    }
    int32_t MailsLeft() {
        int32_t count = 0;
        WithBox([&](DevServer::Mailbox& box) { count = box.Count(); });
        return count;
    }
    int64_t Money() { return game.Servers.ReadPlayer("Ann").Progress.Money; }
    bool Open() { return EnterLobby(game) && game.Tap("MailEntry") && game.RunUntilShown("MailPage"); }

    WholeGame game;
};

TEST(MailRules, ADeadlineShowsItsLargestUnitAndRefreshesBeforeThatRunsOut) {
    for (const auto& [seconds, text, refresh] : {std::tuple{400 * 86400, ">365天", 86400},
                                                 {53 * 3600, " 2天", 86400},
                                                 {29 * 3600, " 1天", 3600},
                                                 {5400, " 1時", 60},
                                                 {90, " 1分", 1},
                                                 {30, "30秒", 1},
                                                 {-5, "已過期", 0}}) {
        const auto deadline = Gameplay::Halvane::DeadlineOf(TimeSpan::FromSeconds(seconds));
        EXPECT_EQ(deadline.Text(std::string(deadline.Term)), text);
        EXPECT_EQ(deadline.RefreshSeconds, refresh) << text;
    }
}

TEST_F(MailScreen, ClaimAllSumsCurrenciesAndLeavesTheCardToBeClaimedAlone) {
    game.Servers.SendMail("Ann", {HVCurrencyType::Money, 100});
    game.Servers.SendMail("Ann", {GiftCard, 1}, "A card for your collection");
    game.Servers.SendMail("Ann", {HVCurrencyType::Money, 50});
    game.Servers.SendMail("Ann", {11000001, 2});
    const int64_t before = Money();
    ASSERT_TRUE(Open() && game.RunUntilText("A card for your collection"));
    ScreenshotScreen(game, "mail");
    ASSERT_TRUE(game.Tap("ClaimAll") && game.RunUntilShown("ClaimedAll") && game.RunUntilText("150"));
    EXPECT_TRUE(game.ShowsText("UI/Mail/CardsLeft"));
    game.Run(3);
    game.Screenshot("mail_claimed");
    EXPECT_EQ(Money(), before + 150);
    EXPECT_EQ(game.TextOf("GoldChip/Amount"), std::to_string(Money()));
    EXPECT_EQ(MailsLeft(), 1);

    ASSERT_TRUE(game.Tap("ClaimedAll/NoticeOk") && game.TapText("UI/Quest/Claim"));
    ASSERT_TRUE(game.RunUntilShown("RevealCanvas") && game.RunUntilShown("Mails/Nothing"));
    EXPECT_EQ(MailsLeft(), 0);
}

TEST_F(MailScreen, OnePressClaimsAlsoWhatNoPageShows) {
    for (int i = 0; i < 230; ++i)
        game.Servers.SendMail("Ann", {HVCurrencyType::Money, 1});
    const int64_t before = Money();
    ASSERT_TRUE(Open() && game.Tap("ClaimAll") && game.RunUntilText("2 / 230"));
    ASSERT_TRUE(game.RunUntilShown("ClaimedAll", /*seconds=*/60));
    EXPECT_EQ(Money(), before + 230);
    EXPECT_TRUE(game.RunUntilShown("Mails/Nothing"));
}

TEST_F(MailScreen, AMailThatCantBeTakenStaysAndCountsForNothing) {
    for (const DevServer::Item& item : {DevServer::Item{HVCurrencyType::Money, 100},
                                        {GiftCard, 1},
                                        {HVCurrencyType::Money, 50},
                                        {HVCurrencyType::Orb, 17}})
        game.Servers.SendMail("Ann", item);
    ASSERT_TRUE(Open() && game.RunUntilText("A gift"));
    struct : Foundation::Tracked {
    } listener;
    std::vector<int32_t> mailsAtEachPlace;
    Gameplay::MessageSystem::MessageCmd::PlayRewardCurrency.AddListener(
        &listener, [&](const Engine::Vec2&) { mailsAtEachPlace.push_back(MailsLeft()); });
    game.Servers.Fail("41/8=Refuse:1");  // that of the newest
    ASSERT_TRUE(game.Tap("ClaimAll") && game.RunUntilShown("ClaimedAll") && game.RunUntilText("150"));
    EXPECT_EQ(mailsAtEachPlace, std::vector({4, 4, 4}));
    EXPECT_EQ(game.Find("ClaimedAll")->GetAllInChildren<Gameplay::Halvane::UIMailRewardUnit>().size(), 1u);
    game.Run(3);
    EXPECT_EQ(MailsLeft(), 2);

    const int64_t orbs = game.Servers.ReadPlayer("Ann").Progress.Dust;
    ASSERT_TRUE(game.Tap("ClaimedAll/NoticeOk") && game.Tap("MailRow(Clone)/Claim"));
    game.Run(4);
    EXPECT_EQ(game.Servers.ReadPlayer("Ann").Progress.Dust, orbs + 17);
    EXPECT_EQ(game.TextOf("OrbChip/Amount"), std::to_string(orbs + 17));
    EXPECT_EQ(game.TextOf("GoldChip/Amount"), std::to_string(Money()));
    EXPECT_EQ(MailsLeft(), 1);
}

TEST_F(MailScreen, AFailedOrForeignCountEmptiesNeitherPageNorBadge) {
    using Gameplay::SubsystemCategory;
    game.Servers.SendMail("Ann", {HVCurrencyType::Money, 100});
    ASSERT_TRUE(Open() && game.RunUntilText("A gift"));
    auto& agent = Gameplay::Mail::MailAgent::Instance();
    agent.CheckReadMailEvent(SubsystemCategory::MailSystem, false, 0);
    agent.CheckReadMailEvent(SubsystemCategory::TextMailSystem, true, 0);
    game.Frame(2);
    EXPECT_EQ(agent.MailCount, 1);
    EXPECT_TRUE(game.ShowsText("A gift") && game.IsShown("MailNotice"));
}

TEST_F(MailScreen, OnASlowLineTheListStaysWhileOneMailAfterAnotherIsClaimed) {
    for (int i = 0; i < 3; ++i)
        game.Servers.SendMail("Ann", {HVCurrencyType::Money, 100});
    ASSERT_TRUE(Open() && game.RunUntilShown("MailRow(Clone)/Claim"));
    game.Servers.Fail("41/2=Delay:600*-1");
    ASSERT_TRUE(game.Tap("MailRow(Clone)/Claim"));
    EXPECT_FALSE(game.Find("MailRow(Clone)/Claim")->Get<Engine::Button>()->IsInteractable()) << "it is asked for once";
    for (int tenths = 0; tenths < 20; ++tenths) {
        game.Run(0.1);
        ASSERT_TRUE(game.IsShown("MailRow(Clone)")) << tenths;
    }
    EXPECT_EQ(MailsLeft(), 2);
}

TEST_F(MailScreen, APageThatComesLateStandsUnderNoOtherNumber) {
    WithBox([&](DevServer::Mailbox& box) {
        for (int i = 0; i < 60; ++i)
            box.Add({.Items = {{HVCurrencyType::Money, 1000 + i}}});
    });
    ASSERT_TRUE(Open() && game.RunUntilText("1,059"));
    game.Servers.Fail("41/4=Delay:1500*2");
    ASSERT_TRUE(game.Tap("NextPage") && game.Tap("NextPage"));
    const double end = game.Clock.Time() + 5;
    while (!game.ShowsText("1,019") && game.Clock.Time() < end) {
        game.Frame();
        ASSERT_FALSE(game.ShowsText("1,039"));
    }
    EXPECT_EQ(game.TextOf("PageNow"), "3");
    EXPECT_TRUE(game.ShowsText("1,019"));
}

TEST_F(MailScreen, OfAFullBoxOnlyTheOldestGoHoweverOftenAPageIsAskedFor) {
    WithBox([&](DevServer::Mailbox& box) {
        for (int i = 0; i < 1005; ++i)
            box.Add({.Items = {{HVCurrencyType::Money, 1}}});
    });
    int64_t newest = 0;
    WithBox([&](DevServer::Mailbox& box) { newest = box.Ids(0, 1).front(); });
    game.Servers.Fail("41/4=Delay:6000");
    game.Servers.Fail("41/4=Delay:1500*2");
    ASSERT_TRUE(Open() && game.Tap("LoadAgain"));
    game.Run(6);
    WithBox([&](DevServer::Mailbox& box) { EXPECT_TRUE(box.Find(newest)); });
}

TEST_F(MailScreen, WhoTurnsPagesWhileAllAreClaimedSeesWhatIsLeft) {
    for (int i = 0; i < 45; ++i)
        game.Servers.SendMail("Ann", {HVCurrencyType::Money, 1});
    game.Servers.Fail("41/6=Delay:100*-1");
    ASSERT_TRUE(Open() && game.Tap("ClaimAll") && game.RunUntilText("30 / 45") && game.Tap("NextPage"));
    EXPECT_TRUE(game.RunUntilGone("NextPage") && game.RunUntilShown("MailRow(Clone)"));
    EXPECT_TRUE(game.RunUntilShown("ClaimedAll"));
}

TEST_F(MailScreen, APageThatDoesntComeIsToldOfAlsoAfterAClaim) {
    for (int i = 0; i < 45; ++i)
        game.Servers.SendMail("Ann", {HVCurrencyType::Money, 1});
    ASSERT_TRUE(Open() && game.Tap("MailRow(Clone)/Claim"));
    game.Run(1);
    game.Servers.Fail("41/4=Refuse:1");
    EXPECT_TRUE(game.Tap("NextPage") && game.RunUntilShown("LoadAgain"));
    EXPECT_EQ(game.TextOf("PageNow"), "2");
}

TEST_F(MailScreen, AnExpiredMailIsToldAndDeletedWithoutAReward) {
    game.Servers.SendMail("Ann", {HVCurrencyType::Money, 100}, "<color=teal>../\xff" + std::string(2000, 'x'));
    WithBox([](DevServer::Mailbox& box) {
        const int64_t id = box.Ids(0, 1).front();
        DevServer::Letter letter = *box.Find(id);
        letter.Deadline = letter.SendTime - TimeSpan::FromDays(1);
        box.Save(id, letter);
    });
    const int64_t before = Money();
    ASSERT_TRUE(Open() && game.RunUntilText("<color=teal>"));
    EXPECT_FALSE(game.Find("MailRow(Clone)/Claim")->Get<Engine::Button>()->IsInteractable());
    ASSERT_TRUE(game.Tap("ClaimAll") && game.RunUntilShown("MailExpired") && game.Tap("MailExpired/NoticeOk") &&
                game.RunUntilShown("Mails/Nothing"));
    EXPECT_EQ(Money(), before);
    ScreenshotScreen(game, "mail_empty");
}

TEST_F(MailScreen, AFullBoxLosesItsSurplusAndIsPaged) {
    for (int i = 0; i < 1005; ++i)
        game.Servers.SendMail("Ann", {HVCurrencyType::Money, i + 1});
    ASSERT_TRUE(Open() && game.RunUntil([&] { return MailsLeft() == 998; }));
    EXPECT_TRUE(game.IsShown("TooManyMails"));
    EXPECT_FALSE(game.IsShown("PreviousPage"));
    EXPECT_EQ(game.TextOf("PageMax"), "10");
    ASSERT_TRUE(game.Tap("NextPage") && game.RunUntilShown("PreviousPage"));
    EXPECT_EQ(game.TextOf("PageNow"), "2");
    ASSERT_TRUE(game.Tap("NextPage") && game.RunUntilText("965"));
    EXPECT_TRUE(game.ShowsText("946") && !game.ShowsText("966") && !game.ShowsText("945"));
    Gameplay::Mail::MailAgent::Instance().CheckReadMailEvent(Gameplay::SubsystemCategory::MailSystem, true, 200);
    EXPECT_FALSE(game.IsShown("TooManyMails"));
}

TEST_F(MailScreen, MailsThatDontComeAreToldOf) {
    game.Servers.SendMail("Ann", {HVCurrencyType::Money, 100});
    ASSERT_TRUE(EnterLobby(game));
    for (const char* fault : {"41/2=Silent", "41/4=Silent", "41/4=Refuse:1"}) {
        game.Servers.Fail(fault);
        ASSERT_TRUE(game.Tap("MailEntry") && game.RunUntilShown("LoadAgain")) << fault;
        if (std::string_view(fault) == "41/2=Silent") ScreenshotScreen(game, "mail_not_loaded");
        ASSERT_TRUE(game.Tap("LoadAgain") && game.RunUntilText("A gift")) << fault;
        game.Run(6);
        EXPECT_FALSE(game.IsShown("NotLoaded") || game.IsShown("PageBlocker"));
        ASSERT_TRUE(game.Tap("MailPage/Back") && game.RunUntilGone("MailPage"));
    }
}

TEST_F(MailScreen, AClaimOfAllThatTakesLongFreesThePageCountsOnAndTellsTheSums) {
    for (const int amount : {100, 50, 7})
        game.Servers.SendMail("Ann", {HVCurrencyType::Money, amount});
    const int64_t before = Money();
    ASSERT_TRUE(Open() && game.RunUntilText("A gift"));
    game.Servers.Fail("41/6=Delay:100");
    game.Servers.Fail("41/6=Delay:9000");
    ASSERT_TRUE(game.Tap("ClaimAll") && game.RunUntilText("1 / 3") && game.RunUntilGone("PageBlocker", /*seconds=*/3));
    ScreenshotScreen(game, "mail_claiming");
    EXPECT_TRUE(game.ShowsText("1 / 3") && !game.IsShown("ClaimAll"));
    EXPECT_FALSE(game.Find("MailRow(Clone)/Claim")->Get<Engine::Button>()->IsInteractable());
    ASSERT_TRUE(game.RunUntilShown("ClaimedAll") && game.RunUntilText("157"));
    EXPECT_EQ(Money(), before + 157);
    EXPECT_TRUE(game.Tap("ClaimedAll/NoticeOk") && game.RunUntilShown("Mails/Nothing") && game.IsShown("ClaimAll"));
}

TEST_F(MailScreen, AClaimThatIsNeverAnsweredKeepsNobodyOnThePage) {
    game.Servers.SendMail("Ann", {HVCurrencyType::Money, 100});
    ASSERT_TRUE(Open() && game.RunUntilText("A gift"));
    for (const char* claim : {"ClaimAll", "MailRow(Clone)/Claim"}) {
        game.Servers.Fail("41/8=Silent");
        ASSERT_TRUE(game.Tap(claim) && game.Tap("MailPage/Back") && game.RunUntilGone("MailPage")) << claim;
        game.Run(0.5);
        ASSERT_TRUE(game.Tap("MailEntry") && game.RunUntilText("A gift")) << claim;
    }
    EXPECT_TRUE(game.Tap("ClaimAll") && game.RunUntil([&] { return MailsLeft() == 0; }));
}

}  // namespace
}  // namespace Tavro
