#pragma once

#include <cstdint>
#include <vector>

#include "records/payload.h"

namespace Tavro::Gameplay {

namespace RandomNameCode {
enum : int16_t { ReqNames = 0, RespNames = 1 };
}

/// The rows of the name table that a server suggests as first parts and as suffixes.
using RandomNameIds = Payload::KeyedPayload<Payload::At<0, std::vector<int32_t>>, Payload::At<1, std::vector<int32_t>>>;

}  // namespace Tavro::Gameplay
