/*
 * Plays two arcade battles in one running game and counts the ghost draws in single frames: before
 * anybody walks, while units walk, and after leaving. The battle runs without recording, and a
 * frame is recorded just where a count is wanted. The second round repeats the checks, so whatever
 * the first battle left behind would show in its counts.
 */
#include <gtest/gtest.h>

#include "art/effects/particles/crowd_anime_particle.h"
#include "engine/render/recording_backend.h"
#include "engine/render/render_system.h"
#include "engine/render/skinned_renderer.h"
#include "support/game/battles.h"

namespace Tavro::Gameplay::Halvane {
namespace {

constexpr int32_t MirrorDancer = 100020300, DuskFencer = 100050600, ReapersErrand = 200050200;

// A recording backend stands in for one frame. The count has to be finished before the backend is
// replaced again, since calls refers into the recorder that SetBackend then drops.
size_t GhostsInAFrame(WholeGame& game) {
    auto& renderer = Engine::RenderSystem::Current();
    renderer.SetBackend(std::make_unique<Engine::RecordingBackend>());
    game.Frame();
    const auto& calls = dynamic_cast<Engine::RecordingBackend&>(renderer.Backend()).Calls();
    const auto ghosts = std::ranges::count(calls, "ghost", &Engine::RecordingBackend::Call::Shader);
    renderer.SetBackend(std::make_unique<Engine::NullBackend>());
    return static_cast<size_t>(ghosts);
}

TEST(ArtComponentsInBattle, WalkersLeaveAfterimagesAndMothsFollowTheReaperInBattleAfterBattle) {
    WholeGame game;
    for (int battle = 0; battle < 2; ++battle) {
        ASSERT_TRUE(EnterArcadeBattle(game));
        DeployCard(HVCamp::Player1, MirrorDancer, {-3, -6});
        DeployCard(HVCamp::Player1, DuskFencer, {-1, -6});
        game.Run(0.5);
        EXPECT_EQ(GhostsInAFrame(game), 0u) << "nobody walks yet";
        game.Run(2);
        DeployCard(HVCamp::Player1, ReapersErrand, {3, -5});
        game.Run(2);
        EXPECT_GE(GhostsInAFrame(game), 4u);
        const auto crowds = game.Game.Scenes.FindAll<TechArt::CrowdAnimeParticle>();
        // This stops the test unless there is exactly one crowd, so the index 0 below is valid.
        ASSERT_EQ(crowds.size(), 1u);
        EXPECT_EQ(crowds[0]->Object().GetAllInChildren<Engine::SkinnedRenderer>().size(), 7u);
        if (battle == 0) game.Screenshot("battle_with_afterimages_and_crowd");

        EndArcadeBattle(HVCamp::Player1);
        ASSERT_TRUE(LeaveBattle(game));
        EXPECT_EQ(GhostsInAFrame(game), 0u);
    }
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
