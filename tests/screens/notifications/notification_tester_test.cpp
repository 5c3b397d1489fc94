#include <gtest/gtest.h>

#include <set>

#include "engine/device/notification_bridge.h"
#include "support/game/whole_game.h"

namespace Tavro {
namespace {

TEST(NotificationTester, EachButtonLeadsToWhatItPromises) {
    using Titles = std::multiset<std::string>;
    WholeGame game;
    ASSERT_TRUE(game.StartAtScene("NotificationTester"));
    Titles shown;
    Engine::NotificationBridge::Current().OnShown.Add([&](const auto& one) { shown.insert(one.Title); });
    const struct {
        std::vector<const char*> Buttons;
        double Seconds;
        Titles Shown;
    } steps[] = {{{"ActiveNotisCase_5"}, 21, {"ActiveNotisCase5 Test1", "ActiveNotisCase5 Test2"}},
                 {{"ActiveNotisCase_1"}, 21, {"ActiveNotisCase1 Test2"}},
                 {{"ActiveNotisCase_2"}, 21, {"ActiveNotisCase2 Test1", "ActiveNotisCase2 Test2"}},
                 {{"ActiveNotisCase_4"}, 21, {"ActiveNotisCase4 Test2"}},
                 {{"ActiveNotisCase_3"}, 21, {"ActiveNotisCase3 Test2"}},
                 {{"SendTest1", "CancelTest1"}, 21, {}},
                 {{"SendTest1", "SendTest2"}, 100, {"SendTest1_Title (20)"}},
                 {{}, 21, {"SendTest2_Title (120)"}},
                 {{}, 60, {"SendTest2_Title (120)"}},
                 {{"CancelTest2"}, 60, {}}};
    for (const auto& step : steps) {
        for (const char* button : step.Buttons)
            ASSERT_TRUE(game.Tap(button));
        game.Clock.AdvanceSeconds(step.Seconds);
        game.Frame(2);
        EXPECT_EQ(std::exchange(shown, {}), step.Shown) << "step " << &step - steps;
    }
    game.Screenshot("notification_tester");
}

}  // namespace
}  // namespace Tavro
