/*
 * Checks effect packs, from loading through delays, fading and stopping to the release of their
 * objects, and then the components that fade scenery. Start writes a pack under a fresh name,
 * loads it on the object Unit and starts it; the EffectManager then creates the copies as frames
 * run. Its create and destroy delegates are the seam the tests use: the fixture's destroy delegate
 * writes down the initial of each released object, so Released shows both what was let go and in
 * which order. Frame counts are exact, at 64 to a second.
 */
#include "audible_test.h"
#include "engine/render/render_system.h"
#include "framework/material_extension.h"
#include "media/effects/effect_manager.h"
#include "media/fades/scenery_fader.h"
#include "support/screenshots.h"

namespace Tavro::Framework::EffectSystem {

using Engine::Ref;
using Engine::SceneObject;
using Engine::Vec3;

namespace {

class EffectPacks : public AudibleTest {
protected:
    // Hand sits 1 above Unit and is turned by 90 degrees, so its own forward points along world x;
    // the anchor test relies on that.
    EffectPacks() {
        for (const std::string name : {"A", "B", "C"})
            Provide(name + ".json", R"({"name": ")" + name +
                                        R"(", "MeshRenderer": {"mesh": "quad", "materials": ["materials/flat"]}})");
        Open(
            R"([{"name": "Unit", "position": [5, 0, 0], "children": [{"name": "Hand", "position": [0, 1, 0], "rotation": [0, 90, 0]}]}])");
        Effects.SetDestroyEffectDelegate([this](SceneObject& object) {
            Released += object.Name().front();
            object.Destroy();
        });
    }
    // The result is a Ref, which reads as empty once the player has gone, so tests may hold it
    // past the player's end.
    Ref<EffectPlayer> Start(const std::string& pack) {
        const std::string name = "Pack" + std::to_string(++_packs);
        Provide("FXPack/" + name + ".json", pack);
        EffectPlayer* player = Effects.LoadEffect(Game.Find("Unit"), name);
        Effects.StartEffect(player);
        return player;
    }
    // Copies carry the template's name with "(Clone)" after it.
    SceneObject* Shown(const std::string& name) { return Game.Find(name + "(Clone)"); }
    static float AlphaOf(SceneObject* object) {
        return MaterialExtension::GetMainColor(*object->Get<Engine::Renderer>()->SharedMaterial()).a;
    }

    EffectManager& Effects = *EffectManager::Instance();
    std::string Released;

private:
    int _packs = 0;
};

using Fades = EffectPacks;

}  // namespace

// At speed 2 the delays of 0.5 and 1 second shrink to 16 and 32 frames. The checks stand one frame
// before and right at each of these, and the entries start by delay although the pack lists them
// as C, B, A.
TEST_F(EffectPacks, EntriesStartByTheirDelaysAtTheirAnchorsAndThePlayerEndsItself) {
    const auto player = Start(R"({"Attributes": [{"Effect": "C", "DelayTime": 1}, {"Effect": "B", "DelayTime": 0.5},
                                                 {"Effect": "A", "Anchor": "Hand", "Offset": [0, 0, 2]}]})");
    int starts = 0, stops = 0;
    // These are added after StartEffect and are still called, so the start itself comes with a
    // later frame.
    player->AddOnStart([&](EffectPlayer&) { ++starts; });
    player->AddOnStop([&](EffectPlayer&) { ++stops; });
    player->SetPlaybackSpeed(2);
    player->SetScale(-1);
    Game.Frame(15);
    ASSERT_TRUE(Shown("A"));
    // Hand is at (5, 1, 0); the offset of 2 along its forward adds 2 to x.
    EXPECT_TRUE(IsNear(Shown("A")->Position(), {7, 1, 0}));
    // The scale of -1 was not taken over.
    EXPECT_EQ(Shown("A")->LocalScale(), Vec3(1));
    EXPECT_FALSE(Shown("B"));
    Game.Frame();
    EXPECT_TRUE(Shown("B"));
    // A player bound to an object takes its place from there and refuses one from outside.
    EXPECT_THROW(player->SetPosition(Vec3(0)), std::logic_error);
    Game.Frame(15);
    EXPECT_FALSE(Shown("C"));
    Game.Frame();
    EXPECT_FALSE(player);
    // C starts and is released in the very frame in which the player ends.
    EXPECT_EQ(std::tuple(starts, stops, Released), std::tuple(1, 1, "ABC"));
}

TEST_F(EffectPacks, AFadingPackHoldsBackTheReleaseOfThoseThatStoppedAfterIt) {
    const Ref<EffectPlayer> players[] = {
        Start(R"({"IsLoop": true, "IsFadeOut": true, "Attributes": [{"Effect": "A"}]})"),
        Start(R"({"IsLoop": true, "Attributes": [{"Effect": "B"}]})")};
    Game.Run(2);
    for (const auto& player : players)
        player->SetEnabled(false);
    // The fade takes 32 frames, so after 16 the alpha is one half. B no longer shows by now, but
    // it has not been released either: it waits behind A, which stopped first.
    Game.Frame(16);
    EXPECT_NEAR(AlphaOf(Shown("A")), 0.5f, 0.01f);
    EXPECT_FALSE(Shown("B"));
    Game.Frame(15);
    EXPECT_EQ(Released, "");
    // Frame 32 ends the fade, and both go at once in the order in which they stopped.
    Game.Frame();
    EXPECT_EQ(Released, "AB");
}

TEST_F(EffectPacks, SlowCreationIsSpreadOverFramesAndAStopWaitsForIt) {
    int made = 0;
    // Each creation costs 6 ms of game time. Two fit into the first frame, and the third is put
    // off to the next.
    Effects.SetCreateEffectDelegate([&](const Engine::Asset<Engine::Template>& effect) {
        ++made;
        Game.Clock.AdvanceSeconds(0.006);
        return effect->Clone();
    });
    // Both players are stopped before anything has been made. Their entries are still created, and
    // a pack is released once its last one exists: A in the first frame, B and C together in the
    // second.
    Start(R"({"Attributes": [{"Effect": "A"}]})")->SetEnabled(false);
    Start(R"({"Attributes": [{"Effect": "B"}, {"Effect": "C"}]})")->SetEnabled(false);
    Game.Frame();
    EXPECT_EQ(std::pair(made, Released), std::pair(2, std::string("A")));
    Game.Frame();
    EXPECT_EQ(Released, "ABC");
}

TEST_F(EffectPacks, AFixedPlaceGoesBeforeAFixedRotation) {
    Start(R"({"IsLoop": true, "Attributes": [{"Effect": "A", "IsFixedTranslate": true, "IsFixedRotation": true}]})");
    Game.Frame(3);
    Game.Find("Unit")->SetPosition({0, 0, 9});
    Game.Find("Unit")->SetLocalEuler({0, 90, 0});
    Game.Frame();
    // The copy keeps its place when Unit moves, but turns with Unit from z to x although its
    // rotation is marked as fixed too: with both flags set, the place wins.
    EXPECT_TRUE(IsNear(Shown("A")->Position(), {5, 0, 0}));
    EXPECT_TRUE(IsNear(Shown("A")->Forward(), {1, 0, 0}));
}

TEST_F(EffectPacks, APooledObjectComesBackAsItWasAndItsSoundIsReleased) {
    SceneObject* pooled = Engine::AssetTable::Current().Load<Engine::Template>("Effect/GroundRing")->Clone();
    // The delegates hand out the same object and never destroy it, as a pool would, so whatever
    // the player changed on it has to be undone by the player.
    Effects.SetCreateEffectDelegate([&](const auto&) { return pooled; });
    Effects.SetDestroyEffectDelegate([](SceneObject&) {});
    Effects.SetCreateAudioDelegate([&](const std::string& path) { return Audio.CreateAudio(path); });
    Effects.SetDestroyAudioDelegate([&](IAudio* audio) { Audio.DestroyAudio(audio); });
    const auto player =
        Start(R"({"IsFadeOut": true, "Attributes": [{"Effect": "A", "Audio": "event:/Wild", "IsFixedScale": true}]})");
    player->SetScale(2);
    player->SetLayer(5);
    Game.Frame(3);
    auto* anime = pooled->GetInChildren<Art::ProjectorAnime>();
    // Twice the 0.8 that the object shows again at the end.
    EXPECT_FLOAT_EQ(anime->OrthographicStartSize, 1.6f);
    EXPECT_EQ(std::pair(Sounding(), anime->Object().Layer()), std::pair(1, 5));
    player->SetHide(true);
    Game.Run(1.25);
    // The fade is under way here, which the wide tolerance allows for; half a second later it is
    // over and the object has been restored.
    EXPECT_NEAR(anime->StartColor.a, 0.4f, 0.1f);
    Game.Run(0.5);
    // Size, alpha, projector and layer must all be back, or the next user of the pooled object
    // would inherit them.
    EXPECT_EQ(std::pair(anime->OrthographicStartSize, anime->StartColor.a), std::pair(0.8f, 1.0f));
    EXPECT_TRUE(anime->UserProjector->IsEnabled());
    EXPECT_EQ(std::pair(Sounding(), anime->Object().Layer()), std::pair(0, 0));
    EXPECT_FALSE(Game.Find("event:/Wild"));
}

TEST_F(EffectPacks, APlayerWithoutAPackOrWithoutAStartLeavesNothingBehind) {
    const Ref<EffectPlayer> missing = Effects.LoadEffectAsync(Vec3(1), {1, 0, 0, 0}, "Nothing");
    // Taken while the player is alive, since the last check needs the object after the player has
    // gone.
    const Ref<SceneObject> holder = &missing->Object();
    EXPECT_EQ(holder->Name(), "Tavro.Framework.EffectSystem.TransformEffectPlayer-Nothing");
    EXPECT_EQ(Warnings("Effect [Nothing] is not exists in FXPack"), 1);
    Effects.LoadEffect(Game.Find("Unit"), "GroundRing");
    Game.Find("Unit")->Destroy();
    Game.Run(0.7);
    // The player is gone, while its object still exists and is inactive.
    EXPECT_FALSE(missing || holder->IsActive());
    // Two objects, with the initials G and S, are released although the test never started their
    // player.
    EXPECT_EQ(Released, "GS");
}

TEST_F(EffectPacks, TheSamplesAndTheTouchEffectsCanBeSeen) {
    Game.Find("Unit")->Destroy();
    Open(R"([{"name": "Eye", "Camera": {}, "position": [0, 7, -7], "rotation": [45, 0, 0]},
             {"name": "1", "position": [-1.5, 0, 0], "EffectTester": {"EffectName": "RisingLeaves"}},
             {"name": "2", "position": [1.5, 0, 0], "TransformEffectCreater": {"FXPack": "FXPack/GroundRing"}}])");
    Game.Game.Scenes.Load("UI_ClickEffect", Engine::LoadMode::Additive);
    Game.Run(0.1);
    const Engine::Vec2 screen = Engine::RenderSystem::Current().Size();
    Game.Drag(screen * 0.1f, screen * Engine::Vec2(0.8f, 0.25f), true, 24);
    const Engine::Vec2 tapped = screen * Engine::Vec2(0.3f, 0.8f);
    Game.Tap(tapped);
    Game.Frame(7);
    const auto living = [&] {
        // The lambda's parameter is generic, so the compiler needs the word template before
        // GetInChildren.
        return std::ranges::count_if(Game.Find("UI_ClickEffect")->Children(), [](const auto& copy) {
            return copy->Name() == "TouchBurst(Clone)" &&
                   copy->template GetInChildren<Engine::ParticleSystem>()->IsAlive();
        });
    };
    EXPECT_EQ(living(), 1) << "a drag is no tap";
    // The click effect lives in screen space, so its position is compared with the tapped pixel.
    EXPECT_TRUE(IsNear(Shown("TouchBurst")->Position(), Vec3(tapped, 0), 0.5f));
    Engine::Screenshot(Game, "effect_samples");
    for (int i = 0; i < 5; ++i)
        Game.Tap(tapped);
    // Six taps by now, yet five living bursts.
    EXPECT_EQ(living(), 5);
}

// Fades is the same fixture under a second suite name. The fade takes 0.25 seconds, or 16 frames,
// so 8 frames bring the alpha to one half and 9 more carry it past the end.
TEST_F(Fades, TheRateIsFixedTheMaterialIsItsOwnAndTheEndRestoresIt) {
    Open(R"([{"name": "M", "template": "A", "RenderersAlphaModifier": {}, "FadeInOut": {"FadeTime": 0.25}},
             {"name": "Other", "template": "A"}, {"name": "Bare", "MeshesAlphaModifier": {}}])");
    // Without a mesh to work on, the modifier does not stay on its object.
    EXPECT_FALSE(Game.Find("Bare")->Get<AlphaModifier>());
    The<FadeInOut>("M").FadeOut();
    Game.Frame(8);
    EXPECT_FLOAT_EQ(AlphaOf(Game.Find("M")), 0.5f);
    Game.Frame(9);
    // M and Other come from one template and name one material; Other stays opaque because M fades
    // a copy of its own.
    EXPECT_EQ(std::pair(AlphaOf(Game.Find("M")), AlphaOf(Game.Find("Other"))), std::pair(0.0f, 1.0f));
    EXPECT_FALSE(The<AlphaModifier>("M").IsEnabled());
    SceneObject::DestroyNow(&The<AlphaModifier>("M"));
    EXPECT_EQ(AlphaOf(Game.Find("M")), 1);
}

TEST_F(Fades, AModifierFollowsItsAuthorsTester) {
    Open(R"([{"name": "M", "template": "A", "RenderersAlphaModifier": {}, "AlphaTester": {"Alpha": 0}}])");
    Game.Run(0.1);
    // The 0 from the scene text is overruled by the modifier's present alpha, so adding a tester
    // does not make anything vanish.
    EXPECT_EQ(AlphaOf(Game.Find("M")), 1) << "it begins where the modifier stands";
    The<AlphaTester>("M").Alpha = 0.5f;
    Game.Run(0.6);
    EXPECT_EQ(AlphaOf(Game.Find("M")), 0.5f);
}

TEST_F(Fades, OnlySceneryBeforeTheFieldTurnsSeeThrough) {
    // The type is local and not registered, so the scene text cannot name it; it is added in code
    // once the eye exists.
    struct Rig : Engine::Component, IBattleCameraProvider {
        Engine::Camera* BattleCamera() const override { return Object().Get<Engine::Camera>(); }
    };
    const std::string shader = *Game.Game.Content.ReadText("shaders/flat.shader");
    // Both shaders have the same text. What the test looks at is the name, which shows that the
    // material was switched from one to the other.
    Provide("shaders/Env/Opaque.shader", shader);
    Provide("shaders/Env/Transparent_Blend.shader", shader);
    Provide("env.json", R"({"shader": "Env/Opaque"})");
    Provide(
        "Tree.json",
        R"({"MeshRenderer": {"mesh": "quad", "materials": ["env"]}, "HVMeshAlphaModifier": {"_customAlpha": 0.25}})");
    Open(
        R"([{"name": "Eye", "Camera": {}, "position": [0, 0, -10]}, {"name": "Before", "template": "Tree", "position": [0, 0, -5]},
             {"name": "Behind", "template": "Tree", "position": [0, 0, 5]}, {"name": "Aside", "template": "Tree", "position": [0, 2.5, -5]}])");
    Game.Find("Eye")->AddComponent<Rig>();
    Game.Run(1.6);
    EXPECT_EQ(AlphaOf(Game.Find("Before")), 0.25f);
    EXPECT_EQ(The<Engine::Renderer>("Before").SharedMaterial()->Shader()->Name, "Env/Transparent_Blend");
    // The sum is 1 + 1, both opaque. Aside is as near to the eye as Before but 2.5 higher, so
    // being nearer than the field is not enough.
    EXPECT_EQ(AlphaOf(Game.Find("Behind")) + AlphaOf(Game.Find("Aside")), 2);
    EXPECT_EQ(The<Engine::Camera>("Eye").FieldOfView, 60);
}

}  // namespace Tavro::Framework::EffectSystem
