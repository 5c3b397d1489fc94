#pragma once

#include <cstddef>
#include <cstdint>
#include <utility>

namespace Tavro::Foundation {

/// Random numbers that are the same on every machine for the same seed. Not for secrets.
class Random {
public:
    explicit Random(uint64_t seed) : _state(seed) {}
    /// Seeded by the system.
    Random();

    uint64_t NextBits();
    /// From `low` up to, but not including, `high`; `low` when the range is empty.
    int32_t Range(int32_t low, int32_t high);
    int32_t Below(int32_t high) { return Range(0, high); }
    /// From 0 up to, but not including, 1.
    double NextDouble() { return static_cast<double>(NextBits() >> 11) * 0x1p-53; }
    float NextFloat() { return static_cast<float>(NextBits() >> 40) * 0x1p-24f; }
    float Range(float low, float high) { return low + (high - low) * NextFloat(); }

    /// Puts a list in an order of chance; each order is as likely as any other.
    template <class List>
    void Shuffle(List& list) {
        for (size_t left = list.size(); left > 1; --left)
            std::swap(list[static_cast<size_t>(Below(static_cast<int32_t>(left)))], list[left - 1]);
    }

private:
    uint64_t _state;
};

}  // namespace Tavro::Foundation
