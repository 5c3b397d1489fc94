/*
 * Edits mesh vertices in place to change what a layer shows. Initialize fills _layers with one
 * entry per UserLayerGridData element, including a copy of the original positions, and Change
 * later restores from that copy.
 */
#include "battle/views/layers/layer_grid_manager.h"

#include <algorithm>

namespace Tavro::TechArt {

void LayerGridData::Describe(Engine::Type<LayerGridData>& type) {
    type.Fields(TAVRO_MEMBERS(LayerGridData, IdStartGroup, IdEndGroup));
}

void LayerGridManager::Describe(Engine::Type<LayerGridManager>& type) {
    type.Fields(TAVRO_MEMBERS(LayerGridManager, UserLayerGridData, HiddenVertPos));
}

void LayerGridManager::Initialize() {
    _layers.clear();
    for (const auto& data : UserLayerGridData) {
        Layer& layer = _layers.emplace_back();
        auto* holder = data ? data->Object().Get<Engine::MeshRenderer>() : nullptr;
        // The empty entry stays in the list so that the layers after it keep their ids; having no
        // vertices, it is unaffected by Change.
        if (!holder || !holder->OwnMesh()) continue;
        layer = {holder->SharedMesh(), holder->OwnMesh()->Positions.Read(), data->IdStartGroup, data->IdEndGroup};
        layer.Mesh->Colours = RefreshVertexColor(layer.Authored.size());
    }
}

void LayerGridManager::Change(int32_t layerId, std::optional<Cells> cells, std::optional<bool> isShown, Tint tint) {
    // A negative id turns into a huge size_t, so this one test also rejects -1.
    if (static_cast<size_t>(layerId) >= _layers.size()) return;
    Layer& layer = _layers[static_cast<size_t>(layerId)];
    const auto change = [&](size_t first, size_t end) {
        for (size_t vertex = first; vertex < std::min(end, layer.Authored.size()); ++vertex) {
            if (isShown) layer.Mesh->Positions.Write()[vertex] = *isShown ? layer.Authored[vertex] : HiddenVertPos;
            if (tint) layer.Mesh->Colours.Write()[vertex] = *tint;
        }
    };
    if (!cells) return change(0, layer.Authored.size());
    for (const int32_t id : *cells) {
        const auto cell = static_cast<size_t>(id);
        // The stored last vertex is inclusive, hence the + 1: a cell from 4 to 7 changes vertices
        // 4, 5, 6 and 7.
        if (cell < std::min(layer.IdStartGroup.size(), layer.IdEndGroup.size()))
            change(static_cast<size_t>(layer.IdStartGroup[cell]), static_cast<size_t>(layer.IdEndGroup[cell] + 1));
    }
}

}  // namespace Tavro::TechArt
