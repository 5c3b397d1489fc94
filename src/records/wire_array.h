#pragma once

#include <cstdint>
#include <initializer_list>
#include <utility>
#include <vector>

namespace Tavro::Gameplay::Payload {

/// An array as records carry it: a vector that can also be absent. An absent one reads as empty.
template <class T>
class WireArray : public std::vector<T> {
public:
    /// Absent until it holds something.
    WireArray() = default;
    WireArray(std::vector<T> items) : std::vector<T>(std::move(items)), _present(true) {}
    WireArray(std::initializer_list<T> items) : std::vector<T>(items), _present(true) {}

    static WireArray Empty() { return std::vector<T>(); }

    bool IsAbsent() const { return !_present && this->empty() && _gaps.empty(); }

    /// A sender may leave out single records of an array. Nobody who walks it meets such a gap; it is only kept, as the
    /// index of the item that follows it, to encode the array as it came.
    const std::vector<uint32_t>& Gaps() const { return _gaps; }
    /// For readers that go by position: the record in that slot of the sender's array; null for a gap or beyond the
    /// end.
    const T* Slot(size_t slot) const {
        size_t gapsBefore = 0;
        for (; gapsBefore < _gaps.size() && _gaps[gapsBefore] + gapsBefore <= slot; ++gapsBefore) {
            if (_gaps[gapsBefore] + gapsBefore == slot) return nullptr;
        }
        return slot - gapsBefore < this->size() ? &(*this)[slot - gapsBefore] : nullptr;
    }
    size_t SlotCount() const { return this->size() + _gaps.size(); }
    void AddGap() { _gaps.push_back(static_cast<uint32_t>(this->size())); }

private:
    std::vector<uint32_t> _gaps;
    bool _present = false;
};

}  // namespace Tavro::Gameplay::Payload
