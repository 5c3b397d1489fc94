#pragma once

#include <functional>
#include <span>
#include <string>
#include <vector>

#include "foundation/value.h"

namespace Tavro::Gameplay {

/// One kind of record, encoded with every field filled.
struct RecordSample {
    std::string Name;
    Foundation::Bytes Encoded;
    /// Decodes and encodes again.
    std::function<Foundation::Bytes(std::span<const uint8_t>)> Recode;
};

/// All records of the game's services.
std::vector<RecordSample> SampleRecords();

}  // namespace Tavro::Gameplay
