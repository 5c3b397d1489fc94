#pragma once

#include <cstdint>
#include <vector>

#include "battle/session/battle_agent.h"
#include "simulation/battle_field.h"
#include "support/game/lobby.h"
#include "support/servers/scripted_player.h"

// Takes the whole game into battles and out of them through the agents, whatever the lobby shows.
//
//     WholeGame game;
//     ASSERT_TRUE(EnterArcadeBattle(game, {.Cards = {100050100}}));
//     DeployCard(HVCamp::Player2, 100050100, {0, 3});
//     game.Run(2);
//     game.Screenshot("moths");
//
// Whatever enters signs in as "Ann" unless the game runs already, and returns when the fighting phase has begun.
namespace Tavro {

struct ArcadeSetup {
    /// The hand first; filled up to eight from the player's deck.
    std::vector<int32_t> Cards;
    int32_t Level = 1;
    /// The recorded opponent plays its cards; otherwise it only watches.
    bool HasOpponent = false;
    bool HasEndlessEnergy = false;
};

/// The player is camp 1.
bool EnterArcadeBattle(WholeGame& game, const ArcadeSetup& setup = {});
/// Against the servers' computer opponent.
bool EnterMatchedBattle(WholeGame& game);
/// Against a player of the test, who does what it is told.
bool EnterMatchedBattle(WholeGame& game, DevServer::ScriptedPlayer& opponent, Gameplay::Halvane::HVCamp ownCamp);
/// After the test has asked for a battle in its own way: a replay, a rejoin, an observer's seat.
bool RunUntilFighting(WholeGame& game);

/// Ends an arcade battle with the next tick.
void EndArcadeBattle(Gameplay::Halvane::HVCamp winner);
/// Until the battle has ended; the servers' ones last their whole time.
bool RunUntilBattleEnd(WholeGame& game);
/// Skips whatever is left of the result screens, and waits for the lobby.
bool LeaveBattle(WholeGame& game);

/// Puts a card of either camp on the field of an arcade battle, at once and for free.
bool DeployCard(Gameplay::Halvane::HVCamp camp, int32_t cardId, const Engine::Vec2& place, int32_t level = 1,
                int32_t targetUid = 0);
/// Where a place of the field, in the simulation's x and y, is on the screen.
Engine::Vec2 ScreenPointOf(const Engine::Vec2& place);

}  // namespace Tavro
