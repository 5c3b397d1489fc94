#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/render/image.h"

namespace Tavro::Engine {
class BoxCollider;
}
namespace Tavro::TechArt {
class GridMeshBuilder;
}

namespace Tavro::Gameplay::Halvane {

enum class HVGridValue : uint8_t;

/// Draws the territory from its own copy of the simulation's grid, and the deploy mask above it. A cell's colour and
/// group of tiles tell its owner; which tile of the group it shows depends on its neighbours, so that a border runs
/// around each region. x is the column and y the row; an index is an HVGridValue.
class BattleFieldBuilder : public Engine::Component {
public:
    using Colour32 = Engine::Colour32;

    /// The sides of a cell. Top looks at the next row, Right at the next column.
    enum GridBoundFlag : int32_t { BottomFlag = 1, RightFlag = 2, LeftFlag = 4, TopFlag = 8 };
    static constexpr int32_t NumPerUvGroup = 16;
    static constexpr uint8_t Player1 = 1, Player2 = 2, Player1Fixed = 3, Player2Fixed = 4;

    struct FieldGrid {
        /// Its centre, from the corner of the grid.
        Engine::Vec3 Position{0};
        uint8_t GridColorIndex = 0;
        int32_t UvGroupId = 0;
        /// The sides on which its neighbour joins it, and no border is drawn.
        int32_t GridBoundState = 0;
        /// A locked cell of the mask keeps its look.
        bool IsLocked = false;
    };

    /// Null outside a battle.
    static BattleFieldBuilder* Instance();

    /// Gives the area that the grid fills; without it, FillAreaSize does.
    Engine::Ref<Engine::BoxCollider> GridFillingBox;
    Engine::Vec2 FillAreaSize{0};
    float GridScale = 0, GridHeight = 0;
    uint8_t GridX = 0, GridZ = 0;
    int32_t TotalGridCount() const { return GridX * GridZ; }
    Engine::Vec2 GetAreaSize() const;
    /// From the middle of the field to an end line.
    float MinZPos() const { return GetAreaSize().y / 2; }

    void Init() { RecoverFieldColor(); }
    void Release() { RecoverFieldColor(); }
    void InitGrid(uint8_t widthX, uint8_t widthZ, float height);
    void ReleaseGrid();

    /// Sets the looks of all values for the side from which the battle is seen.
    void RefreshGridColorMap();
    /// Paints every cell, and every cell of the mask that isn't locked, as its value looks now.
    void RefreshFieldColor();
    /// Both, in that order.
    void RecoverFieldColor();

    // The looks of the values. These change a look that is set...
    void SetGridColor(HVGridValue gridType, Colour32 color);
    void SetGridUv(HVGridValue gridType, int32_t uiGroupId);
    void SetMaskGridColor(HVGridValue gridType, Colour32 color);
    void SetMaskGridUv(HVGridValue gridType, int32_t uiGroupId);
    // ...and these also add one.
    void SetGridColor(uint8_t index, Colour32 color) { _gridColorMap[index] = color; }
    void SetGridUvId(uint8_t index, int32_t uvId) { _gridUvIdMap[index] = uvId; }
    void SetMaskGridColor(uint8_t index, Colour32 color) { _maskColorMap[index] = color; }
    void SetMaskGridUvId(uint8_t index, int32_t uvId) { _maskUvIdMap[index] = uvId; }
    void SetGridEffectName(uint8_t index, std::string effectName) { _gridEffectNameMap[index] = std::move(effectName); }
    void SetBlockEffectName(uint8_t index, std::string effectName) {
        _blockEffectNameMap[index] = std::move(effectName);
    }

    // The territory. A cell or value that doesn't exist is logged and changes nothing.
    void OnGridChangeAction(uint8_t x, uint8_t y, uint8_t index);
    /// For the rows from `from` up to, and without, `to`.
    void OnGridsChangeAction(int32_t from, int32_t to, uint8_t index);
    void ChangeGridColor(int32_t x, int32_t y, uint8_t index);
    void ChangeGridColor(int32_t x, int32_t y, Colour32 color, int32_t uvId);
    /// Plays the cell effect of that value there, if both exist.
    void PlayGridEffect(int32_t x, int32_t y, uint8_t index) const;
    /// At the end of the frame, plays the block effect of that value on every column from the first to the last that
    /// asked for it in this frame.
    void PlayBlockEffect(uint8_t x, uint8_t index);
    /// The centre of a cell in the world.
    std::optional<Engine::Vec3> TryGetGridPosition(int32_t x, int32_t y) const;

    // The deploy mask. Cells outside the grid are passed over.
    void SwitchMask(bool isEnabled);
    void ChangeMaskGridColor(int32_t x, int32_t y, uint8_t index);
    void ChangeMaskGridColor(int32_t x, int32_t y, Colour32 color, int32_t uvId);
    /// Paints the cell unless it is locked, and then sets its lock.
    void ForceSetMaskGridColor(int32_t x, int32_t y, Colour32 color, int32_t uvId, bool isLocked);
    /// For the rows from `from` to `to`, both included.
    void ForceSetMaskGridsColor(int32_t from, int32_t to, Colour32 color, int32_t uvId, bool isLocked);
    void UnlockAllMask();

    static void Describe(Engine::Type<BattleFieldBuilder>& type);

private:
    struct BlockRange {
        uint8_t Xmin = 255, Xmax = 0;
    };

    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override { ReleaseGrid(); }

    bool HasCell(int32_t x, int32_t y) const { return x >= 0 && x < GridX && y >= 0 && y < GridZ; }
    bool Accepts(int32_t x, int32_t y, uint8_t index) const;
    int32_t IndexMappingToOneRow(int32_t x, int32_t y) const { return x * GridZ + y; }
    FieldGrid& GridAt(int32_t x, int32_t y) { return _grids[static_cast<size_t>(IndexMappingToOneRow(x, y))]; }
    FieldGrid& MaskAt(int32_t x, int32_t y) { return _masks[static_cast<size_t>(IndexMappingToOneRow(x, y))]; }

    /// Gives the cell its value, puts its borders and those of its neighbours right, and answers its tile.
    int32_t GetUvId(int32_t x, int32_t y, uint8_t indexTo);
    /// Of one neighbour of a changed cell, whose side `uvIdFlag` faces that; tells whether the two are joined.
    bool UpdateGridBoundRelation(int32_t xIndex, int32_t yIndex, uint8_t indexFrom, uint8_t indexTo, int32_t uvGroupId,
                                 int32_t uvIdFlag);
    Engine::Routine PlayBlockEffectAtEndOfFrame(uint8_t index, std::string effectName);

    Engine::Ref<TechArt::GridMeshBuilder> _gridMeshBuilder, _maskGridMeshBuilder;
    std::vector<FieldGrid> _grids, _masks;  // column by column, as the elements of the meshes
    std::map<uint8_t, Colour32> _gridColorMap, _maskColorMap;
    std::map<uint8_t, int32_t> _gridUvIdMap, _maskUvIdMap;
    std::map<uint8_t, std::string> _gridEffectNameMap, _blockEffectNameMap;
    std::map<uint8_t, BlockRange> _blockRangeMap;  // of this frame
    int32_t _targetUvGroupId = 0;                  // cells of this group join whatever their values
};

}  // namespace Tavro::Gameplay::Halvane
