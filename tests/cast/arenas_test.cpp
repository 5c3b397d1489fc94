/*
 * Loads each arena named in the BattleArtScene table, looks at it from both ends of the field and
 * compares pixels of the captured pictures. Two captures some frames apart must differ, which
 * shows movement, and points all over the field must have the colour of its centre, which shows
 * that scenery covers none of them. The later captures also go onto a contact sheet.
 */
#include "cast/cast_test.h"
#include "engine/render/camera.h"
#include "engine/render/gles_backend.h"
#include "engine/render/render_system.h"

namespace Tavro::Engine {
namespace {

using CastArenas = CastTest;

TEST_F(CastArenas, FromBothEndsSomethingMovesAndNothingHidesACell) {
    auto& render = Game.Game.System<RenderSystem>();
    render.SetBackend(OpenOffscreen({540, 960}));
    render.QualityLevel = 1;  // the rim's bloom would reach the outer cells
    Game.FrameTime = 0.25;
    std::vector<Image> pictures;
    for (const float side : {1.0f, -1.0f}) {
        for (const std::string& arena : Column("BattleArtScene", "ScenePath")) {
            SCOPED_TRACE(arena);
            ASSERT_TRUE(Game.Game.Scenes.CanLoad(arena));
            Game.Game.Scenes.Load(arena);
            Game.Frame(3);
            auto* camera = SceneObject::Create("Camera")->AddComponent<Camera>();
            camera->FieldOfView = 27.5f;
            // Changing the side mirrors the camera's z and turns it by 180 degrees, so both ends
            // get the same view.
            camera->Object().SetPosition({0, 33.3f, -29.85f * side});
            camera->Object().SetLocalEuler({49.6f, side > 0 ? 0 : 180, 0});
            Game.Frame(4);
            const Image before = render.Capture();
            Game.Frame(2);
            const Image& after = pictures.emplace_back(render.Capture());
            EXPECT_FALSE(before.Pixels == after.Pixels);

            const auto seen = [&](float x, float z) {
                const Vec3 place = camera->WorldToScreen({x, 0, z});
                return after.At(static_cast<int>(place.x), static_cast<int>(place.y));
            };
            int hidden = 0;
            // The samples lie a quarter unit off the cell centres, four to a cell: 20 by 32
            // points, 640 in all. The steps are exact in floating point, so no point is lost at
            // the end.
            for (float x = -4.75f; x < 5; x += 0.5f) {
                for (float z = -7.75f; z < 8; z += 0.5f)
                    hidden += seen(x, z) != seen(0, 0);
            }
            EXPECT_EQ(hidden, 0);
            EXPECT_NE(seen(5.1f, 0), seen(0, 0)) << "the rim lies around the field";
        }
    }
    LeaveSheet("arenas", pictures, {360, 640}, 5);
}

}  // namespace
}  // namespace Tavro::Engine
