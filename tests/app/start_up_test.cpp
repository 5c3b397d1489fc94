/*
 * Drives a whole game from its start to the login and watches what it shows on the way. The tests
 * wait for a state, a text or a visible object, then tap, confirm or change what the servers and
 * the content deliver, and wait again. Battle data is held by the managers' classes and outlives a
 * single game, so tests that read their own tables empty it first. Two tests at the end need no
 * running game: one for the lock on a profile, one for the picture's place in a window.
 */
#include "app/profile_lock.h"
#include "engine/device/device.h"
#include "engine/render/window_picture.h"
#include "flow/machine/game_flow.h"
#include "foundation/files.h"
#include "simulation/behaviour_tree.h"
#include "simulation/catalogue/catalogue.h"
#include "support/game/whole_game.h"
#include "support/temporary_folder.h"
#include "tables/all_tables.h"

namespace Tavro {
namespace {

using Gameplay::AttributeData::AllTables;
using namespace Gameplay::Halvane;

// Without this, data loaded for an earlier test in the same process could satisfy the checks, or
// hide that a load failed.
void ForgetBattleData() {
    HVUnitDataMgr::Clear();
    HVAiDataMgr::Clear();
}

TEST(StartUp, GoesFromTheLogoThroughTheTitleToLoadedTables) {
    WholeGame game;
    game.ShowsTitle = game.ReadsOwnTables = true;
    ForgetBattleData();
    game.Start();
    ASSERT_TRUE(game.RunUntilShown("Sparkles"));
    game.Run(0.12);
    game.Screenshot("screens/logo");
    ASSERT_TRUE(game.RunUntilState("WebConfig"));
    // Measured on the game's own clock, so a slow machine does not fail it.
    EXPECT_LT(game.Clock.UnscaledTime(), 2.0);

    ASSERT_TRUE(game.RunUntilShown("Line3"));
    ScreenshotScreen(game, "title_introduction");
    ASSERT_TRUE(game.RunUntilShown("TapToStart"));
    ScreenshotScreen(game, "title");
    EXPECT_EQ(game.State(), "Start");
    // Shows that nothing was loaded before the tap, without which the checks after it would prove
    // little.
    EXPECT_FALSE(AllTables().front().IsLoaded());

    game.Tap("TapToStart");
    ASSERT_TRUE(game.RunUntilSettled("Login"));
    for (const auto& table : AllTables())
        EXPECT_TRUE(table.IsLoaded()) << table.ParserName;
    EXPECT_TRUE(HVUnitDataMgr::GetCardData(100010100, 1));
    EXPECT_TRUE(HVAiDataMgr::GetPatterm("Monster"));
}

TEST(StartUp, TheIntroductionIsShownUntilItHasBeenSeenOrSkipped) {
    WholeGame game;
    game.ShowsTitle = true;
    game.Start();
    ASSERT_TRUE(game.RunUntilShown("WorldView"));
    // The introduction has neither ended nor been tapped away, so it must come again. The tap on
    // the next line relies on that.
    game.Restart();
    game.Tap("WorldView");
    // The limit makes this a test of skipping: the title has to come soon after the tap.
    ASSERT_TRUE(game.RunUntilShown("TapToStart", 1.5));
    game.Restart();
    ASSERT_TRUE(game.RunUntilShown("Title"));
    // This start follows a skipped introduction, so the title stands there without it.
    EXPECT_FALSE(game.IsShown("WorldView"));
}

TEST(StartUp, WithoutItsConfigurationItSaysSoAndTriesAgain) {
    for (const std::string fault : {"", "config=Malformed", "config=Silent"}) {
        WholeGame game;
        // The empty fault stands for servers that are down, the others for an answer that goes
        // wrong.
        fault.empty() ? game.Servers.Stop() : game.Servers.Fail(fault);
        game.Start();
        ASSERT_TRUE(game.RunUntilText("Error/WebConfig/WebConfigError")) << fault;
        // The sum is compared, so it does not matter here how the two errors divide between the
        // texts.
        EXPECT_EQ(game.TakeErrors("WebConfigLoader") + game.TakeErrors("because of: WebOpenError"), 2);
        // The stopped servers must be started by hand. For the other faults the test takes nothing
        // back, and the next attempt has to succeed all the same.
        if (fault.empty()) {
            ScreenshotScreen(game, "servers_down");
            game.Servers.Start();
        }
        game.Confirm();
        EXPECT_TRUE(game.RunUntilSettled("Login")) << fault;
    }
}

TEST(StartUp, ARequiredUpdateIsNotPassedByTryingAgain) {
    WholeGame game;
    game.Servers.Configure("Status", "-3");
    game.Start();
    // The first confirmation happens with the status still at "-3", so the second round must meet
    // the same message. Before the second confirmation the status becomes "0" and the way is free.
    for (int attempt = 0; attempt < 2; ++attempt) {
        ASSERT_TRUE(game.RunUntilText("Error/WebConfig/PleaseUpdate"));
        EXPECT_EQ(game.State(), "WebConfig");
        if (attempt == 1) game.Servers.Configure("Status", "0");
        game.Confirm();
    }
    EXPECT_TRUE(game.RunUntilSettled("Login"));
}

TEST(StartUp, ABrokenTableIsToldOfAndReadAnewAtTheNextAttempt) {
    // Sound is the intact piece of the file and Broken what replaces it. The first case spoils the
    // XML itself, the second leaves it well formed with a value that is refused.
    const struct {
        std::string Table, Sound, Broken, Error;
    } cases[] = {{"Quest", "</Root>", "</Roo", "[QuestAttrData] All rows are missing"},
                 {"Monster", "<MonsterLv>1<", "<MonsterLv>77<", "[HVUnitDataMgr.ReloadSingleMonster] Invalid"}};
    for (const auto& [table, sound, broken, error] : cases) {
        WholeGame game;
        game.ReadsOwnTables = true;
        ForgetBattleData();
        const std::string path = "tables/AttributeData/" + table + "AttrData.xml";
        const std::string file = Foundation::ReadFile(BinaryDir() / "content" / path).value();
        // Replaces the first occurrence. The piece must be in the table, since replace throws when
        // find has returned npos.
        game.Game.Content.Provide(path, std::string(file).replace(file.find(sound), sound.size(), broken));
        game.Start();
        ASSERT_TRUE(game.RunUntilText("Error/Loading/DataError")) << table;
        // Has to be taken before the call without a text, which takes the others.
        EXPECT_EQ(game.TakeErrors(error), 1);
        game.TakeErrors();  // of those who found out, and of the scene change
        EXPECT_TRUE(HVUnitDataMgr::CardData().empty());

        // The intact table must be back before the confirmation, which starts the next attempt.
        game.Game.Content.Provide(path, file);
        game.Confirm();
        EXPECT_TRUE(game.RunUntilSettled("Login")) << table;
    }
}

TEST(StartUp, AReloginForgetsTheModesAndWaitsAtTheTitleAgain) {
    WholeGame game;
    ASSERT_TRUE(game.StartIn("Login"));
    Engine::Animator& flow = *GameFlow::Controller();
    // Set on purpose, so that finding it false later shows that the relogin cleared it.
    flow.SetBool(GameFlow::EnterGameplay, true);
    flow.SetTrigger(Gameplay::Core::GameFlow::Relogin);
    ASSERT_TRUE(game.RunUntilState("WebConfig"));
    // Asked while the flow is still in this state, before it goes on to the login. Both flags must
    // be false.
    EXPECT_FALSE(flow.GetBool(GameFlow::EnterGameplay) || flow.GetBool(GameFlow::IsPatchCheckingAnimFinish));
    EXPECT_TRUE(game.RunUntilSettled("Login"));
}

TEST(StartUp, ADevelopersSceneOpensWithItsTablesAndWithoutServers) {
    WholeGame game;
    game.Servers.Stop();
    game.ReadsOwnTables = true;
    ASSERT_TRUE(game.StartAtScene("KitGallery"));
    EXPECT_TRUE(game.Game.Scenes.Find("KitGallery"));
    EXPECT_TRUE(AllTables().back().IsLoaded());
}

TEST(Profile, BelongsToOneWindowAtATimeWhereItCanBeLocked) {
    const TemporaryFolder folder;
    EXPECT_TRUE(LockProfile(folder.Path() / "new"));
    // The first lock is still held, so the same process is refused, too.
    EXPECT_FALSE(LockProfile(folder.Path() / "new"));
    // A folder inside a locked one has a lock of its own.
    EXPECT_TRUE(LockProfile(folder.Path() / "new/Profiles/bob"));
    // Where no lock can be written both windows are let in, so a folder without write access does
    // not keep the game from starting.
    for (int window = 0; window < 2; ++window)
        EXPECT_TRUE(LockProfile("/proc/nothing can be written here"));
}

TEST(Window, KeepsThePortraitPictureWholeInAnyShape) {
    using Engine::Rect;
    EXPECT_EQ(Engine::PictureInWindow({720, 1280}), (Rect{0, 0, 720, 1280}));
    // A window taller than 720 by 1280 is still filled, up to a limit that the last of these cases
    // exceeds.
    EXPECT_EQ(Engine::PictureInWindow({720, 1600}), (Rect{0, 0, 720, 1600}));
    // The height decides: 800 * 720 / 1280 is 450, and (1400 - 450) / 2 leaves 475 on the left.
    EXPECT_EQ(Engine::PictureInWindow({1400, 800}), (Rect{475, 0, 450, 800}));
    // Too narrow, so the height is held to 700, and (1000 - 700) / 2 leaves 150 above.
    EXPECT_EQ(Engine::PictureInWindow({300, 1000}), (Rect{0, 150, 300, 700}));
    // 994 is about 92 percent of the desktop's height, and 994 * 720 / 1280 rounds to 559. On the
    // larger desktop the window fits and is not enlarged.
    EXPECT_EQ(Engine::FitToDesktop({720, 1280}, {1920, 1080}), glm::ivec2(559, 994));
    EXPECT_EQ(Engine::FitToDesktop({720, 1280}, {3840, 2160}), glm::ivec2(720, 1280));
}

}  // namespace
}  // namespace Tavro
