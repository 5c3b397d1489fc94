/*
 * Draws a scene with animated actors and effects offscreen, and takes two pictures half a second
 * apart. Nothing is compared with a stored image: each actor and effect is projected to its place
 * on the screen, and enough pixels around it must have changed in between. So the test finds what
 * is missing or frozen, but not what merely looks wrong.
 */
#include <gtest/gtest.h>

#include "engine/animation/animator.h"
#include "engine/render/camera.h"
#include "engine/render/gles_backend.h"
#include "engine/render/render_system.h"
#include "support/headless_game.h"
#include "support/paths.h"
#include "support/stage_props.h"

namespace Tavro::Engine {
namespace {

/// How many pixels of a square around a place differ between two pictures.
int CountChanges(const Image& before, const Image& after, const Vec3& place, int half) {
    int changes = 0;
    // The lower edge belongs to the square and the upper doesn't, so a half of 40 covers 80 by 80,
    // or 6400 pixels.
    for (int y = static_cast<int>(place.y) - half; y < static_cast<int>(place.y) + half; ++y) {
        for (int x = static_cast<int>(place.x) - half; x < static_cast<int>(place.x) + half; ++x) {
            // Objects near the border may reach beyond the picture; those pixels count as
            // unchanged. Both pictures must have the same size, as only the first is asked.
            const bool isInside = x >= 0 && y >= 0 && x < before.Width && y < before.Height;
            if (isInside && before.At(x, y) != after.At(x, y)) ++changes;
        }
    }
    return changes;
}

/// Opens the scene that shows all kinds of renderers, and leaves a screenshot in the build folder.
TEST(RenderGallery, EverythingOnTheStageIsSeenAndMoves) {
    HeadlessGame game(1.0 / 30);
    RegisterStageProps(game.Game.Types);
    game.Game.Content.AddRoot(BinaryDir() / "content");
    game.Game.Content.AddRoot(SourceDir() / "tests/gallery/content");
    auto& render = game.Game.System<RenderSystem>();
    render.SetBackend(OpenOffscreen());
    game.Game.Scenes.Load("RenderGallery");

    game.Run(2);
    const Image before = render.Capture();
    EXPECT_TRUE(before.WritePng(BinaryDir() / "screenshots/picture_gallery.png"));
    game.Run(0.5);
    const Image after = render.Capture();
    EXPECT_TRUE(after.WritePng(BinaryDir() / "screenshots/picture_gallery_later.png"));

    const Camera& camera = *render.MainCamera();
    const auto actors = game.Game.Scenes.FindAll<Animator>();
    EXPECT_EQ(actors.size(), 14u);
    for (const Animator* actor : actors) {
        // The position is raised by 0.6 so that the square lies around the body and not the feet.
        const Vec3 middle = camera.WorldToScreen(actor->Object().Position() + Vec3(0, 0.6f, 0));
        EXPECT_GT(CountChanges(before, after, middle, 40), 200) << actor->Object().Name() << " stands still";
    }
    for (const char* name : {"Sparks", "Aim", "Confetti"}) {
        const Vec3 place = camera.WorldToScreen(game.Find(name)->Get<Renderer>()->WorldBounds().Center);
        // Sparse effects change fewer pixels, so 30 of the 14400 in the larger square are enough.
        EXPECT_GT(CountChanges(before, after, place, 60), 30) << name << " is not seen";
    }
}

}  // namespace
}  // namespace Tavro::Engine
