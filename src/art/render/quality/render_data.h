#pragma once

#include <string>
#include <vector>

#include "engine/core/template.h"
#include "engine/core/type_registry.h"
#include "engine/render/material.h"

namespace Tavro::TechArt {

TAVRO_ENUM(ShadowShape, int32_t, Blob, Square, Rect2L, Rect4L)

/// The templates of one kind of fake shadow.
struct ShapeType {
    Engine::Asset<Engine::Template> Blob, Square, Rect2L, Rect4L;

    const Engine::Asset<Engine::Template>& Of(ShadowShape shape) const;

    static void Describe(Engine::Type<ShapeType>& type);
};

/// One picture of the atlas of shadows.
struct ShadowAtlasUV {
    std::string Name;
    Engine::Rect UvRect;

    static void Describe(Engine::Type<ShadowAtlasUV>& type);
};

/// The textures, materials and shapes that the look of every scene falls back on.
class RenderData : public Engine::Described {
public:
    Engine::Asset<Engine::Texture> DefaultRamp, DefaultCubemap, RandomVectorForAO;
    ShapeType FakeShadow_PlaneMesh, FakeShadow_FastShadow, FakeShadow_ProjectorShadow;
    Engine::Asset<Engine::Material> FakeShadowMaterial, CustomFakeShadowMaterial;
    bool UseCustomFakeShadow = false;
    std::vector<ShadowAtlasUV> CustomFakeShadowRects;

    static void Describe(Engine::Type<RenderData>& type);
};

}  // namespace Tavro::TechArt
