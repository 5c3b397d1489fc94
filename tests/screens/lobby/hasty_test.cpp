#include <gtest/gtest.h>

#include "services/agents/card_agent.h"
#include "services/agents/misc_data_agent.h"
#include "support/game/lobby.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;

/// Taps that place again and again, which a finger does in a tenth of a second or in a third.
bool TapInHaste(WholeGame& game, std::string_view name, int times, double pause, float aside = 0) {
    if (!game.RunUntilShown(name)) return false;
    game.Run(1.5);
    const Engine::Vec2 place = game.PlaceOf(name) + Engine::Vec2(aside, 0);
    for (int i = 0; i < times; ++i) {
        game.Tap(place + Engine::Vec2(5, -4) * static_cast<float>(i));
        game.Run(pause);
    }
    game.Run(1.5);
    return true;
}

/// Seconds between two taps.
struct HastyFinger : testing::TestWithParam<double> {
    WholeGame Game;

    void Leave() {
        Game.Press(Engine::Key::Escape);
        Game.Run(1.5);
    }
    DevServer::Player Ann() { return Game.Servers.ReadPlayer("Ann"); }
};

TEST_P(HastyFinger, OneTapTooManyPutsNoDeckIntoUseSpendsNothingAndClosesNothing) {
    ASSERT_TRUE(EnterLobby(Game));
    Game.Servers.Give("Ann", {11000001, 1});  // the ticket's row moves the coins' offers down to where the dialog asks
    const auto before = Ann().Progress;
    const int32_t deck = HVCardAgent::Instance().SelectedDeckID();

    ASSERT_TRUE(TapInHaste(Game, "ArcadeEntry", 2, GetParam()));
    EXPECT_EQ(HVCardAgent::Instance().SelectedDeckID(), deck);
    Leave();
    ASSERT_TRUE(TapInHaste(Game, "QuestsEntry", 2, GetParam()));
    ASSERT_TRUE(Game.Tap("Change"));
    ASSERT_TRUE(TapInHaste(Game, "ChangeQuestYes", 3, GetParam()));
    EXPECT_TRUE(Game.IsShown("QuestBoard"));
    Leave();

    ASSERT_TRUE(OpenLobbyPage(Game, LobbyPage::Shop) && Game.TapText("UI/Shop/Market"));
    for (const char* offer : {"Diamonds_106/Buy", "Diamonds_107/Buy"}) {
        ASSERT_TRUE(TapInHaste(Game, offer, 2, GetParam()));
        EXPECT_TRUE(Game.IsShown("Purchase"));
        Leave();
    }
    ASSERT_TRUE(OpenLobbyPage(Game, LobbyPage::Cards) &&
                Game.Tap("OwnedCards/" + Game.Find("OwnedCards")->Child(0)->Name()) && Game.RunUntilShown("Enhance"));
    ASSERT_TRUE(TapInHaste(Game, "Enhance", 2, GetParam()));
    EXPECT_TRUE(Game.IsShown("EnhanceYes"));
    EXPECT_EQ(Ann().Progress.Money, before.Money);
    EXPECT_EQ(Ann().Progress.Dust, before.Dust);
}

TEST_P(HastyFinger, OneTapTooManyDoesNothingToADeckNorAfterItHasGone) {
    ASSERT_TRUE(EnterLobby(Game) && OpenLobbyPage(Game, LobbyPage::Decks));
    const int32_t deck = HVCardAgent::Instance().SelectedDeckID();
    ASSERT_TRUE(TapInHaste(Game, "OpenDeckReview", 2, GetParam()));
    EXPECT_EQ(HVCardAgent::Instance().SelectedDeckID(), deck);
    Leave();
    ASSERT_TRUE(TapInHaste(Game, "EditDeck", 2, GetParam()));
    EXPECT_FALSE(Game.IsShown("AskDelete") || Game.IsShown("AskName"));
    ASSERT_TRUE(Game.Tap("DeleteDeck"));
    Game.Servers.Fail("28/3=Delay:400");
    ASSERT_TRUE(TapInHaste(Game, "DeleteYes", 4, GetParam()));
    EXPECT_TRUE(Game.IsShown("DeckInUse"));
    EXPECT_FALSE(Game.IsShown("Professions"));
    EXPECT_EQ(Ann().Decks.size(), 4u);
}

TEST_P(HastyFinger, AnAccountIsForgottenOnlyByWhoHasReadTheWarning) {
    WholeGame::SaveSignIn(Game.Servers.SignInOrAdd("Ann"));
    ASSERT_TRUE(Game.StartIn("Login") && Game.Tap("SwitchAccount"));
    ASSERT_TRUE(TapInHaste(Game, "Forget", 2, GetParam(), /*aside=*/120));
    EXPECT_TRUE(Game.ShowsText("UI/Login/ForgetGuest"));
}

INSTANTIATE_TEST_SUITE_P(Pauses, HastyFinger, testing::Values(0.05, 0.15, 0.3));

}  // namespace
}  // namespace Tavro
