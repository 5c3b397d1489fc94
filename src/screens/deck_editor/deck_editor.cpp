/*
 * Loads one deck into an editing screen, lists the cards that could enter it, and sends the result
 * to the server on the way out. Start copies the agent's record into _deckInfo and fills
 * _listcards, _usedcards and _lackedCards; FilterDeckCard derives the shown lists from these, and
 * SortCard orders and draws them. Edits live in _usedcards and in the header's name text, and
 * HasChanged compares both with _deckInfo. When a request goes out, _hasSend marks the wait and
 * _pendingExit keeps the way out, until OnRespDeck takes the answer and Finish leaves. BindGrids
 * has to run before the first FilterDeckCard, which draws through the grids.
 */
#include "screens/deck_editor/deck_editor.h"

#include <algorithm>
#include <limits>

#include "battle/screens/cards/ui_card.h"
#include "engine/animation/tween_animation.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/input_field.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/text.h"
#include "engine/canvas/toggle.h"
#include "flow/scenes/additive_scenes.h"
#include "foundation/format.h"
#include "framework/message_cmd.h"
#include "framework/script_localization.h"
#include "screens/card_detail/card_info_link.h"
#include "screens/collection/filter_helper.h"
#include "screens/decks/ui_deck_unit.h"
#include "services/agents/card_agent.h"
#include "simulation/catalogue/catalogue.h"
#include "ui/dialog/ask.h"
#include "ui/game_system_config.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_message_helper.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {
namespace {

template <class T>
T* PartOfHeader(const Engine::Ref<UIDeckUnit>& header, std::string_view name) {
    // Inactive objects count too, so a label that is hidden at the moment is still found. The
    // result is null without a header or without a part of that name.
    const Engine::SceneObject* part = header ? header->Object().FindRecursively(name) : nullptr;
    return part ? part->GetInChildren<T>(/*includeInactive=*/true) : nullptr;
}

// Points at the list's own entry rather than at a copy of it, so that RefreshCardData can put
// another card in its place. The pointer holds only until the list grows, shrinks or is assigned
// anew.
std::shared_ptr<BattleCard>* FindById(BattleCards& cards, int32_t id) {
    const auto found = std::ranges::find(cards, id, [](const auto& card) { return card->ID; });
    return found == cards.end() ? nullptr : &*found;
}

}  // namespace

void UIDeckEditHelper::Start() {
    auto& agent = HVCardAgent::Instance();
    agent.RespDeckCallback.Add(this, &UIDeckEditHelper::OnRespDeck);
    agent.OnChangeCardListEvent.Add(this, &UIDeckEditHelper::RefreshCardData);
    OnLevelUpOffersChange(this, [this] { MarkOffers(); });
    // Callbacks and grids are bound even if the agent knows no deck to edit. In that case
    // _deckInfo stays empty, which is why later methods test it.
    BindGrids();
    const HVDeckInfoData* deck = agent.FindDeck(agent.EditDeckID());
    UISafeSet::SetActive(_savedDeckTools, deck && deck->DeckId >= 0);
    if (!deck) return;
    // A copy, so that changes to the agent's record don't alter what HasChanged compares with
    // until Finish takes the record anew.
    _deckInfo = *deck;
    if (_deckUnit) ShowHeader();
    SetCardData();
    FilterDeckCard();
}

// OnLackedToggleChanged may have left this flag set; it must not outlast the screen.
void UIDeckEditHelper::OnDestroy() { MessageSystem::MessageCmd::IsOtherPlayerInfo.Clear(); }

void UIDeckEditHelper::BindGrids() {
    using Self = UIDeckEditHelper;
    const auto paintOwned = [](UICardUnit& unit, const auto& card) {
        UICard::Of(unit).Show(card, /*addUpdateEvent=*/true);
    };
    if (_deckUsingCardGroup) {
        _usedGrid.Bind(*_deckUsingCardGroup, paintOwned, [this](UICardUnit& unit) {
            unit.OnClick.Add(this, &Self::OnClickUsed);
            unit.OnSelectionChange.Add(this, &Self::OnSelectUIUsed);
            unit.OnToggleChanged.Add(this, [this](UIUnit* toggled, bool isOn) {
                if (isOn) OnClickUsed(toggled);
            });
        });
    }
    if (_ownCardGroup) {
        _availableGrid.Bind(*_ownCardGroup, paintOwned, [this](UICardUnit& unit) {
            unit.OnClick.Add(this, &Self::OnClick);
            unit.OnSelectionChange.Add(this, &Self::OnSelectUI);
            // Both directions count as a tap here, since OnClick decides by the current selection
            // whether to raise or lower. The deck's units above answer only to switching on.
            unit.OnToggleChanged.Add(this, [this](UIUnit* toggled, bool) { OnClick(toggled); });
        });
    }
    if (_notOwnedCardGroup) {
        const auto paintLacked = [](UICardUnit& unit, const auto& card) {
            UICard::Of(unit).Show(card);
            ShowOwnership(UICard::Of(unit), /*isOwned=*/false);
        };
        _lackedGrid.Bind(*_notOwnedCardGroup, paintLacked, [this](UICardUnit& unit) {
            unit.OnToggleChanged.Add(this, &Self::OnLackedToggleChanged);
            // Without a group the toggles don't act on one another; OnLackedToggleChanged turns
            // each off again by itself.
            if (auto* toggle = unit.Object().Get<Engine::Toggle>()) toggle->SetGroup(nullptr);
        });
    }
}

void UIDeckEditHelper::ShowHeader() {
    if (auto* name = NameText()) name->SetContent(_deckInfo->DeckName);
    auto* number = PartOfHeader<Engine::Text>(_deckUnit, "DeckInfo_Number");
    // Ids count from 0 and the label from 1: deck 0 reads 1. An id of -1 would read 0, so the
    // label's parent is hidden for negative ids.
    UISafeSet::SetText(number, _deckInfo->DeckId + 1);
    UISafeSet::SetParentActive(number, _deckInfo->DeckId >= 0);
    Core::UI::SetPicture(PartOfHeader<Engine::CanvasImage>(_deckUnit, "Deck_Photo"),
                         UIDeckUnit::GetProfessionImage(_deckInfo->Profession, /*isEditing=*/true),
                         SpriteSystem::SpriteType::Character);
    const auto* elements =
        GameSystemConfig::Instance().GetProfessionElement(static_cast<HVProfession>(_deckInfo->Profession));
    // The place among the siblings decides: the first icon shows Element1, any later one Element2.
    if (const auto* icons = _deckUnit->Object().FindRecursively("DeckInfo_Element"); icons && elements) {
        for (const auto& icon : icons->Children()) {
            Core::UI::SetElementIcon(icon->Get<Engine::CanvasImage>(),
                                     icon->SiblingIndex() == 0 ? elements->Element1 : elements->Element2);
        }
    }
    UISafeSet::SetActive(_deckUnit->UsingImage, HVCardAgent::Instance().SelectedDeckID() == _deckInfo->DeckId);
}

// ---- The lists

void UIDeckEditHelper::SetCardData() {
    // Fills _usedcards and _lackedCards by appending without emptying them first, so it suits a
    // single run per screen. The deck's cards are taken in the order of CardList, which HasChanged
    // compares by and SaveDeck writes back.
    _listcards = HVCardAgent::Instance().GetBattleCards(_deckInfo->Profession);
    for (const int32_t id : _deckInfo->CardList) {
        if (const auto* card = FindById(_listcards, id)) _usedcards.push_back(*card);
    }
    const auto profession = static_cast<HVProfession>(_deckInfo->Profession);
    for (const HVCardData* record : CardsAtBeginLevel()) {
        // Only the id decides whether a card is lacked; the level at which the player owns it
        // plays no part.
        if (HVUnitDataMgr::CheckProfessionElement(profession, record->ElementType) && !FindById(_listcards, record->Id))
            _lackedCards.push_back(std::make_shared<BattleCard>(*record));
    }
}

void UIDeckEditHelper::FilterDeckCard() {
    // Starts from the full lists each time, so a looser filter brings cards back. The deck's own
    // cards are not filtered.
    _availablecards = FilterCards(_listcards, _filterUI.Get());
    // With cards 1, 2, 3 and 4 passing the filter and 2 and 3 in the deck, 1 and 4 remain. The tip
    // below therefore also shows when the deck holds all that passed.
    std::erase_if(_availablecards, [this](const auto& card) { return FindById(_usedcards, card->ID) != nullptr; });
    _lackedShowCards = FilterCards(_lackedCards, _filterUI.Get());
    UISafeSet::SetActive(_noCardTip, _availablecards.empty());
    UISafeSet::SetActive(_notOwnedTip, !_lackedShowCards.empty());
    UISafeSet::SetActive(_notOwnedCardGroup, !_lackedShowCards.empty());
    _usedGrid.Show(_usedcards);
    SortCard();
    RecalculateCost();
}

void UIDeckEditHelper::SortCard(std::optional<SortType> sortType) {
    // Units are about to show other cards, so a pick or a raised unit would end up on the wrong
    // one. CancelSetUse does nothing without a pick, hence the separate SelectCard below.
    CancelSetUse();
    if (_ownCardGroup) _ownCardGroup->SelectCard(-1);
    // Without an argument the last order stays, so filtering or a swap doesn't reset it.
    _sortType = sortType.value_or(_sortType);
    SortCardHelper::SortCard(_sortType, _availablecards);
    SortCardHelper::SortCard(SortType::RankStage, _lackedShowCards);
    _availableGrid.Show(_availablecards);
    _lackedGrid.Show(_lackedShowCards);
    MarkOffers();
}

void UIDeckEditHelper::MarkOffers() const {
    for (const auto& group : {_deckUsingCardGroup, _ownCardGroup})
        MarkLevelUpOffers(group.Get());
}

void UIDeckEditHelper::RecalculateCost() {
    float sum = 0;
    for (const auto& card : _usedcards)
        sum += static_cast<float>(card->Cost);
    // An empty deck shows 0 instead of dividing by zero. Costs of 3, 4 and 4 make 11 / 3, shown as
    // 3.7.
    const float average = _usedcards.empty() ? 0 : sum / static_cast<float>(_usedcards.size());
    UISafeSet::SetText(_averageCost, Foundation::Format("{0:F1}", average));
}

void UIDeckEditHelper::RefreshCardData(int32_t cardId) {
    const HVCardInfoData* owned = HVCardAgent::Instance().FindCard(cardId);
    const HVCardData* record = owned ? HVUnitDataMgr::GetCardData(cardId, owned->CardLevel) : nullptr;
    // An id that the player doesn't own, or whose card isn't active, changes nothing.
    if (!record || !CheckCardActive(*record)) return;
    const auto card = std::make_shared<BattleCard>(*record);
    // The entry is replaced where it stands, so the deck keeps its order of slots. All lists that
    // hold the id get the same new object.
    for (BattleCards* list : {&_listcards, &_usedcards, &_availablecards}) {
        if (auto* held = FindById(*list, cardId)) *held = card;
    }
    SortCard();
}

// ---- The name

Engine::Text* UIDeckEditHelper::NameText() const { return PartOfHeader<Engine::Text>(_deckUnit, "DeckName"); }

std::string UIDeckEditHelper::ShownName() const {
    const Engine::Text* text = NameText();
    // The label is where an edited name is kept until it is saved. An empty label falls back to
    // the stored name.
    return text && !text->Content().empty() ? text->Content() : _deckInfo ? _deckInfo->DeckName : "";
}

void UIDeckEditHelper::SetDeckName(Engine::InputField* input) {
    if (input && !input->Content().empty()) UISafeSet::SetText(NameText(), input->Content());
}

void UIDeckEditHelper::BeginRename(Engine::InputField* input) {
    if (!input) return;
    input->SetContent(ShownName());
    input->SelectAll();
}

void UIDeckEditHelper::DeleteDeck(Engine::Text* name) {
    UISafeSet::SetText(name, ShownName());
    const bool isStored = _deckInfo && _deckInfo->DeckId >= 0;
    UISafeSet::SetActive(_nextDeckTip, isStored && HVCardAgent::Instance().DeckList().size() > 1);
}

// ---- Leaving

bool UIDeckEditHelper::HasChanged() const {
    if (!_deckInfo) return false;
    const auto isStored = [](const auto& card, int32_t id) { return card->ID == id; };
    // Order counts: 7, 4, 9 against a stored 4, 7, 9 is a change, though the cards are the same.
    return ShownName() != _deckInfo->DeckName ||
           !std::equal(_usedcards.begin(), _usedcards.end(), _deckInfo->CardList.begin(), isStored);
}

void UIDeckEditHelper::CancelBack(Exit* exit) {
    if (!HasChanged() || !_backTipUI) return ConfirmCancelBack(exit);
    _backTipUI->SetActive(true);
    // No deck counts as edited while the prompt is open; KeepEditing restores the id.
    HVCardAgent::Instance().SetEditDeckID(-1);
}

void UIDeckEditHelper::ConfirmCancelBack(Exit* exit) {
    HVCardAgent::Instance().SetEditDeckID(-1);
    if (_deckInfo && _deckInfo->DeckId < 0) HVCardAgent::Instance().DiscardUnsavedDecks();
    if (exit) exit->DoForward();
}

void UIDeckEditHelper::KeepEditing() {
    if (_deckInfo) HVCardAgent::Instance().SetEditDeckID(_deckInfo->DeckId);
}

void UIDeckEditHelper::Back(Exit* exit) {
    // Cleared first, so that afterwards it tells whether this call sent anything. If SendDelete or
    // SendSave answers false, the screen stays. If true with nothing sent, Finish runs at once;
    // otherwise the exit waits in _pendingExit for OnRespDeck.
    _hasSend = false;
    if (_deckInfo && !(_setDelete ? SendDelete() : SendSave())) return;
    _pendingExit = exit;
    if (!_hasSend) Finish(exit);
}

void UIDeckEditHelper::Copy(Exit* toCopyScreen) {
    using Framework::ScriptLocalization::Get;
    CancelSetUse();
    if (!HasChanged()) return toCopyScreen->DoForward();
    // Kept before the question is asked, as OnRespDeck leaves by it once the save is confirmed.
    _pendingExit = toCopyScreen;
    const auto save = [this] {
        _isCopying = true;
        SaveDeck();
    };
    Core::UI::Ask({.Title = Get("UI/Decks/Copy"),
                   .Content = Get("UI/Decks/CopyAsk"),
                   .ConfirmName = Get("UI/Decks/SaveAndCopy"),
                   .CancelName = Get("UI/Decks/KeepEditing"),
                   .OnConfirm = {this, save}});
}

bool UIDeckEditHelper::SendDelete() {
    auto& agent = HVCardAgent::Instance();
    _setDelete = false;  // after a refusal, saving is to save
    if (_deckInfo->DeckId < 0) {
        // A deck without a slot needs no request, so _hasSend stays unset and Back leaves at once.
        agent.DiscardUnsavedDecks();
        return true;
    }
    if (agent.DeckList().size() < 2) {
        UISafeSet::SetActive(_errDeleteDeck, true);
        return false;
    }
    // The lowest id among the other decks comes into use: of 0, 2 and 5, deleting 0 selects 2 and
    // deleting 5 selects 0. The size check above ensures that there is another deck.
    int32_t next = std::numeric_limits<int32_t>::max();
    for (const HVDeckInfoData& deck : agent.DeckList()) {
        if (deck.DeckId != _deckInfo->DeckId) next = std::min(next, deck.DeckId);
    }
    AwaitAnswer();
    agent.SendReqDeleteDeck(_deckInfo->DeckId);
    agent.SendReqSelectDeck(next);
    agent.SendReqRetriveSelectedDeckId();
    return true;
}

bool UIDeckEditHelper::SendSave() {
    auto& agent = HVCardAgent::Instance();
    // A deck without a slot has no id by which it could be selected.
    const bool canBeSelected = _deckInfo->DeckId >= 0;
    // Asks whether a changed deck is to come into use. The first call opens the prompt and keeps
    // the screen; the next finds it active and goes on, with _setDefault telling the choice.
    if (HasChanged() && canBeSelected && agent.SelectedDeckID() != _deckInfo->DeckId && _deckDefaultConfirm &&
        !_deckDefaultConfirm->IsActiveSelf()) {
        _deckDefaultConfirm->SetActive(true);
        return false;
    }
    // A deck that still holds the empty card is not sent. True without a request lets Back leave
    // straight away.
    if (FindById(_usedcards, BattleCard::EmptyCard.ID)) return true;
    SaveDeck();
    // The exchange stands first, so the wish is used up even if the deck can't be selected.
    if (std::exchange(_setDefault, false) && canBeSelected) agent.SendReqSelectDeck(_deckInfo->DeckId);
    return true;
}

void UIDeckEditHelper::SaveDeck() {
    // Starting from the stored record carries along the fields that aren't edited here. _deckInfo
    // itself stays as it was, so after a refusal HasChanged still reports the edits.
    HVDeckInfoData deck = *_deckInfo;
    deck.DeckName = ShownName();
    std::ranges::transform(_usedcards, deck.CardList.begin(), [](const auto& card) { return card->ID; });
    // Has to precede the sending, as OnRespDeck ignores an answer that comes while _hasSend is
    // unset.
    AwaitAnswer();
    HVCardAgent::Instance().PutDeck(deck);
    HVCardAgent::Instance().SendReqEditDeck(deck.DeckId, deck.Profession, deck.DeckName, deck.CardList);
}

void UIDeckEditHelper::AwaitAnswer() {
    if (_msgActivateWaitingUI) _msgActivateWaitingUI->SendMessage();
    _hasSend = true;
}

void UIDeckEditHelper::OnRespDeck(HVCardAck ack) {
    // Only the first answer after AwaitAnswer counts; the exchange makes any further one return
    // here.
    if (!std::exchange(_hasSend, false)) return;
    if (_msgInactivateWaitingUI) _msgInactivateWaitingUI->SendMessage();
    if (ack == HVCardAck::Success) return Finish(_pendingExit.Get());
    // The screen stays after a refusal, and a later Back must not be taken for a copy.
    _isCopying = false;
    Core::UI::ShowError(ack);
}

void UIDeckEditHelper::Finish(Exit* exit) {
    auto& agent = HVCardAgent::Instance();
    if (exit) exit->DoForward();
    agent.SendReqRetrive();
    // After a save for copying the deck remains the edited one. Taking the saved record makes it
    // the new measure for HasChanged.
    if (!std::exchange(_isCopying, false)) return agent.SetEditDeckID(-1);
    if (const HVDeckInfoData* saved = agent.FindDeck(agent.EditDeckID())) _deckInfo = *saved;
}

void UIDeckEditHelper::Describe(Engine::Type<UIDeckEditHelper>& type) {
    using Self = UIDeckEditHelper;
    type.Inherit<UIHelper>();
    // Only parts and settings that come from outside are named. Working state such as _deckInfo,
    // _usedcards and _pickID is filled by the code itself.
    type.Fields(TAVRO_MEMBERS(Self, _deckUnit, _averageCost, _scrollRect, _deckUsingCardGroup, _ownCardGroup,
                              _notOwnedCardGroup, _notOwnedTip, _noCardTip, _filterUI, _savedDeckTools, _nextDeckTip,
                              _changeCardMask, _changeCardUI, _deckDefaultConfirm, _errDeleteDeck, _backTipUI, _speed,
                              _cardTopOffset, _cardBottomOffset, _cardBoundaryOffset, _cardInfoMessageHelper,
                              _cardInfoOpenHelper, _msgActivateWaitingUI, _msgInactivateWaitingUI));
    type.Operation("ClickCostButton", &Self::ClickCostButton).Operation("ClickRarityButton", &Self::ClickRarityButton);
    type.Operation("ClickElementButton", &Self::ClickElementButton);
    type.Operation("ClickLevelButton", &Self::ClickLevelButton).Operation("FilterDeckCard", &Self::FilterDeckCard);
    type.Operation("SetDeckName", &Self::SetDeckName).Operation("BeginRename", &Self::BeginRename);
    type.Operation("DeleteDeck", &Self::DeleteDeck).Operation("SetDeleteDeck", &Self::SetDeleteDeck);
    type.Operation("SetDefaultDeck", &Self::SetDefaultDeck).Operation("Back", &Self::Back);
    type.Operation("CancelBack", &Self::CancelBack).Operation("ConfirmCancelBack", &Self::ConfirmCancelBack);
    type.Operation("Copy", &Self::Copy).Operation("KeepEditing", &Self::KeepEditing).Operation("SetUse", &Self::SetUse);
    type.Operation("SetChangedCard", &Self::SetChangedCard).Operation("CancelSetUse", &Self::CancelSetUse);
}

}  // namespace Tavro::Gameplay::Halvane
