#include <gtest/gtest.h>

#include "battle/screens/cards/ui_card.h"
#include "battle/screens/cards/ui_card_unit.h"
#include "battle/session/arcade_mode.h"
#include "engine/canvas/button.h"
#include "engine/canvas/localised_text.h"
#include "engine/render/render_system.h"
#include "engine/store/settings_store.h"
#include "screens/collection/card_models.h"
#include "screens/deck_choice/choose_deck.h"
#include "services/agents/card_agent.h"
#include "services/agents/match_agent.h"
#include "simulation/catalogue/catalogue.h"
#include "support/game/battles.h"
#include "tables/activity_rows.h"
#include "tables/battle_rows.h"
#include "ui/cards/battle_card.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;

class DeckChoice : public testing::Test {
protected:
    bool Open(std::string_view entry) {
        return EnterLobby(_game) && _game.Tap(entry) && _game.RunUntilShown("ChooseDeck") &&
               _game.RunUntilGone("CardsLoading");
    }
    /// Those in the middle of the carousel.
    std::vector<UICardUnit*> ShownCards() const {
        return _game.Find("Carousel/Decks")->Child(2)->Get<UICardGroup>()->CardList();
    }
    static Engine::Vec2 PlaceOf(const UICardUnit& card) {
        return Engine::Vec2(Engine::Rectangle::Of(card.Object()).WorldCenter());
    }

    WholeGame _game;
};

TEST_F(DeckChoice, DecksGoRoundByButtonAndByDragAndTheServerKeepsTheChoice) {
    _game.Servers.AddPlayer("Ann");
    _game.Servers.ChangePlayer("Ann", [](DevServer::Player& ann) {
        ann.Decks.resize(1);
        for (const int32_t id : {1, 2}) {
            auto deck = ann.Decks[0];
            deck.DeckId = id;
            deck.DeckName = id == 1 ? "Second" : "Third";
            deck.Profession = 3 * id;
            std::rotate(deck.CardList.begin(), deck.CardList.begin() + id, deck.CardList.end());
            ann.Decks.push_back(deck);
        }
    });
    ASSERT_TRUE(Open("FreeMatchEntry"));
    const auto expectDeck = [&](size_t index) {
        _game.Run(1.2);
        const HVDeckInfoData& deck = HVCardAgent::Instance().DeckList().at(index);
        EXPECT_EQ(_game.Servers.ReadPlayer("Ann").SelectedDeckId, deck.DeckId);
        EXPECT_EQ(_game.TextOf("DeckHeader/DeckName"), deck.DeckName);
        EXPECT_EQ(UICard::Of(*ShownCards().at(0)).CardData()->ID, deck.CardList[0]);
        const float middle = static_cast<float>(Engine::RenderSystem::Current().Size().x) / 2;
        EXPECT_NEAR(PlaceOf(*ShownCards().at(2)).x, middle, 1);
        const std::string figure = "Figures/Figure" + std::to_string(deck.Profession);
        EXPECT_TRUE(_game.IsShown(figure));
        EXPECT_NEAR(_game.PlaceOf(figure).x, middle, 1);
    };
    expectDeck(0);
    EXPECT_EQ(_game.Find("Dots")->ChildCount(), 2u + 3u);
    _game.Tap("PreviousDeck");
    expectDeck(2);
    _game.Tap("NextDeck");
    expectDeck(0);
    _game.Drag(PlaceOf(*ShownCards().at(4)), PlaceOf(*ShownCards().at(1)));
    expectDeck(1);
    ScreenshotScreen(_game, "deck_choice");

    const Engine::Vec2 card = PlaceOf(*ShownCards().at(1));
    _game.Tap(card);
    _game.Run(0.4);
    EXPECT_TRUE(_game.ShowsText(dynamic_cast<BattleCard&>(*UICard::Of(*ShownCards().at(1)).CardData()).Name));
    EXPECT_FALSE(_game.TextOf("CardTips").empty() || _game.ShowsText("KeyNotFound"));
    EXPECT_GT(_game.PlaceOf("CardInfo").x, 0);
    ScreenshotScreen(_game, "deck_choice_card");
    for (const HVCardData* shown : CardsAtBeginLevel()) {
        auto& tips = *_game.Find("CardTips")->Get<Engine::LocalisedText>();
        ExpectTextsFit(_game, [&] { tips.SetTerm(Foundation::Format("HV2/Card/{0}/DescMore", shown->Id)); });
    }
    _game.Tap(card);
    _game.Run(0.4);
    EXPECT_LT(_game.PlaceOf("CardInfo").x, 0);

    _game.Press(Engine::Key::Escape);
    EXPECT_TRUE(_game.RunUntilGone("ChooseDeck"));
}

TEST_F(DeckChoice, RefusalsAndTimeOutsPutTheScreenBackAndTheNextPressLeadsIntoABattle) {
    ASSERT_TRUE(Open("RankedEntry"));
    _game.Servers.Fail("29/1=Refuse:6");
    _game.Tap("Match");
    ASSERT_TRUE(_game.RunUntilText("NotInSeason") && _game.Confirm());
    EXPECT_EQ(_game.TakeErrors("[UIChooseDeckHelper.OnRespMatch] ackCode = NotInSeason"), 1);
    EXPECT_FALSE(_game.IsShown("Searching") || _game.IsShown("Waiting"));

    _game.Servers.Fail("opponent=Silent:6000");
    _game.Tap("Match");
    ASSERT_TRUE(_game.RunUntilShown("Searching") && _game.RunUntilGone("Waiting"));
    ScreenshotScreen(_game, "deck_choice_searching");
    _game.Servers.Fail("29/4=Refuse:4");
    _game.Tap("CancelMatch");
    ASSERT_TRUE(_game.RunUntilText("Busy") && _game.Confirm());
    EXPECT_EQ(_game.TakeErrors("[UIChooseDeckHelper.OnRespCancalMatch] ackCode = Busy"), 1);
    EXPECT_TRUE(_game.IsShown("Searching")) << "the search goes on";
    ASSERT_TRUE(_game.RunUntilText("TimeoutCanceled") && _game.Confirm());
    EXPECT_FALSE(_game.IsShown("Searching") || _game.IsShown("Waiting"));

    _game.Tap("Match");
    EXPECT_TRUE(RunUntilFighting(_game));
}

TEST_F(DeckChoice, ANewcomerFightsAFreeMatchAndComesBack) {
    _game.BeforeStart = [&] { _game.Game.Content.Provide("lobby/entry_checks.json", "{}"); };
    ASSERT_TRUE(_game.StartIn("Login") && _game.Tap("Guest") && _game.Tap("RandomName") && _game.Tap("Create"));
    ASSERT_TRUE(Open("FreeMatchEntry") && _game.Tap("Match") && RunUntilFighting(_game));
    _game.FrameTime = 0.1;
    ASSERT_TRUE(LeaveBattle(_game));
    EXPECT_TRUE(_game.Tap("RankedEntry") && _game.RunUntilShown("ChooseDeck"));
}

TEST_F(DeckChoice, WhatThePlayerWantsLastCountsHoweverLateTheServerAnswers) {
    const std::string answerIsLate = "29/1=Delay:14000";
    const auto stays = [&] {
        _game.Run(12);  // the answer, and as long as the server looks for others before it sends the computer
        return _game.State() == "Lobby" && !_game.IsShown("Searching");
    };
    ASSERT_TRUE(Open("RankedEntry"));
    _game.Servers.Fail(answerIsLate);
    ASSERT_TRUE(_game.Tap("Match") && _game.Tap("CancelMatch") && _game.RunUntilGone("Searching"));
    EXPECT_TRUE(stays()) << "in a battle that was called off";

    _game.Servers.Fail(answerIsLate);
    ASSERT_TRUE(_game.Tap("Match") && _game.Tap("CancelMatch") && _game.Tap("ChooseDeck/Back") &&
                _game.RunUntilGone("ChooseDeck"));
    EXPECT_TRUE(stays()) << "from the page that was left";

    ASSERT_TRUE(Open("RankedEntry"));
    _game.Servers.Fail(answerIsLate);
    ASSERT_TRUE(_game.Tap("Match") && _game.Tap("CancelMatch") && _game.Tap("Match"));
    EXPECT_TRUE(RunUntilFighting(_game));
}

TEST_F(DeckChoice, ALostLinkLeavesNoBlockerBehind) {
    ASSERT_TRUE(Open("RankedEntry"));
    _game.Servers.Fail("29/1=Silent");
    ASSERT_TRUE(_game.Tap("Match") && _game.RunUntilShown("Waiting"));
    _game.Servers.Restart();
    ASSERT_TRUE(_game.RunUntilShown("PopupConfirm", 60) && _game.Confirm() && ReturnToLobby(_game));
    EXPECT_TRUE(Open("RankedEntry") && _game.Tap("Match") && RunUntilFighting(_game));
}

TEST_F(DeckChoice, InARTheBattleWaitsForTheCalibration) {
    ASSERT_TRUE(Open("FreeMatchEntry"));
    UIChooseDeckHelper::TriggerARMode(true);
    for (const int isCalibrated : {0, 1}) {
        Engine::SettingsStore::Current().SetInt("HasCalibrate", isCalibrated);
        _game.Frame();
        EXPECT_EQ(_game.Find("Match")->Get<Engine::Button>()->IsInteractable(), isCalibrated == 1);
    }
}

TEST_F(DeckChoice, ThePlayerGoesIntoAnArcadeBattleAndBack) {
    _game.Servers.AddPlayer("Ann");
    ASSERT_TRUE(Open("ArcadeEntry") && _game.Tap("Match") && RunUntilFighting(_game));
    // Only what players call themselves may be cut.
    auto& name = *_game.Find("Opponent/PlayerName")->Get<Engine::Text>();
    Engine::TextStyle style = name.Style();
    style.Overflow = Engine::TextOverflow::Spill;
    name.SetStyle(style);
    for (const auto& opponent : Gameplay::AttributeData::ReplayAiSoParser::Instance()->Data())
        ExpectTextsFit(_game, [&] { name.SetContent(OpponentName(opponent.PlayerName)); });

    EndArcadeBattle(HVCamp::Player1);
    ASSERT_TRUE(RunUntilBattleEnd(_game) && LeaveBattle(_game));
    EXPECT_TRUE(OpenLobbyPage(_game, LobbyPage::Cards) && OpenLobbyPage(_game, LobbyPage::Home));
    EXPECT_TRUE(_game.Tap("RankedEntry") && _game.RunUntilShown("ChooseDeck"));
}

}  // namespace
}  // namespace Tavro
