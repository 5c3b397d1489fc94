/*
 * Starts the framework in a headless game and follows what that sets up: the config that is read
 * from content or falls back to defaults, the pool of scene objects, and the hooks in
 * SceneServices. Content and hooks have to be in place before Framework::Init, which reads and
 * calls them.
 */
#include "framework/framework.h"

#include "foundation/messenger.h"
#include "framework/scene_object_pool.h"
#include "framework/scene_services.h"
#include "framework/singleton.h"
#include "support/headless_game.h"

namespace Tavro::Framework {

TEST(ConfigTest, ReadsTheOneFileOfItsTypeOrServesItsDefaults) {
    {
        Engine::HeadlessGame game;
        RegisterFrameworkTypes(game.Game.Types);
        game.Game.Content.Provide("Framework/Config/FrameworkConfig.json", R"({"TargetFrameRate": 45})");
        EXPECT_EQ(FrameworkConfig::Instance().TargetFrameRate, 45);
        Framework::Init();
        EXPECT_EQ(game.Game.TargetFrameRate, 45);
        EXPECT_FALSE(game.Game.VerticalSync);
        EXPECT_EQ(game.Take(Engine::ConsoleEntryType::Error, "FrameworkConfig"), 0);
    }
    // The config belongs to the running game, so a second game reads it afresh and finds no file.
    // The defaults are then kept, which is why two reads log one error.
    Engine::HeadlessGame game;
    RegisterFrameworkTypes(game.Game.Types);
    EXPECT_EQ(FrameworkConfig::Instance().TargetFrameRate, 30);
    EXPECT_EQ(FrameworkConfig::Instance().TargetFrameRate, 30);
    EXPECT_EQ(game.Take(Engine::ConsoleEntryType::Error, "Framework/Config/FrameworkConfig is not exists"), 1);
}

TEST(ObjectPoolTest, PooledSceneObjectsAreHiddenAndEndWithTheirScene) {
    Engine::HeadlessGame game;
    RegisterFrameworkTypes(game.Game.Types);
    Framework::Init();
    const auto first = SceneObjectPool::Spawn(), second = SceneObjectPool::Spawn();
    SceneObjectPool::Despawn(first);
    SceneObjectPool::Despawn(second);
    EXPECT_FALSE(second->IsActiveSelf());
    // Destroying a pooled object behind the pool's back leaves a dead entry, which Spawn must not
    // hand out.
    first->DestroyNow();
    EXPECT_EQ(SceneObjectPool::Spawn(), second) << "what ended while it was idle is skipped";
    SceneObjectPool::Despawn(second);
    SceneObjectPool::Clear();
    // Cleared objects have ended once a frame has passed.
    game.Frame(1);
    EXPECT_FALSE(second);
}

TEST(FrameworkTest, StartsWhatTheRoomsAboveFilledInAndCleansUpAtEverySceneChange) {
    Engine::HeadlessGame game;
    RegisterFrameworkTypes(game.Game.Types);
    game.Game.Content.Provide("Core/Config/CoreSettingConfig.json", R"({"WaterMarkObj": "UI/WaterMark"})");
    game.Game.Content.Provide("UI/WaterMark.json", R"({"name": "WaterMark"})");
    std::string calls;
    auto& services = SceneServices::Current();
    services.InitBundleSystem = [&] { calls += "bundles "; };
    services.ReleaseSendLock = [&] { calls += "lock "; };
    Framework::Init();
    EXPECT_EQ(SingletonHost::Instance()->ChildCount(), 1u) << "the watermark lives as long as the game";
    EXPECT_EQ(calls, "bundles ");

    Foundation::Utilities::MessageManager::AddListener("Lobby", [] {});
    // Called by hand in place of a scene change. It releases the send lock and empties the
    // messenger, but does not start the bundle system again.
    services.OnCleanup();
    EXPECT_EQ(calls, "bundles lock ");
    EXPECT_FALSE(Foundation::Utilities::MessageManager::HaveListener("Lobby"));
}

}  // namespace Tavro::Framework
