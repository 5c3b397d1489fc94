/*
 * Opens, hides and unloads screens, queues popups and locks the input, all in a headless game with
 * quarter-second frames. A screen is a scene found by its name: a request loads it when it is
 * absent, waits while it loads, and hands it to a callback. Note makes callbacks that write down
 * who was answered and with which screen, so the order of the answers can be compared as one
 * string. Popups write their names into a shared string when they play.
 */
#include <gtest/gtest.h>

#include "engine/core/type_registry.h"
#include "foundation/messenger.h"
#include "framework/framework.h"
#include "framework/input_constraint.h"
#include "framework/load_ui_scene_helper.h"
#include "framework/scene_services.h"
#include "support/headless_game.h"

namespace Tavro::Gameplay::Core {

using Engine::ConsoleEntryType;
using Engine::SceneObject;
using Foundation::Utilities::MessageManager;
using InputConstrainSystem::InputConstraint;
using LoadUISceneSystem::IUIScene;
using LoadUISceneSystem::LoadUISceneHelper;
using LoadUISceneSystem::UIPopup;
using LoadUISceneSystem::UIScene;

namespace {

// Stands outside the fixture because popups have no way to reach it; the fixture empties it before
// each test.
std::string played;

class Popup : public UIPopup {
public:
    void Play() override { played += Object().Name(); }
};

class ScreenTest : public testing::Test {
protected:
    ScreenTest() {
        Framework::RegisterFrameworkTypes(Game.Game.Types);
        Game.Game.Content.Provide("Scenes/UI_Shop.json", R"([{"name": "Root", "UIScene": {}}])");
        played.clear();
    }
    ~ScreenTest() override { MessageManager::Cleanup(); }

    LoadUISceneHelper::Callback<IUIScene> Note(std::string name) {
        return
            [this, name](IUIScene* screen) { Told += name + (screen ? "(" + screen->SceneName() + ") " : "(none) "); };
    }

    Engine::HeadlessGame Game{0.25};
    std::string Told;
};

}  // namespace

TEST_F(ScreenTest, AScreenIsHandedOverWhetherAbsentLoadingOrOpen) {
    // Trying never loads: an absent screen is answered at once with null.
    LoadUISceneHelper::TryGetUISceneInstance<IUIScene>("UI_Shop", Note("try"));
    LoadUISceneHelper::GetUISceneInstance<IUIScene>("UI_Shop", Note("first"));
    // The first request has started the load, so this one only waits, and the two are answered in
    // the order of asking.
    LoadUISceneHelper::GetUISceneInstance<IUIScene>("UI_Shop", Note("second"));
    EXPECT_EQ(Told, "try(none) ");
    EXPECT_EQ(Game.Take(ConsoleEntryType::Log, "[UI_Shop] is not exist, load one"), 1);
    EXPECT_EQ(Game.Take(ConsoleEntryType::Warning, "[UI_Shop] is loading , wait some time "), 1);
    Game.Frame(3);
    EXPECT_EQ(Told, "try(none) first(UI_Shop) second(UI_Shop) ");

    Told.clear();
    LoadUISceneHelper::GetUISceneInstance<IUIScene>("UI_Shop", Note("open"));
    EXPECT_EQ(Told, "open(UI_Shop) ") << "an open screen answers inside the call";
    // The open screen is not a popup. The request without a callback passes silently, and the
    // other logs one error without calling back.
    LoadUISceneHelper::GetUISceneInstance<UIPopup>("UI_Shop", nullptr);
    LoadUISceneHelper::GetUISceneInstance<UIPopup>("UI_Shop", [](UIPopup*) { FAIL(); });
    EXPECT_EQ(Game.Take(ConsoleEntryType::Error, "Can't convert to (Tavro.Gameplay.Core.LoadUISceneSystem.UIPopup)"),
              1);
    EXPECT_FALSE(MessageManager::HaveListener("UI_Shop")) << "a request ends with its answer";

    auto* screen = Game.Find("Root")->Get<UIScene>();
    screen->RigistOnDestroyEvent([this] { Told += "destroyed"; });
    screen->SetSceneActive(false);
    EXPECT_FALSE(screen->Object().IsActive());
    screen->UnloadSceneAsync();
    EXPECT_FALSE(MessageManager::HaveListener("UI_ShopRe"));
    // Unloading takes effect in later frames, so the destroy event is looked for only after these.
    Game.Frame(2);
    EXPECT_EQ(Told, "open(UI_Shop) destroyed");
}

TEST_F(ScreenTest, AScreenThatIsAskedForAgainInsideACallbackIsNotLoadedTwice) {
    LoadUISceneHelper::GetUISceneInstance<IUIScene>(
        "UI_Shop", [this](IUIScene*) { LoadUISceneHelper::GetUISceneInstance<IUIScene>("UI_Shop", Note("again")); });
    LoadUISceneHelper::GetUISceneInstance<IUIScene>("UI_Shop", Note("second"));
    Game.Frame(3);
    // The request made inside the callback goes behind those already waiting, so "second" comes
    // before "again".
    EXPECT_EQ(Told, "second(UI_Shop) again(UI_Shop) ");
    EXPECT_EQ(Game.Game.Scenes.FindAll<UIScene>().size(), 1u);
}

TEST_F(ScreenTest, OfTwoCopiesOfAScreenTheOneThatIsToldToGoes) {
    auto& scenes = Game.Game.Scenes;
    scenes.Load("UI_Shop", Engine::LoadMode::Additive);
    scenes.Load("UI_Shop", Engine::LoadMode::Additive);
    Game.Frame(2);
    const auto screens = scenes.FindAll<UIScene>();
    ASSERT_EQ(screens.size(), 2u);
    // Both copies have the same scene name, so unloading by name alone could remove the wrong one;
    // the screen has to unload the scene it stands in.
    screens[1]->UnloadSceneAsync();
    Game.Frame(2);
    EXPECT_EQ(scenes.FindAll<UIScene>(), std::vector{screens[0]});
}

TEST_F(ScreenTest, PopupsPlayOneAfterTheOther) {
    auto* first = SceneObject::Create("1");
    first->AddComponent<Popup>();
    auto* second = SceneObject::Create("2");
    second->AddComponent<Popup>();
    SceneObject::Create("3")->AddComponent<Popup>();
    EXPECT_EQ(played, "1");
    // The second popup is still waiting. Its end takes it out of the queue and makes the first,
    // still at the head, play again; when the first ends, the third is next.
    second->DestroyNow();
    first->DestroyNow();
    EXPECT_EQ(played, "113") << "the first one plays again when another one goes";
}

TEST_F(ScreenTest, APopupGoesFromTheQueueAlsoWhenSomebodyFailsToHearOfItsEnd) {
    auto* first = SceneObject::Create("1")->AddComponent<Popup>();
    SceneObject::Create("2")->AddComponent<Popup>();
    // A handler that throws must hold up neither the handlers after it nor the queue: the
    // exception is logged, and popup 2 plays.
    first->RigistOnDestroyEvent([] { throw std::runtime_error("broken"); });
    first->RigistOnDestroyEvent([this] { Told += "ended"; });
    first->Object().DestroyNow();
    EXPECT_EQ(played, "12");
    EXPECT_EQ(Told, "ended");
    EXPECT_EQ(Game.Take(ConsoleEntryType::Exception, "broken"), 1);
}

TEST_F(ScreenTest, TheBlockerGoesWithTheSceneThatItWasMadeIn) {
    Game.Game.Content.Provide("Scenes/Next.json", "[]");
    auto* pool = SceneObject::Create("Pool");
    pool->KeepAcrossScenes();
    // The blocker hangs under an object that survives scene changes, so it would survive too if
    // the lock did not tie it to the scene it was made in.
    Framework::SceneServices::Current().SpawnWaitingUI = [pool] { return SceneObject::Create("Waiting", pool); };
    Game.Build("[]");
    InputConstraint::Lock();
    Game.Game.Scenes.Load("Next");
    Game.Frame(2);
    EXPECT_FALSE(InputConstraint::IsLocked());
    InputConstraint::Lock();
    EXPECT_TRUE(InputConstraint::IsLocked());
}

TEST_F(ScreenTest, TheInputLockCallsItsHandlersOnceWhenItLastsTooLong) {
    // Nothing can make the blocker yet, so the lock fails with an error.
    InputConstraint::Lock();
    EXPECT_EQ(Game.Take(ConsoleEntryType::Error, "The input can't be locked"), 1);
    Framework::SceneServices::Current().SpawnWaitingUI = [] { return SceneObject::Create("Waiting"); };
    InputConstraint::Unlock();
    InputConstraint::Lock();
    EXPECT_TRUE(InputConstraint::IsLocked());
    Game.Run(60);
    EXPECT_TRUE(InputConstraint::IsLocked()) << "there is no time-out yet";
    InputConstraint::Unlock();

    int calls = 0;
    InputConstraint::LockWithTimeout([&] { ++calls; }, 1.5f);
    Game.Run(1);
    // Locking again starts the time anew. After the next second only 1 of the 1.5 seconds has
    // passed, though 2 have since the first lock; 0.75 more makes 1.75, and the handler runs.
    InputConstraint::Lock();  // anew: the older watcher retires
    Game.Run(1);
    EXPECT_EQ(calls, 0);
    Game.Run(0.75);
    EXPECT_EQ(calls, 1);
    EXPECT_FALSE(InputConstraint::IsLocked());

    InputConstraint::Lock();
    Game.Run(1);
    InputConstraint::Unlock();
    Game.Run(5);
    EXPECT_EQ(calls, 1) << "unlocked in time";
    InputConstraint::Lock();
    Game.Run(2);
    EXPECT_EQ(calls, 2) << "handlers stay for later locks";
    // Also drops the handler, unlike Unlock, so the next lock can last 2 seconds without another
    // call.
    InputConstraint::UnlockWithTimeout();
    InputConstraint::Lock();
    Game.Run(2);
    EXPECT_EQ(calls, 2);
}

}  // namespace Tavro::Gameplay::Core
