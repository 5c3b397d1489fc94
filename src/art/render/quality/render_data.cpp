#include "art/render/quality/render_data.h"

namespace Tavro::TechArt {

void ShapeType::Describe(Engine::Type<ShapeType>& type) {
    using Self = ShapeType;
    type.Fields(TAVRO_MEMBERS(Self, Blob, Square, Rect2L, Rect4L));
}

const Engine::Asset<Engine::Template>& ShapeType::Of(ShadowShape shape) const {
    switch (shape) {
        case ShadowShape::Square: return Square;
        case ShadowShape::Rect2L: return Rect2L;
        case ShadowShape::Rect4L: return Rect4L;
        default: return Blob;
    }
}

void ShadowAtlasUV::Describe(Engine::Type<ShadowAtlasUV>& type) {
    using Self = ShadowAtlasUV;
    type.Fields(TAVRO_MEMBERS(Self, Name, UvRect));
}

void RenderData::Describe(Engine::Type<RenderData>& type) {
    using Self = RenderData;
    type.Fields(TAVRO_MEMBERS(Self, DefaultRamp, DefaultCubemap, RandomVectorForAO, FakeShadow_PlaneMesh,
                              FakeShadow_FastShadow, FakeShadow_ProjectorShadow, FakeShadowMaterial,
                              UseCustomFakeShadow, CustomFakeShadowMaterial, CustomFakeShadowRects));
}

}  // namespace Tavro::TechArt
