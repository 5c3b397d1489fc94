#include "engine/core/template.h"

#include "engine/core/layers.h"
#include "engine/core/scene_event.h"
#include "support/headless_game.h"

namespace Tavro::Engine {

namespace {

TAVRO_ENUM(Flavour, uint8_t, Sweet, Sour)

class IServed {
public:
    virtual ~IServed() = default;
    virtual int Servings() const = 0;
};

class Kitchen : public Component, public IServed {
public:
    static void Describe(Type<Kitchen>& type) {
        type.Operation("Serve", &Kitchen::Serve).Operation("Count", &Kitchen::Count);
        type.Operation("Season", &Kitchen::Season).Operation("Help", &Kitchen::Help);
        type.Operation("Name", &Kitchen::Name);
        type.Field("colour", &Kitchen::Tint).Field("places", &Kitchen::Places).Field("flavour", &Kitchen::Taste);
    }
    void Serve() { ++Served; }
    void Count(int by) { Served += by; }
    void Season(Flavour flavour) { Taste = flavour; }
    void Help(Kitchen* other) { Helped = other; }
    void Name(std::string_view name) { Object().SetName(std::string(name)); }
    int Servings() const override { return Served; }

    int Served = 0;
    Flavour Taste = Flavour::Sweet;
    Ref<Kitchen> Helped;
    Colour Tint{0};
    std::vector<Vec2> Places;
};

class Bell : public Component {
public:
    static void Describe(Type<Bell>& type) {
        type.Field("onRing", &Bell::OnRing).Field("kitchen", &Bell::Cook).Field("served", &Bell::Served);
        type.Field("inner", &Bell::Inner).Field("onCall", &Bell::OnCall);
    }
    SceneEvent<int> OnRing;
    SceneEvent<Kitchen*> OnCall;
    Ref<Kitchen> Cook;
    Ref<IServed> Served;
    Ref<SceneObject> Inner;
};

/// A configuration asset.
class Menu : public Described {
public:
    static void Describe(Type<Menu>& type) { type.Fields(TAVRO_MEMBERS(Menu, Dishes, Next)); }
    std::vector<std::string> Dishes;
    Asset<Menu> Next;
};

class TemplateTest : public testing::Test {
protected:
    TemplateTest() {
        Game.Game.Types.Add<Kitchen, Bell, Menu>();
        Game.Game.Content.Provide("layers.json", R"({"Shop": 5, "Street": 31})");
        Game.Game.Content.Provide("UI/Counter.json", R"({
            "name": "Counter", "layer": "Shop",
            "Bell": {"kitchen": "Stove", "served": "Stove", "inner": "Counter/Back", "onRing": [
                {"on": "Stove", "call": "Serve"},
                {"on": "Stove", "call": "Kitchen.Count", "with": 10},
                {"on": "Stove", "call": "Kitchen.Count"},
                {"on": "Stove", "call": "Season", "with": "Sour"},
                {"on": "Stove", "call": "Help", "with": "Stove"},
                {"on": "Back", "call": "SetActive", "with": false}
            ]},
            "children": [{"name": "Back", "position": [0, 2, 0],
                          "children": [{"name": "Stove", "Kitchen": {"colour": "#FF0000", "places": [[1, 2], [3, 4]]}}]}]
        })");
    }
    HeadlessGame Game;
};

}  // namespace

TEST_F(TemplateTest, CopiesPointIntoThemselvesAndTheWiringFollows) {
    const Asset<Template> counter = AssetTable::Current().Load<Template>("UI\\Counter");
    ASSERT_TRUE(counter);
    EXPECT_EQ(AssetTable::Current().Load<Template>("UI/Counter"), counter);
    Game.Build("[]");

    SceneObject* first = counter->Clone();
    SceneObject* second = first->Clone();
    EXPECT_EQ(first->Name(), "Counter(Clone)");
    EXPECT_EQ(first->Layer(), 5);
    for (SceneObject* copy : {first, second}) {
        auto* bell = copy->Get<Bell>();
        auto* kitchen = copy->GetInChildren<Kitchen>();
        ASSERT_TRUE(kitchen);
        EXPECT_EQ(bell->Cook.Get(), kitchen);
        EXPECT_EQ(bell->Served.Get(), kitchen) << "a reference through an interface";
        EXPECT_EQ(bell->Inner.Get(), copy->Find("Back"));
        EXPECT_EQ(kitchen->Tint, Colour(1, 0, 0, 1));
        EXPECT_EQ(kitchen->Places, (std::vector<Vec2>{{1, 2}, {3, 4}}));

        bell->OnRing(100);
        EXPECT_EQ(kitchen->Served, 111);
        EXPECT_EQ(kitchen->Taste, Flavour::Sour);
        EXPECT_EQ(kitchen->Helped.Get(), kitchen);
        EXPECT_FALSE(copy->Find("Back")->IsActiveSelf());
    }
    EXPECT_FALSE(counter->Prototype().GetInChildren<Kitchen>(true)->Served);
}

TEST_F(TemplateTest, FilesMayChangeWhatTheyTakeFromTemplates) {
    Game.Game.Content.Provide("UI/Corner.json", R"({
        "template": "UI/Counter", "name": "Corner",
        "inside": {"Back/Stove": {"active": false, "Kitchen": {"flavour": "Sour"}}},
        "children": [{"name": "Lamp"}]
    })");
    Game.Build(R"([{"template": "UI/Corner", "position": [1, 0, 0], "Bell": {"kitchen": null}}])");
    SceneObject* corner = Game.Find("Corner");
    ASSERT_TRUE(corner);
    EXPECT_EQ(corner->ChildCount(), 2u);
    EXPECT_EQ(corner->Find("Back")->Position(), Vec3(1, 2, 0));
    const auto* kitchen = corner->GetInChildren<Kitchen>(true);
    EXPECT_EQ(kitchen->Taste, Flavour::Sour);
    EXPECT_EQ(kitchen->Tint, Colour(1, 0, 0, 1)) << "what isn't changed stays";
    EXPECT_FALSE(corner->Get<Bell>()->Cook);
    EXPECT_EQ(corner->Get<Bell>()->Served.Get(), kitchen);

    Game.Game.Content.Provide("UI/Loop.json", R"({"children": [{"template": "UI/Loop"}]})");
    EXPECT_FALSE(AssetTable::Current().Load<Template>("UI/Loop"));
    EXPECT_EQ(Game.Take(ConsoleEntryType::Exception, "UI/Loop"), 1);
}

TEST_F(TemplateTest, MistakesNameTheirPlace) {
    const std::pair<const char*, const char*> cases[] = {
        {R"([{"name": "A", "Oven": {}}])", "Test.json: A: Oven: there is no such component type"},
        {R"([{"name": "A", "taste": 1}])", "Test.json: A: taste: an object has no such member"},
        {R"([{"name": "A", "children": {"name": "B"}}])", "Test.json: A: children: a list of objects expected"},
        {R"([{"name": "A", "Bell": {"kitchen": "B"}}])", "Test.json: A: Bell.kitchen: there is no object \"B\""},
        {R"([{"name": "A", "Bell": {"kitchen": "."}}])",
         "Test.json: A: Bell.kitchen: \"A\" has no Kitchen (known: Bell)"},
        {R"([{"name": "A", "Kitchen": {"places": [[1, 2], [1]]}}])", "A: Kitchen.places.1: 2 numbers expected"},
        {R"([{"name": "A", "Kitchen": {"flavour": "Salty"}}])", "A: Kitchen.flavour: \"Salty\" is none of the names"},
        {R"([{"name": "A", "Kitchen": {}, "Bell": {"onRing": [{"on": "A", "call": "Fry"}]}}])",
         "A: Bell.onRing.0: \"A\" has no operation \"Fry\""},
        {R"([{"name": "A", "Kitchen": {}, "Bell": {"onRing": [{"on": "A", "call": "Season"}]}}])",
         "A: Bell.onRing.0: \"Season\" needs an argument"},
        {R"([{"template": "UI/None"}])", "Test.json: template: there is no Template \"UI/None\""},
    };
    for (const auto& [json, problem] : cases) {
        try {
            Game.Build(json);
            ADD_FAILURE() << json;
        } catch (const ContentError& error) {
            EXPECT_NE(std::string(error.what()).find(problem), std::string::npos) << error.what();
        }
    }
}

TEST_F(TemplateTest, ATypeHasEachNameOnce) {
    class Hasty : public Component {
    public:
        static void Describe(Type<Hasty>& type) { type.Field("_title", &Hasty::Title).Field("_title", &Hasty::Text); }
        std::string Title, Text;
    };
    EXPECT_THROW(Game.Game.Types.Add<Hasty>(), std::logic_error);
}

TEST_F(TemplateTest, OperationsAreCalledByName) {
    Game.Build(R"([{"name": "A", "Kitchen": {}, "Bell": {"onCall": [{"on": "A", "call": "Help"}]}}])");
    SceneObject* object = Game.Find("A");
    auto* kitchen = object->Get<Kitchen>();
    EXPECT_TRUE(object->Call("Serve"));
    EXPECT_TRUE(object->Call("Count", 4));
    EXPECT_EQ(kitchen->Served, 5);
    EXPECT_FALSE(object->Call("Fry")) << "nobody takes it, and that is no error";
    EXPECT_FALSE(object->Call("Count", 4.0f));
    EXPECT_EQ(Game.Take(ConsoleEntryType::Error, "\"Count\" of \"A\""), 1);
    EXPECT_TRUE(object->Call("Help", kitchen));
    EXPECT_EQ(std::exchange(kitchen->Helped, nullptr), kitchen);
    object->Get<Bell>()->OnCall(kitchen);
    EXPECT_EQ(kitchen->Helped, kitchen) << "an event hands its object on";
    EXPECT_TRUE(object->Call("Name", "B"));
    EXPECT_EQ(object->Name(), "B");
}

TEST_F(TemplateTest, ConfigurationAssetsAreReadThroughTheirDescription) {
    Game.Game.Content.Provide("Core/Config/Menu.json", R"({"Dishes": ["soup"], "Next": "Core/Config/Evening"})");
    Game.Game.Content.Provide("Core/Config/Evening.json", R"({"Dishes": ["pie", "tea"]})");
    auto& assets = AssetTable::Current();
    auto menu = assets.Load<Menu>("Core/Config/Menu");
    ASSERT_TRUE(menu && menu->Next);
    EXPECT_EQ(menu->Next->Dishes, (std::vector<std::string>{"pie", "tea"}));
    EXPECT_EQ(assets.FindLoaded<Menu>().size(), 2u);
    menu = nullptr;
    EXPECT_EQ(assets.FindLoaded<Menu>().size(), 0u) << "an asset is freed with its last handle";
    EXPECT_FALSE(assets.Load<Menu>("Core/Config/None"));
}

TEST_F(TemplateTest, LayersHaveNames) {
    const std::string names[] = {"Default", "Street", "Nowhere"};
    EXPECT_EQ(LayerMask::Of(names).Bits, 0x80000001u);
    EXPECT_TRUE(LayerMask::Of(names).Has(31));
    EXPECT_FALSE(LayerMask::Of(names).Has(LayerOf("Nowhere")));
}

TEST(ContentReader, ServesNothingOutsideItsRoots) {
    ContentReader content;
    content.AddRoot(testing::TempDir());
    content.Provide("a/b.json", "{}");
    EXPECT_TRUE(content.Exists("a\\b.json"));
    EXPECT_TRUE(content.Exists("/a/./x/../b.json"));
    for (const char* path : {"../etc/passwd", "a/../../etc/passwd", "..\\x", "", "."})
        EXPECT_TRUE(content.Locate(path).empty()) << path;
    EXPECT_FALSE(ContentReader::Normalise("a/../../b"));
    EXPECT_FALSE(ContentReader::Normalise(std::string_view("a\0b", 3)));
    EXPECT_EQ(content.List("a", ".json"), std::vector<std::string>{"b"});
}

}  // namespace Tavro::Engine
