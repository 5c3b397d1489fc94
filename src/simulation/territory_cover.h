#pragma once

#include <array>
#include <vector>

#include "simulation/sim_math.h"

namespace Tavro::Gameplay::Halvane {

/// The spacing of the points at which a unit claims ground.
inline constexpr float TerritorySampleDensity = 0.5f;
/// The step of the ring of points at the edge of that ground, in degrees.
inline constexpr double TerritorySampleDegree = 9.0;

/// The ring of 40 unit vectors.
const std::array<Vector2, 40>& RoundSampleVecList();

namespace HVUtility {

/// The offsets around a unit at which it claims ground: a lattice within the range, then the ring at its edge.
std::vector<Vector2> GenTerritoryCover(float range);

}  // namespace HVUtility
}  // namespace Tavro::Gameplay::Halvane
