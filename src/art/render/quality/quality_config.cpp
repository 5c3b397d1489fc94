#include "art/render/quality/quality_config.h"

#include <algorithm>
#include <array>

namespace Tavro::TechArt {

void QualityData::Describe(Engine::Type<QualityData>& type) {
    using Self = QualityData;
    type.Fields(TAVRO_MEMBERS(Self, ShaderLevel, CustFakeShadowType, GammaCorrectionOn, BloomOn, ColorBalanceOn,
                              ObjectBloomOn, LutColorGrade, RadialBlurOn, MirrorOn, MixGlobalAdjust, DetailAnimeOn,
                              DepthOfFieldOn, SunShaftOn, AutoExposureCorrectionOn, AmbientOcclusionOn, FogAdvanceOn));
}

void QualityConfig::Describe(Engine::Type<QualityConfig>& type) {
    using Self = QualityConfig;
    type.Fields(TAVRO_MEMBERS(Self, UserGammaAdjust, PostEffectColorSpaceAdjust, Dx11PhongShapeAdjust,
                              Dx11DivideEdgeLengthAdjust, FakeShadowMeshHoverHight, FastShadowMaxProjectionHight,
                              FastShadowGroundColliderLayerMask, ShadowMeshAlignWorld, Quality_Fast, Quality_Low,
                              Quality_Medium, Quality_High, Quality_Advance, Quality_Customize, Quality_CreatePlayer));
}

const QualityData& QualityConfig::OfLevel(int level) const {
    const std::array records{&Quality_Fast,    &Quality_Low,       &Quality_Medium,      &Quality_High,
                             &Quality_Advance, &Quality_Customize, &Quality_CreatePlayer};
    return *records[std::min(static_cast<size_t>(std::max(level, 0)), records.size() - 1)];
}

}  // namespace Tavro::TechArt
