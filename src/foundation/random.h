#pragma once

#include <cstdint>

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

private:
    uint64_t _state;
};

}  // namespace Tavro::Foundation
