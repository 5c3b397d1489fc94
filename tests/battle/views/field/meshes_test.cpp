/*
 * Checks the vertices of generated meshes: the grid with its atlas tiles and colours, the circle
 * with its sectors, and the layers of the check scene. The first two tests build a bare object and
 * read the mesh back from its renderer, while the third starts the whole game and works the panel
 * with taps. In the grids an element owns four vertices in a row, so element n begins at vertex 4
 * * n, and the tests index by that.
 */
#include "battle/views/areas/custom_circle_mesh.h"
#include "battle/views/field/grid_mesh_builder.h"
#include "battle/views/layers/check_layer.h"
#include "engine/canvas/slider.h"
#include "support/game/whole_game.h"

namespace Tavro {
namespace {

using Engine::Colour32;
using Engine::MeshRenderer;

TEST(GridMesh, WritesReachOnlyTheirElementsAndRebuildingResetsThem) {
    Engine::HeadlessGame game;
    game.Game.Content.AddRoot(BinaryDir() / "content");
    auto* object = Engine::SceneObject::Create("Grid");
    auto* renderer = object->AddComponent<MeshRenderer>();
    renderer->SetSharedMaterial(Engine::Material::Make("flat"));
    auto& grid = *object->AddComponent<TechArt::GridMeshBuilder>();
    grid.TargetMeshFilter = renderer;
    grid.BaseMesh = Engine::Mesh::Quad();
    grid.UseAtlasUv = true;
    grid.AtlasData = std::make_shared<TechArt::GridAtlasData>();
    grid.AtlasData->Slice({4, 1});
    grid.InitaialDataId = 4;  // there is none, so the first
    // Set before the first frame builds the mesh. Element 4, which no later call touches, reads
    // red 0 below, so this colour doesn't outlast the building.
    grid.Set1ColorToAll({1, 1, 1});
    game.Frame();

    // The tile comes from the element's first vertex and the red from its last: u times the four
    // columns of the atlas gives the column.
    const auto lookOf = [&](size_t element) {
        const auto& mesh = *renderer->SharedMesh();
        return std::pair(static_cast<int>(mesh.Uv[4 * element].x * 4), int{mesh.Colours[4 * element + 3].R});
    };
    // 600 elements of four vertices each.
    ASSERT_EQ(renderer->SharedMesh()->Positions.Count(), 2400u);
    EXPECT_EQ(renderer->SharedMesh()->Positions[4 * (30 * 2 + 5)], Engine::Vec3(2.5f, -0.5f, 6));
    // Element 3 is named twice, and the later entry wins: tile 2 and red 8.
    grid.SetUvColorGroupByIdGroup(std::array{3, 3, 5}, std::array{1, 2, 3},
                                  std::array<Colour32, 3>{{{7, 0, 0}, {8, 0, 0}, {9, 0, 0}}});
    // Changes the tile alone, so element 5 keeps the red 9 it got from the group. The next line
    // does the reverse for 599, the last element, which keeps tile 0.
    grid.Set1UvTo1Element(5, 1);
    grid.Set1ColorToGroup(std::array{0, 599}, {6, 0, 0});
    EXPECT_EQ(lookOf(3), std::pair(2, 8));
    EXPECT_EQ(lookOf(4), std::pair(0, 0));
    EXPECT_EQ(lookOf(5), std::pair(1, 9));
    EXPECT_EQ(lookOf(599), std::pair(0, 6));
    grid.CreateMesh();
    EXPECT_EQ(lookOf(3), std::pair(0, 0));

    // 128 * 128 * 4 makes 65536 vertices. Such a grid is refused with a warning, and the mesh of
    // 2400 vertices stays in place.
    grid.CountX = grid.CountZ = 128;
    grid.CreateMesh();
    EXPECT_EQ(game.Take(Engine::ConsoleEntryType::Warning, "Too Many Vertex"), 1);
    EXPECT_EQ(renderer->SharedMesh()->Positions.Count(), 2400u);
}

TEST(CircleMesh, ASectorReachesItsAngleAroundTheForwardDirection) {
    Engine::HeadlessGame game;
    auto* object = Engine::SceneObject::Create("Sector");
    const auto* renderer = object->AddComponent<MeshRenderer>();
    auto& circle = *object->AddComponent<Gameplay::Halvane::CustomCircleMesh>();
    circle.UpdateMesh(360);
    // A centre and 36 points on the rim, one for each ten degrees, with a triangle for each step.
    EXPECT_EQ(renderer->SharedMesh()->Positions.Count(), 37u);
    EXPECT_EQ(renderer->SharedMesh()->Triangles.Count(), 3u * 36);
    for (const float angle : {90.0f, 270.0f}) {
        circle.UpdateMesh(angle, 2);
        const auto& rim = renderer->SharedMesh()->Positions.Read();
        // Half the angle lies on either side of forward. At 90 degrees the rim starts at (1.41,
        // 1.41); at 270 the cosine turns negative and it starts behind, at (1.41, -1.41).
        const float side = 2 * std::sin(glm::radians(angle / 2)), ahead = 2 * std::cos(glm::radians(angle / 2));
        EXPECT_LT(glm::distance(object->ToWorld(rim[1]), Engine::Vec3(side, 0, ahead)), 0.001f);
        EXPECT_LT(glm::distance(object->ToWorld(rim.back()), Engine::Vec3(-side, 0, ahead)), 0.001f);
    }
    // Five degrees are less than one step of the rim, so there is no triangle to build and the
    // renderer is left without a mesh.
    circle.UpdateMesh(5);
    EXPECT_FALSE(renderer->SharedMesh());
}

TEST(LayerGrid, ThePanelHidesTintsAndFillsCells) {
    WholeGame game;
    ASSERT_TRUE(game.StartAtScene("CheckLayer"));
    const auto meshOf = [&](const char* layer) { return game.Find(layer)->Get<MeshRenderer>()->SharedMesh(); };
    const auto shownOf = [&](const char* layer) {
        // A hidden cell has its vertices drawn together at zero. The others are counted and
        // divided by the four of a cell.
        return std::ranges::count_if(meshOf(layer)->Positions.Read(), [](auto at) { return at != Engine::Vec3(0); }) /
               4;
    };
    const auto authored = meshOf("Left")->Positions.Read();

    // Chooses cell 3, whose vertices are 12 to 15. That is why 15 must have the new colour and 16,
    // the first of the next cell, must still be white.
    game.Find("CellId")->GetInChildren<Engine::Slider>()->SetValue(3);
    ASSERT_TRUE(game.Tap("HideAllGrid1Layer") && game.Tap("SetColor1Grid1Layer") && game.Tap("Show1Grid1Layer"));
    EXPECT_EQ(shownOf("Left"), 1);
    EXPECT_EQ(shownOf("Middle"), 70);
    EXPECT_EQ(meshOf("Left")->Colours[15], Colour32(31, 167, 160));
    EXPECT_EQ(meshOf("Left")->Colours[16], Colour32(255, 255, 255));

    game.Tap("RunRandom");
    game.Run(2);
    // The cells are spread over the three layers, and the sum stays at the 70 of a full layer.
    EXPECT_EQ(shownOf("Left") + shownOf("Middle") + shownOf("Right"), 70);
    game.Screenshot("check_layer");
    game.Tap("RunSequence");
    game.Run(2);
    // After the sequence the left layer has all its cells back exactly where they were, and the
    // other two are empty.
    EXPECT_EQ(meshOf("Left")->Positions.Read(), authored);
    EXPECT_EQ(shownOf("Middle") + shownOf("Right"), 0);
}

}  // namespace
}  // namespace Tavro
