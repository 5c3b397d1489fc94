#include "screens/notifications/push_messaging.h"

#include <gtest/gtest.h>

#include "engine/device/device.h"
#include "engine/device/push_service.h"
#include "framework/debug_logger.h"
#include "support/game/whole_game.h"

namespace Tavro {
namespace {

using Gameplay::Halvane::PushServiceHelper;

bool HasLogged(const WholeGame& game, std::string_view text) {
    return std::ranges::any_of(game.Entries, [text](const auto& entry) { return entry.Text.find(text) != text.npos; });
}

TEST(PushMessaging, TheListenerNamesSendersAndNeverTheToken) {
    WholeGame game;
    game.Servers.Configure("UseFirebase", "true");
    ASSERT_TRUE(game.StartIn("Login"));
    ASSERT_TRUE(game.RunUntil([&] { return game.Game.Scenes.FindFirst<PushServiceHelper>() != nullptr; }));
    game.Frame();
    Framework::DebugLogger::SetLevel(Foundation::LogLevel::Debug);
    Engine::PushService::Current().InjectToken("a-secret-token");
    Engine::PushService::Current().Inject({.Sender = "box-office"});
    EXPECT_TRUE(HasLogged(game, "registration token") && HasLogged(game, "box-office"));
    EXPECT_FALSE(HasLogged(game, "a-secret-token"));
}

TEST(PushMessaging, ADeviceThatLacksItIsCheckedOnlyWhenItIsWantedAndStartsAnyway) {
    for (const bool isWanted : {false, true}) {
        WholeGame game;
        game.Servers.Configure("UseFirebase", isWanted ? "true" : "false");
        game.BeforeStart = [] {
            auto profile = Engine::Device::Current().Profile();
            profile.Facts["pushStatus"] = "Outdated";
            Engine::Device::Current().SetProfile(profile);
        };
        ASSERT_TRUE(game.StartIn("Login"));
        ASSERT_TRUE(!isWanted || game.RunUntil([&] { return HasLogged(game, "Outdated"); }));
        EXPECT_EQ(game.TakeErrors("Outdated"), isWanted ? 1 : 0);
        EXPECT_FALSE(game.Game.Scenes.FindFirst<PushServiceHelper>());
    }
}

}  // namespace
}  // namespace Tavro
