/*
 * Keeps lists of names by card and level, found by linear search, and merges new names into them.
 */
#include "battle/views/preload/battle_preload_data.h"

#include <algorithm>

#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

namespace {

auto FindPreloadEntry(auto& datas, int32_t cardId, int32_t cardLv) {
    return std::ranges::find_if(datas,
                                [&](const auto& data) { return data.CardId == cardId && data.CardLv == cardLv; });
}

}  // namespace

void BattlePreloadData::PreloadData::Describe(Engine::Type<PreloadData>& type) {
    type.Fields(TAVRO_MEMBERS(PreloadData, CardId, CardLv, Values));
}

void BattlePreloadData::Describe(Engine::Type<BattlePreloadData>& type) {
    using D = BattlePreloadData;
    type.Fields(TAVRO_MEMBERS(D, ModelDatas, EffectDatas, SpriteDatas, AudioDatas, FillsOnDemand));
}

const BattlePreloadData::Names* BattlePreloadData::Find(const List& datas, int32_t cardId, int32_t cardLv) {
    const auto entry = FindPreloadEntry(datas, cardId, cardLv);
    // Points into the list, so adding an entry to that list can invalidate it.
    return entry == datas.end() ? nullptr : &entry->Values;
}

void BattlePreloadData::SetValue(List& datas, int32_t cardId, int32_t cardLv, const Names& values) {
    auto entry = FindPreloadEntry(datas, cardId, cardLv);
    // The entry is made even when no values follow, so a later look-up gives an empty list instead
    // of null. The iterator is taken anew because an insertion may move the storage.
    if (entry == datas.end()) entry = datas.insert(entry, {cardId, cardLv, {}});
    for (const std::string& value : values) {
        // Adding b, an empty name and c to a, b gives a, b, c.
        if (!value.empty() && std::ranges::count(entry->Values, value) == 0) entry->Values.push_back(value);
    }
}

}  // namespace Tavro::Gameplay::Halvane
