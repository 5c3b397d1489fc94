#include <gtest/gtest.h>

#include "services/agents/card_agent.h"
#include "services/agents/misc_data_agent.h"
#include "support/game/lobby.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;

/// How a finger taps in haste: the seconds for which it presses, and for which it then rests.
struct Rhythm {
    double Held, Rest;
};
void PrintTo(const Rhythm& rhythm, std::ostream* out) { *out << rhythm.Held << " held, " << rhythm.Rest << " rest"; }

struct HastyFinger : testing::TestWithParam<Rhythm> {
    WholeGame Game;

    void Tap(const Engine::Vec2& at) {
        Game.Press(at);
        Game.Run(GetParam().Held);
        Game.Release(at);
        Game.Run(GetParam().Rest);
    }
    bool TapInHaste(std::string_view name, int times, float aside = 0) {
        if (!Game.RunUntilShown(name)) return false;
        Game.Run(1.5);
        const Engine::Vec2 place = Game.PlaceOf(name) + Engine::Vec2(aside, 0);
        for (int i = 0; i < times; ++i)
            Tap(place + Engine::Vec2(5, -4) * static_cast<float>(i % 4));
        Game.Run(1.5);
        return true;
    }
    /// Until whatever has come would be noticed.
    bool TapForAMoment(std::string_view name) {
        if (!Game.RunUntilShown(name)) return false;
        Game.Run(1.5);
        const Engine::Vec2 place = Game.PlaceOf(name);
        for (const double end = Game.Clock.Time() + 1.3; Game.Clock.Time() < end;)
            Tap(place);
        Game.Run(1.5);
        return true;
    }
    void Leave() {
        Game.Press(Engine::Key::Escape);
        Game.Run(1.5);
    }
    DevServer::Player Ann() { return Game.Servers.ReadPlayer("Ann"); }
};

TEST_P(HastyFinger, TapsTooManyPutNoDeckIntoUseSpendNothingAndCloseNothing) {
    ASSERT_TRUE(EnterLobby(Game));
    Game.Servers.Give("Ann", {11000001, 1});  // the ticket's row moves the coins' offers down to where the dialog asks
    const auto before = Ann().Progress;
    const int32_t deck = HVCardAgent::Instance().SelectedDeckID();

    ASSERT_TRUE(TapForAMoment("ArcadeEntry"));
    EXPECT_EQ(HVCardAgent::Instance().SelectedDeckID(), deck);
    Leave();
    ASSERT_TRUE(TapForAMoment("QuestsEntry"));
    ASSERT_TRUE(Game.Tap("Change"));
    ASSERT_TRUE(TapForAMoment("ChangeQuestYes"));
    EXPECT_TRUE(Game.IsShown("QuestBoard"));
    Leave();

    ASSERT_TRUE(OpenLobbyPage(Game, LobbyPage::Shop) && Game.TapText("UI/Shop/Market"));
    for (const char* offer : {"Diamonds_106/Buy", "Diamonds_107/Buy"}) {
        ASSERT_TRUE(TapInHaste(offer, 6));
        EXPECT_TRUE(Game.IsShown("Purchase"));
        Leave();
    }
    ASSERT_TRUE(OpenLobbyPage(Game, LobbyPage::Cards) &&
                Game.Tap("OwnedCards/" + Game.Find("OwnedCards")->Child(0)->Name()) && Game.RunUntilShown("Enhance"));
    ASSERT_TRUE(TapInHaste("Enhance", 6));
    EXPECT_TRUE(Game.IsShown("EnhanceYes"));
    EXPECT_EQ(Ann().Progress.Money, before.Money);
    EXPECT_EQ(Ann().Progress.Dust, before.Dust);
}

TEST_P(HastyFinger, TapsTooManyDoNothingToADeckNorAfterItHasGone) {
    ASSERT_TRUE(EnterLobby(Game) && OpenLobbyPage(Game, LobbyPage::Decks));
    const int32_t deck = HVCardAgent::Instance().SelectedDeckID();
    ASSERT_TRUE(TapForAMoment("OpenDeckReview"));
    EXPECT_EQ(HVCardAgent::Instance().SelectedDeckID(), deck);
    Leave();
    ASSERT_TRUE(TapForAMoment("EditDeck"));
    EXPECT_FALSE(Game.IsShown("AskDelete") || Game.IsShown("AskName"));
    ASSERT_TRUE(Game.Tap("DeleteDeck"));
    Game.Servers.Fail("28/3=Delay:400");
    ASSERT_TRUE(TapInHaste("DeleteYes", 6));
    EXPECT_TRUE(Game.IsShown("DeckInUse"));
    EXPECT_FALSE(Game.IsShown("Professions"));
    EXPECT_EQ(Ann().Decks.size(), 4u);
}

TEST_P(HastyFinger, AnAccountIsForgottenOnlyByWhoHasReadTheWarning) {
    WholeGame::SaveSignIn(Game.Servers.SignInOrAdd("Ann"));
    ASSERT_TRUE(Game.StartIn("Login") && Game.Tap("SwitchAccount"));
    ASSERT_TRUE(TapInHaste("Forget", 8, /*aside=*/120));
    EXPECT_TRUE(Game.ShowsText("UI/Login/ForgetGuest"));
}

TEST_P(HastyFinger, IsHeardWhereItMeansEachTap) {
    ASSERT_TRUE(EnterLobby(Game) && OpenLobbyPage(Game, LobbyPage::Cards) && TapInHaste("SortedByCost", 3));
    EXPECT_TRUE(Game.IsShown("SortedByLevel"));

    ASSERT_TRUE(OpenLobbyPage(Game, LobbyPage::Home) && Game.Tap("MenuEntry") && Game.Tap("MoreTab") &&
                Game.Tap("ReportProblem") && Game.RunUntilShown("ReportPage/Back"));
    const Engine::Vec2 back = Game.PlaceOf("ReportPage/Back");
    for (int taps = 0; taps < 20 && Game.Find("MoreTab"); ++taps)
        Tap(back);
    Tap(back);
    EXPECT_FALSE(Game.Find("MoreTab") || Game.Find("ProfilePage")) << "back, and back again, but no further";
    for (const double end = Game.Clock.Time() + 2.5; Game.Clock.Time() < end && !Game.Find("ProfilePage");)
        Tap(back);
    EXPECT_TRUE(Game.RunUntilShown("ProfilePage")) << "who goes on for so long has seen what is there";
    Leave();

    ASSERT_TRUE(OpenLobbyPage(Game, LobbyPage::Shop) && Game.TapText("UI/Shop/Market") &&
                Game.Tap("NormalPack_101/BuyGold") && Game.Tap("PurchaseYes") && Game.Tap("BookButton") &&
                Game.RunUntilShown("LightsHint"));
    Game.Run(1.5);
    for (int light = 0; light < 10; ++light) {
        const std::string name = "Ball" + std::to_string(light);
        if (!Game.IsShown(name)) continue;
        const Engine::Vec2 at = Game.PlaceOf(name);
        const auto tapUntil = [&](bool shown) {
            for (int i = 0; i < 100 && Game.IsShown("RevealCanvas") != shown; ++i)
                Tap(at);
            return Game.IsShown("RevealCanvas") == shown;
        };
        ASSERT_TRUE(tapUntil(true) && tapUntil(false)) << name;
    }
    EXPECT_TRUE(Game.RunUntilShown("RewardListDone"));
}

INSTANTIATE_TEST_SUITE_P(Rhythms, HastyFinger, testing::Values(Rhythm{0, 0}, Rhythm{0.08, 0.2}, Rhythm{0.15, 0.55}));

}  // namespace
}  // namespace Tavro
