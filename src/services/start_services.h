#pragma once

namespace Tavro::Gameplay {

/// Tells the framework of the running game what the services do for it. Once, before the framework's own start.
void StartServices();

}  // namespace Tavro::Gameplay
