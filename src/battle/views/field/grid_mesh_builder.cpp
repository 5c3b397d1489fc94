/*
 * Builds one mesh out of many copies of a small one and repaints single copies in place.
 * CreateMesh must run before any painting: it sets the counts by which Paint finds an element's
 * vertices, and through CreateAtlasData the tiles and the base texture coordinates. The Set
 * methods of the header all end in Paint, which checks the ids. An empty _uvGroup means that there
 * is no atlas, and only colours can change.
 */
#include "battle/views/field/grid_mesh_builder.h"

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

#include "framework/debug_logger.h"

namespace Tavro::TechArt {

using Engine::Mesh;
using Engine::Rect;
using Engine::Vec2;
using Engine::Vec3;
using Framework::DebugLogger;

namespace {

constexpr int64_t VertexLimit = 65535;

// Maps 0 to 1 onto the tile: with X 0.5 and Width 0.25, a u of 0.5 becomes 0.625.
Vec2 IntoTile(const Vec2& uv, const Rect& tile) { return {tile.X + uv.x * tile.Width, tile.Y + uv.y * tile.Height}; }

}  // namespace

void GridAtlasData::UvData::Describe(Engine::Type<UvData>& type) {
    type.Fields(TAVRO_MEMBERS(UvData, CustName, UvRect));
}

void GridAtlasData::Describe(Engine::Type<GridAtlasData>& type) {
    type.Fields(TAVRO_MEMBERS(GridAtlasData, AtlasMap, AtlasUvGroup));
    type.Setting("Slice", &GridAtlasData::Slice);
}

void GridAtlasData::Slice(const Vec2& tiles) {
    const Vec2 size = 1.0f / tiles;
    // Half a texel, taken off each side of a tile.
    const Vec2 inset = AtlasMap ? 0.5f / Vec2(AtlasMap->Width(), AtlasMap->Height())
                                : Vec2(0);  // so that no tile bleeds into the next
    AtlasUvGroup.clear();
    // Rows run downwards because v grows upwards, while ids start at the top. With 4 × 4 tiles, id
    // 0 has its corner at (0, 0.75) and id 5 at (0.25, 0.5), before the inset.
    for (float row = tiles.y - 1; row >= 0; --row) {
        for (float column = 0; column < tiles.x; ++column) {
            const Vec2 corner = Vec2(column, row) * size + inset;
            AtlasUvGroup.push_back({{}, {corner.x, corner.y, size.x - 2 * inset.x, size.y - 2 * inset.y}});
        }
    }
}

void GridMeshBuilder::Describe(Engine::Type<GridMeshBuilder>& type) {
    using B = GridMeshBuilder;
    type.Fields(TAVRO_MEMBERS(B, AutoCreateMeshInStart, TargetMeshFilter, BaseMesh, MeshScale, OffsetPos, SpaceSizeX,
                              SpaceSizeZ, CountX, CountZ, InitialVertexColor, UseAtlasUv, AtlasMapVarName,
                              InitaialDataId, AtlasData));
    type.Operation("CreateMesh", &B::CreateMesh);
}

void GridMeshBuilder::OnStart() {
    if (AutoCreateMeshInStart) CreateMesh();
}

// Any early return leaves the former mesh and counts as they were, so painting goes on working on
// the old mesh.
void GridMeshBuilder::CreateMesh() {
    if (CountX < 1 || CountZ < 1 || !BaseMesh) return;
    // Widened to 64 bits before multiplying, so that large counts can't overflow. With 4 vertices
    // an element, 20 × 30 makes 2400 and passes, while 128 × 128 makes 65536 and is refused.
    if (static_cast<int64_t>(BaseMesh->Positions.Count()) * CountX * CountZ >= VertexLimit)
        return DebugLogger::LogWarning("Too Many Vertex, out of bufferLimit 65535 vertex");
    if (!TargetMeshFilter) return;
    _count_AllEle = CountX * CountZ;
    _count_EleVert = BaseMesh->Positions.Count();

    // Held here until the meshes are combined, since the list below takes only its bare pointer.
    const auto element = CreateAtlasData();
    std::vector<Mesh::Placed> elements;
    for (int32_t x = 1; x <= CountX; ++x) {
        // The rows must be the inner loop, as the ids follow from this order: with CountZ 30, x =
        // 2 and z = 3 give element 32.
        for (int32_t z = 1; z <= CountZ; ++z) {
            const Vec3 place = OffsetPos + Vec3(x, 0, z) * Vec3(SpaceSizeX, 0, SpaceSizeZ);
            // The scale applies to the element before it is moved, so MeshScale doesn't stretch
            // the spacing.
            elements.push_back({element.get(), glm::scale(glm::translate(Engine::Mat4(1), place), MeshScale)});
        }
    }
    _meshNow = Mesh::Combine(elements, "GridMesh_" + BaseMesh->Name);
    _meshNow->Colours = std::vector(_meshNow->Positions.Count(), Colour32(InitialVertexColor));
    TargetMeshFilter->SetSharedMesh(_meshNow);
}

Engine::Asset<Mesh> GridMeshBuilder::CreateAtlasData() {
    // Cleared before the checks, so that a rebuild without an atlas doesn't keep the old tiles.
    _uvGroup.clear();
    if (!UseAtlasUv || !AtlasData || AtlasData->AtlasUvGroup.empty() || !BaseMesh) return BaseMesh;
    Engine::Material* material = TargetMeshFilter ? TargetMeshFilter->OwnMaterial() : nullptr;
    if (!material) return BaseMesh;
    material->Set(AtlasMapVarName, AtlasData->AtlasMap);
    material->SetTiling(AtlasMapVarName, Vec2(1), Vec2(0));
    _uvGroup = CollectRect();
    // The untouched coordinates are kept because each repaint has to start from them; mapping
    // those already in a tile would shrink them further.
    _arBaseUv = BaseMesh->Uv.Read();

    // A negative id turns into a huge number here, and so falls back to tile 0 like any other id
    // out of range.
    const auto initial = static_cast<size_t>(InitaialDataId);
    // A copy, because BaseMesh is a shared asset and must keep its own coordinates.
    const auto element = BaseMesh->Copy();
    for (Vec2& uv : element->Uv.Write())
        uv = IntoTile(uv, _uvGroup[initial < _uvGroup.size() ? initial : 0]);
    return element;
}

std::vector<Rect> GridMeshBuilder::CollectRect() const {
    std::vector<Rect> tiles;
    if (!AtlasData) return tiles;
    for (const auto& tile : AtlasData->AtlasUvGroup)
        tiles.push_back(tile.UvRect);
    return tiles;
}

void GridMeshBuilder::Paint(int32_t element, std::optional<int32_t> tile, std::optional<Colour32> colour) {
    if (!_meshNow) return;
    // Without an atlas the tile is dropped before the check, so a call with both still sets the
    // colour.
    if (_uvGroup.empty()) tile.reset();
    // With an atlas, a bad tile refuses the whole call, colour included; a negative one becomes
    // huge in the cast and fails as well.
    if (element < 0 || element >= _count_AllEle || (tile && static_cast<size_t>(*tile) >= _uvGroup.size()))
        return DebugLogger::LogError("[GridMeshBuilder] There is no element {0} or tile {1}.", element,
                                     tile.value_or(0));

    // Relies on the combined mesh keeping each element's vertices together and in order: with 4
    // each, element 7 owns 28 to 31.
    const size_t first = static_cast<size_t>(element) * _count_EleVert;
    if (colour) std::fill_n(_meshNow->Colours.Write().data() + first, _count_EleVert, *colour);
    if (!tile) return;
    auto& uv = _meshNow->Uv.Write();
    for (size_t i = 0; i < _arBaseUv.size(); ++i)
        uv[first + i] = IntoTile(_arBaseUv[i], _uvGroup[static_cast<size_t>(*tile)]);
}

void GridMeshBuilder::PaintAll(std::optional<int32_t> tile, std::optional<Colour32> colour) {
    for (int32_t element = 0; element < _count_AllEle; ++element)
        Paint(element, tile, colour);
}

void GridMeshBuilder::PaintGroup(Ids elements, std::optional<int32_t> tile, std::optional<Colour32> colour) {
    for (const int32_t element : elements)
        Paint(element, tile, colour);
}

// The first list sets the length. Where another is shorter or empty, that property of the element
// stays as it is, which is how the callers change only colours or only tiles.
void GridMeshBuilder::PaintEach(Ids elements, Ids tiles, Colours colours) {
    for (size_t i = 0; i < elements.size(); ++i) {
        Paint(elements[i], i < tiles.size() ? std::optional(tiles[i]) : std::nullopt,
              i < colours.size() ? std::optional(colours[i]) : std::nullopt);
    }
}

}  // namespace Tavro::TechArt
