#pragma once

#include "devserver/services/game_service.h"

namespace Tavro::DevServer {

/// The values in the account's header; the way to the lobby waits for the player's name.
class HeaderService final : public GameService {
public:
    explicit HeaderService(World& world);

private:
    Answer CheckServerTime(const Request& request);
    Answer ChangePresentHero(const Request& request);
    Answer GetPlayerInfo(const Request& request);
};

}  // namespace Tavro::DevServer
