// The post effects of an ArtSceneManager. They run in the order in which they are added here.
#include "art/render/post_effects/bloom.h"
#include "art/render/post_effects/colour_grading.h"
#include "art/render/quality/art_scene_manager.h"
#include "art/render/quality/quality_state.h"
#include "art/render/scene_lights/scene_lights.h"
#include "art/render/screen_anims/mirror.h"
#include "art/render/screen_anims/pixel_anime.h"
#include "art/render/screen_anims/radial_blur.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"
#include "framework/debug_logger.h"
#include "framework/object_extension.h"

namespace Tavro::TechArt {

using Engine::Camera;

namespace {

// Without mayAdd this only looks, so callers must expect null.
template <class Effect>
Effect* EffectOn(Camera& camera, bool mayAdd) {
    return mayAdd ? Framework::GameObjectExtension::GetOrAddComponent<Effect>(camera.Object())
                  : camera.Object().Get<Effect>();
}

void Switch(PostEffect& effect, bool isOn) {
    // Changed fields reach the material only through Initialize, so it is called here even for an
    // effect that was on before. The check comes after SetEnabled because an effect that can't run
    // disables itself.
    effect.SetEnabled(isOn);
    if (effect.IsEnabled()) effect.Initialize();
}

/// An effect that is on gets its parameters and runs; one that is off is disabled, if it is there.
template <class Effect, class Configure>
Effect* Apply(Camera& camera, bool isOn, bool mayAdd, const Configure& configure) {
    // Adding needs both flags: one that is off is never created just to be disabled, and with
    // mayAdd false one that is on but not there is passed over with null.
    Effect* effect = EffectOn<Effect>(camera, isOn && mayAdd);
    if (!effect) return nullptr;
    // The fields are filled before Switch, whose Initialize reads them.
    if (isOn) configure(*effect);
    Switch(*effect, isOn);
    return effect;
}

/// An effect that waits for its timed controller.
template <class Effect>
Effect* KeepReady(Camera& camera, bool mayAdd) {
    Effect* effect = EffectOn<Effect>(camera, mayAdd);
    if (effect) effect->SetEnabled(false);
    return effect;
}

// Looks for the marker component first, then for an object by name. The named one gets the marker,
// so that the next search finds it by the first way. Null when there is neither.
Engine::SceneObject* FindSunPoint() {
    const auto& scenes = Engine::Game::Current().Scenes;
    if (const auto* marker = scenes.FindFirst<SunPointSetup>()) return &marker->Object();
    Engine::SceneObject* named = scenes.FindObject("SunPoint");
    if (named) named->AddComponent<SunPointSetup>();
    return named;
}

}  // namespace

void ArtSceneManager::SetPostEffect(bool myNewOn) {
    Camera* found =
        UseCustomPostEffectCamera ? CustomPostEffectCamera.Get() : Engine::RenderSystem::Current().MainCamera();
    if (!found) {
        return Framework::DebugLogger::LogWarning(
            "{0}", UseCustomPostEffectCamera ? "Miss !!!!  Custom PostEffect Camera." : "Miss !!!!  Main Camera.");
    }
    Camera& camera = *found;
    // Stored before the effects are set up, since CheckCameraDepthNr compares their cameras with
    // it.
    _nowAoCam = UseCustomAoCamera ? CustomAoCamera.Get() : &camera;
    // Cleared ahead of the effects, so that a depth mode left by an earlier call doesn't outlive
    // the effect that asked for it.
    camera.DepthTexture = Engine::DepthTextureMode::None;

    // A custom camera counts only when its switch is on and the reference is filled; otherwise the
    // effect goes on the common camera.
    const auto choose = [&](bool isCustom, const Engine::Ref<Camera>& custom) -> Camera& {
        return isCustom && custom ? *custom : camera;
    };
    Camera& sun = choose(UseCustomSunCamera, CustomSunCamera);
    Camera& fog = choose(UseCustomFogCamera, CustomFogCamera);
    Camera& dof = choose(UseCustomDofCamera, CustomDofCamera);
    const QualityData& record = *QualityState::Current().UserData;
    // Each scene setting can force its effect on or off, or leave the choice to the record of the
    // current quality level.
    const auto on = CheckOverrideBoolean;
    const bool aoOn = on(SceneAmbientOcclusionOn, record.AmbientOcclusionOn);

    // When effects are missing and may be added, the order of these calls becomes the order in
    // which they work on the picture, so moving a line changes the result.
    SetValueForAO(choose(UseCustomAoCamera, CustomAoCamera), aoOn, myNewOn);
    SetValueForColorBalance(camera, on(SceneColorBalanceOn, record.ColorBalanceOn), myNewOn);
    SetValueForLutColorGrade(camera, on(SceneLutColorOn, record.LutColorGrade), myNewOn);
    SetValueForObjBloom(camera, on(SceneObjectBloomOn, record.ObjectBloomOn), myNewOn);
    SetValueForBloom(camera, on(SceneBloomOn, record.BloomOn), myNewOn);
    SetValueForExporsure(camera, on(SceneExposureOn, record.AutoExposureCorrectionOn), myNewOn);
    SetValueForSunShaft(sun, on(SceneSunShaftOn, record.SunShaftOn), myNewOn, CheckCameraDepthNr(sun, aoOn));
    SetValueForFogAdv(fog, on(SceneFogAdvOn, record.FogAdvanceOn), myNewOn, CheckCameraDepthNr(fog, aoOn));
    SetValueForDepthOfField(dof, on(SceneDepthOfFieldOn, record.DepthOfFieldOn), myNewOn,
                            CheckCameraDepthNr(dof, aoOn));
    SetValueForRadialBlur(camera, on(SceneRadialBlurOn, record.RadialBlurOn), myNewOn);
    SetValueForGamma(camera, on(SceneGammaOn, record.GammaCorrectionOn), myNewOn);
    SetValueForScreenMirror(camera, on(SceneMirrorOn, record.MirrorOn), myNewOn);
}

// A camera has one depth mode, so an effect must know whether it shares its camera with ambient
// occlusion. With occlusion on camera A, sun shafts on A get true and fog on B gets false; with
// occlusion off, both get false.
bool ArtSceneManager::CheckCameraDepthNr(const Camera& myCam, bool myAoOn) const {
    return myAoOn && _nowAoCam.Get() == &myCam;
}

void ArtSceneManager::SetValueForAO(Camera& myCamera, bool myOn, bool myNewOn) {
    Apply<PostEffectAmbientOcclusion>(myCamera, myOn, myNewOn, [&](PostEffectAmbientOcclusion& effect) {
        // Turned off before its settings are replaced, so that the Switch in Apply enables it anew
        // instead of finding it already on.
        effect.SetEnabled(false);
        // The manager has OcclusionSettings as a base too, so one assignment copies that whole
        // part, and a field added there comes along without a change here.
        static_cast<OcclusionSettings&>(effect) = *this;
        effect.CustomAoCamera = &myCamera;
    });
}

void ArtSceneManager::SetValueForColorBalance(Camera& myCamera, bool myOn, bool myNewOn) {
    Apply<PostEffectColorBalance>(myCamera, myOn, myNewOn, [&](PostEffectColorBalance& effect) {
        effect.ColorBalanceRGB = AdjustColorBalance;
        effect.ColorSpaceAdjust = static_cast<float>(QualityState::Current().UserConfig->PostEffectColorSpaceAdjust);
    });
}

void ArtSceneManager::SetValueForLutColorGrade(Camera& myCamera, bool myOn, bool myNewOn) {
    Apply<PostEffectLutColorGrade>(myCamera, myOn, myNewOn,
                                   [&](PostEffectLutColorGrade& effect) { effect.Lut3dMap = Lut3dMap; });
}

// The scene's object bloom settings drive PostEffectAlphaBloom, not PostEffectObjBloom.
void ArtSceneManager::SetValueForObjBloom(Camera& myCamera, bool myOn, bool myNewOn) {
    Apply<PostEffectAlphaBloom>(myCamera, myOn, myNewOn, [&](PostEffectAlphaBloom& effect) {
        effect.UserResolution = ObjBloomQuality;
        effect.BloomIntensity = ObjBloomScale;
        effect.BloomSampleCount = ObjBloomSampleCount;
        effect.BloomSampleDistance = ObjBloomRange;
        effect.BloomColor = ObjBloomColor;
        effect.UseHsvAdjust = UseHsvAdjustObjBloom;
        effect.HsvAdjustVector = HsvAdjustObjBloom;
        effect.UseBlendAdjust = UseBlendAdjust;
        effect.BlendAdjustVector = BlendAdjustVector;
    });
}

void ArtSceneManager::SetValueForBloom(Camera& myCamera, bool myOn, bool myNewOn) {
    Apply<PostEffectBloom>(myCamera, myOn, myNewOn, [&](PostEffectBloom& effect) {
        effect.UserResolution = BloomQuality;
        effect.BloomIntensity = BloomIntensity;
        // One vector carries two settings: x is the lower limit of the filter, y the threshold.
        effect.FilterXminYpower = {SourceFilterMin, BloomThreshold};
        effect.BloomSampleCount = BloomSampleCount;
        effect.BloomSampleDistance = BloomSampleDistance;
        effect.BloomColor = BloomColor;
    });
}

void ArtSceneManager::SetValueForExporsure(Camera& myCamera, bool myOn, bool myNewOn) {
    Apply<PostEffectAutoExposure>(myCamera, myOn, myNewOn, [&](PostEffectAutoExposure& effect) {
        effect.MiddleGrey = MiddleGrey;
        effect.MaxWhite = MaxWhite;
        effect.UserQuality = ExposureQuality;
    });
}

void ArtSceneManager::SetValueForSunShaft(Camera& myCamera, bool myOn, bool myNewOn, bool myAoOn) {
    Engine::SceneObject* sunPoint = FindSunPoint();
    // The shafts need a point to come from. Without one, the effect on the camera is neither added
    // nor touched.
    if (!sunPoint) return;
    auto* shafts = Apply<PostEffectSunShaft>(myCamera, myOn, myNewOn, [&](PostEffectSunShaft& effect) {
        effect.SunTransform = sunPoint;
        effect.SunColor = SunColor;
        effect.SunBlurSize = SunShaftBlurSize;
        effect.SunBlurSampleCount = SunBlurSampleCount;
        effect.MaxStretchRatio = SunShaftMask;
        effect.screenBlendMode = SunBlendMode;
        effect.SunShaftIntensity = SunShaftIntensity;
        effect.SunQuality = SunQuality;
        effect.ForceSunDepthAsQuality = ForceSunDepthAsQuality;
        effect.UseDepthNormal = myAoOn;
        effect.CustomSunCamera = &myCamera;
    });
    // The configure step is skipped for an effect that is off, so the depth flag is passed on
    // here. It then fits the camera if something else enables the effect later.
    if (shafts && !myOn) shafts->UseDepthNormal = myAoOn;
}

void ArtSceneManager::SetValueForFogAdv(Camera& myCamera, bool myOn, bool myNewOn, bool myAoOn) {
    auto* fog = Apply<PostEffectFogAdvance>(myCamera, myOn, myNewOn, [&](PostEffectFogAdvance& effect) {
        // Copies the whole FogSettings base of the manager, as is done for the occlusion settings.
        static_cast<FogSettings&>(effect) = *this;
        effect.UseDepthNormal = myAoOn;
        effect.CustomFogCamera = &myCamera;
    });
    // Needed when the fog is off, for the same reason as with the sun shafts.
    if (fog && !myOn) fog->UseDepthNormal = myAoOn;
}

void ArtSceneManager::SetValueForDepthOfField(Camera& myCamera, bool myOn, bool myNewOn, bool myAoOn) {
    auto* effect = EffectOn<PostEffectDepthField>(myCamera, myOn && myNewOn);
    // Recorded before the null check, so that the shared state doesn't keep an effect or camera
    // from an earlier call.
    QualityState::Current().EffectDof = effect;
    QualityState::Current().DofCam = &myCamera;
    if (!effect) return;
    // Set whether the effect is on or off; the other fields are taken over only when it is on.
    effect->UseDepthNormal = myAoOn;
    if (myOn) {
        effect->Take(*this);
        effect->UseNoDepthModeWhenDisable = UseNoDepthModeWhenDisable;
        effect->CustomDofCamera = &myCamera;
    }
    // With DofAutoOnInStart false the effect has its parameters but stays disabled, and whoever
    // finds it through EffectDof can turn it on.
    Switch(*effect, myOn && DofAutoOnInStart);
}

void ArtSceneManager::SetValueForRadialBlur(Camera& myCamera, bool myOn, bool myNewOn) {
    // Both effects hang on the one radial blur switch and are left disabled. The state gets null
    // for one that isn't there.
    QualityState::Current().EffectBlur = KeepReady<PostEffectRadialBlurSimple>(myCamera, myOn && myNewOn);
    QualityState::Current().EffectPixelAnime = KeepReady<PostEffectScreenPixelAnime>(myCamera, myOn && myNewOn);
}

void ArtSceneManager::SetValueForGamma(Camera& myCamera, bool myOn, bool myNewOn) {
    Apply<PostEffectGamma>(myCamera, myOn, myNewOn, [&](PostEffectGamma& effect) {
        effect.GammaCorrection = GammaCorrection;
        // GetQualityNow loads this value from the config, so it has to run before the effects are
        // set.
        effect.UserGammaAdjust = _userGammaAdjust;
    });
}

void ArtSceneManager::SetValueForScreenMirror(Camera& myCamera, bool myOn, bool myNewOn) {
    QualityState::Current().EffectScreenMirror = KeepReady<PostEffectScreenMirror>(myCamera, myOn && myNewOn);
}

}  // namespace Tavro::TechArt
