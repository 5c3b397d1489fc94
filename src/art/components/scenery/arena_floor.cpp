/*
 * In each late update it compares the version and placement of the cells' mesh with those last
 * seen. On a change it gives the floor a square with a hole under the cells' bounds, or the full
 * quad if there are no active cells or they lie askew.
 */
#include "art/components/scenery/arena_floor.h"

#include <cmath>

#include "engine/core/game.h"

namespace Tavro::TechArt {

using Engine::Mesh;
using Engine::Vec2;
using Engine::Vec3;

namespace {

/// A square of side 1 like Mesh::Quad, without what lies between two of its points.
Engine::Asset<Mesh> SquareWithout(const Vec2& low, const Vec2& high) {
    auto mesh = std::make_shared<Mesh>();
    mesh->Name = "open floor";
    const std::array<float, 4> columns{-0.5f, low.x, high.x, 0.5f}, rows{-0.5f, low.y, high.y, 0.5f};
    for (const float y : rows) {
        for (const float x : columns) {
            mesh->Positions.Write().emplace_back(x, y, 0);
            mesh->Normals.Write().emplace_back(0, 0, -1);
            mesh->Uv.Write().emplace_back(x + 0.5f, y + 0.5f);
        }
    }
    // Points are numbered by rows of four, so each number is the low corner of one of nine fields;
    // 5, the middle one, is left out. Corner 0 gives the triangles 0, 4, 5 and 0, 5, 1.
    for (const uint32_t corner : {0u, 1u, 2u, 4u, 6u, 8u, 9u, 10u}) {
        for (const uint32_t step : {0u, 4u, 5u, 0u, 5u, 1u})
            mesh->Triangles.Write().push_back(corner + step);
    }
    return mesh;
}

}  // namespace

void ArenaFloor::Describe(Engine::Type<ArenaFloor>&) {}

void ArenaFloor::OnLateUpdate() {
    const auto& cells = Engine::Game::Current().System<GroundCover>().Cells;
    const auto mesh = cells && cells->IsActiveAndEnabled() ? cells->SharedMesh() : nullptr;
    const Engine::Mat4 toFloor = mesh ? Object().WorldToLocal() * cells->Object().LocalToWorld() : Engine::Mat4(0);
    const uint64_t version = mesh ? mesh->Positions.Version() : 0;
    if (version == _version && toFloor == _toFloor) return;
    _version = version;
    _toFloor = toFloor;

    auto* renderer = Object().Get<Engine::MeshRenderer>();
    // Turned by 45 degrees, x and y are alike in size and the product is far from 0. A quarter
    // turn leaves one of them near 0, so the bounds still fit.
    const bool isTurned = std::abs(toFloor[0].x * toFloor[0].y) > 1e-9f;
    if (!mesh || isTurned) return renderer->SetSharedMesh(Mesh::Quad());
    const Engine::Bounds covered = mesh->CalculateBounds().Moved(toFloor);
    constexpr float Share = 0.99f;  // so that no gap opens between the two
    const Vec2 center(covered.Center), reach = Vec2(covered.Extents) * Share;
    renderer->SetSharedMesh(SquareWithout(center - reach, center + reach));
}

}  // namespace Tavro::TechArt
