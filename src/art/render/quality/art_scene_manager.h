#pragma once

#include <string>
#include <vector>

#include "art/render/post_effects/ambient_occlusion.h"
#include "art/render/post_effects/atmosphere.h"
#include "art/render/post_effects/blur.h"
#include "art/render/quality/quality_config.h"
#include "engine/core/template.h"

namespace Tavro::TechArt {

class RenderData;

/// What a scene says to a switch of the quality record.
TAVRO_ENUM(CustOverrideOn, int32_t, Use_Project_Config, Force_On, Force_Off)
TAVRO_ENUM(CustOverrideShader, int32_t, Use_Project_Config, Force_Unlit_200, Force_Diffuse_250, Force_Specular_300,
           Force_NrSpecular_400, Force_Directx11_500 = 6, Force_Test_600)

/// The look of a scene; there is one in it. When it starts it picks the record of the renderer's quality level, hands
/// the scene's values to all shaders and sets up the camera's post effects. Nothing is undone when it goes.
class ArtSceneManager final : public Engine::Component,
                              public OcclusionSettings,
                              public FogSettings,
                              public DofSettings {
public:
    struct PropColor {
        std::string PropName;
        Engine::Colour ColorVal{0};
        static void Describe(Engine::Type<PropColor>& type);
    };
    struct PropFloat {
        std::string PropName;
        float FloatVal = 0;
        static void Describe(Engine::Type<PropFloat>& type);
    };
    struct PropVector {
        std::string PropName;
        Engine::Vec4 VectorVal{0};
        static void Describe(Engine::Type<PropVector>& type);
    };

    // Cameras other than the main one.
    bool UseCustomPlayerCamera = false, UseCustomPostEffectCamera = false, UseCustomAoCamera = false;
    bool UseCustomSunCamera = false, UseCustomFogCamera = false, UseCustomDofCamera = false;
    Engine::Ref<Engine::Camera> CustomPlayerCamera, CustomPostEffectCamera, CustomAoCamera;
    Engine::Ref<Engine::Camera> CustomSunCamera, CustomFogCamera, CustomDofCamera;

    // For all shaders.
    std::vector<PropColor> CustomColorGroup;
    std::vector<PropFloat> CustomFloatGroup;
    std::vector<PropVector> CustomVectorGroup;
    Engine::Colour FakeShadowColor{0, 0, 0, 1}, CustShadowColor{0, 0, 0, 1};
    Engine::Colour EnvShadeColor{0, 0, 0, 1}, ModelShadeColor{0, 0, 0, 1};
    Engine::Colour GlobalEffectAdjust{0.5f}, GlobalModelAdjust{0.5f}, GlobalEnvAdjust{0.5f}, GlobalSkyAdjust{0.5f};
    Engine::Vec2 EffectAdjustParam{1, 0}, ModelAdjustParam{1, 0}, LmpScaleAddContrast{1, 0}, SkyAdjustParam{1, 0};
    bool UseOverrideDirectx11 = false;
    float OverridePhongAdjust = 1, OverrideEdgeAdjust = 1;

    // Sky and wind. The two templates follow the camera.
    Engine::Asset<Engine::Texture> RampMap;
    Engine::Asset<Engine::Template> SkydomPrefab, GlobalEffectPrefab;
    bool SkyFollowCamOn = true;
    float SkyFogHigh = 1, SkyFogLow = 0;
    Engine::Vec3 WindForceDirection{1, 0, 1};
    float WindForceScale = 3, WindFrequency = 1, WindVertVariantRatio = 0.05f, WindVertReturnRatio = 0.2f;

    // The post effects, besides those whose settings it inherits.
    Engine::Colour AdjustColorBalance{0.5f, 0.5f, 0.5f, 1};
    Engine::Asset<Engine::Texture> Lut3dMap;
    float GammaCorrection = 1;

    MapResolution BloomQuality = MapResolution::Medium;
    float BloomIntensity = 0.5f, BloomThreshold = 3, SourceFilterMin = 0.5f, BloomSampleDistance = 1;
    int BloomSampleCount = 2;
    Engine::Colour BloomColor{1};

    MapResolution ObjBloomQuality = MapResolution::Medium;
    float ObjBloomScale = 0.5f, ObjBloomRange = 1;
    bool UseHsvAdjustObjBloom = false, UseBlendAdjust = false;
    Engine::Vec3 HsvAdjustObjBloom{0}, BlendAdjustVector{0.5f};
    int ObjBloomSampleCount = 2;
    Engine::Colour ObjBloomColor{1};

    bool UseNoDepthModeWhenDisable = true;
    bool DofAutoOnInStart = true;  // else a DofCtrl switches it on

    ShaftsScreenBlendMode SunBlendMode = ShaftsScreenBlendMode::Screen;
    MapResolution SunQuality = MapResolution::Medium;
    bool ForceSunDepthAsQuality = true;
    Engine::Colour SunColor{1};
    float SunShaftIntensity = 1.5f, SunShaftMask = 0.3f, SunShaftBlurSize = 2;
    int SunBlurSampleCount = 2;

    QualityResolution ExposureQuality = QualityResolution::Low;
    float MiddleGrey = 0.45f, MaxWhite = 1;

    // Where this scene differs from the quality record; at first nowhere.
    CustOverrideShader SceneShaderQuality{};
    CustOverrideOn SceneGammaOn{}, SceneBloomOn{}, SceneColorBalanceOn{}, SceneRadialBlurOn{}, SceneMirrorOn{};
    CustOverrideOn SceneDepthOfFieldOn{}, SceneSunShaftOn{}, SceneObjectBloomOn{}, SceneExposureOn{};
    CustOverrideOn SceneAmbientOcclusionOn{}, SceneFogAdvOn{}, SceneMixGlobalAdjust{}, SceneLutColorOn{};

    ArtSceneManager();

    /// What it does when it starts: hangs the sky on the player's camera, then refreshes everything.
    void SetUpScene();
    /// The whole refresh, for the quality level as it is now. `myNewOn` allows it to add the components that are
    /// missing.
    void SwitchQualityAndSetGlobal(bool myNewOn);

    /// No renderer below it has a baked light map any more.
    void ClearLightmap();
    static Engine::Colour PowerColorRGB(const Engine::Colour& colour, float myPower);
    static bool CheckOverrideBoolean(CustOverrideOn myInput, bool myDefault);

    static void Describe(Engine::Type<ArtSceneManager>& type);

private:
    void OnStart() override { SetUpScene(); }

    void AttachObjToCamera(const Engine::Template* mySky, const Engine::Template* myEffect);
    bool GetQualityNow();
    void SetupFakeShadow(const RenderData& myData) const;
    void SetShaderGlobalValue();
    static void CheckOverrideShaderQuality(CustOverrideShader myInput, ShaderQuality myDefault);
    void SetGlobalAdjust(bool myNewOn);

    // In art_scene_effects.cpp.
    void SetPostEffect(bool myNewOn);
    bool CheckCameraDepthNr(const Engine::Camera& myCam, bool myAoOn) const;
    void SetValueForAO(Engine::Camera& myCamera, bool myOn, bool myNewOn);
    void SetValueForColorBalance(Engine::Camera& myCamera, bool myOn, bool myNewOn);
    void SetValueForLutColorGrade(Engine::Camera& myCamera, bool myOn, bool myNewOn);
    void SetValueForObjBloom(Engine::Camera& myCamera, bool myOn, bool myNewOn);
    void SetValueForBloom(Engine::Camera& myCamera, bool myOn, bool myNewOn);
    void SetValueForExporsure(Engine::Camera& myCamera, bool myOn, bool myNewOn);
    void SetValueForSunShaft(Engine::Camera& myCamera, bool myOn, bool myNewOn, bool myAoOn);
    void SetValueForFogAdv(Engine::Camera& myCamera, bool myOn, bool myNewOn, bool myAoOn);
    void SetValueForDepthOfField(Engine::Camera& myCamera, bool myOn, bool myNewOn, bool myAoOn);
    static void SetValueForRadialBlur(Engine::Camera& myCamera, bool myOn, bool myNewOn);
    void SetValueForGamma(Engine::Camera& myCamera, bool myOn, bool myNewOn);
    static void SetValueForScreenMirror(Engine::Camera& myCamera, bool myOn, bool myNewOn);

    float _userGammaAdjust = 1, _phongAdjust = 1, _edgeAdjust = 1;
    Engine::Ref<Engine::Camera> _nowAoCam, _userCam;
    Engine::Ref<Engine::SceneObject> _skyRootCtrl;
};

}  // namespace Tavro::TechArt
