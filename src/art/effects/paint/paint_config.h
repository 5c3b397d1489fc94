#pragma once

#include <array>

#include "engine/core/type_registry.h"
#include "engine/render/shader.h"

namespace Tavro::TechArt {

/// The textures of a model that can be painted, in the order in which a stroke reaches them.
enum PaintLayer : size_t { DiffuseLayer, NormalLayer, SpecularLayer, PaintLayerCount };
template <class T>
using ByPaintLayer = std::array<T, PaintLayerCount>;

/// What all canvases and brushes go by.
class ZorpPaintConfig final : public Engine::Described {
public:
    float RenderTextureSizeScale = 1;
    Engine::Asset<Engine::Shader> MixDiffuseShader, MixNormalShader, MixSpecularShader;
    bool UsePaintDiffuse = true, UsePaintNormal = false, UsePaintSpecular = false;

    static void Describe(Engine::Type<ZorpPaintConfig>& type);
};

}  // namespace Tavro::TechArt
