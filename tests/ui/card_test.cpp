/*
 * Checks how battle cards, the mana cost of a played card and deck slots look and behave on pages
 * built from JSON templates. A test builds a page, looks its components up by object name, drives
 * them directly or through taps, and then lets frames or seconds pass, because sprites, tweens and
 * masks change over time. Cards come from the catalogue tables, while agents, messages and static
 * recovery settings are shared state that a test sets before use. Logged errors are collected with
 * TakeErrors, which gives their number.
 */
#include "battle/screens/cards/ui_card.h"
#include "battle/screens/cards/ui_card_info.h"
#include "battle/screens/cards/ui_mana_cost.h"
#include "battle/session/battle_agent.h"
#include "framework/message_cmd.h"
#include "screens/decks/ui_scroll_deck_group_helper.h"
#include "services/agents/card_agent.h"
#include "tables/client_records.h"
#include "ui/cards/battle_card.h"
#include "ui/lists/list_binder.h"
#include "widget_game.h"

namespace Tavro::Gameplay::Halvane {

namespace {

using Core::UI::WidgetGame;

constexpr int32_t TorchRunners = 100010100, DrumBrute = 100010200;

// The card_unit child is the source that the group clones for each card. The text is a page
// fragment, so a test can append sibling objects after a comma.
constexpr char CardGrid[] = R"({"template": "ui/grid", "gap": [24, 56], "children": [{"template": "cards/card_unit"}],
                                "inside": {"Content": {"UICardGroup": {"CardSource": "CardUnit"}, "padding": [20, 56, 20, 32]}}})";

TEST(Cards, AreShownInAllRaritiesAndStates) {
    WidgetGame game;
    game.Page(CardGrid);
    std::vector<std::shared_ptr<BattleCard>> cards;
    // Stops collecting at 16 but reads on to the end. The assertion below guards the fixed indices
    // 2 to 7, which would otherwise reach for units that do not exist.
    for (const auto& row : AttributeData::MonsterCardSoParser::Instance()->Data()) {
        const HVMonsterCardData record(row);
        if (record.IsShowData && record.Level == 2 && cards.size() < 16)
            cards.push_back(BattleCard::FromCatalogue(record.Id, record.Level));
    }
    ASSERT_EQ(cards.size(), 16u);
    auto& group = game.The<UICardGroup>("Content");
    ListBinder<UICardUnit, std::shared_ptr<BattleCard>> binder;
    binder.Bind(group, [](UICardUnit& unit, const auto& card) { UICard::Of(unit).Show(card); });
    // The group does not select on a tap by itself here; the handler passes on the unit's own
    // index, and that makes "Selected" appear.
    binder.OnClick.Add([&](UICardUnit& unit, const auto&) { group.SelectCard(unit.Index); });
    binder.Show(cards);
    game.Tap("CardUnit(Clone)");
    EXPECT_TRUE(game.IsShown("Selected"));

    const auto face = [&](int index) -> UICard& { return UICard::Of(*group.GetCard(index)); };
    HVBattleAgent::Instance().OwnerCamp = HVCamp::Player1;
    group.GetCard(2)->ShowMask(true, 2);
    face(3).SetNewTip(true);
    face(4).SetCanEnhanceTip(true);
    face(5).SetLevelUpTip(true);
    for (const int index : {6, 7}) {
        face(index).SetCardGrey(true);
        face(index).SetCardLevel(false);
    }
    face(6).SetCardLackTip(true);
    face(7).SetCardLockTip(true);
    // Two overloads are meant: the int gives the number to print, the bool switches the line on.
    // With a single int parameter, true would print as rank 1 instead of "Rank 6".
    face(7).SetUnlockRank(6);
    face(7).SetUnlockRank(true);
    ScreenshotScreen(game, "cards");
    EXPECT_TRUE(game.ShowsText("Rank 6"));
}

// Keeps the first sprite as the reference, then reuses the same face for other cards and compares.
TEST(Cards, ARecycledFaceShowsNothingOfWhatItAskedForBefore) {
    WidgetGame game;
    game.Page(R"({"template": "cards/card"})");
    auto& face = game.The<UICard>("Card");
    auto& art = game.The<Engine::CanvasImage>("Art");
    face.Show(BattleCard::FromCatalogue(TorchRunners, 1));
    game.Frame(3);
    const auto runners = art.Sprite();
    ASSERT_NE(runners, nullptr);

    // No frame runs between these calls, so the sprite asked for DrumBrute may still arrive after
    // TorchRunners is shown again. Such a late answer must not replace the art, and the grey
    // material must not stay behind either.
    face.Show(BattleCard::FromCatalogue(DrumBrute, 2));
    face.SetCardGrey(true);
    face.Show(BattleCard::FromCatalogue(TorchRunners, 1));
    face.SetCardGrey(false);
    game.Frame(3);
    EXPECT_EQ(art.Sprite(), runners);
    EXPECT_EQ(art.Material(), nullptr);
    face.SetCardGrey(true);
    EXPECT_NE(art.Material(), nullptr);

    // No catalogue record has id 1. The face must survive that and log it: the first message
    // exactly once, the second at least once.
    face.Show(std::make_shared<BattleCard>(1, 3, HVRarity::Rare, HVUnitType::Spell, 1));
    EXPECT_EQ(game.TakeErrors("GetCardData Faild @ id = 1."), 1);
    EXPECT_GT(game.TakeErrors("no dataReturn @ cardId = 1"), 0);
    face.Show(nullptr);
    EXPECT_FALSE(face.Object().IsActive());
}

// Both faces subscribe to TorchRunners, but "Two" then shows DrumBrute without asking for updates,
// which has to end its old subscription.
TEST(Cards, FollowThePlayersCopyUntilTheyShowAnother) {
    WidgetGame game;
    game.Page(R"({"template": "cards/card", "name": "One"}, {"template": "cards/card", "name": "Two"})");
    for (const char* name : {"One", "Two"})
        game.The<UICard>(name).Show(BattleCard::FromCatalogue(TorchRunners, 1), /*addUpdateEvent=*/true);
    game.The<UICard>("Two").Show(BattleCard::FromCatalogue(DrumBrute, 2));
    auto& agent = HVCardAgent::Instance();
    agent.UpdateCardInfo(HVCardInfoData{.CardId = TorchRunners, .CardLevel = 3});
    // The event is raised by hand after the agent holds the level 3 copy, since a face reads the
    // new level when it is called. "One" goes from 1 to 3, "Two" stays at DrumBrute's 2.
    agent.OnChangeCardEvent[TorchRunners]();
    EXPECT_EQ(game.TextOf("One/Level"), "3");
    EXPECT_EQ(game.TextOf("Two/Level"), "2");
}

TEST(Cards, TheMaskRunsDownAsEnergyComesAndTellsWhenItIsHidden) {
    WidgetGame game;
    game.Page(R"({"template": "cards/card_unit"})");
    auto& unit = game.The<UICardUnit>("CardUnit");
    HVBattleAgent::Instance().OwnerCamp = HVCamp::Player1;
    int readies = 0;
    unit.OnReady.Add([&](UIUnit*) { ++readies; });
    // Hiding a mask that was not up must not count as ready; the check for 0 further down covers
    // this call too.
    unit.ShowMask(false, 4);
    // Speed 0.5 times rate 2 restores 1 energy a second. After 2.5 seconds 1.5 of the 4 are still
    // lacking, and 1.5 / 4 gives the fill of 0.375. Both setters are static, so they hold for
    // other units as well.
    UICardUnit::SetRecoverySpeed(0.5f);
    UICardUnit::SetRecoveryRate(2);
    unit.ShowMask(true, 4);
    game.Run(2.5);
    EXPECT_NEAR(game.The<Engine::CanvasImage>("Shade").FillAmount(), 0.375, 0.01);
    EXPECT_EQ(readies, 0);
    unit.ShowMask(false, 4);
    EXPECT_EQ(readies, 1);

    const float resting = game.PlaceOf("Card").y;
    unit.Object().Get<UICardTweener>()->GetTweenAnimationController("Selected")->DoPlayForward();
    game.Run(0.2);
    EXPECT_GT(game.PlaceOf("Card").y, resting + 20);
}

TEST(Cards, TheSelectedOneIsDescribedAndAPlayedOneShowsItsCostWhereItWent) {
    WidgetGame game;
    // The played card's world position has to be turned into a place on the page, which needs a
    // main camera. It stands at z -10, in line with the origin where the card is played, so the
    // cost appears at the page's own place.
    game.Build(R"([{"position": [0, 0, -10], "tag": "MainCamera", "Camera": {}}])", "Field");
    game.Page(CardGrid + std::string(R"(, {"name": "Info", "term": "UI/Popup/Ok", "TweenAnimationController": {},
        "UICardInfo": {"_tweenController": ".", "_cardGroup": "Content", "_cardInfo": ".", "_localize": "."}},
        {"anchor": "fill", "UIBattleManaCost": {"_manaCost": "ManaCost"}, "children": [{"template": "cards/mana_cost"}]})"));
    const auto card = BattleCard::FromCatalogue(DrumBrute, 1);
    auto& group = game.The<UICardGroup>("Content");
    // The description is a text key, set before the card is shown and selected; the info panel
    // prints its translation, "Bonus".
    card->Desrciption = "UI/Popup/Bonus";
    group.SetCardAmount(1);
    UICard::Of(*group.GetCard(1)).Show(card);
    group.SelectCard(1);
    EXPECT_EQ(game.TextOf("Info"), "Bonus");
    // An index of -1 clears the selection, and the description has to go with it.
    group.SelectCard(-1);
    EXPECT_EQ(game.The<Engine::Text>("Info").Content(), "");

    MessageSystem::MessageCmd::UseCard.Broadcast(card.get(), Engine::Vec3(0));
    game.Frame(2);
    EXPECT_EQ(game.TextOf("ManaCost(Clone)"), "4");
    EXPECT_LT(glm::distance(game.PlaceOf("ManaCost(Clone)"), game.PlaceOf("Page")), 1);
    // The cost is a clone that removes itself, here within 1.2 seconds.
    game.Run(1.2);
    EXPECT_EQ(game.Find("ManaCost(Clone)"), nullptr);
}

TEST(DeckSlots, HoldEachDeckAtItsIdAndOfferTheOthers) {
    WidgetGame game;
    game.Page(
        R"({"template": "ui/grid", "name": "Decks", "cell": [312, 380], "gap": 32, "children": [{"template": "cards/deck_unit"}],
        "UIScrollDeckGroupHelper": {"_uiScroll": ".", "_uiGroup": "Content", "_loadInViewVertical": true},
        "inside": {"Content": {"UIDeckGroup": {"CardSource": "DeckUnit"}}}})");
    auto& slots = game.The<UIScrollDeckGroupHelper>("Decks");
    // A deck sits in the slot after its id, as units count from 1: id 0 fills slot 1 and id 3
    // fills slot 4. Id 99 shows in none of the five slots checked, and the gaps stay without a
    // deck.
    slots.SetGroupInfo({{.DeckId = 0, .DeckName = "Torchlight", .Profession = 1},
                        {.DeckId = 3, .DeckName = "Paper Moons", .Profession = 7},
                        {.DeckId = 99}});
    slots.UIGroup()->GetCard(1)->SelectedImage->Object().SetActive(true);
    slots.UIGroup()->GetCard(1)->UsingImage->Object().SetActive(true);
    ScreenshotScreen(game, "deck_slots");
    for (int index = 1; index <= 5; ++index)
        EXPECT_EQ(slots.UIGroup()->GetCard(index)->HasDeck(), index == 1 || index == 4) << index;
    // A list of 100 is refused as a whole with a single error.
    slots.SetGroupInfo(std::vector<HVDeckInfoData>(100));
    EXPECT_EQ(game.TakeErrors("invalid group length: 100"), 1);
    EXPECT_EQ(UIDeckUnit::GetProfessionImage(10, true), "100000010_DeckEditor");
    EXPECT_EQ(UIDeckUnit::GetProfessionImage(0, false), "");
}

}  // namespace

}  // namespace Tavro::Gameplay::Halvane
