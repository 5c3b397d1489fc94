/*
 * Scenes are loaded and unloaded in a headless game while component hooks and scene notices write
 * into one string, whose exact text proves the order of events. The fixture registers the logging
 * component, provides three small scenes and listens to the notices. A load that can go ahead
 * takes effect when a frame runs, so a test asks, runs Game.Frame() and then takes the log, which
 * empties it for the next check. Slow reading is imitated by moving a manual clock, so that a long
 * build needs no real time.
 */
#include "engine/core/template.h"
#include "support/headless_game.h"

namespace Tavro::Engine {

namespace {

/// A field that takes time to read, as a big picture does.
struct Slow {
    // Must point to the game's clock before a scene with a Heavy is read, as Read follows it
    // unchecked.
    static inline Foundation::ManualClock* Clock = nullptr;
};

}  // namespace

// An explicit specialization must stand in a namespace that encloses its template, so the unnamed
// one is closed around it. It also has to come before Heavy, whose field makes use of it.
template <>
struct FieldTraits<Slow> : PlainField {
    // The JSON value is ignored; each read just costs 5 ms on the manual clock.
    static void Read(Slow&, const Foundation::Json&, FieldReader&) { Slow::Clock->AdvanceSeconds(0.005); }
};

namespace {

class Heavy : public Component {
public:
    static void Describe(Type<Heavy>& type) { type.Field("picture", &Heavy::_picture); }

private:
    Slow _picture;
};

// Shared by all tests here, so the fixture's constructor clears it, and the test without the
// fixture does so itself.
std::string log;

class Notes : public Component {
public:
    static void Describe(Type<Notes>& type) { type.Field("text", &Notes::Text); }
    std::string Text;
    // Not described as a field, so a test sets it in code. The object made in OnDestroy carries it
    // too and would make yet another one if its own hook ran, without end.
    bool ComesBack = false;

private:
    void OnCreate() override { log += "+" + Text + " "; }
    void OnDestroy() override {
        log += "-" + Text + " ";
        if (ComesBack) SceneObject::Create("again")->AddComponent<Notes>()->ComesBack = true;
    }
};

class SceneTest : public testing::Test {
protected:
    SceneTest() {
        log.clear();
        Game.Game.Types.Add<Notes>();
        // For "One" this gives Scenes/One.json with an object RootOne, whose Notes have the text
        // One.
        for (const char* name : {"One", "Two", "Three"})
            Game.Game.Content.Provide(
                "Scenes/" + std::string(name) + ".json",
                R"([{"name": "Root)" + std::string(name) + R"(", "Notes": {"text": ")" + name + R"("}}])");
        Scenes.OnLoaded.Add([](Scene& scene, LoadMode) { log += "loaded:" + scene.Name() + " "; });
        Scenes.OnUnloaded.Add([](const std::string& name) { log += "unloaded:" + name + " "; });
        Scenes.OnActiveChanged.Add([](Scene* old, Scene* now) { log += old->Name() + ">" + now->Name() + " "; });
    }
    // Takes the text and leaves the log empty, so each expectation covers just what happened since
    // the last call.
    std::string Logged() { return std::exchange(log, ""); }

    HeadlessGame Game;
    // Refers into Game and so has to be declared after it.
    SceneSystem& Scenes = Game.Game.Scenes;
};

}  // namespace

TEST_F(SceneTest, LoadsTakeEffectInTheNextFrameOldHooksThenNewThenNotices) {
    // A path with folder and ending leads to the same scene as the bare name: the notice says
    // "loaded:One".
    const auto one = Scenes.Load("Assets/Scenes/One.scene");
    EXPECT_FALSE(one->IsDone());
    EXPECT_EQ(Logged(), "");
    Game.Frame();
    EXPECT_TRUE(one->IsDone());
    EXPECT_EQ(Logged(), "+One Kept>One loaded:One ");

    Scenes.Load("Two", LoadMode::Additive);
    Game.Frame();
    EXPECT_EQ(Logged(), "+Two loaded:Two ");
    EXPECT_EQ(Scenes.Active()->Name(), "One");

    // RootTwo is taken out of its scene before that scene ends, so no "-Two" appears below
    // although Two is unloaded.
    SceneObject* kept = Game.Find("RootTwo");
    kept->KeepAcrossScenes();
    // Both requests are carried out in one frame and in the order asked: Empty replaces what is
    // there, then Three joins it. The other way round, Three would be replaced again.
    Scenes.Load("Empty");
    Scenes.Load("Three", LoadMode::Additive);
    Game.Frame();
    EXPECT_EQ(Logged(), "-One unloaded:One unloaded:Two One>Empty loaded:Empty +Three loaded:Three ");
    EXPECT_EQ(Game.Find("RootTwo"), kept);

    // Empty is the active scene, so its end makes the remaining Three active.
    const auto unload = Scenes.Unload("Empty");
    Game.Frame();
    EXPECT_EQ(Logged(), "unloaded:Empty Empty>Three ");
    EXPECT_EQ(unload->Progress, 1);
}

TEST_F(SceneTest, WhatADestroyHookMakesInAnEndingSceneEndsWithIt) {
    Game.Build(R"([{"name": "A", "Notes": {"text": "first"}}])", "First");
    Game.Build(R"([{"name": "B", "Notes": {"text": "second"}}])", "Second");
    for (const char* name : {"A", "B"})
        Game.Find(name)->Get<Notes>()->ComesBack = true;
    // Drops what building the two scenes has logged.
    Logged();
    Scenes.Load("Empty");
    // The second frame gives anything the hooks had made time to show itself. A living "again"
    // would log "+ " with its empty text.
    Game.Frame(2);
    EXPECT_EQ(Logged(), "-first -second unloaded:First unloaded:Second First>Empty loaded:Empty ");
    EXPECT_FALSE(Game.Find("again"));
}

TEST_F(SceneTest, ABigSceneIsBuiltOverSeveralFramesBesideTheOldOne) {
    Game.Game.Types.Add<Heavy>();
    Slow::Clock = &Game.Clock;
    Game.Game.Content.Provide("Scenes/Big.json", R"([
        {"Heavy": {"picture": 1}}, {"Heavy": {"picture": 2}}, {"Heavy": {"picture": 3}}, {"Heavy": {"picture": 4}},
        {"Heavy": {"picture": 5}}])");
    Game.Build(R"([{"name": "Old"}])");
    const auto big = Scenes.Load("Big");
    float progress = 0;
    // Five pictures take 25 ms of clock time. The first two frames each build a part while the old
    // scene stays, and the third finishes and swaps.
    for (int frame = 1; frame <= 2; ++frame) {
        Game.Frame();
        EXPECT_GT(big->Progress, progress);
        EXPECT_LT(big->Progress, 1);
        EXPECT_FALSE(big->IsDone());
        EXPECT_TRUE(Game.Find("Old"));
        progress = big->Progress;
    }
    Game.Frame();
    EXPECT_EQ(big->Progress, 1);
    EXPECT_TRUE(big->IsDone());
    EXPECT_FALSE(Game.Find("Old"));
}

TEST_F(SceneTest, ALoadAskedForByANoticeWaitsForTheNextFrame) {
    Scenes.OnLoaded.Add([&](Scene& scene, LoadMode) {
        // The name is checked because this listener also hears of Two, and would otherwise ask for
        // it again.
        if (scene.Name() == "One") Scenes.Load("Two", LoadMode::Additive);
    });
    Scenes.Load("One");
    Game.Frame();
    EXPECT_FALSE(Scenes.Find("Two"));
    Game.Frame();
    EXPECT_TRUE(Scenes.Find("Two"));
}

TEST_F(SceneTest, MissingAndBrokenScenesFailAndLeaveTheOldOnes) {
    Game.Build(R"([{"name": "Here", "Notes": {"text": "here"}}])");
    // A scene that cannot be found fails at once, without a frame, and so does not end the old
    // one.
    EXPECT_TRUE(Scenes.Load("Nowhere")->Failed);
    EXPECT_EQ(Game.Take(ConsoleEntryType::Error, "Nowhere"), 1);
    EXPECT_TRUE(Scenes.Unload("Nowhere")->IsDone());
    EXPECT_EQ(Game.Take(ConsoleEntryType::Warning, "Nowhere"), 1);

    // The broken field, txt for text, sits in a child, so the message has to name the file, the
    // object's path A/B, the component and the field. It is found when the frame builds the scene,
    // before Here is given up.
    Game.Game.Content.Provide("Scenes/Bad.json",
                              R"([{"name": "A", "children": [{"name": "B", "Notes": {"txt": 1}}]}])");
    const auto bad = Scenes.Load("Bad");
    Game.Frame();
    EXPECT_TRUE(bad->IsDone() && bad->Failed);
    EXPECT_EQ(Game.Take(ConsoleEntryType::Exception, "Scenes/Bad.json: A/B: Notes.txt: Notes has no such field"), 1);
    EXPECT_TRUE(Game.Find("Here"));
}

TEST(Game, TellsThatItQuitsBeforeAnythingEnds) {
    auto game = std::make_unique<HeadlessGame>();
    game->Game.Types.Add<Notes>();
    game->Build(R"([{"name": "Here", "Notes": {"text": "here"}}])");
    game->Game.Scenes.OnQuitting.Add([] { log += "quitting "; });
    // Drops the "+here " of the build, so that only the ending is compared.
    log.clear();
    game.reset();
    EXPECT_EQ(log, "quitting -here ");
}

}  // namespace Tavro::Engine
