#pragma once

#include <string>

#include "support/game/whole_game.h"

// Takes the whole game into the lobby and about it.
//
//     WholeGame game;
//     ASSERT_TRUE(EnterLobby(game));
//     ASSERT_TRUE(OpenLobbyPage(game, LobbyPage::Shop));
namespace Tavro {

enum class LobbyPage { Home, Decks, Cards, Guild, Shop };

/// Unless the game runs, signs in as that player, who has seen today's announcements, and is a regular one if the
/// servers don't know the name yet. Waits until the lobby stands and has the player's record, cards and decks.
bool EnterLobby(WholeGame& game, const std::string& playerName = "Ann");
/// After a lost link, once its notice is confirmed: the game signs the player in by itself.
bool ReturnToLobby(WholeGame& game);

/// Taps the menu, and waits until the page stands still.
bool OpenLobbyPage(WholeGame& game, LobbyPage page);

}  // namespace Tavro
