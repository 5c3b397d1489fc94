#pragma once

#include <algorithm>
#include <vector>

#include "foundation/enum_names.h"

/// Steps through the declared values of an enumeration, from the lowest to the highest. A step beyond either end stays
/// there; one from a value that isn't declared gives the lowest.
namespace Tavro::Foundation::EnumExt {

template <NamedEnum E>
E Step(E from, int steps) {
    std::vector<E> values;
    for (const auto& entry : EnumEntries<E>())
        values.push_back(static_cast<E>(entry.Value));
    std::ranges::sort(values);
    const auto at = std::ranges::find(values, from);
    if (at == values.end()) return values.front();
    return at[std::clamp<std::ptrdiff_t>(steps, values.begin() - at, values.end() - at - 1)];
}

template <NamedEnum E>
E Next(E value) {
    return Step(value, 1);
}

template <NamedEnum E>
E Previous(E value) {
    return Step(value, -1);
}

}  // namespace Tavro::Foundation::EnumExt
