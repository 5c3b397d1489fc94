/*
 * Keeps tasks in two tables sorted by due time, one for each clock, and runs them when the owner
 * asks. Scheduling makes a handle and puts it in the table that fits its delay. A dispatch takes
 * the due handles out of both tables, puts the periodic ones back, and then runs them outside the
 * table locks, so that a task can schedule others without a deadlock.
 */
#include "foundation/manual_task_scheduler.h"

#include <stdexcept>

#include "foundation/clock.h"
#include "foundation/error_text.h"

namespace Tavro::Foundation {

namespace {

// In milliseconds, inclusive: 15,000 still goes by the monotonic clock, 15,001 by the wall clock.
constexpr int64_t PreciseTimeoutThreshold = 15'000;

int64_t PreciseNow() { return Clock::Current().Monotonic().count() / 100; }
int64_t WallNow() { return Clock::Current().UtcNow().Ticks(); }

/// Refuses times that lead out of the calendar, before anything is scheduled with them.
void CheckReach(int64_t milliseconds) {
    // Divides the time left instead of multiplying the delay, which could overflow for huge
    // values.
    if (milliseconds > (DateTime::MaxTicks - WallNow()) / TimeSpan::PerMillisecond) {
        throw std::out_of_range("The task would be due after the year 9999.");
    }
}

int NextId() {
    static std::atomic<int> last = 0;
    return ++last;
}

}  // namespace

bool ManualTaskScheduler::Table::IsDue(int64_t now) const {
    const std::lock_guard guard(Lock);
    return !Tasks.empty() && Tasks.begin()->first <= now;
}

void ManualTaskScheduler::Table::TakeDue(int64_t now, std::vector<TaskHandle>& due) {
    const std::lock_guard guard(Lock);
    // The upper bound takes in tasks due exactly now, in agreement with IsDue.
    const auto end = Tasks.upper_bound(now);
    for (auto at = Tasks.begin(); at != end; ++at)
        due.push_back(std::move(at->second));
    Tasks.erase(Tasks.begin(), end);
}

ManualTaskScheduler::ManualTaskScheduler(ILogger* customLogger)
    : _logger(customLogger ? *customLogger : NullLogger::Default()), _id(NextId()) {
    _logger.Debug("[ManualTaskScheduler.Ctor] Scheduler {0} starts.", _id);
}

TaskHandle ManualTaskScheduler::Schedule(Task task, int64_t delayTime) {
    if (!task || delayTime <= 0) {
        _logger.Warn("[ManualTaskScheduler.Schedule] Invalid parameters.");
        return nullptr;
    }
    return Add(std::make_shared<TaskController>(std::move(task)), delayTime);
}

TaskHandle ManualTaskScheduler::ScheduleOnInterval(Task task, int64_t firstDelayTime, int64_t period) {
    // A first delay of 0 is accepted and is due at once, whereas Schedule refuses it. The period
    // must be positive, because dispatching treats 0 as a task that runs once.
    if (!task || firstDelayTime < 0 || period <= 0) {
        _logger.Warn("[ManualTaskScheduler.ScheduleOnInterval] Invalid parameters.");
        return nullptr;
    }
    // Checked once here, since putting the task back later doesn't check it again.
    CheckReach(period);
    return Add(std::make_shared<TaskController>(std::move(task), period), firstDelayTime);
}

TaskHandle ManualTaskScheduler::Add(TaskHandle handle, int64_t delayTime) {
    CheckReach(delayTime);
    const int64_t delay = delayTime * TimeSpan::PerMillisecond;
    const bool added = delayTime <= PreciseTimeoutThreshold
                           ? AddScheduledTask(PreciseNow() + delay, handle, _preciseScheduledTasks)
                           : AddScheduledTask(WallNow() + delay, handle, _accurateScheduledTasks);
    if (added) return handle;
    handle->Dispose();
    return nullptr;
}

bool ManualTaskScheduler::AddScheduledTask(int64_t due, const TaskHandle& handle, Table& table) {
    const std::lock_guard guard(table.Lock);
    // Tested under the table's lock: Dispose sets the flag before it takes that lock, so nothing
    // can slip in after its last collection.
    if (_isDisposed) return false;
    table.Tasks.emplace(due, handle);
    return true;
}

bool ManualTaskScheduler::Peek() const {
    return _preciseScheduledTasks.IsDue(PreciseNow()) || _accurateScheduledTasks.IsDue(WallNow());
}

void ManualTaskScheduler::DispatchAllTasks() {
    std::vector<TaskHandle> due;
    const int64_t preciseNow = PreciseNow();
    _preciseScheduledTasks.TakeDue(preciseNow, due);
    const int64_t wallNow = WallNow();
    _accurateScheduledTasks.TakeDue(wallNow, due);

    // Puts periodic tasks back before running any. The next time counts from now, not from the
    // missed one: with a period of 1,000 ms, a task that is 3,500 ms late runs once and is due
    // again in 1,000 ms.
    for (const auto& handle : due) {
        const int64_t period = handle->Period();
        if (period <= 0) continue;
        const int64_t interval = period * TimeSpan::PerMillisecond;
        const bool added = period <= PreciseTimeoutThreshold
                               ? AddScheduledTask(preciseNow + interval, handle, _preciseScheduledTasks)
                               : AddScheduledTask(wallNow + interval, handle, _accurateScheduledTasks);
        if (!added) handle->Dispose();
    }

    // A task may destroy this scheduler: from here on only the locals are used.
    ILogger& logger = _logger;
    const int id = _id;
    for (const auto& handle : due) {
        // An exception is logged and the remaining due tasks still run.
        try {
            handle->Execute();
        } catch (...) {
            logger.Error(
                "[ManualTaskScheduler.DispatchThreadProc] An exception occurs when scheduler {0} executes a task:\n{1}",
                id, ErrorText());
        }
        // Periodic handles stay alive, as they already wait in a table again.
        if (handle->Period() <= 0) handle->Dispose();
    }
}

void ManualTaskScheduler::Dispose() {
    // The exchange lets just the first call dispatch, even when several threads dispose at once.
    if (!_isDisposed.exchange(true)) DispatchAllTasks();
}

}  // namespace Tavro::Foundation
