/*
 * Works out from one row of a card pool which cards it can give, how many of a rarity it
 * guarantees and how likely a rarity is. Slots and guarantees are lists paired by index, and each
 * loop stops at the shorter list, so uneven lists lose their tail instead of being read past the
 * end.
 */
#include "screens/shop/pack_contents.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <vector>

#include "foundation/slot_map.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/catalogue/catalogue_enums.h"
#include "simulation/catalogue/catalogue_records.h"

namespace Tavro::Gameplay::Halvane {

namespace {

bool CanDraw(const AttributeData::CardPoolProbAttrData& pool, const HVCardData& card) {
    constexpr int32_t anyElement = -1;
    const bool isPlayable = card.UnitType >= HVUnitType::Monster && card.UnitType <= HVUnitType::Spell;
    if (!isPlayable || !card.IsShowData || card.RankStage > pool.RankCond) return false;
    for (size_t slot = 0; slot < std::min(pool.RarityCond.size(), pool.ElementCond.size()); ++slot) {
        const int32_t element = pool.ElementCond[slot];
        if (pool.RarityCond[slot] == static_cast<int32_t>(card.Rarity) &&
            (element == anyElement || element == static_cast<int32_t>(card.ElementType)))
            return true;
    }
    return false;
}

}  // namespace

std::vector<PackCards> CardsOfPool(const AttributeData::CardPoolProbAttrData& pool) {
    Foundation::SlotMap<HVRarity, Foundation::SlotMap<HVElementType, std::vector<int32_t>>> found;
    for (const auto& [id, levels] : HVUnitDataMgr::CardData()) {
        // Level 1 stands for the card as a whole; an id without that level is left out.
        const auto* card = levels.Find(1);
        if (card && CanDraw(pool, **card)) found[(*card)->Rarity][(*card)->ElementType].push_back(id);
    }
    std::vector<PackCards> cards;
    for (const auto& [rarity, elements] : found) {
        auto& all = cards.emplace_back(PackCards{rarity, {}}).Ids;
        for (const auto& [element, ids] : elements)
            all.insert(all.end(), ids.begin(), ids.end());
    }
    return cards;
}

std::optional<int32_t> GuaranteeOf(const AttributeData::CardPoolProbAttrData& pool, HVRarity rarity) {
    std::optional<int32_t> count;
    for (size_t i = 0; i < std::min(pool.MinCond.size(), pool.MinNum.size()); ++i) {
        // A rarity listed twice keeps its last count, not the sum.
        if (pool.MinCond[i] == static_cast<int32_t>(rarity)) count = pool.MinNum[i];
    }
    return count;
}

std::optional<float> ChanceOf(const AttributeData::CardPoolProbAttrData& pool, HVRarity rarity) {
    constexpr float rateBase = 10000;
    int32_t rate = 0;
    for (size_t slot = 0; slot < std::min(pool.RarityCond.size(), pool.Rate.size()); ++slot) {
        if (pool.RarityCond[slot] == static_cast<int32_t>(rarity)) rate += pool.Rate[slot];
    }
    if (rate < 1) return std::nullopt;
    // One minus the chance that every card misses, with rates in parts of 10000 added up over the
    // rarity's slots: a rate of 500 and 5 cards give 1 - 0.95^5, about 0.226.
    return 1 - std::pow(1 - static_cast<float>(rate) / rateBase, static_cast<float>(pool.CardQuantity));
}

}  // namespace Tavro::Gameplay::Halvane
