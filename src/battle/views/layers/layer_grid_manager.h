#pragma once

#include <optional>
#include <span>
#include <vector>

#include "engine/render/renderer.h"

namespace Tavro::TechArt {

/// On a layer, beside its mesh: the first and the last vertex of each cell.
class LayerGridData : public Engine::Component {
public:
    std::vector<int32_t> IdStartGroup, IdEndGroup;

    static void Describe(Engine::Type<LayerGridData>& type);
};

/// Shows, hides and tints the cells of ready-made meshes, the layers. A hidden cell has all its vertices in one point,
/// and keeps its colour. A layer or cell that doesn't exist is passed over.
class LayerGridManager : public Engine::Component {
public:
    using Cells = std::span<const int32_t>;
    /// None leaves the colour as it is.
    using Tint = std::optional<Engine::Colour32>;

    /// A layer's id is its place here.
    std::vector<Engine::Ref<LayerGridData>> UserLayerGridData;
    Engine::Vec3 HiddenVertPos{0};

    /// Gives each layer a mesh of its own, all white.
    void Initialize();
    static std::vector<Engine::Colour32> RefreshVertexColor(size_t myNN) { return {myNN, {255, 255, 255}}; }

    void Show1Grid1Layer(int32_t myPosId, int32_t myLayerId, Tint myColor = {}) {
        ShowGroupGrid1Layer({&myPosId, 1}, myLayerId, myColor);
    }
    void Hide1Grid1Layer(int32_t myPosId, int32_t myLayerId) { HideGroupGrid1Layer({&myPosId, 1}, myLayerId); }
    void SetColor1Grid1Layer(int32_t myPosId, int32_t myLayerId, Engine::Colour32 myColor) {
        SetColorGroupGrid1Layer({&myPosId, 1}, myLayerId, myColor);
    }

    void ShowGroupGrid1Layer(Cells myArPosId, int32_t myLayerId, Tint myColor = {}) {
        Change(myLayerId, myArPosId, true, myColor);
    }
    void HideGroupGrid1Layer(Cells myArPosId, int32_t myLayerId) { Change(myLayerId, myArPosId, false, {}); }
    void SetColorGroupGrid1Layer(Cells myArPosId, int32_t myLayerId, Engine::Colour32 myColor) {
        Change(myLayerId, myArPosId, {}, myColor);
    }

    // These also reach vertices that belong to no cell.
    void ShowAllGrid1Layer(int32_t myLayerId, Tint myColor = {}) { Change(myLayerId, {}, true, myColor); }
    void HideAllGrid1Layer(int32_t myLayerId) { Change(myLayerId, {}, false, {}); }
    void SetColorAllGrid1Layer(int32_t myLayerId, Engine::Colour32 myColor) { Change(myLayerId, {}, {}, myColor); }

    static void Describe(Engine::Type<LayerGridManager>& type);

private:
    struct Layer {
        Engine::Asset<Engine::Mesh> Mesh;
        std::vector<Engine::Vec3> Authored;
        std::vector<int32_t> IdStartGroup, IdEndGroup;
    };

    void OnCreate() override { Initialize(); }
    /// Without cells, the whole layer.
    void Change(int32_t layerId, std::optional<Cells> cells, std::optional<bool> isShown, Tint tint);

    std::vector<Layer> _layers;
};

}  // namespace Tavro::TechArt
