#include "battle/views/areas/custom_circle_mesh.h"

#include <algorithm>
#include <cmath>

namespace Tavro::Gameplay::Halvane {

void CustomCircleMesh::Describe(Engine::Type<CustomCircleMesh>& type) {
    type.Fields(TAVRO_MEMBERS(CustomCircleMesh, Angle, Radius, Segements));
}

void CustomCircleMesh::UpdateMesh(float angle, std::optional<float> radius, std::optional<int32_t> segments) {
    Angle = angle;
    Radius = radius.value_or(Radius);
    Segements = segments.value_or(Segements);
    UpdateMesh();
}

void CustomCircleMesh::UpdateMesh() {
    if (!_meshFilter) _meshFilter = Object().GetInChildren<Engine::MeshRenderer>(/*includeInactive=*/true);
    if (!_meshFilter) return;
    const float segments = std::trunc(static_cast<float>(Segements) * std::min(Angle, 360.0f) / 360);
    if (!(segments >= 1)) return _meshFilter->SetSharedMesh(nullptr);

    // A full circle closes on its first vertex; a sector needs one more.
    const auto count = static_cast<uint32_t>(segments);
    const uint32_t rim = Angle >= 360 ? count : count + 1;
    const float step = 360 / static_cast<float>(Segements);
    const auto mesh = std::make_shared<Engine::Mesh>();
    auto& vertices = mesh->Positions.Write();
    vertices.emplace_back(0);
    for (uint32_t i = 0; i < rim; ++i) {
        const float angle = glm::radians(step * static_cast<float>(i));
        vertices.emplace_back(Radius * std::cos(angle), Radius * std::sin(angle), 0);
    }
    auto& triangles = mesh->Triangles.Write();
    for (uint32_t k = 1; k <= count; ++k)
        triangles.insert(triangles.end(), {k, 0, k % rim + 1});
    mesh->Uv = std::vector(vertices.size(), Engine::Vec2(0));
    mesh->RecalculateNormals();

    _meshFilter->SetSharedMesh(mesh);
    _meshFilter->Object().SetLocalEuler({90, 0, 90 - step * static_cast<float>(rim - 1) / 2});
}

}  // namespace Tavro::Gameplay::Halvane
