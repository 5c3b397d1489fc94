/*
 * Checks how the scene manager replaces one set of scenes by another, mostly through flows whose
 * states name scenes and loading steps. A change runs the steps' Preload, loads the scenes and
 * runs Postload; the steps are released when the next change begins. The Diary records this order,
 * with +A for a scene that came, -A for one that went and step.Phase for a step, so one string
 * shows both what happened and when. The manager takes one change at a time, and the tests also
 * stall, stop, refuse and fail changes.
 */
#include "flow/scenes/additive_scenes.h"
#include "flow/scenes/scene_load_agents.h"
#include "framework/data_keys.h"
#include "support/panel_press.h"
#include "tests/flow/flow_rig.h"

namespace Tavro {
namespace {

using namespace Engine;
using namespace Framework;
using Gameplay::Core::GameFlow;

struct SceneChangeTest : testing::Test {
    FlowRig Game;
};

/// Its pre-load lasts until it is let go, and gives up every frame.
struct StallingLoader : MultiSceneLoader {
    bool IsStalled = true;
    Routine PreloadHandler() override {
        // Reads the flag again after each frame, so a test can let the loader go from outside
        // while the game runs on.
        while (IsStalled)
            co_await NextFrame();
    }
    // Leaves a mark by which a test can see that a stopped change still releases its loader.
    void PreReleaseDelegate() override { Diary::Current().push_back("released"); }
};

TEST_F(SceneChangeTest, StepsReleaseAtTheNextChangeWhileTheirScenesStillStand) {
    // The first step cuts the Preload phase short, so a2 has no Preload in the Diary, yet both
    // have their Postload.
    Game.StartFlow(R"(
        "First": {"GameDataLoadEvent": {"LoadScenes": ["A"], "_gameDataLoaderHelpers": [
                      {"DiaryStep": {"name": "a1", "cuts": "Preload"}}, {"DiaryStep": {"name": "a2"}}]},
                  "transitions": [{"to": "Second", "when": "IsFinished"}]},
        "Second": {"GameDataLoadEvent": {"LoadScenes": ["B", "C"], "_gameDataLoaderHelpers": [{"DiaryStep": {"name": "b1"}}]}})");
    ASSERT_TRUE(Game.RunUntilSettled("First"));
    EXPECT_EQ(Diary::Take(), "a1.Preload +A a1.Postload a2.Postload");

    FlowRig::Manager().OnCleanup.Add([] { Diary::Current().push_back("cleanup"); });
    FlowRig::Flow().SetTrigger(GameFlow::IsFinished);
    ASSERT_TRUE(Game.RunUntilSettled("Second"));
    // Each release phase passes through all the steps before the next phase starts, and scene A
    // goes only after the last one, so steps can still reach its objects. The cleanup comes
    // between the old scenes and the new steps.
    EXPECT_EQ(Diary::Take(),
              "a1.PreRelease a2.PreRelease a1.Release a2.Release a1.PostRelease a2.PostRelease -A cleanup "
              "b1.Preload +B +C b1.Postload");
}

TEST_F(SceneChangeTest, ProgressRisesToOneAndASecondChangeIsRefusedMeanwhile) {
    Game.StartFlow();
    auto& manager = FlowRig::Manager();
    manager.AddOnLoadStartDelegates([&] { Diary::Current().push_back("start"); });
    manager.AddOnLoadEndDelegates([&] { Diary::Current().push_back("end"); });
    const auto onFinish = [&] {
        Diary::Current().push_back(Foundation::Format("{0}:{1}", manager.CurrentSceneState, manager.Progress()));
    };
    manager.ChangeScene({.LoadScenes = {"A", "B"}, .OnFinish = onFinish});
    // Read straight after the call, before a frame has passed.
    EXPECT_FLOAT_EQ(manager.Progress(), 0.6f);
    // Refused with an error and without harm to the change under way: C does not turn up in the
    // Diary, and A and B finish.
    manager.ChangeScene({.LoadScenes = {"C"}});
    EXPECT_EQ(Game.TakeErrors("Current scene state is not ready to load another scene."), 1);
    ASSERT_TRUE(Game.RunUntil([&] { return Game.Find("A") != nullptr; }));
    EXPECT_FLOAT_EQ(manager.Progress(), 0.7f);
    Game.RunUntilReady();
    // The end delegates come before OnFinish, and by then the manager is Ready with its progress
    // at 1, so OnFinish could ask for another change.
    EXPECT_EQ(Diary::Take(), "start +A +B end Ready:1");
}

TEST_F(SceneChangeTest, TheWatchdogPausesAStalledChangeUntilItIsContinuedOrStopped) {
    Game.StartFlow();
    // Frames of a millisecond let the test stop just short of the time limit.
    Game.FrameTime = 0.001;
    auto& manager = FlowRig::Manager();
    // A callback that is given but empty is refused, unlike one that is left out.
    manager.ChangeScene({.OnTimeoutCallback = Foundation::Handler<void()>()});
    EXPECT_EQ(Game.TakeErrors("Timeout Callback cannot be null."), 1);

    int timeOuts = 0;
    const auto loader = std::make_shared<StallingLoader>();
    loader->IsFullLoading = false;
    manager.ChangeScene({.Loader = loader,
                         .OnFinish = [] { ADD_FAILURE() << "A stopped change has finished."; },
                         .OnTimeoutCallback = [&] { ++timeOuts; }});
    Game.Frame();  // the first step without progress
    // Counted from the first step, the next frame stands at 5.000 seconds and is still in time;
    // the one after it, at 5.001, is not.
    Game.Clock.Advance(std::chrono::milliseconds(4999));
    Game.Frame();
    EXPECT_EQ(timeOuts, 0);
    Game.Frame();
    EXPECT_EQ(timeOuts, 1);

    Game.FrameTime = 0.1;
    Game.Run(20);
    // Twenty more seconds bring no second call, since the change is paused until someone decides.
    EXPECT_EQ(timeOuts, 1);
    // Continuing starts a new wait, so the loader, still stalled, runs out of time once more
    // within 5.5 seconds.
    manager.ContinueOutOfTimeChangeScene();
    Game.Run(5.5);
    EXPECT_EQ(timeOuts, 2);

    loader->IsStalled = false;
    // After the stop the manager accepts a new change at once. The stopped one releases its
    // loader, and its OnFinish, which would fail the test, is not called.
    manager.StopOutOfTimeChangeScene();
    manager.ChangeScene({.LoadScenes = {"A"}, .OnFinish = [] { Diary::Current().push_back("finished"); }});
    Game.Run(1);
    EXPECT_EQ(Diary::Take(), "released +A finished");
}

TEST_F(SceneChangeTest, ReloginDropsAChangeThatHangsAndItsStepsStillRelease) {
    Game.StartFlow(R"(
        "Hanging": {"GameDataLoadEvent": {"LoadScenes": ["A"], "_gameDataLoaderHelpers": [
            {"DiaryStep": {"name": "a", "hangs": "Preload"}}]}},
        "Again": {"LoadMultiSceneEvent": {"LoadScenes": ["B"]}, "transitions": [{"to": "Hanging", "when": "IsFinished"}]})");
    Game.Run(0.3);
    // Again leads to Hanging on IsFinished, so a trigger that outlived the relogin would carry the
    // flow straight back.
    FlowRig::Flow().SetTrigger(GameFlow::IsFinished);  // meant for the state that is left
    FlowRig::Flow().SetTrigger(GameFlow::Relogin);
    ASSERT_TRUE(Game.RunUntilSettled("Again"));
    // A never came, as the Preload hung before it, but the step that had begun still goes through
    // all three release phases.
    EXPECT_EQ(Diary::Take(), "a.Preload a.PreRelease a.Release a.PostRelease +B");
}

TEST(SceneChange, AFailedStepOrAMissingSceneIsToldAndStartsTheFlowOver) {
    // Two ways to fail, one in the scenes and one in a step after them; both must end in the same
    // message.
    for (const std::string fields :
         {R"("LoadScenes": ["NoSuchScene"])", R"("_gameDataLoaderHelpers": [{"DiaryStep": {"fails": "Postload"}}])"}) {
        FlowRig game;
        game.StartFlow(R"("Failing": {"GameDataLoadEvent": {)" + fields +
                       R"(}}, "Again": {"LoadMultiSceneEvent": {"LoadScenes": ["B"]}})");
        ASSERT_TRUE(game.RunUntilText("Error/Loading/DataError"));
        EXPECT_GE(game.TakeErrors(), 1);
        // The flow stays where it failed until the player confirms. No transition leads on from
        // Failing, so it is the confirmation that starts the flow over.
        EXPECT_EQ(game.State(), "Failing");
        game.Confirm();
        ASSERT_TRUE(game.RunUntilSettled("Again"));
        EXPECT_TRUE(game.Find("B"));
    }
}

TEST_F(SceneChangeTest, ALoadingScreenComesFirstAndGoesThoughTheNextChangeBeginsAtOnce) {
    // The helper finishes the state during its own Postload, so the next change follows
    // immediately, and that one hangs. The loading screen must go all the same and cannot count on
    // the second change to end.
    Game.StartFlow(R"(
        "Covered": {"GameDataLoadEvent": {"UseLoadingUI": true, "LoadingScene": "UI_Loading_L", "LoadScenes": ["A"],
                        "_gameDataLoaderHelpers": [{"GameFlowFinishPostloadHelper": {}}]},
                    "transitions": [{"to": "Waiting", "when": "IsFinished"}]},
        "Waiting": {"GameDataLoadEvent": {"_gameDataLoaderHelpers": [{"DiaryStep": {"hangs": "Postload"}}]}})");
    ASSERT_TRUE(Game.RunUntil([&] { return Game.ShowsLoadingScreen(); }));
    // The screen is up while the manager is still Ready, that is, before the scenes begin to load.
    EXPECT_EQ(FlowRig::Manager().CurrentSceneState, SceneState::Ready);
    ASSERT_TRUE(Game.RunUntilState("Waiting"));
    EXPECT_TRUE(Game.RunUntil([&] { return !Game.ShowsLoadingScreen(); }));
}

TEST(SceneChange, AStateWaitsForTheChangeBeforeItAndAnotherTakesItsScenesFromTheStore) {
    using namespace Gameplay::Core::DataDepositorySystem;
    for (const std::string patient : {"LoadMultiSceneEvent", "LoadMultiSceneOnReadyEvent"}) {
        FlowRig game;
        // Scenes in the store take the place of those that the state lists: Early names A but
        // loads C.
        DataDepositoryCenter::SetData(DataKeys::CustomStateLoadScene, {"C"});
        game.StartFlow(R"(
            "Early": {"GameplayEvent": {"LoadScenes": ["A"], "_gameDataLoaderHelpers": [{"GameFlowFinishPreloadHelper": {}}]},
                      "transitions": [{"to": "Patient", "when": "IsFinished"}]},
            "Patient": {")" +
                       patient + R"(": {"LoadScenes": ["B"]}})");
        ASSERT_TRUE(game.RunUntilSettled("Patient"));
        // Early finishes during its Preload, before C is there. Patient does not break in: C is
        // loaded to the end and only then replaced by B.
        EXPECT_EQ(Diary::Take(), "+C -C +B");
        // The entry is used up by the first state, or Patient would have loaded C instead of B.
        EXPECT_FALSE(DataDepositoryCenter::Contains("CustomStateLoadScene"));
    }
}

TEST_F(SceneChangeTest, BackgroundLoadsHoldTheStateUntilTheyEndOrAChangeStopsThem) {
    Game.StartFlow();
    auto& manager = FlowRig::Manager();
    Game.Build(
        R"([{"BackgroundSceneLoadAgent": {"LoadNames": ["A", "B"], "LoadTrigger": "LevelStart", "UnloadTrigger": "TriggerExit"}}])");
    Game.Frame();
    EXPECT_EQ(manager.CurrentSceneState, SceneState::BackgroundLoading);
    Game.RunUntilReady();
    auto* agent = Game.Game.Scenes.FindFirst<BackgroundSceneLoadAgent>();
    agent->SceneLoaderHandle(TriggerCondition::TriggerExit);
    Game.Frame(4);
    EXPECT_EQ(Diary::Take(), "+A +B -A -B");

    agent->SceneLoaderHandle(TriggerCondition::LevelStart);
    // Comes while the agent has only begun. A is loaded and taken away again, B is never started,
    // and C follows.
    manager.ChangeScene({.LoadScenes = {"C"}});
    Game.Frame(8);
    EXPECT_EQ(Diary::Take(), "+A -A +C");  // the engine had been asked for the first one
    EXPECT_EQ(manager.CurrentSceneState, SceneState::Ready);
}

TEST_F(SceneChangeTest, ASceneLoadAgentOutlivesItsLoadAndTakesItsScenesAlong) {
    Game.StartFlow();
    Game.Build(R"([{"name": "Agent", "SceneLoadAgent": {"LoadObjects": ["A", "Scenes/B.json"]}}])");
    Game.Frame(6);
    // The agent is destroyed long after its load has ended, and its scenes go with it. The list
    // takes a bare name as well as a path.
    Game.Find("Agent")->Destroy();
    Game.Frame(6);
    EXPECT_EQ(Diary::Take(), "+A +B -A -B");
}

TEST_F(SceneChangeTest, AWaiterTakesItsRoutinesInTurnOnceThereIsOne) {
    Game.StartFlow();
    // The text is taken by value because the routine resumes frames later, when a reference to the
    // caller's string would be dead.
    const auto note = [](std::string text) -> Routine {
        co_await NextFrame();
        Diary::Current().push_back(text);
    };
    const auto wait = [&]() -> Routine {
        co_await MultiSceneWaiter::Wait();
        Diary::Current().push_back("over");
    };
    FlowRig::Manager().StartRoutine(wait());
    // With no handler added, the waiter keeps waiting and does not take an empty list for a
    // finished one.
    Game.Frame(5);
    EXPECT_EQ(Diary::Take(), "");
    MultiSceneWaiter::AddWaitHandler(note("first"));
    MultiSceneWaiter::AddWaitHandler(note("second"));
    Game.Frame(5);
    EXPECT_EQ(Diary::Take(), "first second over");
}

TEST_F(SceneChangeTest, ALoaderCanBeNamedAtRunTime) {
    Game.StartFlow();
    const auto loader = std::make_shared<StallingLoader>();
    // The loader comes from a function that is called for this change, not from the options.
    MuliSceneManagerExtension::ChangeScene(FlowRig::Manager(), [&] { return loader; }, {.LoadScenes = {"A"}});
    Game.Run(0.3);
    EXPECT_EQ(Diary::Take(), "");
    loader->IsStalled = false;
    Game.RunUntilReady();
    EXPECT_EQ(Diary::Take(), "+A");
}

TEST_F(SceneChangeTest, ButtonsAndADevelopersPanelMoveTheFlowOn) {
    Game.StartFlow(R"("First": {"transitions": [{"to": "Second", "when": "IsFinished"}]},
                      "Second": {"transitions": [{"to": "Third", "when": "IsFinished"}]}, "Third": {})");
    // Two ways to finish a state: a trigger called by name, as from a scene file, and a button on
    // the developers' panel, which goes once it has been pressed.
    Game.Build(R"([{"name": "Way", "GameFlowTrigger": {}}, {"name": "Panel", "GameFlowFinishButton": {}}])");
    Game.Find("Way")->CallFromFile("Trigger", {}, "test");
    ASSERT_TRUE(Game.RunUntilState("Second"));
    Game.Frame(2);
    EXPECT_TRUE(PressPanel(Game, "Return to Previous Flow"));
    EXPECT_TRUE(Game.RunUntilState("Third"));
    EXPECT_FALSE(Game.Find("Panel"));
}

TEST_F(SceneChangeTest, AnAdditiveHelperGoesForwardAndBackButNotTwiceWithinItsCooldown) {
    Game.StartFlow();
    LoadSceneAdditiveUtility::LoadSceneAdditive("A");
    Game.Frame(3);
    Game.Build(R"([{"name": "Way", "SceneAdditiveHelper": {"SceneAdditiveDatas": [
        {"SceneAction": "DeactivateScene", "SceneName": "A"}, {"SceneAction": "LoadScene", "SceneName": "B"}]}}])");
    auto* helper = Game.Find("Way")->Get<SceneAdditiveHelper>();
    helper->DoForward();
    EXPECT_TRUE(Game.Find("A")) << "hidden before the next screen is there";
    Game.Frame(3);
    // Only three frames after the step forward, this falls within the cooldown and is ignored, so
    // A is hidden and B stands at the next check.
    helper->DoBackward();
    Game.Run(1.1);
    EXPECT_TRUE(!Game.Find("A") && Game.Find("B"));
    // Now the cooldown has passed. A is shown again in the same call, while B takes some frames to
    // unload. A was only hidden, so the Diary has no -A.
    helper->DoBackward();
    EXPECT_TRUE(Game.Find("A"));
    Game.Frame(2);
    EXPECT_EQ(Diary::Take(), "+A +B -B");
}

TEST_F(SceneChangeTest, AScreenThatLoadsSlowlyOpensOnceHoweverOftenItsButtonIsPressed) {
    Game.StartFlow();
    // So short a cooldown holds no press back; what must do so is the load that is still running.
    Game.Build(R"([{"name": "Way", "SceneAdditiveHelper": {"CooldownTime": 0.001}}])");
    auto* helper = Game.Find("Way")->Get<SceneAdditiveHelper>();
    // Six loads keep the helper busy over the presses that follow, and the Diary must show the row
    // once.
    for (const auto* name : {"A", "B", "C", "A", "B", "C"})
        helper->SceneAdditiveDatas.push_back({SceneActionType::LoadScene, name});
    for (int i = 0; i < 5; ++i) {
        helper->DoForward();
        Game.Frame(1);
    }
    Game.Frame(10);
    EXPECT_EQ(Diary::Take(), "+A +B +C +A +B +C");
}

}  // namespace
}  // namespace Tavro
