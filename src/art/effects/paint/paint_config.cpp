/*
 * Lists the paint configuration's texture scale, mix shaders and layer switches as fields for the
 * type registry.
 */
#include "art/effects/paint/paint_config.h"

namespace Tavro::TechArt {

void ZorpPaintConfig::Describe(Engine::Type<ZorpPaintConfig>& type) {
    using T = ZorpPaintConfig;
    type.Fields(TAVRO_MEMBERS(T, RenderTextureSizeScale, MixDiffuseShader, MixNormalShader, MixSpecularShader,
                              UsePaintDiffuse, UsePaintNormal, UsePaintSpecular));
}

}  // namespace Tavro::TechArt
