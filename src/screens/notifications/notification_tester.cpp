#include "screens/notifications/notification_tester.h"

#include <stdexcept>

#include "foundation/clock.h"
#include "framework/debug_logger.h"
#include "screens/notifications/local_notifications.h"

namespace Tavro::Gameplay::Halvane {

namespace {

ILocalNotification& TestedService() {
    ILocalNotification* service = NotificationSettingHelper::LocalNotification();
    if (!service) throw std::logic_error("The notification tester needs a NotificationSettingHelper that has started.");
    return *service;
}

Foundation::DateTime SecondsFromNow(double seconds) {
    return Foundation::Clock::Current().Now() + Foundation::TimeSpan::FromSeconds(seconds);
}

void SendBothTests(int testCase) {
    for (const LocalNotiKey key : {LocalNotiKey::Test1, LocalNotiKey::Test2}) {
        const std::string title = Foundation::Format("ActiveNotisCase{0} {1}", testCase, key);
        TestedService().Send(key, {SecondsFromNow(20), title, title + " Laster 20 Sec"});
    }
}

}  // namespace

using Framework::DebugLogger;

void NotificationTester::ActiveNotisCase_1() {
    DebugLogger::Log("[NotificationTester][ActiveNotisCase_1] esult => Only Test2 Woking ");
    SendBothTests(1);
    TestedService().SetActive(LocalNotiKey::Test1, false);
}

void NotificationTester::ActiveNotisCase_2() {
    DebugLogger::Log("[NotificationTester][ActiveNotisCase_2] Result => Test1 And Test2 Woking ");
    SendBothTests(2);
    TestedService().SetActive(LocalNotiKey::Test1, false);
    TestedService().SetActive(LocalNotiKey::Test1, true);
}

void NotificationTester::ActiveNotisCase_3() {
    DebugLogger::Log("[NotificationTester][ActiveNotisCase_3] Result => Only Test2 Woking");
    SendBothTests(3);
    TestedService().SetActive(LocalNotiKey::Test1, false);
    TestedService().Cancel(LocalNotiKey::Test1);
    TestedService().SetActive(LocalNotiKey::Test1, true);
}

void NotificationTester::ActiveNotisCase_4() {
    DebugLogger::Log("[NotificationTester][ActiveNotisCase_4] Result => Only Test2 Woking");
    TestedService().SetActive(LocalNotiKey::Test1, false);
    SendBothTests(4);
}

void NotificationTester::ActiveNotisCase_5() {
    DebugLogger::Log("[NotificationTester][ActiveNotisCase_5] Result => Test1 and Test2 worked");
    SendBothTests(5);
}

void NotificationTester::SendTest1() {
    DebugLogger::Log("[NotificationTester][SendTest1] Key {0} later 20 sec", LocalNotiKey::Test1);
    TestedService().Send(LocalNotiKey::Test1, {SecondsFromNow(20), "SendTest1_Title (20)", "SendTest1_Context (20)"});
}

void NotificationTester::SendTest2() {
    DebugLogger::Log("[NotificationTester][SendTest2] Key {0} later 120 sec", LocalNotiKey::Test2);
    TestedService().Send(LocalNotiKey::Test2, {.FireDate = SecondsFromNow(120),
                                               .Title = "SendTest2_Title (120)",
                                               .Context = "SendTest2_Context (120)",
                                               .BadgeNum = 1,
                                               .IsRepeat = true,
                                               .RepeatInterval = LocalNotiParams::RepeatInteval::OneMinute});
}

void NotificationTester::CancelTest1() {
    DebugLogger::Log("[NotificationTester][CancelTest1]");
    TestedService().Cancel(LocalNotiKey::Test1);
}

void NotificationTester::CancelTest2() {
    DebugLogger::Log("[NotificationTester][CancelTest2]");
    TestedService().Cancel(LocalNotiKey::Test2);
}

void NotificationTester::IsPendingTest_1() {
    DebugLogger::Log("[NotificationTester][IsPendingTest_1] Is Pending {0}",
                     TestedService().IsPendingNoti(LocalNotiKey::Test1));
}

void NotificationTester::Describe(Engine::Type<NotificationTester>& type) {
    using Self = NotificationTester;
    type.Operation("ActiveNotisCase_1", &Self::ActiveNotisCase_1);
    type.Operation("ActiveNotisCase_2", &Self::ActiveNotisCase_2);
    type.Operation("ActiveNotisCase_3", &Self::ActiveNotisCase_3);
    type.Operation("ActiveNotisCase_4", &Self::ActiveNotisCase_4);
    type.Operation("ActiveNotisCase_5", &Self::ActiveNotisCase_5);
    type.Operation("SendTest1", &Self::SendTest1).Operation("SendTest2", &Self::SendTest2);
    type.Operation("CancelTest1", &Self::CancelTest1).Operation("CancelTest2", &Self::CancelTest2);
    type.Operation("IsPendingTest_1", &Self::IsPendingTest_1).Operation("PrintNoti", &Self::PrintNoti);
}

}  // namespace Tavro::Gameplay::Halvane
