/*
 * Fights the same battle at two quality levels and reads one recorded frame of each to see which
 * screen effects ran and how many shadows were drawn. The game stays open between the levels, and
 * the quality is set before the battle is entered. Each round ends by leaving the battle and
 * checking that its shadow planes went with it.
 */
#include <gtest/gtest.h>

#include <set>

#include "art/render/shadows/shadow_shapes.h"
#include "engine/render/recording_backend.h"
#include "engine/render/render_system.h"
#include "screens/settings/device_settings.h"
#include "support/game/battles.h"

namespace Tavro::Gameplay::Halvane {
namespace {

TEST(QualityInBattle, UnitsStandOnShadowsAndOnlyTheHigherLevelHasPostEffects) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game));
    for (const auto level : {QualityLevel::Medium, QualityLevel::Low}) {
        SCOPED_TRACE(Foundation::EnumName(level));
        QualitySettingHelper::SetQuality(level);
        ASSERT_TRUE(EnterArcadeBattle(game));
        float x = -3;
        // Both players get each card, at x = -3, -1, 1 and 3, so eight units stand on the field.
        for (const int32_t card : {100030100, 100040200, 100010300, 100030600}) {
            DeployCard(HVCamp::Player1, card, {x, -4});
            DeployCard(HVCamp::Player2, card, {x, 4});
            x += 2;
        }
        game.Run(2.5);
        game.Screenshot("battle_at_quality_" + Foundation::EnumName(level));

        auto& renderer = Engine::RenderSystem::Current();
        renderer.SetBackend(std::make_unique<Engine::RecordingBackend>());
        game.Frame();
        std::set<std::string> effects;
        size_t shadows = 0, figures = 0;
        for (const auto& call : dynamic_cast<Engine::RecordingBackend&>(renderer.Backend()).Calls()) {
            if (call.Mesh == "screen") effects.insert(call.Shader);
            // A shadow counts as two triangles, so a single call with 16 triangles adds eight, the
            // same as eight calls with two each.
            if (call.Material == "look/shadows/material") shadows += call.Triangles / 2;
            figures += call.Shader.starts_with("unit");
        }
        const std::set<std::string> higher{"Hidden/PostEffect/Bloom"};  // it does the colour balance too
        EXPECT_EQ(effects, level == QualityLevel::Medium ? higher : std::set<std::string>());
        // Eight is one shadow for each deployed card; the upper bound is the number of unit draws
        // in the same frame.
        EXPECT_GE(shadows, 8u);
        EXPECT_LE(shadows, figures);
        renderer.SetBackend(std::make_unique<Engine::NullBackend>());

        EndArcadeBattle(HVCamp::Player1);
        ASSERT_TRUE(LeaveBattle(game));
        EXPECT_TRUE(game.Game.Scenes.FindAll<TechArt::ShadowPlane>().empty());
    }
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
