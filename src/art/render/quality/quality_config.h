#pragma once

#include "engine/core/layers.h"
#include "engine/core/type_registry.h"

namespace Tavro::TechArt {

TAVRO_ENUM(ColorSpaceAdjust, int32_t, Gamma = 1, Linear = 2)
TAVRO_ENUM(ShaderQuality, int32_t, Unlit_200 = 200, Diffuse_250 = 250, Specular_300 = 300, NrSpecular_400 = 400,
           Directx11_500 = 500, Test_600 = 600)
TAVRO_ENUM(FakeShadowType, int32_t, None, PlaneMesh, FastShadow, ProjectorShadow)

/// What one quality level allows.
struct QualityData {
    ShaderQuality ShaderLevel = ShaderQuality::Unlit_200;
    FakeShadowType CustFakeShadowType = FakeShadowType::None;
    bool GammaCorrectionOn = false, BloomOn = false, ColorBalanceOn = false, ObjectBloomOn = false;
    bool LutColorGrade = false, RadialBlurOn = false, MirrorOn = false, MixGlobalAdjust = false;
    bool DetailAnimeOn = false, DepthOfFieldOn = false, SunShaftOn = false, AutoExposureCorrectionOn = false;
    bool AmbientOcclusionOn = false, FogAdvanceOn = false;

    static void Describe(Engine::Type<QualityData>& type);
};

/// The records of all quality levels, and what holds for every one of them.
class QualityConfig : public Engine::Described {
public:
    static constexpr int CustomizeLevel = 5;

    float UserGammaAdjust = 1;
    ColorSpaceAdjust PostEffectColorSpaceAdjust = ColorSpaceAdjust::Gamma;
    float Dx11PhongShapeAdjust = 1, Dx11DivideEdgeLengthAdjust = 1;
    float FakeShadowMeshHoverHight = 0.02f;
    float FastShadowMaxProjectionHight = 2;
    Engine::LayerMask FastShadowGroundColliderLayerMask{1};
    bool ShadowMeshAlignWorld = false;
    QualityData Quality_Fast, Quality_Low, Quality_Medium, Quality_High, Quality_Advance, Quality_Customize,
        Quality_CreatePlayer;

    /// Levels 0 to 6; any other counts as the nearest of those.
    const QualityData& OfLevel(int level) const;

    static void Describe(Engine::Type<QualityConfig>& type);
};

}  // namespace Tavro::TechArt
