/*
 * Brings a scene's look into the renderer. SetUpScene chooses the camera, hangs sky and effect
 * templates on an object that follows it, and then calls SwitchQualityAndSetGlobal, which can also
 * be called alone when the quality changes. That one loads the record of the quality level into
 * the shared QualityState, and the shader globals, shader level, post effects and colour
 * adjustments that follow build on it. The flag myNewOn, passed down the whole way, says whether
 * missing components may be added or only present ones updated.
 */
#include "art/render/quality/art_scene_manager.h"

#include "art/components/motions/pos_constraint.h"
#include "art/render/global_mix/mix_global_adjust.h"
#include "art/render/quality/quality_state.h"
#include "art/render/quality/render_data.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"
#include "engine/render/renderer.h"
#include "framework/debug_logger.h"
#include "framework/material_extension.h"
#include "framework/object_extension.h"

namespace Tavro::TechArt {

using Engine::Vec4;

void ArtSceneManager::PropColor::Describe(Engine::Type<PropColor>& type) {
    type.Fields(TAVRO_MEMBERS(PropColor, PropName, ColorVal));
}

void ArtSceneManager::PropFloat::Describe(Engine::Type<PropFloat>& type) {
    type.Fields(TAVRO_MEMBERS(PropFloat, PropName, FloatVal));
}

void ArtSceneManager::PropVector::Describe(Engine::Type<PropVector>& type) {
    type.Fields(TAVRO_MEMBERS(PropVector, PropName, VectorVal));
}

void ArtSceneManager::Describe(Engine::Type<ArtSceneManager>& type) {
    using Self = ArtSceneManager;
    type.Inherit<OcclusionSettings>().Inherit<FogSettings>().Inherit<DofSettings>();
    type.Fields(TAVRO_MEMBERS(
        Self, UseCustomPlayerCamera, CustomPlayerCamera, UseCustomPostEffectCamera, CustomPostEffectCamera,
        UseCustomAoCamera, CustomAoCamera, UseCustomSunCamera, CustomSunCamera, UseCustomFogCamera, CustomFogCamera,
        UseCustomDofCamera, CustomDofCamera, CustomColorGroup, CustomFloatGroup, CustomVectorGroup, FakeShadowColor,
        CustShadowColor, EnvShadeColor, ModelShadeColor, GlobalEffectAdjust, GlobalModelAdjust, GlobalEnvAdjust,
        GlobalSkyAdjust, EffectAdjustParam, ModelAdjustParam, LmpScaleAddContrast, SkyAdjustParam, UseOverrideDirectx11,
        OverridePhongAdjust, OverrideEdgeAdjust, RampMap, SkydomPrefab, GlobalEffectPrefab, SkyFollowCamOn, SkyFogHigh,
        SkyFogLow, WindForceDirection, WindForceScale, WindFrequency, WindVertVariantRatio, WindVertReturnRatio,
        AdjustColorBalance, Lut3dMap, GammaCorrection, BloomQuality, BloomIntensity, BloomThreshold, SourceFilterMin,
        BloomSampleCount, BloomSampleDistance, BloomColor, ObjBloomQuality, ObjBloomScale, ObjBloomRange,
        UseHsvAdjustObjBloom, HsvAdjustObjBloom, UseBlendAdjust, BlendAdjustVector, ObjBloomSampleCount, ObjBloomColor,
        UseNoDepthModeWhenDisable, DofAutoOnInStart, SunBlendMode, SunQuality, ForceSunDepthAsQuality, SunColor,
        SunShaftIntensity, SunShaftMask, SunShaftBlurSize, SunBlurSampleCount, ExposureQuality, MiddleGrey, MaxWhite,
        SceneShaderQuality, SceneGammaOn, SceneBloomOn, SceneColorBalanceOn, SceneRadialBlurOn, SceneMirrorOn,
        SceneDepthOfFieldOn, SceneSunShaftOn, SceneObjectBloomOn, SceneExposureOn, SceneAmbientOcclusionOn,
        SceneFogAdvOn, SceneMixGlobalAdjust, SceneLutColorOn));
    type.Operation("SwitchQualityAndSetGlobal", &Self::SwitchQualityAndSetGlobal);
    type.Operation("ClearLightmap", &Self::ClearLightmap);
}

ArtSceneManager::ArtSceneManager() {
    m_Radius = 0.35f;
    FadePower = 2;
}

void ArtSceneManager::SetUpScene() {
    // A custom camera is only remembered: the sky and effect templates are attached in the main
    // camera branch alone.
    if (UseCustomPlayerCamera && CustomPlayerCamera) {
        _userCam = CustomPlayerCamera;
    } else if (Engine::Camera* main = Engine::RenderSystem::Current().MainCamera()) {
        _userCam = main;
        // The root of an earlier call goes first, or a second SetUpScene would leave two skies.
        if (_skyRootCtrl) _skyRootCtrl->DestroyNow();
        AttachObjToCamera(SkydomPrefab.get(), GlobalEffectPrefab.get());
    } else {
        Framework::DebugLogger::LogWarning("Miss MainCamera or Null-CustomCamera!!!! ArtSceneManager Fail..");
    }
    // Runs even when no camera was found, since the shader globals and adjustments don't need one.
    SwitchQualityAndSetGlobal(true);
}

void ArtSceneManager::AttachObjToCamera(const Engine::Template* mySky, const Engine::Template* myEffect) {
    // With neither template there is nothing to carry, so no root is made.
    if (!mySky && !myEffect) return;
    _skyRootCtrl = Engine::SceneObject::Create("_PosConstraint_Root");
    _skyRootCtrl->MoveToScene(*Object().Scene());
    auto* follower = _skyRootCtrl->AddComponent<PosConstraint>();
    // The caller must have set _userCam by now, as it is dereferenced here.
    follower->TargetTfm = &_userCam->Object();
    follower->SetEnabled(true);
    if (mySky) mySky->Clone(_skyRootCtrl.Get());
    if (myEffect) myEffect->Clone(_skyRootCtrl.Get());
}

void ArtSceneManager::SwitchQualityAndSetGlobal(bool myNewOn) {
    // Comes first because the steps below read UserData and the adjust values that it loads.
    // Without a config nothing is applied at all.
    if (!GetQualityNow()) return;
    SetShaderGlobalValue();
    CheckOverrideShaderQuality(SceneShaderQuality, QualityState::Current().UserData->ShaderLevel);
    SetPostEffect(myNewOn);
    SetGlobalAdjust(myNewOn);
}

bool ArtSceneManager::GetQualityNow() {
    QualityState& state = QualityState::Current();
    state.LoadRecords();
    if (!state.UserConfig) return false;
    // This keeps the address of the record, not a copy, so it must be fetched again whenever the
    // quality level changes.
    state.UserData = &state.UserConfig->OfLevel(Engine::RenderSystem::Current().QualityLevel);
    state.MixGlobalAdjustOn = CheckOverrideBoolean(SceneMixGlobalAdjust, state.UserData->MixGlobalAdjust);
    _userGammaAdjust = state.UserConfig->UserGammaAdjust;
    _phongAdjust = state.UserConfig->Dx11PhongShapeAdjust;
    _edgeAdjust = state.UserConfig->Dx11DivideEdgeLengthAdjust;
    if (state.UserRenderInclude) SetupFakeShadow(*state.UserRenderInclude);
    return true;
}

void ArtSceneManager::SetupFakeShadow(const RenderData& myData) const {
    // Either material may be missing; both get the same colour.
    for (const auto& material : {myData.FakeShadowMaterial, myData.CustomFakeShadowMaterial}) {
        if (material) Framework::MaterialExtension::SetMainColor(*material, FakeShadowColor);
    }
}

void ArtSceneManager::SetShaderGlobalValue() {
    auto& renderer = Engine::RenderSystem::Current();
    Engine::ShaderValues& globals = renderer.Globals;
    globals.Set("_CustSkyFogHigh", SkyFogHigh);
    globals.Set("_CustSkyFogLow", SkyFogLow);
    // The two values are written as opposites, so exactly one of them is 1.
    globals.Set("SkyFollow_ON", SkyFollowCamOn ? 1 : 0);
    globals.Set("SkyFollow_OFF", SkyFollowCamOn ? 0 : 1);
    if (const auto& data = QualityState::Current().UserRenderInclude) {
        // The default fills only an empty field and then stays in it, so a ramp chosen for the
        // scene is never replaced.
        if (!RampMap) RampMap = data->DefaultRamp;
        if (!renderer.Reflection) renderer.Reflection = data->DefaultCubemap;
    }
    if (RampMap) globals.Set("_RampModelTex", RampMap);
    globals.Set("_ModelShadeColor", ModelShadeColor);
    // Normalizing a zero vector would divide by zero, so a calm direction is passed as it is.
    // Otherwise (3, 0, 4) becomes (0.6, 0, 0.8), with the scale in w.
    const bool isCalm = WindForceDirection == Engine::Vec3(0);
    globals.Set("_WindVector", Vec4(isCalm ? WindForceDirection : glm::normalize(WindForceDirection), WindForceScale));
    globals.Set("_WindData", Vec4(WindFrequency, WindVertVariantRatio, WindVertReturnRatio, 0));
    // Replaces what GetQualityNow took from the config, so it must stand after that call and
    // before the two values are published.
    if (UseOverrideDirectx11) {
        _phongAdjust = OverridePhongAdjust;
        _edgeAdjust = OverrideEdgeAdjust;
    }
    globals.Set("_PhongAdjust", _phongAdjust);
    globals.Set("_EdgeAdjust", _edgeAdjust);
}

void ArtSceneManager::CheckOverrideShaderQuality(CustOverrideShader myInput, ShaderQuality myDefault) {
    // The setting is an index into this table: 0 takes the project's level, 3 gives 300 and 5
    // gives 0. An index past the end also gives 0, as does a negative one, which turns into a huge
    // size_t.
    const std::array levels{static_cast<int>(myDefault), 200, 250, 300, 400, 0, 500, 600};
    const auto index = static_cast<size_t>(myInput);
    Engine::RenderSystem::Current().MaxShaderLevel = index < levels.size() ? levels[index] : 0;
}

void ArtSceneManager::SetGlobalAdjust(bool myNewOn) {
    auto& renderer = Engine::RenderSystem::Current();
    // The entries are picked by channel below, so their order must match the numbers of
    // MixChannel. The last one holds the fog as the renderer has it now.
    const GlobalLook look{{{GlobalEnvAdjust, {LmpScaleAddContrast, 0}},
                           {GlobalSkyAdjust, {SkyAdjustParam, 0}},
                           {GlobalModelAdjust, {ModelAdjustParam, 0}},
                           {GlobalEffectAdjust, {EffectAdjustParam, 0}},
                           {renderer.Fog.Tint, {renderer.Fog.Start, renderer.Fog.End, 0}}}};
    renderer.Globals.Set("_CustShadowColor", CustShadowColor);
    renderer.Globals.Set("_EnvShadeColor", EnvShadeColor);
    // Fog is left out, since its values were just read from the renderer itself.
    for (const MixChannel channel : {EnvChannel, SkyChannel, ModelChannel, EffectChannel})
        Publish(channel, look[channel]);
    // The scene's own properties are set after the built-in ones, so one with the same name wins.
    for (const PropFloat& prop : CustomFloatGroup)
        renderer.Globals.Set(prop.PropName, prop.FloatVal);
    for (const PropColor& prop : CustomColorGroup)
        renderer.Globals.Set(prop.PropName, prop.ColorVal);
    for (const PropVector& prop : CustomVectorGroup)
        renderer.Globals.Set(prop.PropName, prop.VectorVal);

    QualityState& state = QualityState::Current();
    // Everything above applies with or without mixing; from here on it is only about the mix
    // manager.
    if (!state.MixGlobalAdjustOn) return;
    if (myNewOn) Framework::GameObjectExtension::GetOrAddComponent<MixGlobalAdjustManager>(Object());
    // Looked up apart from the adding, so that a manager already there is found when myNewOn is
    // false too.
    state.NowMixManager = Object().Get<MixGlobalAdjustManager>();
    if (state.NowMixManager) {
        // It is disabled while it takes the look just published as its starting values.
        state.NowMixManager->SetEnabled(false);
        state.NowMixManager->Seed(look);
    } else if (myNewOn) {
        Framework::DebugLogger::LogWarning("Create MisGlobalAdjustManager Fail !!!");
    }
}

void ArtSceneManager::ClearLightmap() {
    for (Engine::Renderer* renderer : Object().GetAllInChildren<Engine::Renderer>())
        renderer->LightmapIndex = -1;
}

Engine::Colour ArtSceneManager::PowerColorRGB(const Engine::Colour& colour, float myPower) {
    // Only red, green and blue are raised, so with a power of 2 a channel of 0.5 becomes 0.25 and
    // alpha stays the same.
    return {glm::pow(Engine::Vec3(colour), Engine::Vec3(myPower)), colour.a};
}

bool ArtSceneManager::CheckOverrideBoolean(CustOverrideOn myInput, bool myDefault) {
    // Any setting other than Use_Project_Config and Force_On counts as off, whatever the project
    // says.
    return myInput == CustOverrideOn::Use_Project_Config ? myDefault : myInput == CustOverrideOn::Force_On;
}

}  // namespace Tavro::TechArt
