#pragma once

#include <functional>
#include <utility>

#include "foundation/slot_map.h"

namespace Tavro::Foundation {

struct PairHash {
    template <class A, class B>
    size_t operator()(const std::pair<A, B>& pair) const {
        return std::hash<A>{}(pair.first) * 31 + std::hash<B>{}(pair.second);
    }
};

/// A map keyed by two values together. See SlotTable for the order of iteration.
template <class T1, class T2, class T3>
class DualKeyDictionary : public SlotMap<std::pair<T1, T2>, T3, PairHash> {
public:
    void Set(const T1& first, const T2& second, T3 value) { this->insert_or_assign({first, second}, std::move(value)); }
};

}  // namespace Tavro::Foundation
