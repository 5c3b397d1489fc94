#pragma once

#include <string>

#include "art/effects/paint/paint_config.h"
#include "engine/render/renderer.h"

namespace Tavro::TechArt {

/// Lets brushes paint into textures of a model, by its second texture coordinates. It stands beside the collider.
class ZorpPaintCanvas final : public Engine::Component {
public:
    bool IsPaintDiffuse = true, IsPaintNormal = false, IsPaintSpecular = false;
    Engine::Ref<Engine::Renderer> UserRenderer;
    float AdjustBrushSize = 1;
    std::string DiffuseMapProperty = "_DecalMainTex", NormalMapProperty = "_DecalBumpMap";
    std::string SpecularMapProperty = "_DecalSpecTex";
    Engine::Vec2 DiffuseMapSize{256}, NormalMapSize{256}, SpecularMapSize{256};

    /// The game's one configuration: loaded when it is first asked for, and kept. None when there is no such file.
    static const Engine::Asset<ZorpPaintConfig>& userConfig();

    /// One stroke: the layer goes through the brush's material. Nothing happens on a layer that isn't painted here.
    void Paint(PaintLayer layer, const Engine::Material& brush);
    void PaintDiffuse(const Engine::Material& brush) { Paint(DiffuseLayer, brush); }
    void PaintNormal(const Engine::Material& brush) { Paint(NormalLayer, brush); }
    void PaintSpecular(const Engine::Material& brush) { Paint(SpecularLayer, brush); }

    // Each gives a painted layer a new target with the texture that it started with.
    void SetupDif() { Setup(_layers[DiffuseLayer], DiffuseMapSize); }
    void SetupNr() { Setup(_layers[NormalLayer], NormalMapSize); }
    void SetupSpec() { Setup(_layers[SpecularLayer], SpecularMapSize); }
    /// Takes all strokes back.
    void Clear();

    static void Describe(Engine::Type<ZorpPaintCanvas>& type);

private:
    struct Layer {
        Engine::ValueId Id{0};
        Engine::Asset<Engine::Texture> Start;  // none where the layer isn't painted
        Engine::Asset<Engine::Texture> Target;
    };

    void OnCreate() override;
    void Setup(Layer& layer, const Engine::Vec2& size);

    Engine::Asset<Engine::Material> _matNow;
    ByPaintLayer<Layer> _layers;
};

}  // namespace Tavro::TechArt
