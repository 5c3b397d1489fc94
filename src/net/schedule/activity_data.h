#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "foundation/date_time.h"
#include "foundation/enum_names.h"

/// Things that the game offers only at certain times: seasons, shop refreshes, events.
namespace Tavro::Framework::ActivityManager {

TAVRO_ENUM(ActivityRepeatType, uint8_t, OnceOnly = 1, IntervalRepeatly = 2, RepeatAnnually = 3, RepeatMonthly = 4)

/// An activity as its table describes it. Times are wall-clock times of the game server; spans are whole minutes.
struct RawActivityData {
    ActivityRepeatType RepeatType{};
    int32_t Id = 0;
    int32_t SubId = 0;
    uint8_t SystemCategory = 0;
    Foundation::DateTime InitiateTime;        ///< when the activity's life begins
    Foundation::DateTime TerminateTime;       ///< and when it ends
    Foundation::DateTime ExecutionStartTime;  ///< when the first window opens
    int32_t Duration = 0;                     ///< of a window; below 1 it has no length
    int32_t Period = 0;                       ///< from one window's start to the next, when repeated in intervals
};
std::string ToText(const RawActivityData& activity);

/// One activity's schedule: the execution window that has not ended yet at a given moment. A copy is a schedule of its
/// own.
class ActivityData {
public:
    /// The repeat type must be one of the four.
    explicit ActivityData(const RawActivityData& raw);

    const RawActivityData& Raw() const { return _raw; }
    Foundation::DateTime NextExecutionStartTime() const { return _start; }
    Foundation::DateTime NextExecutionEndTime() const { return _end; }
    bool IsIgnoreEndTime() const { return _raw.Duration < 1; }

    /// No window is left.
    bool Dead() const { return _dead; }
    void Revive() { _dead = false; }

    /// The moment from which windows are sought: the device's clock until one is set.
    Foundation::DateTime DateTimeNow() const;
    void SetDateTimeNow(const Foundation::DateTime& now) { _now = now; }

    /// Finds the window that runs now, or the next one.
    void Reload();
    /// Goes on to the window after the current one. Move the moment past the current one first.
    void RescheduleNextExecution();

private:
    struct CalendarUnit;

    template <class Step>
    void WithinCalendar(Step step);
    void ReloadOnce();
    void ReloadInterval();
    void CheckInterval(std::string_view operation);
    void ReloadCalendar();
    void RescheduleCalendar();
    void FindCalendarWindow();
    int32_t FindPass(int32_t offset);
    Foundation::DateTime CalendarStart(int32_t pass) const;
    const CalendarUnit& Unit() const;

    Foundation::TimeSpan Length() const;
    void DieUnlessWindowFits();
    void Warn(std::string_view message) const;

    RawActivityData _raw;
    Foundation::DateTime _firstStart;  ///< the interval kind moves it into the activity's life
    std::optional<Foundation::DateTime> _now;
    Foundation::DateTime _start, _end;
    int32_t _pass = 0;  ///< years or months from the first start to the current one
    bool _dead = false;
};

}  // namespace Tavro::Framework::ActivityManager
