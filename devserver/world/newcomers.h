#pragma once

#include <string>

#include "devserver/world/world.h"

namespace Tavro::DevServer {

/// A member's player, with what everybody starts with. The name must be free.
Player& CreatePlayer(World& world, int64_t memberId, const std::string& name);

/// Gives a store that has none its computer players, their guilds and what they have said.
void PopulateIfNew(World& world);

}  // namespace Tavro::DevServer
