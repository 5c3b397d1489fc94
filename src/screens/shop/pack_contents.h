#pragma once

#include <optional>
#include <vector>

#include "simulation/catalogue/catalogue_enums.h"
#include "tables/economy_rows.h"

namespace Tavro::Gameplay::Halvane {

/// The ids of the cards that a pool can give, of one rarity, element by element.
struct PackCards {
    HVRarity Rarity{};
    std::vector<int32_t> Ids;
};

/// Rarities and elements stand in the order in which the catalogue first has them.
std::vector<PackCards> CardsOfPool(const AttributeData::CardPoolProbAttrData& pool);

/// How many cards of that rarity a pack promises.
std::optional<int32_t> GuaranteeOf(const AttributeData::CardPoolProbAttrData& pool, HVRarity rarity);

/// That a pack has at least one card of that rarity; none where no slot gives one.
std::optional<float> ChanceOf(const AttributeData::CardPoolProbAttrData& pool, HVRarity rarity);

}  // namespace Tavro::Gameplay::Halvane
