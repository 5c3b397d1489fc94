#pragma once

#include "engine/core/component.h"
#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

/// For developers, `./play --scene NotificationTester`: tries the reminders with their two test ids. Each case logs
/// what the device should show 20 s later.
class NotificationTester : public Engine::Component {
public:
    void ActiveNotisCase_1();
    void ActiveNotisCase_2();
    void ActiveNotisCase_3();
    void ActiveNotisCase_4();
    void ActiveNotisCase_5();
    void SendTest1();
    /// It repeats every minute.
    void SendTest2();
    void CancelTest1();
    void CancelTest2();
    void IsPendingTest_1();
    /// The service has no list to print.
    void PrintNoti() {}

    static void Describe(Engine::Type<NotificationTester>& type);
};

}  // namespace Tavro::Gameplay::Halvane
