/*
 * Each frame, takes the lit cells down towards 0 and writes their brightness into Uv2 of the mesh
 * on the same object; without that mesh, they wait at the brightness they have.
 */
#include "battle/views/field/cell_flash.h"

#include <algorithm>

#include "battle/session/battle_agent.h"
#include "engine/render/renderer.h"
#include "foundation/clock.h"

namespace Tavro::Gameplay::Halvane {

void CellFlash::Describe(Engine::Type<CellFlash>& type) { type.Fields(TAVRO_MEMBERS(CellFlash, _seconds)); }

void CellFlash::OnLateUpdate() {
    const auto* renderer = _brightness.empty() ? nullptr : Object().Get<Engine::MeshRenderer>();
    const auto mesh = renderer ? renderer->SharedMesh() : nullptr;
    if (!mesh) return;
    auto& flashes = mesh->Uv2.Write();
    flashes.resize(mesh->Positions.Count());
    // Vertices per cell, so the mesh must hold GridTotalNum equal elements: 2400 vertices over 600
    // cells give 4, and element 10 starts at 40.
    const size_t corners = flashes.size() / static_cast<size_t>(BattleRules::Get().GridTotalNum);
    const float fading = Foundation::Clock::Current().DeltaTime() / _seconds;
    for (auto& [element, brightness] : _brightness) {
        brightness = std::max(brightness - fading, 0.0f);
        std::fill_n(flashes.data() + element * corners, corners, Engine::Vec2(brightness, 0));
    }
    // The 0 was written above before the entry goes, so no cell stays lit; max makes the
    // comparison exact.
    std::erase_if(_brightness, [](const auto& cell) { return cell.second == 0; });
}

}  // namespace Tavro::Gameplay::Halvane
