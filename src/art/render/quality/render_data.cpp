#include "art/render/quality/render_data.h"

namespace Tavro::TechArt {

void ShapeType::Describe(Engine::Type<ShapeType>& type) {
    using Self = ShapeType;
    type.Field("Blob", &Self::Blob).Field("Square", &Self::Square).Field("Rect2L", &Self::Rect2L);
    type.Field("Rect4L", &Self::Rect4L);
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
    type.Field("Name", &Self::Name).Field("UvRect", &Self::UvRect);
}

void RenderData::Describe(Engine::Type<RenderData>& type) {
    using Self = RenderData;
    type.Field("DefaultRamp", &Self::DefaultRamp).Field("DefaultCubemap", &Self::DefaultCubemap);
    type.Field("RandomVectorForAO", &Self::RandomVectorForAO);
    type.Field("FakeShadow_PlaneMesh", &Self::FakeShadow_PlaneMesh);
    type.Field("FakeShadow_FastShadow", &Self::FakeShadow_FastShadow);
    type.Field("FakeShadow_ProjectorShadow", &Self::FakeShadow_ProjectorShadow);
    type.Field("FakeShadowMaterial", &Self::FakeShadowMaterial);
    type.Field("UseCustomFakeShadow", &Self::UseCustomFakeShadow);
    type.Field("CustomFakeShadowMaterial", &Self::CustomFakeShadowMaterial);
    type.Field("CustomFakeShadowRects", &Self::CustomFakeShadowRects);
}

}  // namespace Tavro::TechArt
