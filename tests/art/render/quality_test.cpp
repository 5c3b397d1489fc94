/*
 * Checks which camera effects run at the quality levels tried here, and which shader values, depth
 * textures, fog and environment colours come out of it. Tests set up a stage through ManagedStage,
 * with JSON for the manager's fields and for extra scene objects, then read back the effect list,
 * the globals or the values that draws received. A scene's overrides win over the level, while
 * controllers and developer panels work on top of both. Values the manager should start from must
 * be in place before the stage is made.
 */
#include "art/components/displays/show_debug.h"
#include "art/render/global_mix/mix_global_adjust.h"
#include "art/render/look_test.h"
#include "art/render/panels/debug_posteffect.h"
#include "art/render/post_effects/bloom.h"
#include "art/render/quality/art_scene_manager.h"
#include "art/render/quality/quality_state.h"
#include "art/render/screen_anims/radial_blur.h"
#include "engine/animation/animator.h"
#include "support/panel_press.h"

namespace Tavro::TechArt {
namespace {

using Engine::DepthTextureMode;
using Engine::Vec4;

// Puts the camera's whole effect chain into one line of text, so that a single comparison covers
// which effects exist, their order and whether they are enabled.
class Quality : public LookTest {
protected:
    /// The camera's effects in their order, without "PostEffect"; those that are off stand in brackets.
    std::string Effects() {
        std::string list;
        for (const PostEffect* effect : Eye().Object().GetAll<PostEffect>()) {
            // "PostEffect" has ten letters, so "PostEffectBloom" becomes "Bloom". The dynamic type
            // is looked up by typeid, so an effect has to be registered, and under a name of at
            // least ten letters, or substr throws.
            const std::string name = Game.Game.Types.Find(typeid(*effect))->Name.substr(10);
            list += (list.empty() ? "" : " ") + (effect->IsEnabled() ? name : "(" + name + ")");
        }
        return list;
    }
    // A failed ASSERT returns from this helper alone, so the test that called it carries on with
    // its next line.
    void PressPanel(const std::string& text) { ASSERT_TRUE(Engine::PressPanel(Game, text)) << text; }
    const std::string SunPoint = R"({"name": "SunPoint", "position": [0, 5, 20]})";
};

// SetUpScene is called again on a stage that is already managed, so a refresh that added instead
// of reusing would show up as a repeated effect or a second constraint root.
TEST_F(Quality, AFullRefreshBuildsEveryEffectOnceInOrderWithItsValues) {
    ManagedStage(9, R"("SkydomPrefab": "look/sky")", SunPoint);
    The<ArtSceneManager>().SetUpScene();
    Game.Frame();
    EXPECT_EQ(
        Effects(),
        "AmbientOcclusion ColorBalance (LutColorGrade) AlphaBloom Bloom AutoExposure SunShaft FogAdvance DepthField "
        "(RadialBlurSimple) (ScreenPixelAnime) Gamma (ScreenMirror)");
    EXPECT_EQ(std::ranges::count(Game.Game.Scenes.FindAll<Engine::Component>(), "_PosConstraint_Root",
                                 [](auto* component) { return component->Object().Name(); }),
              1);
    EXPECT_EQ(Eye().DepthTexture, DepthTextureMode::DepthNormals);
    EXPECT_EQ(Render().MaxShaderLevel, 600);
    // The direction is scaled to length one (0.7071 squared, twice, is 1), and the fourth number
    // travels beside it unscaled.
    EXPECT_TRUE(IsNear(Global("_WindVector"), {0.7071f, 0, 0.7071f, 3}));

    // The corner follows from a far distance of 100 and half a vertical angle of 30 degrees: 100 *
    // tan(30°) = 57.735 up, and 57.735 * 720 / 1280 = 32.476 sideways.
    EXPECT_TRUE(IsNear(Seen("AmbientOcclusion", 1, "_FarCorner").at(0), {32.476f, 57.735f, 100, 0}));
    EXPECT_TRUE(IsNear(Seen("AmbientOcclusion", 1, "_FadeParams").at(0), {0.59880f, 4.00903f, 2, 0}));
    // One pixel of a 720 by 1280 picture: 1 / 720 = 0.00138889 for the first draw, which goes
    // sideways, and 1 / 1280 = 0.00078125 for the second, which goes up.
    EXPECT_TRUE(IsNear(Seen("AmbientOcclusion", 3, "_TexelOffsetScale").at(0), {0.00138889f, 0, 0, 0}));
    EXPECT_TRUE(IsNear(Seen("AmbientOcclusion", 3, "_TexelOffsetScale").at(1), {0, 0.00078125f, 0, 0}));
    EXPECT_TRUE(IsNear(Seen("DOF", 0, "_DepthNearParam").at(0), {0.247743f, 0.4f, 1, 0}));
    EXPECT_TRUE(IsNear(Seen("DOF", 0, "_DepthFarParam").at(0), {1, 0.4f, 1, 0}));
    // The offset doubles from one draw of the pass to the next, here and in Bloom below.
    EXPECT_EQ(Seen<float>("DOF", 3, "_CustOffset"), (std::vector{0.375f, 0.75f}));
    EXPECT_EQ(Seen<float>("Bloom", 1, "_CustOffset"), (std::vector{0.125f, 0.25f}));
    const auto radii = Seen("SunShafts", 1, "_BlurRadius4");
    // The next line indexes four entries, so a different count has to end the test here.
    ASSERT_EQ(radii.size(), 4u);
    // Four single numbers are packed into one vector so that the same tolerance check serves them
    // all.
    EXPECT_TRUE(IsNear({radii[0].x, radii[1].x, radii[2].x, radii[3].x}, {0.00078f, 0.00104f, 0.00338f, 0.003991f}));
    EXPECT_TRUE(IsNear(Seen("Fog_Advance", 0, "_StartDistance").at(0), {0.05f, 99.950f, 0, 0}));
    // Indexing a glm matrix gives a column. After transposing, rays[3] is the fourth row, which
    // holds one corner ray: the far corner from above with x and y negated, so the bottom left.
    const Engine::Mat4 rays = glm::transpose(Seen<Engine::Mat4>("Fog_Advance", 0, "_FrustumCornersWS").at(0));
    EXPECT_TRUE(IsNear(rays[3], {-32.476f, -57.735f, 100, 0}));
    // Work images are borrowed while effects draw. A count above zero after the frame would mean
    // that some effect kept one.
    EXPECT_EQ(Engine::WorkImage::Borrowed(), 0u);
}

// One stage is taken through several levels without being rebuilt, so each expected list also
// depends on the effects that earlier refreshes left on the camera.
TEST_F(Quality, TheLevelAndTheScenesOverridesDecideWhatRuns) {
    ManagedStage(1);
    EXPECT_EQ(Effects(), "");
    EXPECT_TRUE(Recording->Calls().empty()) << "the lower level has no full-screen pass";

    auto& manager = The<ArtSceneManager>();
    // The level has to be written before the refresh, because the manager reads it there. With
    // mayAdd false the refresh creates no missing effects, which is why the first call below still
    // gives an empty list at level 2.
    const auto refreshed = [&](int level, bool mayAdd = true) {
        Render().QualityLevel = level;
        manager.SwitchQualityAndSetGlobal(mayAdd);
        return Effects();
    };
    EXPECT_EQ(refreshed(2, /*mayAdd=*/false), "");
    EXPECT_EQ(refreshed(2), "ColorBalance Bloom");
    // Going down to a level without effects switches the components off but keeps them on the
    // camera, hence the brackets.
    EXPECT_EQ(refreshed(-3), "(ColorBalance) (Bloom)");
    EXPECT_EQ(Render().MaxShaderLevel, 200);
    manager.SceneBloomOn = CustOverrideOn::Force_Off;
    // Forcing an effect on doesn't replace what it needs: without a sun point SunShaft isn't even
    // added.
    manager.SceneDepthOfFieldOn = manager.SceneSunShaftOn = CustOverrideOn::Force_On;  // there is no sun point
    // The depth of field is forced on too, but with this flag off it is added in a disabled state
    // and waits for something to start it.
    manager.DofAutoOnInStart = false;
    manager.SceneShaderQuality = CustOverrideShader::Force_Directx11_500;
    EXPECT_EQ(refreshed(2), "ColorBalance (Bloom) (DepthField)");
    EXPECT_EQ(Render().MaxShaderLevel, 500);
}

// Occlusion and fog are both moved to the camera "Other", while the depth of field stays on the
// main one. So the fog can read the normals made for the occlusion, but the depth of field can't,
// and the main camera needs no more than plain depth.
TEST_F(Quality, OnlyEffectsOnTheOcclusionsCameraShareItsNormals) {
    ManagedStage(
        6,
        R"("UseCustomAoCamera": true, "CustomAoCamera": "Other", "UseCustomFogCamera": true, "CustomFogCamera": "Other")",
        R"({"name": "Other", "Camera": {}})");
    EXPECT_TRUE(The<PostEffectFogAdvance>().WorkMaterial()->IsKeywordOn("DepthNormal_ON"));
    EXPECT_TRUE(The<PostEffectDepthField>().WorkMaterial()->IsKeywordOn("DepthNormal_OFF"));
    EXPECT_EQ(Eye().DepthTexture, DepthTextureMode::Depth);
}

// The custom camera is asked for but none is named. That costs the effects and one warning, yet
// the scene's own vectors still reach the shaders.
TEST_F(Quality, WithoutItsCameraItWarnsAndStillSetsTheGlobals) {
    ManagedStage(
        2,
        R"("UseCustomPostEffectCamera": true, "CustomVectorGroup": [{"PropName": "_Own", "VectorVal": [1, 2, 3, 4]}])");
    EXPECT_EQ(Game.Take(Engine::ConsoleEntryType::Warning, "Miss !!!!  Custom PostEffect Camera."), 1);
    EXPECT_EQ(Effects(), "");
    EXPECT_EQ(Global("_Own"), Vec4(1, 2, 3, 4));
}

// Fog and depth of field both need the camera's depth texture. When the pulse ends it may drop the
// texture only if no other enabled effect uses it, so the test runs one pulse with the fog on and
// one with it off.
TEST_F(Quality, APulseOfFocusLeavesTheFogItsDepth) {
    ManagedStage(1, R"("SceneFogAdvOn": "Force_On")");
    auto& pulse = Add(R"("DofCtrl": {})");
    EXPECT_EQ(Effects(), "FogAdvance DepthField");
    Game.Run(6);
    EXPECT_EQ(Effects(), "FogAdvance (DepthField)");
    EXPECT_EQ(Eye().DepthTexture, DepthTextureMode::Depth);

    The<PostEffectFogAdvance>().SetEnabled(false);
    // Switching the object off and on enables its controller again, which starts a second pulse
    // without a new object.
    pulse.SetActive(false);
    pulse.SetActive(true);
    Game.Run(6);
    EXPECT_EQ(Effects(), "(FogAdvance) (DepthField)");
    EXPECT_EQ(Eye().DepthTexture, DepthTextureMode::None);
}

TEST_F(Quality, ABlendStartsFromWhatIsShownButTheFogFromTheScenes) {
    // Set before the stage is made, so that the manager takes 10 as the scene's own fog start.
    Render().Fog.Start = 10;
    ManagedStage(3, R"("GlobalEnvAdjust": [0.2, 0.4, 0.6, 0.5])");
    // The weight curve climbs steadily from 0 to 2 within one second, so it passes 1 halfway.
    // Unclamped, a weight of 2 would give 10 + 2 * (30 - 10) = 50.
    const std::string fog =
        R"("MixGlobalAdjustSender": {"UseSceneColorAsTarget": false, "UseFogColor": true, "FogTargetParam": [30, 90],
                                                         "FogTargetWeightByTime": [[0, 0, 2, 2], [1, 2, 2, 2]]})";
    Add(fog);
    Game.Run(1.5);
    EXPECT_EQ(Render().Fog.Start, 30) << "a weight above 1 doesn't overshoot";
    // The manager switches itself off once a blend has finished, and the environment colour, which
    // this sender didn't ask for, is untouched.
    EXPECT_FALSE(The<MixGlobalAdjustManager>().IsEnabled());
    EXPECT_EQ(Global("_GlobalEnvAdjust"), Vec4(0.2f, 0.4f, 0.6f, 0.5f));

    Add(R"("MixGlobalAdjustSender": {"Duration": 2, "UseSceneColorAsTarget": false, "UseEnvColor": true, "EnvTargetColor": [1, 1, 1, 1]})");
    Game.Run(1);
    // One of two seconds has passed, so each part is halfway to 1: 0.2 becomes 0.6, and 0.5
    // becomes 0.75.
    EXPECT_TRUE(IsNear(Global("_GlobalEnvAdjust"), {0.6f, 0.7f, 0.8f, 0.75f}));
    Add(R"("MixGlobalAdjustSender": {"UseEnvColor": true})");  // cuts it off, and goes back
    Game.Run(0.5);
    // The new blend starts from the 0.6 on show, not from the target it cut off. Halfway back to
    // the scene's 0.2 it stands at 0.4.
    EXPECT_TRUE(IsNear(Global("_GlobalEnvAdjust"), {0.4f, 0.55f, 0.7f, 0.625f}));
    Add(fog);
    Game.Run(0.25);
    // After a quarter of a second the weight is 0.5. From the scene's 10 that gives 20, whereas a
    // start from the 30 on show would have stayed at 30.
    EXPECT_FLOAT_EQ(Render().Fog.Start, 20);
}

// Level 2 runs colour balance and bloom alone. Controllers for other effects must neither add them
// nor leave the blend sender enabled.
TEST_F(Quality, ControllersDoNothingThatTheLevelForbids) {
    ManagedStage(2);
    auto& asking =
        Add(R"("position": [0, 0, 5], "MixGlobalAdjustSender": {}, "ScreenDetailAnime": {}, "RadialBlurSimple": {},
                          "ScreenMirror": {}, "ScreenPixelAnime": {})");
    Game.Frame();
    EXPECT_EQ(Effects(), "ColorBalance Bloom");
    EXPECT_FALSE(asking.Get<MixGlobalAdjustSender>()->IsEnabled());
}

TEST_F(Quality, TheDevelopersPanelRewritesTheCustomLevel) {
    ManagedStage(1, "", SunPoint + R"(, {"DebugPosteffect": {}}, {"position": [0, 0, 5], "RadialBlurSimple": {}})");
    Game.Frame();
    // The order matters: the first button opens the panel, the next four make choices, and only
    // the last applies them as level 5.
    for (const char* text :
         {"Show DebugUI", "Gamma", "SunShaft", "ObjBloom", "RadialBlur", "Update  Quality == Customize"})
        PressPanel(text);
    EXPECT_EQ(Render().QualityLevel, 5);
    EXPECT_EQ(Effects(), "SunShaft RadialBlurSimple (ScreenPixelAnime) Gamma (ScreenMirror)");
    // The text is compared exactly, including the uneven spaces around "==" in its two lines.
    EXPECT_EQ(The<ShowDebug>().InfoText, "RadialBlur Count == 1\r\nSun Count==1\r\n");

    for (int i = 0; i < 10; ++i)
        PressPanel("Button Smaller");
    EXPECT_EQ(The<DebugPosteffect>().CustFontSize, 3);
    EXPECT_EQ(The<DebugPosteffect>().CustButtonHeight, 20);
    PressPanel("Clear Debug");
    EXPECT_EQ(The<ShowDebug>().InfoText, "");
}

TEST_F(Quality, TheSwitchPanelsChangeTheirMaterialAndTheirMachine) {
    // Holding the material here lets the test see the panel's changes, because both use the same
    // loaded asset.
    const auto material = Game.Game.Assets.Load<Engine::Material>("materials/plain");
    auto& panel = Add(R"("Switchblend": {"TargetMaterial": "materials/plain", "_alphaNow": 0.25,
        "DitherShader": "shaders/flat", "DitherSinShader": "shaders/ghost", "BlendShader": "shaders/plain"})");
    Game.Frame(2);
    for (const auto& [button, shader] :
         {std::pair{"DitherMatrixs", "flat"}, {"DitherSin", "ghost"}, {"Blend", "plain"}}) {
        PressPanel(button);
        EXPECT_EQ(material->Shader()->Name, shader);
    }
    PressPanel("Set alpha");
    EXPECT_EQ(material->Get<Vec4>("_Color"), Vec4(1, 1, 1, 0.25f));
    panel.DestroyNow();

    // The machine has a single way from Rest to Bow, opened by the trigger, so being in Bow proves
    // that the button set it.
    Game.Game.Content.Provide("machine.json", R"({"parameters": {"Go": "trigger"},
        "states": {"Rest": {"transitions": [{"to": "Bow", "when": "Go"}]}, "Bow": {}}})");
    Add(R"("Animator": {"machine": "machine"}, "SwtichGo": {"UserAnimator": "."})");
    Game.Frame(2);
    PressPanel("Change State");
    EXPECT_TRUE(The<Engine::Animator>().CurrentState().IsName("Bow"));
}

}  // namespace
}  // namespace Tavro::TechArt
