/*
 * Turns slots and field places into screen points and plays cards by dragging between them.
 * PlayCard drives the game itself, while Finger feeds one touch per step and leaves the frames to
 * its caller.
 */
#include "support/game/playing.h"

#include "battle/screens/cards/ui_card_unit.h"
#include "battle/screens/sides.h"

namespace Tavro {

using namespace Gameplay::Halvane;

namespace {

bool CanPlay(int slot) {
    const CardPtr card = CardInSlot(slot);
    return card && PlayersHand()->CheckUseCard(*card);
}

}  // namespace

CardPtr CardInSlot(int slot) {
    const auto* hand = PlayersHand() ? PlayersHand()->HandCardUI() : nullptr;
    // The hand's own count starts at 1. Without a hand there is no card, so callers may ask before
    // the battle has one.
    return hand ? hand->GetCard(slot + 1) : nullptr;
}

int SlotOfCard(int32_t cardId) {
    for (int slot = 0; slot < DeckController::HandSize; ++slot) {
        if (const CardPtr card = CardInSlot(slot); card && card->ID == cardId) return slot;
    }
    return -1;
}

Engine::Vec2 ScreenPointOfSlot(int slot) {
    const auto& hand = dynamic_cast<const Engine::Component&>(*PlayersHand()->HandCardUI());
    const auto& unit = hand.Object().GetInChildren<UICardGroup>()->GetCard(slot + 1)->Object();
    return Engine::CanvasToScreen(unit, unit.Get<Engine::Rectangle>()->WorldCenter());
}

void DragCard(WholeGame& game, int slot, const Engine::Vec2& place, bool release) {
    game.Drag(ScreenPointOfSlot(slot), ScreenPointOf(place), release);
}

bool PlayCard(WholeGame& game, int slot, const Engine::Vec2& place) {
    if (!game.RunUntil([&] { return CanPlay(slot); }, 60)) return false;
    // Kept to compare with: the slot showing something else is the sign that the card was played.
    const CardPtr played = CardInSlot(slot);
    DragCard(game, slot, place);
    return game.RunUntil([&] { return CardInSlot(slot) != played; }, 2);
}

// A drop takes six steps: Began, four moves at 1/4, 2/4, 3/4 and 4/4 of the way, and Ended. A drag
// under way is finished even if the battle ends meanwhile; a new one waits until its slot can be
// played.
void Finger::Step() {
    constexpr int Touch = 1, MovingFrames = 4;
    auto& input = Engine::Input::Current();
    if (_frame > MovingFrames) {
        _frame = 0;
        ++_drops;
        return input.FeedTouch(Touch, Engine::TouchPhase::Ended, _to);
    }
    if (_frame > 0) {
        const float part = static_cast<float>(_frame++) / MovingFrames;
        return input.FeedTouch(Touch, Engine::TouchPhase::Moved, glm::mix(_from, _to, part));
    }
    const auto& agent = HVBattleAgent::Instance();
    const int slot = _drops % DeckController::HandSize;
    if (!agent.IsBattleReady() || agent.BattleField()->CurTick <= 0 || !CanPlay(slot)) return;
    const float ownEnd = agent.OwnerCamp == HVCamp::Player1 ? -1 : 1;
    _from = ScreenPointOfSlot(slot);
    // Spreads the drops over x: drops 0 to 3 give -3, 0, 3 and -1, on the side of the own camp.
    _to = ScreenPointOf({static_cast<float>(_drops * 3 % 7 - 3), ownEnd * 6.5f});
    _frame = 1;
    input.FeedTouch(Touch, Engine::TouchPhase::Began, _from);
}

bool PlayUntilBattleEnd(WholeGame& game) {
    Finger finger;
    const auto hasEnded = [&] {
        finger.Step();
        // The finger must be up as well, or its unfinished touch would reach into the result
        // screen.
        return !HVBattleAgent::Instance().IsBattleReady() && !Engine::Input::Current().IsPointerDown();
    };
    return game.RunUntil(hasEnded, HVBattleField::GetTickEndTime() + 30);
}

bool TapThroughResult(WholeGame& game) {
    return game.RunUntilShown("Continue") && game.Tap("Continue") && game.RunUntilSettled("Lobby");
}

}  // namespace Tavro
