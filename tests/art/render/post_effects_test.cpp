/*
 * Checks the screen effects by the list of draw calls that the recording backend keeps of the last
 * frame. An effect is put on a camera, a frame runs, and the passes, their target widths and the
 * values that they saw are compared with what is expected. The screen is 720 wide, so 180 is a
 * quarter of it. The later tests cover the components that start effects for a time, and the
 * borrowing and returning of work images.
 */
#include "art/render/look_test.h"
#include "art/render/post_effects/colour_grading.h"
#include "art/render/post_effects/object_glow.h"
#include "art/render/screen_anims/detail_anime.h"
#include "art/render/screen_anims/mirror.h"
#include "art/render/screen_anims/pixel_anime.h"
#include "art/render/screen_anims/radial_blur.h"
#include "art/render/screen_anims/screen_shot.h"

namespace Tavro::TechArt {
namespace {

class PostEffects : public LookTest {
protected:
    /// The last frame's passes, "c" for a copy, each with the width that it wrote unless that was the screen's.
    std::string Passes() const {
        std::string list;
        for (const auto& call : Recording->Calls()) {
            // Draws of the scene's objects are left out, so the list holds copies and effect
            // passes.
            if (call.Shader != "copy" && !call.Shader.starts_with("Hidden/Post")) continue;
            list += (list.empty() ? "" : " ") + (call.Shader == "copy" ? "c" : std::to_string(call.Pass));
            // Without a target the call wrote to the screen. "0:180 3" thus reads as pass 0 into
            // an image 180 wide, then pass 3 onto the screen.
            if (call.Target) list += ":" + std::to_string(call.Size.x);
        }
        return list;
    }
    // The text continues a key that already begins with PostEffect, so it starts in the middle of
    // the name, such as Bloom": {}, and may bring more components along. The former object is
    // destroyed first, so that its passes do not mix with the new ones.
    Engine::Ref<PostEffect> Only(const std::string& effect) {
        if (_last) _last->DestroyNow();
        _last = &Add(
            R"("Camera": {}, "children": [{"name": "Near", "position": [0, 0, 10]}, {"name": "Far", "position": [0, 0, 20]}],
                        "PostEffect)" +
            effect);
        Game.Frame();
        return _last->Get<PostEffect>();
    }

private:
    Engine::Ref<Engine::SceneObject> _last;
};

TEST_F(PostEffects, EachRunsItsPassesAtItsSizesAndGivesItsImagesBack) {
    // In the first case pass 0 shrinks the picture, each of the two samples adds a pair of passes
    // 1 and 2, and pass 3 writes the result. With the low resolution the width is 90, an eighth.
    // The auto exposure halves its image from 128 down to 1. A radial blur centred on the far
    // child leaves a bare copy.
    const std::pair<const char*, const char*> cases[] = {
        {R"(Bloom": {"BloomSampleCount": 2})", "0:180 1:180 2:180 1:180 2:180 3"},
        {R"(Bloom": {"BloomSampleCount": 0, "UserResolution": "Low"})", "0:90 3"},
        {R"(ColorBalance": {}, "PostEffectBloom": {"BloomSampleCount": 0})", "0:180 3"},  // in one pass
        {R"(AlphaBloom": {"BloomSampleCount": 1})", "4:180 0:180 1:180 2"},
        {R"(AlphaBloom": {"BloomSampleCount": 0, "UseHsvAdjust": true, "UseBlendAdjust": true})", "5:180 3"},
        {R"(ObjBloom": {"ObjBloomSampleCount": 1})", "0:180 1:180 2:180 3"},
        {R"(BlendLayer": {"BlurSampleCount": 1, "UserBlendMode": "Multiply"})", "c:180 0:180 1:180 3"},
        {R"(AmbientOcclusion": {"CustomAoCamera": "."})", "1:180 3:180 3:180 4"},
        {R"(AmbientOcclusion": {"CustomAoCamera": ".", "m_SampleCount": "High", "ForceAoBlurAsQuality": false})",
         "2:180 3:720 3:720 4"},
        {R"(DepthField": {"CustomDofCamera": ".", "UserDofType": "FarAndNear", "ForceDofDepthAsQuality": false, "DofBlurSampleCount": 1})",
         "2:720 c:180 3:180 4:180 5"},
        {R"(Blur": {"BlurSampleCount": 1, "UseMaskMap": true})", "c:180 0:180 1:180 3"},
        {R"(FogAdvance": {"CustomFogCamera": ".", "UserFogMode": "Distance"})", "2"},
        {R"(SunShaft": {"CustomSunCamera": ".", "SunTransform": "Far", "SunBlurSampleCount": 1, "ForceSunDepthAsQuality": false,
                        "screenBlendMode": "Add"})",
         "2:720 1:180 1:720 4"},
        {R"(AutoExposure": {})", "c:128 c:64 c:32 c:16 c:8 c:4 c:2 c:1 1"},
        {R"(Gamma": {}, "PostEffectGreyScale": {}, "PostEffectColorBalance": {})", "0:720 0:720 0"},
        {R"(RadialBlurSimple": {"BlurCenterTransform": "Near"})", "0:180 2"},
        {R"(RadialBlurSimple": {"BlurCenterTransform": "Near", "UserRadialType": "Mask"})", "0:180 3"},
        {R"(RadialBlurSimple": {"BlurCenterTransform": "Near", "UserRadialType": "MaskAndNoise"})", "1:180 3"},
        {R"(RadialBlurSimple": {"BlurCenterTransform": "Far"})", "c"},
        {R"(ScreenGhost": {})", "c:720 c:180 c:720 0:720 c"},
        {R"(DetailAnime": {"UseVectorTex": true})", "1:180 2"},
    };
    for (const auto& [effect, passes] : cases) {
        Only(effect);
        EXPECT_EQ(Passes(), passes) << effect;
        // What an effect borrows during a frame must be back by its end, or the count would grow
        // from case to case.
        EXPECT_EQ(Engine::WorkImage::Borrowed(), 0u) << effect;
    }
    // An unchanged pool after more frames means that images are used again and not created each
    // time.
    const size_t pooled = Engine::WorkImage::Pooled();
    Game.Frame(3);
    EXPECT_EQ(Engine::WorkImage::Pooled(), pooled);
    // Images left unused for this long are dropped. The two that remain belong to the detail
    // effect, which is last in the list and still runs.
    Game.Frame(130);
    EXPECT_EQ(Engine::WorkImage::Pooled(), 2u) << "only what the last effect still uses is kept";
}

TEST_F(PostEffects, OneThatLacksSomethingDisablesItselfAndThePicturePassesBy) {
    for (const char* effect :
         {R"(AmbientOcclusion": {})", R"(DepthField": {})", R"(FogAdvance": {})", R"(LutColorGrade": {})",
          R"(SunShaft": {"CustomSunCamera": "."})", R"(RadialBlurSimple": {})"}) {
        EXPECT_FALSE(Only(effect)->IsEnabled()) << effect;
        // A disabled effect costs no pass at all, not even a copy.
        EXPECT_EQ(Passes(), "") << effect;
    }
    Render().DeviceShaderLevel = 30;
    // The map is given here, so what stops the effect is the lowered shader level.
    EXPECT_FALSE(Only(R"(LutColorGrade": {"Lut3dMap": "look/dusk"})")->IsEnabled());
    Game.Game.Content.Provide("RenderInclude.json", "{}");
    EXPECT_FALSE(Only(R"(AmbientOcclusion": {"CustomAoCamera": "."})")->IsEnabled()) << "no noise";
    // The mirror needs no further objects, as its passing by leaves just the missing support as
    // the cause.
    Render().SupportsImageEffects = false;
    EXPECT_FALSE(Only(R"(ScreenMirror": {})")->IsEnabled());
}

TEST_F(PostEffects, HelperCamerasDrawOnlyWhatGlowsAndNeverOntoTheScreen) {
    // The two lanterns stand at distances 5 and 40 and the plain quad is on the UI layer, so each
    // helper camera has something to draw and something to leave out.
    Stage(R"("PostEffectObjBloom": {}, "PostEffectBlendLayer": {"BlendLayer": "UI"})",
          R"({"position": [0, 0, 5], "MeshRenderer": {"mesh": "quad", "materials": ["look/gallery/lantern"]}},
             {"position": [0, 0, 40], "MeshRenderer": {"mesh": "quad", "materials": ["look/gallery/lantern"]}},
             {"position": [0, 0, 5], "layer": "UI", "MeshRenderer": {"mesh": "quad", "materials": ["materials/plain"]}})");
    const auto draws = [&](const char* shader) {
        return std::ranges::count(Recording->Calls(), shader, &Engine::RecordingBackend::Call::Shader);
    };
    EXPECT_EQ(draws("Hidden/CameraReplace/ObjBloomMask"), 1) << "the far one is beyond its reach";
    EXPECT_EQ(draws("lantern"), 2);
    // One draw is the main camera's and the other the blend layer's.
    EXPECT_EQ(draws("plain"), 2);
    // The helpers are cameras in the scene, as the count of three below shows, but the renderer
    // does not list them among those that it draws by itself.
    EXPECT_EQ(Render().Cameras().size(), 1u);

    // These references turn false when their object is destroyed, which tells an object that was
    // kept from a new one of the same name.
    const Engine::Ref<Engine::SceneObject> mask = Game.Find("_MaskCamera"), glow = Game.Find("_GlowCamera");
    for (PostEffect* effect : Eye().Object().GetAll<PostEffect>()) {
        effect->SetEnabled(false);
        effect->SetEnabled(true);
    }
    Game.Frame();
    // Switching off and on replaces the mask camera but keeps the glow camera. The total of three
    // shows that neither was doubled.
    EXPECT_FALSE(mask);
    EXPECT_TRUE(Game.Find("_MaskCamera"));
    EXPECT_EQ(Game.Game.Scenes.FindAll<Engine::Camera>().size(), 3u);
    EXPECT_TRUE(glow);
}

TEST_F(PostEffects, TimedOnesEndInTheFirstFramePastTheirDurationOrLoop) {
    ManagedStage(3);
    Add(R"("position": [0, 0, 5], "ScreenMirror": {}, "ScreenPixelAnime": {"Duration": 1}, "RadialBlurSimple": {}, "ScreenDetailAnime": {"Duration": 1})");
    const auto running = [&] {
        return std::vector{The<PostEffectScreenMirror>().IsEnabled(), The<PostEffectScreenPixelAnime>().IsEnabled(),
                           The<PostEffectRadialBlurSimple>().IsEnabled(), The<PostEffectDetailAnime>().IsEnabled()};
    };
    // After 63 frames all four still run. The 64th brings the ratio to exactly 1, where the blur
    // and the detail overlay stop while the mirror and the pixel effect are still shown; the 65th
    // ends those.
    Game.Frame(63);
    EXPECT_EQ(running(), (std::vector{true, true, true, true}));
    Game.Frame();
    EXPECT_EQ(running(), (std::vector{true, true, false, false})) << "a ratio of exactly 1 is still shown";
    Game.Frame();
    EXPECT_EQ(running(), (std::vector{false, false, false, false}));

    // No radial blur is started this time, so its place in the list must stay false while the
    // three loops outlast six seconds.
    Add(R"("ScreenMirror": {"Loop": true}, "ScreenDetailAnime": {"IsLoop": true},
           "ScreenPixelAnime": {"Loop": true, "MixWeightByTime": [[0, 0, 1, 1], [1, 1, 1, 1]]})");
    Game.Run(6);
    EXPECT_EQ(running(), (std::vector{true, true, false, true}));
    // The curve is the straight line from 0 to 1, so the weight equals the position within the
    // loop.
    EXPECT_NEAR(Seen("PixelAnime", 0, "_MixWeight").at(0).x, 0.2f, 1e-3f);
    EXPECT_EQ(Seen("PixelAnime", 0, "_VectorTexParam").at(0), Engine::Vec4(0, 0, 0, 0.5f)) << "it never had vectors";
    // The second start used the effect already on the camera and did not add another.
    EXPECT_EQ(Eye().Object().GetAll<PostEffectDetailAnime>().size(), 1u);
}

TEST_F(PostEffects, ARadialBlurStartsOnlyInViewAndAfterItsWholeDelay) {
    ManagedStage(3);
    const auto& blur = The<PostEffectRadialBlurSimple>();
    // Ten units ahead, the picture is 6.5 wide.
    Add(R"("position": [-5.2, 0, 10], "RadialBlurSimple": {})");
    // The late one is switched off 0.2 seconds into its delay of 0.5. By 0.7 seconds the delay
    // would be over, so a blur that still started would be caught.
    auto& late = Add(R"("position": [0, 0, 10], "RadialBlurSimple": {"DelayTime": 0.5})");
    Game.Run(0.2);
    late.Get<RadialBlurSimple>()->SetEnabled(false);
    Game.Run(0.5);
    EXPECT_FALSE(blur.IsEnabled());
    // Measured across the picture, -5.2 / 6.5 + 0.5 is -0.3, too far outside, while -3.9 / 6.5 +
    // 0.5 is -0.1 and still accepted. Without a delay the blur is on as soon as the object is
    // added, before another frame.
    Add(R"("position": [-3.9, 0, 10], "RadialBlurSimple": {})");
    EXPECT_TRUE(blur.IsEnabled());
}

TEST_F(PostEffects, TheDetailOverlayStopsBendingWhenItIsSetUpWithoutVectors) {
    const auto effect = Only(R"(DetailAnime": {"UseVectorTex": true})");
    The<PostEffectDetailAnime>().UseVectorTex = false;
    // The effect is set up again while it exists, and must then go from pass 1, which uses
    // vectors, to pass 0.
    effect->Initialize();
    Game.Frame();
    EXPECT_EQ(Passes(), "0:180 2");
}

TEST_F(PostEffects, AScreenShotIsShownOneFrameLaterAndItsFrameStillReachesTheScreen) {
    Stage(
        R"("ScreenShotSender": {"enabled": false, "FixScreenShader": "shaders/copy", "AdjustScreenTfm": "Photo", "TargetScreenRender": "Photo"})",
        R"({"name": "Photo", "MeshRenderer": {"mesh": "quad", "materials": ["materials/plain"]}}, {"name": "Flash"},
             {"ScreenShotCtrl": {"TargetScreenShotSender": "Eye", "TargetScreenShotObj": "Photo", "TargetAnimeObj": "Flash"}})");
    auto& photo = *Game.Find("Photo")->Get<Engine::Renderer>();
    // The first copy keeps the picture at full width, and the second carries the same frame on to
    // the screen.
    EXPECT_EQ(Passes(), "c:720 c");
    EXPECT_FALSE(photo.IsEnabled());
    Game.Frame();
    EXPECT_TRUE(photo.IsActiveAndEnabled());
    EXPECT_EQ(photo.SharedMaterial()->Get<Engine::Asset<Engine::Texture>>("_MainTex")->Height(), 1280);
    // The screen's 720 / 1280 is 0.5625, and the scale holds it twice, about 0.316.
    EXPECT_FLOAT_EQ(photo.Object().LocalScale().x, 0.5625f * 0.5625f);
    // The capture took one frame; now that the photo is shown, nothing is copied any more.
    EXPECT_EQ(Passes(), "");
    Game.Run(1);
    EXPECT_FALSE(photo.Object().IsActive());
    EXPECT_TRUE(The<ScreenShotCtrl>().IsEnabled());

    // Enabling the controller again starts a second capture. One borrowed image is the new one
    // being held; two would mean that the first was never returned.
    The<ScreenShotCtrl>().SetEnabled(false);
    The<ScreenShotCtrl>().SetEnabled(true);
    Game.Frame(3);
    EXPECT_EQ(Engine::WorkImage::Borrowed(), 1u) << "the former capture went back";
}

}  // namespace
}  // namespace Tavro::TechArt
