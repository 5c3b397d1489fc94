/*
 * Computes the execution windows of an activity that happens once, in intervals of minutes, or by
 * the calendar. Reload finds the window that runs or comes next at the current time, which is the
 * one set for the activity or else the clock's; RescheduleNextExecution goes on from the window
 * held. Both leave their result in _start and _end, or set _dead when no window fits the
 * activity's limits, so the two times count only while _dead isn't set. Neither of them takes
 * _dead back.
 */
#include "net/schedule/activity_data.h"

#include <algorithm>
#include <stdexcept>

#include "foundation/clock.h"
#include "foundation/internal_logger.h"

namespace Tavro::Framework::ActivityManager {

using namespace Foundation;

/// Yearly and monthly activities are one kind that counts in different units.
struct ActivityData::CalendarUnit {
    std::string_view TypeName, Name, Plural;
    int32_t Months;
    int32_t Candidates;  ///< how many windows are tried before the schedule is given up
};

namespace {

TimeSpan Minutes(int64_t count) { return {count * TimeSpan::PerMinute}; }

/// How many whole periods of so many minutes lie between two moments.
int64_t Periods(TimeSpan between, int32_t period) { return between.Ticks / Minutes(period).Ticks; }

}  // namespace

std::string ToText(const RawActivityData& activity) {
    return Format("RawActivityData({0}/{1}/{2})", activity.SystemCategory, activity.Id, activity.SubId);
}

ActivityData::ActivityData(const RawActivityData& raw) : _raw(raw), _firstStart(raw.ExecutionStartTime) {
    if (Clock::Current().Now() >= raw.TerminateTime) {
        InternalLoggerHelper::Default().Debug(
            "[ActivityData.ActivityData] nowDay > LifePeriodEndTime. ActivityId = {0} ActivitySubId = {1}", raw.Id,
            raw.SubId);
        _dead = true;
    }
    Reload();
}

DateTime ActivityData::DateTimeNow() const { return _now ? *_now : Clock::Current().Now(); }

/// A window that would lie beyond the year 9999 ends the schedule.
template <class Step>
void ActivityData::WithinCalendar(Step step) {
    try {
        step();
    } catch (const std::out_of_range&) {
        _dead = true;
    }
}

void ActivityData::Reload() {
    WithinCalendar([this] {
        switch (_raw.RepeatType) {
            case ActivityRepeatType::OnceOnly: return ReloadOnce();
            case ActivityRepeatType::IntervalRepeatly: return ReloadInterval();
            case ActivityRepeatType::RepeatAnnually:
            case ActivityRepeatType::RepeatMonthly: return ReloadCalendar();
        }
    });
}

void ActivityData::RescheduleNextExecution() {
    WithinCalendar([this] {
        switch (_raw.RepeatType) {
            case ActivityRepeatType::OnceOnly: _dead = true; return;
            case ActivityRepeatType::IntervalRepeatly:
                // Moves both ends by one period whatever the time is: 10:00 to 10:30 with a period
                // of 60 becomes 11:00 to 11:30.
                _start = _start + Minutes(_raw.Period);
                _end = _end + Minutes(_raw.Period);
                return CheckInterval("RescheduleNextExecution");
            case ActivityRepeatType::RepeatAnnually:
            case ActivityRepeatType::RepeatMonthly: return RescheduleCalendar();
        }
    });
}

// --- Once ---

void ActivityData::ReloadOnce() {
    const DateTime end = _firstStart + Length();
    const bool isOver = !IsIgnoreEndTime() && DateTimeNow() > end;
    // The whole window must lie within the limits: its end may fall on TerminateTime, its start
    // may not.
    if (_raw.InitiateTime > _firstStart || _firstStart >= _raw.TerminateTime || isOver || end > _raw.TerminateTime) {
        _dead = true;
        return;
    }
    _start = _firstStart;
    _end = end;
    InternalLoggerHelper::Default().Debug(
        "[OnceActivityData.Reload], ActivityId = {0}, ActivitySubId = {1}, NextExecutionStartTime = {2}, "
        "NextExecutionEndTime = {3}",
        _raw.Id, _raw.SubId, _start, _end);
}

// --- In intervals ---

void ActivityData::ReloadInterval() {
    if (_raw.Period < 1) {
        Warn("[IntervalRepeatActivityData.Reload] Time between two Activity is missing.");
        _dead = true;
        return;
    }
    if (_raw.Duration > _raw.Period) {
        Warn("[IntervalRepeatActivityData.Reload] Duration > Period.");
        _dead = true;
        return;
    }
    const TimeSpan period = Minutes(_raw.Period);
    if (_firstStart < _raw.InitiateTime) {
        Warn("[IntervalRepeatActivityData.Reload] FirstExecutionStartTime < LifePeriodStartTime.");
        // Moves the first start into the allowed time by whole periods. From 08:00 with a period
        // of 60 and InitiateTime at 10:30, 2 periods give 10:00, still too early, so it becomes
        // 11:00. The change stays, so later calls skip this.
        const int64_t passed = Periods(_raw.InitiateTime - _firstStart, _raw.Period);
        _firstStart = _firstStart + TimeSpan{passed * period.Ticks};
        if (_firstStart < _raw.InitiateTime) _firstStart = _firstStart + period;
    }
    const DateTime now = DateTimeNow();
    _start = _firstStart;
    if (now > _firstStart) {
        // With a first start at 08:00, a period of 60 and a duration of 20: at 09:10 the window
        // from 09:00 still runs; at 09:30 it is over and 10:00 comes next.
        _start = _firstStart + TimeSpan{Periods(now - _firstStart, _raw.Period) * period.Ticks};
        // The first comparison is for windows without length, which would otherwise be over at the
        // moment they start.
        const bool stillRuns = _start == now || _start + Length() > now;
        if (!stillRuns) _start = _start + period;
    }
    _end = _start + Length();
    CheckInterval("Reload");
}

void ActivityData::CheckInterval(std::string_view operation) {
    DieUnlessWindowFits();
    if (_dead) return;
    InternalLoggerHelper::Default().Debug(
        "[IntervalRepeatActivityData.{0}] ActivityId = {1}, ActivitySubId = {2}, NextExecutionStartTime = {3}, "
        "NextExecutionEndTime = {4}",
        operation, _raw.Id, _raw.SubId, _start, _end);
}

// --- By the calendar ---

const ActivityData::CalendarUnit& ActivityData::Unit() const {
    static constexpr CalendarUnit annually{"RepeatAnnuallyActivityData", "Year", "years", 12, 8};
    static constexpr CalendarUnit monthly{"RepeatMonthlyActivityData", "Month", "months", 1, 12};
    return _raw.RepeatType == ActivityRepeatType::RepeatAnnually ? annually : monthly;
}

// Counts from the first start rather than the last window, so that a day changed by a short month
// doesn't carry over to later ones.
DateTime ActivityData::CalendarStart(int32_t pass) const { return _firstStart.AddMonths(pass * Unit().Months); }

void ActivityData::ReloadCalendar() {
    if (_firstStart < _raw.InitiateTime) {
        Warn(Format("[{0}.Reload] ActivityStartTime > ActivityActiveStartTime.", Unit().TypeName));
    }
    const DateTime now = DateTimeNow();
    if (now >= _raw.TerminateTime) {
        _dead = true;
        return;
    }
    // Numbers the months through the years; for yearly activities the division leaves the year.
    // Monthly from January 2024, in March 2024: 24290 - 24288 - 1 = 1, so February is tried first.
    const auto count = [this](const DateTime& time) { return (12 * time.Year() + time.Month() - 1) / Unit().Months; };
    // One early: a window that opened in the last year or month may still run.
    _pass = std::max(0, count(now) - count(_firstStart) - 1);
    FindCalendarWindow();
}

void ActivityData::RescheduleCalendar() {
    if (DateTimeNow() > _raw.TerminateTime) {
        Warn(Format("[{0}.RescheduleNextExecution] nowDay > LifePeriodEndTime.", Unit().TypeName));
        _dead = true;
        return;
    }
    // The search begins at the pass of the last window, which is left behind only when the time
    // has moved past its end.
    FindCalendarWindow();
}

void ActivityData::FindCalendarWindow() {
    const int32_t pass = FindPass(0);
    if (_dead) return;
    // FindPass(1) counts from _pass, so this comes before it.
    _pass = pass;
    _start = CalendarStart(pass);
    _end = _start + Length();
    // A monthly window of 40 days from the 1st would still run when the next one opens, which ends
    // the schedule.
    if (CalendarStart(FindPass(1)) < _end) {
        Warn(Format("[{0}.CalculateNextNearest{1}Pass] Next Activity will start before pre-activity end.",
                    Unit().TypeName, Unit().Name));
        _dead = true;
    }
    DieUnlessWindowFits();
}

int32_t ActivityData::FindPass(int32_t offset) {
    const DateTime now = DateTimeNow();
    const int32_t from = _pass + offset;
    const int32_t to = from + Unit().Candidates;
    for (int32_t pass = from; pass < to; ++pass) {
        const DateTime start = CalendarStart(pass);
        // The second comparison keeps a window without length that starts right now.
        const bool isOver = start + Length() <= now && start < now;
        // Monthly from the 31st, this takes only months with 31 days; yearly from 29 February,
        // only leap years.
        const bool keepsItsDay = start.Day() == _firstStart.Day();  // shorter months have no 31st
        if (!isOver && start >= _raw.InitiateTime && keepsItsDay) return pass;
    }
    Warn(Format("[{0}.TryGetNextNearest{1}Pass] No activity can be found in next {2} {3}.", Unit().TypeName,
                Unit().Name, Unit().Candidates, Unit().Plural));
    _dead = true;
    return to;
}

// --- Shared ---

TimeSpan ActivityData::Length() const { return Minutes(std::max(_raw.Duration, 0)); }

void ActivityData::DieUnlessWindowFits() {
    if (_start >= _raw.TerminateTime || _end > _raw.TerminateTime) _dead = true;
}

void ActivityData::Warn(std::string_view message) const {
    InternalLoggerHelper::Default().Warn("{0} ActivityId = {1} ActivitySubId = {2}", message, _raw.Id, _raw.SubId);
}

}  // namespace Tavro::Framework::ActivityManager
