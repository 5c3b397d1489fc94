/*
 * Runs tweens in a headless game and compares values and a log with what the elapsed frames should
 * give. Tweens write either to a scene object's transform or through a callback, and the
 * completion and rewind callbacks append words to a log shared by the fixture. Control goes
 * through the handle a tween returns, which still works after the tween has ended. The last tests
 * build the same motions from scene JSON and steer them through the component.
 */
#include "engine/animation/tween.h"

#include "engine/animation/tween_animation.h"
#include "support/headless_game.h"

namespace Tavro::Engine {

namespace {

class TweenTest : public testing::Test {
protected:
    // A frame lasts 0.1 s, so frame counts translate directly into tween time: a linear run of 1 s
    // from 0 to 10 stands at 5 after five frames.
    TweenTest() : Game(0.1) {}
    HeadlessGame Game;
    // Callbacks append a word and a blank, so a single comparison checks which ones ran, how often
    // and in what order.
    std::string Log;
};

// The handle is passed by value, so the suspended routine holds its own copy; the log is a plain
// pointer and must outlive the routine.
Routine After(TweenHandle tween, std::string* log) {
    co_await tween;
    *log += "routine ";
}

}  // namespace

TEST_F(TweenTest, ReportsItsEndBeforeATimedDestroyOfTheSameLength) {
    Game.Build("[]");
    SceneObject* card = SceneObject::Create("card");
    // The reference turns false once the object is gone, which the raw pointer could not tell.
    const Ref<SceneObject> alive = card;
    // The exchange lets the first Update through and returns from later ones. Without it a new
    // tween and a new timer would start in each frame, in the end on a destroyed object.
    Game.Game.During(FrameStep::Update).Add([&, once = false]() mutable {
        if (std::exchange(once, true)) return;
        // Tween and timer start in the same Update with the same length, so the callback can still
        // read the card only if the tween reports before the destruction.
        TweenLocalPosition(*card, Vec3(7, 0, 0), {.Seconds = 0.3f, .OnComplete = [&] {
                                                      EXPECT_EQ(card->LocalPosition(), Vec3(7, 0, 0));
                                                      Log += "moved ";
                                                  }});
        card->DestroyAfter(0.3f);
    });
    // The frame in which both were started is one of these three, so the 0.3 s are not over yet
    // and the end falls into the fourth.
    Game.Frame(3);
    EXPECT_EQ(Log, "");
    Game.Frame();
    EXPECT_EQ(Log, "moved ");
    Game.Frame();
    EXPECT_FALSE(alive);
}

TEST_F(TweenTest, AlsoOneOfLengthZeroIsCompleteInTheNextFrame) {
    SceneObject* object = SceneObject::Create("it");
    // Even without a duration nothing is reported inside this call, so a handler or a waiting
    // routine that is attached afterwards still hears of the end.
    const auto tween = TweenLocalScale(*object, Vec3(2), {0});
    tween->OnComplete.Add([&] { Log += "complete "; });
    Game.Game.Routines.Start(After(tween, &Log));
    EXPECT_EQ(Log, "");
    Game.Frame();
    // Handlers of OnComplete run before a routine that awaits the tween goes on.
    EXPECT_EQ(Log, "complete routine ");
    EXPECT_EQ(object->LocalScale(), Vec3(2));
    // A completed tween can still be played back through its handle and returns to the scale of 1
    // it started from.
    tween->PlayBackwards();
    Game.Frame();
    EXPECT_EQ(object->LocalScale(), Vec3(1));
}

TEST_F(TweenTest, AnEndlessOneIsCompleteAtTheEndOfARound) {
    SceneObject* object = SceneObject::Create("it");
    // Rounds of -1 means without end, so there is no last round for Complete to jump to.
    const auto tween = TweenLocalPosition(*object, Vec3(2), {.Seconds = 1, .Rounds = -1});
    Game.Frame(3);
    // After 0.3 s of a 1 s round, Complete jumps to that round's end value, and does so at once,
    // without another frame.
    tween->Complete();
    EXPECT_EQ(object->LocalPosition(), Vec3(2));
}

TEST_F(TweenTest, EndsSilentlyWithItsOwnerAndWhenKilled) {
    SceneObject* object = SceneObject::Create("it");
    float value = 0;
    // Makes tweens with the same owner and target; they start from whatever value holds at that
    // time, so successive ones continue from each other.
    const auto make = [&] {
        return TweenTo(
            object, [&] { return value; }, [&](float now) { value = now; }, 10.0f,
            {.Seconds = 1, .Curve = Ease::Linear, .OnComplete = [&] { Log += "complete "; }});
    };
    const auto killed = make();
    Game.Frame(5);
    EXPECT_NEAR(value, 5, 1e-4f);
    killed->Kill();
    const auto second = make();
    // Stops tweens by their owner instead of by handle; the second one is done before it has had a
    // frame.
    KillTweens(*object);
    EXPECT_TRUE(second->IsDone());
    const auto orphan = make();
    // The third tween starts at 5 and covers a tenth of the remaining 5 in this frame, which gives
    // 5.5.
    Game.Frame();
    object->DestroyNow();
    // Two seconds are twice the tween's length: were it still running without its owner, value
    // would reach 10 and the log would not stay empty.
    Game.Frame(20);
    EXPECT_NEAR(value, 5.5f, 1e-4f) << "the second began where the first left off";
    EXPECT_TRUE(orphan->IsDone());
    EXPECT_EQ(Log, "");
}

TEST_F(TweenTest, RunsBackwardsAndInRounds) {
    float value = -1;
    // One round takes 0.4 s after a delay of 0.2 s, and the second round runs from 1 back to 0.
    // There is no owner, so no object's end can stop it.
    const auto tween =
        StartTween(nullptr, {.Seconds = 0.4f, .Curve = Ease::Linear, .Delay = 0.2f, .Rounds = 2, .BackAndForth = true},
                   [&](float ratio) { value = ratio; });
    tween->OnRewound.Add([&] { Log += "rewound "; });
    Game.Frame();
    // The callback is not called during the delay, so the initial -1 is still there.
    EXPECT_EQ(value, -1);
    // After six frames, 0.6 s less the delay make 0.4 s: the end of the first round.
    Game.Frame(5);
    EXPECT_NEAR(value, 1, 1e-4f);
    // Now 0.6 s into the rounds, which is halfway through the returning one.
    Game.Frame(2);
    EXPECT_NEAR(value, 0.5f, 1e-4f);
    tween->PlayBackwards();
    // Going backwards from 0.6 s to 0.3 s crosses the turning point into the first round, where
    // 0.3 of 0.4 is 0.75.
    Game.Frame(3);
    EXPECT_NEAR(value, 0.75f, 1e-4f);
    Game.Frame(3);
    EXPECT_EQ(Log, "rewound ");
    EXPECT_EQ(value, 0);
}

TEST_F(TweenTest, TellsOfEachEndOnceHoweverOftenItIsAskedToGoThere) {
    const auto tween = StartTween(nullptr, {.Seconds = 0.2f}, [](float) {});
    tween->OnComplete.Add([&] { Log += "complete "; });
    tween->OnRewound.Add([&] { Log += "rewound "; });
    // Three frames are 0.3 s, enough for the whole 0.2 s in either direction.
    Game.Frame(3);
    // Already at its end, the tween has nowhere to go, so neither call may report completion
    // again.
    tween->PlayForward();
    tween->Play();
    Game.Frame(3);
    EXPECT_EQ(Log, "complete ");
    tween->PlayBackwards();
    Game.Frame(3);
    tween->PlayBackwards();
    Game.Frame(3);
    EXPECT_EQ(Log, "complete rewound ");
    // The tween already stands at its start, so Rewind adds no second "rewound"; playing from
    // there earns a new "complete".
    tween->Rewind();
    tween->Play();
    Game.Frame(3);
    EXPECT_EQ(Log, "complete rewound complete ");
}

TEST_F(TweenTest, ShakesAboutZeroAndEndsThere) {
    // Starts away from zero, so that the final check proves the callback really delivered a zero
    // at the end.
    Vec3 offset{9};
    float farthest = 0;
    Shake(nullptr, {.Seconds = 1, .Strength = Vec3(3)}, [&](const Vec3& at) {
        offset = at;
        farthest = std::max(farthest, glm::length(at));
    });
    Game.Frame(10);
    EXPECT_EQ(offset, Vec3(0));
    EXPECT_GT(farthest, 0.5f);
    // The bound applies to the length of the whole offset: three axes at 3 each would have a
    // length of about 5.2.
    EXPECT_LE(farthest, 3.01f);
}

TEST_F(TweenTest, ARelativeTurnGoesAllTheWayRound) {
    Game.Build(R"([{"name": "Wheel", "rotation": [0, 0, 30], "TweenAnimation":
        {"value": "rotation", "to": [0, 0, 360], "isRelative": true, "seconds": 0.4, "ease": "Linear", "rounds": -1}}])");
    // The turn adds 90 degrees a frame to the initial 30, and 390 reads as 30 again. The fifth
    // value belongs to the next round. Taking the shortest way to a turn of 360 would not move the
    // wheel at all.
    for (const float angle : {120.0f, 210.0f, 300.0f, 30.0f, 120.0f}) {
        Game.Frame();
        EXPECT_NEAR(Game.Find("Wheel")->LocalEuler().z, angle, 0.01f);
    }
    SceneObject* card = SceneObject::Create("card");
    // Halfway through 0.2 s the card has turned by 180 degrees.
    TweenTurn(*card, {0, 0, 360}, {.Seconds = 0.2f, .Curve = Ease::Linear});
    Game.Frame();
    EXPECT_NEAR(card->LocalEuler().z, 180, 0.01f);
}

TEST_F(TweenTest, ScenesSetTweensUp) {
    Game.Build(R"([{"name": "A", "position": [1, 0, 0],
        "TweenAnimation": [
            {"id": "Move", "to": [5, 0, 0], "seconds": 0.4, "ease": "Linear", "autoPlay": false,
             "onComplete": [{"on": "B", "call": "SetActive", "with": true}]},
            {"id": "Show", "value": "scale", "to": [0, 0, 0], "isFrom": true, "seconds": 0.2}]},
        {"name": "B", "active": false, "position": [0, 8, 0]}])");
    SceneObject* a = Game.Find("A");
    // With "isFrom" the given value is the start and the object's own scale the goal, and it
    // applies before the first frame has run.
    EXPECT_EQ(a->LocalScale(), Vec3(0)) << "it comes from there";
    Game.Frame(2);
    EXPECT_EQ(a->LocalScale(), Vec3(1));
    EXPECT_EQ(a->LocalPosition(), Vec3(1, 0, 0));

    auto* move = TweenAnimation::Find("Move").at(0);
    // "Move" does not play by itself, hence the unchanged position above. Two of its four frames
    // take x from 1 to 3 on the way to 5.
    move->DoRestart(false);
    Game.Frame(2);
    EXPECT_NEAR(a->LocalPosition().x, 3, 1e-4f);
    // Find does not return inactive objects, so B appears only when the end of the move has called
    // SetActive on it.
    EXPECT_FALSE(Game.Find("B"));
    Game.Frame(2);
    ASSERT_TRUE(Game.Find("B"));
    move->DoPlayBackwards();
    Game.Frame(4);
    EXPECT_EQ(a->LocalPosition(), Vec3(1, 0, 0));

    // The target is assigned first, then the tween rebuilt, then restarted; the run ends at B's
    // position instead of the "to" written in the scene.
    move->EndTarget = Game.Find("B");
    move->Rebuild();
    move->DoRestart(false);
    Game.Frame(4);
    EXPECT_EQ(a->LocalPosition(), Vec3(0, 8, 0));
}

}  // namespace Tavro::Engine
