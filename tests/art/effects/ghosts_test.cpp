/*
 * Checks how afterimages of a moving figure are taken, placed, faded and removed. OpenWith builds
 * the figure with one of the ghost components, Walk moves it frame by frame, and the ghosts are
 * then found in two ways: as draw calls of the ghost material, or as renderers standing in the
 * scene. Their colour fades linearly, so the alpha of a draw call tells the age of its ghost.
 */
#include "art/effects/ghosts/ghost_draw.h"
#include "art/effects/ghosts/ghost_shot.h"
#include "art/effects/ghosts/ghost_stand.h"
#include "engine/animation/animator.h"
#include "support/art_test.h"

namespace Tavro::Engine {
namespace {

class Ghosts : public ArtTest {
protected:
    /// A scaled figure with a hat, whose afterimages fade out evenly.
    void OpenWith(const std::string& component, const std::string& settings) {
        // The machine is provided before the scene opens, because the Animator of the runner names
        // it. The settings are spliced in after a comma and have to hold at least one pair.
        Game.Game.Content.Provide("Dash.json",
                                  R"({"parameters": {"Dash": "trigger"}, "any": [{"to": "Dash", "when": "Dash"}],
            "states": {"Idle": {}, "Dash": {"GhostDrawState": {}}}})");
        Open(R"([{"name": "Eye", "position": [0, 0, -200], "Camera": {}},
            {"name": "Runner", "layer": 3, "scale": [2, 2, 2], "rotation": [0, 40, 0], "Animator": {"machine": "Dash"},
             "children": [{"template": "figures/moss_bear", "scale": [1.5, 1.5, 1.5]},
                          {"name": "Hat", "position": [0, 4, 0], "MeshRenderer": {"mesh": "quad"}}], ")" +
             component + R"(": {
                "TargetSkinRender": ["Body"], "TargetSkinMat": ["materials/ghost"], "CombinedMaterial": "materials/ghost",
                "TargetMeshFilter": ["Hat"], "TargetMeshMat": ["materials/ghost"],
                "GhostColorByTime": [[0, "#FFFFFF"], [1, "#FFFFFF00"]], )" +
             settings + "}}]");
    }
    void Walk(int frames, float step = 0.1f) {
        // The runner moves before the frame is stepped, so that the components see a new position
        // in that frame.
        for (int i = 0; i < frames; ++i) {
            At("Runner").SetPosition(At("Runner").Position() + Vec3(step, 0, 0));
            Game.Frame();
        }
    }
    std::vector<MeshRenderer*> Standing() {
        auto all = Game.Game.Scenes.FindAll<MeshRenderer>();
        std::erase_if(all, [](const MeshRenderer* renderer) { return renderer->Object().Name() != "_GhostStandBy"; });
        return all;
    }
    static float AlphaOf(const RecordingBackend::Call& call) { return call.Values.Get<Vec4>("_Color").a; }
};

TEST_F(Ghosts, TrailsTakeGhostsOnlyWhileMovingIntoAFixedPoolAndFadeEachByItself) {
    for (const char* trail : {"GhostStand", "GhostDraw"}) {
        SCOPED_TRACE(trail);
        OpenWith(trail,
                 R"("AnchoreTransform": ".", "UseCombinedMesh": true, "SampleTimeInterval": 0.25, "GhostLifeTime": 0.7,
                           "Duration": 3)");
        // The sampling interval passes twice in these 32 frames, but steps of 0.001 do not count
        // as moving.
        Walk(32, 0.001f);
        EXPECT_TRUE(Drawn("ghost").empty());
        Walk(1);
        ASSERT_EQ(Drawn("ghost").size(), 1u);
        const Mat4 taken = Drawn("ghost").front().Matrix;
        Walk(40);
        auto drawn = Drawn("ghost");
        // A lifetime of 0.7 holds 2.8 intervals of 0.25, which leaves two slots. The first ghost
        // lives 44.8 frames, so its slot is still taken when the third is due.
        ASSERT_EQ(drawn.size(), 2u) << "a third was due, but there are two slots";
        // The lowest alpha comes first, which is the oldest ghost. Its matrix must not have
        // followed the runner.
        std::ranges::sort(drawn, {}, AlphaOf);
        EXPECT_EQ(drawn[0].Matrix, taken);
        // The ages are 41 and 24 frames. The second ghost came 17 frames after the first, in the
        // first frame past the 16 that make up the interval.
        EXPECT_NEAR(AlphaOf(drawn[0]), 1 - 41 / 64.0f / 0.7f, 1e-3f);
        EXPECT_NEAR(AlphaOf(drawn[1]), 1 - 24 / 64.0f / 0.7f, 1e-3f);

        // This brings the total to 192 frames, exactly the duration of 3. One frame later the
        // ghosts vanish, even those with lifetime left.
        Walk(3 * 64 - 73);
        EXPECT_FALSE(Drawn("ghost").empty());
        // GhostStand keeps an object for each of its two slots, while GhostDraw draws without any
        // renderer in the scene.
        EXPECT_EQ(Standing().size(), trail == std::string("GhostStand") ? 2u : 0u);
        Walk(1);
        EXPECT_TRUE(Drawn("ghost").empty());
        EXPECT_TRUE(Standing().empty());
    }
}

TEST_F(Ghosts, AGhostLiesExactlyOnItsScaledSourcesCombinedOrNot) {
    const std::pair<const char*, const char*> cases[] = {
        {"GhostShot", R"("enabled": false)"},
        {"GhostShot", R"("enabled": false, "UseCombinedMesh": true, "AnchoreTransformForCombine": ".")"},
        {"GhostStand", R"("AnchoreTransform": ".", "SampleTimeInterval": 0.01)"},
        {"GhostStand", R"("AnchoreTransform": ".", "SampleTimeInterval": 0.01, "UseCombinedMesh": true)"}};
    for (const auto& [component, settings] : cases) {
        SCOPED_TRACE(std::string(component) + settings);
        OpenWith(component, settings);
        Walk(1);
        auto& source = The<TechArt::GhostSource>("Runner");
        // This makes GhostShot take its picture now. GhostStand is already on and took its ghost
        // during the walk.
        source.SetEnabled(true);
        ASSERT_EQ(Standing().size(), source.UseCombinedMesh ? 1u : 2u);

        // Adds up the vertices in world space, so the total is the same whether the sources are
        // combined in one mesh or not. Absolute values keep opposite sides from cancelling out.
        const auto sum = [](const Mesh& mesh, const SceneObject& object) {
            Vec3 all(0);
            for (const Vec3& position : mesh.Positions.Read())
                all += glm::abs(object.ToWorld(position));
            return all;
        };
        Vec3 ghosts(0);
        for (const MeshRenderer* ghost : Standing()) {
            ghosts += sum(*ghost->SharedMesh(), ghost->Object());
            EXPECT_EQ(ghost->Object().Layer(), 3);
            EXPECT_EQ(ghost->CastShadows, ShadowCasting::Off);
        }
        auto& body = *At("Runner").GetInChildren<SkinnedRenderer>();
        EXPECT_TRUE(Near(ghosts, sum(body.Pose(), body.Object()) + sum(*Mesh::Quad(), At("Hat")), 0.2f));
    }
}

TEST_F(Ghosts, ASnapshotOutlivesItsMakerFadesAndEnds) {
    OpenWith("GhostShot", R"("GhostLifeTime": 1)");
    // The component took its ghost when the scene opened and then switched itself off.
    EXPECT_FALSE(The<TechArt::GhostShot>("Runner").IsEnabled());
    // The ghost of the hat comes last and shares the mesh of its source.
    EXPECT_EQ(Standing().back()->SharedMesh(), Mesh::Quad());
    At("Runner").DestroyNow();
    // Half of the lifetime of 64 frames has passed here, and after 34 more the ghosts are past
    // their end.
    Game.Frame(32);
    EXPECT_NEAR(AlphaOf(Drawn("ghost").at(0)), 0.5f, 0.02f);
    Game.Frame(34);
    EXPECT_TRUE(Standing().empty());
}

TEST_F(Ghosts, AStateStartsTheTrailAnewWithItsDelayAndItsMachineEndsIt) {
    OpenWith("GhostDraw", R"("enabled": false, "AnchoreTransform": ".", "DelayTime": 0.25, "UseCombinedMesh": false)");
    auto& animator = The<Animator>("Runner");
    // The delay is 16 frames, so nothing is drawn after 14 and something is after 22. The second
    // round also needs the ghosts of the first to be gone when the state is entered again.
    for (int round = 0; round < 2; ++round) {
        animator.SetTrigger("Dash");
        Walk(14);
        EXPECT_TRUE(Drawn("ghost").empty());
        Walk(8);
        EXPECT_FALSE(Drawn("ghost").empty());
    }
    animator.SetEnabled(false);
    EXPECT_FALSE(The<TechArt::GhostDraw>("Runner").IsEnabled());
}

TEST_F(Ghosts, WhatIsMissingOrGoneIsLeftOut) {
    for (const char* component : {"GhostStand", "GhostDraw", "GhostShot"}) {
        // No anchor is given, so the source ends up switched off without leaving a ghost.
        OpenWith(component, R"("UseCombinedMesh": true)");
        EXPECT_FALSE(The<TechArt::GhostSource>("Runner").IsEnabled());
        EXPECT_TRUE(Standing().empty());
    }
    OpenWith("GhostStand", R"("AnchoreTransform": ".")");
    auto& trail = The<TechArt::GhostStand>("Runner");
    trail.TargetSkinMat.clear();
    // With its materials cleared the body is left out with a warning, and the hat still leaves
    // ghosts.
    Restart(trail);
    EXPECT_EQ(Warnings("Miss Material == Runner"), 1);
    Walk(2);
    At("Hat").DestroyNow();
    Walk(8);
    // The ghost taken while the hat existed is still drawn after the hat is destroyed.
    EXPECT_EQ(Drawn("ghost").size(), 1u);
}

}  // namespace
}  // namespace Tavro::Engine
