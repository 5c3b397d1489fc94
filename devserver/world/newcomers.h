#pragma once

#include <string>

#include "devserver/world/world.h"
#include "records/battle_enums.h"

namespace Tavro::DevServer {

/// A member's player, with what everybody starts with, and the hero's deck and portrait chosen. The name must be free.
Player& CreatePlayer(World& world, int64_t memberId, const std::string& name,
                     Gameplay::Halvane::HVProfession hero = Gameplay::Halvane::HVProfession::SwordMan);

/// Gives a store that has none its computer players, their guilds and what they have said.
void PopulateIfNew(World& world);

/// Shows each computer player as the hero who plays, or as a creature of the deck; also those of an older store.
void GiveComputersFaces(World& world);

}  // namespace Tavro::DevServer
