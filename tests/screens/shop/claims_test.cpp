/*
 * Plays the claiming of rewards against a development server: the days of the sign-in week,
 * quests, and the shows that present what was won. A typical test prepares the player on the
 * server, enters the lobby, taps through the claim and then compares the screen with what the
 * server has stored. Refused, silent or late answers are set up before the request they are meant
 * for. A player made by MakeRegular starts with 10000 coins and 1000 diamonds, and the expected
 * totals build on that.
 */
#include <gtest/gtest.h>

#include "engine/canvas/button.h"
#include "engine/canvas/rectangle.h"
#include "engine/render/particle_system.h"
#include "engine/render/render_system.h"
#include "framework/message_cmd.h"
#include "screens/quests/quest_rules.h"
#include "screens/quests/quest_slot.h"
#include "screens/rewards/booster_pack_data.h"
#include "screens/rewards/reward_show.h"
#include "support/game/lobby.h"
#include "support/screenshots.h"

namespace Tavro {
namespace {

using Foundation::DateTime;
using Gameplay::Halvane::UIQuestListItem;

// Starts the game with the given day of the week next in line and waits for the sign-in page. The
// level is the day about to be claimed: a claim on day 3 leaves 4 on the server. False means that
// the start failed or the page didn't come, so callers assert on it.
bool ArriveOnDay(WholeGame& game, int day) {
    game.Servers.AddPlayer("Ann", [day](DevServer::Player& player) {
        DevServer::LocalWorld::MakeRegular(player);
        player.Progress.NewbieRewardLevel = day;
        player.Progress.NewbieRewardTime = DateTime(2025, 1, 1);
    });
    return game.StartAs("Ann") && game.RunUntilShown("WeeklyLogin");
}

// The day is claimed by arriving, without a tap. The button that closes the page has to stay
// hidden while the card is revealed, since the page would otherwise go from under the show.
TEST(SignIn, ACardDayIsStampedAndRevealedBeforeItCanBeClosed) {
    WholeGame game;
    ASSERT_TRUE(ArriveOnDay(game, 3) && game.RunUntilShown("RevealCanvas"));
    EXPECT_FALSE(game.IsShown("SignInDone"));
    game.Run(3);
    ASSERT_TRUE(game.Tap("RevealButton") && game.RunUntilShown("SignInDone"));
    EXPECT_TRUE(game.IsShown("Day3/Stamp"));
    EXPECT_FALSE(game.IsShown("Day4/Stamp"));
    ScreenshotScreen(game, "sign_in");
    ASSERT_TRUE(game.Tap("SignInDone") && game.RunUntilGone("WeeklyLogin"));
    EXPECT_EQ(game.Servers.ReadPlayer("Ann").Progress.NewbieRewardLevel, 4);
}

TEST(SignIn, APackDayCanBeClosedOnlyAfterItsShow) {
    WholeGame game;
    game.FrameTime = 0.05;
    ASSERT_TRUE(ArriveOnDay(game, 7) && game.Tap("BookButton") && game.Tap("SkipPack"));
    game.Run(2);
    // What a pack holds differs from run to run, so a second list with head icons may or may not
    // follow the first. This is asked before the first list is closed.
    const bool hasHeadIcons = !Gameplay::Halvane::BoosterPackDataHelper::HeadIcons().empty();
    EXPECT_FALSE(game.IsShown("SignInDone"));
    ASSERT_TRUE(game.Tap("RewardListDone") && (!hasHeadIcons || game.Tap("HeadIconListDone")));
    ASSERT_TRUE(game.Tap("SignInDone") && game.RunUntilGone("WeeklyLogin"));
    // Day 7 is the last of the week, so the lobby has no entry to the page any more.
    EXPECT_FALSE(game.IsShown("SignInEntry"));
}

// Day 1 adds 100 coins to 10000 and plays a flight; day 4 adds 30 diamonds to 1000 and changes
// just the counter. Looking after 0.8 s catches the flight under way, and 2 s later the counter
// must have its final text.
TEST(SignIn, CoinsFlyAndFreeDiamondsAreOnlyCounted) {
    for (const auto& [day, chip, amount] :
         {std::tuple{1, "GoldChip/Amount", "10100"}, {4, "DiamondChip/Amount", "1030"}}) {
        WholeGame game;
        ASSERT_TRUE(ArriveOnDay(game, day) && game.RunUntilShown("SignInDone"));
        game.Run(0.8);
        EXPECT_EQ(game.IsShown("CurrencyShow"), day == 1);
        game.Run(2);
        EXPECT_EQ(game.TextOf(chip), amount);
    }
}

TEST(SignIn, ARefusedDayLosesItsStampAndCanBeClosed) {
    WholeGame game;
    // Set before arriving, because the claim goes out as the page opens.
    game.Servers.Fail("31/10=Refuse:13");
    ASSERT_TRUE(ArriveOnDay(game, 3) && game.RunUntilText("GetRewardCoolingDown") && game.Confirm());
    EXPECT_FALSE(game.IsShown("Day3/Stamp"));
    ASSERT_TRUE(game.Tap("SignInDone") && game.RunUntilGone("WeeklyLogin"));
}

// The refusal is used up by the first claim, so the same button works at the second try. Money
// stays at 10000 after the first and reaches 10080 after the second, which also shows that the
// refused one wasn't paid later.
TEST(Quests, ARefusedClaimCanBeRepeatedAndAGrantedOneFliesAndLeaves) {
    WholeGame game;
    game.Servers.AddPlayer("Ann", [](DevServer::Player& player) {
        DevServer::LocalWorld::MakeRegular(player);
        player.Quests = {{1002, 1, 0, {}}, {1003, 7, 0, {}}};
    });
    ASSERT_TRUE(EnterLobby(game) && game.RunUntilShown("QuestDot") && game.Tap("QuestsEntry"));
    ScreenshotScreen(game, "quests");

    game.Servers.Fail("37/1=Refuse:9");
    ASSERT_TRUE(game.TapText("UI/Quest/Claim"));
    game.Run(1);
    EXPECT_EQ(game.Servers.ReadPlayer("Ann").Progress.Money, 10000);

    ASSERT_TRUE(game.TapText("UI/Quest/Claim") && game.RunUntilShown("CurrencyShow"));
    game.Run(0.6);
    game.Screenshot("screens/quest_flight");
    game.Run(0.3);
    auto& orbs = *game.Find("CurrencyShow")->GetInChildren<Engine::ParticleSystem>();
    // Particle positions are local to their system, so the counter's place is brought into the
    // same space before the distance is measured.
    const Engine::Vec3 counter = orbs.Object().ToLocal(game.Find("OrbTarget")->Position());
    EXPECT_LT(glm::distance(orbs.Particles().at(0).Position, counter), 60) << "the first has arrived";
    // The dot stands for something to claim. Quest 1003 is still in the list but isn't finished,
    // so the dot goes with 1002.
    ASSERT_TRUE(game.RunUntilGone("QuestDot"));
    EXPECT_FALSE(game.ShowsText("HV2/Quest/1002"));
    EXPECT_TRUE(game.ShowsText("HV2/Quest/1003"));
    EXPECT_EQ(game.Servers.ReadPlayer("Ann").Progress.Money, 10080);
}

TEST(Quests, OneThatGivesACardRevealsItAfterTheFlightAndThePagesBelowStandStill) {
    WholeGame game;
    game.Servers.AddPlayer("Ann", [](DevServer::Player& player) {
        DevServer::LocalWorld::MakeRegular(player);
        player.Quests = {{1004, 3, 0, {}}, {1003, 7, 0, {}}};
    });
    ASSERT_TRUE(EnterLobby(game) && game.Tap("QuestsEntry") && game.TapText("UI/Quest/Claim"));
    ASSERT_TRUE(game.RunUntilShown("CurrencyShow") && game.RunUntilShown("RevealCanvas"));
    // The two shows follow each other: once the card's canvas is up, the flight's must be gone.
    EXPECT_FALSE(game.IsShown("CurrencyShow"));
    game.Run(3);
    EXPECT_TRUE(game.IsShown("RevealedCard"));
    ASSERT_TRUE(game.Tap("RevealButton") && game.RunUntilGone("QuestDot"));
    EXPECT_FALSE(game.ShowsText("HV2/Quest/1004"));

    const Engine::Vec2 screen(Engine::RenderSystem::Current().Size());
    // A swipe from 80% to 20% of the width at mid-height, which would turn the lobby page if the
    // quests let it through.
    game.Drag(screen * Engine::Vec2(0.8f, 0.5f), screen * Engine::Vec2(0.2f, 0.5f));
    game.Run(1);
    EXPECT_TRUE(game.IsShown("PlayerName")) << "the shows' scenes have gone, but the quests still cover the page";
}

// The reward's message may come before or after the show is asked for. In the first round it is
// there already and the reveal is up within 1 s; in the second the show must hold back for that
// second and begin when the message arrives. The wait has an end, as AShowWithoutItsCardStillEnds
// in shop_test.cpp shows.
TEST(Rewards, AShowWaitsForTheCardThatComesAfterTheClaimsAnswer) {
    using namespace Gameplay;
    using namespace Gameplay::Halvane;
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game));
    constexpr int32_t card = 100010100;
    const HVCardInfoDataWithExtraOrb change{HVCardInfoData{.CardId = card, .CardLevel = 1}, 0};
    const auto arrive = [&] {
        MessageSystem::MessageCmd::TempBoosterPackAddReward.Broadcast(
            {static_cast<int32_t>(HVRewardType::Card), card, 1}, change);
    };
    for (const bool comesLater : {false, true}) {
        if (!comesLater) arrive();
        RewardShow::Play({.Card = true});
        game.Run(1);
        EXPECT_EQ(game.IsShown("RevealCanvas"), !comesLater);
        if (comesLater) arrive();
        ASSERT_TRUE(game.RunUntilShown("RevealCanvas"));
        game.Run(3);
        // The reveal has to be gone before the next round, whose check for a missing canvas would
        // otherwise see this one.
        ASSERT_TRUE(game.Tap("RevealButton") && game.RunUntilGone("RevealCanvas"));
    }
}

// Both rewards and both shows are asked for before a single frame runs. Each show must keep its
// own card: while the first is up, the helper's list begins with the first id, and the second
// takes its place after the tap.
TEST(Rewards, ThoseThatComeTogetherAreShownOneAfterTheOther) {
    using namespace Gameplay;
    using namespace Gameplay::Halvane;
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game));
    constexpr std::array cards{100010100, 100050400};
    for (const int32_t card : cards) {
        MessageSystem::MessageCmd::TempBoosterPackAddReward.Broadcast(
            {static_cast<int32_t>(HVRewardType::Card), card, 1},
            HVCardInfoDataWithExtraOrb{HVCardInfoData{.CardId = card, .CardLevel = 1}, 0});
        RewardShow::Play({.Card = true});
    }
    for (const int32_t card : cards) {
        ASSERT_TRUE(game.RunUntilShown("RevealCanvas"));
        game.Run(3);
        EXPECT_EQ(BoosterPackDataHelper::Rewards().at(0).Id, card);
        ASSERT_TRUE(game.Tap("RevealButton") && game.RunUntilGone("RevealCanvas"));
    }
}

TEST(Rewards, TheViewerShowsThemWithoutAGame) {
    WholeGame game;
    ASSERT_TRUE(game.StartAtScene("RewardViewer"));
    game.Run(1.2);
    game.Screenshot("reward_viewer");
    // Here the reveal goes away without a tap, unlike in the game's own shows.
    ASSERT_TRUE(game.Tap("TurnReward") && game.RunUntilShown("RevealCanvas") && game.RunUntilGone("RevealCanvas"));
    ASSERT_TRUE(game.Tap("ShowWeek") && game.RunUntilText("Name7"));
    EXPECT_TRUE(game.IsShown("Day1/Stamp"));
    EXPECT_FALSE(game.IsShown("Day2/Stamp"));
    ASSERT_TRUE(game.Tap("SignInDone") && game.RunUntilGone("WeeklyLogin"));
}

// Two claims get no answer, and each is followed by a server restart that sends the player back
// through the login. Both must be offered again, be granted once, and stay granted after server
// and game have been restarted.
TEST(Claims, ThoseThatWereCutOffAreOfferedAgainAndThenLastOverARestart) {
    WholeGame game;
    const auto claimQuest = [&] { return game.Tap("QuestsEntry") && game.TapText("UI/Quest/Claim"); };
    // The 3 s give the claim time to go out before the connection breaks. Up to 60 s are then
    // allowed until the game notices and asks for a confirmation.
    const auto cutOff = [&] {
        game.Run(3);
        game.Servers.Restart();
        return game.RunUntilShown("PopupConfirm", 60) && game.Confirm() && ReturnToLobby(game);
    };
    // Set before arriving, since the sign-in claims by itself; the quest's silence is set later,
    // just before its tap.
    game.Servers.Fail("31/10=Silent");
    ASSERT_TRUE(ArriveOnDay(game, 1));
    game.Servers.ChangePlayer("Ann", [](DevServer::Player& player) { player.Quests = {{1002, 1, 0, {}}}; });
    ASSERT_TRUE(cutOff() && game.RunUntilShown("CurrencyShow") && game.RunUntilGone("CurrencyShow") &&
                game.Tap("SignInDone"));
    game.Servers.Fail("37/1=Silent");
    ASSERT_TRUE(claimQuest() && cutOff());
    ASSERT_TRUE(claimQuest() && game.RunUntilGone("QuestDot"));

    game.Servers.Restart();
    game.Restart();
    ASSERT_TRUE(game.RunUntilSettled("Login") && game.Tap("Enter") && game.RunUntilSettled("Lobby"));
    game.Run(2);
    EXPECT_FALSE(game.IsShown("WeeklyLogin") || game.IsShown("QuestDot"));
    // 10000 at the start, 100 for day 1 and 80 for quest 1002. A claim paid twice or lost would
    // change the sum.
    EXPECT_EQ(game.TextOf("GoldChip/Amount"), "10180");
}

TEST(Quests, OneIsExchangedOnceAPeriodAndAnotherBought) {
    WholeGame game;
    game.Servers.AddPlayer("Ann", [](DevServer::Player& player) {
        DevServer::LocalWorld::MakeRegular(player);
        player.Quests = {{1003, 7, 0, {}}};
    });
    ASSERT_TRUE(EnterLobby(game) && game.Tap("QuestsEntry"));
    // The order among the children needn't be that on the screen, so the slots are sorted from top
    // to bottom by falling y.
    const auto shown = [&] {
        std::vector<UIQuestListItem*> slots = game.Find("QuestSlots")->GetAllInChildren<UIQuestListItem>();
        std::ranges::sort(slots, {}, [](auto* slot) { return -slot->Place().Position().y; });
        return slots;
    };
    // The buttons have the same names in every slot, so the tap goes to the centre of the one
    // inside the wanted slot. The slot is looked up after the 1 s wait, when the list has settled.
    const auto press = [&](size_t slot, const char* button) {
        game.Run(1);
        game.Tap(
            Engine::Vec2(Engine::Rectangle::Of(*shown().at(slot)->Object().FindRecursively(button)).WorldCenter()));
    };
    press(0, "Change");
    ScreenshotScreen(game, "quests_change");
    ASSERT_TRUE(game.Tap("ChangeQuestYes") && game.RunUntil([&] { return shown()[0]->QuestId() != 1003; }));
    // The period's exchange has been used, so the same button now leads to the time that is left.
    press(0, "Change");
    ScreenshotScreen(game, "quests_change_later");
    const Foundation::DateTime now = game.Clock.Now();
    // Whole minutes until midnight, with the seconds dropped: at 22:15 it is 1440 - 1335 = 105,
    // shown as 1:45 without leading zeros.
    const int toMidnight = 24 * 60 - (60 * now.Hour() + now.Minute());
    EXPECT_EQ(game.TextOf("ChangeHours") + ":" + game.TextOf("ChangeMinutes"),
              Foundation::Format("{0}:{1}", toMidnight / 60, toMidnight % 60));
    ASSERT_TRUE(game.Tap("ChangeLaterClose"));
    press(1, "BuyQuest");
    ScreenshotScreen(game, "quests_buy");
    game.Press(Engine::Key::Escape);
    EXPECT_TRUE(game.RunUntilGone("BuyAQuest") && game.IsShown("QuestBoard")) << "the back key closes one at a time";
    game.Run(1);
    press(1, "BuyQuest");
    // Three slots for two quests: the last one is empty and offers the next purchase.
    ASSERT_TRUE(game.Tap("BuyAQuestYes") && game.RunUntil([&] { return shown().size() == 3; }));
    EXPECT_EQ(game.Servers.ReadPlayer("Ann").Quests.size(), 2u);
    EXPECT_FALSE(game.ShowsText("UI/Quest/Full"));
    press(2, "BuyQuest");
    ASSERT_TRUE(game.Tap("BuyAQuestYes"));
    EXPECT_TRUE(game.RunUntilText("UI/Quest/Full"));  // with nothing to buy beside it
    EXPECT_FALSE(game.ShowsText("UI/Quest/Now"));
}

/// The answers come 12 s late, and the finger is impatient.
TEST(Quests, NothingIsAskedForTwiceHoweverLateItsAnswerIs) {
    WholeGame game;
    game.FrameTime = 0.05;
    game.Servers.AddPlayer("Ann", [](DevServer::Player& player) {
        DevServer::LocalWorld::MakeRegular(player);
        // The first two are ready to be claimed; 1003 and 1005 are there to be exchanged.
        player.Quests = {{1002, 1, 0, {}}, {1001, 3, 0, {}}, {1003, 7, 0, {}}, {1005, 2, 0, {}}};
    });
    ASSERT_TRUE(EnterLobby(game) && game.Tap("QuestsEntry"));
    game.Run(1);
    const auto button = [&](int32_t questId, const char* name) -> Engine::SceneObject& {
        for (const auto* slot : game.Find("QuestSlots")->GetAllInChildren<UIQuestListItem>()) {
            if (slot->QuestId() == questId) return *slot->Object().FindRecursively(name);
        }
        // Returning a reference leaves no room for "not found", so a missing quest ends the test
        // with this message.
        throw std::out_of_range("That quest isn't shown.");
    };
    const auto isLive = [&](int32_t questId, const char* name) {
        return button(questId, name).Get<Engine::Button>()->IsInteractable();
    };
    const auto press = [&](int32_t questId, const char* name) {
        game.Tap(Engine::Vec2(Engine::Rectangle::Of(button(questId, name)).WorldCenter()));
        game.Run(0.5);
    };

    // The second press comes about 6.5 s after the first, well within the 12 s, so the first claim
    // is still open when both buttons are checked.
    game.Servers.Fail("37/1=Delay:12000");
    press(1002, "Claim");
    game.Run(6);
    press(1001, "Claim");
    EXPECT_FALSE(isLive(1001, "Claim") || isLive(1002, "Claim"));
    ScreenshotScreen(game, "quests_awaited");
    ASSERT_TRUE(game.RunUntilShown("CurrencyShow"));
    EXPECT_FALSE(isLive(1001, "Claim")) << "while another's reward is still shown";
    ASSERT_TRUE(game.RunUntil([&] { return !game.ShowsText("HV2/Quest/1002") && isLive(1001, "Claim"); }));
    press(1001, "Claim");
    ASSERT_TRUE(game.RunUntilGone("QuestDot"));

    // The second press may be on another quest.
    const auto askTwice = [&](const char* name, int32_t first, int32_t second, const char* yes) {
        press(first, name);
        EXPECT_TRUE(game.Tap(yes));
        game.Run(6);
        press(second, name);
        EXPECT_FALSE(game.IsShown(yes) || isLive(second, name)) << name;
    };
    game.Servers.Fail("37/2=Delay:12000");
    askTwice("Change", 1003, 1005, "ChangeQuestYes");
    ASSERT_TRUE(game.RunUntil([&] { return !game.ShowsText("HV2/Quest/1003"); }));
    game.Run(1);
    EXPECT_TRUE(game.ShowsText("HV2/Quest/1005"));
    // The exchange of 1003 used up the period, so 1005 leads to the notice with the time left.
    // That 1005 is still listed shows the second press had no effect.
    press(1005, "Change");
    EXPECT_TRUE(game.Tap("ChangeLaterClose"));

    const auto diamonds = [&] { return game.Servers.ReadPlayer("Ann").Progress.Diamond; };
    const int64_t before = diamonds();
    game.Servers.Fail("37/5=Delay:12000");
    // Id 0 finds the slot without a quest, the one that offers a purchase.
    askTwice("BuyQuest", 0, 0, "BuyAQuestYes");
    ASSERT_TRUE(game.RunUntil([&] { return diamonds() < before; }));
    // A second purchase, asked for about 6 s after the first and delayed as long, would have
    // arrived within these 7 s.
    game.Run(7);
    EXPECT_EQ(game.Servers.ReadPlayer("Ann").Quests.size(), 3u);
}

TEST(Quests, AskingToChangeOneDuringAnothersShowRemovesOnlyTheClaimedOne) {
    WholeGame game;
    game.Servers.AddPlayer("Ann", [](DevServer::Player& player) {
        DevServer::LocalWorld::MakeRegular(player);
        player.Quests = {{1002, 1, 0, {}}, {1003, 7, 0, {}}};
    });
    ASSERT_TRUE(EnterLobby(game) && game.Tap("QuestsEntry") && game.TapText("UI/Quest/Claim") &&
                game.RunUntilShown("CurrencyShow"));
    // Called directly instead of tapped, so the question is asked while the flight is running. The
    // end of the flight must then remove the claimed 1002 and not the 1003 that was asked about
    // last.
    game.Find("QuestSlots")->GetInChildren<UIQuestListItem>()->OnClickChangeBtn(1003);
    ASSERT_TRUE(game.RunUntilGone("QuestDot"));
    EXPECT_FALSE(game.ShowsText("HV2/Quest/1002"));
    EXPECT_TRUE(game.ShowsText("HV2/Quest/1003"));
    EXPECT_TRUE(game.Tap("ChangeQuestYes") && game.RunUntil([&] { return !game.ShowsText("HV2/Quest/1003"); }));
}

TEST(Quests, AnEmptyListCountsDownAndFillsToItsLastSlot) {
    WholeGame game;
    game.FrameTime = 0.05;
    game.Servers.AddPlayer("Ann");
    game.Servers.ChangePlayer("Ann", [](DevServer::Player& player) { player.Quests.clear(); });
    ASSERT_TRUE(EnterLobby(game) && game.Tap("QuestsEntry"));
    ScreenshotScreen(game, "quests_empty");
    const auto held = [&] {
        return std::ranges::count_if(game.Find("QuestSlots")->GetAllInChildren<UIQuestListItem>(),
                                     &UIQuestListItem::HasQuest);
    };
    EXPECT_EQ(held(), 0);
    // The three requests go out without waiting for an answer, so the quests can arrive together;
    // each must find a slot that the others haven't taken.
    for (int i = 0; i < 3; ++i)
        Gameplay::Halvane::HVQuestAgent::Instance().SendReqBuyQuest();
    EXPECT_TRUE(game.RunUntil([&] { return held() == 3; })) << "those that arrive together take a slot each";
}

TEST(Quests, InitialOnesLeadAndSlotsFillAtMultiplesOfTheInterval) {
    using namespace Gameplay::Halvane;
    std::vector<HVQuestAgent::Quest> held;
    for (const int id : {3, 5, 7})
        held.push_back(std::make_shared<HVQuestInfoData>(HVQuestInfoData{id, 0, 0, {}}));
    // Those named in the second argument come first and in its order, 7 and then 3; the 5 that is
    // left follows.
    EXPECT_EQ(InDisplayOrder(held, {7, 3}), (std::vector{held[2], held[0], held[1]}));
    // Slots fill at multiples of 240 minutes counted from midnight, not from now. After 10:30
    // these are 12:00 and 16:00, so two missing quests are complete at 16:00.
    EXPECT_EQ(WhenQuestsAreFull(DateTime(2030, 1, 1, 10, 30), 2, 240), DateTime(2030, 1, 1, 16, 0));
}

}  // namespace
}  // namespace Tavro
