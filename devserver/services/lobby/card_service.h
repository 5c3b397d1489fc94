/*
 * Declares the service that answers requests about a player's cards and decks; the handlers are
 * private because they are reached through the bindings made in the constructor.
 */
#pragma once

#include "devserver/services/game_service.h"

namespace Tavro::DevServer {

/// The collection and the decks.
class CardService final : public GameService {
public:
    explicit CardService(World& world);

private:
    Answer Retrieve(const Request& request);
    Answer RetrieveSelectedDeck(const Request& request);
    Answer EditDeck(const Request& request);
    Answer DeleteDeck(const Request& request);
    Answer SelectDeck(const Request& request);
    Answer LevelUpCard(const Request& request);
    Answer ReadCard(const Request& request);
};

}  // namespace Tavro::DevServer
