#include "framework/delay_do_helper.h"

#include "engine/core/game.h"
#include "engine/core/guard.h"
#include "framework/singleton.h"

namespace Tavro::Framework {

using Engine::NextFrame;
using Engine::Routine;
using Engine::Seconds;

namespace {

constexpr float MillisecondsPerSecond = 1000;

Routine RunOnce(TaskHandle task, float delaySec) {
    co_await Seconds(delaySec);
    co_await NextFrame();
    task->Execute();
}

Routine RunRepeatedly(TaskHandle task, float delaySec, float intervalSec) {
    co_await Seconds(delaySec);
    while (!task->IsDisposed()) {
        co_await NextFrame();
        Engine::Guard([&] { task->Execute(); });  // an error ends only that run
        co_await Seconds(intervalSec);
    }
}

Routine RunInNextFrame(TaskHandle task) {
    co_await NextFrame();
    task->Execute();
}

}  // namespace

void DelayDoHelper::DelayDoAction(Task action) { TaskScheduler::Instance().Enqueue(std::move(action)); }

void DelayDoHelper::DelayDoAction(Task action, Routine routine) {
    SingletonHost::StartRoutine(IDelayDoAction(std::move(action), std::move(routine)));
}
void DelayDoHelper::DelayDoAction(Task action, float delaySec) {
    SingletonHost::StartRoutine(IDelayDoAction(std::move(action), delaySec));
}
void DelayDoHelper::DelayDoAction(Task action, float delaySec, float intervalSec) {
    SingletonHost::StartRoutine(IDelayDoAction(std::move(action), delaySec, intervalSec));
}

Routine DelayDoHelper::IDelayDoAction(Task action, Routine routine) {
    if (!routine) co_await NextFrame();
    co_await routine;
    action.Notify();
}
Routine DelayDoHelper::IDelayDoAction(Task action, float delaySec) {
    return RunOnce(std::make_shared<Foundation::TaskController>(std::move(action)), delaySec);
}
Routine DelayDoHelper::IDelayDoAction(Task action, float delaySec, float intervalSec) {
    return RunRepeatedly(std::make_shared<Foundation::TaskController>(std::move(action)), delaySec, intervalSec);
}

TaskScheduler& TaskScheduler::Instance() {
    static TaskScheduler scheduler;
    return scheduler;
}

TaskHandle TaskScheduler::Enqueue(Task task) {
    auto handle = std::make_shared<Foundation::TaskController>(std::move(task));
    SingletonHost::StartRoutine(RunInNextFrame(handle));
    return handle;
}

TaskHandle TaskScheduler::Schedule(Task task, int64_t delayTime) {
    auto handle = std::make_shared<Foundation::TaskController>(std::move(task));
    SingletonHost::StartRoutine(RunOnce(handle, static_cast<float>(delayTime) / MillisecondsPerSecond));
    return handle;
}

TaskHandle TaskScheduler::ScheduleOnInterval(Task task, int64_t firstDelayTime, int64_t period) {
    auto handle = std::make_shared<Foundation::TaskController>(std::move(task));
    SingletonHost::StartRoutine(RunRepeatedly(handle, static_cast<float>(firstDelayTime) / MillisecondsPerSecond,
                                              static_cast<float>(period) / MillisecondsPerSecond));
    return handle;
}

}  // namespace Tavro::Framework
