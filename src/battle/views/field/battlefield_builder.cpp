/*
 * Keeps the battlefield's cells and paints them on two meshes, the ground grid and a deploy mask
 * just above it. A cell's new value is turned into a colour and a uv id by the look maps, its
 * edges are matched with its four neighbours, and an effect is played. The grid has to be built
 * before anything is painted, and the maps must hold a value before a cell can take it. Cells
 * store values rather than looks, so changed maps can be repainted without replaying the battle.
 */
#include "battle/views/field/battlefield_builder.h"

#include <algorithm>

#include "art/components/scenery/arena_floor.h"
#include "battle/session/battle_agent.h"
#include "battle/views/effects/effects_factory.h"
#include "battle/views/field/cell_flash.h"
#include "battle/views/field/field_config.h"
#include "battle/views/field/grid_mesh_builder.h"
#include "battle/views/viewpoint.h"
#include "engine/physics/collider.h"
#include "framework/message_cmd.h"

namespace Tavro::Gameplay::Halvane {

using Engine::Vec2;
using Engine::Vec3;
using Framework::DebugLogger;

namespace {

// Keeps the mask off the grid mesh, since two surfaces at the same height would flicker through
// each other.
constexpr float MaskLift = 0.1f;

// The reference belongs to the current game, and Instance gives null until a builder has been
// created in it.
Engine::Ref<BattleFieldBuilder>& LiveBuilder() {
    return Engine::Game::Current().System<Engine::Ref<BattleFieldBuilder>>();
}

// Replaces a look that is already there and never adds one. Cells painted earlier keep the old
// look until they are painted again.
template <class Look>
void ChangeLook(std::map<uint8_t, Look>& looks, HVGridValue gridType, Look look, std::string_view operation) {
    const auto found = looks.find(static_cast<uint8_t>(gridType));
    if (found == looks.end())
        return DebugLogger::LogError("[BattleFieldBuilder.{0}] Can't find grid type: {1}!", operation, gridType);
    found->second = look;
}

}  // namespace

BattleFieldBuilder* BattleFieldBuilder::Instance() { return LiveBuilder().Get(); }

void BattleFieldBuilder::Describe(Engine::Type<BattleFieldBuilder>& type) {
    type.Required(TAVRO_MEMBERS(BattleFieldBuilder, _gridMeshBuilder, _maskGridMeshBuilder));
    type.Fields(TAVRO_MEMBERS(BattleFieldBuilder, GridFillingBox));
}

// --- Its life ---

void BattleFieldBuilder::OnCreate() {
    const auto& config = BattleFieldBuilderConfig::Instance();
    const auto& rules = BattleRules::Get();
    // Has to precede InitGrid, which takes the cell size from this area when there is no filling
    // box.
    FillAreaSize = config.BattleAreaSize;
    _targetUvGroupId = config.TargetUvId;
    InitGrid(static_cast<uint8_t>(rules.GridXNum), static_cast<uint8_t>(rules.GridYNum), config.GridHeight);
    SwitchMask(false);

    // The listeners are added after InitGrid because their handlers write to the cells and meshes
    // it sets up.
    MessageSystem::MessageCmd::RefreshFieldColor.AddListener(this, &BattleFieldBuilder::RefreshFieldColor);
    MessageSystem::MessageCmd::RecoverFieldColor.AddListener(this, &BattleFieldBuilder::RecoverFieldColor);
    HVBattleAgent::Instance().OnGridChangeEvent.Add(this, &BattleFieldBuilder::OnGridChangeAction);
    LiveBuilder() = this;
    Engine::Game::Current().System<TechArt::GroundCover>().Cells = _gridMeshBuilder->TargetMeshFilter;
}

// With 10 rows and 3 initial ones, Player1 gets rows 0 to 2 and Player2 rows 7 to 9; the rows
// between keep their value.
void BattleFieldBuilder::OnStart() {
    const auto& rules = BattleRules::Get();
    OnGridsChangeAction(0, rules.GridYInitNum, Player1);
    OnGridsChangeAction(rules.GridYNum - rules.GridYInitNum, rules.GridYNum, Player2);
}

// A box 10 wide with a world scale of 2 counts as 20. Its height plays no part.
Vec2 BattleFieldBuilder::GetAreaSize() const {
    if (!GridFillingBox) return FillAreaSize;
    const Vec3 size = GridFillingBox->Size() * GridFillingBox->Object().LossyScale();
    return {size.x, size.z};
}

// Both counts must be above zero, as the area is divided by them.
void BattleFieldBuilder::InitGrid(uint8_t widthX, uint8_t widthZ, float height) {
    GridX = widthX;
    GridZ = widthZ;
    GridHeight = height;
    const Vec2 cellSize = GetAreaSize() / Vec2(GridX, GridZ);
    // The smaller side keeps the cells square and the field within the area. An area of 20 by 30
    // with 8 by 10 cells gives 2.5 and 3, so the cells are 2.5 wide and the field covers 20 by 25.
    GridScale = std::min(cellSize.x, cellSize.y);

    _grids.assign(static_cast<size_t>(TotalGridCount()), {});
    for (int32_t x = 0; x < GridX; ++x) {
        for (int32_t y = 0; y < GridZ; ++y) {
            // Counted from the field's corner: with cells of 2.5, column 0 has its centre at 1.25
            // and column 7 at 18.75.
            const Vec2 centre = (Vec2(x, y) + 0.5f) * GridScale;
            GridAt(x, y).Position = {centre.x, height, centre.y};
        }
    }
    // Masks start as a copy of the cells, and their values and locks are kept separately from here
    // on.
    _masks = _grids;

    const auto& config = BattleFieldBuilderConfig::Instance();
    // Centres the field on the parent's origin: 8 by 10 cells of 2.5 put the corner at -10, -12.5.
    const Vec2 corner = -0.5f * GridScale * Vec2(GridX, GridZ);
    const auto build = [&](TechArt::GridMeshBuilder& mesh, float lift) {
        mesh.MeshScale = {GridScale, 1, GridScale};
        mesh.SpaceSizeX = mesh.SpaceSizeZ = 1;
        mesh.CountX = GridX;
        mesh.CountZ = GridZ;
        mesh.InitialVertexColor = config.InitialColor;
        mesh.InitaialDataId = config.InitialUvId;
        mesh.OffsetPos = {-0.5f * GridScale, 0, -0.5f * GridScale};
        // Not in the world: the builder itself is still parked where it was spawned.
        mesh.Object().SetLocalPosition({corner.x, GridHeight + lift, corner.y});
        mesh.CreateMesh();
    };
    build(*_gridMeshBuilder, 0);
    build(*_maskGridMeshBuilder, MaskLift);
}

// With both counts at zero the refresh loops run no times, so a later colour message touches no
// cell.
void BattleFieldBuilder::ReleaseGrid() {
    _grids.clear();
    _masks.clear();
    GridX = GridZ = 0;
}

// --- The looks of the values ---

void BattleFieldBuilder::RefreshGridColorMap() {
    // Without a camp to look from, the maps keep what they hold.
    const auto seenFrom = SeenFromCamp();
    if (!seenFrom) return;
    const auto& config = BattleFieldBuilderConfig::Instance();
    // For an observer the enemy's values look like the others on the mask; the target look is only
    // for a camp that fights.
    const bool isFighting = HVBattleAgent::Instance().OwnerCamp != HVCamp::Obeserver;
    const auto setLook = [&](uint8_t index, const Engine::Colour& colour, int32_t uvId, bool isEnemy) {
        SetGridColor(index, Colour32(colour));
        SetGridUvId(index, uvId);
        const bool isMasked = isEnemy && isFighting;
        SetMaskGridColor(index, Colour32(isMasked ? config.TargetColor : config.InitialColor));
        SetMaskGridUvId(index, isMasked ? config.TargetUvId : config.InitialUvId);
    };
    // A camp other than Player1 is handled as Player2. Seen from Player2, cells of value Player1
    // therefore get the enemy look, and the cells' values stay the same for both sides.
    const bool isPlayer1 = seenFrom == HVCamp::Player1;
    const uint8_t own = isPlayer1 ? Player1 : Player2, ownFixed = isPlayer1 ? Player1Fixed : Player2Fixed;
    const uint8_t enemy = isPlayer1 ? Player2 : Player1, enemyFixed = isPlayer1 ? Player2Fixed : Player1Fixed;

    setLook(0, config.InitialColor, config.InitialUvId, false);
    setLook(own, config.PlayerColor, config.PlayerUvId, false);
    setLook(ownFixed, config.PlayerFixColor, config.PlayerFixUvId, false);
    setLook(enemy, config.EnemyColor, config.EnemyUvId, true);
    setLook(enemyFixed, config.EnemyFixColor, config.EnemyFixUvId, true);
    SetGridEffectName(own, config.PlayerBlockEffectName);
    SetGridEffectName(enemy, config.EnemyBlockEffectName);
    SetBlockEffectName(ownFixed, config.PlayerLockBlockEffectName);
    SetBlockEffectName(enemyFixed, config.EnemyLockBlockEffectName);
}

// Gives each cell its own value again, which picks up the current looks and works out its edges
// afresh. Locked mask cells keep their colour.
void BattleFieldBuilder::RefreshFieldColor() {
    for (int32_t x = 0; x < GridX; ++x) {
        for (int32_t y = 0; y < GridZ; ++y) {
            ChangeGridColor(x, y, GridAt(x, y).GridColorIndex);
            ChangeMaskGridColor(x, y, MaskAt(x, y).GridColorIndex);
        }
    }
}

// The maps come first, because the repaint reads them.
void BattleFieldBuilder::RecoverFieldColor() {
    RefreshGridColorMap();
    RefreshFieldColor();
}

void BattleFieldBuilder::SetGridColor(HVGridValue gridType, Colour32 color) {
    ChangeLook(_gridColorMap, gridType, color, "SetGridColor");
}

void BattleFieldBuilder::SetGridUv(HVGridValue gridType, int32_t uiGroupId) {
    ChangeLook(_gridUvIdMap, gridType, uiGroupId, "SetGridUv");
}

void BattleFieldBuilder::SetMaskGridColor(HVGridValue gridType, Colour32 color) {
    ChangeLook(_maskColorMap, gridType, color, "SetMaskGridColor");
}

void BattleFieldBuilder::SetMaskGridUv(HVGridValue gridType, int32_t uiGroupId) {
    ChangeLook(_maskUvIdMap, gridType, uiGroupId, "SetMaskGridUv");
}

// --- The territory ---

bool BattleFieldBuilder::Accepts(int32_t x, int32_t y, uint8_t index) const {
    // Callers index the cells and both maps right after this check; without it, a value missing
    // from a map would be added there with an empty look.
    if (HasCell(x, y) && _gridColorMap.contains(index) && _gridUvIdMap.contains(index)) return true;
    DebugLogger::LogError("[BattleFieldBuilder] There is no cell {0}, {1} or no look for value {2}.", x, y, int{index});
    return false;
}

void BattleFieldBuilder::OnGridChangeAction(uint8_t x, uint8_t y, uint8_t index) {
    // A value the cell already has ends here, so a repeated event neither repaints nor plays an
    // effect again.
    if (!Accepts(x, y, index) || GridAt(x, y).GridColorIndex == index) return;
    // Stored even for a locked mask cell, so the first refresh after unlocking shows the right
    // value.
    MaskAt(x, y).GridColorIndex = index;
    MaskAt(x, y).UvGroupId = _maskUvIdMap[index];
    // The cell's new value is stored inside this call, by GetUvId. If it were written here
    // beforehand, old and new would be equal and the neighbours would keep their former edges.
    ChangeGridColor(x, y, index);
    ChangeMaskGridColor(x, y, index);
    PlayGridEffect(x, y, index);
    // Only row 0 asks for the column's effect, so a column that changes row by row asks once.
    if (y == 0 && (index == Player1Fixed || index == Player2Fixed)) PlayBlockEffect(x, index);
}

// The row `to` is not included: 0 to 3 changes rows 0, 1 and 2.
void BattleFieldBuilder::OnGridsChangeAction(int32_t from, int32_t to, uint8_t index) {
    for (int32_t y = from; y < to; ++y) {
        for (uint8_t x = 0; x < GridX; ++x)
            OnGridChangeAction(x, static_cast<uint8_t>(y), index);
    }
}

void BattleFieldBuilder::ChangeGridColor(int32_t x, int32_t y, uint8_t index) {
    if (Accepts(x, y, index)) ChangeGridColor(x, y, _gridColorMap[index], GetUvId(x, y, index));
}

void BattleFieldBuilder::ChangeGridColor(int32_t x, int32_t y, Colour32 color, int32_t uvId) {
    _gridMeshBuilder->Set1UvColorTo1Element(HasCell(x, y) ? IndexMappingToOneRow(x, y) : -1, uvId, color);
}

// Changes the cell besides computing its id: it stores the new value and rebuilds the edge flags
// from nothing. The flags choose the variant within the uv group, so the id is the group times
// NumPerUvGroup plus the flags.
int32_t BattleFieldBuilder::GetUvId(int32_t x, int32_t y, uint8_t indexTo) {
    struct Side {
        int32_t StepX, StepY;
        GridBoundFlag Own, Facing;
    };
    // Own is the cell's flag and Facing the neighbour's. For cell 3, 4 the first entry looks at 3,
    // 5, where a join means TopFlag here and BottomFlag there.
    static constexpr Side sides[] = {{0, 1, TopFlag, BottomFlag},
                                     {0, -1, BottomFlag, TopFlag},
                                     {-1, 0, LeftFlag, RightFlag},
                                     {1, 0, RightFlag, LeftFlag}};

    FieldGrid& cell = GridAt(x, y);
    const uint8_t indexFrom = std::exchange(cell.GridColorIndex, indexTo);
    cell.UvGroupId = _gridUvIdMap[indexTo];
    cell.GridBoundState = 0;
    for (const auto& [stepX, stepY, own, facing] : sides) {
        if (HasCell(x + stepX, y + stepY) &&
            UpdateGridBoundRelation(x + stepX, y + stepY, indexFrom, indexTo, cell.UvGroupId, facing))
            cell.GridBoundState |= own;
    }
    return cell.UvGroupId * NumPerUvGroup + cell.GridBoundState;
}

// Returns whether the two cells join, and touches the neighbour only when needed. Outside the
// target uv group, a neighbour of value 1 gains its flag when the cell goes from 0 to 1, loses it
// from 1 to 0, and is left alone from 0 to 2.
bool BattleFieldBuilder::UpdateGridBoundRelation(int32_t xIndex, int32_t yIndex, uint8_t indexFrom, uint8_t indexTo,
                                                 int32_t uvGroupId, int32_t uvIdFlag) {
    FieldGrid& neighbour = GridAt(xIndex, yIndex);
    const bool isSame = indexTo == neighbour.GridColorIndex;
    const bool doesRelationChange = isSame != (indexFrom == neighbour.GridColorIndex);
    // Different values still join when both cells use the target uv group, so a marked area shows
    // no border inside.
    const bool isMixedTargetUvGroup = !isSame && uvGroupId == _targetUvGroupId && neighbour.UvGroupId == uvGroupId;
    const bool isJoined = isSame || isMixedTargetUvGroup;
    if (doesRelationChange || isMixedTargetUvGroup) {
        // Only the flag of this side is cleared and set again; the neighbour's other sides stay as
        // they are.
        neighbour.GridBoundState = (neighbour.GridBoundState & ~uvIdFlag) | (isJoined ? uvIdFlag : 0);
        _gridMeshBuilder->Set1UvTo1Element(IndexMappingToOneRow(xIndex, yIndex),
                                           neighbour.UvGroupId * NumPerUvGroup + neighbour.GridBoundState);
    }
    return isJoined;
}

std::optional<Vec3> BattleFieldBuilder::TryGetGridPosition(int32_t x, int32_t y) const {
    if (!HasCell(x, y)) return std::nullopt;
    // Stored positions count from the mesh's corner, so its world position is added; its rotation
    // and scale are not applied.
    return _grids[static_cast<size_t>(IndexMappingToOneRow(x, y))].Position + _gridMeshBuilder->Object().Position();
}

// --- Effects ---

void BattleFieldBuilder::PlayGridEffect(int32_t x, int32_t y, uint8_t index) const {
    const auto position = TryGetGridPosition(x, y);
    if (!position) return;
    const auto name = _gridEffectNameMap.find(index);
    // An empty name counts as no effect, and the cell then flashes if the mesh has a CellFlash.
    if (name != _gridEffectNameMap.end() && !name->second.empty()) {
        EffectSystem::EffectsFactory::PlayEffect(*position, Object().Rotation(), name->second);
    } else if (auto* flash = _gridMeshBuilder->Object().Get<CellFlash>()) {
        flash->Light(IndexMappingToOneRow(x, y));
    }
}

// Gathers the columns of one value during a frame. A range of 2 to 4 that receives column 6
// becomes 2 to 6, column 5 included.
void BattleFieldBuilder::PlayBlockEffect(uint8_t x, uint8_t index) {
    const auto name = _blockEffectNameMap.find(index);
    if (name == _blockEffectNameMap.end()) return;
    // Has to be asked before the next line, which creates the entry.
    const bool isFirst = !_blockRangeMap.contains(index);
    BlockRange& range = _blockRangeMap[index];
    range = {std::min(range.Xmin, x), std::max(range.Xmax, x)};
    if (isFirst) StartRoutine(PlayBlockEffectAtEndOfFrame(index, name->second));
}

Engine::Routine BattleFieldBuilder::PlayBlockEffectAtEndOfFrame(uint8_t index, std::string effectName) {
    co_await Engine::EndOfFrame();
    // Taking the entry out lets the next change of this value start a new range and routine. The
    // entry is there because PlayBlockEffect makes it before starting this routine.
    const BlockRange range = _blockRangeMap.extract(index).mapped();
    // The wider counter matters: one of 8 bits would wrap at 255 and never pass an Xmax of 255.
    for (int32_t x = range.Xmin; x <= range.Xmax; ++x) {
        const auto first = TryGetGridPosition(x, 0), last = TryGetGridPosition(x, GridZ - 1);
        // The middle of the column: with 10 rows of 2.5, the outer centres at 1.25 and 23.75 from
        // the corner give 12.5.
        if (first && last)
            EffectSystem::EffectsFactory::PlayEffect((*first + *last) / 2.0f, Object().Rotation(), effectName);
    }
}

// --- The deploy mask ---

void BattleFieldBuilder::SwitchMask(bool isEnabled) { _maskGridMeshBuilder->Object().SetActive(isEnabled); }

// A value without a mask colour is passed over in silence.
void BattleFieldBuilder::ChangeMaskGridColor(int32_t x, int32_t y, uint8_t index) {
    if (_maskColorMap.contains(index)) ChangeMaskGridColor(x, y, _maskColorMap[index], _maskUvIdMap[index]);
}

// Mask colours reach the mesh through here, so this check is what makes a lock hold.
void BattleFieldBuilder::ChangeMaskGridColor(int32_t x, int32_t y, Colour32 color, int32_t uvId) {
    if (HasCell(x, y) && !MaskAt(x, y).IsLocked)
        _maskGridMeshBuilder->Set1UvColorTo1Element(IndexMappingToOneRow(x, y), uvId, color);
}

void BattleFieldBuilder::ForceSetMaskGridColor(int32_t x, int32_t y, Colour32 color, int32_t uvId, bool isLocked) {
    if (!HasCell(x, y)) return;
    // Painted before the lock is set, or a cell locked by this call would refuse its own colour. A
    // cell that was locked already keeps its colour and only takes the new lock state.
    ChangeMaskGridColor(x, y, color, uvId);
    MaskAt(x, y).IsLocked = isLocked;
}

// Here `to` is included, unlike in OnGridsChangeAction: 0 to 2 covers three rows. Rows outside the
// field are skipped.
void BattleFieldBuilder::ForceSetMaskGridsColor(int32_t from, int32_t to, Colour32 color, int32_t uvId, bool isLocked) {
    for (int32_t x = 0; x < GridX; ++x) {
        for (int32_t y = from; y <= to; ++y)
            ForceSetMaskGridColor(x, y, color, uvId, isLocked);
    }
}

// Only lifts the locks; the cells keep their forced colours until they are next painted, for
// example by RefreshFieldColor.
void BattleFieldBuilder::UnlockAllMask() {
    for (FieldGrid& cell : _masks)
        cell.IsLocked = false;
}

}  // namespace Tavro::Gameplay::Halvane
