#include "art/effects/paint/paint_config.h"

namespace Tavro::TechArt {

void ZorpPaintConfig::Describe(Engine::Type<ZorpPaintConfig>& type) {
    using T = ZorpPaintConfig;
    type.Field("RenderTextureSizeScale", &T::RenderTextureSizeScale).Field("MixDiffuseShader", &T::MixDiffuseShader);
    type.Field("MixNormalShader", &T::MixNormalShader).Field("MixSpecularShader", &T::MixSpecularShader);
    type.Field("UsePaintDiffuse", &T::UsePaintDiffuse).Field("UsePaintNormal", &T::UsePaintNormal);
    type.Field("UsePaintSpecular", &T::UsePaintSpecular);
}

}  // namespace Tavro::TechArt
