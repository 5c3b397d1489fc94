/*
 * Plays the screens on which decks are built, edited, copied, deleted and chosen, and compares
 * them with what the server holds. EnterDecks prepares the stored player and opens the page of
 * decks; EditorOpens and EditorCloses enclose a stay in the editor, whose changes reach the server
 * only when they are saved. StoredDeck reads the server's side, HVCardAgent the client's. Faults
 * are set just before the tap that sends the request, and the tests then check that a refused,
 * late or unanswered request leaves both sides agreeing. Many steps need a short run of the game
 * first, so that moving cards and reloaded lists have come to rest.
 */
#include <gtest/gtest.h>

#include "card_screens.h"
#include "engine/canvas/input_field.h"
#include "engine/text/localisation.h"
#include "flow/scenes/additive_scenes.h"
#include "screens/collection/card_models.h"
#include "screens/decks/copy_deck.h"
#include "simulation/catalogue/catalogue.h"
#include "support/game/battles.h"
#include "support/game/playing.h"

namespace Tavro::CardScreens {
namespace {

// The parent is part of the path because the page of decks has a DeckCards of its own, which some
// tests read as well.
constexpr char EditedCards[] = "EditorList/DeckCards";

/// Ann has decks in the slots 0 to 4, uses the first, and owns all cards but the white ones that she doesn't begin
/// with.
bool EnterDecks(WholeGame& game, const std::function<void(DevServer::Player&)>& change = nullptr) {
    game.Servers.AddPlayer("Ann", [&](DevServer::Player& player) {
        DevServer::LocalWorld::MakeRegular(player);
        // Cards that MakeRegular gave are skipped, so none is owned twice and their levels stay.
        // Leaving out the white ones keeps some cards missing, which the tests of MissingCards and
        // of the masked pool need.
        for (const HVCardData* card : CardsAtBeginLevel()) {
            if (card->ElementType != HVElementType::WhiteLight &&
                std::ranges::count(player.Cards, card->Id, &HVCardInfoData::CardId) == 0)
                player.Cards.push_back({card->Id, 1, 1, 0});
        }
        // Runs last, so a test can replace what was prepared. The check is needed because calling
        // an empty std::function throws.
        if (change) change(player);
    });
    return EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Decks);
}

// The id is an index into the shown units. It equals the deck's id only in lists that also show
// empty slots; an index past the end throws.
UIDeckUnit* Slot(const WholeGame& game, size_t id, std::string_view list = "DeckSlots") {
    return Units<UIDeckGroup>(game, list).at(id);
}

UIDeckUnit* CopySlot(const WholeGame& game, size_t id) { return Slot(game, id, "CopySlots/Content"); }

// Empty if the server has no such deck. Callers that use the result without a check rely on the
// deck being there.
std::optional<HVDeckInfoData> StoredDeck(WholeGame& game, int32_t id) {
    for (const HVDeckInfoData& deck : game.Servers.ReadPlayer("Ann").Decks) {
        if (deck.DeckId == id) return deck;
    }
    return std::nullopt;
}

// The extra half second runs even if the editor never came, and lets it settle before cards are
// tapped.
bool EditorOpens(WholeGame& game) {
    const bool isOpen = game.RunUntilShown("EditedDeck");
    game.Run(0.5);
    return isOpen;
}

// Checks on each way out, by saving, discarding, deleting or copying, that the agent no longer
// holds a deck as being edited.
bool EditorCloses(WholeGame& game) {
    const bool isGone = game.RunUntilGone("DeckEditor");
    game.Run(0.5);  // until the decks have come again
    EXPECT_EQ(HVCardAgent::Instance().EditDeckID(), -1);
    return isGone;
}

// Changes the name in the editor only; the server keeps the old one until the deck is saved.
bool Rename(WholeGame& game, const std::string& name) {
    if (!game.Tap("RenameDeck") || !game.RunUntilShown("NameField")) return false;
    game.Type(name);  // over the old one
    return game.Tap("NameYes");
}

/// Answers the id of the picked card.
int32_t PickFirstSpareCard(WholeGame& game) {
    // The first tap raises the card, and only a raised card offers UseCard, so the two taps can't
    // be swapped. Afterwards the pick waits for a place in the deck.
    UICardUnit* spare = Units(game, "SpareCards").at(0);
    EXPECT_TRUE(Tap(game, spare) && Tap(game, spare, "UseCard") && game.RunUntilShown("PickedCard"));
    game.Run(0.3);
    return CardOn(spare).ID;
}

TEST(DeckEditor, ADeckIsBuiltByTapAndDragRenamedAndThereAfterARestart) {
    WholeGame game;
    ASSERT_TRUE(EnterDecks(game));
    ScreenshotScreen(game, "decks");
    // Slots 0 to 4 are filled, so 5 is the first empty one.
    ASSERT_TRUE(Tap(game, Slot(game, 5), "CreateDeck") && game.Tap("Profession9"));
    EXPECT_TRUE(game.ShowsText("HV2/Character/100000009/Desc"));
    ScreenshotScreen(game, "deck_profession");
    ASSERT_TRUE(game.Tap("BuildDeck") && EditorOpens(game));
    EXPECT_EQ(game.TextOf("EditedDeck/DeckName"), "Fire and Mirror");
    // The expected deck, kept up by hand: each swap below is first written here and then compared
    // with the screen.
    auto wanted = CardIds(game, EditedCards);
    ASSERT_EQ(wanted.size(), 10u);

    const int32_t replaced = wanted[2];
    wanted[2] = PickFirstSpareCard(game);
    ScreenshotScreen(game, "deck_editor_pick");
    // While a pick is on, a tap on a card of the deck puts the picked one in its place. The
    // replaced card must then be among the spare ones exactly once.
    ASSERT_TRUE(Tap(game, Units(game, EditedCards)[2]));
    game.Run(0.6);
    EXPECT_EQ(CardIds(game, EditedCards), wanted);
    EXPECT_EQ(std::ranges::count(CardIds(game, "SpareCards"), replaced), 1);
    EXPECT_FALSE(game.IsShown("ChangeMask"));

    // The second swap is done by dragging.
    wanted[8] = PickFirstSpareCard(game);
    const Engine::Vec2 rest = game.PlaceOf("PickedCard");
    // Let go away from the deck, the card returns to its resting place and stays picked, which the
    // next drag relies on.
    game.Drag(rest, rest + Engine::Vec2(200, 0));
    EXPECT_LT(glm::distance(game.PlaceOf("PickedCard"), rest), 1);
    const auto deck = Units(game, EditedCards);
    // Nearer to card 8 than to card 9: with centres at 100 and 200 this is 140, so 40 from one and
    // 60 from the other. Only card 8 may be marked.
    const Engine::Vec2 between = glm::mix(PlaceOf(deck[8]), PlaceOf(deck[9]), 0.4f);
    // Holding on lets the mark be checked before the card is dropped.
    game.Drag(rest, between, /*release=*/false);
    for (const UIUnit* unit : deck)
        EXPECT_EQ(Shows(unit, "Selected"), unit == deck[8]);
    game.Release(between);
    game.Run(0.6);
    EXPECT_EQ(CardIds(game, EditedCards), wanted);
    // With ten cards the sum holds the average to one decimal: 37 becomes 3.7. The units were read
    // before the drop, so this relies on them staying and only changing their card.
    int cost = 0;
    for (const UIUnit* unit : deck)
        cost += CardOn(unit).Cost;
    EXPECT_EQ(game.TextOf("AverageCost"), Foundation::Format("{0}.{1}", cost / 10, cost % 10));

    ASSERT_TRUE(Rename(game, "Steam") && game.Tap("SaveDeck") && game.RunUntilShown("SaveAndUse"));
    // The new name must not have reached the server while the question of how to save is still
    // open.
    EXPECT_EQ(StoredDeck(game, 5)->DeckName, "Fire and Mirror");
    ScreenshotScreen(game, "deck_editor_save");
    ASSERT_TRUE(game.Tap("SaveAndUse") && EditorCloses(game));

    game.Servers.Restart();
    game.Restart();
    ASSERT_TRUE(SignInAgain(game) && OpenLobbyPage(game, LobbyPage::Decks));
    EXPECT_EQ(game.TextOf("DeckInUse/DeckName"), "Steam");
    EXPECT_EQ(CardIds(game, "DeckCards"), wanted);
    EXPECT_TRUE(Shows(Slot(game, 5), "SlotInUse"));
}

TEST(DeckEditor, ANewDeckFightsARankedBattleThatFulfilsAQuest) {
    WholeGame game;
    game.FrameTime = 0.05;
    // One more battle fulfils the quest, so the dot that appears later can only come from the
    // battle fought here.
    ASSERT_TRUE(EnterDecks(game, [](DevServer::Player& ann) { ann.Quests = {{1001, 2, 0, {}}}; }));  // of 3 battles
    ASSERT_TRUE(Tap(game, Slot(game, 5), "CreateDeck") && game.Tap("Profession9") && game.Tap("BuildDeck") &&
                EditorOpens(game));
    // Changes one card, so that the saved deck differs from the one that was proposed.
    PickFirstSpareCard(game);
    ASSERT_TRUE(Tap(game, Units(game, EditedCards)[0]));
    game.Run(0.6);
    const auto built = CardIds(game, EditedCards);
    ASSERT_TRUE(game.Tap("SaveDeck") && game.Tap("SaveAndUse") && EditorCloses(game));
    EXPECT_FALSE(game.IsShown("QuestDot"));

    ASSERT_TRUE(OpenLobbyPage(game, LobbyPage::Home) && game.Tap("RankedEntry") && game.Tap("Match") &&
                RunUntilFighting(game));
    game.Run(2);
    // Each card in the hand must occur once in the deck just built, which shows that the battle
    // was given the saved deck.
    for (int slot = 0; slot < 4; ++slot)
        EXPECT_EQ(std::ranges::count(built, CardInSlot(slot)->ID), 1);
    game.FrameTime = 0.1;
    ASSERT_TRUE(PlayUntilBattleEnd(game) && TapThroughResult(game));

    ASSERT_TRUE(game.RunUntilShown("QuestDot") && game.Tap("QuestsEntry") && game.TapText("UI/Quest/Claim") &&
                game.RunUntilGone("QuestDot"));
    const auto earned = game.Servers.ReadPlayer("Ann").Progress;
    game.Servers.Restart();
    game.Restart();
    ASSERT_TRUE(SignInAgain(game));
    // The dot must stay away after signing in again: the claim was stored, not just hidden on the
    // client.
    game.Run(1.5);
    EXPECT_FALSE(game.IsShown("QuestDot"));
    EXPECT_GT(earned.Money, 10000);
    EXPECT_EQ(game.TextOf("GoldChip/Amount"), std::to_string(earned.Money));
}

TEST(DeckEditor, CardsOpenTheirOwnDetailAndAChangedCardEndsThePick) {
    WholeGame game;
    ASSERT_TRUE(EnterDecks(game));
    EXPECT_TRUE(Shows(Units(game, "DeckCards").at(0), "LevelUp"));
    ASSERT_TRUE(game.Tap("EditDeck") && EditorOpens(game));
    EXPECT_TRUE(Shows(Units(game, EditedCards).at(0), "LevelUp"));
    // Changes the record while the editor is open, so the mark has to go without the editor being
    // opened again.
    game.Servers.ChangePlayer("Ann", [](DevServer::Player& player) { player.Progress.Dust = 0; });
    EXPECT_TRUE(game.RunUntil([&] { return !Shows(Units(game, EditedCards).at(0), "LevelUp"); }));
    ScreenshotScreen(game, "deck_editor");
    // A failed ASSERT in here leaves only the lambda, not the test. An empty part taps the unit
    // itself, which is enough for missing cards and those of the deck; a raised spare card is
    // asked through its CardInfo.
    const auto opensDetail = [&](UICardUnit* unit, const std::string& part, bool isOwned) {
        ASSERT_TRUE(Tap(game, unit, part) && game.RunUntilShown("DetailCard"));
        EXPECT_EQ(game.Find("DetailCard")->Get<UICard>()->CardData()->ID, CardOn(unit).ID);
        EXPECT_EQ(game.IsShown("Enhance"), isOwned);
        ASSERT_TRUE(game.Tap("CardDetail/BoardClose"));
        game.Run(0.5);
    };
    UICardUnit* spare = Units(game, "SpareCards").at(0);
    ASSERT_TRUE(Tap(game, spare));
    EXPECT_EQ(game.TextOf("RaisedName"), "Falling Star");
    ScreenshotScreen(game, "deck_editor_raised");
    opensDetail(spare, "CardInfo", true);
    game.Drag({500, 300}, {500, 900});
    opensDetail(Units(game, "MissingCards").at(0), "", false);
    game.Drag({500, 900}, {500, 100});
    opensDetail(Units(game, EditedCards).at(3), "", true);

    const int32_t picked = PickFirstSpareCard(game);
    // Changes the picked card in the agent alone, without the server. The pick must end, and the
    // spare unit must show the new level.
    HVCardAgent::Instance().UpdateCardInfo(HVCardInfoData{picked, 2, 2, 0});
    ASSERT_TRUE(game.RunUntilGone("ChangeCard") && game.RunUntilGone("ChangeMask"));
    EXPECT_EQ(CardOn(spare).Level, 2);
}

TEST(DeckEditor, WhatIsRefusedCutOffOrDiscardedChangesNoDeck) {
    WholeGame game;
    ASSERT_TRUE(EnterDecks(game) && game.Tap("EditDeck") && EditorOpens(game) && Rename(game, "B"));
    const std::string name = StoredDeck(game, 0)->DeckName;
    // After a refusal the agent keeps the old name while the editor keeps the new one, so the
    // player's edits aren't lost.
    game.Servers.Fail("28/2=Refuse:8");
    ASSERT_TRUE(game.Tap("SaveDeck") && game.RunUntilText("ReachDeckLimitError") && game.Confirm());
    EXPECT_EQ(HVCardAgent::Instance().FindDeck(0)->DeckName, name);
    EXPECT_EQ(game.TextOf("EditedDeck/DeckName"), "B");

    ASSERT_TRUE(game.Tap("RenameDeck"));
    ScreenshotScreen(game, "deck_editor_rename");
    game.Press(Engine::Key::Return);
    // The unsaved name makes Back ask first. KeepEditing must leave deck 0 in the agent as the
    // edited one; Discard ends the edit.
    ASSERT_TRUE(game.Tap("DeckEditor/Back"));
    ScreenshotScreen(game, "deck_editor_discard");
    ASSERT_TRUE(game.Tap("KeepEditing"));
    EXPECT_EQ(HVCardAgent::Instance().EditDeckID(), 0);
    ASSERT_TRUE(game.Tap("DeckEditor/Back") && game.Tap("Discard") && EditorCloses(game));

    // Leaving the choice of a profession must not leave a half-made deck in the slot.
    ASSERT_TRUE(Tap(game, Slot(game, 5), "CreateDeck") && game.Tap("CharacterSelect/Back"));
    EXPECT_EQ(HVCardAgent::Instance().FindDeck(5), nullptr);

    // A delete that was refused is not repeated by the next save.
    game.Servers.Fail("28/3=Refuse:7");
    ASSERT_TRUE(game.Tap("EditDeck") && EditorOpens(game) && game.Tap("DeleteDeck") && game.Tap("DeleteYes"));
    ASSERT_TRUE(game.RunUntilText("NoDeck") && game.Confirm() && game.Tap("SaveDeck") && EditorCloses(game));
    EXPECT_TRUE(StoredDeck(game, 0));

    // The save gets no answer, so the player confirms the notice and comes back through the lobby.
    // The page must then show the server's name.
    game.Servers.Fail("28/2=Silent");
    const int32_t inUse = HVCardAgent::Instance().SelectedDeckID();
    ASSERT_TRUE(game.Tap("EditDeck") && EditorOpens(game) && Rename(game, "C") && game.Tap("SaveDeck") &&
                game.Confirm());
    ASSERT_TRUE(ReturnToLobby(game) && OpenLobbyPage(game, LobbyPage::Decks));
    EXPECT_EQ(game.TextOf("DeckInUse/DeckName"), StoredDeck(game, inUse)->DeckName);
    ASSERT_TRUE(Tap(game, Slot(game, 3)));
    game.Run(0.3);
    ASSERT_TRUE(game.Tap("EditDeck") && EditorOpens(game));
    // The number shown is the slot plus one: slot 3 reads 4.
    EXPECT_EQ(game.TextOf("EditedDeck/DeckInfo_Number"), "4");
}

TEST(DeckEditor, WhatIsRefusedOrCutOffLeavesTheDecksOfTheServerAndANewDeckCanBeTriedAgain) {
    WholeGame game;
    game.FrameTime = 0.05;
    ASSERT_TRUE(EnterDecks(game));
    // For a request that stays unanswered: confirms the notice, returns to the lobby and opens the
    // page again, so that it shows the decks the server has.
    const auto timesOut = [&] {
        return game.Confirm() && ReturnToLobby(game) && OpenLobbyPage(game, LobbyPage::Decks);
    };
    game.Servers.Fail("28/2=Silent");
    ASSERT_TRUE(Tap(game, Slot(game, 5), "CreateDeck") && game.Tap("BuildDeck") && timesOut());
    EXPECT_FALSE(Slot(game, 5)->HasDeck());

    game.Servers.Fail("28/2=Refuse:8");
    ASSERT_TRUE(Tap(game, Slot(game, 5), "CreateDeck") && game.Tap("BuildDeck") &&
                game.RunUntilText("ReachDeckLimitError") && game.Confirm());
    // Builds again without choosing anew, since a refusal has to leave the choice open.
    ASSERT_TRUE(game.Tap("BuildDeck") && EditorOpens(game)) << "the choice was lost";
    EXPECT_EQ(CardIds(game, EditedCards).size(), 10u);
    // Back asks nothing here because nothing was edited. The deck exists all the same, as building
    // it already stored it.
    ASSERT_TRUE(game.Tap("DeckEditor/Back") && EditorCloses(game));
    EXPECT_TRUE(Slot(game, 5)->HasDeck());

    game.Servers.Fail("28/3=Silent");
    ASSERT_TRUE(game.Tap("EditDeck") && EditorOpens(game) && game.Tap("DeleteDeck") && game.Tap("DeleteYes") &&
                timesOut());
    EXPECT_TRUE(Slot(game, 0)->HasDeck());

    // Copying sends the same request as saving and building, so the same fault hits it.
    game.Servers.Fail("28/2=Silent");
    ASSERT_TRUE(game.Tap("EditDeck") && EditorOpens(game) && game.Tap("CopyThisDeck") &&
                game.RunUntilShown("CopiedDeck"));
    ASSERT_TRUE(Tap(game, CopySlot(game, 6)) && timesOut());
    EXPECT_FALSE(Slot(game, 6)->HasDeck());
}

TEST(DeckEditor, DeletingSelectsTheSmallestOtherDeckAndSparesTheLast) {
    WholeGame game;
    // Keeps the decks 0 and 2. The gap at 1 shows that the next deck in use is the smallest that
    // exists, not simply the next number.
    ASSERT_TRUE(EnterDecks(game, [](DevServer::Player& player) { player.Decks = {player.Decks[0], player.Decks[2]}; }));
    EXPECT_FALSE(Slot(game, 1)->HasDeck());
    ASSERT_TRUE(game.Tap("EditDeck") && EditorOpens(game) && game.Tap("DeleteDeck"));
    EXPECT_EQ(game.TextOf("DeletedName"), StoredDeck(game, 0)->DeckName);
    EXPECT_TRUE(game.IsShown("NextDeckInUse"));
    ScreenshotScreen(game, "deck_editor_delete");
    ASSERT_TRUE(game.Tap("DeleteYes") && EditorCloses(game));
    EXPECT_FALSE(Slot(game, 0)->HasDeck());
    EXPECT_TRUE(Shows(Slot(game, 2), "SlotInUse"));

    // Deck 2 is now the only one, so the question names no successor and agreeing brings a notice
    // instead of a deletion.
    ASSERT_TRUE(game.Tap("EditDeck") && EditorOpens(game) && game.Tap("DeleteDeck"));
    EXPECT_FALSE(game.IsShown("NextDeckInUse")) << "There is none.";
    ASSERT_TRUE(game.Tap("DeleteYes") && game.RunUntilText("UI/Decks/LastDeck"));
    ScreenshotScreen(game, "deck_editor_last");
    ASSERT_TRUE(game.Tap("NoticeOk"));
    game.Servers.Restart();
    EXPECT_FALSE(StoredDeck(game, 0));
    EXPECT_TRUE(StoredDeck(game, 2));
}

TEST(DeckEditor, OnASlowLineThePencilOpensTheDeckThatWasChosenLast) {
    WholeGame game;
    ASSERT_TRUE(EnterDecks(game));
    // Holds the answers back for three seconds each. The second choice is made about one second
    // after the first, so the answers fall at about 3 and 4 seconds.
    for (const char* fault : {"28/4=Delay:3000*-1", "28/1=Delay:3000*-1"})
        game.Servers.Fail(fault);
    ASSERT_TRUE(Tap(game, Slot(game, 2)));
    game.Run(1);
    ASSERT_TRUE(Tap(game, Slot(game, 3)));
    EXPECT_EQ(game.TextOf("DeckInUse/DeckName"), StoredDeck(game, 3)->DeckName);
    // About 3.5 seconds after the first choice: its answer is in and the second is still out. The
    // older answer must not undo the newer choice.
    game.Run(2.5);  // the answer to the first choice
    ASSERT_TRUE(game.Tap("EditDeck") && EditorOpens(game));
    EXPECT_EQ(game.TextOf("EditedDeck/DeckInfo_Number"), "4");
}

TEST(DeckEditor, ANewDeckOutlivesTheListThatWasAskedForBeforeIt) {
    WholeGame game;
    ASSERT_TRUE(EnterDecks(game) && game.Tap("EditDeck") && EditorOpens(game));
    // Saving has the decks sent again, here five seconds late, when the choice for a new deck is
    // already open. The run below lets that list arrive before the deck is built.
    game.Servers.Fail("28/0=Delay:5000");
    ASSERT_TRUE(game.Tap("SaveDeck") && game.RunUntilGone("DeckEditor") && game.Tap("OpenDeckCardView") &&
                game.Tap("AddDeck") && game.RunUntilShown("BuildDeck"));
    game.Run(5);
    ASSERT_TRUE(game.Tap("BuildDeck") && EditorOpens(game));
    EXPECT_EQ(CardIds(game, EditedCards).size(), 10u);
}

TEST(CopyDeck, AnEmptySlotTakesTheCopyAtOnceAndAFilledOneAsksFirst) {
    WholeGame game;
    const auto openCopy = [&] {
        const bool isOpen =
            game.Tap("EditDeck") && EditorOpens(game) && game.Tap("CopyThisDeck") && game.RunUntilShown("CopiedDeck");
        game.Run(0.5);
        return isOpen;
    };
    ASSERT_TRUE(EnterDecks(game) && openCopy());
    const HVDeckInfoData source = *StoredDeck(game, 0);
    ScreenshotScreen(game, "deck_copy");
    // A tap on the slot that the deck was copied from must ask nothing, although it is filled.
    ASSERT_TRUE(Tap(game, CopySlot(game, 0)));
    EXPECT_FALSE(game.IsShown("Overwrite"));

    game.Servers.Fail("28/2=Refuse:6");
    game.Drag(game.PlaceOf("CopiedDeck"), PlaceOf(CopySlot(game, 7)));
    ASSERT_TRUE(game.RunUntilText("HasNoCard") && game.Confirm());
    EXPECT_EQ(HVCardAgent::Instance().FindDeck(7), nullptr);
    // The same drag again: after the refusal the copy screen is still open, and this time the copy
    // is stored.
    game.Drag(game.PlaceOf("CopiedDeck"), PlaceOf(CopySlot(game, 7)));
    ASSERT_TRUE(EditorCloses(game));
    EXPECT_TRUE(Slot(game, 7)->HasDeck());

    ASSERT_TRUE(openCopy() && Tap(game, CopySlot(game, 1)) && game.RunUntilShown("OverwriteYes"));
    // The question shows the cards of the deck that would be lost, not those of the copy.
    EXPECT_EQ(CardIds(game, "TargetCards"), std::vector<int32_t>(StoredDeck(game, 1)->CardList));
    ScreenshotScreen(game, "deck_overwrite");
    ASSERT_TRUE(game.Tap("OverwriteYes") && EditorCloses(game));

    // Another player's deck, from another page of the lobby.
    ASSERT_TRUE(OpenLobbyPage(game, LobbyPage::Home));
    // Has the same cards and name as the source but belongs to none of the player's slots, which
    // the screen shows as number 0.
    HVDeckInfoData foreign = source;
    foreign.DeckId = NoSlotDeckId;
    Framework::LoadSceneAdditiveUtility::LoadSceneAdditive("UI_CopyDeck");
    ASSERT_TRUE(game.RunUntilShown("CopiedDeck"));
    ASSERT_TRUE(game.Find("CopyDeck")->Get<UICopyDeckHelper>()->SetCopyDeckInfo(&foreign));
    EXPECT_EQ(game.TextOf("CopiedDeck/SlotNumber"), "0");
    // The tap on OpenDeckReview checks that the page beneath can be used again after the screen
    // has closed.
    ASSERT_TRUE(Tap(game, CopySlot(game, 9)) && game.RunUntilGone("CopyDeck") && game.Tap("OpenDeckReview"));

    game.Servers.Restart();
    for (const int32_t slot : {1, 7, 9})
        EXPECT_EQ(StoredDeck(game, slot).value().DeckName, source.DeckName);
}

TEST(CopyDeck, EditsAreSavedFirstIfThePlayerAgreesSoThatTheCopyHasThem) {
    WholeGame game;
    ASSERT_TRUE(EnterDecks(game) && game.Tap("EditDeck") && EditorOpens(game) && Rename(game, "Steam"));
    // Changes a card as well as the name, so the end of the test can see that both reached the
    // copy.
    const int32_t card = PickFirstSpareCard(game);
    ASSERT_TRUE(Tap(game, Units(game, EditedCards)[2]));
    game.Run(0.6);
    const std::string name = StoredDeck(game, 0)->DeckName;
    ASSERT_TRUE(game.Tap("CopyThisDeck") && game.RunUntilText("UI/Decks/SaveAndCopy"));
    ScreenshotScreen(game, "deck_editor_copy");
    // Declining must save nothing and leave the edits in the editor.
    ASSERT_TRUE(game.Cancel());
    game.Run(0.5);
    EXPECT_EQ(StoredDeck(game, 0)->DeckName, name);
    // If the save is refused the copy must not begin, since it would lack the edits.
    game.Servers.Fail("28/2=Refuse:8");
    ASSERT_TRUE(game.Tap("CopyThisDeck") && game.Confirm() && game.RunUntilText("ReachDeckLimitError") &&
                game.Confirm());
    EXPECT_FALSE(game.IsShown("CopiedDeck"));
    EXPECT_EQ(CardIds(game, EditedCards)[2], card);

    ASSERT_TRUE(game.Tap("CopyThisDeck") && game.Confirm() && game.RunUntilShown("CopiedDeck"));
    game.Run(0.5);
    ASSERT_TRUE(Tap(game, CopySlot(game, 7)) && EditorCloses(game));
    for (const int32_t slot : {0, 7}) {
        EXPECT_EQ(StoredDeck(game, slot)->DeckName, "Steam");
        EXPECT_EQ(StoredDeck(game, slot)->CardList[2], card);
    }
}

TEST(DeckEditor, AGivenNameIsKeptForReadersOfEveryLanguage) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game));
    const std::string kept = StoredDeck(game, 0)->DeckName;
    // The agent shows the name in the current language, so after the next retrieval it differs
    // from the stored one. The test sends that shown name back and expects the server to keep the
    // original.
    Engine::Localisation::Current().SetLanguage("Japanese");
    HVCardAgent::Instance().SendReqRetrive();
    ASSERT_TRUE(game.RunUntil([&] { return HVCardAgent::Instance().FindDeck(0)->DeckName != kept; }));
    HVDeckInfoData deck = *HVCardAgent::Instance().FindDeck(0);
    // Gives the edit a change that can be waited for. The order of cards counts in the comparison,
    // so the first two must differ.
    std::swap(deck.CardList[0], deck.CardList[1]);
    HVCardAgent::Instance().SendReqEditDeck(0, deck.Profession, deck.DeckName, deck.CardList);
    ASSERT_TRUE(game.RunUntil([&] { return StoredDeck(game, 0)->CardList == deck.CardList; }));
    EXPECT_EQ(StoredDeck(game, 0)->DeckName, kept);
}

TEST(DeckViews, BothListsSelectADeckAndTheOverviewAddsOneUpToTheLimit) {
    WholeGame game;
    // Together with the slots 0 to 4 this makes nine decks, with 6 as the only gap, so one more
    // reaches the limit of ten.
    ASSERT_TRUE(EnterDecks(game, [](DevServer::Player& player) {
        for (const int32_t slot : {5, 7, 8, 9})
            player.Decks.emplace_back(player.Decks[1]).DeckId = slot;
    }));
    game.Servers.Fail("28/4=Refuse:7");
    ASSERT_TRUE(Tap(game, Slot(game, 1)));
    // The mark has to return to the deck in use before, as the server refused the choice.
    ASSERT_TRUE(game.RunUntil([&] { return Shows(Slot(game, 0), "SlotInUse") && !Shows(Slot(game, 1), "SlotInUse"); }));

    ASSERT_TRUE(game.Tap("OpenDeckReview") && game.RunUntilShown("DeckReview"));
    ScreenshotScreen(game, "deck_review");
    // This list leaves out empty slots. Index 6 follows 0, 1, 2, 3, 4 and 5 and is therefore deck
    // 7.
    ASSERT_TRUE(Tap(game, Slot(game, 6, "ReviewDecks/Content")) && game.Tap("DeckReview/BoardClose"));
    ASSERT_TRUE(game.RunUntil([&] { return Shows(Slot(game, 7), "SlotInUse"); }));

    ASSERT_TRUE(game.Tap("OpenDeckCardView") && game.RunUntilShown("CardPool"));
    game.Run(0.5);
    ASSERT_TRUE(Tap(game, Slot(game, 1, "ViewDecks/Content")));
    ScreenshotScreen(game, "deck_card_view");
    EXPECT_EQ(game.Servers.ReadPlayer("Ann").SelectedDeckId, 1);
    ASSERT_TRUE(game.Tap("AllCards") && game.Tap("DeckCardView/OpenFilter") && game.Tap("FilterWhite") &&
                game.Tap("FilterDone"));
    const auto pool = Units(game, "CardPool/Content");
    // Makes sure that the pool has masked cards at all. The loop then expects a mask on exactly
    // those that the player doesn't own.
    EXPECT_GT(std::ranges::count_if(pool, &UIUnit::IsMask), 0);
    for (const UIUnit* unit : pool)
        EXPECT_EQ(unit->IsMask(), !HVCardAgent::Instance().FindCard(CardOn(unit).ID));
    ASSERT_TRUE(Tap(game, pool.at(0)) && game.RunUntilShown("DetailCard") && game.Tap("CardDetail/BoardClose"));

    ASSERT_TRUE(game.Tap("AddDeck") && game.RunUntilShown("BuildDeck"));
    ScreenshotScreen(game, "deck_profession_new");
    // Built without tapping a profession, so the choice offered first is taken, and the deck goes
    // to the free slot 6.
    ASSERT_TRUE(game.Tap("BuildDeck") && EditorOpens(game) && game.Tap("SaveDeck") && EditorCloses(game));
    EXPECT_EQ(StoredDeck(game, 6).value().Profession, static_cast<int32_t>(HVProfession::Sage));
    EXPECT_EQ(game.TextOf("DeckCardView/DeckCount"), "10");
    ASSERT_TRUE(game.Tap("AddDeck") && game.RunUntilText("UI/Decks/Full"));
}

}  // namespace
}  // namespace Tavro::CardScreens
