#include "screens/mail/mail_rules.h"

#include <algorithm>

#include "foundation/format.h"

namespace Tavro::Gameplay::Halvane {

int32_t MailPageCount(int32_t mailCount) {
    return (std::clamp(mailCount, 1, MailsPerPage * MostMailPages) - 1) / MailsPerPage + 1;
}

MailDeadline DeadlineOf(Foundation::TimeSpan remaining) {
    using Foundation::TimeSpan;
    constexpr int64_t mostDays = 365;
    const int64_t days = remaining.Ticks / TimeSpan::PerDay, hours = remaining.Ticks / TimeSpan::PerHour;
    const int64_t minutes = remaining.Ticks / TimeSpan::PerMinute, seconds = remaining.Ticks / TimeSpan::PerSecond;
    const float refresh = days > 1 ? 86400.0f : hours > 1 ? 3600.0f : minutes > 1 ? 60.0f : 1.0f;
    if (days >= 1) return {"{0,2}天", std::min(days, mostDays), refresh, days > mostDays};
    if (hours >= 1) return {"{0,2}時", hours, refresh};
    if (minutes >= 1) return {"{0,2}分", minutes, refresh};
    if (seconds >= 1) return {"{0,2}秒", seconds, refresh};
    return {"已過期"};
}

std::string MailDeadline::Text(const std::string& pattern) const {
    return (IsMore ? ">" : "") + Foundation::Format(pattern, Count);
}

}  // namespace Tavro::Gameplay::Halvane
