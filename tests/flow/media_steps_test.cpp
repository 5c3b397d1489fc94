/*
 * Goes from the title to the login twice, with a relogin between, to show that music, sound banks
 * and the touch effect are there each time and do not pile up.
 */
#include <gtest/gtest.h>

#include "flow/machine/game_flow.h"
#include "media/audio/audio_manager.h"
#include "media/touch/touch_effects.h"
#include "support/game/whole_game.h"

namespace Tavro {

TEST(MediaSteps, TheTitleHasItsMusicTheDataStateBringsTheBanksAndOneTouchEffectServesThroughout) {
    WholeGame game;
    game.ShowsTitle = true;
    game.Start();
    for (int round = 0; round < 2; ++round) {
        ASSERT_TRUE(game.RunUntilShown("TapToStart"));
        auto& audio = *Framework::AudioManager::Instance();
        ASSERT_TRUE(game.RunUntil([&] { return audio.IsMusicPlaying(); }));
        EXPECT_EQ(audio.MusicEventPath(), "event:/Music/Title");
        ASSERT_TRUE(game.Tap("TapToStart"));
        ASSERT_TRUE(game.RunUntilState("Login"));
        ASSERT_TRUE(game.RunUntil([&] { return audio.FindBank("Battle") && audio.FindBank("BattleMusic"); }, 600));
        game.Frame(5);
        // Checked in both rounds: a relogin that took the bank again without giving it back would
        // make this 2 in the second.
        EXPECT_EQ(audio.FindBank("Battle")->RefCount, 1);
        EXPECT_EQ(game.Game.Scenes.FindAll<Framework::TouchEffectManager>().size(), 1u);
        Gameplay::Core::GameFlow::Controller()->SetTrigger(Gameplay::Core::GameFlow::Relogin);
    }
}

}  // namespace Tavro
