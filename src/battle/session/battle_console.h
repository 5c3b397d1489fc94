#pragma once

namespace Tavro::Gameplay::Halvane {

/// A start hook: gives the developer console the words of the battle's agents.
void RouteBattleCommands();

}  // namespace Tavro::Gameplay::Halvane
