/*
 * Checks motions that carry an anchor from one point to another, and then the components that
 * shake, attach and follow. A motion joins a progress player, which moves a value from 0 to 1 by
 * time or by speed, with a curve player, which turns that value into a place. MotionFactory hands
 * out a number for each motion, and the tests look the player up by it again, since the player
 * disappears when its motion ends. Counts include one extra frame where a motion needs it to get
 * going.
 */
#include "media/motions/motion_factory.h"
#include "media/objects/shake_position.h"
#include "media/objects/skinned_mesh_attacher.h"
#include "media_test.h"

namespace Tavro::Framework::MotionSystem {

using Engine::Ref;
using Engine::Routine;
using Engine::SceneObject;
using Engine::Vec3;

namespace {

class Motions : public MediaTest {
protected:
    // The first progress value is the duration in seconds for a time player and the speed for a
    // speed player.
    MotionRequest Flight(const char* shape) {
        return {
            {0, 0, 0},
            {10, 0, 0},
            {1, 10},
            Engine::AssetTable::Current().Load<MotionData>(MotionConfig::Instance().GetPath(shape, MotionType::None))};
    }
    // Yields an empty Ref for a motion that has ended, which is how tests see that it is
    // forgotten.
    static Ref<MotionPlayer> PlayerOf(int uid) {
        MotionPlayer* player = nullptr;
        MotionFactory::TryGetMotionPlayer(uid, player);
        return player;
    }
};

Routine Linger(float seconds) { co_await Engine::Seconds(seconds); }

}  // namespace

TEST_F(Motions, AMissileWaitsForItsStartFliesItsArcAndLeavesItsLoadAtTheEnd) {
    Ref<SceneObject> load;
    std::string calls;
    // The returned routine holds the flight back for 0.5 seconds, or 32 frames. The load is hung
    // under the anchor and travels with it.
    const auto onStart = [&](MotionPlayer& player) {
        load = SceneObject::Create("Load", player.MotionAnchor.Get());
        return Linger(0.5f);
    };
    // The letter is noted when the callback is called, and the comma then returns the routine to
    // wait for. The letter is captured by value because the parameter of the outer lambda is gone
    // by then.
    const auto note = [&](char call) { return [&calls, call](MotionPlayer&) { return calls += call, Linger(0.1f); }; };
    const int uid = AsyncMotionFactory::PlayMotion<TimeProgressPlayer, TransformCurvePlayer>(Flight("Arc"), {onStart},
                                                                                             {note('a'), note('b')});
    // The wait is just over, so the load is still at the start; 32 frames later half of the
    // one-second flight is done and the load is at the top of its arc.
    Game.Frame(33);
    EXPECT_TRUE(IsNear(load->Position(), {0, 0, 0}));
    EXPECT_GT(load->Forward().y, 0.7f) << "it faces along its way";
    Game.Frame(32);
    EXPECT_TRUE(IsNear(load->Position(), {5, 3, 0}));
    EXPECT_TRUE(IsNear(load->Forward(), {1, 0, 0}));
    Game.Run(1);
    EXPECT_EQ(calls, "ab");
    EXPECT_FALSE(PlayerOf(uid) || Game.Find("MotionPlayer"));
    // The load outlives the player and stays where the flight ended.
    EXPECT_TRUE(IsNear(load->Position(), {10, 0, 0}));
}

TEST_F(Motions, APauseHoldsTheProgressButNotTheUpdatesAndAStopSkipsTheCallbacks) {
    int updates = 0, stops = 0;
    MotionRequest request = Flight("Straight");
    // Speed 2 over a way of 10 is 0.2 a second, reached after 64 steps.
    request.ProgressData = {2, 10};
    const int uid = MotionFactory::PlayMotion<SpeedProgressPlayer, PositionCurvePlayer>(
        request, nullptr, [&](MotionPlayer&) { ++stops; }, [&](MotionPlayer&) { ++updates; });
    Game.Frame(65);
    EXPECT_NEAR(PlayerOf(uid)->Progress, 0.2f, 1e-4f);
    PlayerOf(uid)->Pouse();
    Game.Frame(11);
    EXPECT_NEAR(PlayerOf(uid)->Progress, 0.2f, 1e-4f);
    // That is 64 updates before the pause and 10 of the 11 frames after it: updates go on while
    // the progress stands.
    EXPECT_EQ(updates, 74) << "noticing the pause takes a frame";
    EXPECT_TRUE(MotionFactory::StopMotion(uid));
    Game.Frame(3);
    EXPECT_EQ(stops, 0);
    // The number is forgotten with the first stop, so a second one finds nothing.
    EXPECT_FALSE(MotionFactory::StopMotion(uid));
}

TEST_F(Motions, TheProgressWrapsOrStopsBeyondItsEnds) {
    struct Case {
        bool IsLoop;
        float Given, Becomes;
        bool Stops;
    };
    // A loop jumps to the opposite end and drops the excess: 1.05 becomes 0, not 0.05. Without a
    // loop the value is held at the end it passed and the player stops; exactly 1 is not yet
    // beyond.
    for (const Case& one : {Case{true, 1.05f, 0, false},
                            {true, -0.2f, 1, false},
                            {false, -0.2f, 0, true},
                            {false, 1, 1, false},
                            {false, 1.1f, 1, true}}) {
        TimeProgressPlayer player;
        player.Play();
        player.Init({1, 1}, one.IsLoop, one.Given);
        EXPECT_EQ(std::pair(player.Progress(), player.StateCache == player.Stopped), std::pair(one.Becomes, one.Stops))
            << one.Given;
    }
}

TEST_F(Motions, OneThatWentWithItsReferenceObjectIsForgotten) {
    // An empty request has no curves to fly by, so no motion is made.
    EXPECT_EQ((MotionFactory::PlayMotion<TimeProgressPlayer, PositionCurvePlayer>({})), MotionFactory::EmptyUID);
    Open(R"([{"name": "Unit", "position": [0, 0, 7]}])");
    // Places are relative to the reference object, so (1, 0, 0) becomes (1, 0, 7).
    const int uid = MotionFactory::PlayMotion<TimeProgressPlayer, PositionCurvePlayer>(
        {.From = {1, 0, 0}, .Path = "Motion/Arc", .IsAutoPlay = false, .RefObject = Game.Find("Unit")});
    Game.Frame();
    EXPECT_TRUE(IsNear(PlayerOf(uid)->MotionAnchor->Position(), {1, 0, 7}));
    PlayerOf(uid)->Progress = 0.5f;
    // The curves are named by path here and arrive some frames later; until then the anchor has no
    // height. The limit on the frame count keeps a failed load from hanging the test.
    while (PlayerOf(uid)->MotionAnchor->Position().y == 0 && Game.Clock.FrameCount() < 2'000'000)
        Game.Frame();
    // The arc scales with the distance: 3 high over 10 units, so 0.3 over 1.
    EXPECT_TRUE(IsNear(PlayerOf(uid)->MotionAnchor->Position(), {0.5f, 0.3f, 7})) << "its curves have come";
    Game.Find("Unit")->DestroyNow();
    EXPECT_FALSE(MotionFactory::StopMotion(uid));
}

TEST_F(Motions, AShakeDecaysAndAlwaysPutsItsObjectBack) {
    Open(R"([{"name": "S", "position": [3, 0, 0], "ShakePositionController": {"Times": 2, "Duration": 0.5}}])");
    auto& shake = The<ShakePositionController>("S");
    int finished = 0;
    shake.OnFinish.Add([&] { ++finished; });
    Game.Frame();
    // The offsets from 3 are +1, then -0.25, then none.
    for (const float x : {4.0f, 2.75f, 3.0f}) {
        Game.Frame(16);
        EXPECT_NEAR(shake.Object().Position().x, x, 0.01f);
    }
    Game.Frame();
    EXPECT_EQ(finished, 1);
    shake.SetEnabled(true);
    Game.Frame(9);
    // Switching it off midway also counts as finishing, and the object returns to 3.
    shake.SetEnabled(false);
    Game.Frame(9);
    EXPECT_EQ(std::pair(finished, shake.Object().Position().x), std::pair(2, 3.0f));
}

TEST_F(Motions, ASkinsExtraBranchMovesOntoTheCharacterAndBack) {
    Open(R"([{"name": "Hero", "SingleSkinnedMeshAttacher": {"IsRecoverSkinObject": true},
              "children": [{"name": "Root", "children": [{"name": "Hand", "position": [1, 0, 0]}]}]},
             {"name": "Skin", "children": [{"name": "Root", "children": [{"name": "Hand", "children": [
                 {"name": "Glove", "position": [0, 2, 0], "SkinnedRenderer": {}}]}]}]}])");
    auto& glove = The<Engine::SkinnedRenderer>("Glove");
    // The glove starts bound to the skin's own hand. Attaching has to find the bone at the same
    // path under the hero, or the glove would follow the wrong skeleton.
    glove.SetBones({Game.Find("Skin/Root/Hand")});
    auto& attacher = The<SingleSkinnedMeshAttacher>("Hero");
    const Ref<SceneObject> skin = Game.Find("Skin");
    // First onto the hero, then back. The glove is moved, not copied, so the reference to its
    // renderer stays good throughout.
    for (const std::string wearer : {"Hero", "Skin"}) {
        attacher.SetSkinObject(wearer == "Hero" ? skin.Get() : nullptr);
        EXPECT_EQ(glove.Object().Path(), wearer + "/Root/Hand/Glove");
        EXPECT_EQ(glove.Bones()[0]->Path(), wearer + "/Root/Hand");
        EXPECT_EQ(glove.Object().LocalPosition(), Vec3(0, 2, 0));
    }
    // Without recovery, taking the skin off destroys it along with the branch it lent.
    attacher.IsRecoverSkinObject = false;
    attacher.SetSkinObject(skin.Get());
    attacher.SetSkinObject(nullptr);
    Game.Frame();
    EXPECT_FALSE(skin || Game.Find("Glove"));
}

TEST_F(Motions, AFollowerEasesEachAxisAndStopsAtItsThreshold) {
    Open(
        R"([{"name": "T", "position": [10, 10, 0]}, {"name": "Near", "position": [10, 9.1, 0], "SmoothFollower": {"Target": "T", "ThresholdDistance": 1, "VerticalMoveSpeed": 9}},
             {"name": "F", "SmoothFollower": {"Target": "T", "HorizontalMoveSpeed": 5, "VerticalMoveSpeed": 100}}])");
    Game.Frame();
    // One step covers a tenth of the way along x. The speed of 100 along y would overshoot, but
    // the step ends at the target.
    EXPECT_TRUE(IsNear(Game.Find("F")->Position(), {1, 10, 0}));
    // It is 0.9 away, within its threshold of 1, so it does not move at all.
    EXPECT_TRUE(IsNear(Game.Find("Near")->Position(), {10, 9.1f, 0}));
}

}  // namespace Tavro::Framework::MotionSystem
