/*
 * Samples a disc around the origin: grid points inside it, then points from a fixed list of
 * directions scaled by the range.
 */
#include "battle/simulation/territory_cover.h"

#include "battle/simulation/battle_rules.h"

namespace Tavro::Gameplay::Halvane {

std::vector<Vector2> HVUtility::GenTerritoryCover(float range) {
    std::vector<Vector2> cover;
    // Twice the range, rounded to the nearest whole: 1.5 gives 3, so i and j run from -3 to 3 over
    // 49 candidates.
    const int32_t n = TruncateToInt(range + range + 0.5f);
    for (int32_t i = -n; i <= n; ++i) {
        for (int32_t j = -n; j <= n; ++j) {
            const float x = static_cast<float>(i) * BattleRules::TerritorySampleDensity;
            const float y = static_cast<float>(j) * BattleRules::TerritorySampleDensity;
            if (x * x + y * y <= range * range) cover.push_back({x, y});
        }
    }
    for (const Vector2 direction : BattleRules::RoundSampleVecList())
        cover.push_back(direction * range);
    return cover;
}

}  // namespace Tavro::Gameplay::Halvane
