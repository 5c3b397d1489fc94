#include "foundation/unix_timestamp.h"

#include <stdexcept>
#include <utility>

namespace Tavro::Foundation::UnixTimestampHelper {

int32_t ToUnixTimeSeconds(const DateTime& time) {
    const int64_t seconds = (time.ToUtc().Ticks() - DateTime::UnixEpochTicks) / TimeSpan::PerSecond;
    if (!std::in_range<int32_t>(seconds)) throw std::overflow_error("The time is too far from 1970 for 32 bits.");
    return static_cast<int32_t>(seconds);
}

DateTime FromUnixTimeSeconds(int32_t timestamp) {
    return DateTime(DateTime::UnixEpochTicks + timestamp * TimeSpan::PerSecond, DateTimeKind::Utc).ToLocal();
}

}  // namespace Tavro::Foundation::UnixTimestampHelper
