#include "audible_test.h"
#include "engine/render/camera.h"
#include "media/behaviours/attack_events.h"
#include "media/behaviours/state_actions.h"
#include "media/behaviours/state_mirror.h"
#include "media/behaviours/track_agent.h"
#include "media/behaviours/visual_events.h"

namespace Tavro::Gameplay::Core {

using Engine::Animator;

namespace {

class Behaviours : public AudibleTest {
protected:
    /// An object "Hero" with a machine that stands in "Act", a second long, while its parameter "On" is set.
    Animator& Stage(const std::string& behaviours, const std::string& members = "", const std::string& others = "") {
        Provide("Machine.json",
                R"({"parameters": {"On": false, "Flag": false, "Count": 0, "Speed": 0.0, "Hurt": "trigger"}, "states": {
            "Idle": {"transitions": [{"to": "Act", "when": "On"}]},
            "Act": {)" +
                    behaviours + R"(, "transitions": [{"to": "Idle", "when": "!On"}]}}})");
        Open(R"([{"name": "Hero", "Animator": {"machine": "Machine"})" + members + "}" + others + "]");
        return The<Animator>("Hero");
    }
    void Act(bool on, double seconds = 0.03) {
        The<Animator>("Hero").SetBool("On", on);
        Game.Run(seconds);
    }
};

}  // namespace

TEST_F(Behaviours, RelaysReachTheReceiversThatStoodThereAtTheFirstEntry) {
    Stage(R"("StateEnterAction": {}, "StateActionEvent": {"TriggerRatio": 0.5}, "StateExitAction": {})",
          R"(, "StateActionReceiver": {})");
    std::string told;
    const auto listen = [&](StateActionReceiver& receiver) {
        receiver.OnStateEnter.Add([&](const auto&, auto&) { told += "("; });
        receiver.OnStateTrigger.Add([&](const auto&, auto&) { told += "!"; });
        receiver.OnStateExit.Add([&](const auto&, auto&) { told += ")"; });
    };
    listen(The<StateActionReceiver>("Hero"));
    Act(true, 0.7);
    listen(*Game.Find("Hero")->AddComponent<StateActionReceiver>());
    Act(false);
    Act(true, 0.3);
    Act(false);
    EXPECT_EQ(told, "(!)()");
}

TEST_F(Behaviours, ParametersAreHeldRestoredSetAndReceived) {
    Animator& machine = Stage(
        R"("InStateBoolean": {"Name": "Flag", "Value": true}, "InStateFloat": {"Name": "Speed", "Value": 2, "NeedRestore": false},
                                 "StateSetIntegerEvent": {"Name": "Count", "Value": 7, "TriggerRatio": 0.9, "MustTrigger": true})",
        R"(, "IntegerReceiver": {})");
    const auto values = [&] {
        return std::tuple(machine.GetBool("Flag"), machine.GetFloat("Speed"), machine.GetInteger("Count"));
    };
    Act(true);
    EXPECT_EQ(values(), std::tuple(true, 2.0f, 0));
    Act(false);
    EXPECT_EQ(values(), std::tuple(false, 2.0f, 7));
    machine.Object().CallFromFile("Receive", Foundation::Json::Parse(R"({"Name": "Count", "Value": 3})"), "test");
    EXPECT_EQ(machine.GetInteger("Count"), 3);
}

TEST_F(Behaviours, AnAttackVolumeIsOnForItsPartOfTheStateAndHurtsWhatItTouches) {
    Provide(
        "Victim.json",
        R"({"parameters": {"Hurt": "trigger"}, "states": {"Well": {"transitions": [{"to": "Ouch", "when": "Hurt"}]}, "Ouch": {}}})");
    Stage(
        R"("ShpereAttackEvent": {"TriggerRatio": 0.25, "DisableRatio": 0.5, "Center": [0, 0, 3], "Radius": 1})",
        R"(, "SphereCollider": {"isTrigger": true, "enabled": false}, "AttackAgent": {"enabled": false})",
        R"(, {"name": "Victim", "position": [0, 0, 4], "BoxCollider": {}, "RigidBody": {"useGravity": false}, "Animator": {"machine": "Victim"}, "TriggerReceiver": {}})");
    for (const auto& [isOn, state] : {std::pair(false, "Well"), {true, "Ouch"}, {false, "Ouch"}}) {
        Act(true, 0.2);
        EXPECT_EQ(The<Engine::Collider>("Hero").IsEnabled(), isOn);
        EXPECT_TRUE(The<Animator>("Victim").CurrentState().IsName(state)) << state;
    }
}

TEST_F(Behaviours, EmittedCopiesTurnToTheirGoalsTriggerThereAndGo) {
    Provide("Dart.json", R"({"name": "Dart", "DestroyAgent": {"LifeTime": 4},
        "TargetAgent": {"enabled": false, "InitVelocity": 5, "InitAngularVelocity": 200, "AngularDrag": 0, "StoppingDistance": 0.01}})");
    Stage(R"("TargetEvent": {"AutoObject": "Dart", "Count": 3, "OffsetAnchor": "Hand", "Offest": [0, 0, 1]})",
          R"(, "TargetWrapper": {"_targets": [null, "Goal"]}, "children": [{"name": "Hand", "position": [0, 2, 0]}])",
          R"(, {"name": "Goal", "position": [1, 2, -6]})");
    Act(true);
    const auto darts = Game.Game.Scenes.FindAll<TargetAgent>();
    ASSERT_EQ(darts.size(), 1u);
    EXPECT_TRUE(IsNear(darts[0]->Object().Position(), {0, 2, 1}));
    int arrivals = 0;
    darts[0]->OnTriggerEvent.Add([&] { ++arrivals; });
    Game.Run(0.2);
    EXPECT_GT(darts[0]->Object().Position().z, 1.5f) << "it flies an arc";
    Game.Run(3);
    EXPECT_EQ(arrivals, 1);
    EXPECT_TRUE(IsNear(darts[0]->Object().Position(), {1, 2, -6}, 0.01f));
    Game.Run(1);
    EXPECT_FALSE(Game.Find("Dart(Clone)"));
}

TEST_F(Behaviours, ACopyFliesToEachPlaceInTheFrameOfTheAnimatedObject) {
    Provide("Spark.json", R"({"name": "Spark", "TrackAgent": {"enabled": false}})");
    Stage(R"("TrackEvent": {"AutoObject": "Spark", "Count": 5, "Positions": [[0, 0, 1], [0, 3, 0]]})",
          R"(, "position": [10, 0, 0], "rotation": [0, 90, 0])");
    Act(true);
    std::vector<Engine::Vec3> goals;
    for (const TrackAgent* agent : Game.Game.Scenes.FindAll<TrackAgent>()) {
        EXPECT_TRUE(agent->IsEnabled());
        goals.push_back(agent->TargetPosition);
    }
    ASSERT_EQ(goals.size(), 2u);
    EXPECT_TRUE(IsNear(goals[0], {11, 0, 0}));
    EXPECT_TRUE(IsNear(goals[1], {10, 3, 0}));
}

TEST_F(Behaviours, AccentsReachTheirValuesAndOverlappingShakesLeaveNoTrace) {
    Stage(
        R"("StateMaterialEvent": {"Name": "_Color", "Duration": 0.5}, "StateCameraZoomEvent": {"ZoomEnd": 30, "Duration": 0.5},
             "StateCameraShakePositionEvent": {}, "StateCameraShakeRotationEvent": {"Strength": [5, 5, 0]}, "StateEffectEvent": {"FXPack": "FXPack/RisingLeaves"})",
        R"(, "MeshRenderer": {"mesh": "quad", "materials": ["materials/flat"]})",
        R"(, {"name": "Eye", "Camera": {}, "position": [0, 0, -9]})");
    for (int i = 0; i < 2; ++i) {
        Act(true, 0.2);
        EXPECT_TRUE(Game.Find("RisingLeaves(Clone)"));
        Act(false);
        EXPECT_FALSE(Game.Find("RisingLeaves(Clone)"));
    }
    EXPECT_FALSE(IsNear(Game.Find("Eye")->Position(), {0, 0, -9}));
    Game.Run(1.2);
    EXPECT_TRUE(IsNear(Game.Find("Eye")->Position(), {0, 0, -9}));
    EXPECT_TRUE(IsNear(Game.Find("Eye")->Forward(), {0, 0, 1}));
    EXPECT_EQ(The<Engine::Camera>("Eye").FieldOfView, 30);
    EXPECT_EQ(The<Engine::Renderer>("Hero").SharedMaterial()->Get<Engine::Vec4>("_Color"), Engine::Vec4(1, 0, 0, 1));
    EXPECT_EQ(Game.Find("Hero")->GetAll<Framework::EffectSystem::EffectPlayer>().size(), 1u);
}

TEST_F(Behaviours, AFootstepSoundsByTheGroundAndStopsWithItsState) {
    Stage(R"("StateFootstepEvent": {"Event": "event:/Step", "Params": [{"Name": "Surface"}]})", "",
          R"(, {"name": "Ground", "position": [0, -0.5, 0], "BoxCollider": {}})");
    for (const auto& [tag, volume] : {std::pair("Grass", 0.75f), {"Broken", 0.25f}}) {
        Game.Find("Ground")->SetTag(tag);
        Act(true);
        EXPECT_EQ(std::pair(Sounding(), Voices.back().Volume), std::pair(1, volume));
        Act(false);
        EXPECT_EQ(Sounding(), 0);
    }
}

TEST_F(Behaviours, APlainClipOverlapsItselfAndFadesAtTheExit) {
    Stage(R"("StateAudioEventLegacy": {"Clip": "beep", "Volume": 0.8, "FadeOutTime": 0.25})");
    Act(true);
    Act(false, 0.3);
    Act(true);
    ASSERT_EQ(Sounding(), 2);
    EXPECT_EQ(std::pair(Voices[0].Volume, Voices[1].Volume), std::pair(0.0f, 0.8f));
}

TEST_F(Behaviours, ARecordingTakesAMirrorThroughTheSameStatesOnceItHasArrived) {
    Animator& hero =
        Stage(R"("tag": "Move", "loop": true)", R"(, "position": [4, 0, 0], "StateSender": {}, "StateRecorder": {})",
              R"(, {"name": "Mirror", "Animator": {"machine": "Machine"}, "StateReceiver": {}, "StateReplayer": {}})");
    auto& recorder = The<StateRecorder>("Hero");
    recorder.FileName = The<StateReplayer>("Mirror").FileName = Game.Data.Path() / "states.json";
    int reports = 0;
    The<StateSender>("Hero").OnSendMessage.Add([&](const StateMessage&) { ++reports; });
    recorder.SetEnabled(true);
    The<StateSender>("Hero").SetEnabled(true);
    Game.Run(0.2);
    hero.SetFloat("Speed", 3);
    Act(true, 0.5);
    hero.Object().SetPosition({4, 0, 3});
    Act(false, 0.5);
    recorder.SetEnabled(false);
    EXPECT_EQ(reports, 7) << "three states, and a heartbeat in the moving one";

    Animator& mirror = The<Animator>("Mirror");
    The<StateReplayer>("Mirror").SetEnabled(true);
    Game.Run(0.1);
    EXPECT_TRUE(IsNear(mirror.Object().Position(), {4, 0, 0}));
    while (mirror.GetFloat("Speed") != 3 && Game.Clock.Time() < 5)
        Game.Frame();
    mirror.SetBool("On", true);  // or its own transition would leave the state
    Game.Run(1.5);
    EXPECT_TRUE(mirror.CurrentState().IsName("Act"));
    EXPECT_GT(mirror.Speed, 1.3f) << "it hurries to where the other stopped";
    mirror.Object().SetPosition({4, 0, 3});
    Game.Frame();
    EXPECT_EQ(mirror.Speed, 1);
}

}  // namespace Tavro::Gameplay::Core
