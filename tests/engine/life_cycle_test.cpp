#include "support/headless_game.h"

namespace Tavro::Engine {

namespace {

std::string story;

/// Tells of every hook that it gets.
class Teller : public Component {
public:
    static void Describe(Type<Teller>& type) {
        type.Field("name", &Teller::Name).Field("friend", &Teller::Friend).Field("offAtCreate", &Teller::OffAtCreate);
        type.Operation("SwitchOff", &Teller::SwitchOff);
    }
    void SwitchOff() { SetEnabled(false); }

    std::string Name = "?";
    Ref<Teller> Friend;
    bool OffAtCreate = false;
    std::function<void()> AtEnable, AtUpdate, AtDisable, AtDestroy;

protected:
    void Tell(const char* hook) { story += Name + hook + " "; }
    void OnCreate() override {
        Tell(Friend ? "+create" : ".create");
        if (OffAtCreate) SetEnabled(false);
    }
    void OnEnable() override {
        Tell(".enable");
        if (AtEnable) AtEnable();
    }
    void OnStart() override { Tell(".start"); }
    void OnPhysicsStep() override { Tell(".physics"); }
    void OnUpdate() override {
        Tell(".update");
        if (AtUpdate) AtUpdate();
    }
    void OnLateUpdate() override { Tell(".late"); }
    void OnDisable() override {
        Tell(".disable");
        if (AtDisable) AtDisable();
    }
    void OnDestroy() override {
        Tell(".destroy");
        if (AtDestroy) AtDestroy();
    }
};

class LifeCycleTest : public testing::Test {
protected:
    LifeCycleTest() {
        story.clear();
        Game.Game.Types.Add<Teller>();
        Game.Game.PhysicsStepTime = static_cast<float>(Game.FrameTime);
    }
    std::string Told() { return std::exchange(story, ""); }
    Teller* Add(const std::string& name, SceneObject* parent = nullptr) {
        auto* teller = SceneObject::Create(name, parent)->AddComponent<Teller>();
        teller->Name = name;
        return teller;
    }

    HeadlessGame Game;
};

}  // namespace

TEST_F(LifeCycleTest, ScenesAreCompleteBeforeTheirFirstHookAndRunInTreeOrder) {
    Game.Build(R"([
        {"name": "A", "Teller": {"name": "a", "friend": "Late"}, "children": [{"name": "A1", "Teller": {"name": "a1"}}]},
        {"name": "Off", "active": false, "Teller": {"name": "off"}},
        {"name": "Late", "Teller": [{"name": "b"}, {"name": "c", "offAtCreate": true}]}
    ])");
    EXPECT_EQ(Told(), "a+create a1.create b.create c.create a.enable a1.enable b.enable ");
    Game.Frame();
    EXPECT_EQ(Told(), "a.start a1.start b.start a.update a1.update b.update a.late a1.late b.late ")
        << "physics comes first in a frame, but no step runs before the start";
    Game.Frame();
    EXPECT_EQ(Told(), "a.physics a1.physics b.physics a.update a1.update b.update a.late a1.late b.late ");
    Game.Game.Scenes.Find("Test")->Roots()[1]->SetActive(true);
    EXPECT_EQ(Told(), "off.create off.enable ");
}

TEST_F(LifeCycleTest, SwitchingRunsTheHooksAtOnceNested) {
    Teller* outer = Add("outer");
    Teller* inner = Add("inner", &outer->Object());
    Told();
    outer->AtDisable = [&] { inner->SetEnabled(false); };
    outer->Object().SetActive(false);
    EXPECT_EQ(Told(), "outer.disable inner.disable ");
    inner->SetEnabled(true);
    EXPECT_EQ(Told(), "") << "its object is inactive";
    outer->AtDisable = nullptr;
    outer->AtEnable = [&] { outer->SetEnabled(false); };
    outer->Object().SetActive(true);
    EXPECT_EQ(Told(), "outer.enable outer.disable inner.enable ");
    Game.Frame();
    EXPECT_EQ(Told(), "inner.start inner.update inner.late ");
}

TEST_F(LifeCycleTest, WhatIsMadeDuringAFrameJoinsInTheNext) {
    Teller* first = Add("first");
    Teller* second = nullptr;
    first->AtUpdate = [&] {
        if (!second) second = Add("second");
    };
    Told();
    Game.Frame();
    EXPECT_EQ(Told(), "first.start first.update ?.create ?.enable first.late ");
    Game.Frame();
    EXPECT_EQ(Told(), "first.physics second.start first.update second.update first.late second.late ");
}

TEST_F(LifeCycleTest, EndsAreSafeInsideOnesOwnCallback) {
    Teller* doomed = Add("doomed");
    Teller* child = Add("child", &doomed->Object());
    Teller* after = Add("after");
    const Ref<Teller> toDoomed = doomed, toChild = child;
    const Ref<SceneObject> object = &doomed->Object();
    Game.Frame();
    Told();
    doomed->AtUpdate = [&] {
        doomed->Object().DestroyNow();
        EXPECT_FALSE(toDoomed || toChild || object);
        EXPECT_EQ(doomed->Name, "doomed") << "its memory outlives the call";
    };
    Game.Frame();
    EXPECT_EQ(Told(),
              "doomed.physics child.physics after.physics doomed.update doomed.disable child.disable doomed.destroy "
              "child.destroy after.update after.late ");

    const Ref<Teller> toAfter = after;
    after->AtUpdate = [&] { after->Object().Destroy(); };
    after->AtDestroy = [&] { EXPECT_TRUE(toAfter) << "it is still itself while its end is told"; };
    Game.Frame();
    EXPECT_FALSE(toAfter);
    EXPECT_EQ(Told(), "after.physics after.update after.late after.disable after.destroy ");
}

TEST_F(LifeCycleTest, AComponentMayEndItsObjectInItsFirstHooks) {
    class Quitter : public Component {
        void OnEnable() override {
            const Ref<SceneObject> own = &Object();
            Object().DestroyNow();
            EXPECT_FALSE(own);
            story += "gone ";
        }
        void OnUpdate() override { story += "never "; }
    };
    EXPECT_EQ(SceneObject::Create("short")->AddComponent<Quitter>()->IsActiveAndEnabled(), false);
    Game.Frame(2);
    EXPECT_EQ(Told(), "gone ");
}

TEST_F(LifeCycleTest, WhatIsAddedToSomethingThatHasEndedGoesWithItWithoutAHook) {
    Teller* doomed = Add("doomed");
    Teller* other = Add("other");
    Game.Frame();
    Told();
    doomed->AtDestroy = [&] { doomed->Object().AddComponent<Teller>(); };
    doomed->AtUpdate = [&] {
        SceneObject& ended = doomed->Object();
        ended.DestroyNow();
        ended.AddComponent<Teller>()->SetEnabled(false);
        Add("child", &ended);
        other->Object().Clone(&ended)->SetActive(true);
        other->Object().SetParent(&ended);
        ended.SetParent(&other->Object());
    };
    Game.Frame();
    EXPECT_EQ(Told(),
              "doomed.physics other.physics doomed.update doomed.disable doomed.destroy other.update other.late ");
    EXPECT_EQ(Game.Take(ConsoleEntryType::Error, "can't be moved"), 2);
    Game.Frame();
    EXPECT_EQ(Told(), "other.physics other.update other.late ");
}

TEST_F(LifeCycleTest, AnErrorEndsOnlyItsOwnCall) {
    Teller* failing = Add("failing");
    Add("next");
    Game.Frame();
    Told();
    failing->AtUpdate = [] { throw std::runtime_error("broken"); };
    Game.Frame();
    EXPECT_EQ(Told(), "failing.physics next.physics failing.update next.update failing.late next.late ");
    ASSERT_FALSE(Game.Entries.empty());
    EXPECT_TRUE(Game.Entries.front().StackTrace.ends_with("Teller of failing")) << Game.Entries.front().StackTrace;
    EXPECT_EQ(Game.Take(ConsoleEntryType::Exception, "std.runtime_error: broken"), 1);
}

TEST_F(LifeCycleTest, ReparentingIntoInactivityAndBackSwitches) {
    SceneObject* hidden = SceneObject::Create("hidden");
    hidden->SetActive(false);
    Teller* teller = Add("t");
    Told();
    teller->Object().SetParent(hidden);
    EXPECT_EQ(Told(), "t.disable ");
    EXPECT_FALSE(hidden->GetInChildren<Teller>());
    EXPECT_EQ(hidden->GetInChildren<Teller>(true), teller);
    teller->Object().SetParent(nullptr);
    EXPECT_EQ(Told(), "t.enable ");
}

}  // namespace Tavro::Engine
