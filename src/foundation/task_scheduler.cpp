/*
 * Runs and cancels one task, with a lock around the stored task only.
 */
#include "foundation/task_scheduler.h"

namespace Tavro::Foundation {

TaskController::TaskController(Task task, int64_t period) : _task(std::move(task)), _period(period > 0 ? period : 0) {}

void TaskController::Execute() {
    Task task;
    {
        const std::lock_guard guard(_lock);
        task = _task;
    }
    if (task.IsGone()) {
        Dispose();
    } else if (task) {
        // Runs a copy outside the lock, so the task may dispose its own controller without a
        // deadlock. A Dispose that comes after the copy doesn't stop this run.
        task();
    }
}

void TaskController::Dispose() {
    Task dropped;  // what the task holds ends outside the lock
    const std::lock_guard guard(_lock);
    std::swap(dropped, _task);
    _period = 0;
    _isDisposed = true;
}

}  // namespace Tavro::Foundation
