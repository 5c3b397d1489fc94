#pragma once

#include "art/render/post_effects/post_effect.h"

namespace Tavro::TechArt {

/// What the scene's manager and the effect both have of the fog.
struct FogSettings {
    CustFogMode UserFogMode = CustFogMode::AbsoluteYAndDistance;
    float FogNearDistance = 20, FogStartHeight = 0, FogHeightScale = 100;
    float GlobalFogDensity = 0.8f;  // in hundredths for each unit of length
    Engine::Colour GlobalFogColor{0.5f, 0.5f, 0.5f, 1};

    static void Describe(Engine::Type<FogSettings>& type);
};

/// Fog by height and distance, from the camera's depth. Its optics are taken at set-up, its place in each frame.
class PostEffectFogAdvance final : public PostEffect, public FogSettings {
public:
    bool UseDepthNormal = false;
    Engine::Ref<Engine::Camera> CustomFogCamera;

    PostEffectFogAdvance();
    bool ReadsDepth() const override { return true; }
    void OnRenderImage(Source source, Destination destination) override;
    static void Describe(Engine::Type<PostEffectFogAdvance>& type);

private:
    bool SetUp() override;
    /// The z of each corner of its quad is the row of "_FrustumCornersWS" that holds the corner's ray.
    void CustomGraphicsBlit(Source mySource, Destination myDest, const Engine::Material& myMat, int myPass) const;

    Engine::Mesh _quad;
    Engine::Ref<Engine::SceneObject> _camTfm;
    Engine::Vec3 _farCorner{0};  // the upper right one, in the camera's space
    int _passID = 0;
};

/// Shafts of light from where a sun stands in the picture, wherever nothing hides the sky.
class PostEffectSunShaft final : public PostEffect {
public:
    MapResolution SunQuality = MapResolution::Medium;
    ShaftsScreenBlendMode screenBlendMode = ShaftsScreenBlendMode::Screen;
    bool ForceSunDepthAsQuality = true;  // else the mask has full size
    Engine::Ref<Engine::SceneObject> SunTransform;
    Engine::Colour SunColor{1};
    float SunBlurSize = 2.5f;
    int SunBlurSampleCount = 2;
    float SunShaftIntensity = 1.15f, MaxStretchRatio = 1;
    bool UseDepthNormal = false;
    Engine::Ref<Engine::Camera> CustomSunCamera;

    PostEffectSunShaft() : PostEffect("Hidden/PostEffect/SunShafts") {}
    bool ReadsDepth() const override { return true; }
    void OnRenderImage(Source source, Destination destination) override;
    static void Describe(Engine::Type<PostEffectSunShaft>& type);

private:
    bool SetUp() override;
    void UpdateSunValue_Dynamic();

    int _passID = 0, _divideMap = 1, _subDivideCount = 1;
    float _offsetPixel = 1;
};

}  // namespace Tavro::TechArt
