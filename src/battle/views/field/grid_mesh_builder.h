#pragma once

#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/render/renderer.h"

namespace Tavro::TechArt {

/// A texture and its tiles; a tile's id is its place in the list.
class GridAtlasData : public Engine::Described {
public:
    struct UvData {
        std::string CustName;
        Engine::Rect UvRect;

        static void Describe(Engine::Type<UvData>& type);
    };

    Engine::Asset<Engine::Texture> AtlasMap;
    std::vector<UvData> AtlasUvGroup;

    /// Cuts the whole texture into so many columns and rows of tiles, numbered as one reads.
    void Slice(const Engine::Vec2& tiles);

    static void Describe(Engine::Type<GridAtlasData>& type);
};

/// Lays copies of one small mesh, the elements, out as one mesh, and gives each its own colour and atlas tile. The
/// element in column x and row z has the id z + CountZ × x. Writes go to memory; the mesh is uploaded once a frame.
class GridMeshBuilder : public Engine::Component {
public:
    using Colour32 = Engine::Colour32;
    using Ids = std::span<const int32_t>;
    using Colours = std::span<const Colour32>;

    bool AutoCreateMeshInStart = true;
    Engine::Ref<Engine::MeshRenderer> TargetMeshFilter;
    Engine::Asset<Engine::Mesh> BaseMesh;
    Engine::Vec3 MeshScale{1};
    /// The first element stands one step from here, on both axes.
    Engine::Vec3 OffsetPos{0};
    float SpaceSizeX = 1, SpaceSizeZ = 1;
    int32_t CountX = 20, CountZ = 30;
    Engine::Colour InitialVertexColor{0};
    bool UseAtlasUv = false;
    std::string AtlasMapVarName = "_MainTex";
    int32_t InitaialDataId = 0;
    Engine::Asset<GridAtlasData> AtlasData;

    /// Builds the mesh anew, with the initial colour and tile everywhere.
    void CreateMesh();
    /// The mesh of one element: BaseMesh itself, or a copy that shows the initial tile.
    Engine::Asset<Engine::Mesh> CreateAtlasData();
    std::vector<Engine::Rect> CollectRect() const;

    // Without a mesh these do nothing; without an atlas they leave the tiles alone.
    void Set1ColorToAll(Colour32 myColor) { PaintAll(std::nullopt, myColor); }
    void Set1UvToAll(int32_t myUvId) { PaintAll(myUvId, std::nullopt); }
    void Set1UvColorToAll(int32_t myUvId, Colour32 myColor) { PaintAll(myUvId, myColor); }
    void Set1ColorTo1Element(int32_t myElementID, Colour32 myColor) { Paint(myElementID, std::nullopt, myColor); }
    void Set1UvTo1Element(int32_t myElementID, int32_t myUvId) { Paint(myElementID, myUvId, std::nullopt); }
    void Set1UvColorTo1Element(int32_t myElementID, int32_t myUvId, Colour32 myColor) {
        Paint(myElementID, myUvId, myColor);
    }
    void Set1ColorToGroup(Ids myArID, Colour32 myColor) { PaintGroup(myArID, std::nullopt, myColor); }
    void Set1UvToGroup(Ids myArID, int32_t myUvId) { PaintGroup(myArID, myUvId, std::nullopt); }
    void Set1UvColorToGroup(Ids myArID, int32_t myUvId, Colour32 myColor) { PaintGroup(myArID, myUvId, myColor); }
    // The lists run parallel.
    void SetColorGroupByIdGroup(Ids myArColorId, Colours myArColor) { PaintEach(myArColorId, {}, myArColor); }
    void SetUvGroupByIdGroup(Ids myArID, Ids myArUvId) { PaintEach(myArID, myArUvId, {}); }
    void SetUvColorGroupByIdGroup(Ids myArColorId, Ids myArUvId, Colours myArColor) {
        PaintEach(myArColorId, myArUvId, myArColor);
    }

    static void Describe(Engine::Type<GridMeshBuilder>& type);

private:
    void OnStart() override;
    void Paint(int32_t element, std::optional<int32_t> tile, std::optional<Colour32> colour);
    void PaintAll(std::optional<int32_t> tile, std::optional<Colour32> colour);
    void PaintGroup(Ids elements, std::optional<int32_t> tile, std::optional<Colour32> colour);
    void PaintEach(Ids elements, Ids tiles, Colours colours);

    Engine::Asset<Engine::Mesh> _meshNow;
    int32_t _count_AllEle = 0;
    size_t _count_EleVert = 0;
    std::vector<Engine::Rect> _uvGroup;
    std::vector<Engine::Vec2> _arBaseUv;
};

}  // namespace Tavro::TechArt
