#pragma once

#include <cstdint>

namespace Tavro::Gameplay::Halvane {

class BattleContent;

/// Fills a content with monsters, totems and spells whose every trait comes from the seed: all shapes, missiles,
/// affects, buffs and triggers that there are, in mixtures that no author would think of.
void AddRandomContent(BattleContent& content, uint64_t seed);

}  // namespace Tavro::Gameplay::Halvane
