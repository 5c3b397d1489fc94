#pragma once

#include <bit>
#include <cstdint>
#include <type_traits>

#include "simulation/sim_math.h"

namespace Tavro::Gameplay::Halvane {

/// A number that stands for the state of a battle, to the last bit: two machines agree while theirs are equal.
class StateDigest {
public:
    template <class T>
    requires(std::is_integral_v<T> || std::is_enum_v<T>) void Add(T value) {
        _value = (std::rotl(_value, 25) ^ static_cast<uint64_t>(value)) * 0x9E3779B97F4A7C15ull;
    }
    void Add(float value) { Add(std::bit_cast<uint32_t>(value)); }
    void Add(Vector2 value) {
        Add(value.X);
        Add(value.Y);
    }

    uint64_t Value() const { return _value ^ _value >> 32; }

private:
    uint64_t _value = 0x6A09E667F3BCC909ull;
};

}  // namespace Tavro::Gameplay::Halvane
