#include "art/render/quality/quality_config.h"

#include <algorithm>
#include <array>

namespace Tavro::TechArt {

void QualityData::Describe(Engine::Type<QualityData>& type) {
    using Self = QualityData;
    type.Field("ShaderLevel", &Self::ShaderLevel).Field("CustFakeShadowType", &Self::CustFakeShadowType);
    type.Field("GammaCorrectionOn", &Self::GammaCorrectionOn).Field("BloomOn", &Self::BloomOn);
    type.Field("ColorBalanceOn", &Self::ColorBalanceOn).Field("ObjectBloomOn", &Self::ObjectBloomOn);
    type.Field("LutColorGrade", &Self::LutColorGrade).Field("RadialBlurOn", &Self::RadialBlurOn);
    type.Field("MirrorOn", &Self::MirrorOn).Field("MixGlobalAdjust", &Self::MixGlobalAdjust);
    type.Field("DetailAnimeOn", &Self::DetailAnimeOn).Field("DepthOfFieldOn", &Self::DepthOfFieldOn);
    type.Field("SunShaftOn", &Self::SunShaftOn).Field("AutoExposureCorrectionOn", &Self::AutoExposureCorrectionOn);
    type.Field("AmbientOcclusionOn", &Self::AmbientOcclusionOn).Field("FogAdvanceOn", &Self::FogAdvanceOn);
}

void QualityConfig::Describe(Engine::Type<QualityConfig>& type) {
    using Self = QualityConfig;
    type.Field("UserGammaAdjust", &Self::UserGammaAdjust);
    type.Field("PostEffectColorSpaceAdjust", &Self::PostEffectColorSpaceAdjust);
    type.Field("Dx11PhongShapeAdjust", &Self::Dx11PhongShapeAdjust);
    type.Field("Dx11DivideEdgeLengthAdjust", &Self::Dx11DivideEdgeLengthAdjust);
    type.Field("FakeShadowMeshHoverHight", &Self::FakeShadowMeshHoverHight);
    type.Field("FastShadowMaxProjectionHight", &Self::FastShadowMaxProjectionHight);
    type.Field("FastShadowGroundColliderLayerMask", &Self::FastShadowGroundColliderLayerMask);
    type.Field("ShadowMeshAlignWorld", &Self::ShadowMeshAlignWorld).Field("Quality_Fast", &Self::Quality_Fast);
    type.Field("Quality_Low", &Self::Quality_Low).Field("Quality_Medium", &Self::Quality_Medium);
    type.Field("Quality_High", &Self::Quality_High).Field("Quality_Advance", &Self::Quality_Advance);
    type.Field("Quality_Customize", &Self::Quality_Customize);
    type.Field("Quality_CreatePlayer", &Self::Quality_CreatePlayer);
}

const QualityData& QualityConfig::OfLevel(int level) const {
    const std::array records{&Quality_Fast,    &Quality_Low,       &Quality_Medium,      &Quality_High,
                             &Quality_Advance, &Quality_Customize, &Quality_CreatePlayer};
    return *records[std::min(static_cast<size_t>(std::max(level, 0)), records.size() - 1)];
}

}  // namespace Tavro::TechArt
