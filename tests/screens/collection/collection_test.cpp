/*
 * Plays the card collection and the detail of a card through taps and drags in a whole game with
 * its own servers. EnterCollection shapes the stored player before she signs in, so the callback
 * of a test decides what she owns. After that a test compares three places that have to agree: the
 * units on the screen, the client's HVCardAgent, and the record that Stored reads from the server.
 * Units are looked up again by card id, because the list changes as cards are given, raised or
 * filtered. A server fault has to be set before the tap whose request it is to hit.
 */
#include <gtest/gtest.h>

#include "card_screens.h"
#include "engine/canvas/button.h"
#include "engine/canvas/scroll_view.h"
#include "net/session/service_agent.h"
#include "screens/card_detail/card_detail.h"
#include "screens/collection/card_models.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/catalogue/game_parameters.h"
#include "ui/cards/battle_card.h"

namespace Tavro::CardScreens {
namespace {

// Has to be a card that MakeRegular gives and that shows without scrolling, since the helpers
// below look it up without a fallback.
constexpr int32_t SomeCard = 100010100;

// The change runs after MakeRegular and so has the last word. Its second argument refers into
// player.Cards, so a callback that adds cards must not use it afterwards.
bool EnterCollection(WholeGame& game, const std::function<void(DevServer::Player&, HVCardInfoData& someCard)>& change) {
    game.Servers.AddPlayer("Ann", [&](DevServer::Player& player) {
        DevServer::LocalWorld::MakeRegular(player);
        change(player, *std::ranges::find(player.Cards, SomeCard, &HVCardInfoData::CardId));
    });
    return EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Cards);
}

// Sees only the units that the list has filled so far, so a card further down throws until it has
// been scrolled to. Throwing spares the callers a check for null.
UICardUnit* InCollection(const WholeGame& game, int32_t id) {
    for (UICardUnit* unit : Units(game, "CollectionUnits")) {
        if (CardOn(unit).ID == id) return unit;
    }
    throw std::out_of_range("The collection doesn't show that card.");
}

// Reads the server's record and not the client's, so it shows what was really stored. The id must
// be owned, as the result of the search is dereferenced unchecked.
HVCardInfoData Stored(WholeGame& game, int32_t id) {
    const auto cards = game.Servers.ReadPlayer("Ann").Cards;
    return *std::ranges::find(cards, id, &HVCardInfoData::CardId);
}

// Tells whether the button can be pressed, not whether it is shown. The detail must be open, or
// there is no button to find.
bool CanEnhance(const WholeGame& game) { return game.Find("Enhance")->Get<Engine::Button>()->IsInteractable(); }

// Waits until the whole scene is gone, so that the next tap is meant for the collection again.
bool CloseDetail(WholeGame& game) {
    return game.Tap("CardDetail/BoardClose") && game.RunUntil([&] { return !game.Game.Scenes.Find("UI_CardInfo"); });
}

TEST(Collection, FillsAsItIsScrolledAndKeepsOwnedAndMissingCardsApartInEveryOrder) {
    WholeGame game;
    ASSERT_TRUE(EnterCollection(game, [](auto&, HVCardInfoData& card) { card.CardLevelRead = 0; }));
    // Both counts come from the client's data, not from the screen. Later owned also serves as the
    // index at which the missing cards begin.
    const size_t all = CardsAtBeginLevel().size(), owned = HVCardAgent::Instance().CardList().size();
    EXPECT_EQ(game.TextOf("AllCount"), std::to_string(all));
    EXPECT_EQ(game.TextOf("OwnedCount"), std::to_string(owned));
    // Before any scrolling only a part of the cards may have units, otherwise the list would not
    // be filling as it goes.
    EXPECT_LT(Units(game, "CollectionUnits").size(), all);
    ScreenshotScreen(game, "collection");

    // Compares only the owned cards at the front, because the missing ones behind them start an
    // order of their own. The key is read from the catalogue at level 1, and equal neighbours
    // count as sorted.
    const auto isInOrder = [&](auto key) {
        auto units = Units(game, "CollectionUnits");
        units.resize(std::min(units.size(), owned));
        return std::ranges::is_sorted(
            units, {}, [&](const UIUnit* unit) { return key(*HVUnitDataMgr::GetCardData(CardOn(unit).ID, 1)); });
    };
    EXPECT_TRUE(isInOrder(std::mem_fn(&HVCardData::Cost)));
    // The button is named after the order in force, and a tap moves on to the next: from cost to
    // rarity, then to element.
    ASSERT_TRUE(game.Tap("SortedByCost"));
    EXPECT_TRUE(isInOrder(std::mem_fn(&HVCardData::Rarity)));
    ASSERT_TRUE(game.Tap("SortedByRarity"));
    EXPECT_TRUE(isInOrder(std::mem_fn(&HVCardData::ElementType)));

    // A drag towards a higher y pushes the content up and brings the later rows, which are filled
    // on the way.
    for (int swipe = 0; swipe < 4; ++swipe)
        game.Drag({360, 300}, {360, 1000});
    game.Run(1);
    const auto units = Units(game, "CollectionUnits");
    ASSERT_EQ(units.size(), all);
    for (size_t i = 0; i < all; ++i)
        EXPECT_EQ(units[i]->Object().Parent()->Name(), i < owned ? "OwnedCards" : "LackedCards");
    // The last unit stands for a missing card: it shows what unlocks it, and its detail offers no
    // raise.
    EXPECT_TRUE(Shows(units.back(), "UnlockRank"));
    ASSERT_TRUE(Tap(game, units.back()) && game.RunUntilShown("DetailCard"));
    EXPECT_FALSE(game.IsShown("Enhance"));
    ScreenshotScreen(game, "card_detail_missing");
    ASSERT_TRUE(CloseDetail(game));
    ScreenshotScreen(game, "collection_missing");

    // The id is kept because the card changes its parent once it is owned, so from here on it is
    // found by id and not by its place at the end.
    const int32_t found = CardOn(units.back()).ID;
    game.Servers.Give("Ann", {found, 1});
    ASSERT_TRUE(game.RunUntil([&] { return game.TextOf("OwnedCount") == std::to_string(owned + 1); }));
    EXPECT_EQ(InCollection(game, found)->Object().Parent()->Name(), "OwnedCards");
    EXPECT_TRUE(Shows(InCollection(game, found), "New"));

    ASSERT_TRUE(game.Tap("OpenFilter") && game.Tap("FilterN") && game.Tap("FilterRed"));
    ScreenshotScreen(game, "collection_filter");
    ASSERT_TRUE(game.Tap("FilterDone"));
    game.Run(1);
    // Without this an empty list would pass the loop below unnoticed.
    ASSERT_FALSE(CardIds(game, "CollectionUnits").empty());
    for (const int32_t id : CardIds(game, "CollectionUnits")) {
        EXPECT_EQ(HVUnitDataMgr::GetCardData(id, 1)->Rarity, HVRarity::Normal);
        EXPECT_EQ(HVUnitDataMgr::GetCardData(id, 1)->ElementType, HVElementType::RedStrength);
    }
    EXPECT_FALSE(game.IsShown("LackedHeading"));

    ASSERT_TRUE(game.Tap("OpenFilter") && game.Tap("FilterN") && game.Tap("FilterSSR") && game.Tap("FilterTotem") &&
                game.Tap("FilterDone") && game.RunUntilShown("NoCardPasses"));
    ScreenshotScreen(game, "collection_empty");
}

TEST(Collection, EveryCardInViewShowsItsFaceAndThoseFarAwayDoNot) {
    WholeGame game;
    ASSERT_TRUE(EnterCollection(game, [](auto&, auto&) {}));
    // Taken once, as the view stays where it is while the cards move through it.
    const auto view = Engine::Rectangle::Of(*game.Find("Collection")).WorldCorners();
    // Keeps the test from passing when no face is ever switched off, since the check in the loop
    // accepts each face that is on.
    bool hasHidden = false;
    for (const float way : {300.0f, 300.0f, 300.0f, 300.0f, -300.0f, -300.0f, -300.0f, -300.0f}) {
        // Centred on 640: a way of 300 drags from 490 to 790, and -300 drags back from 790 to 490.
        game.Drag({360, 640 - way / 2}, {360, 640 + way / 2});
        for (const UICardUnit* unit : Units(game, "CollectionUnits")) {
            const auto card = Engine::Rectangle::Of(unit->Object()).WorldCorners();
            const bool isOn = UICard::Of(*unit).Object().IsActive();
            // Corner 0 is a lower one and corner 1 an upper one. In a view from 200 to 1000, a
            // card from 1010 to 1200 may be off, but one from 990 to 1190 must be on.
            EXPECT_TRUE(isOn || card[0].y > view[1].y || card[1].y < view[0].y) << unit->Index;
            hasHidden |= !isOn;
        }
    }
    EXPECT_TRUE(hasHidden);
}

TEST(Collection, RoomAboveTheCardsIsNoPartOfTheirDepth) {
    WholeGame game;
    ASSERT_TRUE(EnterCollection(game, [](auto&, auto&) {}));
    // The list is 700 high and its padding keeps 300 free above the cards, so 400 are left for
    // rows. The eight units expected below are two rows of four.
    game.Build(R"([{
        "template": "ui/screen", "name": "Small",
        "UICardListHelper": { "_scrollRect": "SmallList", "_cardGroup": "SmallUnits", "_ownedParent": "SmallOwned",
                              "_notOwnedParent": "SmallLacked", "_preLoad": false },
        "children": [
          { "size": [1000, 700], "column": 0, "children": [{ "template": "ui/list", "name": "SmallList", "padding": [20, 300, 20, 0], "children": [
            { "template": "collection/grid", "name": "SmallOwned" }, { "template": "collection/grid", "name": "SmallLacked" }
          ] }] },
          { "name": "SmallUnits", "UICardGroup": { "CardSource": "CardUnit" }, "children": [{ "template": "collection/card_unit" }] }
        ]
    }])");
    game.Run(0.5);
    EXPECT_EQ(Units(game, "SmallUnits").size(), 8u) << "Two rows begin in the 400 that are left of the view.";
}

TEST(CardDetail, ACardIsRaisedForExactlyItsPriceAndStaysRaised) {
    WholeGame game;
    ASSERT_TRUE(EnterCollection(game, [](DevServer::Player& player, HVCardInfoData& card) {
        card = {SomeCard, /*level=*/2, /*read=*/1, /*experience=*/15};
        // With 15 of the 60 already there the price is 45, so 44 is one short. The single one
        // given later makes it exact, and the raise must leave 0.
        player.Progress.Dust = 44;  // level 2 needs 60
    }));
    // Level 2 is above the read level 1, which is what the mark stands for. Opening the detail
    // counts as reading, so after closing it the mark is gone and the server holds 2.
    EXPECT_TRUE(Shows(InCollection(game, SomeCard), "Risen"));
    EXPECT_FALSE(Shows(InCollection(game, SomeCard), "LevelUp"));
    ASSERT_TRUE(Tap(game, InCollection(game, SomeCard)) && game.RunUntilShown("Enhance"));
    EXPECT_EQ(game.TextOf("DustNeeded/Value"), "45");
    EXPECT_FALSE(CanEnhance(game));
    EXPECT_FALSE(game.IsShown("AttrBonus"));
    ASSERT_TRUE(CloseDetail(game));
    EXPECT_FALSE(Shows(InCollection(game, SomeCard), "Risen"));
    EXPECT_EQ(Stored(game, SomeCard).CardLevelRead, 2);

    game.Servers.Give("Ann", {static_cast<int32_t>(HVCurrencyType::Orb), 1});
    ASSERT_TRUE(game.RunUntil([&] { return Shows(InCollection(game, SomeCard), "LevelUp"); }));
    game.Run(0.5);
    ASSERT_TRUE(Tap(game, InCollection(game, SomeCard)) && game.RunUntilShown("AttrBonus"));
    ScreenshotScreen(game, "card_detail");
    // Read before the raise, because the same texts show the new level afterwards. The later
    // comparison has a tolerance, as it adds numbers taken from displayed text.
    const float before = std::stof(game.TextOf("AttrValue")), bonus = std::stof(game.TextOf("AttrBonus"));
    // Declines once first. The dust pays for a single raise, so a charge on EnhanceNo would make
    // the second question fail.
    ASSERT_TRUE(game.Tap("Enhance") && game.Tap("EnhanceNo") && game.Tap("Enhance"));
    ScreenshotScreen(game, "card_level_up_question");
    ASSERT_TRUE(game.Tap("EnhanceYes"));
    // Stops in the middle of the show, while RisingCard can be seen; a much longer run could miss
    // it.
    game.Run(0.8);
    EXPECT_TRUE(game.IsShown("RisingCard"));
    game.Screenshot("screens/card_level_up");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("DetailCard") && game.TextOf("DetailCard/Level") == "3"; }));
    EXPECT_NEAR(std::stof(game.TextOf("AttrValue")), before + bonus, 0.02);
    EXPECT_TRUE(game.IsShown("TopLevel"));
    EXPECT_EQ(game.Servers.ReadPlayer("Ann").Progress.Dust, 0);
    ASSERT_TRUE(CloseDetail(game));
    EXPECT_EQ(CardOn(InCollection(game, SomeCard)).Level, 3);

    // With both ends restarted, the level can only come from what the server had saved.
    game.Servers.Restart();
    game.Restart();
    ASSERT_TRUE(SignInAgain(game) && OpenLobbyPage(game, LobbyPage::Cards));
    EXPECT_EQ(CardOn(InCollection(game, SomeCard)).Level, 3);
}

TEST(CardDetail, NoLevelIsAskedForWhileAnAnswerIsAwaitedAndTheShownCardFollowsIt) {
    WholeGame game;
    game.FrameTime = 0.05;
    // Enough for one raise from level 1: 35 - 20 leaves 15, which no longer pays for the other
    // card.
    ASSERT_TRUE(EnterCollection(game, [](DevServer::Player& player, auto&) { player.Progress.Dust = 35; }));
    const int32_t otherCard = CardOn(Units(game, "CollectionUnits").at(1)).ID;
    const auto open = [&](int32_t id) { return Tap(game, InCollection(game, id)) && game.RunUntilShown("Enhance"); };
    // Comes back while the request is still open: the answer is held for 15 seconds, and Waiting
    // has come and gone before that. The steps after it have to run within the remaining time.
    const auto askLate = [&] {
        game.Servers.Fail("28/5=Delay:15000");
        const bool isAsked = open(SomeCard) && game.Tap("Enhance") && game.Tap("EnhanceYes") &&
                             game.RunUntilShown("Waiting") && game.RunUntilGone("Waiting");
        game.Run(1);
        return isAsked;
    };
    ASSERT_TRUE(askLate());
    EXPECT_FALSE(CanEnhance(game));
    ScreenshotScreen(game, "card_level_up_awaited");
    ASSERT_TRUE(CloseDetail(game));
    game.Run(0.5);
    ASSERT_TRUE(open(otherCard));
    EXPECT_FALSE(CanEnhance(game)) << "it would share the other one's answer and show";
    EXPECT_EQ(game.TextOf("DustNow/Value"), "35");
    ASSERT_TRUE(game.RunUntil([&] { return game.TextOf("DustNow/Value") == "15"; }));
    EXPECT_FALSE(CanEnhance(game)) << "the other one's price was the last that could be paid";
    EXPECT_EQ(game.TextOf("DetailCard/Level"), "1");
    ASSERT_TRUE(CloseDetail(game));
    EXPECT_EQ(Stored(game, SomeCard).CardLevel, 2);

    game.Servers.Give("Ann", {static_cast<int32_t>(HVCurrencyType::Orb), 100});
    game.Run(1);
    ASSERT_TRUE(askLate() && CloseDetail(game));
    game.Run(0.5);
    // Opened anew before the answer, the detail still shows level 2, and it must turn to 3 without
    // being opened again.
    ASSERT_TRUE(open(SomeCard));
    EXPECT_EQ(game.TextOf("DetailCard/Level"), "2");
    EXPECT_FALSE(CanEnhance(game));
    EXPECT_TRUE(game.RunUntil([&] { return game.IsShown("DetailCard") && game.TextOf("DetailCard/Level") == "3"; }));
}

TEST(CardDetail, ThereIsRoomForAllThatEachCardSays) {
    WholeGame game;
    ASSERT_TRUE(EnterCollection(game, [](auto&, auto&) {}) && Tap(game, InCollection(game, SomeCard)) &&
                game.RunUntilShown("Enhance"));
    // Cards are set on the open detail directly, which also reaches those that the player doesn't
    // own.
    auto& detail = *game.Find("CardDetail")->Get<UICardInfoHelper>();
    for (const HVCardData* card : CardsAtBeginLevel())
        ExpectTextsFit(game, [&] { detail.SetCard(BattleCard(*card)); });
}

TEST(CardDetail, ClosedDuringALevelUpItOpensAgainWithoutTheShow) {
    WholeGame game;
    ASSERT_TRUE(EnterCollection(game, [](auto&, auto&) {}) && OpenLobbyPage(game, LobbyPage::Decks));
    ASSERT_TRUE(game.Tap("OpenDeckCardView") && game.Tap("CardPool/CardUnit(Clone)"));
    ASSERT_TRUE(game.Tap("Enhance") && game.Tap("EnhanceYes"));
    // Escape has to fall into the running show, so this wait must stay shorter than the show.
    game.Run(0.6);
    game.Press(Engine::Key::Escape);
    ASSERT_TRUE(game.RunUntilGone("CardDetail") && game.Tap("CardPool/CardUnit(Clone)"));
    EXPECT_TRUE(game.Tap("CardDetail/BoardClose"));
}

TEST(CardDetail, ARefusedOrCutOffLevelUpLeavesNoBlockerAndTheTopLevelOffersNone) {
    WholeGame game;
    ASSERT_TRUE(EnterCollection(game, [](auto&, auto&) {}));
    game.Servers.Fail("28/5=Refuse:13");
    ASSERT_TRUE(Tap(game, InCollection(game, SomeCard)) && game.Tap("Enhance") && game.Tap("EnhanceYes"));
    ASSERT_TRUE(game.RunUntilText("NoCard") && game.Confirm());
    EXPECT_TRUE(CanEnhance(game));

    // Leaves two requests unanswered. After the first the button must come back by itself within
    // LongestPause, with one second to spare; the second is cut off by the restart while Waiting
    // is shown.
    game.Servers.Fail("28/5=Silent*2");
    ASSERT_TRUE(game.Tap("Enhance") && game.Tap("EnhanceYes") && !CanEnhance(game));
    const double longest = Gameplay::Core::ServiceSystem::ServiceAgent::LongestPause;
    ASSERT_TRUE(game.RunUntil([&] { return CanEnhance(game); }, longest + 1));
    ASSERT_TRUE(game.Tap("Enhance") && game.Tap("EnhanceYes") && game.RunUntilShown("Waiting"));
    game.Run(1);
    game.Servers.Restart();
    ASSERT_TRUE(game.Confirm());
    // None of the three attempts may have raised the card on the server.
    EXPECT_EQ(Stored(game, SomeCard).CardLevel, 1);
    game.Servers.ChangePlayer("Ann", [](DevServer::Player& player) {
        std::ranges::find(player.Cards, SomeCard, &HVCardInfoData::CardId)->CardLevel =
            static_cast<uint8_t>(HVGeneralParam::CardLevelMax);
    });
    ASSERT_TRUE(ReturnToLobby(game) && OpenLobbyPage(game, LobbyPage::Cards));
    EXPECT_FALSE(Shows(InCollection(game, SomeCard), "LevelUp"));
    // At the top level the button is still shown but can't be pressed, and the price is hidden.
    ASSERT_TRUE(Tap(game, InCollection(game, SomeCard)) && game.RunUntilShown("Enhance"));
    EXPECT_EQ(game.TextOf("BarLevel"), "MAX");
    EXPECT_TRUE(game.IsShown("TopLevel"));
    EXPECT_FALSE(CanEnhance(game) || game.IsShown("DustNeeded"));
}

}  // namespace
}  // namespace Tavro::CardScreens
