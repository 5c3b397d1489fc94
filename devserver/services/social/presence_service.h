#pragma once

#include "devserver/services/game_service.h"

namespace Tavro::DevServer {

class Arena;

/// Who is online, in a battle, in which guild.
class PresenceService final : public GameService {
public:
    PresenceService(World& world, Arena& arena);

private:
    Answer Search(const Request& request);

    Arena& _arena;
};

}  // namespace Tavro::DevServer
