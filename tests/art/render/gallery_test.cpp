/*
 * Draws scenes with a real offscreen backend and compares the captured pictures pixel by pixel.
 * The usual path is to open a scene, capture it, change something, capture again and measure the
 * share of changed pixels in a rectangle. Things that move by themselves are switched off first
 * where they would count as change. Several pictures are also written as PNG files to be looked
 * at.
 */
#include <filesystem>

#include "art/effects/ghosts/ghost_draw.h"
#include "art/render/look_test.h"
#include "art/render/post_effects/post_effect.h"
#include "art/render/quality/art_scene_manager.h"
#include "engine/render/gles_backend.h"
#include "support/panel_press.h"

namespace Tavro::TechArt {
namespace {

using Engine::Image;

class PostEffectGallery : public LookTest {
protected:
    // The two seconds of warming up take 16 frames of 0.125 and run before the offscreen backend
    // is opened, so the scene has settled before two frames are really drawn. The longer frame
    // time stays in force for the rest of the test.
    void Open(const char* scene, glm::ivec2 size) {
        Game.FrameTime = 0.125;
        Game.Game.Scenes.Load(scene);
        Game.Run(2);
        Render().SetBackend(Engine::OpenOffscreen(size));
        Game.Frame(2);
    }
    // This draws without a Game.Frame, so two pictures taken in a row differ by what the test
    // changed between them.
    Image Drawn() {
        Render().DrawFrame();
        return Render().Capture();
    }
    /// The share of a part's pixels in which two pictures plainly differ.
    static float Changed(const Image& one, const Image& other, const Engine::Rect& part) {
        // The length is taken over the whole colour difference. One channel that is off by 10 of
        // 255 (0.039) does not count, by 11 (0.043) it does. The part must not be empty, because
        // its area is the divisor.
        float count = 0;
        for (auto y = static_cast<int>(part.Y); y < static_cast<int>(part.Top()); ++y) {
            for (auto x = static_cast<int>(part.X); x < static_cast<int>(part.Right()); ++x)
                count += glm::length(one.At(x, y).ToColour() - other.At(x, y).ToColour()) > 0.04f ? 1.0f : 0.0f;
        }
        return count / (part.Width * part.Height);
    }
};

TEST_F(PostEffectGallery, EveryShaderCompilesAndEveryEffectChangesItsPicture) {
    Open("PostEffectGallery", {1080, 1920});
    const auto folder = BinaryDir() / "content/shaders";
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder / "Hidden")) {
        // The path below the shader folder without its extension is the shader's name, for example
        // Hidden/PostEffect/Gamma. Directories come up in the recursive walk too and pass the
        // check by the first operand.
        const std::string name = std::filesystem::relative(file, folder).replace_extension().string();
        EXPECT_TRUE(file.is_directory() || PostEffectFn::CreateMaterial(name)) << name;
    }

    const Image with = Drawn();
    EXPECT_TRUE(with.WritePng(BinaryDir() / "screenshots/post_effects.png"));
    const auto effects = Game.Game.Scenes.FindAll<PostEffect>();
    EXPECT_EQ(effects.size(), 19u);
    for (PostEffect* effect : effects)
        effect->SetEnabled(false);
    const Image without = Drawn();
    // Each effect sits beside its own camera, whose rectangle is the tile to compare, so an effect
    // that does nothing is named in the failure even though the pictures hold them all.
    for (const PostEffect* effect : effects) {
        const Engine::Rect tile = effect->Object().Get<Engine::Camera>()->PixelRect();
        EXPECT_GT(Changed(with, without, tile), 0.004f) << effect->Object().Name();
    }
    // Zero means that no pixel exceeds the threshold of Changed, not that the bytes are equal.
    EXPECT_EQ(Changed(with, without, Eye().PixelRect()), 0) << "no effect spills over its camera's part";
}

TEST_F(PostEffectGallery, EffectsAtTheirNeutralValuesLeaveThePictureAndWhatLiesUnderIt) {
    Open("QualityViewer", {360, 640});
    // The scene's own effects go off first, so that the plain picture and the later one differ by
    // the added camera alone.
    for (PostEffect* effect : Game.Game.Scenes.FindAll<PostEffect>())
        effect->SetEnabled(false);
    const Image plain = Drawn();
    // This camera draws later, clears nothing and has an empty culling mask, so what its effects
    // receive is the picture already there. The list at the end puts two PostEffectScreenMirror
    // components on it.
    Add(R"("Camera": {"depth": 1, "clear": "Nothing", "cullingMask": 0},
           "PostEffectColorBalance": {}, "PostEffectGamma": {}, "PostEffectGreyScale": {}, "PostEffectDetailAnime": {},
           "PostEffectScreenPixelAnime": {}, "PostEffectBlendLayer": {}, "PostEffectScreenMirror": [{}, {}])");
    EXPECT_EQ(Changed(plain, Drawn(), Eye().PixelRect()), 0);
}

TEST_F(PostEffectGallery, AShaderThatDoesNotCompileIsReportedAndItsEffectStaysOff) {
    // The broken text has to be provided before the stage is built, since the effect asks for its
    // shader when it starts.
    Game.Game.Content.Provide("shaders/Hidden/PostEffect/Gamma.shader",
                              "pass Broken\ninclude parts/screen\nnonsense\n");
    Render().SetBackend(Engine::OpenOffscreen({16, 16}));
    Stage(R"("PostEffectGamma": {})");
    EXPECT_FALSE(The<PostEffect>().IsEnabled());
    // Exactly one entry is expected, although a frame has run with the effect in the stage.
    EXPECT_EQ(Game.Take(Engine::ConsoleEntryType::Exception, "pass Broken"), 1);
}

TEST_F(PostEffectGallery, TheDefaultCubeMapHasTheSkyAboveAndTheBoardsBelow) {
    Game.Game.Content.Provide("shaders/up_and_down.shader", R"(global cube _Reflection
        pass Base
        include parts/screen
        void main() { oColour = texture(_Reflection, vec3(0.0, vUv.y - 0.5, 0.01)); })");
    // With two rows the pixel centres lie at vUv.y = 0.25 and 0.75, which gives directions with y
    // = -0.25 and 0.25. Both outweigh the z of 0.01, so the lower row reads the bottom face and
    // the upper row the top face.
    Render().SetBackend(Engine::OpenOffscreen({2, 2}));
    ManagedStage(1);
    Engine::Blit(nullptr, {.Viewport = {0, 0, 2, 2}}, *Engine::Material::Make("up_and_down"));
    const Image picture = Render().Capture();
    EXPECT_EQ(picture.At(0, 1), Engine::Colour32(0xA9, 0xD8, 0xF0));
    EXPECT_EQ(picture.At(0, 0), Engine::Colour32(0xCD, 0x95, 0x5C));
}

TEST_F(PostEffectGallery, TheViewersButtonsChangeTheLevelAndStartTheTimedEffects) {
    Open("QualityViewer", {360, 640});
    const Engine::Rect stage{0, 240, 360, 320};
    Game.Tap("Level6");
    EXPECT_EQ(Render().QualityLevel, 6);
    EXPECT_TRUE(Drawn().WritePng(BinaryDir() / "screenshots/quality_highest.png"));
    Game.Tap("Level3");
    EXPECT_EQ(Render().QualityLevel, 3);
    Game.Find("Lantern")->SetActive(false);  // it turns
    for (const std::string button : {"Streak", "Ripple", "Mirror", "Rain", "Focus", "Night", "Photo"}) {
        const Image before = Drawn();
        Game.Tap(button);
        // Four frames of 0.125 put the picture half a second into the effect.
        Game.Frame(4);
        const Image during = Drawn();
        EXPECT_GT(Changed(before, during, stage), 0.02f) << button;
        EXPECT_TRUE(during.WritePng(BinaryDir() / "screenshots" / ("timed_" + button + ".png")));
        // Three seconds in 12 longer frames let the effect run out before the next button's first
        // picture; then the finer step returns.
        Game.FrameTime = 0.25;
        Game.Run(3);
        Game.FrameTime = 0.125;
    }
}

TEST_F(PostEffectGallery, MistLampsWeatherAndTheSwitchChangeTheirStage) {
    Open("StageGallery", {360, 640});
    EXPECT_TRUE(Drawn().WritePng(BinaryDir() / "screenshots/stage_gallery.png"));
    Engine::SceneObject& walker = *Game.Find("Walker");
    // The walker is what brings the shower below, so it stays away while the pictures are
    // compared.
    walker.SetActive(false);
    Game.Run(1.5);
    const Engine::Rect stage{0, 200, 360, 340};
    // Nothing is drawn in here: both captures take the frame that was drawn last. The press itself
    // must therefore run the frames in which its change appears.
    const auto expectChange = [&](const char* button, const auto& press) {
        const Image before = Render().Capture();
        press();
        const Image after = Render().Capture();  // one more frame would lack the trail
        EXPECT_GT(Changed(before, after, stage), 0.02f) << button;
        EXPECT_TRUE(after.WritePng(BinaryDir() / "screenshots" / (std::string("stage_") + button + ".png")));
    };
    for (const char* button : {"LiftMist", "LightDusk", "LightNoon"})
        expectChange(button, [&] { Game.Tap(button); });
    expectChange("Go", [&] {
        EXPECT_TRUE(Engine::PressPanel(Game, "Change State"));
        Game.Run(0.5);
    });
    EXPECT_TRUE(The<GhostDraw>().IsEnabled()) << "entering the state starts the trail";

    // Waits at most 40 frames, which is five seconds at 0.125, and stops as soon as the shower's
    // presence matches. The result is read anew after the loop, so running out of frames gives
    // false.
    const auto comesTo = [&](bool rains) {
        for (int i = 0; i < 40 && (Game.Find("Shower") != nullptr) != rains; ++i)
            Game.Frame();
        return (Game.Find("Shower") != nullptr) == rains;
    };
    EXPECT_FALSE(Game.Find("Shower"));
    walker.SetActive(true);
    // The order matters: the shower has to appear first, or the wait for its end would succeed at
    // once.
    EXPECT_TRUE(comesTo(true));
    EXPECT_TRUE(comesTo(false));
}

TEST_F(PostEffectGallery, TheFogLooksTheSameAfterAPulseOfFocus) {
    Open("QualityViewer", {90, 160});
    Game.Find("Lantern")->SetActive(false);  // it turns
    const Image clear = Drawn();
    The<ArtSceneManager>().SceneFogAdvOn = CustOverrideOn::Force_On;
    // Setting the field alone is not relied on; this call applies the override before the foggy
    // picture is taken.
    The<ArtSceneManager>().SwitchQualityAndSetGlobal(true);
    const Image foggy = Drawn();
    const Engine::Rect stage{0, 60, 90, 80};
    EXPECT_GT(Changed(clear, foggy, stage), 0.1f);
    Add(R"("DofCtrl": {})");
    Game.FrameTime = 0.25;
    // The six seconds, in 24 frames, outlast the pulse. The comparison is with the foggy picture,
    // so fog that vanished or changed along with the focus would show.
    Game.Run(6);
    EXPECT_LT(Changed(foggy, Drawn(), stage), 0.02f);
}

}  // namespace
}  // namespace Tavro::TechArt
