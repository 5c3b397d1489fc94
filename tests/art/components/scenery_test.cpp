/*
 * Checks the components that move, stretch, deform, push and colour the scenery, together with the
 * engine parts they lean on, such as rays, trails, levels of detail and panels. The scenes are
 * written as JSON in which objects name each other, with "." for the object itself. After a fixed
 * number of frames the tests compare positions, velocities, meshes or materials with expected
 * numbers, so the results depend on the length of a frame. Objects left alone in the same scene
 * show that shared assets stay unchanged.
 */
#include "art/components/displays/cam_ctrl.h"
#include "art/components/motions/pos_constraint.h"
#include "art/components/motions/turntables.h"
#include "art/components/scenery/env_obj_edge_animation.h"
#include "engine/panels/panels.h"
#include "engine/physics/physics_system.h"
#include "engine/render/particle_system.h"
#include "engine/render/trail_renderer.h"
#include "support/art_test.h"

namespace Tavro::Engine {
namespace {

using ArtScenery = ArtTest;

TEST_F(ArtScenery, ObjectsFollowLandAndStretch) {
    Open(R"([{"name": "Slope", "rotation": [-30, 0, 0], "scale": [9, 9, 9], "MeshCollider": {"mesh": "tile"}},
             {"name": "Cart", "position": [0, 2, 0], "LandRotation": {"TargetTfm": "."}},
             {"name": "Kite", "position": [0, 4.6, 0], "rotation": [40, 0, 0], "LandRotation": {"TargetTfm": "."}},
             {"name": "A", "position": [0, 0, 30]}, {"name": "B", "position": [20, 0, 30]},
             {"name": "Rope", "LineRenderer": {}, "LinePosCtrl": {"linePos_Start": "A", "linePos_End": "B", "TargetLine": "."}},
             {"name": "Beam", "LineScaleCtrl": {"linePos_Start": "A", "linePos_End": "B", "TargetMesh": ".", "scaleXYratio": 0.5}},
             {"name": "Sky"}])");
    // Added without a target it is off, so it must be enabled after the target has been set.
    auto& follows = *At("Sky").AddComponent<TechArt::PosConstraint>();
    EXPECT_FALSE(follows.IsEnabled());
    follows.TargetTfm = &At("Cart");
    follows.SetEnabled(true);
    Game.Frame();
    EXPECT_TRUE(Near(At("Cart").Position(), {0, 0.1f, 0}));
    EXPECT_TRUE(Near(At("Cart").Forward(), At("Slope").Forward()));
    // The height is that of the landed cart, so the follower moves after it within the same frame.
    EXPECT_TRUE(Near(At("Sky").Position(), {0, 0.1f, 0}));
    // The kite hangs too high to land and keeps its 4.6, but its tilt of 40 degrees is gone: one
    // unit up along its own axis gives 5.6.
    EXPECT_TRUE(Near(At("Kite").ToWorld({0, 1, 0}), {0, 5.6f, 0}));
    EXPECT_EQ(The<LineRenderer>("Rope").Points, (std::vector<Vec3>{{0, 0, 30}, {20, 0, 30}}));
    // A and B are 20 apart, which gives a length scale of 2. The ratio of 0.5 leaves the other two
    // at 1.5, halfway between 1 and 2.
    EXPECT_TRUE(Near(At("Beam").LocalScale(), {1.5f, 1.5f, 2}));
}

TEST_F(ArtScenery, WavesLiftTheirOwnMeshAndRaysMeetWhatIsSeen) {
    Open(R"([{"name": "Sine", "MeshRenderer": {"mesh": "grid"}, "MeshCollider": {},
              "DualSinWave": {"TargetMeshFilter": ".", "TargetMeshCollider": ".", "Freq": [6.283185, 6.283185], "Speed": [0, 3.141593]}},
             {"name": "Water", "position": [5, 0, 0], "MeshRenderer": {"mesh": "grid"}, "MeshCollider": {},
              "WaterWave": {"TargetMeshFilter": ".", "TargetMeshCollider": ".", "WaveLength": 0.5, "Speed": 0, "NoiseScale": 0}},
             {"name": "Still", "MeshRenderer": {"mesh": "grid"}}])");
    const auto hit = [&](float x, float z) {
        // Rays fall straight down from a height of 5. value() throws when one meets nothing, so
        // each point asked for must lie over a mesh.
        return Game.Game.System<PhysicsSystem>().RayCast({x, 5, z}, {0, -1, 0}).value();
    };
    Game.Frame(64);
    // The frequency 6.283185 is one turn per unit, so a point near 0.25 lies a quarter turn along,
    // where a sine has its peak.
    EXPECT_NEAR(hit(0.251f, 0.251f).Point.y, -1, 0.01f);
    // The grid reaches from -0.5 to 0.5, so its coordinates are the place plus 0.5: 0.1 gives 0.6
    // and -0.3 gives 0.2.
    EXPECT_TRUE(Near(hit(0.1f, -0.3f).Uv2, {0.6f, 0.2f}));
    // Counted from the object's own middle: 0.25 times the wave length 0.5 is 0.125. The place in
    // the world, 5.25, would give another height.
    EXPECT_NEAR(hit(5.251f, 0.251f).Point.y, std::sin(0.125f), 0.01f);
    EXPECT_EQ(The<MeshRenderer>("Sine").SharedMesh()->Name, "grid_DualSinFixed");
    // This object uses the same grid and must remain flat, which shows that the waves changed a
    // mesh of their own.
    EXPECT_NEAR(The<MeshRenderer>("Still").WorldBounds().Extents.y, 0, 1e-5f);
}

TEST_F(ArtScenery, TheSphereAndItsColourFollowTheirFieldsAndParticlesGrow) {
    // The group holds an empty place and a renderer without a material ahead of "Wall", and
    // neither may stop the colour from reaching it.
    Open(R"([{"name": "Wall", "MeshRenderer": {"materials": ["materials/plain"]}}, {"name": "Bare", "MeshRenderer": {}},
             {"name": "Edge", "EnvObjEdgeAnimation": {"WorldCenter": [1, 2, 3], "RendererGroup": [null, "Bare", "Wall"]}},
             {"Bigger": {"scale": 0.5}, "children": [{"name": "Smoke", "ParticleSystem": {}}]}])");
    auto& edge = The<TechArt::EnvObjEdgeAnimation>("Edge");
    edge.RadiusRatio = 0.2f;
    edge.ColorNow = {1, 0, 0, 1};
    Game.Frame(128);
    EXPECT_FLOAT_EQ(RenderSystem::Current().Globals.Get<float>("_GlobalSphereRadius"), 3);
    EXPECT_EQ(RenderSystem::Current().Globals.Get<Vec4>("_GlobalSphereCtPos"), Vec4(1, 2, 3, 0));
    EXPECT_EQ(The<Renderer>("Wall").SharedMaterial()->Get<Vec4>("_Color"), edge.ColorNow);
    // The loaded material is still white, so the colour went to a copy that belongs to the wall.
    EXPECT_EQ(Game.Game.Assets.Load<Material>("materials/plain")->Get<Vec4>("_Color"), Vec4(1));
    EXPECT_FLOAT_EQ(The<ParticleSystem>("Smoke").SizeMultiplier, 2);
}

TEST_F(ArtScenery, ATrailKeepsTheLatestWayAndDetailFollowsDistanceUnlessItIsHeld) {
    // Begins in the middle of an object and closes it, so the text before it must have opened the
    // brace and given the name.
    const std::string group =
        R"("position": [0, 0, 20], "children": [{"name": "Fine", "MeshRenderer": {}}, {"name": "Rough", "MeshRenderer": {}}],
        "LodGroup": {"levels": [{"from": 0.1, "renderers": ["Fine"]}, {"renderers": ["Rough"]}]}})";
    Open(R"([{"name": "Eye", "Camera": {}}, {"name": "Comet", "TrailRenderer": {"seconds": 0.25}},
             {"name": "Free", )" +
         group + R"(, {"name": "Held", "LODctrl": {}, )" + group + "]");
    // One unit per frame makes the trail's length readable as a number of frames.
    for (int i = 1; i <= 64; ++i) {
        At("Comet").SetPosition(Vec3(i, 0, 0));
        Game.Frame();
    }
    // The newest point stands first. A quarter of a second is 16 frames of 1/64, and 64 - 16
    // leaves 48 as the oldest.
    EXPECT_EQ(The<TrailRenderer>("Comet").Points.front().x, 64);
    EXPECT_EQ(The<TrailRenderer>("Comet").Points.back().x, 48);
    const auto shows = [&](const char* name, size_t level) {
        return At(name).Child(level)->Get<Renderer>()->IsEnabled();
    };
    // At a distance of 20 the free group has changed to its rough level, while the held one shows
    // the fine level from the same place.
    EXPECT_TRUE(shows("Free", 1) && !shows("Free", 0));
    EXPECT_TRUE(shows("Held", 0) && !shows("Held", 1));
    // The distance falls from 20 to 5, which brings the fine level back.
    At("Eye").SetPosition({0, 0, 15});
    Game.Frame();
    EXPECT_TRUE(shows("Free", 0) && !shows("Free", 1));
}

TEST_F(ArtScenery, BodiesArePushedAgainstMovementAndWalkedByTheKeys) {
    // With both equal, each frame makes one physics step, and 64 frames are one second.
    Game.FrameTime = Game.Game.PhysicsStepTime = 1.0f / 64;
    Open(
        R"([{"name": "Hand", "children": [{"name": "Tassel", "RigidBody": {"useGravity": false}, "ApplyPhysicForce": {}}]},
             {"name": "Leaf", "RigidBody": {"useGravity": false}}, {"name": "Dust", "RigidBody": {"useGravity": false}},
             {"name": "Cart", "rotation": [0, 90, 0], "scale": [2, 2, 2], "RigidbodyForce": [
                 {"RigidGroup": ["Leaf"], "RefNoiseTransform": ".", "RefWorldTransform": ".", "ScaleNoiseForce": [0, 0, 0]},
                 {"RigidGroup": ["Dust"], "RefNoiseTransform": ".", "RefWorldTransform": "Leaf", "ScaleWorldForce": 0,
                  "ScaleNoiseForce": [0, 9, 0], "StartNoiseForce": [0, 0, 1]}]},
             {"name": "Pawn", "RigidBody": {"useGravity": false}, "PlayCtrl": {"UserRigid": ".", "UserSpeed": 2}}])");
    // Lets the components see their objects at rest, so that the shifts below count as movement.
    Game.Frame(3);
    At("Hand").SetPosition({0.1f, 0, 0});
    At("Cart").SetPosition({0, 0, 5});
    Input::Current().FeedKey(Key::Right, true);
    Input::Current().FeedKey(Key::Up, true);
    Game.Frame(64);
    // Times 64 a velocity becomes the acceleration of a single step. The hand moved by 0.1 and the
    // cart by 5, yet both pushes have the length 1 and point against the movement.
    EXPECT_TRUE(Near(The<RigidBody>("Tassel").Velocity() * 64.0f, {-1, 0, 0}));
    EXPECT_TRUE(Near(The<RigidBody>("Leaf").Velocity() * 64.0f, {0, 0, -1}));
    // The start force along z passes through the cart, whose turn of 90 degrees brings it to x and
    // whose scale doubles it, and a second of that gives about 2.
    EXPECT_NEAR(The<RigidBody>("Dust").Velocity().x, 2, 0.1f);
    // The noise has no fixed value to compare with, so it is enough that it moved the body at all.
    EXPECT_GT(std::abs(The<RigidBody>("Dust").Velocity().y), 0.01f);
    // Both keys stay down for one second at speed 2, and the diagonal is not shortened: 2 along x
    // and 2 along z.
    EXPECT_TRUE(Near(At("Pawn").Position(), {2, 0, 2}));
}

TEST_F(ArtScenery, DisplaysStandInTheirPlacesAndSlidersTurnTheirObjects) {
    // The display should read 1000 / 60, rounded to 16.7 ms.
    Game.FrameTime = 1.0 / 60;
    Open(R"([{"FPSDisplay": {}, "ShowDebug": {"InfoText": "Hello"}}, {"name": "Rig", "RotateCam": {}},
             {"name": "Vase", "Slider": {}, "RotCtrl": {"UserSlider": ".", "RotTfm": ".", "RotSpeed": 180}}])");
    Game.Run(1.1);
    const auto& drawn = Panels::Current().LastDrawn();
    // An assertion, because the lines below index both entries.
    ASSERT_EQ(drawn.size(), 2u);
    EXPECT_EQ(drawn[0].Text, "16.7 ms (60 fps)");
    EXPECT_EQ(drawn[0].Place, (Rect{360, 1280 - 38, 570, 38}));
    EXPECT_EQ(drawn[1].Place, (Rect{0, 640 - 75, 375, 75}));

    // A quarter of the slider's width of 576 from its left end at 72 gives a quarter turn, from z
    // to x.
    Game.Tap(Vec2(72 + 576 / 4, 1280 - 80));
    EXPECT_TRUE(Near(At("Rig").Forward(), {1, 0, 0}));
    // Half the slider times the speed of 180 is 90 degrees, which lifts the forward direction from
    // z to y.
    The<Slider>("Vase").SetValue(0.5f);
    // The method is called by its name, and the result tells whether it was found.
    EXPECT_TRUE(At("Vase").Call("UpdateRot"));
    EXPECT_TRUE(Near(At("Vase").Forward(), {0, 1, 0}));
}

TEST_F(ArtScenery, TheShaderPanelSwapsBothGroups) {
    // MatOld2 is left out, so the way back is checked on the first group alone.
    Open(R"([{"name": "Panel", "Rectangle": {}, "Canvas": {},
              "CamCtrl": {"TargetCanvas": ".", "ImageGroup1": ["One"], "ImageGroup2": ["Two"], "TxtInfo": "Info",
                          "MatNew1": "materials/grey", "MatNew2": "materials/unit_death", "MatOld1": "materials/plain"},
              "children": [{"name": "One", "Rectangle": {}, "CanvasImage": {}}, {"name": "Two", "Rectangle": {}, "CanvasImage": {}},
                           {"name": "Info", "Rectangle": {}, "Text": {}}]}])");
    auto& panel = The<Art::CamCtrl>("Panel");
    // Each group has its own new material, and the caption changes with them.
    panel.ChangeNewMaterial(true);
    EXPECT_EQ(The<CanvasImage>("Two").Material(), panel.MatNew2);
    EXPECT_EQ(The<Text>("Info").Content(), "New Shader");
    panel.ChangeNewMaterial(false);
    EXPECT_EQ(The<CanvasImage>("One").Material(), panel.MatOld1);
    panel.ShowCanvas(false);
    // The canvas itself is switched off, and not its object.
    EXPECT_FALSE(The<Canvas>("Panel").IsEnabled());
    EXPECT_EQ(Game.Game.TargetFrameRate, 60);
}

}  // namespace
}  // namespace Tavro::Engine
