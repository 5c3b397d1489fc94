/*
 * Turns pointer drags into bus messages and shows the dragged card's face at the pointer.
 * DragableItem keeps one flag for the whole game and broadcasts each phase of a drag. DragItem
 * listens to the card messages instead: it loads the selected card at the start, follows the
 * pointer and lets go of the card at the end. While _keepOpen is set, the end of a drag puts the
 * face back at _keepPos.
 */
#include "battle/screens/hand/drag_items.h"

#include "battle/screens/sides.h"
#include "battle/session/battle_agent.h"
#include "engine/core/game.h"
#include "framework/debug_logger.h"
#include "framework/message_cmd.h"

namespace Tavro::Gameplay::Halvane {

namespace {

struct DragState {
    bool IsDragging = false;
    static DragState& Current() { return Engine::Game::Current().System<DragState>(); }
};

// Null while there is no player's hand, so callers check it at each use.
IUIHandCard* HandView() { return PlayersHand() ? PlayersHand()->HandCardUI() : nullptr; }

}  // namespace

bool DragableItem::IsDragging() { return DragState::Current().IsDragging; }

void DragableItem::OnDragBegin(const Engine::Pointer& pointer) {
    // A quick finger has left the card by the time that this counts as a drag. It is the pressed one that it takes.
    pointer->Hovered.clear();
    // Goes from the pressed object up to the root: a press on a picture inside a card inside the
    // hand lists picture, card, hand.
    for (auto* object = pointer->PressHit.Object.Get(); object; object = object->Parent())
        pointer->Hovered.emplace_back(object);
    // Set before the broadcast, so that a listener who asks IsDragging already gets the new
    // answer. OnDragEnd keeps the same order.
    DragState::Current().IsDragging = true;
    MessageSystem::MessageCmd::BeginDrag.BroadcastIfHeard(pointer);
}

void DragableItem::OnDrag(const Engine::Pointer& pointer) {
    MessageSystem::MessageCmd::Dragging.BroadcastIfHeard(pointer);
}

void DragableItem::OnDragEnd(const Engine::Pointer& pointer) {
    DragState::Current().IsDragging = false;
    MessageSystem::MessageCmd::EndDrag.BroadcastIfHeard(pointer);
}

// --- The dragged card ---

void DragItem::OnCreate() {
    namespace Cmd = MessageSystem::MessageCmd;
    Object().SetActive(false);
    _uiCard = Object().Get<IUICard>();
    // Returns before any listener is added, since the handlers use _uiCard unchecked. The object
    // is already hidden by then.
    if (!_uiCard) return Framework::DebugLogger::LogError("Can't find IUICard!");
    Cmd::CardBeginDrag.AddListener(this, &DragItem::OnCardBeginDrag);
    Cmd::CardDragging.AddListener(this, &DragItem::OnCardDragging);
    Cmd::CardEndDrag.AddListener(this, &DragItem::OnCardEndDrag);
    Cmd::OnClickHandCard.AddListener(this, [this](int, int) { KeepUnselected(); });
    Cmd::OpenDragHandCard.AddListener(this, &DragItem::OpenDragHandCard);
    Cmd::CloseDragHandCard.AddListener(this, &DragItem::CloseDragHandCard);
}

void DragItem::ShowAt(const Engine::Vec2& position, bool isShown) {
    Object().SetActive(isShown);
    Object().SetPosition({position, 0});
}

void DragItem::OnCardBeginDrag(const Engine::Pointer&, ICard*) {
    // The message only lends its card. It is the selected one, which the hand can share.
    const auto* hand = HandView();
    // Put back after the refresh, so that loading a card doesn't decide whether it is seen;
    // OnCardDragging does that.
    const bool wasShown = Object().IsActiveSelf();
    _uiCard->SetCardData(hand ? hand->GetCard(hand->CurrentSelect()) : nullptr);
    _uiCard->Refresh();
    Object().SetActive(wasShown);
}

void DragItem::OnCardDragging(const Engine::Pointer& pointer, bool onPlayGround) {
    ShowAt(pointer->Position, !onPlayGround);
}

void DragItem::OnCardEndDrag(const Engine::Pointer&, ClickResult) {
    KeepUnselected();
    // Held open, the face returns to its place and keeps its card.
    if (_keepOpen) return ShowAt(_keepPos);
    Object().SetActive(false);
    _uiCard->SetCardData(nullptr);
}

// Selected, the card would rise from behind the one that is held up in its place.
void DragItem::KeepUnselected() {
    auto* hand = _keepOpen ? HandView() : nullptr;
    if (hand) hand->Select(-1);
}

void DragItem::OpenDragHandCard(const Engine::Vec2& position, int index) {
    auto* hand = HVBattleAgent::Instance().Mode == GameplayMode::Arcade ? HandView() : nullptr;
    if (!hand) return;
    // Called directly, because KeepUnselected does nothing until _keepOpen is set below.
    hand->Select(-1);
    _uiCard->SetCardData(hand->GetCard(index));
    _uiCard->Refresh();
    ShowAt(position);
    _keepPos = position;
    _keepOpen = true;
}

void DragItem::CloseDragHandCard() {
    Object().SetActive(false);
    _keepOpen = false;
}

}  // namespace Tavro::Gameplay::Halvane
