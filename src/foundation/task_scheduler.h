#pragma once

#include <atomic>
#include <cstdint>
#include <memory>
#include <mutex>

#include "foundation/event.h"

namespace Tavro::Foundation {

/// What a scheduler runs. Made from a tracked object and its member function, or with an owner, it ends with that one.
using Task = Handler<void()>;

/// The handle of a scheduled task. Letting go of it changes nothing; disposing it cancels the task. Safe from any
/// thread.
class TaskController {
public:
    /// A period of 0 or less makes a task that runs once.
    explicit TaskController(Task task, int64_t period = 0);

    /// The repeat interval in ms; 0 for a task that runs once or was cancelled.
    int64_t Period() const { return _period.load(); }
    /// Runs the task unless it was cancelled.
    void Execute();
    void Dispose();
    /// Whether it was disposed, by its holder or with its owner.
    bool IsDisposed() const { return _isDisposed.load(); }

private:
    std::mutex _lock;
    Task _task;  // none once cancelled
    std::atomic<int64_t> _period;
    std::atomic<bool> _isDisposed = false;
};

using TaskHandle = std::shared_ptr<TaskController>;

/// Runs tasks later, on the thread that owns the game. Times are in milliseconds. Both operations return none when the
/// request is refused.
class ITaskScheduler {
public:
    virtual ~ITaskScheduler() = default;
    virtual TaskHandle Schedule(Task task, int64_t delayTime) = 0;
    virtual TaskHandle ScheduleOnInterval(Task task, int64_t firstDelayTime, int64_t period) = 0;
};

}  // namespace Tavro::Foundation
