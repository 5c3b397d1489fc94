#include "engine/canvas/rectangle.h"

#include "engine/render/renderer.h"
#include "support/headless_game.h"

namespace Tavro::Engine {
namespace {

struct RectangleTest : testing::Test {
    HeadlessGame Game;

    Rectangle& Find(const std::string& name) { return *Game.Find(name)->Get<Rectangle>(); }
    void ExpectCorners(const std::string& name, Vec2 low, Vec2 high) {
        const auto corners = Find(name).WorldCorners();
        EXPECT_NEAR(glm::distance(Vec2(corners[0]), low), 0, 0.01f) << name << corners[0].x << " " << corners[0].y;
        EXPECT_NEAR(glm::distance(Vec2(corners[2]), high), 0, 0.01f) << name << corners[2].x << " " << corners[2].y;
    }
};

TEST_F(RectangleTest, AnUnscaledOverlayMeasuresInScreenPixelsFromTheLowerLeft) {
    Game.Build(R"([{"name": "Canvas", "Canvas": {}, "Rectangle": {}, "children": [
        {"name": "Corner", "Rectangle": {"anchorMin": [1, 1], "anchorMax": [1, 1], "pivot": [1, 1],
                                         "position": [-10, -20], "size": [100, 50]}},
        {"name": "Stretched", "Rectangle": {"anchorMin": [0, 0], "anchorMax": [1, 0.5], "size": [-20, -20]}, "children": [
            {"name": "Inner", "Rectangle": {"anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0], "size": [30, 30]}}
        ]}]}])");
    Game.Frame();
    ExpectCorners("Canvas", {0, 0}, {720, 1280});
    ExpectCorners("Corner", {610, 1210}, {710, 1260});
    ExpectCorners("Stretched", {10, 10}, {710, 630});
    ExpectCorners("Inner", {10, 10}, {40, 40});
}

TEST_F(RectangleTest, SettersTakeEffectAtOnceForEverythingBelow) {
    Game.Build(R"([{"name": "Canvas", "Canvas": {}, "Rectangle": {}, "children": [
        {"name": "Box", "Rectangle": {"size": [100, 100]}, "children": [
            {"name": "Right", "Rectangle": {"anchorMin": [1, 0], "anchorMax": [1, 1], "pivot": [1, 0.5], "size": [10, 0]}}
        ]}]}])");
    Game.Frame();
    Find("Box").SetSize({200, 60});
    EXPECT_EQ(Vec2(Game.Find("Right")->Position()), Vec2(460, 640)) << "the object itself, not asked by its rectangle";
    ExpectCorners("Right", {450, 610}, {460, 670});
    Find("Box").SetPivot({0, 0});
    ExpectCorners("Right", {550, 640}, {560, 700});
}

TEST_F(RectangleTest, AnObjectThatWasMovedItselfKeepsItsDistanceFromItsAnchors) {
    Game.Build(R"([{"name": "Canvas", "Canvas": {}, "Rectangle": {}, "children": [
        {"name": "Box", "Rectangle": {"size": [100, 100]}, "children": [
            {"name": "Item", "Rectangle": {"anchorMin": [1, 1], "anchorMax": [1, 1], "size": [10, 10]}}]}]}])");
    Game.Frame();
    Game.Find("Item")->SetPosition({300, 600, 0});
    EXPECT_EQ(Find("Item").Position(), Vec2(-110, -90));
    Find("Box").SetSize({120, 100});
    EXPECT_EQ(Vec2(Game.Find("Item")->Position()), Vec2(310, 600));

    auto* copy = Game.Find("Item")->Clone(Game.Find("Box"));
    EXPECT_EQ(Vec2(copy->Position()), Vec2(310, 600));
}

TEST_F(RectangleTest, AnotherParentKeepsThePlaceOnTheScreenOrTheDistanceFromTheAnchors) {
    Game.Build(R"([{"name": "Canvas", "Canvas": {}, "Rectangle": {}, "children": [
        {"name": "Aside", "Rectangle": {"position": [100, 0], "size": [200, 200]}},
        {"name": "Panel", "Rectangle": {"size": [400, 400]}, "children": [
            {"name": "Item", "Rectangle": {"anchorMin": [0, 0], "anchorMax": [0, 0], "pivot": [0, 0], "size": [10, 10]}}]}]}])");
    Game.Frame();
    ExpectCorners("Item", {160, 440}, {170, 450});
    for (const char* parent : {"Aside", "Canvas", "Panel"}) {
        Game.Find("Item")->SetParent(Game.Find(parent));
        ExpectCorners("Item", {160, 440}, {170, 450});
    }
    Game.Find("Item")->SetParent(Game.Find("Aside"), false);
    ExpectCorners("Item", {360, 540}, {370, 550});
}

TEST_F(RectangleTest, ACanvasInTheWorldStandsWhereItsObjectStands) {
    Game.Build(R"([{"name": "Unit", "position": [1, 2, 3], "children": [
        {"name": "Bar", "position": [0, 1.5, 0], "scale": [0.01, 0.01, 0.01], "Canvas": {"mode": "World"},
         "Rectangle": {"size": [100, 20]}, "children": [
            {"name": "Life", "Rectangle": {"anchorMin": [0, 0], "anchorMax": [0.5, 1], "size": [0, 0]}}]}]}])");
    Game.Frame();
    ExpectCorners("Life", {0.5f, 3.4f}, {1, 3.6f});
    Game.Find("Unit")->SetPosition({2, 2, 3});
    Game.Frame();
    ExpectCorners("Life", {1.5f, 3.4f}, {2, 3.6f});
    const auto* copy = Game.Find("Bar")->Clone();
    Game.Frame();
    EXPECT_EQ(copy->GetAll<BatchRenderer>().size(), 1u);
}

TEST_F(RectangleTest, AScaledCanvasKeepsTheReferenceSizeOfTheSideItMatches) {
    Game.Build(R"([{"name": "Canvas", "Canvas": {}, "CanvasScaler": {"match": 0}, "Rectangle": {}, "children": [
        {"name": "Box", "Rectangle": {"anchorMin": [0, 0], "anchorMax": [1, 1], "size": [0, 0]}}]}])");
    Game.Frame();
    EXPECT_NEAR(Find("Box").Width(), 1080, 0.01f);
    ExpectCorners("Box", {0, 0}, {720, 1280});
    Game.Find("Canvas")->Get<CanvasScaler>()->SetReferenceSize({1080, 960});
    Game.Find("Canvas")->Get<CanvasScaler>()->SetMatch(1);
    Game.Frame();
    EXPECT_NEAR(Find("Box").Height(), 960, 0.01f);
    ExpectCorners("Box", {0, 0}, {720, 1280});
}

}  // namespace
}  // namespace Tavro::Engine
