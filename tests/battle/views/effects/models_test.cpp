/*
 * Builds small models from JSON in an empty scene and checks how they move and look. Each test
 * provides the content its objects refer to, builds them, finds their components by name and runs
 * some frames before it looks, since a state machine changes state only as frames pass. The tests
 * cover the motion controller, an adapter for a model of several parts, and a tint.
 */
#include "battle/views/areas/range_circle.h"
#include "battle/views/models/model_adapter.h"
#include "battle/views/models/motion_controller.h"
#include "engine/animation/animator.h"
#include "engine/render/renderer.h"
#include "support/game/whole_game.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Engine::Animator;

/// An empty scene, to which each test adds a model.
class Models : public testing::Test {
protected:
    void SetUp() override { ASSERT_TRUE(_game.StartAtScene("Empty")); }
    template <class T>
    T& The(std::string_view name) {
        // The object and its component must exist, as the result is used without a check.
        return *Engine::Ref<T>(_game.Find(name)->Get<T>());
    }
    bool Plays(std::string_view name, Engine::AnimatorName state) {
        return The<Animator>(name).CurrentState().IsName(state);
    }

    WholeGame _game;
};

TEST_F(Models, AMotionControllerFitsTheAttackToItsTimeAndRevivesOnlyTheDead) {
    _game.Game.Content.Provide("SwordAtk.json", R"({"length": 1.2})");
    // Dead can be entered from any state but left only by Revive. Strike loops, so it lasts until
    // IsAttack is taken back.
    _game.Game.Content.Provide("Motions.json", R"({
        "parameters": {"MoveSpeed": 1.0, "AttackSpeed": 1.0, "IsMove": false, "IsAttack": false, "Hurt": "trigger", "Death": "trigger", "Revive": "trigger"},
        "any": [{"to": "Dead", "when": "Death"}],
        "states": {
            "Idle": {"StateEnterAction": {}, "StateExitAction": {}, "transitions": [{"to": "Strike", "when": "IsAttack"}]},
            "Strike": {"StateEnterAction": {}, "StateExitAction": {}, "clip": "SwordAtk", "loop": true, "speedParameter": "AttackSpeed", "transitions": [{"to": "Idle", "when": "!IsAttack"}]},
            "Dead": {"transitions": [{"to": "Idle", "when": "Revive"}]}}})");
    _game.Build(R"([{"name": "Hero", "Animator": {"machine": "Motions"}, "StateActionReceiver": {},
        "MotionController": {"Anim": "."}, "MeshRenderer": {"mesh": "quad", "materials": ["materials/flat"]}}])");
    auto& motions = The<MotionController>("Hero");
    auto& machine = The<Animator>("Hero");
    using enum MotionAnimState;
    motions.PlayMotion(Attack);
    EXPECT_FALSE(machine.GetBool("IsAttack")) << "it isn't set up yet";

    int ends = 0;
    // Added before Init, so that no end is missed.
    motions.OnPlayEndEvent.Add([&](const auto&, auto&) { ++ends; });
    motions.Init();
    _game.Frame(2);
    motions.PlayMotion(Attack, 0.5f);
    _game.Frame(2);
    // The clip lasts 1.2 seconds and has to fit into 0.5, so it plays at 1.2 / 0.5 = 2.4 times its
    // speed.
    EXPECT_FLOAT_EQ(machine.GetFloat("AttackSpeed"), 2.4f);
    EXPECT_TRUE(Plays("Hero", "Strike"));
    // This one end can't be the strike's, which is still playing.
    EXPECT_EQ(ends, 1);

    motions.PlayMotion(Hurt);
    motions.PlayMotion(Idle);  // a trigger to revive would take it out of the next state
    motions.PlayMotion(Death);
    // Enough frames for a Revive left over from the Idle above to show, as it would lead straight
    // out of Dead again.
    _game.Frame(4);
    EXPECT_TRUE(Plays("Hero", "Dead"));
    // Now that the unit is dead, the same call has to set Revive.
    motions.PlayMotion(Idle);
    _game.Frame(2);
    EXPECT_TRUE(Plays("Hero", "Idle"));

    // One material is watched throughout, so ghost mode has to change the shader in place and then
    // put the very same one back.
    const Engine::Material& look = *The<Engine::Renderer>("Hero").OwnMaterial();
    const auto usual = look.Shader();
    motions.SetGhostMode(true);
    EXPECT_EQ(look.Shader()->Name, "TA_Model_High/Standard/Blend");
    motions.SetGhostMode(false);
    EXPECT_EQ(look.Shader(), usual);
}

TEST_F(Models, ThePartsOfAModelPlayAndTurnAsItsSettingAllows) {
    // The knight may turn and gives the main animator. The horse may not turn, and Attack in its
    // filter is a state it leaves out.
    _game.Game.Content.Provide("models/Rider.json", R"({"name": "Rider",
        "MultiModelSetting": {"Settings": [{"Model": "Knight", "CanRotate": true}, {"Model": "Horse", "FilterStates": ["Attack"]}], "EffectTrigger": "Knight"},
        "children": [{"name": "Knight", "Animator": {"machine": "Animations/Unit"}}, {"name": "Horse", "Animator": {"machine": "Animations/Unit"}}]})");
    _game.Build(R"([{"name": "Figure", "ModelAdapter": {}}])");
    auto& adapter = The<ModelAdapter>("Figure");
    adapter.StartRoutine(adapter.Init({"Rider", {}, 1}));
    // Init is a routine that may take several frames, and the parts can't be looked up before it
    // is done.
    ASSERT_TRUE(_game.RunUntil([&] { return adapter.IsReady(); }));
    EXPECT_EQ(adapter.MainAnimator(), &The<Animator>("Figure/Knight"));

    adapter.SetMotion(ModelAnimState::Attack);
    // One radian about the y axis. A forward that pointed along z ends with x near sin 1, about
    // 0.84, so more than 0.5 shows a turn well under way.
    adapter.RotateModel(Engine::Quat(Engine::Vec3(0, 1, 0)));
    _game.Run(0.2);
    EXPECT_TRUE(Plays("Figure/Knight", "Attack"));
    EXPECT_TRUE(Plays("Figure/Horse", "Idle"));
    EXPECT_GT(_game.Find("Figure/Knight")->Forward().x, 0.5f);
    EXPECT_LT(_game.Find("Figure/Horse")->Forward().x, 0.01f);
}

TEST_F(Models, ATintReachesEveryMeshBelow) {
    _game.Build(R"([{"name": "Flag", "ChangeTintColor": {"_colorName": "_Color"}, "children": [
        {"name": "Pole", "MeshRenderer": {"mesh": "quad", "materials": ["materials/flat"]}},
        {"name": "Cloth", "MeshRenderer": {"mesh": "quad", "materials": ["materials/flat"]}}]}])");
    // The flag has no mesh itself, so the colour shows only if it is passed down to both children.
    The<ChangeTintColor>("Flag").SetColor({1, 0, 0, 1});
    for (const char* part : {"Flag/Pole", "Flag/Cloth"})
        EXPECT_EQ(The<Engine::Renderer>(part).OwnMaterial()->Get<Engine::Vec4>("_Color"), Engine::Vec4(1, 0, 0, 1));
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
