#include <gtest/gtest.h>

#include "engine/picture/gles_backend.h"
#include "engine/picture/picture.h"
#include "support/stage_props.h"
#include "support/headless_game.h"
#include "support/paths.h"

namespace Tavro::Engine {
namespace {

/// Opens the scene that shows all kinds of renderers, and photographs it into the build folder.
TEST(PictureGallery, ShowsEveryKindOfRenderer) {
    HeadlessGame game;
    RegisterStageProps(game.Game.Types);
    game.Game.Content.AddRoot(BinaryDir() / "content");
    game.Game.Content.AddRoot(SourceDir() / "tests/gallery/content");
    auto& picture = game.Game.System<Picture>();
    picture.SetBackend(OpenOffscreen());
    game.Game.Scenes.Load("PictureGallery");
    game.Run(2);
    EXPECT_TRUE(picture.Capture().WritePng(BinaryDir() / "screenshots/picture_gallery.png"));
}

}  // namespace
}  // namespace Tavro::Engine
