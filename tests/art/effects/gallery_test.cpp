/*
 * Renders whole scenes offscreen and compares pictures taken with the components of the booths
 * switched off and on. Idle rewrites the JSON of a scene, Play runs it in a new game with a fixed
 * seed and the same input, and ChangedPixels counts the differences around one booth. Booths and
 * the camera are looked up in the game that the last play leaves behind.
 */
#include "engine/render/camera.h"
#include "engine/render/gles_backend.h"
#include "support/art_test.h"
#include "support/panel_press.h"

namespace Tavro::Engine {
namespace {

using Foundation::Json;

/// By the name of its scene, and that of its screenshots.
class ArtGallery : public ArtTest, public testing::WithParamInterface<std::pair<std::string, std::string>> {
protected:
    /// The scene with the component of each booth switched off.
    static Json Idle(const Json& json, std::string booth = {}) {
        // The name of a booth is also the key of its component. It is passed down by value, so it
        // reaches the objects nested in the booth but not the booth's neighbours.
        if (json["template"].AsString() == "art_gallery/booth") booth = json["name"].AsString();
        // An array starts empty and is refilled item by item, while an object starts as a copy in
        // which single keys are replaced.
        Json idle = json.IsArray() ? Json(Json::Array{}) : json;
        for (const Json& item : json.Items())
            idle.Add(Idle(item, booth));
        if (json.Find("children")) idle.Set("children", Idle(json["children"], booth));
        if (!booth.empty() && json.Find(booth)) {
            Json component = json[booth];
            component.Set("enabled", false);
            idle.Set(booth, component);
        }
        if (booth == "GhostShot" && json.Find("ClipPlayer"))
            idle.Set("ClipPlayer", Json::Parse("{}"));  // it would switch it on
        return idle;
    }

    /// Plays a scene for a while in a new game, with a key held, a tap on the canvas and its panels' buttons pressed.
    Image Play(const Json& scene) {
        Game.RenewGame();
        Game.Game.Content.AddRoot(BinaryDir() / "content");
        RegisterArtTypes(Game.Game.Types);
        // The seed is the same for each play, so that random draws do not by themselves make two
        // pictures differ.
        Game.Game.Random = Foundation::Random(1);
        RenderSystem::Current().SetBackend(OpenOffscreen({720, 1280}));
        // With this frame time the 8 and 10 frames below cover 1.125 seconds.
        Game.FrameTime = 1.0 / 16;
        Game.Game.Scenes.Build("Gallery", scene, GetParam().first + ".json");
        Input::Current().FeedKey(Key::Right, true);
        Game.Frame(8);
        Input::Current().FeedKey(Key::Right, false);
        if (const SceneObject* canvas = Game.Find("ScreenBrushMask")) Game.Tap(PlaceOf(*canvas));
        for (const char* button : {"DitherMatrixs", "Set alpha", "Blush", "Roar"})
            PressPanel(Game, button);  // only one of the scenes has them
        Game.Frame(10);
        return RenderSystem::Current().Capture();
    }
    static Vec2 PlaceOf(const SceneObject& booth) {
        return Vec2(RenderSystem::Current().MainCamera()->WorldToScreen(booth.Position()));
    }
    static int ChangedPixels(const Image& a, const Image& b, const SceneObject& booth) {
        const glm::ivec2 foot(PlaceOf(booth));
        int changed = 0;
        // The window is 136 by 130 pixels and is not clipped here, so a booth has to stand far
        // enough from the edges of the picture.
        for (int y = foot.y - 30; y < foot.y + 100; ++y) {
            for (int x = foot.x - 68; x < foot.x + 68; ++x)
                changed += a.At(x, y) != b.At(x, y);
        }
        return changed;
    }
};

TEST_P(ArtGallery, EveryShaderCompilesAndEachComponentChangesThePictureOfItsBooth) {
    const auto& [name, picture] = GetParam();
    const Json scene = Game.Game.Content.ReadJson("Scenes/" + name + ".json").value();
    // The three are played from left to right, so the complete scene comes last. The idle one is
    // played twice to measure how much two pictures differ by chance.
    const Image before = Play(Idle(scene)), beforeAgain = Play(Idle(scene)), after = Play(scene);
    EXPECT_TRUE(before.WritePng(BinaryDir() / "screenshots" / (picture + "_before.png")));
    EXPECT_TRUE(after.WritePng(BinaryDir() / "screenshots" / (picture + "_after.png")));
    for (const auto& booth : Game.Find("Wall")->Children()) {
        const int byChance = ChangedPixels(before, beforeAgain, *booth);
        // Without chance differences 41 changed pixels are enough; with 100 of them it takes 241.
        EXPECT_GT(ChangedPixels(before, after, *booth), 2 * byChance + 40) << booth->Name();
    }
    for (const ConsoleEntry& entry : Game.Entries)
        EXPECT_EQ(entry.Type, ConsoleEntryType::Log) << entry.Text;
}

// The first string names the scene file and also the test, and GoogleTest takes just letters,
// digits and underscores there.
INSTANTIATE_TEST_SUITE_P(Scenes, ArtGallery,
                         testing::Values(ArtGallery::ParamType("ArtGallery", "art_gallery"),
                                         ArtGallery::ParamType("ModelGallery", "model_gallery")),
                         [](const auto& one) { return one.param.first; });

}  // namespace
}  // namespace Tavro::Engine
