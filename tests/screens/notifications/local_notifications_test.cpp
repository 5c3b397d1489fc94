#include "screens/notifications/local_notifications.h"

#include <gtest/gtest.h>

#include "engine/device/device.h"
#include "engine/device/notification_bridge.h"
#include "engine/store/settings_store.h"
#include "support/headless_game.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;
using Engine::NotificationBridge;
using Foundation::DateTime;
using Foundation::TimeSpan;
using Texts = std::vector<std::string>;

class Reminders : public testing::Test {
protected:
    Reminders() { Start(); }

    void Start() {
        _game.Game.Types.Add<NotificationSettingHelper>();
        _game.Build(R"([{"NotificationSettingHelper": {}}])");
        NotificationBridge::Current().OnShown.Add([this](const Engine::Notification& n) { _shown.push_back(n.Title); });
        _game.Frame();
    }
    void RestartAfter(double seconds) {
        Pause(true);
        _game.RenewGame();
        _game.Clock.AdvanceSeconds(seconds);
        Start();
    }
    Texts ShownAfter(double seconds) {
        _game.Clock.AdvanceSeconds(seconds);
        _game.Frame(2);
        return std::exchange(_shown, {});
    }
    DateTime In(double seconds) const { return _game.Clock.Now() + TimeSpan::FromSeconds(seconds); }
    static void Pause(bool isPaused) { Engine::Device::Current().OnPause(isPaused); }
    static ILocalNotification& Service() { return *NotificationSettingHelper::LocalNotification(); }
    static Engine::SettingsStore& Store() { return Engine::SettingsStore::Current(); }

    Engine::HeadlessGame _game;
    Texts _shown;
};

TEST_F(Reminders, TheRewardSwitchHoldsThemBackAcrossARestart) {
    Remind(LocalNotiKey::GridReward, DateTime(2030, 1, 2, 3, 4, 5), "Territory", "A pack waits");
    Remind(LocalNotiKey::QuestOnMax, In(86400), "Quests", "All slots are full");
    NotificationSettingHelper::SetActive(NotiType::GuildNoti, false);
    ASSERT_TRUE(NotificationBridge::Current().Find(4) && NotificationBridge::Current().Find(6));

    std::vector<int32_t> cancelled;
    NotificationBridge::Current().OnCancelled.Add([&](int32_t id) { cancelled.push_back(id); });
    NotificationSettingHelper::SetActive(NotiType::RewardNoti, false);
    EXPECT_EQ(cancelled, (std::vector{6, 4}));
    NotificationSettingHelper::Save();

    RestartAfter(60);
    EXPECT_EQ(Store().GetText("Android_LocalNotis_Ids"), "4,6");
    EXPECT_EQ(Store().GetText("Android_LocalNotis_Ids_Disabled"), "1,2,3,4,6");
    EXPECT_EQ(Store().GetText("LocalNoti_FireDate_4"), "640291502450000000");
    EXPECT_FALSE(NotificationSettingHelper::GetNotisIsOpen()[NotiType::RewardNoti]);
    Remind(LocalNotiKey::DailyReward1, In(10), "Held back", "");
    EXPECT_EQ(ShownAfter(20), Texts{});
    EXPECT_FALSE(NotificationBridge::Current().Find(4));

    NotificationSettingHelper::SetActive(NotiType::RewardNoti, true);
    ASSERT_TRUE(NotificationBridge::Current().Find(4));
    EXPECT_EQ(NotificationBridge::Current().Find(4)->Message, "A pack waits");
    EXPECT_EQ(ShownAfter(86400), Texts{"Quests"}) << "and not the one whose time passed while it was held back";
}

TEST_F(Reminders, TheLatestUnderAKeyShowsOnceUnlessItsTimeHasPassed) {
    Remind(LocalNotiKey::Test1, In(10), "First", "");
    Remind(LocalNotiKey::Test1, In(30), "Second", "");
    Remind(LocalNotiKey::Test1, In(-1), "Too late", "");
    EXPECT_EQ(Service().Send({.FireDate = In(-1)}), -1);
    Service().Cancel(Service().Send({.FireDate = In(5), .Title = "Cancelled"}));
    EXPECT_EQ(ShownAfter(20), Texts{});
    EXPECT_TRUE(Service().IsPendingNoti(LocalNotiKey::Test1));
    EXPECT_EQ(ShownAfter(20), Texts{"Second"});
    EXPECT_FALSE(Service().IsPendingNoti(LocalNotiKey::Test1));

    Remind(LocalNotiKey::Test2, In(10), "Cancelled with all", "");
    Service().CancelAll();
    EXPECT_EQ(ShownAfter(100), Texts{});
}

TEST_F(Reminders, TheyOutliveTheGameButThoseThatFellDueMeanwhileAreForgotten) {
    Remind(LocalNotiKey::DailyReward1, In(10), "Missed", "");
    Remind(LocalNotiKey::DailyReward2, In(1000), "Later", "");
    Service().Send(LocalNotiKey::Test2, {.FireDate = In(30),
                                         .Title = "Again",
                                         .IsRepeat = true,
                                         .RepeatInterval = LocalNotiParams::RepeatInteval::OneMinute});
    RestartAfter(100);
    EXPECT_FALSE(Store().Has("LocalNoti_Title_1"));
    EXPECT_TRUE(Store().Has("LocalNoti_Title_-2") && Service().IsPendingNoti(LocalNotiKey::DailyReward2));
    EXPECT_FALSE(Service().IsPendingNoti(LocalNotiKey::Test2));
    EXPECT_EQ(ShownAfter(45), Texts{});
    EXPECT_EQ(ShownAfter(10), Texts{"Again"});
    EXPECT_EQ(ShownAfter(900), (Texts{"Again", "Later"}));
}

TEST_F(Reminders, BrokenSettingsAndSchedulesLoadNothing) {
    for (const char* date : {"", "soon", "-5", "9223372036854775807"}) {
        Store().SetText("Android_LocalNotis_Ids", "4");
        Store().SetText("LocalNoti_FireDate_4", date);
        Pause(false);
        EXPECT_FALSE(Service().IsPendingNoti(4) || Store().Has("LocalNoti_FireDate_4")) << date;
    }
    for (const char* schedule : {"[{", R"([{"due": -1, "interval": 9223372036854775807}, 3])"}) {
        Foundation::WriteFile(Foundation::PersistentDataPath() / "notifications.json", schedule);
        RestartAfter(1);
        EXPECT_EQ(ShownAfter(100), Texts{}) << schedule;
    }
}

}  // namespace
}  // namespace Tavro
