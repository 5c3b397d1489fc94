#pragma once

#include <functional>
#include <span>
#include <vector>

#include "fuzz/network/fuzz.h"

namespace Tavro::Fuzz {

/// Damaged records and parameter dictionaries, handed to their decoders: each must be refused or read, and cost no more
/// memory than its size explains.
class DecoderTarget : public Target {
public:
    DecoderTarget();
    void Round(Mutator& mutator) override;
    std::string Summary() const override;

private:
    struct Sample {
        Foundation::Bytes Encoded;
        std::function<void(std::span<const uint8_t>)> Decode;
    };
    std::vector<Sample> _samples;
    int64_t _read = 0, _refused = 0;
};

}  // namespace Tavro::Fuzz
