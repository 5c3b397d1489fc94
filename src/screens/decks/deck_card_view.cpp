/*
 * Shows a pool of cards beside the compact deck list of the base class. The cards run through one
 * chain: ReloadBattleCard fills _mycards, FilterCard derives _listcards from it, SortCard orders
 * that, and ReloadGroup has units made that OnNewCard paints. A change can enter at the step it
 * concerns, and the later ones follow. OnLateUpdate watches the agent's deck and card counts and
 * starts the reloads.
 */
#include "screens/decks/deck_card_view.h"

#include "battle/screens/cards/ui_card.h"
#include "battle/screens/cards/ui_card_unit.h"
#include "engine/canvas/button.h"
#include "flow/scenes/additive_scenes.h"
#include "framework/message_cmd.h"
#include "screens/card_detail/card_info_link.h"
#include "screens/collection/filter_helper.h"
#include "screens/decks/deck_list.h"
#include "services/agents/card_agent.h"
#include "simulation/catalogue/catalogue.h"
#include "ui/lists/dynamic_scroll_vew.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {
namespace {

BattleCards GetAllCard() {
    std::vector<int32_t> ids;
    for (const HVCardData* record : CardsAtBeginLevel())  // not those that only other cards bring along
        ids.push_back(record->Id);
    return CardsAtOwnedLevel(ids);
}

}  // namespace

void UIDeckCardViewHelper::Start() {
    UIDeckReviewHelper::Start();
    // Added before the first reload, which already creates units that need painting.
    if (_cardGroup) _cardGroup->OnNewCard.Add(this, &UIDeckCardViewHelper::OnNewCard);
    ReloadBattleCard(/*all=*/false);
    // A deck that comes back from the editor leaves the count as it was.
    HVCardAgent::Instance().OnChangeDeckEvent.Add(this, [this] { _agentDeckCount = 0; });
}

void UIDeckCardViewHelper::OnLateUpdate() {
    const auto& agent = HVCardAgent::Instance();
    // The exchange stores the new count and compares the old one. The change event sets the old
    // one to 0, so with 5 decks an edit that leaves 5 still gives 0 against 5, and the list
    // reloads.
    if (std::exchange(_agentDeckCount, agent.DeckList().size()) != agent.DeckList().size()) ReloadBattleDeck();
    if (std::exchange(_agentCardCount, agent.CardList().size()) != agent.CardList().size()) ReloadBattleCard(_showsAll);
}

// Unlike the base, asks for the selected id even when the deck chosen was already in use.
void UIDeckCardViewHelper::OnDeckSelected(bool) { HVCardAgent::Instance().SendReqRetriveSelectedDeckId(); }

void UIDeckCardViewHelper::AddDeckCheck(Framework::SceneAdditiveHelper* exit) {
    // The sizes differ in sign, hence std::cmp_greater_equal. With a limit of 10, the ninth deck
    // still lets the player go on, and the tenth brings the error instead.
    if (std::cmp_greater_equal(HVCardAgent::Instance().DeckList().size(), DeckSlotCount())) {
        UISafeSet::SetActive(_errAddDeck, true);
    } else if (exit) {
        exit->DoForward();
    }
}

void UIDeckCardViewHelper::ReloadBattleCard(bool all) {
    // Kept so that a reload from OnLateUpdate shows the same choice of cards again.
    _showsAll = all;
    _mycards = all ? GetAllCard() : HVCardAgent::Instance().GetBattleCards(/*profession=*/-1);
    FilterCard();
}

void UIDeckCardViewHelper::FilterCard() {
    // _mycards stays whole, so a looser filter can bring cards back without another reload.
    _listcards = FilterCards(_mycards, _filterUI.Get());
    SortCard();
}

void UIDeckCardViewHelper::SortCard(std::optional<SortType> sortType) {
    // Without an argument the last order is kept, which is how FilterCard preserves the player's
    // choice.
    _sortType = sortType.value_or(_sortType);
    SortCardHelper::SortCard(_sortType, _listcards);
    if (_cardGroup) ReloadGroup();
}

void UIDeckCardViewHelper::ReloadGroup() {
    auto* scroller = _cardGroup->Object().GetInParents<UICardGroupScrollVew>(/*includeInactive=*/true);
    if (!scroller) return _cardGroup->ReloadGroup(_listcards);
    // With a scroller the units come one by one, so the group starts empty and grows as they are
    // made. The handler is assigned, not added, so repeated reloads do not stack it, and it must
    // be in place before Init. Position 0 becomes Index 1, set before OnNewCard is raised because
    // that reads it.
    _cardGroup->SetCardList({});
    scroller->OnNewCard = {this, [this](UIUnit* unit, int position) {
                               unit->Index = position + 1;
                               auto units = _cardGroup->CardList();
                               units.push_back(unit->Object().Get<UICardUnit>());
                               _cardGroup->SetCardList(units);
                               _cardGroup->OnNewCard(units.back());
                           }};
    scroller->Init(static_cast<int>(_listcards.size()));
}

void UIDeckCardViewHelper::OnNewCard(UICardUnit* unit) {
    // Index counts from 1. With 40 cards, 40 shows the last one, and 0 or 41 is left unpainted.
    if (unit->Index < 1 || std::cmp_greater(unit->Index, _listcards.size())) return;
    const int32_t id = _listcards[static_cast<size_t>(unit->Index - 1)]->ID;
    UICard::Of(*unit).Show(CardAtOwnedLevel(id), /*addUpdateEvent=*/true);  // it may have been raised since
    unit->ShowMask(!HVCardAgent::Instance().FindCard(id), 0);
    UISafeSet::SetButtonInteractable(unit->Object().Get<Engine::Button>(), true);
    // A unit may be painted more than once, and a second handler would open the card twice.
    unit->OnClick.Clear();
    unit->OnClick.Add(this, &UIDeckCardViewHelper::OnClickCard);
}

void UIDeckCardViewHelper::OnClickCard(UIUnit* unit) {
    if (_cardInfoUI) {
        MessageSystem::MessageCmd::IsOtherPlayerInfo.Clear();
        _cardInfoUI->OpenUI();
        _cardInfoUI->Object().Call("SetCard", CardOfUnit(unit));
    }
    // Index starts at 1, so -1 matches no unit and the card does not stay selected.
    _cardGroup->SelectCard(-1);
}

void UIDeckCardViewHelper::Describe(Engine::Type<UIDeckCardViewHelper>& type) {
    using Self = UIDeckCardViewHelper;
    type.Inherit<UIDeckReviewHelper>();
    type.Fields(TAVRO_MEMBERS(Self, _errAddDeck, _cardGroup, _filterUI, _cardInfoUI));
    // The strings are the names under which the operations are registered, so renaming a method
    // does not change them.
    type.Operation("ClickCostButton", &Self::ClickCostButton).Operation("ClickRarityButton", &Self::ClickRarityButton);
    type.Operation("ClickElementButton", &Self::ClickElementButton).Operation("FilterCard", &Self::FilterCard);
    type.Operation("ReloadBattleCard", &Self::ReloadBattleCard).Operation("AddDeckCheck", &Self::AddDeckCheck);
}

}  // namespace Tavro::Gameplay::Halvane
