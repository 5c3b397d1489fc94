/*
 * Damages a copy of sound bytes with one to four small changes, drawn from a generator of its own,
 * so the same seed and the same calls give the same damage. Targets draw their other choices from
 * the same generator through Below, so an extra call anywhere changes all that follows for that
 * seed.
 */
#pragma once

#include <cstdint>
#include <random>

#include "foundation/value.h"

namespace Tavro::Fuzz {

/// Damages bytes in the ways in which decoders go wrong: lengths that lie, ends that come early, parts that change
/// places.
class Mutator {
public:
    explicit Mutator(uint32_t seed) : _random(seed) {}

    // An end of 0 gives 0 rather than a division by zero, and draws nothing.
    uint32_t Below(size_t end) { return end == 0 ? 0 : static_cast<uint32_t>(_random() % end); }

    Foundation::Bytes Mutate(Foundation::Bytes bytes) {
        for (uint32_t count = 1 + Below(4); count > 0; --count)
            MutateOnce(bytes);
        return bytes;
    }

private:
    void MutateOnce(Foundation::Bytes& bytes) {
        const size_t at = Below(bytes.size());
        // Never reaches past the end: with 10 bytes and a start at 7, the length is 0 to 3. Empty
        // input gives 0 for both.
        const size_t length = Below(std::min<size_t>(bytes.size() - at, 16) + 1);
        const auto begin = bytes.begin() + static_cast<std::ptrdiff_t>(at);
        const auto end = begin + static_cast<std::ptrdiff_t>(length);
        switch (Below(6)) {
            case 0:
                if (!bytes.empty()) bytes[at] ^= static_cast<uint8_t>(1u << Below(8));
                break;
            case 1:
                if (!bytes.empty()) bytes[at] = static_cast<uint8_t>(_random());
                break;
            case 2: bytes.resize(at); break;
            case 3: bytes.erase(begin, end); break;
            case 4: {
                // Copied first, because insert may move the storage under begin and end.
                const Foundation::Bytes copy(begin, end);
                bytes.insert(bytes.begin() + static_cast<std::ptrdiff_t>(Below(bytes.size() + 1)), copy.begin(),
                             copy.end());
                break;
            }
            default: {
                static constexpr uint32_t counts[] = {0, 1, 0xFF, 0x7FFF, 0xFFFF, 0x7FFFFFFF, 0x80000000, 0xFFFFFFFF};
                const uint32_t count = counts[Below(std::size(counts))];
                // Lowest byte first, and cut off at the end: 0x7FFF is written as FF 7F 00 00.
                for (size_t i = 0; i < 4 && at + i < bytes.size(); ++i)
                    bytes[at + i] = static_cast<uint8_t>(count >> 8 * i);
            }
        }
    }

    std::mt19937 _random;
};

}  // namespace Tavro::Fuzz
