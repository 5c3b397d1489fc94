#pragma once

#include <cstdint>

#include "foundation/enum_names.h"

namespace Tavro::Gameplay::Halvane {

/// Currencies by the ids that they have among all items.
TAVRO_ENUM(HVCurrencyType, int32_t, LowBound = 10000000, Orb = 10000001, Money = 10000002, Diamond = 10000003,
           PurchaseDiamond = 10000004, FreeDiamond = 10000005, UpBound = 10001000)

namespace EnumChecker {

/// Whether an item is a currency.
constexpr bool isCurencyType(int32_t rewardId) {
    return rewardId > static_cast<int32_t>(HVCurrencyType::LowBound) &&
           rewardId < static_cast<int32_t>(HVCurrencyType::UpBound);
}

static_assert(!isCurencyType(10000000) && isCurencyType(10000001) && isCurencyType(10000999) &&
              !isCurencyType(10001000));

}  // namespace EnumChecker
}  // namespace Tavro::Gameplay::Halvane
