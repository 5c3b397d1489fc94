#include "art/effects/paint/paint_terrain.h"

namespace Tavro::TechArt {

void ZorpPaintTerrainCtrl::Describe(Engine::Type<ZorpPaintTerrainCtrl>& type) {
    using T = ZorpPaintTerrainCtrl;
    type.Field("AutoSetupOnStart", &T::AutoSetupOnStart).Field("PaintCanvasGroup", &T::PaintCanvasGroup);
    type.Field("Layer2UseVectorMap", &T::Layer2UseVectorMap).Field("Layer2VectorParam", &T::Layer2VectorParam);
    type.Field("Layer2VectorMap", &T::Layer2VectorMap).Field("Layer2DifMap", &T::Layer2DifMap);
    type.Field("Layer2Nrmap", &T::Layer2Nrmap).Field("Layer2SpecMap", &T::Layer2SpecMap);
    type.Field("Layer3UseVectorMap", &T::Layer3UseVectorMap).Field("Layer3VectorParam", &T::Layer3VectorParam);
    type.Field("Layer3VectorMap", &T::Layer3VectorMap).Field("Layer3DifMap", &T::Layer3DifMap);
    type.Field("Layer3Nrmap", &T::Layer3Nrmap).Field("Layer3SpecMap", &T::Layer3SpecMap);
    type.Operation("Setup", &T::Setup);
}

void ZorpPaintTerrainCtrl::Setup() {
    for (const auto& canvas : PaintCanvasGroup) {
        if (!canvas || !canvas->UserRenderer) continue;
        if (Engine::Material* material = canvas->UserRenderer->OwnMaterial()) ChangeMatMap(*material);
    }
}

void ZorpPaintTerrainCtrl::ChangeMatMap(Engine::Material& material) const {
    if (!material.Shader() || !material.Shader()->Name.starts_with("ZorpPaint/Canvas_Terrain")) return;
    const auto set = [&](Engine::ValueId id, Engine::ShaderValue value) {
        if (material.Has(id)) material.Set(id, std::move(value));
    };
    const auto setFlow = [&](Engine::ValueId id, Engine::ValueId keyword, bool isOn) {
        set(id, isOn ? 1.0f : 0.0f);
        if (material.Has(id)) material.SetKeyword(keyword, isOn);
    };
    setFlow("_UseVector1", "_USEVECTOR1_ON", Layer2UseVectorMap);
    set("_VectorSpeed1", Engine::Vec4(Layer2VectorParam, 0));
    set("_VectorTex1", Layer2VectorMap);
    set("_SplatTex1", Layer2DifMap);
    set("_NormalTex1", Layer2Nrmap);
    set("_SpecTex1", Layer2SpecMap);

    setFlow("_UseVector2", "_USEVECTOR2_ON", Layer3UseVectorMap);
    set("_VectorSpeed2", Engine::Vec4(Layer3VectorParam, 0));
    set("_VectorTex2", Layer3VectorMap);
    set("_SplatTex2", Layer3DifMap);
    set("_NormalTex2", Layer3Nrmap);
    set("_SpecTex2", Layer3SpecMap);
}

}  // namespace Tavro::TechArt
