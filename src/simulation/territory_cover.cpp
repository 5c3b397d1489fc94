/*
 * Builds the set of offsets at which a unit claims ground: a square lattice cut to a disc,
 * followed by forty points on the rim.
 */
#include "simulation/territory_cover.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Tavro::Gameplay::Halvane {
namespace {

/// No field is that large; a cover beyond it would only cost time.
constexpr float LargestRange = 100.0f;

}  // namespace

const std::array<Vector2, 40>& RoundSampleVecList() {
    // The ring is computed at the first call and then shared, so callers get a reference that
    // stays valid.
    static const auto ring = [] {
        std::array<Vector2, 40> vectors;
        for (size_t k = 0; k < vectors.size(); ++k) {
            const double angle = static_cast<double>(k) * TerritorySampleDegree * std::numbers::pi / 180.0;
            vectors[k] = {static_cast<float>(std::cos(angle)), static_cast<float>(std::sin(angle))};
        }
        return vectors;
    }();
    return ring;
}

std::vector<Vector2> HVUtility::GenTerritoryCover(float range) {
    std::vector<Vector2> cover;
    range = std::min(range, LargestRange);
    // Steps are half a unit, so twice the range is enough: range 1 gives n = 2 and 13 lattice
    // points, 53 with the ring.
    const int32_t n = TruncateToInt(range + range + 0.5f);
    for (int32_t i = -n; i <= n; ++i) {
        for (int32_t j = -n; j <= n; ++j) {
            const float x = static_cast<float>(i) * TerritorySampleDensity;
            const float y = static_cast<float>(j) * TerritorySampleDensity;
            if (x * x + y * y <= range * range) cover.push_back({x, y});
        }
    }
    // The lattice seldom meets the rim exactly, so the ring marks it. Points can repeat: at range
    // 1, (1, 0) is in both parts.
    for (const Vector2 direction : RoundSampleVecList())
        cover.push_back(direction * range);
    return cover;
}

}  // namespace Tavro::Gameplay::Halvane
