/*
 * Checks the components that turn objects towards a camera or a target, or carry them onto the
 * camera. Small scenes are opened from JSON, run for some frames, and the resulting directions are
 * compared with ones worked out by hand. Several scenes hold a second object that lacks something
 * the component needs, to show that it then switches off, warns or leaves its object alone.
 */
#include "art/components/facing/billboards.h"
#include "art/components/facing/look_at.h"
#include "art/components/facing/obj_to_camera.h"
#include "support/art_test.h"

namespace Tavro::Engine {
namespace {

using ArtFacing = ArtTest;

TEST_F(ArtFacing, EachBillboardModeTurnsItsTwoAxesToTheCamera) {
    Open(R"([{"name": "Eye", "rotation": [40, 30, 0], "Camera": {}},
             {"name": "Full", "BillboardSimple": {}}, {"name": "Upright", "BillboardHorizontal": {}}])");
    // The camera's turn without its tilt: 30 degrees about the y axis, leaving out the 40 about x.
    const Vec3 x(1, 0, 0), y(0, 1, 0), z(0, 0, 1), heading = FromEuler({0, 30, 0}) * z;
    // The index is the mode. The first axis of the object follows the camera's forward, the second
    // its up, so mode 5 is the usual pair of z and y.
    const std::pair<Vec3, Vec3> axes[] = {{x, y}, {x, z}, {y, x}, {y, z}, {z, x}, {z, y}};
    for (int mode = 0; mode < 6; ++mode) {
        for (const Vec2 sign : {Vec2(1, 1), Vec2(-1, 1), Vec2(1, -1)}) {
            SCOPED_TRACE(Foundation::Format("mode {0}, signs {1} {2}", mode, sign.x, sign.y));
            for (const char* name : {"Full", "Upright"}) {
                auto& billboard = The<TechArt::Billboard>(name);
                billboard.IdType = mode;
                billboard.InvForwardVal = sign.x;
                billboard.InvUpVal = sign.y;
                Restart(billboard);
            }
            Game.Frame();
            const auto& [follows, up] = axes[mode];
            EXPECT_TRUE(Near(At("Full").Rotation() * follows, At("Eye").Forward() * sign.x));
            EXPECT_TRUE(Near(At("Full").Rotation() * up, At("Eye").Up() * sign.y));
            // The upright kind ignores the tilt and keeps the world's y as its up.
            EXPECT_TRUE(Near(At("Upright").Rotation() * follows, heading * sign.x));
            EXPECT_TRUE(Near(At("Upright").Rotation() * up, y * sign.y));
        }
    }
}

TEST_F(ArtFacing, ABillboardNeedsACameraAndAModeAndTakesANewCameraOnlyWhenEnabled) {
    Open(R"([{"name": "Sign", "BillboardSimple": {"IdType": 5}},
             {"name": "Odd", "rotation": [0, 10, 0], "BillboardSimple": {"IdType": -1}},
             {"name": "First", "active": false, "rotation": [0, 90, 0], "Camera": {}},
             {"name": "Second", "active": false, "rotation": [0, 180, 0], "Camera": {}}])");
    auto& billboard = The<TechArt::Billboard>("Sign");
    // Both cameras are inactive when the scene opens, so the billboard has found none and is off.
    EXPECT_FALSE(billboard.IsEnabled());
    At("First").SetActive(true);
    billboard.SetEnabled(true);
    The<TechArt::Billboard>("Odd").SetEnabled(true);
    Game.Frame();
    // The camera in use goes and another appears, yet the sign still looks along x, where the
    // first one's 90 degrees pointed. It turns to the second, which looks along -z, after the
    // restart.
    At("First").DestroyNow();
    At("Second").SetActive(true);
    Game.Frame();
    EXPECT_TRUE(Near(At("Sign").Forward(), {1, 0, 0}));
    // A mode of -1 picks no axes, so the rotation from the scene remains.
    EXPECT_TRUE(Near(At("Odd").LocalEuler(), {0, 10, 0}));
    Restart(billboard);
    Game.Frame();
    EXPECT_TRUE(Near(At("Sign").Forward(), {0, 0, -1}));
}

TEST_F(ArtFacing, LookAtPointsAtItsTargetWithTheUpThatItIsGiven) {
    Open(R"([{"name": "Goal", "position": [5, 0, 0]}, {"name": "Tilted", "rotation": [90, 0, 0]},
             {"name": "A", "LookAtAlignUp": {"TargetObj": "Goal", "AlignUpObj": "Tilted", "InvUpVal": -1}},
             {"name": "B", "LookAtAlignWorld": {"TargetObj": "Goal", "InvForwardVal": -1}},
             {"name": "C", "LookAtAlignUp": {"TargetObj": "Goal"}}])");
    Game.Frame();
    EXPECT_TRUE(Near(At("A").Forward(), {1, 0, 0}));
    // Turning by 90 degrees about x brings the up of "Tilted" to +z, and the -1 reverses it.
    EXPECT_TRUE(Near(At("A").Up(), {0, 0, -1}));
    EXPECT_TRUE(Near(At("B").Forward(), {-1, 0, 0}));
    EXPECT_TRUE(Near(At("B").Up(), {0, 1, 0}));
    // Without an AlignUpObj it has no up to follow and switches itself off.
    EXPECT_FALSE(The<TechArt::LookAtAlignUp>("C").IsEnabled());
}

TEST_F(ArtFacing, AnObjectGoesOntoTheCameraShowsAfterEachFullDelayAndEndsWithItsOwner) {
    Open(R"([{"name": "Eye", "position": [0, 9, 0], "Camera": {}},
             {"name": "Skill", "ObjToCamera": {"ObjTransform": "Veil", "DelayTime": 0.5, "KeepObjAfterDuration": true},
              "children": [{"name": "Veil", "position": [1, 2, 3], "scale": [2, 2, 2]}]},
             {"name": "Empty", "ObjToCamera": {}}])");
    EXPECT_EQ(Warnings("Miss ObjectTransform !!"), 1);
    const Ref<SceneObject> veil = &At("Veil");
    // One unit along the object's own x ends one unit from the camera, so the scale of 2 is gone
    // along with the old position.
    EXPECT_TRUE(Near(veil->ToWorld({1, 0, 0}), {1, 9, 0}));
    Game.Run(0.4);
    // After 0.4 of the 0.5 the delay begins anew. Without that the object would be visible at 0.8.
    Restart(The<TechArt::ObjToCamera>("Skill"));
    Game.Run(0.4);
    EXPECT_FALSE(veil->IsActive());
    Game.Run(4);
    EXPECT_TRUE(veil->IsActive());
    At("Skill").DestroyNow();
    // The reference turns empty, so the object went with its owner and did not stay behind on the
    // camera.
    EXPECT_FALSE(veil);
}

}  // namespace
}  // namespace Tavro::Engine
