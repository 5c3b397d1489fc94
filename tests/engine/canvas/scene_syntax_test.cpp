#include "engine/animation/tween.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/layout_group.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/text.h"
#include "engine/core/template.h"
#include "engine/core/theme.h"
#include "support/headless_game.h"
#include "support/paths.h"
#include "support/screenshots.h"

namespace Tavro::Engine {
namespace {

/// Something in a list that can be dragged out of it.
class Draggable : public Component, public IDragHandler {
public:
    int Drags = 0;
    bool Insists = false;
    Ref<Text> Title;

    bool ClaimsDrag(const Pointer&) const override { return Insists; }
    void OnDragBegin(const Pointer&) override { ++Drags; }
    static void Describe(Type<Draggable>& type) { type.Required("_title", &Draggable::Title); }
};

struct SceneSyntax : testing::Test {
    HeadlessGame Game;

    SceneSyntax() {
        Game.Game.Content.AddRoot(BinaryDir() / "content");
        Game.Game.Types.Add<Draggable>();
    }

    /// Objects on a canvas of 720 × 1280 pixels, in the place of those before.
    void Build(const std::string& children) {
        if (SceneObject* old = Game.Find("Canvas")) old->DestroyNow();
        Game.Build(R"([{"name": "Canvas", "Canvas": {}, "Rectangle": {}, "children": [)" + children + "]}]");
        Game.Frame();
    }
    std::string ErrorOf(const std::string& children) {
        try {
            Build(children);
        } catch (const ContentError& error) {
            return error.what();
        }
        return "no error";
    }
    /// Left, lower, right and upper edge on the screen.
    Vec4 EdgesOf(const std::string& name) {
        const auto corners = Get<Rectangle>(name).WorldCorners();
        return glm::round(Vec4(Vec2(corners[0]), Vec2(corners[2])));
    }
    template <class T>
    T& Get(const std::string& name) {
        return *Game.Find(name)->Get<T>();
    }
};

TEST_F(SceneSyntax, ShortMembersPlaceAnObjectInWhateverOrderTheyStand) {
    const std::pair<const char*, Vec4> cases[] = {
        {R"({"name": "A", "anchor": "fill"})", {0, 0, 720, 1280}},
        {R"({"name": "A", "Rectangle": {"anchorMax": [1, 1], "anchorMin": [0, 0]}})", {0, 0, 720, 1280}},
        {R"({"name": "A", "Rectangle": {"anchorMin": [0, 0], "anchorMax": [0, 0]}})", {-50, -50, 50, 50}},
        {R"({"name": "A", "margin": [1, 2, 3, 4], "anchor": "fill"})", {1, 2, 717, 1276}},
        {R"({"name": "A", "height": 100, "margin": [20, 10], "anchor": "fillTop"})", {20, 1170, 700, 1270}},
        {R"({"name": "A", "size": [60, 40], "anchor": "bottomRight", "margin": 10})", {650, 10, 710, 50}},
        {R"({"name": "A", "template": "ui/button", "anchor": "fill"})", {0, 0, 720, 1280}},
        {R"({"anchor": "fill", "column": 10, "padding": 20, "children": [{"height": 100}, {"name": "A", "grow": 1}, {"height": 50}]})",
         {20, 80, 700, 1150}},
        {R"({"anchor": "fill", "column": 0, "children": [{"size": 100, "anchor": "top"}, {"name": "A", "size": 100}]})",
         {310, 1180, 410, 1280}},
        {R"({"anchor": "fill", "row": 20, "children": [{"text": "Long words", "grow": 1}, {"name": "A", "height": 80, "grow": 1}]})",
         {370, 600, 720, 680}},
        {R"({"template": "ui/well", "anchor": "fill", "row": 0, "children": [{"name": "A", "grow": 1}]})",
         {24, 24, 696, 1256}},
    };
    for (const auto& [object, edges] : cases) {
        Build(object);
        EXPECT_EQ(EdgesOf("A"), edges) << object;
    }
}

TEST_F(SceneSyntax, ATextHasItsStyleAndNeitherHitsNorMarkup) {
    Build(R"({"name": "A", "colour": "teal 50%", "text": "<color=red>!</color>", "style": "title"})");
    const Text& text = Get<Text>("A");
    EXPECT_EQ(text.FontSize(), 64);
    EXPECT_EQ(text.Colour(), ThemeColour("teal") * Vec4(1, 1, 1, 0.5f));
    EXPECT_FALSE(text.TakesHits());
    EXPECT_GT(text.Layout().Glyphs.size(), 1u);
    EXPECT_FALSE(Game.Find("A")->Get<CanvasImage>());
}

TEST_F(SceneSyntax, ParametersReachThroughTemplatesAndComponentsCanBeDropped) {
    Game.Game.Content.Provide("offer.json",
                              R"({"parameters": {"price": "Buy.text"}, "childrenIn": "Goods", "children": [
        {"name": "Goods"}, {"template": "ui/button_primary", "name": "Buy", "icon": "coin"}]})");
    Build(R"({"template": "offer", "price": "30", "children": [{"name": "Pack"}], "inside": {"Buy": {"Button": null}}},
             {"template": "ui/tag", "text": "New", "colour": "coral"})");
    EXPECT_EQ(Get<Text>("Buy/Label").Content(), "30");
    EXPECT_EQ(Game.Find("Pack")->Parent()->Name(), "Goods");
    EXPECT_FALSE(Game.Find("Buy")->Get<Button>());
    EXPECT_EQ(Get<CanvasImage>("Tag").Colour(), ThemeColour("coral")) << "its text is a parameter, not its own";
}

TEST_F(SceneSyntax, AReferenceTakesTheShallowestAndMistakesListWhatIsKnown) {
    Build(
        R"({"name": "A", "Draggable": {"_title": "Label"}, "children": [{"template": "ui/button"}, {"name": "Label", "text": "Mine"}]})");
    EXPECT_EQ(Get<Draggable>("A").Title->Content(), "Mine");
    Game.Game.Content.Provide("base.json", R"({"partial": true, "Draggable": {}})");
    Build(R"({"template": "base", "text": "Bound", "Draggable": {"_title": "."}})");

    const std::pair<const char*, const char*> cases[] = {
        {R"({"Draggable": {"_title": "Label"}, "children": [{"template": "ui/button", "name": "Yes"}, {"template": "ui/button", "name": "No"}]})",
         "may be Canvas/Object/Yes/Face/Label or Canvas/Object/No/Face/Label"},
        {R"({"template": "base"})", "Draggable._title: this field is required"},
        {R"({"colour": "inky"})", "ink, line"},
        {R"({"style": "huge"})", "heading, hero"},
        {R"({"anchor": "middle"})", "Centre, Fill"},
        {R"({"template": "ui/button", "label": "Play"})", "icon, idle"},
        {R"({"onClick": "Shop.Buy"})", "there is no type"},
        {R"({"Button": null})", "has no Button to drop"},
    };
    for (const auto& [object, problem] : cases)
        EXPECT_NE(ErrorOf(object).find(problem), std::string::npos) << ErrorOf(object);
}

TEST_F(SceneSyntax, OnlyTheInterfaceMovesWhileTheGameStandsStill) {
    Build(R"({"name": "A", "size": 10})");
    SceneObject* unit = SceneObject::Create("Unit");
    Game.Clock.SetTimeScale(0);
    const auto onCanvas = TweenLocalScale(*Game.Find("A"), Vec3(2), {0.1f});
    const auto told = TweenLocalScale(*Game.Find("A"), Vec3(2), {.Seconds = 0.1f, .UsesUnscaledTime = false});
    const auto inWorld = TweenLocalScale(*unit, Vec3(2), {0.1f});
    Game.Run(0.2);
    EXPECT_TRUE(onCanvas->IsDone());
    EXPECT_FALSE(told->IsDone());
    EXPECT_FALSE(inWorld->IsDone());
}

TEST_F(SceneSyntax, AListTakesOverDragsAlongItsAxisUnlessTheItemInsists) {
    Build(R"({"template": "ui/list", "anchor": "fill", "children": [
        {"name": "Item", "height": 3000, "colour": "ink", "children": [{"name": "Title", "text": ""}], "Draggable": {"_title": "Title"}}]})");
    auto& item = Get<Draggable>("Item");
    auto& list = Get<ScrollView>("List");
    Game.Drag({300, 600}, {500, 620});
    EXPECT_EQ(item.Drags, 1);
    item.Insists = true;
    Game.Drag({300, 600}, {320, 800});
    EXPECT_EQ(item.Drags, 2);
    EXPECT_EQ(list.Position().y, 1);
    item.Insists = false;
    Game.Drag({300, 600}, {320, 800});
    EXPECT_EQ(item.Drags, 2);
    EXPECT_LT(list.Position().y, 1);
}

TEST_F(SceneSyntax, AListThatWasJustFilledScrollsToItsVeryEnd) {
    Build(R"({"anchor": "fill", "column": 0, "children": [{"template": "ui/list"}]})");
    for (int i = 0; i < 30; ++i)
        Game.Game.Assets.Load<Template>("ui/row")->Clone(Game.Find("Content"));
    Get<ScrollView>("List").SetVerticalPosition(0);
    Game.Frame(3);
    EXPECT_EQ(Get<ScrollView>("List").Position().y, 0);
}

TEST_F(SceneSyntax, AShapedMaskCutsDrawingAndHits) {
    Build(
        R"({"size": 400, "Mask": {"shape": "ui/art/circle"}, "children": [{"name": "A", "anchor": "fill", "colour": "white", "Button": {}}]})");
    const Image screen = Screenshot(Game, "shaped_mask");
    int clicks = 0;
    Get<Button>("A").OnClick.Add([&] { ++clicks; });
    for (const auto& [offset, isInside] : {std::pair(130, true), {150, false}}) {
        EXPECT_EQ(screen.At(360 + offset, 640 + offset).R > 200, isInside) << offset;
        Game.Tap(Vec2(360 + offset, 640 + offset));
    }
    EXPECT_EQ(clicks, 1);

    Build(
        R"({"size": [700, 300], "Mask": {"shape": "ui/art/round"}, "children": [{"anchor": "fill", "colour": "white"}]})");
    const Image wide = Screenshot(Game, "sliced_mask");
    for (const auto& [inwards, isInside] : {std::pair(3, false), {15, true}})
        EXPECT_EQ(wide.At(360 - 350 + inwards, 640 - 150 + inwards).R > 200, isInside) << inwards;
}

TEST_F(SceneSyntax, ParticlesAndModelsStandBetweenTheGraphics) {
    const char* particle = R"({"CanvasParticles": {}, "ParticleSystem": {"shape": "Point", "rate": 0, "startSpeed": 0,
        "startSize": 200, "bursts": [{"time": 0, "count": 1}]}})";
    const char* model = R"({"template": "ui/model_view", "at": [0, 100], "children": [{"template": "models/walker"}]})";
    for (const std::string between : {particle, model}) {
        Build(R"({"anchor": "fill", "colour": "#0000FF"}, )" + between +
              R"(, {"anchor": "fillLeft", "width": 360, "colour": "#00FF00"})");
        Game.Frame(2);
        const Image screen = Screenshot(Game, "between_graphics");
        EXPECT_EQ(screen.At(355, 640), Colour32(0, 255, 0)) << "what comes later covers it";
        EXPECT_NE(screen.At(365, 640), Colour32(0, 0, 255)) << "it covers what came before";
        EXPECT_EQ(screen.At(580, 640), Colour32(0, 0, 255)) << "and nothing around it";
    }
}

}  // namespace
}  // namespace Tavro::Engine
