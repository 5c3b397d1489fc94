#include "engine/navigation/nav_mesh.h"

#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/Recast.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/core/game.h"
#include "engine/register_types.h"
#include "engine/render/renderer.h"

namespace Tavro::Engine {

namespace {

template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

constexpr int MostCorners = 256;

}  // namespace

struct NavMeshSurface::Baked {
    Owned<dtNavMesh> Mesh{dtAllocNavMesh(), &dtFreeNavMesh};
    Owned<dtNavMeshQuery> Query{dtAllocNavMeshQuery(), &dtFreeNavMeshQuery};
    bool IsWalkable = false;
};

NavMeshSurface::NavMeshSurface() = default;
NavMeshSurface::~NavMeshSurface() = default;

void NavMeshSurface::Describe(Type<NavMeshSurface>& type) {
    type.Field("agentRadius", &NavMeshSurface::AgentRadius).Field("agentHeight", &NavMeshSurface::AgentHeight);
    type.Field("maxClimb", &NavMeshSurface::MaxClimb).Field("maxSlope", &NavMeshSurface::MaxSlope);
    type.Field("cellSize", &NavMeshSurface::CellSize).Operation("Bake", &NavMeshSurface::Bake);
}

void NavMeshSurface::Bake() {
    _baked = std::make_unique<Baked>();
    std::vector<Mesh::Placed> parts;
    for (const MeshRenderer* renderer : Object().GetAllInChildren<MeshRenderer>()) {
        if (renderer->SharedMesh()) parts.push_back({renderer->SharedMesh().get(), renderer->Object().LocalToWorld()});
    }
    const Asset<Mesh> ground = Mesh::Combine(parts);
    if (ground->Triangles.Count() == 0) return;
    const float* vertices = &ground->Positions[0].x;
    const std::vector<int> triangles(ground->Triangles.Read().begin(), ground->Triangles.Read().end());
    const auto vertexCount = static_cast<int>(ground->Positions.Count());
    const auto triangleCount = static_cast<int>(triangles.size() / 3);

    // The ground as voxels, without what is too steep, too low or too near an edge.
    const float cellHeight = CellSize / 4;
    const auto height = static_cast<int>(std::ceil(AgentHeight / cellHeight));
    const auto climb = static_cast<int>(MaxClimb / cellHeight);
    const Bounds bounds = ground->CalculateBounds();
    const Vec3 low = bounds.Min(), high = bounds.Max() + Vec3(0, AgentHeight, 0);
    int columns = 0, rows = 0;
    rcCalcGridSize(&low.x, &high.x, CellSize, &columns, &rows);
    rcContext context(false);
    std::vector<unsigned char> areas(triangles.size() / 3);
    rcMarkWalkableTriangles(&context, MaxSlope, vertices, vertexCount, triangles.data(), triangleCount, areas.data());
    const Owned<rcHeightfield> solid(rcAllocHeightfield(), &rcFreeHeightField);
    if (!rcCreateHeightfield(&context, *solid, columns, rows, &low.x, &high.x, CellSize, cellHeight)) return;
    rcRasterizeTriangles(&context, vertices, vertexCount, triangles.data(), areas.data(), triangleCount, *solid, climb);
    rcFilterLedgeSpans(&context, height, climb, *solid);
    rcFilterWalkableLowHeightSpans(&context, height, *solid);

    // What is left, as polygons.
    const Owned<rcCompactHeightfield> open(rcAllocCompactHeightfield(), &rcFreeCompactHeightfield);
    const Owned<rcContourSet> contours(rcAllocContourSet(), &rcFreeContourSet);
    const Owned<rcPolyMesh> polygons(rcAllocPolyMesh(), &rcFreePolyMesh);
    if (!rcBuildCompactHeightfield(&context, height, climb, *solid, *open) ||
        !rcErodeWalkableArea(&context, static_cast<int>(std::ceil(AgentRadius / CellSize)), *open) ||
        !rcBuildRegionsMonotone(&context, *open, 0, /*minRegionArea=*/8, /*mergeRegionArea=*/400) ||
        !rcBuildContours(&context, *open, /*maxError=*/1.3f, /*maxEdgeLen=*/0, *contours) ||
        !rcBuildPolyMesh(&context, *contours, DT_VERTS_PER_POLYGON, *polygons)) {
        return;
    }
    std::fill_n(polygons->flags, polygons->npolys, 1);

    dtNavMeshCreateParams tile{};
    tile.verts = polygons->verts;
    tile.vertCount = polygons->nverts;
    tile.polys = polygons->polys;
    tile.polyFlags = polygons->flags;
    tile.polyAreas = polygons->areas;
    tile.polyCount = polygons->npolys;
    tile.nvp = polygons->nvp;
    rcVcopy(tile.bmin, polygons->bmin);
    rcVcopy(tile.bmax, polygons->bmax);
    tile.walkableHeight = AgentHeight;
    tile.walkableRadius = AgentRadius;
    tile.walkableClimb = MaxClimb;
    tile.cs = CellSize;
    tile.ch = cellHeight;
    unsigned char* data = nullptr;
    int size = 0;
    _baked->IsWalkable = dtCreateNavMeshData(&tile, &data, &size) &&
                         dtStatusSucceed(_baked->Mesh->init(data, size, DT_TILE_FREE_DATA)) &&
                         dtStatusSucceed(_baked->Query->init(_baked->Mesh.get(), /*maxNodes=*/2048));
}

std::vector<Vec3> NavMeshSurface::FindPath(const Vec3& from, const Vec3& to) {
    if (!_baked) Bake();
    if (!_baked->IsWalkable) return {};
    const dtNavMeshQuery& query = *_baked->Query;
    const dtQueryFilter filter;
    const Vec3 near(AgentRadius * 4, AgentHeight, AgentRadius * 4);
    dtPolyRef first = 0, last = 0;
    Vec3 start, end;
    query.findNearestPoly(&from.x, &near.x, &filter, &first, &start.x);
    query.findNearestPoly(&to.x, &near.x, &filter, &last, &end.x);
    if (!first || !last) return {};

    std::array<dtPolyRef, MostCorners> corridor;
    int length = 0, count = 0;
    query.findPath(first, last, &start.x, &end.x, &filter, corridor.data(), &length, MostCorners);
    std::vector<Vec3> corners(MostCorners);
    query.findStraightPath(&start.x, &end.x, corridor.data(), length, &corners[0].x, nullptr, nullptr, &count,
                           MostCorners);
    corners.resize(static_cast<size_t>(count));
    if (count > 1) corners.erase(corners.begin());
    return corners;
}

void NavMeshAgent::Describe(Type<NavMeshAgent>& type) {
    type.Field("speed", &NavMeshAgent::Speed).Field("angularSpeed", &NavMeshAgent::AngularSpeed);
    type.Field("areaMask", &NavMeshAgent::AreaMask).Operation("SetDestination", &NavMeshAgent::SetDestination);
}

bool NavMeshAgent::SetDestination(const Vec3& destination) {
    _destination = destination;
    _path.clear();
    if (auto* surface = Game::Current().Scenes.FindFirst<NavMeshSurface>())
        _path = surface->FindPath(Object().Position(), destination);
    std::ranges::reverse(_path);
    return HasPath();
}

void NavMeshAgent::OnUpdate() {
    if (_path.empty()) return;
    const float seconds = Foundation::Clock::Current().DeltaTime();
    const Vec3 start = Object().Position();
    Vec3 at = start;
    for (float left = Speed * seconds; left > 0 && !_path.empty();) {
        const float distance = glm::distance(at, _path.back());
        at = MoveTowards(at, _path.back(), left);
        if (distance <= left) _path.pop_back();
        left -= distance;
    }
    Object().SetPosition(at);
    if (const Vec3 heading = (at - start) * Vec3(1, 0, 1); !IsClose(heading, Vec3(0)))
        Object().SetRotation(RotateTowards(Object().Rotation(), LookRotation(heading), AngularSpeed * seconds));
}

void RegisterNavigationTypes(TypeRegistry& types) { types.Add<NavMeshSurface, NavMeshAgent>(); }

}  // namespace Tavro::Engine
