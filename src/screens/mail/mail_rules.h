#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "foundation/date_time.h"

namespace Tavro::Gameplay::Halvane {

inline constexpr int32_t MailsPerPage = 20, MostMailPages = 10;

/// At least one; what lies beyond the last page can't be turned to.
int32_t MailPageCount(int32_t mailCount);

/// The time that a mail has left, in its largest unit.
struct MailDeadline {
    std::string_view Term;  ///< a pattern for the count
    int64_t Count = 0;
    float RefreshSeconds = 0;  ///< 0: it has expired, and the text stays
    bool IsMore = false;       ///< than the count says

    /// By the term's translation.
    std::string Text(const std::string& pattern) const;
};
MailDeadline DeadlineOf(Foundation::TimeSpan remaining);

}  // namespace Tavro::Gameplay::Halvane
