#pragma once

#include <vector>

#include "battle/simulation/sim_math.h"

namespace Tavro::Gameplay::Halvane::HVUtility {

/// The offsets around a unit at which it claims ground: a lattice within the range, then the ring at its edge.
std::vector<Vector2> GenTerritoryCover(float range);

}  // namespace Tavro::Gameplay::Halvane::HVUtility
