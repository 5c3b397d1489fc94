#include "support/game/lobby.h"

#include <gtest/gtest.h>

#include "engine/device/notification_bridge.h"
#include "engine/input/event_system.h"
#include "engine/render/render_system.h"
#include "engine/store/settings_store.h"
#include "flow/scenes/additive_scenes.h"
#include "framework/message_cmd.h"
#include "screens/lobby/entry_checks.h"
#include "screens/lobby/home_panel.h"
#include "screens/lobby/lobby_menu.h"
#include "screens/lobby/lobby_scroll_view.h"
#include "screens/notifications/local_notifications.h"
#include "screens/title_bar/rank_icons.h"
#include "screens/title_bar/title_bar.h"
#include "services/agents/misc_data_agent.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;
using DevServer::Player;
using Engine::Vec2;
using Foundation::TimeSpan;
using Framework::LoadSceneAdditiveUtility;

class Lobby : public testing::Test {
protected:
    template <class T>
    T& The() {
        return *_game.Game.Scenes.FindFirst<T>(/*includeInactive=*/true);
    }
    bool IsOpen(std::string_view scene) const { return _game.Game.Scenes.Find(scene) != nullptr; }
    /// By parts of the screen.
    void Swipe(const Vec2& from, const Vec2& to) {
        const Vec2 screen(Engine::RenderSystem::Current().Size());
        _game.Drag(from * screen, to * screen);
        _game.Run(0.8);
    }

    WholeGame _game;
};

TEST_F(Lobby, TitleBarShowsThePlayerAndCountsToNewAmounts) {
    _game.Servers.AddPlayer("Ann");
    _game.Servers.SetRank("Ann", 1128);
    _game.Servers.ChangePlayer("Ann", [](Player& ann) { ann.Progress.GridRewardProgress = 640; });
    ASSERT_TRUE(EnterLobby(_game));
    _game.Run(1.1);
    EXPECT_EQ(_game.TextOf("PlayerName"), "Ann");
    EXPECT_EQ(_game.TextOf("RankScore"), "1128");
    EXPECT_EQ(_game.TextOf("RankStage"), "4");
    EXPECT_EQ(_game.TextOf("GoldChip/Amount"), "10000");
    ScreenshotScreen(_game, "lobby");

    const auto tell = [](HVCurrencyType currency, int64_t amount) {
        HVMiscDataAgent::Instance().OnEventCurrencyCallback({static_cast<int32_t>(currency), amount});
    };
    tell(HVCurrencyType::Money, 10'300);
    tell(HVCurrencyType::Orb, 2'147'483'648);
    tell(HVCurrencyType::PurchaseDiamond, 7);
    _game.Run(0.3);
    const int between = std::stoi(_game.TextOf("GoldChip/Amount"));
    EXPECT_TRUE(between > 10'000 && between < 10'300) << between;
    _game.Run(0.8);
    EXPECT_EQ(_game.TextOf("GoldChip/Amount"), "10300");
    EXPECT_EQ(_game.TextOf("OrbChip/Amount"), "10000");
    EXPECT_EQ(The<UITitleHelper>().OrbValue(), 2'147'483'648);
    EXPECT_EQ(_game.TextOf("DiamondChip/Amount"), "1000") << "the record's total, not the event's amount";

    HVMiscDataAgent::Instance().ChangeNameCallback(HVMiscDataAck::Success, "Annabel");
    HVMiscDataAgent::Instance().ChangeNameCallback(HVMiscDataAck::UseNameFailed, "Taken");
    EXPECT_EQ(_game.TextOf("PlayerName"), "Annabel");

    for (const auto& [score, stage] : {std::pair(-5, 1), {199, 1}, {200, 2}, {99'999, 6}})
        EXPECT_EQ(RankStageOfScore(score), stage) << score;
}

TEST_F(Lobby, ItAsksForCardsFirstAndForAllElseInOneBurst) {
    const std::pair<std::string, std::string> requests[] = {{"28/0", "HVCardAgent.SendReqRetrive]"},
                                                            {"28/1", "HVCardAgent.SendReqRetriveSelectedDeckId]"},
                                                            {"31/5", "HVMiscDataAgent.SendReqRetrieveServerTime]"},
                                                            {"27/3", ""},  // it writes no line
                                                            {"31/0", "HVMiscDataAgent.SendReqRetrieve]"},
                                                            {"31/6", "HVMiscDataAgent.SendReqGetAccountPriority]"},
                                                            {"31/4", "HVMiscDataAgent.SendReqRetrieveVoucher]"},
                                                            {"32/0", "HVShopCommonAgent.SendReqRetrieveNumLimit]"},
                                                            {"36/0", "HVHeadIconAgent.SendReqRetrieve]"},
                                                            {"37/0", "HVQuestAgent.SendReqRetrieve]"},
                                                            {"37/4", "HVQuestAgent.SendReqGetChangeQuestPeriod]"}};
    ASSERT_TRUE(_game.StartAs("Ann") && _game.RunUntilState("Lobby"));
    _game.Entries.clear();
    for (const auto& [command, name] : requests)
        _game.Servers.Fail(command + "=Delay:1");  // it is used up when the command arrives
    ASSERT_TRUE(EnterLobby(_game));

    auto logged = _game.Entries.begin();
    for (const auto& [command, name] : requests) {
        EXPECT_FALSE(_game.Servers.Servers().Faults.Take(command)) << command;
        logged = std::find_if(logged, _game.Entries.end(),
                              [&wanted = name](const auto& entry) { return entry.Text.find(wanted) != wanted.npos; });
        ASSERT_NE(logged, _game.Entries.end()) << name;
    }
}

TEST_F(Lobby, ASwipeTurnsOnePageAndTheMenuFollows) {
    ASSERT_TRUE(EnterLobby(_game));
    const struct {
        const char* What;
        Vec2 From, To;
        int Page;
    } swipes[] = {
        {"beyond the first page", {0.3f, 0.6f}, {0.8f, 0.6f}, 0},
        {"too short", {0.5f, 0.6f}, {0.43f, 0.6f}, 0},
        {"mostly upwards", {0.6f, 0.5f}, {0.4f, 0.75f}, 0},
        {"on the curtain", {0.6f, 0.97f}, {0.35f, 0.97f}, 0},
        {"very long", {0.8f, 0.6f}, {-2.5f, 0.6f}, 1},
        {"onwards", {0.8f, 0.6f}, {0.5f, 0.6f}, 2},
        {"back", {0.2f, 0.6f}, {0.5f, 0.6f}, 1},
    };
    for (const auto& swipe : swipes) {
        Swipe(swipe.From, swipe.To);
        EXPECT_EQ(The<UILobbyScrollView>().CurrentPage(), swipe.Page) << swipe.What;
        EXPECT_EQ(The<UILobbyMenu>().ActiveIndex(), swipe.Page) << swipe.What;
        EXPECT_EQ(_game.IsShown("PlayerName"), swipe.Page == 0) << swipe.What;
        EXPECT_EQ(_game.Find("HomePage")->Get<Engine::Canvas>()->IsEnabled(), swipe.Page == 0) << swipe.What;
        EXPECT_TRUE(Engine::EventSystem::Current().IsEnabled()) << swipe.What;
    }

    _game.Game.Content.Provide("Scenes/Over.json", "[]");
    LoadSceneAdditiveUtility::LoadSceneAdditive("Over");
    ASSERT_TRUE(_game.RunUntil([&] { return IsOpen("Over"); }));
    Swipe({0.8f, 0.6f}, {0.2f, 0.6f});
    EXPECT_EQ(The<UILobbyScrollView>().CurrentPage(), 1) << "under another screen";
    Gameplay::MessageSystem::MessageCmd::LobbyAutoScroll.Broadcast(0);
    EXPECT_TRUE(_game.RunUntilShown("PlayerName")) << "the tutorial moves it all the same";
    LoadSceneAdditiveUtility::UnloadScene("Over");
    _game.Run(1);
    Swipe({0.8f, 0.6f}, {0.2f, 0.6f});
    EXPECT_EQ(The<UILobbyScrollView>().CurrentPage(), 1);
}

TEST_F(Lobby, TheMenuIgnoresHastyPressesAndTheBackKeyLeadsHomeAndOut) {
    ASSERT_TRUE(EnterLobby(_game));
    _game.Tap(_game.PlaceOf("MenuShop"));
    _game.Tap(_game.PlaceOf("MenuDecks"));
    _game.Run(1);
    EXPECT_EQ(The<UILobbyScrollView>().CurrentPage(), 4);
    EXPECT_TRUE(_game.IsShown("ShopTitle") && !_game.IsShown("DecksTitle"));
    ASSERT_TRUE(OpenLobbyPage(_game, LobbyPage::Decks));

    _game.Press(Engine::Key::Escape);
    _game.Run(1);
    EXPECT_EQ(The<UILobbyScrollView>().CurrentPage(), 0);
    _game.Press(Engine::Key::Escape);
    ASSERT_TRUE(_game.RunUntilText("HV2/ExitGameHint") && _game.Cancel());
    EXPECT_FALSE(_game.Game.QuitAsked());
    _game.Run(1.5);
    _game.Press(Engine::Key::Escape);
    ASSERT_TRUE(_game.Confirm());
    EXPECT_TRUE(_game.Game.QuitAsked());
}

TEST_F(Lobby, TheBackKeyClosesWhatAnEntryHasOpenedAndNothingElse) {
    _game.FrameTime = 0.05;
    ASSERT_TRUE(EnterLobby(_game));
    const size_t scenes = _game.Game.Scenes.Loaded().size();
    for (const char* entry : {"Profile", "RanksEntry", "QuestsEntry", "SignInEntry", "NewsEntry", "MenuEntry",
                              "RankedEntry", "TournamentEntry"}) {
        ASSERT_TRUE(_game.Tap(entry));
        _game.Run(1.5);
        _game.Press(Engine::Key::Escape);
        _game.Run(1.5);
        ASSERT_EQ(_game.Game.Scenes.Loaded().size(), scenes) << entry;
    }
}

TEST_F(Lobby, TheBackKeyClosesADialogBeforeItsPage) {
    _game.FrameTime = 0.05;
    _game.Servers.AddPlayer("Ann");
    _game.Servers.JoinGuild("Ann", "Kites", HVGuildPrivilege::President);
    ASSERT_TRUE(EnterLobby(_game));
    const struct {
        LobbyPage Lobby;
        const char *Entry, *Opener, *Dialog, *Page;
    } cases[] = {{LobbyPage::Guild, "OwnGuild", "SetUpGuild", "GuildSetup", "GuildDetail"},
                 {LobbyPage::Guild, "OwnGuild", "LeaveGuild", "AskToLeave", "GuildDetail"},
                 {LobbyPage::Home, "ChatEntry", "PickChannel", "Channels", "ChannelChat"},
                 {LobbyPage::Home, "RoomsEntry", "CreateRoom", "NewRoom", "RoomLobby"}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.Dialog);
        ASSERT_TRUE(OpenLobbyPage(_game, c.Lobby) && _game.Tap(c.Entry) && _game.Tap(c.Opener) &&
                    _game.RunUntilShown(c.Dialog));
        _game.Press(Engine::Key::Escape);
        _game.Run(1.2);
        ASSERT_TRUE(!_game.IsShown(c.Dialog) && _game.IsShown(c.Page));
        _game.Press(Engine::Key::Escape);
        ASSERT_TRUE(_game.RunUntilGone(c.Page) && _game.RunUntilSettled("Lobby"));
        _game.Run(1.2);
    }
}

TEST_F(Lobby, TheMailBadgeCountsUnreadMails) {
    _game.Servers.AddPlayer("Ann");
    for (int i = 0; i < 120; ++i)
        _game.Servers.SendMail("Ann", {static_cast<int32_t>(HVCurrencyType::Money), 1});
    ASSERT_TRUE(EnterLobby(_game));
    _game.Find("RightEntries/MailEntry")->SetActive(true);
    EXPECT_TRUE(_game.RunUntil([&] { return _game.IsShown("MailNotice") && _game.TextOf("MailNotice") == "99"; }));
}

TEST_F(Lobby, AFreeRewardCountsDownExplainsItselfAndIsClaimed) {
    _game.Servers.AddPlayer("Ann");
    ASSERT_TRUE(EnterLobby(_game));
    const auto soon = HVMiscDataAgent::Instance().ServerLocalTime() + TimeSpan::FromSeconds(6);
    _game.Servers.ChangePlayer("Ann", [&](Player& ann) { ann.Progress.DailyRewardTime = soon; });
    ASSERT_TRUE(_game.RunUntilText("00:01"));
    for (const bool showsTip : {true, false}) {
        _game.Tap("DailyReward");
        EXPECT_EQ(_game.IsShown("DailyTip"), showsTip);
    }
    _game.Tap("GridReward");
    EXPECT_TRUE(_game.IsShown("GridTip"));
    _game.Run(0.3);
    ScreenshotScreen(_game, "lobby_waiting");

    ASSERT_TRUE(_game.RunUntilShown("DailyReward/Claimable"));
    _game.Servers.Fail("31/8=Refuse:13");
    _game.Tap("DailyReward");
    ASSERT_TRUE(_game.RunUntilText("GetRewardCoolingDown") && _game.Confirm());
    EXPECT_EQ(_game.Servers.ReadPlayer("Ann").Progress.DailyRewardLevel, 1);
    _game.Tap("DailyReward");
    ASSERT_TRUE(_game.RunUntilGone("DailyReward/Claimable") && _game.RunUntilGone("Waiting"));
    EXPECT_EQ(_game.Servers.ReadPlayer("Ann").Progress.DailyRewardLevel, 2);
}

TEST_F(Lobby, ADailyRewardThatWasCutOffIsOfferedAgainAndThenLastsOverARestart) {
    _game.FrameTime = 0.05;
    ASSERT_TRUE(EnterLobby(_game));
    _game.Servers.Fail("31/8=Silent");
    ASSERT_TRUE(_game.Tap("DailyReward") && _game.RunUntilShown("Waiting"));
    _game.Servers.Restart();
    ASSERT_TRUE(_game.RunUntilShown("PopupConfirm", 60) && _game.Confirm() && ReturnToLobby(_game));
    ASSERT_TRUE(_game.Tap("DailyReward") && _game.RunUntilShown("BookButton"));

    _game.Servers.Restart();
    _game.Restart();
    ASSERT_TRUE(_game.RunUntilSettled("Login") && _game.Tap("Enter") && EnterLobby(_game));
    EXPECT_FALSE(_game.IsShown("DailyReward/Claimable"));
    EXPECT_EQ(HVMiscDataAgent::Instance().MiscInfoData()->DailyRewardLevel, 2);
}

TEST_F(Lobby, RemindersFollowTheFreeRewards) {
    ASSERT_TRUE(EnterLobby(_game));
    const auto isPending = [](LocalNotiKey key) {
        return NotificationSettingHelper::LocalNotification()->IsPendingNoti(key);
    };
    EXPECT_TRUE(isPending(LocalNotiKey::OfflineTooLong));
    EXPECT_FALSE(isPending(LocalNotiKey::DailyReward2) || isPending(LocalNotiKey::GridReward));

    const auto later = HVMiscDataAgent::Instance().ServerLocalTime() + TimeSpan::FromSeconds(3600);
    _game.Servers.ChangePlayer("Ann", [&](Player& ann) {
        ann.Progress.DailyRewardLevel = 2;
        ann.Progress.DailyRewardTime = later;
        ann.Progress.GridRewardProgress = 1000;
    });
    ASSERT_TRUE(_game.RunUntilShown("GridReward/Claimable"));
    EXPECT_TRUE(isPending(LocalNotiKey::DailyReward2) && isPending(LocalNotiKey::GridReward));
    ASSERT_TRUE(_game.Tap("GridReward") && _game.RunUntilGone("GridReward/Claimable"));
    _game.Run(0.2);
    EXPECT_EQ(_game.Servers.ReadPlayer("Ann").Progress.GridRewardProgress, 0);
    EXPECT_FALSE(isPending(LocalNotiKey::GridReward));
}

TEST_F(Lobby, AFreedQuestSlotSchedulesTheReminderOfFullSlots) {
    ASSERT_TRUE(EnterLobby(_game));
    _game.Servers.ChangePlayer("Ann", [](Player& ann) { ann.Quests = {{1002, 1, 0, {}}}; });
    _game.Restart();
    ASSERT_TRUE(_game.Tap("Enter") && EnterLobby(_game) && _game.Tap("QuestsEntry"));
    NotificationSettingHelper::LocalNotification()->CancelAll();
    const auto reminder = [] { return Engine::NotificationBridge::Current().Find(6); };
    ASSERT_TRUE(_game.TapText("UI/Quest/Claim") && _game.RunUntil(reminder));
    EXPECT_FALSE(reminder()->Title.empty() || reminder()->Message.empty());
}

TEST(LobbyCountdown, ShowsTheNextWholeMinuteWithinADay) {
    for (const auto& [seconds, text] :
         {std::pair(7500.0, "02:05"), {7441, "02:05"}, {7440.5, "02:04"}, {90'600, "01:10"}})
        EXPECT_EQ(CountdownText(TimeSpan::FromSeconds(seconds)), text) << seconds;
}

TEST_F(Lobby, EntryScreensOpenOneAfterTheOtherAndAnnouncementsOnceADay) {
    _game.BeforeStart = [&] {
        _game.Game.Content.Provide("Scenes/First.json", "[]");
        _game.Game.Content.Provide("Scenes/Second.json", "[]");
        _game.Game.Content.Provide("lobby/entry_checks.json", R"({
            "UILobbyEnterSequence": {"_openSequence": ["A", "B"], "_msgActivateWaitingUI": "ShowWaiting", "_msgInactivateWaitingUI": "HideWaiting"},
            "children": [{"name": "A", "UIAnnounceChecker": {"LoadSceneName": "First"}},
                         {"name": "B", "UIWeeklyLoginChecker": {"LoadSceneName": "Second"}},
                         {"template": "lobby/show_waiting"}, {"template": "lobby/hide_waiting"}]})");
    };
    _game.Servers.AddPlayer("Ann", [](Player& ann) { ann.Progress.TutorialProgress = 999; });
    ASSERT_TRUE(_game.StartAs("Ann"));
    Engine::SettingsStore::Current().Delete(UIAnnounceChecker::DailyAnnouncementDisplay);
    ASSERT_TRUE(_game.RunUntil([&] { return IsOpen("First"); }));
    _game.Run(0.5);
    EXPECT_FALSE(IsOpen("Second") || _game.IsShown("Waiting"));
    LoadSceneAdditiveUtility::UnloadScene("First");
    ASSERT_TRUE(_game.RunUntil([&] { return IsOpen("Second"); }));

    _game.Restart();
    ASSERT_TRUE(_game.RunUntilSettled("Login") && _game.Tap("Enter") && _game.RunUntilSettled("Lobby"));
    EXPECT_TRUE(_game.RunUntil([&] { return IsOpen("Second"); })) << "the sign-in is still due";
    EXPECT_FALSE(IsOpen("First"));
}

}  // namespace
}  // namespace Tavro
