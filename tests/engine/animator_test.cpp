#include "engine/animation/animator.h"

#include "engine/animation/clip_player.h"
#include "support/headless_game.h"

namespace Tavro::Engine {

namespace {

std::string told;

class Told : public StateBehaviour {
public:
    static void Describe(Type<Told>& type) {
        type.Field("name", &Told::Name).Field("sets", &Told::Sets).Field("setsEachFrame", &Told::SetsEachFrame);
        type.Field("hides", &Told::Hides);
    }
    void OnStateEnter(Animator& animator, const AnimatorStateInfo&, int) override {
        told += "+" + Name + " ";
        if (!Sets.empty()) animator.SetTrigger(Sets);
    }
    void OnStateUpdate(Animator& animator, const AnimatorStateInfo& info, int) override {
        told += Name + (animator.IsInTransition() ? "~" : "") + " ";
        LastTime = info.NormalizedTime;
        if (SetsEachFrame) animator.SetTrigger("Next");
    }
    void OnStateExit(Animator& animator, const AnimatorStateInfo&, int) override {
        told += "-" + Name + " ";
        if (Hides) animator.Object().SetActive(false);
    }
    void OnStateMachineEnter(Animator&, int32_t path) override {
        told += Name + "{ ";
        Path = path;
    }
    void OnStateMachineExit(Animator&, int32_t) override { told += "}" + Name + " "; }
    void OnDisable(Animator&) override { told += "off:" + Name + " "; }

    std::string Name, Sets;
    bool SetsEachFrame = false, Hides = false;
    float LastTime = 0;
    int32_t Path = 0;
};

class Lamp : public Component {
public:
    static void Describe(Type<Lamp>& type) {
        type.Field("glow", &Lamp::_glow).Animate("glow", &Lamp::Glow, &Lamp::SetGlow);
        type.Operation("Blink", &Lamp::Blink);
    }
    float Glow() const { return _glow; }
    void SetGlow(float glow) {
        _glow = glow;
        ++Changes;
    }
    void Blink(int times) { Blinks += times; }

    int Changes = 0, Blinks = 0;

private:
    float _glow = 0;
};

class AnimatorTest : public testing::Test {
protected:
    AnimatorTest() : Game(0.125) {
        told.clear();
        Game.Game.Types.Add<Told, Lamp>();
    }
    Animator* Make(const std::string& machine) {
        Game.Game.Content.Provide("Flow.json", machine);
        Game.Build(R"([{"name": "It", "Animator": {"machine": "Flow", "enabled": false},
                        "children": [{"name": "Arm", "Lamp": {}}]}])");
        return Game.Find("It")->Get<Animator>();
    }
    std::string Frame() {
        told.clear();
        Game.Frame();
        return told;
    }

    HeadlessGame Game;
};

/// Enables the machine in its start hook, as the holder of a flow does.
class Holder : public Component {
public:
    static void Describe(Type<Holder>&) {}

private:
    void OnStart() override {
        auto* animator = Object().Get<Animator>();
        animator->SetEnabled(true);
        animator->SetBool("Skip", true);
        told += "started ";
    }
};

constexpr const char* Flow = R"({
    "parameters": {"Next": "trigger", "Relogin": "trigger", "Skip": false, "Step": 0},
    "any": [{"to": "Login", "when": "Relogin"}],
    "states": {
        "Logo": {"Told": {"name": "logo"}, "transitions": [{"to": "Lobby", "when": ["Next", "!Skip"]},
                                                           {"to": "Login", "when": ["Next", "Skip"]}]},
        "Login": {"Told": {"name": "login", "sets": "Next"}, "transitions": [{"to": "Lobby", "when": ["Next"]}]},
        "Lobby": {"Told": [{"name": "lobby1"}, {"name": "lobby2"}], "transitions": [
            {"to": "Logo", "when": ["Step >= 2", "Step != 3"]}]}
    }
})";

}  // namespace

TEST_F(AnimatorTest, TheFirstStateIsEnteredInTheFrameInWhichAStartHookEnablesTheMachine) {
    Animator* flow = Make(Flow);
    EXPECT_EQ(Frame(), "") << "a disabled machine does nothing";
    flow->Object().AddComponent<Holder>();
    EXPECT_EQ(Frame(), "started +logo ") << "entered after the start, and no frame call yet";
    EXPECT_TRUE(flow->CurrentState().IsName("Logo") && flow->CurrentState().IsName("Base Layer.Logo"));
    flow->SetTrigger("Next");
    EXPECT_EQ(Frame(), "-logo +login ") << "the exit comes before the enter; Skip was seen";
}

TEST_F(AnimatorTest, TransitionsAreTakenOneAFrameAlsoWhileTheGameStandsStill) {
    Animator* flow = Make(Flow);
    flow->SetEnabled(true);
    Game.Clock.SetTimeScale(0);
    EXPECT_EQ(Frame(), "+logo ");
    EXPECT_EQ(Frame(), "logo ");
    flow->SetTrigger("Relogin");
    flow->SetTrigger("Next");
    EXPECT_EQ(Frame(), "-logo +login ") << "from any state first";
    EXPECT_EQ(Frame(), "-login +lobby1 +lobby2 ") << "a trigger set inside an enter call acts in the next frame";
    EXPECT_EQ(Frame(), "lobby1 lobby2 ") << "both transitions used up their triggers";

    flow->SetInteger("Step", 3);
    EXPECT_EQ(Frame(), "lobby1 lobby2 ") << "all conditions must hold";
    flow->SetInteger("Step", 2);
    EXPECT_EQ(Frame(), "-lobby1 -lobby2 +logo ");
}

TEST_F(AnimatorTest, ATriggerLeadsBackIntoTheStateThatIsCurrent) {
    Animator* flow = Make(R"({
        "parameters": {"Relogin": "trigger", "Lost": false},
        "any": [{"to": "Login", "when": "Relogin"}, {"to": "Login", "when": "Lost"}],
        "states": {"Login": {"Told": {"name": "login"}}}
    })");
    flow->SetEnabled(true);
    Frame();
    flow->SetTrigger("Relogin");
    EXPECT_EQ(Frame(), "-login +login ");
    EXPECT_EQ(Frame(), "login ");
    flow->SetBool("Lost", true);
    EXPECT_EQ(Frame(), "login ") << "a lasting condition would start it again and again";
}

TEST_F(AnimatorTest, WhileCrossingTheStateThatIsLeftStaysCurrent) {
    Animator* unit = Make(R"({
        "parameters": {"Go": false, "Pace": 1.0},
        "states": {
            "Idle": {"loop": true, "tag": "Calm", "Told": {"name": "idle"},
                     "transitions": [{"to": "Walk", "when": "Go", "duration": 0.25}]},
            "Walk": {"speed": 2, "speedParameter": "Pace", "Told": {"name": "walk"}, "transitions": [{"to": "Idle"}]}
        }
    })");
    unit->SetEnabled(true);
    Frame();
    unit->SetBool("Go", true);
    EXPECT_EQ(Frame(), "+walk idle~ ");
    EXPECT_TRUE(unit->CurrentState().IsTag("Calm"));
    EXPECT_TRUE(unit->NextState().IsName("Walk"));
    unit->SetBool("Go", false);
    EXPECT_EQ(Frame(), "idle~ walk~ ");
    EXPECT_EQ(unit->TransitionTime(), 0.5f);
    EXPECT_EQ(Frame(), "-idle walk ");
    EXPECT_EQ(unit->CurrentState().NormalizedTime, 0.5f) << "without a clip a state lasts a second";
    unit->SetFloat("Pace", 0.5f);
    EXPECT_EQ(Frame(), "walk ");
    EXPECT_EQ(unit->CurrentState().NormalizedTime, 0.625f);
    EXPECT_EQ(Frame() + Frame(), "walk walk ");
    EXPECT_EQ(Frame(), "-walk +idle ") << "without a condition it goes on at its end";
}

TEST_F(AnimatorTest, DeactivationStartsAnewDisablingDoesNot) {
    Animator* flow = Make(Flow);
    flow->SetEnabled(true);
    Frame();
    flow->SetBool("Skip", true);
    flow->SetEnabled(false);
    EXPECT_EQ(told, "+logo off:logo off:login off:lobby1 off:lobby2 ");
    flow->SetEnabled(true);
    EXPECT_EQ(Frame(), "logo ");
    EXPECT_TRUE(flow->GetBool("Skip"));
    flow->Object().SetActive(false);
    EXPECT_FALSE(flow->IsInitialized());
    flow->Object().SetActive(true);
    EXPECT_EQ(Frame(), "+logo ");
    EXPECT_FALSE(flow->GetBool("Skip"));
    flow->SetTrigger("Nothing");
    flow->SetTrigger("Skip");
    EXPECT_EQ(Game.Take(ConsoleEntryType::Warning, "no such parameter"), 2);
}

TEST_F(AnimatorTest, NothingIsEnteredOnceTheObjectWasHidden) {
    Animator* panel = Make(R"({"parameters": {"Close": "trigger"}, "states": {
        "Open": {"Told": {"name": "open", "hides": true}, "transitions": [{"to": "Closed", "when": "Close"}]},
        "Closed": {"Told": {"name": "closed"}}}})");
    panel->SetEnabled(true);
    Frame();
    panel->SetTrigger("Close");
    EXPECT_EQ(Frame(), "-open off:open off:closed ");
}

TEST_F(AnimatorTest, GroupsAreEnteredAndLeftOnceWithTheStatesInThem) {
    Animator* panel = Make(R"({
        "parameters": {"Next": "trigger"},
        "states": {
            "Hidden": {"Told": {"name": "hidden"}, "transitions": [{"to": "Shown", "when": "Next"}]},
            "Shown": {"Told": {"name": "shown"}, "entry": "Middle", "states": {
                "Top": {"transitions": [{"to": "Hidden", "when": "Next"}]},
                "Middle": {"transitions": [{"to": "Top", "when": "Next"}]}}}
        }
    })");
    panel->SetEnabled(true);
    Frame();
    panel->SetTrigger("Next");
    EXPECT_EQ(Frame(), "-hidden shown{ ");
    EXPECT_TRUE(panel->CurrentState().IsName("Base Layer.Shown.Middle"));
    EXPECT_EQ(panel->GetBehaviours<Told>()[1]->Path, Foundation::NameId("Base Layer.Shown"));
    panel->SetTrigger("Next");
    EXPECT_EQ(Frame(), "");
    panel->SetTrigger("Next");
    EXPECT_EQ(Frame(), "}shown +hidden ");
}

TEST_F(AnimatorTest, ClipsMoveObjectsAndFieldsAndCallOperations) {
    Game.Game.Content.Provide("Wave.json", R"({
        "tracks": [{"on": "Arm", "position": [[0, [0, 0, 0]], [0.5, [0, 4, 0]]],
                    "rotation": [[0, [0, 0, 0]], [0.5, [0, 90, 0]]], "Lamp.glow": [[0, 0], [0.5, 1]]}],
        "events": [{"at": 0, "call": "Blink", "with": 1}, {"at": 0.5, "call": "Blink", "with": 10}]
    })");
    Game.Game.Content.Provide("Rest.json", R"({"tracks": [{"on": "Arm", "position": [[0, [8, 0, 0]]]}]})");
    Animator* unit = Make(R"({"states": {"Wave": {"clip": "Wave", "loop": true}, "Rest": {"clip": "Rest"}}})");
    auto* root = unit->Object().AddComponent<Lamp>();
    unit->SetEnabled(true);
    Frame();
    Frame();
    SceneObject* arm = unit->Object().Find("Arm");
    EXPECT_EQ(arm->LocalPosition(), Vec3(0, 1, 0));
    EXPECT_EQ(arm->Get<Lamp>()->Glow(), 0.25f);
    EXPECT_GT(arm->Get<Lamp>()->Changes, 1) << "the setter hears of it";
    EXPECT_NEAR(arm->LocalEuler().y, 22.5f, 1e-3f);
    EXPECT_EQ(root->Blinks, 1);
    Game.Frame(4);
    EXPECT_EQ(root->Blinks, 1 + 10 + 1) << "a loop passes its events once a round";

    unit->CrossFade("Rest", 1);  // half a second: the length of the clip that is left
    Game.Frame();
    unit->Speed = 0;
    const float before = arm->LocalPosition().x;
    unit->Play("Rest", 0, 0.5f);
    Game.Frame();
    EXPECT_EQ(before, 0);
    EXPECT_EQ(arm->LocalPosition(), Vec3(8, 0, 0));
    EXPECT_EQ(unit->CurrentState().NormalizedTime, 0.5f);

    const auto own = std::make_shared<AnimatorAsset>(*unit->Machine());
    EXPECT_TRUE(own->SetClip("Wave", unit->Clips()[1]));
    unit->SetMachine(own);
    arm->SetLocalPosition(Vec3(0));
    Game.Frame();
    EXPECT_EQ(arm->LocalPosition(), Vec3(8, 0, 0)) << "the state plays what is in its slot now";
}

TEST_F(AnimatorTest, SingleClipsPlayWithoutAMachine) {
    Game.Game.Content.Provide("Rise.json", R"({
        "tracks": [{"on": "", "position": [[0, [0, 0, 0]], [0.5, [0, 4, 0]]]}],
        "events": [{"at": 0, "call": "Blink", "with": 1}, {"at": 0.5, "call": "Blink", "with": 10}]
    })");
    Game.Build(R"([{"name": "It", "ClipPlayer": {"clips": ["Rise"]}, "Lamp": {}}])");
    SceneObject* it = Game.Find("It");
    auto* player = it->Get<ClipPlayer>();
    Game.Frame(2);
    EXPECT_EQ(it->LocalPosition(), Vec3(0, 2, 0));
    EXPECT_EQ(player->NormalizedTime("Rise"), 0.5f);
    Game.Frame(3);
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_EQ(it->LocalPosition(), Vec3(0, 4, 0));
    EXPECT_EQ(it->Get<Lamp>()->Blinks, 11);

    player->Speed = 0;
    player->SetNormalizedTime("Rise", 0.25f);
    EXPECT_TRUE(player->Play());
    Game.Frame();
    EXPECT_EQ(it->LocalPosition(), Vec3(0, 1, 0));

    player->Stop();
    it->SetActive(false);
    it->SetActive(true);
    EXPECT_TRUE(player->IsPlaying()) << "it plays whenever its object appears";
    EXPECT_EQ(player->NormalizedTime("Rise"), 0);
}

TEST_F(AnimatorTest, MistakesInMachinesNameTheirPlace) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"states": {"A": {"transitions": [{"to": "B", "when": "X"}]}}})", "A.transitions.0.to: there is no state"},
        {R"({"states": {"A": {"transitions": [{"to": "A", "when": "X"}]}}})", "there is no parameter \"X\""},
        {R"({"states": {"A": {"Thing": {}}}})", "Flow: A.Thing: there is no such state behaviour"},
        {R"({"parameters": {"X": "yes"}, "states": {"A": {}}})", "parameters.X: "},
        {R"({"states": {"A": {}}, "any": [{"to": "A"}]})", "any.0: \"when\" expected"},
        {R"({"states": {"A": {"transitions": {"to": "A"}}}})", "A.transitions: a list of transitions expected"},
        {R"({"states": {"A": {"transitions": [{"to": "A", "when": true}]}}})", "when: a condition, or a list"},
        {R"({"states": {"A": {"entry": "A", "states": {"B": {}}}}})", "entry: there is no state \"A\" here"},
    };
    for (const auto& [json, problem] : cases) {
        try {
            AnimatorAsset::Read(Foundation::Json::Parse(json), "Flow");
            ADD_FAILURE() << json;
        } catch (const ContentError& error) {
            EXPECT_NE(std::string(error.what()).find(problem), std::string::npos) << error.what();
        }
    }
}

TEST(Animator, StartsAnewWithItsObjectAlsoWhenItWasDisabled) {
    HeadlessGame game;
    game.Game.Content.Provide("Gate.json", R"({"parameters": {"IsOpen": false},
        "states": {"Shut": {"transitions": [{"to": "Open", "when": "IsOpen"}]}, "Open": {}}})");
    game.Build(R"([{"name": "Gate", "Animator": {"machine": "Gate"}}])");
    auto* gate = game.Find("Gate")->Get<Animator>();
    for (const bool isDisabled : {false, true}) {
        game.Frame();
        gate->SetBool("IsOpen", true);
        game.Frame();
        EXPECT_TRUE(gate->CurrentState().IsName("Open"));
        gate->SetEnabled(!isDisabled);
        gate->Object().SetActive(false);
        gate->Object().SetActive(true);
        gate->SetEnabled(true);
        EXPECT_FALSE(gate->GetBool("IsOpen"));
        game.Frame();
        EXPECT_TRUE(gate->CurrentState().IsName("Shut"));
    }
}

}  // namespace Tavro::Engine
