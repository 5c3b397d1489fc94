/*
 * Checks what components do to models, lights and colliders by reading the resulting objects,
 * materials and shader globals, without comparing pictures. A test builds a small stage from JSON,
 * runs the frames that the component needs and then reads the values. Where materials are
 * involved, it matters whether a component changed a copy or the one loaded from the file, because
 * other renderers share the latter.
 */
#include "art/render/draw_order/skin_collider.h"
#include "art/render/look_test.h"
#include "art/render/model_actions/model_checker.h"
#include "art/render/scene_lights/scene_listener.h"
#include "art/render/scene_lights/weather.h"
#include "art/render/shadows/art_model_ctrl.h"
#include "art/render/shadows/shadow_shapes.h"
#include "engine/animation/animator.h"
#include "engine/physics/physics_system.h"
#include "engine/render/projector.h"

namespace Tavro::TechArt {
namespace {

using Engine::Vec3;
using Engine::Vec4;
using ModelLook = LookTest;

// Two objects without enclosing brackets, ready to follow the camera in the stage's list. The
// ground box is one high and centred at -0.5, so its top lies at y = 0, and it reaches from x =
// -4.5 to 4.5.
constexpr const char* Shadowed = R"({"name": "Model", "position": [1, 0.5, 0], "layer": "UI", "ShadowCtrl": {},
    "ArtModelCtrl": {"A_Shadow": ".", "B_Hip": "Hip", "FakeShadowSize": 2, "CustomShadowShapeId": 9},
    "children": [{"name": "Hip", "position": [0, 1, 0]}]},
    {"layer": "Ground", "BoxCollider": {"size": [9, 1, 9], "centre": [0, -0.5, 0]}})";

TEST_F(ModelLook, EachQualityLevelGivesAModelItsOneShadow) {
    ManagedStage(1, R"("FakeShadowColor": [1, 0, 0, 1])", Shadowed);
    auto& model = The<ArtModelCtrl>();
    // The planes are looked up afresh at each use, since a change of level may replace them.
    const auto planes = [&] { return Game.Game.Scenes.FindAll<ShadowPlane>(); };
    EXPECT_EQ(planes().at(0)->Object().Layer(), model.Object().Layer());
    // Level 1 leaves the shadow by the model, at its height of 0.5 plus 0.02. Levels 3 and 9 put
    // it on the ground, at 0 plus 0.02.
    for (const auto& [level, height] : {std::pair{1, 0.52f}, {3, 0.02f}, {9, 0.02f}}) {
        SCOPED_TRACE(level);
        The<ShadowCtrl>().SetQuality_Render(level);
        Game.Frame(2);
        ASSERT_EQ(planes().size(), 1u);
        const Engine::Bounds bounds = planes()[0]->WorldBounds();
        // The fourth number is the full width. The tolerance is one percent of each expected
        // number, so about 0.0002 for a height of 0.02 and practically nothing for the zero.
        EXPECT_TRUE(IsNear({bounds.Center, bounds.Extents.x * 2}, {1, height, 0, 3.2f}, 0.01f));
        EXPECT_EQ(planes()[0]->SharedMaterial()->Get<Vec4>("_Color"), Vec4(1, 0, 0, 1));
    }
    // The loop ended at level 9, which needs ground, and x = 20 is far past the box's edge at 4.5.
    // The plane stays in the scene and is merely disabled.
    model.Object().SetPosition({20, 0, 0});
    Game.Frame();
    EXPECT_FALSE(planes().at(0)->IsEnabled()) << "there is no ground";

    model.SetEnabled(false);
    The<ShadowCtrl>().SetQuality_Render(1);
    Game.Frame();
    // A disabled plane was still found above, so an empty list says more than disabled: none turns
    // up until the model is enabled again.
    EXPECT_TRUE(planes().empty()) << "a hidden shadow is rebuilt hidden";
    model.SetEnabled(true);
    EXPECT_EQ(planes().size(), 1u);
    The<ShadowCtrl>().SetQuality_Render(0);
    Game.Frame();
    EXPECT_TRUE(planes().empty());
}

TEST_F(ModelLook, ShapesAndTeamColoursBeyondTheirListsTakeTheLast) {
    // The flag is set on the loaded asset before the stage exists, so the model already finds it
    // when its shadow is built.
    const auto data = Game.Game.Assets.Load<RenderData>("RenderInclude");
    data->UseCustomFakeShadow = true;
    ManagedStage(1, "",
                 Shadowed + std::string(R"(, {"name": "Scarf", "MeshRenderer": {"materials": ["materials/paper"]},
                                                     "TeamColorCtrl": {"TargetRenderers": ["."], "TeamColorId": 7}})"));
    const auto mesh = The<ShadowPlane>().SharedMesh();
    EXPECT_EQ(mesh->Name, "shadow_Diamond");
    // These corners span 0.5 to 1 both ways, which is one quarter of the texture.
    EXPECT_EQ(mesh->Uv.Read(), (std::vector<Engine::Vec2>{{1, 0.5f}, {0.5f, 0.5f}, {1, 1}, {0.5f, 1}}));
    const auto scarf = Game.Find("Scarf")->Get<Engine::Renderer>()->SharedMaterial();
    // The expected colour is given in bytes, so 0xA8, which is 168, becomes about 0.659.
    EXPECT_TRUE(IsNear(scarf->Get<Vec4>("_SkinColor"), Vec4(0xA8, 0x32, 0x4A, 0xFF) / 255.0f));
    // The colour went onto a material of the scarf's own, and the file's material remains
    // untouched for others.
    EXPECT_NE(scarf, Game.Game.Assets.Load<Engine::Material>("materials/paper"));
}

TEST_F(ModelLook, QueuesAreMovedOnTheMaterialsThatEachComponentReaches) {
    // The parent's two materials, the child's, and the file's that all began with.
    const std::pair<const char*, std::array<int, 4>> cases[] = {
        {R"("FixRenderQueue": {})", {110, 100, 100, 100}},
        {R"("FixRenderQueueAllChildren": {})", {110, 100, 110, 100}},
        {R"("ChangeRenderQueue": {})", {101, 101, 101, 100}},
        {R"("AbsoluteSortQueue": {})", {2450, 2450, 2450, 2450}},
        {R"("AbsoluteSortQueueAllChildren": {"EditSharedMaterial": false})", {2400, 100, 2400, 100}},
        {R"("AbsoluteSortQueue": {"UserQueueType": "By_Sorce_Material", "EditSharedMaterial": false})",
         {3000, 3000, 3000, 3000}}};
    // The fourth number tells a copy from the shared material. In 110, 100, 100, 100 the parent's
    // first slot got its own copy, ten higher, and the file's stayed at 100. Four times 2450 means
    // that the file's material itself was moved, and with it each slot that uses it.
    const auto shared = Game.Game.Assets.Load<Engine::Material>("materials/plain");
    for (const auto& [component, queues] : cases) {
        // Some cases move the file's material, so without this reset the next case would start
        // from their queue.
        shared->SetQueue(100);
        // The null slot, the renderer without materials and the child without a renderer are there
        // to be passed over without harm.
        const auto renderers =
            Add(component +
                std::string(R"(, "MeshRenderer": {"materials": ["materials/plain", null, "materials/plain"]},
            "children": [{"MeshRenderer": {"materials": ["materials/plain"]}}, {"MeshRenderer": {}}, {"FixRenderQueue": {}}])"))
                .GetAllInChildren<Engine::Renderer>();
        Game.Frame();
        EXPECT_EQ((std::array{renderers[0]->SharedMaterial(0)->Queue(), renderers[0]->SharedMaterial(2)->Queue(),
                              renderers[1]->SharedMaterial()->Queue(), shared->Queue()}),
                  queues)
            << component;
    }
}

TEST_F(ModelLook, ActionsFromFilesChangeAModelsMaterialsAndMachines) {
    // The provided texts form a chain: checks names red, mood and bow, and the checker on the
    // model names checks. They must be in place before the model is added.
    auto& content = Game.Game.Content;
    content.Provide("machine.json", R"({"parameters": {"Mood": 0}, "states": {"Rest": {}, "Bow": {"tag": "Bowing"}}})");
    content.Provide("red.json", R"({"ModifyMaterial": {"RuleShader": "shaders/plain",
        "ColorWork": [{"PropertyName": "_Color", "Value": [1, 0, 0, 1]}], "FloatWork": [{"PropertyName": "_Unknown", "Value": 1}],
        "TextureWork": [{"PropertyName": "_MainTex", "MapTile": [2, 3], "MapOffset": [4, 5]}]}})");
    content.Provide("mood.json", R"({"ModifyAnimatorState": {"IntGroup": [{"IntName": "Mood", "Value": 3}]}})");
    content.Provide("bow.json",
                    R"({"ModifyAnimatorState": {"TargetStateMethod": "PlayState", "TargetStateName": "Bow"}})");
    content.Provide("checks.json", R"({"SettingGroup": [{"ModifyActions": ["red", "mood", "bow"]}]})");
    auto& model = Add(R"("ModelChecker": {"UserConfig": "checks"}, "Animator": {"machine": "machine"},
                         "MeshRenderer": {"materials": [null, "materials/plain", "materials/flat"]})");
    // The actions are applied by hand in the order of the list, then a frame runs before the
    // machine's state is read.
    for (const auto& action : The<ModifyAction::ModelChecker>().UserConfig->SettingGroup.at(0).ModifyActions)
        action->SetupGameObject(model);
    Game.Frame();

    // The empty first slot is reported once, and the slots after it are still worked on.
    EXPECT_EQ(Game.Take(Engine::ConsoleEntryType::Warning, "Miss Material == " + model.Name()), 1);
    const auto& renderer = *model.Get<Engine::Renderer>();
    EXPECT_EQ(renderer.SharedMaterial(1)->Get<Vec4>("_Color"), Vec4(1, 0, 0, 1));
    // Tiling and offset share one vector, so tile (2, 3) and offset (4, 5) become (2, 3, 4, 5).
    EXPECT_EQ(renderer.SharedMaterial(1)->Get<Vec4>("_MainTexTiling"), Vec4(2, 3, 4, 5));
    // A property that the material lacks is skipped, not added.
    EXPECT_FALSE(renderer.SharedMaterial(1)->Find("_Unknown"));
    // The rule names the plain shader, so the flat material keeps its white.
    EXPECT_EQ(renderer.SharedMaterial(2)->Get<Vec4>("_Color"), Vec4(1));
    EXPECT_EQ(model.Get<Engine::Animator>()->GetInteger("Mood"), 3);
    EXPECT_TRUE(model.Get<Engine::Animator>()->CurrentState().IsTag("Bowing"));
}

TEST_F(ModelLook, ABakedSkinStopsRays) {
    Add(R"("template": "figures/moss_bear", "MeshCollider": {}, "SkinCollider": {"TargetMeshCollider": ".", "TargetSkin": "Body"})");
    auto& physics = Game.Game.System<Engine::PhysicsSystem>();
    // The ray goes straight down through the origin. That it misses first shows that the later hit
    // comes from the baked mesh and not from a collider that was there already.
    EXPECT_FALSE(physics.RayCast({0, 5, 0}, {0, -1, 0}));
    The<SkinCollider>().ConvertSkinToCollider();
    EXPECT_TRUE(physics.RayCast({0, 5, 0}, {0, -1, 0}));
}

TEST_F(ModelLook, LightsGlowAndFogRangeReachTheShaders) {
    auto& sun =
        Add(R"("rotation": [90, 0, 0], "Light": {"tint": [1, 0.5, 0, 1], "intensity": 2}, "ProbeLightManager": {},
                       "SceneGlowTime": {"GlobalGlowFreq": 3.14159265}, "SetFogRange": {"StartDistance": 5, "EndDistance": 6})");
    // The light is turned to shine straight down, and the global holds the direction towards it,
    // with w = 0 for a directional light.
    EXPECT_TRUE(IsNear(Global("_CustWorldLightDir"), {0, 1, 0, 0}));
    // Tint times intensity: (1, 0.5, 0) times 2 is (2, 1, 0).
    EXPECT_EQ(Global("_CustLightColor"), Vec4(2, 1, 0, 0));
    Add(R"("position": [1, 2, 3], "Light": {"isDirectional": false}, "ProbeLightManager": {})");
    // A light that is not directional gives its position with w = 1, and the manager added last
    // has replaced the sun's values.
    EXPECT_EQ(Global("_CustWorldLightDir"), Vec4(1, 2, 3, 1));
    Game.Run(1);
    EXPECT_NEAR(Render().Globals.Get<float>("_GlobalGlowWt"), 0, 0.01f);
    EXPECT_EQ(Render().Fog.End, 6);
    sun.DestroyNow();
    // Destroying the object that set the range of 5 to 6 brings the former end back at once,
    // without a frame in between.
    EXPECT_EQ(Render().Fog.End, 300);
}

TEST_F(ModelLook, AScenesSettingsMakeTheMainCameraDeaf) {
    // The type is known to this test alone, so the setting can reach it only through a base class.
    class Ears final : public SceneListener {};
    Stage("");
    const auto& ears = *Eye().Object().AddComponent<Ears>();
    Add(R"("SceneGlobalSetting": {})");
    Game.Frame();
    EXPECT_FALSE(ears.IsEnabled());
}

TEST_F(ModelLook, AProjectorWaitsThenLoopsOrHoldsAlsoWithoutALength) {
    const std::pair<const char*, float> sizesAfter3Seconds[] = {{R"("Duration": 2, "Loop": true)", 3},
                                                                {R"("Duration": 2)", 5},
                                                                {R"("Duration": 4, "DelayTime": 2)", 2},
                                                                {R"("Duration": 0, "Loop": true)", 1},
                                                                {R"("Duration": 0)", 5}};
    // Both tangents equal the slope, so the size is 1 + 4t. After 3 seconds a loop of 2 stands at
    // t = 0.5, size 3; without the loop it holds at 5. A delay of 2 leaves 1 of 4 seconds, t =
    // 0.25, size 2. A duration of 0 has no ratio to compute: looping stays at the start and
    // holding goes to the end.
    for (const auto& [fields, size] : sizesAfter3Seconds) {
        const auto& object =
            Add(R"("Projector": {"materials": ["materials/plain"]}, "ProjectorAnime": {"UserProjector": ".",
            "OrthographicStartSize": 1, "OrthographicSizeRatioByTime": [[0, 1, 4, 4], [1, 5, 4, 4]], )" +
                std::string(fields) + "}");
        Game.Run(3);
        EXPECT_NEAR(object.Get<Engine::Projector>()->OrthographicSize, size, 0.05f) << fields;
    }
}

TEST_F(ModelLook, AWeatherAreaKnowsWhetherSomethingIsInside) {
    Add(R"("BoxCollider": {"size": [4, 4, 4], "isTrigger": true}, "WeatherArea": {})");
    auto& walker = Add(R"("position": [9, 0, 0], "SphereCollider": {}, "RigidBody": {"isKinematic": true})");
    // The box reaches from -2 to 2, so the walker starts outside, jumps in and jumps out on the
    // far side. The short run after each jump gives the physics time to notice.
    for (const float x : {9.0f, 0.0f, -9.0f}) {
        walker.SetPosition({x, 0, 0});
        Game.Run(0.1);
        EXPECT_EQ(The<WeatherArea>().IsEntry(), x == 0) << x;
    }
}

}  // namespace
}  // namespace Tavro::TechArt
