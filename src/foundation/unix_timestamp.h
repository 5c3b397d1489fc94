#pragma once

#include <cstdint>

#include "foundation/date_time.h"

namespace Tavro::Foundation::UnixTimestampHelper {

/// Whole seconds since 1970, cut toward zero; an unmarked time counts as local. Throws std::overflow_error for what 32
/// bits can't hold.
int32_t ToUnixTimeSeconds(const DateTime& time);

/// In local time.
DateTime FromUnixTimeSeconds(int32_t timestamp);

}  // namespace Tavro::Foundation::UnixTimestampHelper
