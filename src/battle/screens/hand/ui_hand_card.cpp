/*
 * Keeps a hand's card faces in step with the units of a card group, and turns clicks and drags
 * into selection. The group announces units as they come and go, and the list of faces built from
 * that is what lookups, painting and selection work on. A refresh first sets the number of units,
 * then paints them, then selects the same card again wherever it now is. The slot-based subclass
 * paints by each card's own hand index instead of its place in the list, and passes unit events on
 * to hooks that its subclasses override.
 */
#include "battle/screens/hand/ui_hand_card.h"

#include <algorithm>

#include "battle/screens/hand/drag_items.h"
#include "battle/views/markers/deploy_mask.h"
#include "framework/message_cmd.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// Inactive children count too, so a face that is hidden at the moment is still found.
IUICard* FaceIn(const UIUnit& unit) { return unit.Object().GetInChildren<IUICard>(/*includeInactive=*/true); }

// A null face is skipped, so callers may pass the result of FaceAt directly. A null card is handed
// on to the face, which is how a place is emptied.
void Paint(IUICard* face, CardPtr card) {
    if (!face) return;
    face->SetCardData(std::move(card));
    face->Refresh();
}

}  // namespace

void UIHandCard::Describe(Engine::Type<UIHandCard>& type) {
    type.Inherit<UIHelper>();
    type.Required(TAVRO_MEMBERS(UIHandCard, _cardGroup, _nextCardUnit));
}

void UIHandCard::Start() {
    MessageSystem::MessageCmd::CardBeginDrag.AddListener(this, &UIHandCard::OnDragStart);
    MessageSystem::MessageCmd::CardEndDrag.AddListener(this, &UIHandCard::OnDragEnd);
    // Units that the group already holds are taken over by hand, since the handler added below
    // hears only of later ones.
    for (auto* unit : _cardGroup->CardList())
        OnNewCard(unit);
    _cardGroup->OnNewCard.Add(this, &UIHandCard::OnNewCard);
    _cardGroup->OnDeleteCard.Add(this, &UIHandCard::OnDeleteCard);
    _nextCard = FaceIn(*_nextCardUnit);
}

// A unit without a face can still be clicked, but gets no entry in _cards, so later faces move up
// one position there.
void UIHandCard::OnNewCard(UICardUnit* unit) {
    unit->OnClick.Add(this, &UIHandCard::ClickCard);
    if (auto* face = FaceIn(*unit)) {
        face->Index = unit->Index;
        _cards.emplace_back(face);
    }
}

void UIHandCard::OnDeleteCard(UICardUnit* unit) {
    unit->OnClick.Remove(this, &UIHandCard::ClickCard);
    std::erase_if(_cards, [&](const auto& face) { return face.Get() == FaceIn(*unit); });
}

// The slot is a position in _cards, while GetCard searches for a face's Index. With four faces, 3
// gives the last one, and -1 and 4 give null. The sign is tested before the cast, which would turn
// -1 into a huge position.
IUICard* UIHandCard::FaceAt(int32_t slot) const {
    return slot >= 0 && std::cmp_less(slot, _cards.size()) ? _cards[static_cast<size_t>(slot)].Get() : nullptr;
}

CardPtr UIHandCard::GetCard(int32_t index) const {
    for (const auto& face : _cards) {
        if (face && face->Index == index) return face->CardData();
    }
    return nullptr;
}

// Compares pointers, not IDs: a second object for the same card isn't found and gives -1.
int32_t UIHandCard::GetCardIndex(const CardPtr& card) const {
    for (const auto& face : _cards) {
        if (face && face->CardData() == card) return face->Index;
    }
    return -1;
}

// Only the first card of the list is shown; an empty list clears the face.
void UIHandCard::SetNextCards(const CardList& cards) { Paint(_nextCard.Get(), cards.empty() ? nullptr : cards[0]); }

void UIHandCard::SetMask(int32_t index, bool enable, int32_t cdmax) {
    if (auto* unit = index >= 0 ? _cardGroup->GetCard(index) : nullptr) unit->ShowMask(enable, cdmax);
}

// The selection is kept as a card, not as an index, and must be read before the units and faces
// change. If the selected card was at 2 and the new list puts it at 0, Select gets 0; if the list
// lacks it, Select gets -1.
void UIHandCard::Refresh(const CardList& cards) {
    const CardPtr selected = GetCard(CurrentSelect());
    _cardGroup->SetCardAmount(static_cast<int>(cards.size()));
    PaintCards(cards);
    Select(std::ranges::count(cards, selected) > 0 ? GetCardIndex(selected) : -1);
}

void UIHandCard::PaintCards(const CardList& cards) {
    for (size_t i = 0; i < _cards.size(); ++i)
        Paint(_cards[i].Get(), i < cards.size() ? cards[i] : nullptr);
}

Engine::Routine UIHandCard::DrawCardAnim(CardList) { co_return; }
Engine::Routine UIHandCard::DrawCardAnim(CardList, Engine::Vec3) { co_return; }

// A unit without a card is selected as well, but no click is broadcast for it.
void UIHandCard::ClickCard(UIUnit* cardUnit) {
    if (DragableItem::IsDragging()) return;
    Select(cardUnit->Index);
    if (const CardPtr card = GetCard(cardUnit->Index))
        MessageSystem::MessageCmd::OnClickHandCard.BroadcastIfHeard(card->ID, card->Level);
}

// A card that waited for energy ends its drag once more, maybe in the middle of another.
void UIHandCard::OnDragEnd(const Engine::Pointer& pointer, ClickResult) {
    if (pointer == _dragging) _dragging = nullptr;
}

void UIHandCard::OnLateUpdate() {
    // One that has been played keeps its widget until the next has arrived there.
    const CardPtr selected = GetCard(CurrentSelect());
    if (!_dragging && (!selected || selected->HandCardIndex < 0)) DeployMaskHelper().Close();
}

// --- By slots ---

void UIHandCardBase::Start() {
    // The handlers must be in place before SetCardAmount below, or units announced during that
    // call would never reach NewCardAction.
    UIHandCard::Start();
    _cardGroup->OnNewCard.Add(this, &UIHandCardBase::NewCardAction);
    _cardGroup->OnDeleteCard.Add(this, &UIHandCardBase::DeleteCardAction);
    _cardGroup->OnSelectCard.Add(this, &UIHandCardBase::SelectCardAction);
    // The opening hand is drawn before the first refresh, and needs slots to fly to.
    _cardGroup->SetCardAmount(DeckController::HandSize);
}

// A card with HandCardIndex 2 goes to the third face even if it comes first in the list. An index
// without a face, such as -1, paints nothing.
void UIHandCardBase::PaintCards(const CardList& cards) {
    for (const auto& card : cards)
        Paint(FaceAt(card->HandCardIndex), card);
}

void UIHandCardBase::OnDragStart(const Engine::Pointer& pointer, ICard* cardData) {
    UIHandCard::OnDragStart(pointer, cardData);
    if (CurrentSelect() >= 0) DragStartAction(pointer, cardData);
}

void UIHandCardBase::OnDragEnd(const Engine::Pointer& pointer, ClickResult useResult) {
    UIHandCard::OnDragEnd(pointer, useResult);
    if (CurrentSelect() >= 0) DragEndAction(pointer, useResult);
}

void UIHandCardBase::DragEndAction(const Engine::Pointer&, ClickResult useResult) {
    if (useResult != ClickResult::Fail) return;
    // Selected anew, it settles in its slot.
    const int32_t selected = CurrentSelect();
    // Clearing the selection makes CurrentSelect lose the index, hence the copy taken before it.
    Select(-1);
    Select(selected);
}

void UIHandCardBase::NewCardAction(UICardUnit* unit) {
    unit->OnReady.Add(this, &UIHandCardBase::ReadyAction);
    unit->OnClick.Add(this, &UIHandCardBase::ClickAction);
    unit->OnSelectionChange.Add(this, &UIHandCardBase::SelectionChangeAction);
}

// Has to mirror NewCardAction: a handler added there needs its removal here.
void UIHandCardBase::DeleteCardAction(UICardUnit* unit) {
    unit->OnSelectionChange.Remove(this, &UIHandCardBase::SelectionChangeAction);
    unit->OnClick.Remove(this, &UIHandCardBase::ClickAction);
    unit->OnReady.Remove(this, &UIHandCardBase::ReadyAction);
}

// --- Handing over ---

void UILoadFinishHelper::Describe(Engine::Type<UILoadFinishHelper>& type) {
    type.Fields(TAVRO_MEMBERS(UILoadFinishHelper, _ui, _saveName));
}

void UILoadFinishHelper::OnCreate() {
    namespace Store = Core::DataDepositorySystem;
    // The key consists of the type and the name, so a reader has to ask for a Ref to UIBase, not
    // to the view's own class.
    if (_ui) Store::DataDepositoryCenter::SetData(Store::DataKey<Engine::Ref<Core::UI::UIBase>>{_saveName}, _ui);
}

}  // namespace Tavro::Gameplay::Halvane
