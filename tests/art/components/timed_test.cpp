/*
 * Steps small JSON scenes through a counted number of frames and checks what the timed components
 * have done by then. A frame lasts 1/64 second, so a duration of 1 is 64 frames and the very frame
 * in which a component stops can be told. Time runs on between the checks of a test, so a check
 * holds for the total of the frames stepped before it and can't be moved past the next step.
 */
#include "art/components/motions/speed_rotate.h"
#include "art/components/timed/anime_play_ctrl.h"
#include "art/components/timed/quick_anime.h"
#include "art/components/timed/texture_offsets.h"
#include "support/art_test.h"

namespace Tavro::Engine {
namespace {

using ArtTimed = ArtTest;

TEST_F(ArtTimed, EachComponentEndsByItsOwnRule) {
    // A component that stops on reaching its duration of 1 is off after frame 64, and one that
    // waits until the duration is exceeded is off after frame 65. GhostDraw spends its delay
    // first: 32 frames for 0.5, then 64, then one more make 97.
    const struct {
        const char* Component;
        int SwitchesOffIn;  // the frame, of 64 a second; 0 for never
    } rules[] = {
        {R"("CurveOffset1Map": {"Duration": 1})", 0},
        {R"("CurveOffset2Map": {"Duration": 0})", 0},
        {R"("ProjectorAnime": {"UserProjector": "Child", "Duration": 1})", 0},
        {R"("QuickAnimeAdvance": {"AnimeDuration": 1})", 65},
        {R"("QuickAnimeAdvance": {"AnimeDuration": 1, "AnimeLoop": true})", 0},
        {R"("SpeedRotate": {"Duration": 1, "Loop": false})", 64},
        {R"("AnimePlayCtrl": {"Duration": 1, "TargetObj": "Child"})", 0},
        {R"("ObjToCamera": {"Duration": 1, "ObjTransform": "Child"})", 0},
        {R"("GhostStand": {"Duration": 1, "AnchoreTransform": "."})", 65},
        {R"("GhostDraw": {"Duration": 1, "DelayTime": 0.5, "AnchoreTransform": ".", "UseCombinedMesh": false})", 97},
    };
    for (const auto& rule : rules) {
        SCOPED_TRACE(rule.Component);
        Open(std::string(R"([{"name": "Eye", "Camera": {}},
            {"name": "It", "children": [{"name": "Child", "Projector": {"materials": ["materials/plain"]}}],
             "MeshRenderer": {"materials": ["materials/plain"]}, )") +
             rule.Component + "}]");
        // The component is written last in the JSON of its object, and back() relies on components
        // being added in that order.
        const Component& component = *At("It").Components().back();
        int frame = 0;
        // The loop ends with the first frame that leaves the component off, so the counter holds
        // the number of frames run. The limit is twice the duration, and a component still on
        // after it is reported as 0.
        for (; frame < 128 && component.IsEnabled(); ++frame)
            Game.Frame();
        EXPECT_EQ(component.IsEnabled() ? 0 : frame, rule.SwitchesOffIn);
    }
}

TEST_F(ArtTimed, AnObjectOnTheCameraHidesInTheFirstFramePastItsDuration) {
    Open(
        R"([{"name": "Eye", "Camera": {}}, {"name": "Veil"}, {"ObjToCamera": {"ObjTransform": "Veil", "Duration": 1}}])");
    // These frames add up to exactly the duration of 1, which does not yet count as past it.
    Game.Frame(64);
    EXPECT_TRUE(At("Veil").IsActive());
    Game.Frame();
    EXPECT_FALSE(At("Veil").IsActive());
}

TEST_F(ArtTimed, OffsetsFollowTheirCurvesOnTheRenderersOwnMaterialAndKeepTheTiling) {
    // Keys of four numbers give the curve a slope of 1, so it rises straight from 0 to 1. The last
    // two objects lack a renderer and a material, for one warning each.
    Open(R"([{"name": "Loop", "MeshRenderer": {"materials": ["materials/ground"]},
              "CurveOffset1Map": {"Loop": true, "Duration": 2, "UserAnimeType": "Yaxis", "OffsetStart": [3, 0],
                                  "OffsetScale": [1, 4], "OffsetXaxisByTime": 9, "OffsetYaxisByTime": [[0, 0, 1, 1], [1, 1, 1, 1]]}},
             {"name": "Once", "MeshRenderer": {"materials": ["materials/ground"]},
              "CurveOffset2Map": {"DelayTime": 0.5, "Offset1_XaxisByTime": [[0, 1], [1, 2]], "User2_MapType": "_MaskTex",
                                  "User2_AnimeType": "XaxisAndYaxis", "Offset2_XaxisByTime": 5, "Offset2_YaxisByTime": 6}},
             {"name": "Trail", "TrailRenderer": {"materials": ["materials/plain"]}, "TrailUV": {"uvAnimationRate": [0.5, 0]}},
             {"name": "Shared", "MeshRenderer": {"materials": ["materials/ground"]}},
             {"CurveOffset1Map": {}}, {"MeshRenderer": {}, "CurveOffset2Map": {}}])");
    EXPECT_EQ(Warnings("CurveOffset Miss Renderer."), 1);
    EXPECT_EQ(Warnings("CurveOffset Miss Material."), 1);
    // The first two numbers of the value are the tiling, the last two the offset.
    const auto tiling = [&](const char* name, const char* value = "_MainTexTiling") {
        return The<Renderer>(name).SharedMaterial()->Get<Vec4>(value);
    };
    // After 31 frames, or 0.484 seconds, the delay of 0.5 is not over, yet the offset already
    // stands at the curve's first value, 1.
    Game.Frame(31);
    EXPECT_TRUE(Near(tiling("Once"), {20, 20, 1, 0}));
    Game.Frame(3 * 64 - 31);
    // Three seconds into a loop of 2 the ratio is 0.5, and 0.5 times the scale of 4 gives 2. The x
    // offset stays at its start of 3, because the Yaxis type ignores the 9.
    EXPECT_TRUE(Near(tiling("Loop"), {20, 20, 3, 2}));
    Game.Frame(64);
    // At four seconds the loop has wrapped to 0, Once rests on its last key and Trail has moved by
    // 4 * 0.5 = 2.
    EXPECT_TRUE(Near(tiling("Loop"), {20, 20, 3, 0}));
    EXPECT_TRUE(Near(tiling("Once"), {20, 20, 2, 0}));
    EXPECT_TRUE(Near(tiling("Once", "_MaskTexTiling"), {1, 1, 5, 6}));
    EXPECT_TRUE(Near(tiling("Trail"), {1, 1, 2, 0}));
    // This object names the same material as Loop and Once, so it would show their offsets if they
    // wrote to the common one.
    EXPECT_TRUE(Near(tiling("Shared"), {20, 20, 0, 0}));
}

TEST_F(ArtTimed, ATargetIsPlayedAsOftenAsAskedEachTimeInAPoseWithinTheBounds) {
    // Counts how often the object is switched on, which equals the plays because a new play has to
    // switch it on again.
    struct Counter final : Component {
        void OnEnable() override { ++Plays; }
        int Plays = 0;
    };
    // A PlayCount of 0 still gives one play. ForceLoop spends the delay once and then starts at
    // 0.25, 0.75, 1.25, 1.75 and 2.25, which is five times in the 2.5 seconds run.
    const std::pair<const char*, int> cases[] = {{R"("UserPlayType": "Once")", 1},
                                                 {R"("UserPlayType": "CustomCount", "PlayCount": 3)", 3},
                                                 {R"("UserPlayType": "CustomCount", "PlayCount": 0)", 1},
                                                 {R"("UserPlayType": "ForceLoop")", 5}};
    for (const auto& [how, plays] : cases) {
        SCOPED_TRACE(how);
        Open(std::string(
                 R"([{"name": "Burst"}, {"AnimePlayCtrl": {"TargetObj": "Burst", "DelayTime": 0.25, "Duration": 0.5,
            "UseRandomPosition": true, "PositionMax": [1, 2, 0], "PositionMin": [2, 2, 0], "RotationMax": [0, 90, 0],
            "UseRandomScale": true, "UseUniformByXaxis": true, "ScaleMax": [3, 0, 0], "ScaleMin": [2, 0, 0], )") +
             how + "}}]");
        SceneObject& burst = At("Burst");
        EXPECT_FALSE(burst.IsActive());
        const Counter& counter = *burst.AddComponent<Counter>();
        Game.Run(2.5);
        EXPECT_EQ(counter.Plays, plays);
        // Bounds may come in either order: x has a maximum of 1 and a minimum of 2, and has to
        // land between them.
        EXPECT_TRUE(Near(burst.LocalPosition(), {1.5f, 2, 0}, 0.5f));
        EXPECT_NEAR(burst.LocalScale().x, 2.5f, 0.5f);
        EXPECT_EQ(burst.LocalScale(), Vec3(burst.LocalScale().x));
        // The settings bound the rotation but switch on random position and scale alone, so the
        // object still faces forward.
        EXPECT_TRUE(Near(burst.Forward(), {0, 0, 1}));
    }
}

TEST_F(ArtTimed, ChildrenSpinRevolveAndSlideByTheTypeOfMotion) {
    const struct {
        const char* Type;
        Vec3 Position, Forward;
    } cases[] = {{"Rotation", {0, 0, 1}, {1, 0, 0}},
                 {"Revolution", {2, 0, 0}, {0, 0, 1}},
                 {"RotationAndRevolution", {2, 0, 0}, {1, 0, 0}},
                 {"MovePosition", {0, 3, 1}, {0, 0, 1}},
                 {"RotationAndMovePosition", {0, 3, 1}, {1, 0, 0}}};
    for (const auto& motion : cases) {
        // Both kinds are set to agree after half a second: a turn of 180 * 0.5 = 90 degrees, a
        // revolution of 90 degrees at radius 2 (450 less a full turn in the second kind) and a
        // slide of 3. In the first kind 3.14159 * 0.5 is the angle at which a sine peaks.
        for (
            const char* kind :
            {R"("QuickAnimeSimple": {"RotationSpeed": 180, "RevolutionSpeed": 180, "MoveDistance": 3, "MoveSpeed": 3.14159,)",
             R"("QuickAnimeAdvance": {"RotationDegreeOverTime": [[0, 0], [1, 1]], "RotationDegreeScale": 180,
                    "RevolutionDegreeOverTime": 450, "RevolutionRadiusOverTime": 1, "MoveDistanceOverTime": 3,)"}) {
            SCOPED_TRACE(std::string(kind) + motion.Type);
            Open(std::string(R"([{"children": [{"name": "Moon", "position": [0, 0, 1]}], )") + kind +
                 R"("RotationAxis": [0, 1, 0], "RevolutionAxis": [0, 1, 0], "RevolutionRadiusScale": 2,
                    "MoveDirection": [0, 1, 0], "animeType": ")" +
                 motion.Type + "\"}}]");
            Game.Frame(32);
            EXPECT_TRUE(Near(At("Moon").Position(), motion.Position));
            EXPECT_TRUE(Near(At("Moon").Forward(), motion.Forward));
        }
    }
}

TEST_F(ArtTimed, ASinglePassLeavesTheChildrenAtTheWrappedRatioAndATurnResumesItsAngle) {
    Open(
        R"([{"children": [{"name": "Lift"}], "QuickAnimeAdvance": {"animeType": "MovePosition", "MoveDirection": [0, 64, 0],
                                                                   "MoveDistanceOverTime": [[0, 0, 1, 1], [1, 1, 1, 1]]}},
             {"name": "Wheel", "SpeedRotate": {"Duration": 0.5, "Loop": false, "SpeedByTime": 90, "RotateAxis": [0, 1, 0]}}])");
    Game.Run(2);
    // The pass ends in frame 65, whose ratio wraps to 1/64. Times the direction of 64 this leaves
    // the child at 1, not back at 0.
    EXPECT_TRUE(Near(At("Lift").Position(), {0, 1, 0}));
    EXPECT_NEAR(At("Wheel").LocalEuler().y, 45, 0.01f);
    // Switching it on again adds another half second at 90 degrees a second to the 45 already
    // reached. The tolerance of 1.5 leaves room for one more frame, 90 / 64 = 1.4 degrees.
    The<TechArt::SpeedRotate>("Wheel").SetEnabled(true);
    Game.Run(2);
    EXPECT_NEAR(At("Wheel").LocalEuler().y, 90, 1.5f);
}

}  // namespace
}  // namespace Tavro::Engine
