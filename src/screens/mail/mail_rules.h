#pragma once

#include <cstdint>
#include <string>

#include "foundation/date_time.h"

namespace Tavro::Gameplay::Halvane {

inline constexpr int32_t MailsPerPage = 20, MostMailPages = 10;

/// At least one; what lies beyond the last page can't be turned to.
int32_t MailPageCount(int32_t mailCount);

/// The time that a mail has left, in its largest unit.
struct MailDeadline {
    std::string Text;
    float RefreshSeconds = 0;  ///< 0: it has expired, and the text stays
};
MailDeadline DeadlineOf(Foundation::TimeSpan remaining);

}  // namespace Tavro::Gameplay::Halvane
