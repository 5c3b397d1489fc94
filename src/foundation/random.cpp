/*
 * Steps a 64-bit state by a fixed amount per draw and scrambles a copy of it into the result, so a
 * seed fixes the whole sequence.
 */
#include "foundation/random.h"

#include <random>

namespace Tavro::Foundation {

Random::Random() {
    std::random_device device;
    _state = static_cast<uint64_t>(device()) << 32 | device();
}

uint64_t Random::NextBits() {  // splitmix64
    uint64_t z = _state += 0x9E3779B97F4A7C15ull;
    z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9ull;
    z = (z ^ z >> 27) * 0x94D049BB133111EBull;
    return z ^ z >> 31;
}

int32_t Random::Range(int32_t low, int32_t high) {
    if (high <= low) return low;
    // Widened first, since `high - low` can exceed 32 bits. The top 32 random bits then scale to
    // 0..span-1: 0x80000000 with span 5 gives 2.
    const auto span = static_cast<uint64_t>(static_cast<int64_t>(high) - low);
    return static_cast<int32_t>(low + static_cast<int64_t>((NextBits() >> 32) * span >> 32));
}

}  // namespace Tavro::Foundation
