/*
 * Swaps the mesh of the floor between a plain square and one with a rectangular hole under the
 * field's cells. Each frame it compares the cells' bounds in the world with those it last used,
 * and builds a mesh only when they differ. The hole is worked out in the floor's own space, where
 * the square has side 1.
 */
#include "battle/views/field/floor_around_field.h"

#include "battle/views/field/battlefield_builder.h"

namespace Tavro::Gameplay::Halvane {

using Engine::Mesh;
using Engine::Vec2;
using Engine::Vec3;

namespace {

/// A square of side 1 like Mesh::Quad, without what lies between two of its points.
Engine::Asset<Mesh> SquareWithout(const Vec2& low, const Vec2& high) {
    auto mesh = std::make_shared<Mesh>();
    mesh->Name = "open floor";
    // Four columns by four rows of points cut the square into nine parts, of which the middle one
    // is the hole.
    const std::array<float, 4> columns{-0.5f, low.x, high.x, 0.5f}, rows{-0.5f, low.y, high.y, 0.5f};
    for (const float y : rows) {
        for (const float x : columns) {
            mesh->Positions.Write().emplace_back(x, y, 0);
            mesh->Normals.Write().emplace_back(0, 0, -1);
            mesh->Uv.Write().emplace_back(x + 0.5f, y + 0.5f);
        }
    }
    // Each number is the low corner of a part, and the next row lies 4 further on. Corner 5 is the
    // hole, so it is left out; 3 and 7 end their rows and start no part.
    for (const uint32_t corner : {0u, 1u, 2u, 4u, 6u, 8u, 9u, 10u}) {
        for (const uint32_t step : {0u, 4u, 5u, 0u, 5u, 1u})
            mesh->Triangles.Write().push_back(corner + step);
    }
    return mesh;
}

}  // namespace

void FloorAroundField::Describe(Engine::Type<FloorAroundField>&) {}

void FloorAroundField::OnLateUpdate() {
    const auto* builder = BattleFieldBuilder::Instance();
    const auto* cells = builder ? builder->ShownCells() : nullptr;
    const std::pair<Vec3, Vec3> field =
        cells ? std::pair(cells->WorldBounds().Min(), cells->WorldBounds().Max()) : std::pair<Vec3, Vec3>();
    // Without cells the pair is all zeros, as _field is at first, so the floor keeps its own mesh
    // until cells appear; the quad is set only once they have gone.
    if (field == _field) return;
    _field = field;
    auto* renderer = Object().Get<Engine::MeshRenderer>();
    if (!cells) return renderer->SetSharedMesh(Mesh::Quad());
    constexpr float Overlap = 0.05f;  // so that no gap opens between the two
    const Vec3 inset(Overlap, 0, Overlap);
    const Vec2 one(Object().ToLocal(field.first + inset)), other(Object().ToLocal(field.second - inset));
    // A turned floor can swap which corner is lower on an axis, so the two are sorted anew.
    renderer->SetSharedMesh(SquareWithout(glm::min(one, other), glm::max(one, other)));
}

}  // namespace Tavro::Gameplay::Halvane
