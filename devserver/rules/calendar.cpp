/*
 * Splits the table of routines in two: seasons become plain windows, while all else goes to the
 * activity checker, which works out the execution times. From and IsRunning ask only the checker,
 * and SeasonAt only the list of seasons. A window includes its start but not its end.
 */
#include "devserver/rules/calendar.h"

#include <algorithm>

namespace Tavro::DevServer {

using namespace Framework::ActivityManager;

Calendar::Calendar(const Tables& tables) {
    for (const auto& row : tables.Routines.Data()) {
        RawActivityData raw{.RepeatType = static_cast<ActivityRepeatType>(row.RepeatType),
                            .Id = row.Id,
                            .SubId = row.SubId,
                            .Duration = row.Duration,
                            .Period = row.Period};
        RepositoryHelper::ParseStringToDateTime(row.InitiateTime, raw.InitiateTime);
        RepositoryHelper::ParseStringToDateTime(row.TerminateTime, raw.TerminateTime);
        RepositoryHelper::ParseStringToDateTime(row.ExecutionStartTime, raw.ExecutionStartTime);
        if (row.Id == static_cast<int32_t>(Activity::Season)) {
            const DateTime start = raw.ExecutionStartTime.WithKind(Foundation::DateTimeKind::Unspecified);
            // Durations count minutes, so 1440 is one day.
            const Foundation::TimeSpan length{row.Duration * Foundation::TimeSpan::PerMinute};
            // For a season the SubId is its number.
            _seasons.push_back({{start, start + length}, row.SubId});
        } else {
            _activities.AddRawActivityData(raw);
        }
    }
}

std::optional<Calendar::Window> Calendar::From(Activity activity, int32_t subId, DateTime time) const {
    auto windows = _activities.TryGetActivityDataExecutionInfo(static_cast<int32_t>(activity), subId, time);
    Window window;
    // The first may be the one that ends at this very moment.
    while (windows && windows->TryGetNextExecutionTime(window.Start, window.End)) {
        // An empty window ends the search as if there were no more.
        if (window.End == window.Start) break;
        // For a window from 10:00 to 12:00, asking at 12:00 moves on to the next one, in keeping
        // with Holds.
        if (window.End > time) return window;
    }
    return std::nullopt;
}

bool Calendar::IsRunning(Activity activity, int32_t subId, DateTime time) const {
    // From may also return a window that is yet to come, so its start has to be tested too.
    const auto window = From(activity, subId, time);
    return window && window->Holds(time);
}

std::optional<Calendar::Season> Calendar::SeasonAt(DateTime time) const {
    // Where seasons overlap, the earlier row wins.
    const auto found = std::ranges::find_if(_seasons, [time](const Season& season) { return season.Holds(time); });
    return found != _seasons.end() ? std::optional(*found) : std::nullopt;
}

}  // namespace Tavro::DevServer
