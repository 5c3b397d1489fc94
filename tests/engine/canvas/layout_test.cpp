#include "engine/canvas/canvas_system.h"
#include "engine/canvas/layout_group.h"
#include "engine/canvas/text.h"
#include "support/headless_game.h"
#include "support/paths.h"

namespace Tavro::Engine {
namespace {

struct LayoutTest : testing::Test {
    HeadlessGame Game;

    LayoutTest() { Game.Game.Content.AddRoot(BinaryDir() / "content"); }

    /// Objects on a canvas, whose lower left corner is the origin.
    void Build(const std::string& children) {
        Game.Build(R"([{"name": "Canvas", "Canvas": {}, "Rectangle": {}, "children": [)" + children + "]}]");
        Game.Frame();
    }
    /// Left, lower, right and upper edge on the screen.
    Vec4 Edges(const std::string& name) {
        const auto corners = Game.Find(name)->Get<Rectangle>()->WorldCorners();
        return glm::round(Vec4(Vec2(corners[0]), Vec2(corners[2])));
    }
    Rectangle& Place(const std::string& name) { return *Game.Find(name)->Get<Rectangle>(); }
};

constexpr const char* column =
    R"({"name": "Column", "Rectangle": {"anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0],
        "size": [200, 300]}, "VerticalLayout": {"padding": [10, 20, 10, 20], "spacing": 5}, "children": [
    {"name": "A", "Rectangle": {"size": [50, 40]}},
    {"name": "Hidden", "active": false, "Rectangle": {"size": [50, 40]}},
    {"name": "Free", "Rectangle": {"size": [50, 40]}, "LayoutElement": {"ignoresLayout": true}},
    {"name": "B", "Rectangle": {"size": [60, 30]}}]})";

TEST_F(LayoutTest, ALinePlacesItsActiveChildrenAndLetsThemKeepTheirSizes) {
    Build(column);
    EXPECT_EQ(Edges("A"), Vec4(10, 240, 60, 280));
    EXPECT_EQ(Edges("B"), Vec4(10, 205, 70, 235));
    EXPECT_EQ(Edges("Free"), Vec4(75, 130, 125, 170));
    Game.Find("Column")->Find("Hidden")->SetActive(true);
    Game.Find("Column")->Get<VerticalLayout>()->SetAlign(HorizontalAlign::Right, VerticalAlign::Bottom);
    Game.Frame();
    EXPECT_EQ(Edges("B"), Vec4(130, 20, 190, 50));
    EXPECT_EQ(Edges("Hidden"), Vec4(140, 55, 190, 95));
}

TEST_F(LayoutTest, ALineThatControlsSizesGivesWhatIsAskedAndSharesTheRest) {
    Build(
        R"({"name": "Row", "Rectangle": {"anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0], "size": [300, 100]},
        "HorizontalLayout": {"controlWidth": true, "controlHeight": true, "expandHeight": true}, "children": [
        {"name": "Fixed", "Rectangle": {}, "LayoutElement": {"min": [60, 10], "preferred": [100, -1]}},
        {"name": "One", "Rectangle": {}, "LayoutElement": {"flexible": [1, -1]}},
        {"name": "Three", "Rectangle": {}, "LayoutElement": {"flexible": [3, -1]}}]})");
    EXPECT_EQ(Edges("Fixed"), Vec4(0, 0, 100, 100));
    EXPECT_EQ(Edges("One"), Vec4(100, 0, 150, 100));
    EXPECT_EQ(Edges("Three"), Vec4(150, 0, 300, 100));
    Place("Row").SetWidth(70);
    Game.Frame();
    EXPECT_EQ(Edges("Fixed"), Vec4(0, 0, 70, 100)) << "less than it would like, not less than it needs";
}

TEST_F(LayoutTest, AGridFillsRowsFromTheUpperLeft) {
    Build(
        R"({"name": "Grid", "Rectangle": {"anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0], "size": [125, 100]},
        "GridLayout": {"cellSize": [40, 20], "spacing": [2, 4]}, "children": [
        {"name": "A", "Rectangle": {}}, {"name": "B", "Rectangle": {}}, {"name": "C", "Rectangle": {}},
        {"name": "D", "Rectangle": {}}]})");
    EXPECT_EQ(Edges("C"), Vec4(84, 80, 124, 100));
    EXPECT_EQ(Edges("D"), Vec4(0, 56, 40, 76));
    Game.Find("Grid")->Get<GridLayout>()->SetColumnCount(2);
    RebuildLayout(*Game.Find("Grid"));
    EXPECT_EQ(Edges("C"), Vec4(0, 56, 40, 76)) << "at once when asked for";
}

TEST_F(LayoutTest, AFittedBoxGrowsWithItsTextThroughAllGroupsAroundIt) {
    Build(R"({"name": "Outer", "Rectangle": {"pivot": [0.5, 1], "size": [300, 0]}, "ContentFitter": {"fitHeight": true},
        "VerticalLayout": {"controlHeight": true, "controlWidth": true}, "children": [
        {"name": "Inner", "Rectangle": {}, "VerticalLayout": {"controlHeight": true, "controlWidth": true}, "children": [
            {"name": "Words", "Rectangle": {}, "Text": {"text": "One line", "style": {"size": 20}}}]}]})");
    const float line = Place("Outer").Height();
    EXPECT_NEAR(line, 1.22f * 20, 0.5f);
    Game.Find("Words")->Get<Text>()->SetContent(
        "A longer text, which takes three lines in a box as narrow as this one here");
    Game.Frame();
    EXPECT_NEAR(Place("Outer").Height(), 3 * line, 0.5f);
}

TEST_F(LayoutTest, NothingIsDoneAgainWhileNothingChanges) {
    Build(column);
    Game.Frame(3);
    auto& layouts = Game.Game.System<LayoutQueue>();
    auto& canvases = Game.Game.System<CanvasSystem>();
    const int laidOut = layouts.RunCount(), painted = canvases.PaintCount();
    Game.Frame(10);
    EXPECT_EQ(layouts.RunCount(), laidOut);
    EXPECT_EQ(canvases.PaintCount(), painted);

    int arranged = 0;
    Game.Find("Column")->Get<VerticalLayout>()->OnArranged.Add([&] { ++arranged; });
    Place("A").SetSize({50, 60});
    Place("B").SetSize({50, 60});
    Game.Frame(3);
    EXPECT_EQ(arranged, 1);
}

TEST_F(LayoutTest, AnOwnOrderLiftsPartOfACanvasOverTheOthers) {
    Game.Build(R"([
        {"name": "Low", "Canvas": {"order": 1}, "Rectangle": {}, "children": [
            {"name": "Lifted", "Rectangle": {"size": [100, 100]}, "CanvasImage": {}},
            {"name": "Beside", "Rectangle": {"size": [100, 100]}, "CanvasImage": {}}]},
        {"name": "High", "Canvas": {"order": 2}, "Rectangle": {}, "children": [
            {"name": "Cover", "Rectangle": {"size": [100, 100]}, "CanvasImage": {}}]}])");
    Game.Frame();
    const auto names = [&] {
        std::string all;
        std::vector<PointerHit> hits;
        Game.Game.System<CanvasSystem>().Cast({360, 640}, hits);
        for (const auto& hit : hits)
            all += hit.Object->Name() + " ";
        return all;
    };
    EXPECT_EQ(names(), "Cover Beside Lifted ");
    auto* canvas = Game.Find("Lifted")->AddComponent<Canvas>();
    EXPECT_EQ(names(), "Cover Beside Lifted ") << "without an order of its own it stays where it is";
    canvas->SetHasOwnOrder(true);
    canvas->SetOrder(50);
    EXPECT_EQ(names(), "Lifted Cover Beside ");
    SceneObject::DestroyNow(canvas);
    EXPECT_EQ(names(), "Cover Beside Lifted ");
}

}  // namespace
}  // namespace Tavro::Engine
