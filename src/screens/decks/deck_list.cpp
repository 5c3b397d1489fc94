/*
 * Runs the lobby's page of decks from the state held in HVCardAgent. ReloadBattleDeck gives every
 * slot a unit, empty ones included, and OnNewDeck paints and hooks it; RefreshDeck then updates
 * the marks, the deck in use and its cards. User actions go back to the agent as an edit id or a
 * select request, and its events bring the page up to date. Slot ids count from 0 and unit Index
 * from 1, so the handlers convert between them.
 */
#include "screens/decks/deck_list.h"

#include "battle/screens/cards/ui_card.h"
#include "engine/animation/tween_animation.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/layout_group.h"
#include "flow/scenes/additive_scenes.h"
#include "framework/message_cmd.h"
#include "screens/collection/card_models.h"
#include "services/agents/card_agent.h"
#include "tables/parameters.h"
#include "ui/cards/battle_card.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

// A missing or negative parameter counts as 0, so callers can use the result as an amount.
int32_t DeckSlotCount() { return std::max(AttributeData::FindParameter("HVCardConst", 0).value_or(0), 0); }

void UIDeckListHelper::Start() {
    // A lost link may have ended the last lobby in the middle of an edit.
    HVCardAgent::Instance().SetEditDeckID(-1);
    // Done before the first reload, so that unsaved decks are not painted.
    HVCardAgent::Instance().DiscardUnsavedDecks();
    if (_deckGroup) _deckGroup->OnNewCard.Add(this, &UIDeckListHelper::OnNewDeck);
    if (_usingDeck) _usingDeck->OnEditClick.Add(this, &UIDeckListHelper::OnEditDeck);
    if (_cardGroup) {
        _listcards.Bind(*_cardGroup, [](UICardUnit& unit, const std::shared_ptr<BattleCard>& card) {
            UICard::Of(unit).Show(card, /*addUpdateEvent=*/true);
            // A card that the player does not own is still shown, but under a mask.
            unit.ShowMask(!HVCardAgent::Instance().FindCard(card->ID), 0);
            UISafeSet::SetButtonInteractable(unit.Object().Get<Engine::Button>(), true);
        });
        _listcards.OnClick.Add(this, [](UICardUnit&, const std::shared_ptr<BattleCard>&) {
            MessageSystem::MessageCmd::IsOtherPlayerInfo.Clear();
        });
    }
    // The order matters: RefreshDeck marks units by their deck and selection, which
    // ReloadBattleDeck has to set first.
    const auto reload = [this] {
        ReloadBattleDeck();
        RefreshDeck();
    };
    reload();
    HVCardAgent::Instance().OnChangeDeckEvent.Add(this, reload);
    // A new selection leaves the slots' contents alone, so the lighter refresh is enough.
    HVCardAgent::Instance().OnSelectDeckEvent.Add(this, &UIDeckListHelper::RefreshDeck);
    OnLevelUpOffersChange(this, [this] { MarkLevelUpOffers(_cardGroup.Get()); });
}

void UIDeckListHelper::ReloadBattleDeck() {
    if (!_deckGroup) return;
    _deckGroup->SetCardAmount(DeckSlotCount());
    for (UIDeckUnit* unit : _deckGroup->CardList())
        OnNewDeck(unit);
    const auto& agent = HVCardAgent::Instance();
    // Slot 2 selects the unit with Index 3. If the selected id has no deck, the first unit is
    // taken.
    _deckGroup->SelectCard(agent.FindDeck(agent.SelectedDeckID()) ? agent.SelectedDeckID() + 1 : 1);
}

void UIDeckListHelper::OnNewDeck(UIDeckUnit* unit) {
    const HVDeckInfoData* deck = HVCardAgent::Instance().FindDeck(unit->Index - 1);
    unit->SetInitUI(deck != nullptr);
    UISafeSet::SetText(unit->DeckIndexText, unit->Index);
    if (deck) unit->SetDeckInfo(*deck);

    // The same unit passes here on every reload. Removing the handler first keeps it single;
    // otherwise one click would act several times.
    const auto hookOnce = [this](auto& event, auto handler) {
        event.Remove(this, handler);
        event.Add(this, handler);
    };
    hookOnce(unit->OnCreateDeck, &UIDeckListHelper::OnCreateDeck);
    hookOnce(unit->OnSetSelected, &UIDeckListHelper::OnSetSelected);
    hookOnce(unit->OnClick, &UIDeckListHelper::OnClickDeck);
    hookOnce(unit->OnSelectionChange, &UIDeckListHelper::OnSelectDeckUI);
    hookOnce(unit->OnEditClick, &UIDeckListHelper::OnEditDeck);
}

void UIDeckListHelper::RefreshDeck() {
    const auto& agent = HVCardAgent::Instance();
    if (_deckGroup) {
        _deckGroup->SelectCard(agent.SelectedDeckID() + 1);
        // The mark depends on whether a slot holds a deck as well as on its selection, so the
        // units are gone through even if the selection is the same.
        for (UIDeckUnit* unit : _deckGroup->CardList())
            OnSelectDeckUI(unit);
    }
    const HVDeckInfoData* deck = agent.FindDeck(agent.SelectedDeckID());
    // Without a deck in use, the unit and the cards shown last stay as they are.
    if (!deck) return;
    if (_usingDeck) _usingDeck->SetDeckInfo(*deck);
    _listcards.Show(CardsAtOwnedLevel(deck->CardList));
    // Show may have put other cards into the units, so their offers are marked anew.
    MarkLevelUpOffers(_cardGroup.Get());
}

void UIDeckListHelper::OnClickDeck(UIUnit* unit) {
    // An empty slot cannot be selected. The click itself sends no request here; that is left to
    // OnSetSelected.
    if (static_cast<UIDeckUnit*>(unit)->HasDeck()) _deckGroup->SelectCard(unit->Index);
}

void UIDeckListHelper::OnSelectDeckUI(UIUnit* unit) {
    const auto& slot = static_cast<UIDeckUnit&>(*unit);
    UISafeSet::SetActive(slot.UsingImage, slot.HasDeck() && slot.IsSelected());
}

// Serves the slots and _usingDeck alike, so the Index of _usingDeck must be its slot + 1 too.
void UIDeckListHelper::OnEditDeck(UIUnit* unit) { HVCardAgent::Instance().SetEditDeckID(unit->Index - 1); }

void UIDeckListHelper::OnCreateDeck(UIUnit* unit, Framework::SceneAdditiveHelper* forward) {
    // The slot has raised itself above the others, which an empty one has no use for.
    unit->Object().SetSiblingIndex(unit->Index);
    if (auto* layout = _deckGroup->Object().Get<Engine::LayoutGroup>()) layout->SetEnabled(true);
    // The id is set before the scene moves on, so that the next screen can find which slot it is
    // for.
    OnEditDeck(unit);
    if (forward) forward->DoForward();
}

void UIDeckListHelper::OnSetSelected(UIUnit* unit) {
    Engine::SceneObject& slot = unit->Object();
    // Without an animation the choice takes effect at once. With one, it waits until the flight is
    // complete.
    if (!slot.Get<Engine::TweenAnimation>()) {
        static_cast<UIDeckUnit*>(unit)->OnSelectDeck();
        return OnSelectDeck(unit->Index);
    }
    Engine::SceneObject* root = &slot;
    while (root->Parent())
        root = root->Parent();
    // The copy flies under the topmost parent, while the slot itself stays in the list. It has the
    // animation because the original was just found to have it.
    Engine::SceneObject* copy = slot.Clone(root, /*keepWorldPose=*/true);
    auto& flight = *copy->Get<Engine::TweenAnimation>();
    // Index is captured by value, so the result does not depend on what the unit shows when the
    // flight ends. The copy is destroyed by its own completion.
    flight.OnComplete.Add(this, [this, copy, index = unit->Index] {
        OnSelectDeck(index);
        copy->Destroy();
    });
    flight.DoRestart(/*fromHere=*/true);
}

void UIDeckListHelper::OnSelectDeck(int index) {
    auto& agent = HVCardAgent::Instance();
    // Choosing the deck already in use sends no select request, but the selected id is asked for
    // in both cases. With id 0 in use, Index 1 just asks.
    if (index != agent.SelectedDeckID() + 1) agent.SendReqSelectDeck(index - 1);
    agent.SendReqRetriveSelectedDeckId();
}

void UIDeckListHelper::Describe(Engine::Type<UIDeckListHelper>& type) {
    using Self = UIDeckListHelper;
    type.Inherit<UIHelper>();
    type.Fields(TAVRO_MEMBERS(Self, _deckGroup, _cardGroup, _usingDeck));
    type.Operation("OnSelectDeck", &Self::OnSelectDeck);
}

}  // namespace Tavro::Gameplay::Halvane
