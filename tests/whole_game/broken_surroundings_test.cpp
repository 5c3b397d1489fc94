#include <gtest/gtest.h>

#include "screens/lobby/entry_checks.h"
#include "services/agents/misc_data_agent.h"
#include "support/game/playing.h"

namespace Tavro::Gameplay::Halvane {
namespace {

namespace fs = std::filesystem;
using Foundation::ReadFile;
using Foundation::WriteFile;

bool IsAnnInTheLobby(WholeGame& game) { return EnterLobby(game) && OwnPlayerId() == game.Servers.IdOf("Ann"); }

void RestartAfter(WholeGame& game, const std::function<void()>& damage) {
    game.EndClient();
    damage();
    game.Start();
}

TEST(BrokenSurroundings, DamagedSettingsAreSetAsideAndThePlayerComesBack) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game));
    const fs::path file = game.Data.Path() / "settings.json";
    for (const std::string damaged : {"{\"Language\": \"Eng", "[1, 2]", "\xFF\xFE\x01"}) {
        RestartAfter(game, [&] { WriteFile(file, damaged); });
        ASSERT_TRUE(game.RunUntilSettled("Login") && game.Tap("Enter") && IsAnnInTheLobby(game)) << damaged;
        EXPECT_EQ(ReadFile(file.string() + ".damaged"), damaged);
    }
}

TEST(BrokenSurroundings, AnAccountThatCantBeReadIsKeptForWhoeverCanMendIt) {
    for (const std::string name : {"protected.json", "protected.key"}) {
        WholeGame game;
        ASSERT_TRUE(EnterLobby(game));
        const fs::path file = game.Data.Path() / name, store = game.Data.Path() / "protected.json";
        std::string sound, storeAtStart;
        RestartAfter(game, [&] {
            sound = ReadFile(file).value();
            WriteFile(file, sound.substr(0, sound.size() / 2));
            storeAtStart = ReadFile(store).value();
        });
        ASSERT_TRUE(game.RunUntilSettled("Login")) << name;
        EXPECT_FALSE(game.IsShown("Enter")) << "nobody is saved";
        EXPECT_TRUE(game.RunUntilText("UI/Login/AccountLost") && game.Confirm());
        EXPECT_EQ(ReadFile(file.string() + ".damaged"), sound.substr(0, sound.size() / 2));
        EXPECT_EQ(ReadFile(store.string() + ".damaged"), storeAtStart);

        RestartAfter(game, [&] {
            WriteFile(store, storeAtStart);
            WriteFile(file, sound);
        });
        EXPECT_TRUE(game.RunUntilSettled("Login") && game.Tap("Enter") && IsAnnInTheLobby(game)) << name;
    }
}

TEST(BrokenSurroundings, AGuestWhoCantBeSavedIsToldPlaysAllTheSameAndIsSavedOnceThatWorks) {
    WholeGame game;
    const fs::path obstacle = game.Data.Path() / "file";
    WriteFile(obstacle, "");
    Foundation::SetPersistentDataPath(obstacle / "folder");
    game.Servers.OnNewPlayer(&DevServer::LocalWorld::MakeRegular);
    ASSERT_TRUE(game.StartIn("Login") && game.Tap("Guest") && game.RunUntilText("UI/Login/AccountNotSaved"));
    ScreenshotScreen(game, "account_not_saved");
    UIAnnounceChecker::MarkShownToday();  // or they would cover the lobby
    ASSERT_TRUE(game.Confirm() && game.Tap("PlayerCreate/Name"));
    game.Type("Ann");
    ASSERT_TRUE(game.Tap("Create") && EnterArcadeBattle(game));
    EndArcadeBattle(HVCamp::Player1);
    EXPECT_TRUE(LeaveBattle(game));

    fs::remove(obstacle);
    EXPECT_TRUE(game.RunUntil([&] { return fs::exists(obstacle / "folder/protected.json"); }));
    game.Restart();
    EXPECT_TRUE(game.RunUntilSettled("Login") && game.Tap("Enter") && IsAnnInTheLobby(game));

    // Whoever is saved already loses nothing by a full disk, and isn't told so.
    fs::create_directory(obstacle / "folder/protected.json.new");
    game.Restart();
    EXPECT_TRUE(game.RunUntilSettled("Login") && game.Tap("Enter") && IsAnnInTheLobby(game));

    // Whoever wants the account gone is rid of it all the same, or is told that it stays.
    const auto forget = [&] {
        game.Restart();
        return game.RunUntilSettled("Login") && game.Tap("SwitchAccount") && game.Tap("Forget");
    };
    ASSERT_TRUE(forget());
    fs::copy(obstacle / "folder", obstacle / "kept", fs::copy_options::recursive);
    Foundation::SetPersistentDataPath(obstacle / "kept");  // as if the file could not be removed
    EXPECT_TRUE(game.Confirm() && game.RunUntilText("UI/Login/AccountNotForgotten"));
    ASSERT_TRUE(forget() && game.Confirm());
    game.Restart();
    EXPECT_TRUE(game.RunUntilSettled("Login") && game.IsShown("Guest") && !game.IsShown("Enter"));
}

TEST(BrokenSurroundings, ServersThatDieAreToldOfAndHaveKeptEverything) {
    for (const bool isInBattle : {false, true}) {
        WholeGame game;
        game.FrameTime = 0.05;
        ASSERT_TRUE(isInBattle ? EnterMatchedBattle(game) && PlayCard(game, 0, {0, -6}) : EnterLobby(game));
        game.Servers.ChangePlayer("Ann", [](DevServer::Player& player) { player.Progress.Money = 4711; });
        game.Servers.Stop();
        ASSERT_TRUE(game.RunUntilText("The connection to the game has ended", 120)) << isInBattle;
        EXPECT_EQ(game.TakeErrors("connect to server"), 1) << "asked whether a notice tells why";
        EXPECT_EQ(game.TakeErrors("Failed to load config"), 1);
        game.Servers.Start();
        ASSERT_TRUE(game.Confirm() && ReturnToLobby(game) && IsAnnInTheLobby(game));
        EXPECT_EQ(HVMiscDataAgent::Instance().MiscInfoData()->Money, 4711);
        EXPECT_TRUE(EnterMatchedBattle(game));
    }
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
