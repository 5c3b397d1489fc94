/*
 * Plays effects through the static factories in a running game whose effect content is given as
 * JSON text, and checks where and when they start and what remains afterwards. Each `EffectPlayer`
 * that starts is noted in `_starts`, in order, so tests advance the game until enough have started
 * and then measure time from there. The scene holds two posts, A at the origin of most effects and
 * B six units along z, each with a "Tip" one above it. Packs load while frames run, so nothing can
 * be expected right after a play call.
 */
#include "battle/views/camera/battle_camera_helper.h"
#include "battle/views/effects/effects_factory.h"
#include "battle/views/effects/link_effects.h"
#include "battle/views/effects/motion_effects.h"
#include "battle/views/motion/shake_controller.h"
#include "engine/render/particle_system.h"
#include "framework/message_cmd.h"
#include "support/game/whole_game.h"

namespace Tavro::Gameplay::EffectSystem {
namespace {

using Engine::ConsoleEntryType;
using Engine::SceneObject;
using Engine::Vec3;
using Framework::EffectSystem::EffectPlayer;

/// An object with the anchor "Tip" one above it.
class Post : public Engine::Component, public IFXAnchor {
public:
    bool Ready = true;
    Engine::Event<SceneObject&> Interrupt;

    Engine::Event<SceneObject&>& OnInterruptEffectEvent() override { return Interrupt; }
    SceneObject& AnchorObject() const override { return Object(); }
    bool IsReady() const override { return Ready; }
    // Without such a child the object itself is handed out along with false, so a caller can
    // report the missing anchor and still has a place to use.
    bool TryGetAnchor(SceneObject*& anchor, const std::string& name) override {
        SceneObject* found = Object().Find(name);
        anchor = found ? found : &Object();
        return found;
    }
    static void Describe(Engine::Type<Post>&) {}
};

class EffectFactories : public testing::Test, public Foundation::Tracked {
protected:
    // Copies what is of interest at the start, because the player may be gone by the time a test
    // looks.
    struct Start {
        std::string Pack, On;
        Vec3 At;
    };

    void SetUp() override {
        // The component type and all content must be registered before the game starts, since the
        // scene below names `Post`.
        _game.BeforeStart = [this] {
            _game.Game.Types.Add<Post>();
            const auto provide = [this](const std::string& path, const std::string& text) {
                _game.Game.Content.Provide(path + ".json", text);
            };
            provide("Effect/Dot",
                    R"({"name": "Dot", "children": [{"name": "Head"}, {"name": "Sparks", "ParticleSystem": {}}]})");
            provide("Effect/Line",
                    R"({"name": "Line", "LineRenderer": {"points": [[0, 0, 0], [1, 0, 1], [0, 0, 2]]}})");
            for (const std::string name : {"Start", "End"})
                provide("FXPack/" + name, R"({"LifeTime": 0.5, "Attributes": [{"Effect": "Effect/Dot"}]})");
            // Loops and has no lifetime, so it lasts until it is stopped or its flight is over.
            provide("FXPack/Fly", R"({"IsLoop": true, "Attributes": [{"Effect": "Effect/Dot"}]})");
            provide("FXPack/Beam", R"({"LifeTime": 2, "Attributes": [{"Effect": "Effect/Line"}]})");
            provide("FXPack/Quake", R"({"LifeTime": 3, "Attributes": [{"Effect": "Effect/Dot", "DelayTime": 0.5},
                {"Effect": "Effect/Dot", "DelayTime": 1.5, "ShakeDuration": 1, "ShakeDelayTime": 0.2}]})");
            provide("FXLink/Beam", R"({"FromAnchor": "Tip", "ToAnchor": "Tip", "IsAttach": true})");
            // The posts have no "Toe", so a missile to B lands at the post's own position instead
            // of its tip.
            provide("FXMotion/Fly", R"({"FromAnchor": "Tip", "ToAnchor": "Toe", "EndDelay": 0.25,
                "EndObjectsActive": [{"Name": "Head", "Active": false}],
                "EndEmissionsActive": [{"Name": "Sparks", "Active": false}]})");
        };
        ASSERT_TRUE(_game.StartAtScene("Empty"));
        _game.Build(
            R"([{"name": "A", "position": [1, 0, 0], "Post": {}, "children": [{"name": "Tip", "position": [0, 1, 0]}]},
                        {"name": "B", "position": [1, 0, 6], "Post": {}, "children": [{"name": "Tip", "position": [0, 1, 0]}]}])");
        _game.Frame();
        _a = _game.Find("A")->Get<Post>();
        _b = _game.Find("B")->Get<Post>();
        EffectsFactory::BaseOnStart().Add(this, [this](EffectPlayer& player) {
            _starts.push_back({player.FXPack()->Name, player.Object().Name(), player.Position()});
        });
    }

    bool RunUntilStarts(size_t count) {
        return _game.RunUntil([&] { return _starts.size() >= count; });
    }
    size_t Players() { return _game.Game.Scenes.FindAll<EffectPlayer>().size(); }
    std::vector<Engine::LineRenderer*> Beams() { return _game.Game.Scenes.FindAll<Engine::LineRenderer>(); }

    WholeGame _game;
    Engine::Ref<Post> _a, _b;
    std::vector<Start> _starts;
};

TEST_F(EffectFactories, APlayerIsKnownByItsUidUntilItsListenersHaveHeardOfItsStop) {
    EXPECT_EQ(EffectsFactory::PlayEffect(_a->Object(), ""), 0);
    bool wasKnown = false;
    int32_t uid = 0;
    // The callback reads `uid` by reference when the player stops, long after the assignment, and
    // must still find the player under it.
    uid = EffectsFactory::PlayEffect(_a->Object(), "Start", 1, 1, true, {},
                                     [&](EffectPlayer&) { wasKnown = EffectsFactory::TryGetEffectPlayer(uid); });
    ASSERT_TRUE(_game.RunUntil([&] { return Players() == 0; }));
    EXPECT_TRUE(wasKnown);
    EXPECT_FALSE(EffectsFactory::StopEffect(uid));
}

TEST_F(EffectFactories, APackThatIsStoppedWhileItLoadsOrIsMissingLeavesNothing) {
    // No frame has run yet, so the pack is still loading when it is stopped. The first stop finds
    // the player, the second no longer does.
    const int32_t uid = EffectsFactory::PlayEffect(_a->Object(), "Fly");
    EXPECT_TRUE(EffectsFactory::StopEffect(uid));
    EXPECT_FALSE(EffectsFactory::StopEffect(uid));
    EffectsFactory::PlayEffect(Vec3(0), {1, 0, 0, 0}, "Nothing");
    ASSERT_TRUE(_game.RunUntil([&] { return Players() == 0; }));
    // Gives a late load time to bring up an effect after all.
    _game.Frame(200);
    EXPECT_GT(_game.TakeErrors("Nothing"), 0);
    EXPECT_TRUE(_starts.empty());
    EXPECT_FALSE(_game.Game.Scenes.FindFirst<Engine::ParticleSystem>());
}

TEST_F(EffectFactories, AMissileLeavesItsAnchorLandsInItsTimeAndIsSwitchedOffBeforeItsEndEffect) {
    MotionEffectsFactory::PlayMotionEffect(*_a, *_b, 1, {"Start", "Fly", "End"});
    ASSERT_TRUE(RunUntilStarts(2));
    EXPECT_EQ(_game.Take(ConsoleEntryType::Warning, "Can't Find B's Anchor: Toe."), 1);
    EXPECT_EQ(_starts[0].On, "A");
    EXPECT_EQ(_starts[1].At, Vec3(1, 1, 0));

    const Engine::Ref<SceneObject> missile = _game.Find("MotionAnchor")->Child(0);
    // The flight takes one second from z = 0 to z = 6, so about half of it puts the missile near
    // 3.
    _game.Run(0.55);
    EXPECT_NEAR(missile->Position().z, 3, 0.3f);
    // At about 1.15 s the missile has landed but its end delay of 0.25 s is still running: head
    // and sparks are already off, and the end effect has not started.
    _game.Run(0.6);
    EXPECT_EQ(missile->Position(), Vec3(1, 0, 6));
    EXPECT_FALSE(missile->Find("Head")->IsActive() || missile->Find("Sparks")->Get<Engine::ParticleSystem>()->Emits);
    EXPECT_EQ(_starts.size(), 2u);

    ASSERT_TRUE(RunUntilStarts(3));
    EXPECT_EQ(_starts[2].On, "B");
    _game.Run(1);
    EXPECT_EQ(Players(), 0u);
    EXPECT_FALSE(_game.Find("MotionPlayer"));
}

TEST_F(EffectFactories, AMissilesEffectsStayInTheWorldWhenToldSoAndNoneFliesToATargetThatIsGone) {
    // B, where this one would set out, is destroyed before a frame runs, so none of its three
    // effects may start. The three starts counted below all belong to the second missile.
    MotionEffectsFactory::PlayMotionEffect(*_b, *_a, 0.2f, {"Start", "Fly", "End"});
    MotionEffectsFactory::PlayMotionEffect(*_a, Vec3(4, 0, 4), 0.2f, {"Start", "Fly", "End"}, 1, 1,
                                           MotionEffectAttachType::AttachStartAndEnd);
    _b->Object().DestroyNow();
    ASSERT_TRUE(RunUntilStarts(3));
    _game.Run(1);
    ASSERT_EQ(_starts.size(), 3u);
    // The start effect stands at A's tip without being on A itself, unlike with the default
    // attachment above.
    EXPECT_NE(_starts[0].On, "A");
    EXPECT_EQ(_starts[0].At, Vec3(1, 1, 0));
    EXPECT_EQ(_starts[2].At, Vec3(4, 0, 4));
}

TEST_F(EffectFactories, ABeamIsStretchedBetweenItsEndsAndHasItsOwnShapeAfterwards) {
    LinkEffectsFactory::PlayLinkEffect(Vec3(0), Vec3(6, 0, 0), {"Start", "Beam", "End"});
    ASSERT_TRUE(RunUntilStarts(3));
    const Engine::Ref<Engine::LineRenderer> line = Beams().at(0);
    // The authored line is 2 long and the distance is 6, so every point is scaled by 3 and (1, 0,
    // 1) becomes (3, 0, 3). The object turns its z axis towards the target, which brings the last
    // point to (6, 0, 0) in the world.
    EXPECT_EQ(line->Points[1], Vec3(3, 0, 3));
    EXPECT_LT(glm::distance(line->Object().ToWorld(line->Points[2]), Vec3(6, 0, 0)), 1e-3f);
    // Past the pack's lifetime of 2 s, the same renderer must have its authored points back.
    _game.Run(2.1);
    EXPECT_EQ(line->Points[2], Vec3(0, 0, 2));
}

TEST_F(EffectFactories, AnAttachedBeamFollowsIsNotDoubledAndEndsInEachOfItsThreeWays) {
    // An interrupt of the post it comes from, the end of its lifetime, and a target that is no
    // longer ready. The last stays in force, so it has to come last.
    const std::function<void()> ends[] = {
        [&] { _a->Interrupt(_a->Object()); },
        [&] { _game.Run(2); },
        [&] { _b->Ready = false; },
    };
    for (const auto& end : ends) {
        LinkEffectsFactory::PlayLinkEffect(*_a, *_b, {"", "Beam", ""});
        ASSERT_TRUE(
            _game.RunUntil([&] { return LinkEffectsFactory::CheckExistAttachLinkEffect(_a->Object(), _b->Object()); }));
        // A second link between the same two posts must not add another beam.
        LinkEffectsFactory::PlayLinkEffect(*_a, *_b, {"", "Beam", ""});
        _b->Object().SetPosition(_b->Object().Position() + Vec3(2, 0, 1));
        // Only the interrupt of the post the beam starts from ends it; this one, from the target,
        // must be ignored.
        _b->Interrupt(_b->Object());
        _game.Frame(8);
        ASSERT_EQ(Beams().size(), 1u);
        const Vec3 tip = Beams()[0]->Object().ToWorld(Beams()[0]->Points[2]);
        EXPECT_LT(glm::distance(tip, _b->Object().Find("Tip")->Position()), 1e-3f);

        end();
        _game.Frame(3);
        EXPECT_TRUE(Beams().empty());
        EXPECT_FALSE(LinkEffectsFactory::CheckExistAttachLinkEffect(_a->Object(), _b->Object()));
    }
    // Only one of the three endings is reported as forced.
    EXPECT_EQ(_game.TakeErrors("Force Stop Link Effect! From: A, To: B."), 1);
}

TEST_F(EffectFactories, AShakeIsTimedFromThePacksFirstEntryAndEndsWithItsPlayer) {
    _a->Object().AddComponent<Halvane::BattleCameraHelper>();
    int shakes = 0;
    MessageSystem::MessageCmd::ShakeCamera.AddListener(this, [&](const Halvane::ShakeSettings&) { ++shakes; });
    EffectsFactory::PlayEffect(_a->Object(), "Quake");
    const int32_t stopped = EffectsFactory::PlayEffect(_b->Object(), "Quake");
    ASSERT_TRUE(RunUntilStarts(2));
    EffectsFactory::StopEffect(stopped);
    // Delays count from the pack's earliest entry, so the shake comes at 1.5 - 0.5 + 0.2 = 1.2 s:
    // not yet at 1.1, but by 1.3. The stopped player's shake must never come, which leaves one.
    _game.Run(1.1);
    EXPECT_EQ(shakes, 0);
    _game.Run(0.2);
    EXPECT_EQ(shakes, 1);
}

}  // namespace
}  // namespace Tavro::Gameplay::EffectSystem
