#include <set>

#include "battle/session/battle_agent.h"
#include "engine/canvas/text.h"
#include "services/agents/card_agent.h"
#include "services/login/game_server_connection.h"
#include "sign_in.h"
#include "support/game/lobby.h"
#include "support/game/playing.h"

// One device, one run of the game, two players.
namespace Tavro::GameModel::LoginSystem {
namespace {

using namespace Gameplay::Halvane;

class NextPlayer : public SignIn {
protected:
    /// The first player, whose every possession bears a mark.
    void SignInAnnika() {
        Game.Servers.AddPlayer("Annika", [](DevServer::Player& annika) {
            DevServer::LocalWorld::MakeRegular(annika);
            annika.Progress.Money = 77'777;
            annika.Decks.at(1).DeckName = "Annika's own";
            annika.SelectedDeckId = annika.Decks[1].DeckId;
            annika.Quests = {{1002, 1, 0, {}}};
        });
        Game.Servers.JoinGuild("Annika", "Paper Moons");
        Game.Servers.SendMail("Annika", {HVCurrencyType::Money, 77}, "For Annika");
        ASSERT_TRUE(EnterLobby(Game, "Annika"));
    }
    /// Back to the login, where the account is forgotten and a guest signs in.
    void SignInBertil() {
        GameServerConnection::Instance()->Relogin(ReloginFor::Switching);
        ASSERT_TRUE(Game.RunUntilSettled("Login") && Game.Tap("SwitchAccount") && Game.Tap("Forget"));
        Confirm("UI/Login/ForgetGuest");
        Game.Tap("Guest");
        Create("Bertil");
    }
    void ExpectNothingOfAnnika(std::string_view where) {
        for (const auto* text : Game.Game.Scenes.FindAll<Engine::Text>()) {
            for (const char* mark : {"Annika", "77"})
                EXPECT_EQ(text->Content().find(mark), std::string::npos) << where << ": " << text->Content();
        }
    }
};

TEST_F(NextPlayer, FindsNothingOfTheLastOneOnAnyPageOfTheLobby) {
    SignInAnnika();
    for (const auto page : {LobbyPage::Decks, LobbyPage::Cards, LobbyPage::Guild, LobbyPage::Shop, LobbyPage::Home})
        ASSERT_TRUE(OpenLobbyPage(Game, page));
    ASSERT_TRUE(Game.Tap("MailEntry") && Game.RunUntilText("77") && Game.Tap("MailPage/Back"));
    ASSERT_TRUE(EnterMatchedBattle(Game) && RunUntilBattleEnd(Game) && TapThroughResult(Game));
    ASSERT_TRUE(Game.RunUntilSettled("Lobby") && Game.Tap("ReplaysEntry") && Game.RunUntilShown("WatchReplay"));

    Game.Servers.Fail("30/0=Silent*-1");  // so that the list of replays can only show what is held
    SignInBertil();
    ASSERT_TRUE(EnterLobby(Game));
    const DevServer::Player bertil = Game.Servers.ReadPlayer("Bertil");
    EXPECT_EQ(HVCardAgent::Instance().SelectedDeckID(), bertil.SelectedDeckId);
    EXPECT_EQ(HVCardAgent::Instance().CardList().size(), bertil.Cards.size());
    for (const auto& [name, page] : {std::pair("Home", LobbyPage::Home), std::pair("Decks", LobbyPage::Decks),
                                     std::pair("Cards", LobbyPage::Cards), std::pair("Guild", LobbyPage::Guild),
                                     std::pair("Shop", LobbyPage::Shop)}) {
        ASSERT_TRUE(OpenLobbyPage(Game, page));
        ExpectNothingOfAnnika(name);
        EXPECT_FALSE(Game.IsShown("GuildTalkTab")) << "He is in no guild.";
    }
    ASSERT_TRUE(OpenLobbyPage(Game, LobbyPage::Home));
    for (const auto& [entry, page] : {std::pair("MailEntry", "MailPage"), std::pair("ReplaysEntry", "ReplayPage"),
                                      std::pair("Profile", "ProfilePage")}) {
        ASSERT_TRUE(Game.Tap(entry) && Game.RunUntilShown(page));
        Game.Run(1);
        ExpectNothingOfAnnika(page);
        ASSERT_TRUE(Game.Tap(std::string(page) + "/Back") && Game.RunUntilGone(page));
    }
}

TEST_F(NextPlayer, PlaysTheTutorialWithTheirOwnDeck) {
    Game.ShowsTutorial = true;
    SignInAnnika();
    Game.Servers.OnNewPlayer(nullptr);
    SignInBertil();
    ASSERT_TRUE(Game.RunUntilState("TutorialBattle"));
    const DevServer::Player bertil = Game.Servers.ReadPlayer("Bertil");
    const auto* status = HVBattleAgent::Instance().PlayerBattleInfoData();
    ASSERT_TRUE(status);
    std::set<int32_t> played;
    for (const auto& card : status->GenInfoData().CardList)
        played.insert(card.CardId);
    const auto& deck = bertil.SelectedDeck();
    EXPECT_EQ(played, std::set<int32_t>(deck.CardList.begin(), deck.CardList.end()));
    EXPECT_EQ(status->Profession, deck.Profession);
}

}  // namespace
}  // namespace Tavro::GameModel::LoginSystem
