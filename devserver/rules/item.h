#pragma once

#include <cstdint>
#include <vector>

#include "records/currency.h"
#include "records/record_codec.h"

namespace Tavro::DevServer {

/// So much of a currency, so many vouchers, or so many copies of a card; the id tells which.
struct Item {
    Item() = default;
    Item(int32_t id, int64_t amount) : Id(id), Amount(amount) {}
    Item(Gameplay::Halvane::HVCurrencyType currency, int64_t amount) : Item(static_cast<int32_t>(currency), amount) {}

    int32_t Id = 0;
    int64_t Amount = 0;

    TAVRO_FIELDS(Id, Amount)
};

/// What a reward brings: each kind of item once, and the pack from which they were drawn, if any.
struct Loot {
    std::vector<Item> Items;
    int32_t PackType = 0, PackId = 0, PoolId = 0;

    void Add(const Item& item) {
        for (Item& known : Items) {
            if (known.Id != item.Id) continue;
            known.Amount += item.Amount;
            return;
        }
        Items.push_back(item);
    }
};

}  // namespace Tavro::DevServer
