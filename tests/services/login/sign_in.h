#pragma once

#include "engine/canvas/input_field.h"
#include "framework/data_keys.h"
#include "services/login/pipeline/player_login.h"
#include "support/game/whole_game.h"

namespace Tavro::GameModel::LoginSystem {

using Gameplay::Core::DataDepositorySystem::DataDepositoryCenter;
namespace DataKeys = Gameplay::Core::DataDepositorySystem::DataKeys;

/// The whole game, and the taps of its login screens.
class SignIn : public testing::Test {
protected:
    SignIn() { Game.Servers.OnNewPlayer(&DevServer::LocalWorld::MakeRegular); }

    void Fill(std::string_view field, std::string_view text) {
        ASSERT_TRUE(Game.Tap(field));
        Game.Find(field)->Get<Engine::InputField>()->SetContent("");
        Game.Type(text);
    }
    void Create(std::string_view name) {
        Fill("PlayerCreate/Name", name);
        Game.Tap("Create");
    }
    /// The dialog tells this, and is confirmed.
    void Confirm(std::string_view text) {
        ASSERT_TRUE(Game.RunUntilText(text, 40));
        Game.Confirm();
    }
    /// The player's id once the game is entered.
    int64_t Entered() {
        EXPECT_TRUE(Game.RunUntilSettled("Lobby"));
        return DataDepositoryCenter::TryGetData(DataKeys::PlayerPlayerID).value_or(0);
    }
    int64_t FirstStart(std::string_view name) {
        EXPECT_TRUE(Game.StartIn("Login"));
        Game.Tap("Guest");
        Create(name);
        return Entered();
    }
    void BackAtTheLogin() {
        Game.Restart();
        EXPECT_TRUE(Game.RunUntilSettled("Login"));
    }
    void UseMemberPlatform() {
        Game.Servers.Configure("UseVarsk", "true");
        ASSERT_TRUE(Game.StartIn("Login"));
    }

    void SignInByPassword(std::string_view button, std::string_view account, std::string_view password) {
        Game.Tap("SwitchAccount");
        Game.Tap(button);
        Fill("AccountScreen/Account", account);
        Fill("AccountScreen/Password", password);
        Game.Tap("SignIn");
    }

    WholeGame Game;
};

}  // namespace Tavro::GameModel::LoginSystem
