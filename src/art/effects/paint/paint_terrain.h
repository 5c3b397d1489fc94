#pragma once

#include <vector>

#include "art/effects/paint/paint_canvas.h"

namespace Tavro::TechArt {

/// Gives the canvases of a terrain the two further layers of ground that their paint uncovers.
class ZorpPaintTerrainCtrl final : public Engine::Component {
public:
    bool AutoSetupOnStart = true;
    std::vector<Engine::Ref<ZorpPaintCanvas>> PaintCanvasGroup;
    bool Layer2UseVectorMap = false, Layer3UseVectorMap = false;  // whether the layer flows
    Engine::Vec3 Layer2VectorParam{0}, Layer3VectorParam{0};
    Engine::Asset<Engine::Texture> Layer2VectorMap, Layer2DifMap, Layer2Nrmap, Layer2SpecMap;
    Engine::Asset<Engine::Texture> Layer3VectorMap, Layer3DifMap, Layer3Nrmap, Layer3SpecMap;

    void Setup();
    /// Only for a material of the terrain's shader, and only the values that it has.
    void ChangeMatMap(Engine::Material& material) const;

    static void Describe(Engine::Type<ZorpPaintTerrainCtrl>& type);

private:
    void OnStart() override {
        if (AutoSetupOnStart) Setup();
    }
};

}  // namespace Tavro::TechArt
