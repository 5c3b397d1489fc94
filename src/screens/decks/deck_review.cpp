/*
 * Lists the decks that exist, packed without gaps, and makes a selected one the deck in use.
 * Because empty slots are left out, a unit's Index is its place in the list and not its slot, so
 * handlers go through _decks.ItemOf to get the deck and its id. ReloadBattleDeck fills the list
 * from the agent, and OnSelectDeck sends the choice back and then calls the OnDeckSelected hook,
 * which a derived class can replace.
 */
#include "screens/decks/deck_review.h"

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "screens/decks/deck_list.h"
#include "services/agents/card_agent.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {
namespace {

// A child that is not found is skipped, so a unit may lack the name or the photo.
void PaintCompactDeck(UIDeckUnit& unit, const HVDeckInfoData& deck) {
    if (const auto* name = unit.Object().FindRecursively("DeckName"))
        UISafeSet::SetText(Engine::Ref<Engine::Text>(name->Get<Engine::Text>()), deck.DeckName);
    if (const auto* photo = unit.Object().FindRecursively("Deck_Photo")) {
        Core::UI::SetPicture(photo->Get<Engine::CanvasImage>(),
                             UIDeckUnit::GetProfessionImage(deck.Profession, /*isEditing=*/false),
                             SpriteSystem::SpriteType::Character);
    }
}

}  // namespace

void UIDeckReviewHelper::Start() {
    if (_deckGroup) {
        // The last function adds handlers without removing old ones, unlike
        // UIDeckListHelper::OnNewDeck, so it counts on being run once for a unit.
        _decks.Bind(*_deckGroup, PaintCompactDeck, [this](UIDeckUnit& unit) {
            unit.OnSelectionChange.Add(this, [](UIUnit* changed) {
                if (auto* mark = changed->Object().Find("ChangeDeck_Image/Image"))
                    mark->SetActive(changed->IsSelected());
            });
            // The id comes from the deck, not from Index: decks in slots 0 and 4 stand in units 1
            // and 2.
            unit.OnEditClick.Add(this, [this](UIUnit* edited) {
                if (const auto* deck = _decks.ItemOf(edited)) HVCardAgent::Instance().SetEditDeckID(deck->DeckId);
            });
        });
        _decks.OnClick.Add(this,
                           [this](UIDeckUnit& unit, const HVDeckInfoData&) { _deckGroup->SelectCard(unit.Index); });
        _deckGroup->OnSelectCard.Add(this, &UIDeckReviewHelper::OnSelectDeck);
    }
    ReloadBattleDeck();
}

void UIDeckReviewHelper::ReloadBattleDeck() {
    const auto& agent = HVCardAgent::Instance();
    const auto& decks = agent.DeckList();
    // The counts are set before the group is tested, so they work without a list.
    UISafeSet::SetText(_deckCount, static_cast<int32_t>(decks.size()));
    UISafeSet::SetText(_deckCountLimit, DeckSlotCount());
    if (!_deckGroup) return;
    _decks.Show(decks);
    const HVDeckInfoData* inUse = agent.FindDeck(agent.SelectedDeckID());
    // The pointer's distance from the start of the list gives the place, so FindDeck must point
    // into that same list. With ids 0, 2 and 5 and 5 in use, the distance is 2 and the Index 3.
    // Without a deck in use the first is selected.
    _deckGroup->SelectCard(inUse ? static_cast<int>(inUse - decks.data()) + 1 : 1);
}

void UIDeckReviewHelper::OnSelectDeck(UIDeckUnit* unit) {
    const HVDeckInfoData* deck = unit ? _decks.ItemOf(unit) : nullptr;
    // Selecting the deck in use, as ReloadBattleDeck does, counts as no change and sends no select
    // request. A null unit counts the same, yet the hook still runs.
    const bool isAnother = deck && deck->DeckId != HVCardAgent::Instance().SelectedDeckID();
    if (isAnother) HVCardAgent::Instance().SendReqSelectDeck(deck->DeckId);
    OnDeckSelected(isAnother);
}

void UIDeckReviewHelper::OnDeckSelected(bool isAnother) {
    // The select request has gone out before this, so the question follows it.
    if (isAnother) HVCardAgent::Instance().SendReqRetriveSelectedDeckId();
}

void UIDeckReviewHelper::Back() { HVCardAgent::Instance().SendReqRetriveSelectedDeckId(); }

void UIDeckReviewHelper::Describe(Engine::Type<UIDeckReviewHelper>& type) {
    using Self = UIDeckReviewHelper;
    type.Inherit<UIHelper>();
    type.Fields(TAVRO_MEMBERS(Self, _deckGroup, _deckCount, _deckCountLimit));
    type.Operation("Back", &Self::Back).Operation("ReloadBattleDeck", &Self::ReloadBattleDeck);
}

}  // namespace Tavro::Gameplay::Halvane
