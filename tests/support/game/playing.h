#pragma once

#include "battle/session/hand/card_game_manager.h"
#include "support/game/battles.h"
#include "ui/cards/card.h"

// Plays a battle as a player does: with a finger on the screen. Slots count from 0, the leftmost; places are the
// simulation's x and y.
namespace Tavro {

/// What that slot of the hand shows.
Gameplay::Halvane::CardPtr CardInSlot(int slot);
/// The slot that shows that card, or -1.
int SlotOfCard(int32_t cardId);
Engine::Vec2 ScreenPointOfSlot(int slot);

/// Drags the card there at once, whether it can be paid for or not, and lets go if told so.
void DragCard(WholeGame& game, int slot, const Engine::Vec2& place, bool release = true);
/// Waits for the energy, drags the card there, and waits for the next one to take its slot.
bool PlayCard(WholeGame& game, int slot, const Engine::Vec2& place);

/// Plays whatever it can pay for, on its own half. It feeds one touch a frame and runs none, so it can play beside
/// whatever else steps the game.
class Finger {
public:
    /// Before each frame.
    void Step();
    /// How many cards it has dropped.
    int Drops() const { return _drops; }

private:
    Engine::Vec2 _from{0}, _to{0};
    int _frame = 0;  // of the drag; 0 between two
    int _drops = 0;
};

/// Lets a finger play until the battle is over; a battle of the servers lasts its whole time.
bool PlayUntilBattleEnd(WholeGame& game);
/// Waits for the result screen, taps it, and waits for the lobby.
bool TapThroughResult(WholeGame& game);

}  // namespace Tavro
