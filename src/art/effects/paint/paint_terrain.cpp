/*
 * Copies the textures, flow speeds and flow switches of two further ground layers into the
 * materials of a group of canvases. Setup hands each canvas renderer's own material to
 * ChangeMatMap, which goes by the start of the shader's name. The members count these layers from
 * 2 but the shader's properties from 1, so Layer2 goes to the names ending in 1 and Layer3 to
 * those ending in 2.
 */
#include "art/effects/paint/paint_terrain.h"

namespace Tavro::TechArt {

void ZorpPaintTerrainCtrl::Describe(Engine::Type<ZorpPaintTerrainCtrl>& type) {
    using T = ZorpPaintTerrainCtrl;
    type.Fields(TAVRO_MEMBERS(T, AutoSetupOnStart, PaintCanvasGroup, Layer2UseVectorMap, Layer2VectorParam,
                              Layer2VectorMap, Layer2DifMap, Layer2Nrmap, Layer2SpecMap, Layer3UseVectorMap,
                              Layer3VectorParam, Layer3VectorMap, Layer3DifMap, Layer3Nrmap, Layer3SpecMap));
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
    // A flow switch is both a number and a shader keyword. They are set together so that they
    // agree, and neither is touched on a material without the number.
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
