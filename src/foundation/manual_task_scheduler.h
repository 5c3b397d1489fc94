#pragma once

#include <atomic>
#include <map>
#include <mutex>
#include <vector>

#include "foundation/log.h"
#include "foundation/task_scheduler.h"

namespace Tavro::Foundation {

/// Timed tasks without a thread: the owner asks Peek each frame and calls DispatchAllTasks when something is due.
/// Delays up to 15 s go by the monotonic clock, longer ones by the wall clock, which runs on while a device sleeps.
/// Scheduling and cancelling are safe from any thread. A task may schedule, cancel and even destroy the scheduler.
class ManualTaskScheduler final : public ITaskScheduler {
public:
    /// Without a logger it says nothing.
    explicit ManualTaskScheduler(ILogger* customLogger = nullptr);

    TaskHandle Schedule(Task task, int64_t delayTime) override;
    TaskHandle ScheduleOnInterval(Task task, int64_t firstDelayTime, int64_t period) override;

    /// Whether any task is due. Costs the same however many wait.
    bool Peek() const;
    /// Runs what is due: by time, and in the order of scheduling where times are equal. What a task schedules waits for
    /// the next call. A periodic task that is late by several periods runs once.
    void DispatchAllTasks();
    /// Runs what is due one last time; from then on nothing can be scheduled.
    void Dispose();

private:
    /// Tasks by due time, in units of 100 ns of the table's own clock. Equal times keep the order of adding.
    struct Table {
        mutable std::mutex Lock;
        std::multimap<int64_t, TaskHandle> Tasks;

        bool IsDue(int64_t now) const;
        void TakeDue(int64_t now, std::vector<TaskHandle>& due);
    };

    TaskHandle Add(TaskHandle handle, int64_t delayTime);
    bool AddScheduledTask(int64_t due, const TaskHandle& handle, Table& table);

    ILogger& _logger;
    const int _id;
    std::atomic<bool> _isDisposed = false;
    Table _preciseScheduledTasks;
    Table _accurateScheduledTasks;
};

}  // namespace Tavro::Foundation
