#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string_view>

#include "net/schedule/activity_data.h"

namespace Tavro::Framework::ActivityManager {

namespace Client {

/// Lists the execution windows of one activity, from a moment on.
class ActivityDataExecutionInfo {
public:
    explicit ActivityDataExecutionInfo(const ActivityData& activity) : _activity(activity) {}

    const ActivityData& Activity() const { return _activity; }

    /// The next window; false, with empty times, when there is none left.
    bool TryGetNextExecutionTime(Foundation::DateTime& start, Foundation::DateTime& end);

private:
    ActivityData _activity;
    bool _isReload = false;
};

/// The client's table of timed activities.
class ActivityChecker {
public:
    /// The activity's id in the upper half, its sub id in the lower.
    static int64_t CreateActivityKey(int32_t id, int32_t subId);

    /// False when the record has no valid repeat type, or ids that are taken.
    bool AddRawActivityData(const RawActivityData& raw);

    /// Whether the activity runs. Unknown when there is none, when it is over for good, and when its windows have no
    /// length.
    std::optional<bool> IsActivityRunning(int32_t id, int32_t subId, const Foundation::DateTime& now);

    /// The windows from a moment on, also of an activity that is over for good; none for an unknown activity.
    std::optional<ActivityDataExecutionInfo> TryGetActivityDataExecutionInfo(
        int32_t id, int32_t subId, const Foundation::DateTime& queryFrom) const;

private:
    std::map<int64_t, ActivityData> _activityDataTable;
};

}  // namespace Client

namespace RepositoryHelper {
/// Reads times such as "2020-2-29 08:05:00": hours have two digits, the other numbers after the year one or two. Other
/// texts give the earliest time and false.
bool ParseStringToDateTime(std::string_view text, Foundation::DateTime& result);
}  // namespace RepositoryHelper

}  // namespace Tavro::Framework::ActivityManager
