/*
 * Plays the shop and the opening of packs, from the offer on the page to the last list of rewards.
 * Most tests enter the market, buy through the confirmation and follow the pack's show, with a
 * development server that answers, refuses or stays silent. Others set the clock, the rank or the
 * counters and watch the tiles appear, refill or go. The rest drive single parts directly: the
 * pack model and its show, the book's camera, the experience bar and the calculation of chances.
 */
#include <gtest/gtest.h>

#include "engine/canvas/button.h"
#include "engine/input/event_system.h"
#include "engine/render/camera.h"
#include "engine/render/gles_backend.h"
#include "engine/render/render_system.h"
#include "screens/packs/pack_book.h"
#include "screens/rewards/booster_pack_data.h"
#include "screens/rewards/exp_bar.h"
#include "screens/rewards/reward_show.h"
#include "screens/shop/pack_contents.h"
#include "screens/shop/pack_unit.h"
#include "services/agents/card_agent.h"
#include "services/agents/misc_data_agent.h"
#include "services/agents/shop_agents.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/catalogue/game_parameters.h"
#include "support/game/lobby.h"
#include "support/screenshots.h"
#include "tables/account_rows.h"
#include "ui/tabs/ui_tabs_controller.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;

// Leaves the market's tab open, where the pack that BuyPack taps is found.
bool EnterMarket(WholeGame& game) {
    return EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Shop) && game.TapText("UI/Shop/Market");
}

// True means that both taps landed, not that the server agreed; callers wait for the book or a
// refusal themselves.
bool BuyPack(WholeGame& game) { return game.Tap("NormalPack_101/BuyGold") && game.Tap("PurchaseYes"); }

// Closes what follows a pack's lights: the list of rewards and, if the pack brought head icons, a
// second list. Whether there is a second one is asked before the first is closed.
void CloseLists(WholeGame& game) {
    const bool hasHeadIcons = !BoosterPackDataHelper::HeadIcons().empty();
    game.Run(1.5);  // until all have come in
    game.Tap("RewardListDone");
    if (hasHeadIcons) game.Tap("HeadIconListDone");
    game.RunUntilGone("PackShow");
}

TEST(Shop, APackIsPaidHeldOpenedAndRevealedLightByLightAndStaysBought) {
    WholeGame game;
    ASSERT_TRUE(EnterMarket(game));
    ScreenshotScreen(game, "shop_market");
    ASSERT_TRUE(BuyPack(game));
    ASSERT_TRUE(game.RunUntilShown("BookButton"));
    game.Run(0.5);
    const size_t rewards = BoosterPackDataHelper::Rewards().size();
    ASSERT_GT(rewards, 0u);

    game.Press(game.PlaceOf("BookButton"));
    // Held down for 2.5 s rather than tapped; the book opens after the release.
    game.Run(2.5);
    ScreenshotScreen(game, "pack_held");
    game.Release(game.PlaceOf("BookButton"));
    game.Run(1.6);
    ScreenshotScreen(game, "pack_lights");

    size_t revealed = 0;
    // The lights in use depend on the number of rewards and aren't numbered without gaps, so all
    // ten names are tried and the hidden ones passed over. The final count must match the rewards,
    // so none is left out.
    for (int ball = 0; ball < 10; ++ball) {
        const std::string name = "Ball" + std::to_string(ball);
        if (!game.IsShown(name)) continue;
        ASSERT_TRUE(game.Tap(name));
        ASSERT_TRUE(game.RunUntilShown("RevealCanvas"));
        game.Run(3);
        if (revealed++ == 0) ScreenshotScreen(game, "pack_reveal");
        game.Tap("RevealButton");
        ASSERT_TRUE(game.RunUntilGone("RevealCanvas"));
    }
    EXPECT_EQ(revealed, rewards);
    game.Run(1.5);
    ScreenshotScreen(game, "pack_rewards");
    CloseLists(game);
    EXPECT_EQ(game.TextOf("NormalPack_101/LeftCount"), "9");

    // With server and game both started anew, the count of 9 and the money can only come from what
    // was stored. The pack cost 300 of the 10000 coins.
    game.Servers.Restart();
    game.Restart();
    ASSERT_TRUE(game.RunUntilSettled("Login") && game.Tap("Enter"));
    ASSERT_TRUE(EnterMarket(game));
    EXPECT_EQ(game.TextOf("NormalPack_101/LeftCount"), "9");
    EXPECT_EQ(game.Servers.ReadPlayer("Ann").Progress.Money, 9700);
}

// Between the confirmation and the book there must be no moment in which a second tap on the offer
// would buy again.
TEST(Shop, NoTapReachesTheShopBetweenAPurchaseAndItsPack) {
    WholeGame game;
    ASSERT_TRUE(EnterMarket(game));
    // Measured before the purchase, while the offer is still in its place.
    const Engine::Vec2 offer = game.PlaceOf("NormalPack_101/BuyGold");
    ASSERT_TRUE(BuyPack(game));
    int openFrames = 0;
    // The condition also does the counting: whenever it is asked, it casts at the offer's old
    // place and looks at the front hit. If that belongs to the shop page, the shop was open to a
    // tap.
    ASSERT_TRUE(game.RunUntil([&] {
        const auto hits = Engine::EventSystem::Current().Cast(offer);
        if (!hits.empty() && hits.front().Object->IsDescendantOf(game.Find("ShopPage"))) ++openFrames;
        return game.IsShown("BookButton");
    }));
    EXPECT_LE(openFrames, 1);  // a tap takes two
}

TEST(Shop, ATicketOpensAPackWhoseLightsCanBeSkipped) {
    WholeGame game;
    ASSERT_TRUE(EnterMarket(game));
    // Given while the shop is already open, so the tile has to appear without entering the page
    // again.
    game.Servers.Give("Ann", {11000001, 1});
    ASSERT_TRUE(game.RunUntilShown("TicketPack_101"));
    ASSERT_TRUE(game.Tap("TicketPack_101/BuyTicket"));
    ScreenshotScreen(game, "shop_confirm");
    // A ticket isn't money, so the confirmation must not use the words of a purchase.
    EXPECT_FALSE(game.ShowsText("UI/Shop/Purchase") || game.ShowsText("UI/Shop/Buy"));
    ASSERT_TRUE(game.Tap("PurchaseYes") && game.Tap("BookButton") && game.Tap("SkipPack"));
    CloseLists(game);
    // The single ticket has been spent, so both the tile and the heading above it go.
    EXPECT_FALSE(game.IsShown("TicketPack_101"));
    EXPECT_FALSE(game.IsShown("TicketTitle"));
}

TEST(Shop, ASkipAsSoonAsItsButtonShowsStillLeadsToTheRewards) {
    WholeGame game;
    game.FrameTime = 0.1;
    ASSERT_TRUE(EnterMarket(game));
    ASSERT_TRUE(game.Tap("NormalPack_101/BuyDiamond") && game.Tap("PurchaseYes") && game.Tap("BookButton"));
    ASSERT_TRUE(game.RunUntilShown("SkipPack"));
    // The tap follows directly on the first sight of the button, with coarse frames of 0.1 s, so
    // the skip falls into the beginning of the lights.
    game.Tap(game.PlaceOf("SkipPack"));
    CloseLists(game);
}

TEST(Shop, EachRefusalSaysWhyAndLeavesTheShopUsable) {
    WholeGame game;
    ASSERT_TRUE(EnterMarket(game));
    // Sets up the answer for the next purchase and then makes it. The refusal is used up by that
    // one purchase, so each round needs its own.
    const auto refuse = [&](HVCurrencyShopAck ack) {
        game.Servers.Fail(Foundation::Format("33/0=Refuse:{0}", static_cast<int>(ack)));
        return BuyPack(game);
    };
    // These three answers have a tip of their own in the shop. InvalidShopId below goes through
    // the common message box instead.
    for (const auto& [ack, tip] : {std::pair{HVCurrencyShopAck::PropertyNotEnough, "LackGold"},
                                   {HVCurrencyShopAck::NotInTimeLimit, "OverTime"},
                                   {HVCurrencyShopAck::NumLimitExceeded, "OverLimit"}}) {
        ASSERT_TRUE(refuse(ack) && game.RunUntilShown(tip));
        ScreenshotScreen(game, std::string("shop_refusal_") + tip);
        ASSERT_TRUE(game.Tap("ShopTipClose"));
    }
    ASSERT_TRUE(refuse(HVCurrencyShopAck::InvalidShopId) && game.RunUntilText("InvalidShopId") && game.Confirm());
    // Four refusals later the limit is untouched at 10.
    EXPECT_EQ(game.TextOf("NormalPack_101/LeftCount"), "10");

    // Changes the account's age on the server alone, so the page still offers the pack and this
    // refusal comes from the server's own check. The tile must go afterwards.
    game.Servers.ChangePlayer("Ann", [](DevServer::Player& ann) { ann.CreateTime = Foundation::DateTime(2025, 1, 1); });
    ASSERT_TRUE(game.TapText("UI/Shop/Special") && game.Tap("SpecialPack_9001/BuyDiamond") && game.Tap("PurchaseYes"));
    EXPECT_TRUE(game.RunUntilShown("OverTime") && game.RunUntilGone("SpecialPack_9001"));
}

TEST(Shop, WhoLacksDiamondsIsLedToWhereTheyAreSold) {
    WholeGame game;
    game.Servers.AddPlayer("Ann", [](DevServer::Player& ann) {
        DevServer::LocalWorld::MakeRegular(ann);
        // All three are cleared together, so no diamonds remain under another name. The quests go
        // as well, which leaves a free slot with its offer to buy.
        ann.Progress.Diamond = ann.Progress.FreeDiamond = ann.Progress.PurchaseDiamond = 0;
        ann.Quests.clear();
    });
    ASSERT_TRUE(EnterLobby(game) && game.Tap("DiamondChip/Plus") && game.RunUntilShown("Diamonds_106"));
    ASSERT_TRUE(OpenLobbyPage(game, LobbyPage::Home) && game.Tap("QuestsEntry"));
    ASSERT_TRUE(game.Tap("BuyQuest") && game.RunUntilShown("BuyDiamonds"));
    ScreenshotScreen(game, "quests_no_diamonds");
    ASSERT_TRUE(game.Tap("BuyDiamondsYes") && game.RunUntilShown("Market") && game.RunUntilGone("QuestBoard"));

    ASSERT_TRUE(game.TapText("UI/Shop/Special") && game.Tap("SpecialPack_105/BuyDiamond") && game.Tap("PurchaseYes"));
    ASSERT_TRUE(game.RunUntilShown("LackDiamond"));
    ScreenshotScreen(game, "shop_no_diamonds");
    ASSERT_TRUE(game.Tap("LackDiamondYes") && game.RunUntilShown("Market"));
    // Each purchase adds 60. Waiting for the new total keeps the second from starting before the
    // first has been credited.
    for (const char* total : {"60", "120"})
        ASSERT_TRUE(game.Tap("Diamonds_106/Buy") && game.Tap("PurchaseYes") && game.RunUntilText(total));
    ASSERT_TRUE(game.TapText("UI/Shop/Special") && game.Tap("SpecialPack_9001/BuyDiamond") && game.Tap("PurchaseYes"));
    EXPECT_TRUE(game.RunUntilShown("BookButton"));
    // This pack may be bought once: its tile stays but can no longer be pressed.
    EXPECT_EQ(game.TextOf("SpecialPack_9001/LeftCount"), "0");
    EXPECT_FALSE(game.Find("SpecialPack_9001/BuyDiamond")->Get<Engine::Button>()->IsInteractable());
}

// The purchase is lost before an answer, so after the login the limit must still be 10. The last
// purchase shows that the shop isn't left waiting for the old one.
TEST(Shop, APurchaseWithoutAnAnswerLeadsThroughTheLoginAndCostsNothing) {
    WholeGame game;
    ASSERT_TRUE(EnterMarket(game));
    game.Servers.Fail("33/0=Silent");
    ASSERT_TRUE(BuyPack(game) && game.Confirm());
    ASSERT_TRUE(ReturnToLobby(game) && EnterMarket(game));
    EXPECT_EQ(game.TextOf("NormalPack_101/LeftCount"), "10");
    EXPECT_TRUE(BuyPack(game) && game.RunUntilShown("BookButton"));
}

TEST(Packs, ADisguisedCardChangesBeforeItFliesAndANewOneBringsItsPortrait) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game));
    const auto& icons = Gameplay::AttributeData::IconAvatarSoParser::Instance()->Data();
    // Looks for a portrait that comes with a card of at least SuperRare which the player doesn't
    // have yet. Both matter: the rarity leaves room for a lower disguise, and an owned card would
    // bring no new portrait. Rows without a positive condition have no card to look up.
    const auto icon = std::ranges::find_if(icons, [](const auto& row) {
        const HVCardData* card = row.ConditionID > 0 ? HVUnitDataMgr::GetCardData(row.ConditionID, 1) : nullptr;
        return card && card->Rarity >= HVRarity::SuperRare &&
               std::ranges::count(HVCardAgent::Instance().CardList(), card->Id, &HVCardInfoData::CardId) == 0;
    });
    ASSERT_NE(icon, icons.end());
    const auto level =
        static_cast<uint8_t>(HVGeneralParam::CardBeginLevel[HVUnitDataMgr::GetCardData(icon->ConditionID, 1)->Rarity]);
    HVCardPackRewardInfoDataList pack;
    pack.DataList = std::vector<HVCardPackRewardInfoData>{{1, icon->ConditionID, 2}, {7, 10000005, 30}};
    pack.UpdatedCardList =
        std::vector<HVCardInfoDataWithExtraOrb>{{HVCardInfoData{icon->ConditionID, level, 0, 5}, 12}};
    pack.UpdatedCardList.push_back(
        HVCardInfoDataWithExtraOrb(pack.UpdatedCardList[0]));  // only the first must glow like the book
    pack.CardPackId = 1501;
    game.Game.Scenes.FindFirst<BoosterPackDataHelper>()->OnReward(pack);
    // OnReward draws the disguises at random; setting them to the lowest rarity afterwards makes
    // the outcome certain.
    BoosterPackDataHelper::UpdateRewardsDisguiseRarity(HVRarity::Normal);
    bool isDone = false;
    RewardShow::Play({.Pack = true}, [&] { isDone = true; });

    ASSERT_TRUE(game.Tap("BookButton"));
    // Three rewards light these three balls. The show may not report its end after any of them,
    // since the two lists are still to come.
    for (const char* ball : {"Ball1", "Ball4", "Ball5"}) {
        ASSERT_TRUE(game.Tap(ball) && game.RunUntilShown("RevealCanvas"));
        game.Run(3);
        ScreenshotScreen(game, std::string("pack_reveal_") + (game.IsShown("RevealedCard") ? "rare" : "currency"));
        ASSERT_TRUE(game.Tap("RevealButton") && game.RunUntilGone("RevealCanvas"));
        EXPECT_FALSE(isDone);
    }
    EXPECT_TRUE(BoosterPackDataHelper::Rewards()[1].HasDisguise());
    EXPECT_EQ(BoosterPackDataHelper::HeadIcons().at(0), icon->IconId);
    game.Run(1);
    // The portraits' list opens when the one with the rewards is closed, and closing it ends the
    // show.
    ASSERT_TRUE(game.Tap("RewardListDone") && game.RunUntilShown("HeadIconListDone"));
    ScreenshotScreen(game, "pack_portraits");
    EXPECT_TRUE(game.Tap("HeadIconListDone") && game.RunUntil([&] { return isDone; }));
}

// SetBook moves the camera to the stand of the chosen book and fits the field of view to the
// screen.
TEST(Packs, ABookInTheWorldTakesTheCameraToItsStand) {
    WholeGame game;
    ASSERT_TRUE(game.StartAtScene("Empty"));
    game.Build(R"([
        {"name": "Eye", "position": [0, 1, -9], "Camera": {"fieldOfView": 50}},
        {"name": "Books", "UIBoosterPackAnimator": {"_camera": "Eye", "_openBookEffectAnimator": "Near"}, "children": [
            {"name": "Near", "Animator": {"machine": "packs/animations/list"}, "children": [{"name": "Camera", "position": [5, 0, 0]}]},
            {"name": "Far", "Animator": {"machine": "packs/animations/list"}, "children": [{"name": "Camera", "position": [9, 0, 0]}]}
        ]}])");
    auto& books = *game.Find("Books")->Get<UIBoosterPackAnimator>();
    auto& eye = *game.Find("Eye")->Get<Engine::Camera>();
    for (const auto& [screen, fieldOfView] : {std::pair(glm::ivec2(1080, 2000), 50), {glm::ivec2(1080, 2160), 70}}) {
        // The screen is set before SetBook is called, so the new shape is there when the field of
        // view is chosen.
        Engine::RenderSystem::Current().SetBackend(Engine::OpenOffscreen(screen));
        books.SetBook(1);
        // Index 1 is the second child, Far. Just the x of its stand, 9, is taken over; the camera
        // keeps its own height of 1 and depth of -9.
        EXPECT_EQ(eye.Object().Position(), Engine::Vec3(9, 1, -9));
        // The shorter screen keeps the 50 from the scene; at twice the width, 2160 to 1080, it
        // becomes 70.
        EXPECT_EQ(eye.FieldOfView, fieldOfView);
    }
}

// If the card's message doesn't come, the show gives up with one error and still calls back, so
// whoever waits for its end isn't held for ever.
TEST(Packs, AShowWithoutItsCardStillEnds) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game));
    bool isDone = false;
    RewardShow::Play({.Card = true}, [&] { isDone = true; });
    EXPECT_TRUE(game.RunUntil([&] { return isDone; }));
    EXPECT_EQ(game.TakeErrors("No any reward data."), 1);
}

TEST(Packs, TheExperienceBarFillsLevelByLevel) {
    WholeGame game;
    ASSERT_TRUE(game.StartAtScene("UI_SingleCard"));
    game.Find("Reveal")->Child(0)->SetActive(true);
    auto& bar = *game.Find("ExpBar")->Get<UIExpBar>();
    std::vector<int> told;
    bar.OnLevelUpEvent.Add(&bar, [&](int level) { told.push_back(level); });
    // 0 marks the end in the same list as the levels, which shows that the end is told after the
    // last level.
    bar.OnFinishEvent.Add(&bar, [&] { told.push_back(0); });
    // From level 1 to 2, starting at 4 with 10 to add, where the levels take 10 and 20. The first
    // 6 fill level 1 and the other 4 remain in level 2, so the bar ends at 4/20.
    bar.LevelUp(1, 2, 4, 10, {10, 20});
    game.Run(2);
    EXPECT_EQ(told, (std::vector{2, 0}));
    EXPECT_EQ(game.TextOf("ExpBar/Exp") + "/" + game.TextOf("ExpBar/Max"), "4/20");
}

TEST(Shop, ASaleShowsItsDiscountAndAPackItsContents) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Shop));
    EXPECT_EQ(game.TextOf("SpecialPack_105/Paid"), "160");
    EXPECT_TRUE(game.IsShown("SpecialPack_105/Countdown"));
    // This pack is on offer without an end in sight, so it has no countdown.
    EXPECT_FALSE(game.IsShown("SpecialPack_102/Countdown"));
    ScreenshotScreen(game, "shop_special");
    ASSERT_TRUE(game.Tap("SpecialPack_105/PackInfo") && game.RunUntilShown("PackContents"));
    ScreenshotScreen(game, "pack_contents");
    EXPECT_EQ(game.TextOf("CardCount"), "5");
}

TEST(Shop, ANewRankBringsItsOwnOffersAndANewPeriodRefillsTheLimit) {
    WholeGame game;
    game.FrameTime = 0.05;
    ASSERT_TRUE(EnterMarket(game));
    game.Servers.SetRank("Ann", 1128);
    ASSERT_TRUE(game.RunUntilShown("NormalPack_401"));
    // The offers of the old rank are taken out of the scene, not just hidden.
    EXPECT_FALSE(game.Find("NormalPack_101"));

    auto& shop = HVShopCommonAgent::Instance();
    const auto now = HVMiscDataAgent::Instance().ServerLocalTime();
    // Three of ten are used. A counter refreshed just now leaves 7; one last refreshed two days
    // ago belongs to an earlier period and counts as unused, which leaves 10.
    for (const auto& [daysAgo, left] : {std::pair{0, "7"}, {2, "10"}}) {
        HVShopLimitNumInfoData counter;
        counter.ShopId = 401;
        counter.ShoppedNum = 3;
        counter.LastRefreshTime = now + Foundation::TimeSpan{-daysAgo * Foundation::TimeSpan::PerDay};
        shop.ShopLimitNumInfoData = std::vector{counter};
        // Called by hand in place of the server's answer, so the tiles read the counter set above
        // at once.
        shop.OnEventRetrieveNumLimitCallback();
        EXPECT_EQ(game.TextOf("NormalPack_401/LeftCount"), left);
    }
}

TEST(Shop, ASaleAppearsAsItBeginsAndALimitRefillsAsItsPeriodEnds) {
    // Sets the clock to 60 s before the given local moment and opens the shop. Entering uses up
    // part of that minute, so waiting up to 60 s more is enough to cross it.
    const auto enterBefore = [](WholeGame& game, const Foundation::DateTime& change) {
        game.Clock.SetUtc((change + Foundation::TimeSpan::FromSeconds(-60)).ToUtc());
        return EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Shop);
    };
    using Foundation::DateTime;
    using Foundation::DateTimeKind;
    {
        WholeGame game;
        // The sale of pack 105 begins at this moment: just before it the tile must be missing,
        // while 102 is there already.
        ASSERT_TRUE(enterBefore(game, DateTime(2025, 12, 1, 0, 0, 0, DateTimeKind::Local)));
        EXPECT_TRUE(game.IsShown("SpecialPack_102"));
        EXPECT_FALSE(game.IsShown("SpecialPack_105"));
        EXPECT_TRUE(game.RunUntilShown("SpecialPack_105/Countdown", 60));
    }
    WholeGame game;
    // The limit's period ends at 05:00 local time. The purchase has to be counted before then, and
    // the counter must fall back to 0 without the page being opened again.
    ASSERT_TRUE(enterBefore(game, DateTime(2026, 1, 2, 5, 0, 0, DateTimeKind::Local)));
    ASSERT_TRUE(game.TapText("UI/Shop/Market") && game.Tap("Diamonds_106/Buy") && game.Tap("PurchaseYes"));
    ASSERT_TRUE(game.RunUntil([&] { return game.Find("Diamonds_106")->Get<UIPackUnit>()->ShoppedNum() == 1; }));
    EXPECT_TRUE(game.RunUntil([&] { return game.Find("Diamonds_106")->Get<UIPackUnit>()->ShoppedNum() == 0; }, 60));
}

TEST(Shop, SalesFollowTheServersClockOnceThatIsKnown) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Shop));
    ASSERT_TRUE(game.IsShown("SpecialPack_105"));
    // What a device hears whose clock is two years ahead.
    auto& servers = game.Servers.Servers();
    const auto session = servers.World.Clients.SessionOf(game.Servers.IdOf("Ann"));
    const Foundation::DateTime earlier(2024, 1, 1, 0, 0, 0);
    // Sent without being asked for, with a time in 2024. The sale of pack 105 starts in December
    // 2025, so a shop that goes by the server's clock has to take the tile away.
    session->Send(Gameplay::SubsystemCategory::HVMiscDataSystem, MiscDataCode::EventRetrieveServerTime,
                  HVMiscDataPayload::EventRetrieveServerTime::Create(earlier, earlier));
    EXPECT_TRUE(game.RunUntilGone("SpecialPack_105"));
}

TEST(Shop, ATileGoesWhenItsSaleEnds) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Shop));
    const auto now = HVMiscDataAgent::Instance().ServerLocalTime();
    // Every special tile ends in 2 s. With the last of them the heading and the tab must go as
    // well, and the page has to show the market instead of an empty section.
    for (auto* tile : game.Find("SpecialPacks")->GetAllInChildren<UIPackUnit>())
        tile->SetTime(now, now + Foundation::TimeSpan::FromSeconds(2));
    EXPECT_TRUE(game.RunUntilGone("SpecialOffers"));
    EXPECT_FALSE(game.Find("ShopTabs")->Get<Gameplay::Core::UI::UITabsController>()->GetTab("UI/Shop/Special"));
    EXPECT_TRUE(game.IsShown("NormalPack_101"));
}

// Rates are in ten-thousandths, and those with the same condition add up. For Rare, 2500 + 500 is
// 0.3 a card, so five cards give 1 - 0.7^5 = 0.8319. For SuperRare, 300 is 0.03, and 1 - 0.97^5 =
// 0.1413.
TEST(PackContents, TheChanceIsThatOfAtLeastOneCard) {
    Gameplay::AttributeData::CardPoolProbAttrData pool;
    pool.CardQuantity = 5;
    pool.RarityCond = {1, 1, 2};
    pool.Rate = {2500, 500, 300};
    EXPECT_NEAR(*ChanceOf(pool, HVRarity::Rare), 0.8319, 1e-4);
    EXPECT_NEAR(*ChanceOf(pool, HVRarity::SuperRare), 0.1413, 1e-4);
    // The pool has no rate for this rarity, so there is no value at all rather than a chance of 0.
    EXPECT_FALSE(ChanceOf(pool, HVRarity::UltimateRare));
}

}  // namespace
}  // namespace Tavro
