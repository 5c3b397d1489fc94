/*
 * Reads tiles, colours and flashes of the field's cells from the drawn meshes and compares the
 * territory with the simulation. ReadCell turns a cell's four vertices into a colour and a tile
 * number, ShowsTheTerritory works out the same pair from the simulation's grid, and
 * FollowsTheTerritory repeats the comparison as the ticks go by. A builder must be on the scene
 * for any of the readers, and a running battle for the comparison.
 */
#pragma once

#include <string>

#include "battle/views/field/battlefield_builder.h"
#include "battle/views/field/field_config.h"
#include "engine/render/renderer.h"
#include "simulation/battle_field.h"
#include "support/game/battles.h"

// Reads the field's cells back from the meshes that are drawn.
namespace Tavro::Gameplay::Halvane {

// Cards of the game.
constexpr int32_t LanternGuard = 100030100, TorchRunners = 100010100, PaperColossus = 100030200, WarBanner = 100010500,
                  FallingStar = 200010600, GreatWave = 200020100;

struct ShownCell {
    Engine::Colour32 Colour;
    int32_t Tile = 0;

    friend bool operator==(const ShownCell&, const ShownCell&) = default;
};

/// The cell of that mesh which lies over the simulation's, whose atlas has so many columns and rows.
inline ShownCell ReadCell(std::string_view meshName, const Engine::Vec2& atlas, int32_t x, int32_t y) {
    const auto& object = *BattleFieldBuilder::Instance()->Object().FindRecursively(meshName);
    const auto& mesh = *object.Get<Engine::MeshRenderer>()->SharedMesh();
    // The mesh keeps its cells in the simulation's order of indices, four vertices each.
    const size_t first = 4 * BattleRules::Get().CellIndex({x, y});
    // The first and third vertices are opposite corners, so their mean is the centre of the cell.
    const Engine::Vec3 centre = object.ToWorld((mesh.Positions[first] + mesh.Positions[first + 2]) / 2.0f);
    const Vector2 place = HVBattleField::GetPosByGrid({x, y});
    // A cell drawn in another place gets tile -1, which no expected cell has, so the comparison
    // fails for it.
    if (glm::distance(centre, Engine::Vec3(place.X, 0, place.Y)) > 0.01f) return {{}, -1};
    const Engine::Vec2 uv = (mesh.Uv[first] + mesh.Uv[first + 2]) / 2.0f;
    // v runs upwards but the rows count from the top, hence 1 - v. With 16 by 5 tiles, a centre of
    // (0.28, 0.7) gives column 4 and row 1, tile 20. Using the centre keeps the truncation away
    // from the edges of tiles.
    const glm::ivec2 tile = Engine::Vec2(uv.x, 1 - uv.y) * atlas;
    return {mesh.Colours[first], tile.y * static_cast<int32_t>(atlas.x) + tile.x};
}

inline ShownCell TerritoryCell(int32_t x, int32_t y) { return ReadCell("Territory", {16, 5}, x, y); }
inline ShownCell MaskCell(int32_t x, int32_t y) { return ReadCell("Cells", {6, 1}, x, y); }

/// It is one of those that flash at the moment.
inline bool IsLit(int32_t x, int32_t y) {
    const auto& territory = *BattleFieldBuilder::Instance()->Object().FindRecursively("Territory");
    const auto& flashes = territory.Get<Engine::MeshRenderer>()->SharedMesh()->Uv2;
    const size_t first = 4 * BattleRules::Get().CellIndex({x, y});
    // A mesh without the second set of coordinates has no flashes; the length is checked before
    // the read.
    return first < flashes.Count() && flashes[first].x > 0;
}

/// Every cell has the colour of its owner in the simulation, as the viewer sees that, and a border wherever its
/// neighbour is another's.
inline testing::AssertionResult ShowsTheTerritory() {
    const auto& agent = HVBattleAgent::Instance();
    const auto& field = *agent.BattleField();
    const auto& config = BattleFieldBuilderConfig::Instance();
    for (int32_t x = 0; x < BattleRules::Get().GridXNum; ++x) {
        for (int32_t y = 0; y < BattleRules::Get().GridYNum; ++y) {
            const HVGridValue value = field.GetGridValue({x, y});
            const bool isOwn = HVBattleField::GetGridCampByGridValue(value) == agent.PlayerCamp();
            // Unowned cells are settled first, since isOwn means nothing for them. Values below
            // Player1Fixed are ordinary territory, the rest is fixed, and each kind has its own
            // colour and group for the viewer's side and the other.
            const auto [colour, group] = value == HVGridValue::None ? std::pair(config.InitialColor, config.InitialUvId)
                                         : value < HVGridValue::Player1Fixed
                                             ? (isOwn ? std::pair(config.PlayerColor, config.PlayerUvId)
                                                      : std::pair(config.EnemyColor, config.EnemyUvId))
                                         : isOwn ? std::pair(config.PlayerFixColor, config.PlayerFixUvId)
                                                 : std::pair(config.EnemyFixColor, config.EnemyFixUvId);
            // Compares the whole value and not just the camp, so fixed and ordinary cells of one
            // owner don't join. Outside the field nothing joins.
            const auto joins = [&](HVGridPos other) {
                return HVBattleField::IsGridPosValid(other) && field.GetGridValue(other) == value;
            };
            // Each joined side adds its own bit. A cell joined at x + 1 and y + 1 has 2 + 8 = 10,
            // and in group 2 its tile is 16 * 2 + 10 = 42.
            const int32_t sides =
                joins({x, y - 1}) + 2 * joins({x + 1, y}) + 4 * joins({x - 1, y}) + 8 * joins({x, y + 1});
            const ShownCell expected{Engine::Colour32(colour), 16 * group + sides}, shown = TerritoryCell(x, y);
            if (shown != expected) {
                return testing::AssertionFailure()
                       << "tick " << field.CurTick << ", cell " << x << "," << y << ": tile " << shown.Tile << " for "
                       << expected.Tile << ", or another colour";
            }
        }
    }
    return testing::AssertionSuccess();
}

/// Runs so many ticks, or to the battle's end, and compares after each.
inline testing::AssertionResult FollowsTheTerritory(WholeGame& game, int32_t ticks) {
    const auto& agent = HVBattleAgent::Instance();
    // If the battle is already over, nothing is compared and the answer is success.
    for (int32_t i = 0; i < ticks && agent.IsBattleReady(); ++i) {
        const int32_t before = agent.BattleField()->CurTick;
        // Waits for the tick to move on, since a frame need not bring one. The battle's end stops
        // the waiting too, or it would be taken for a standstill.
        if (!game.RunUntil([&] { return agent.BattleField()->CurTick > before || !agent.IsBattleReady(); }))
            return testing::AssertionFailure() << "the battle stands still";
        if (auto result = ShowsTheTerritory(); !result) return result;
    }
    return testing::AssertionSuccess();
}

}  // namespace Tavro::Gameplay::Halvane
