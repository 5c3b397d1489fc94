#pragma once

#include "devserver/services/game_service.h"

namespace Tavro::DevServer {

/// The values in the account's header; the way to the lobby waits for the player's name.
class HeaderService final : public GameService {
public:
    explicit HeaderService(World& world);

    /// Nothing in the game takes action points, so a newcomer lacks some: the header can be seen to count them up.
    static int64_t ActionPointsOf(const Player& player, int32_t most) { return most / 2 + player.ActionPoints; }

private:
    Answer CheckServerTime(const Request& request);
    Answer ChangePresentHero(const Request& request);
    Answer GetPlayerInfo(const Request& request);
};

}  // namespace Tavro::DevServer
