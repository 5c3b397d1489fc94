/*
 * Runs the viewer scenes and a test panel for colours as an artist would use them. The effect
 * viewer must go through its stages twice without a warning, the pack viewer must skip stages that
 * are switched off and end each stage in time, and the panel must colour the cells of a group.
 * Progress is judged by which packs are playing, through a helper the first two tests share.
 */
#include "battle/views/areas/custom_circle_mesh.h"
#include "battle/views/viewers/art_tools.h"
#include "battle/views/viewers/effect_viewer.h"
#include "engine/animation/animator.h"
#include "support/game/whole_game.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Core::EffectSystem::FXPackViewer;
using Framework::EffectSystem::EffectPlayer;

bool Plays(WholeGame& game, std::string_view pack) {
    return std::ranges::any_of(game.Game.Scenes.FindAll<EffectPlayer>(), [&](const EffectPlayer* player) {
        // A player that is there but has stopped doesn't count.
        return player->IsPlaying() && player->FXPack()->Name == pack;
    });
}

TEST(EffectViewer, ItShowsAUnitsOwnEffectItsAreaAndTheHitStageByStageAndStartsOver) {
    WholeGame game;
    ASSERT_TRUE(game.StartAtScene("EffectViewer"));
    auto& viewer = *game.Game.Scenes.FindFirst<HVEffectViewer>();
    game.Take(Engine::ConsoleEntryType::Warning);
    // The second round shows that the viewer starts over by itself.
    for (int round = 0; round < 2; ++round) {
        ASSERT_TRUE(game.RunUntil([&] { return Plays(game, "Breath") && Plays(game, "HitRed"); }));
        EXPECT_TRUE(viewer.Marker->Object().IsActive());
        EXPECT_EQ(viewer.Marker->Segements, 125);
        game.Run(0.1);
        if (round == 0) game.Screenshot("effect_viewer");
        ASSERT_TRUE(game.RunUntil([&] { return Plays(game, "Death"); }));
        EXPECT_FALSE(viewer.Marker->Object().IsActive());
    }
    // Take returns how many entries it removed, so this covers both rounds.
    EXPECT_EQ(game.Take(Engine::ConsoleEntryType::Warning), 0);

    viewer.StopPlay();
    EXPECT_TRUE(viewer.Dummy->Get<Engine::Animator>()->HasParameter("IsMove")) << "it has its own machine again";
}

TEST(FXPackViewer, ItSkipsInactiveStagesAndWithoutADummyLastsAsLongAsItsPacks) {
    WholeGame game;
    ASSERT_TRUE(game.StartAtScene("FXPackViewer"));
    auto& viewer = *game.Game.Scenes.FindFirst<FXPackViewer>();
    ASSERT_TRUE(game.RunUntil([&] { return Plays(game, "Shield") && Plays(game, "Spurred"); }));
    viewer.Stages[1].IsActive = viewer.Stages[2].IsActive = false;
    game.Frame();
    // One frame is enough to pass both inactive stages, and the packs of the stage that was left
    // stop with it.
    EXPECT_EQ(viewer.PlayIndex, 3u);
    EXPECT_FALSE(Plays(game, "Shield"));

    viewer.StopPlay();
    viewer.Dummy = nullptr;
    // With neither a dummy nor a duration, the stage has only its packs to tell how long it lasts.
    viewer.Stages[0].Duration = 0;
    viewer.Stages[0].FXPackSettings.push_back(viewer.Stages[2].FXPackSettings[0]);  // of 2 seconds
    viewer.StartPlay();
    viewer.IsPause = true;
    game.Run(1.9);
    EXPECT_EQ(viewer.PlayIndex, 0u);
    // Makes 2.1 seconds in all, just past the pack's 2. The index goes from 0 to 3, as stages 1
    // and 2 are still inactive.
    game.Run(0.2);
    EXPECT_EQ(viewer.PlayIndex, 3u);
    EXPECT_EQ(viewer.Stages[0].PlayTime, 0);

    // With no stage left to play, the viewer must stop and take away the target that stood in for
    // the dummy.
    for (auto& stage : viewer.Stages)
        stage.IsActive = false;
    game.Frame(2);
    EXPECT_FALSE(viewer.IsPlaying || game.Find("EmptyEffectTarget"));
}

TEST(GUIctrl, AGroupTakesTheFirstEntrysColourOrEachItsOwn) {
    WholeGame game;
    ASSERT_TRUE(game.StartAtScene("Empty"));
    game.Build(R"([{"template": "battle/field/test_layer", "GUIctrl": {"TargetGrid": ".",
        "TestGroup": [{"Id": 2, "MyColor": "#FF0000"}, {"Id": 5, "MyColor": "#00FF00"}]}}])");
    game.Frame();
    auto& panel = *game.Game.Scenes.FindFirst<GUIctrl>();
    // A cell has four vertices, so cell 5 begins at index 20.
    const auto colourOf5 = [&] { return panel.Object().Get<Engine::MeshRenderer>()->SharedMesh()->Colours[4 * 5]; };
    // Cell 5 first takes the red of entry 2, which heads the group, and then its own green.
    panel.Set1ColorToGroup();
    EXPECT_EQ(colourOf5(), Engine::Colour32(255, 0, 0));
    panel.SetArColorToGroup();
    EXPECT_EQ(colourOf5(), Engine::Colour32(0, 255, 0));
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
