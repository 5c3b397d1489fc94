/*
 * Keeps timed activities in a table under a key made of two ids, tells whether one is running, and
 * lists the windows of one. The question whether it runs moves the stored activity's time and
 * window along, while a listing works on a copy and leaves the table as it is. The windows
 * themselves are computed by ActivityData. Separately, a parser turns text into a checked date and
 * time.
 */
#include "net/schedule/activity_checker.h"

#include <algorithm>
#include <regex>

namespace Tavro::Framework::ActivityManager {

using namespace Foundation;

namespace Client {

bool ActivityDataExecutionInfo::TryGetNextExecutionTime(DateTime& start, DateTime& end) {
    if (_isReload) {
        _activity.RescheduleNextExecution();
    } else {
        _activity.Reload();
        _isReload = true;
    }
    start = end = DateTime();
    if (_activity.Dead()) return false;
    start = _activity.NextExecutionStartTime();
    end = _activity.NextExecutionEndTime();
    const TimeSpan second{TimeSpan::PerSecond};
    // One second past the end, so that the next call passes over this window: an end of 12:00:00
    // sets 12:00:01. Taking the minimum before adding keeps the sum within DateTime's range.
    _activity.SetDateTimeNow(std::min(end, DateTime(DateTime::MaxTicks) - second) + second);
    return true;
}

int64_t ActivityChecker::CreateActivityKey(int32_t id, int32_t subId) {
    // The lower half goes through uint32_t, or a negative sub id would fill the upper half with
    // ones. Ids 1 and 2 give 0x100000002.
    return static_cast<int64_t>(static_cast<uint64_t>(id) << 32 | static_cast<uint32_t>(subId));
}

bool ActivityChecker::AddRawActivityData(const RawActivityData& raw) {
    return IsDefined(raw.RepeatType) &&
           _activityDataTable.try_emplace(CreateActivityKey(raw.Id, raw.SubId), raw).second;
}

std::optional<bool> ActivityChecker::IsActivityRunning(int32_t id, int32_t subId, const DateTime& now) {
    const auto found = _activityDataTable.find(CreateActivityKey(id, subId));
    if (found == _activityDataTable.end()) return std::nullopt;
    ActivityData& activity = found->second;
    activity.SetDateTimeNow(now);
    if (!activity.Dead() && now > activity.NextExecutionEndTime()) activity.Reload();
    if (activity.Dead() || activity.IsIgnoreEndTime()) return std::nullopt;
    // The start belongs to the window, the end doesn't: from 10:00 to 11:00 it runs at 10:00 but
    // not at 11:00.
    return activity.NextExecutionStartTime() <= now && now < activity.NextExecutionEndTime();
}

std::optional<ActivityDataExecutionInfo> ActivityChecker::TryGetActivityDataExecutionInfo(
    int32_t id, int32_t subId, const DateTime& queryFrom) const {
    const auto found = _activityDataTable.find(CreateActivityKey(id, subId));
    if (found == _activityDataTable.end()) return std::nullopt;
    ActivityData activity = found->second;
    activity.SetDateTimeNow(queryFrom);
    activity.Revive();
    return ActivityDataExecutionInfo(activity);
}

}  // namespace Client

bool RepositoryHelper::ParseStringToDateTime(std::string_view text, DateTime& result) {
    constexpr size_t longestText = 200;  // the pattern takes stack for each character
    static const std::regex pattern(
        R"(\s*(\d{4})\s*-\s*(\d\d?)\s*-\s*(\d\d?)\s+(\d\d)\s*:\s*(\d\d?)\s*:\s*(\d\d?)\s*)");
    result = DateTime();
    std::cmatch match;
    if (text.size() > longestText || !std::regex_match(text.data(), text.data() + text.size(), match, pattern))
        return false;
    const auto part = [&match](int index) { return std::stoi(match[index]); };
    const int year = part(1), month = part(2), day = part(3), hour = part(4), minute = part(5), second = part(6);
    // The month is checked before DaysInMonth gets it. 2021-2-29 fails here, as that February has
    // 28 days.
    if (year < 1 || month < 1 || month > 12 || day < 1 || day > DaysInMonth(year, month)) return false;
    if (hour > 23 || minute > 59 || second > 59) return false;
    result = DateTime(year, month, day, hour, minute, second);
    return true;
}

}  // namespace Tavro::Framework::ActivityManager
