#pragma once

#include "battle/session/hand/card_game_manager.h"
#include "ui/cards/card.h"

namespace Tavro::Gameplay::Halvane {

/// Where a drag of a card can begin. It only tells the bus; the hand's model decides what the drag means.
class DragableItem : public Engine::Component, public Engine::IDragHandler {
public:
    /// On any of them.
    static bool IsDragging();

    void OnDragBegin(const Engine::Pointer& pointer) override;
    void OnDrag(const Engine::Pointer& pointer) override;
    void OnDragEnd(const Engine::Pointer& pointer) override;

    static void Describe(Engine::Type<DragableItem>&) {}
};

/// The card under the finger, for as long as that isn't over the field. It stands on a card's face.
class DragItem : public Engine::Component {
public:
    /// The tutorial holds a card of the hand up at a point of the screen, until it closes it. Only in arcade battles.
    void OpenDragHandCard(const Engine::Vec2& position, int index);
    void CloseDragHandCard();

    static void Describe(Engine::Type<DragItem>&) {}

private:
    void OnCreate() override;
    void OnCardBeginDrag(const Engine::Pointer& pointer, ICard* card);
    void OnCardDragging(const Engine::Pointer& pointer, bool onPlayGround);
    void OnCardEndDrag(const Engine::Pointer& pointer, ClickResult result);
    void KeepUnselected();
    void ShowAt(const Engine::Vec2& position, bool isShown = true);

    Engine::Ref<IUICard> _uiCard;
    Engine::Vec2 _keepPos{0};
    bool _keepOpen = false;
};

}  // namespace Tavro::Gameplay::Halvane
