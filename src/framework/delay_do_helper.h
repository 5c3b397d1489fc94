#pragma once

#include <string>

#include "engine/core/routine.h"
#include "foundation/task_scheduler.h"

namespace Tavro::Framework {

using Foundation::Task;
using Foundation::TaskHandle;

/// Runs actions later, on the persistent host. An action made from a component and its member function, or with an
/// owner, ends with that one. Every delay costs one more frame after its time.
class DelayDoHelper {
public:
    /// In the next frame.
    static void DelayDoAction(Task action);
    /// When the routine has ended; without one in the next frame.
    static void DelayDoAction(Task action, Engine::Routine routine);
    static void DelayDoAction(Task action, float delaySec);
    /// And again after each interval, until its owner ends.
    static void DelayDoAction(Task action, float delaySec, float intervalSec);

    // The same as routines to wait for or to start elsewhere.
    static Engine::Routine IDelayDoAction(Task action, Engine::Routine routine);
    static Engine::Routine IDelayDoAction(Task action, float delaySec);
    static Engine::Routine IDelayDoAction(Task action, float delaySec, float intervalSec);
};

/// The scheduler of the running game: tasks run as routines on the persistent host. It refuses no delay.
class TaskScheduler final : public Foundation::ITaskScheduler {
public:
    static TaskScheduler& Instance();

    /// In the next frame.
    TaskHandle Enqueue(Task task);
    TaskHandle Schedule(Task task, int64_t delayTime) override;
    TaskHandle ScheduleOnInterval(Task task, int64_t firstDelayTime, int64_t period) override;
};

}  // namespace Tavro::Framework
