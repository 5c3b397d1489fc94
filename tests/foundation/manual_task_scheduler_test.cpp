/*
 * Checks a scheduler that runs tasks only when it is told to dispatch. A manual clock stands in
 * for real time, so each test schedules, moves the time and compares the names that ran. The cases
 * cover refused input, the two clocks used for delays, order, periods, and tasks that change, fail
 * or destroy the scheduler while it dispatches.
 */
#include "foundation/manual_task_scheduler.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "foundation/clock.h"
#include "support/recording_logger.h"

namespace Tavro::Foundation {

class ManualTaskSchedulerTest : public testing::Test {
protected:
    // Each task adds its name to Ran, so the text shows both what ran and in which order.
    Task Note(std::string name) {
        return Task([this, name] { Ran += name; });
    }
    void Pass(int64_t milliseconds) { Time.Advance(std::chrono::milliseconds(milliseconds)); }
    std::string Dispatch() {
        // Clearing first makes the result tell of this one dispatch only.
        Ran.clear();
        Scheduler.DispatchAllTasks();
        return Ran;
    }

    ManualClock Time;
    // Members are built in the order of declaration: the manual clock is in place before the
    // scheduler exists, and Log outlives the scheduler that points to it.
    ClockScope Scope{Time};
    RecordingLogger Log;
    ManualTaskScheduler Scheduler{&Log};
    std::string Ran;
};

TEST_F(ManualTaskSchedulerTest, RefusesWhatCannotBeTimed) {
    EXPECT_EQ(Scheduler.Schedule(Note("a"), 0), nullptr);
    EXPECT_EQ(Scheduler.Schedule(nullptr, 100), nullptr);
    // An interval may start with a delay of 0 but needs a period above 0, whereas a single task
    // needs a delay above 0.
    EXPECT_EQ(Scheduler.ScheduleOnInterval(Note("a"), 0, 0), nullptr);
    EXPECT_EQ(Scheduler.ScheduleOnInterval(Note("a"), -1, 5), nullptr);
    EXPECT_EQ(Log.Count(LogLevel::Warn, "[ManualTaskScheduler.Schedule] Invalid parameters."), 2);
    EXPECT_EQ(Log.Count(LogLevel::Warn, "[ManualTaskScheduler.ScheduleOnInterval] Invalid parameters."), 2);
    // A due time beyond the range throws rather than wrapping into the past, and Peek shows that
    // nothing was left scheduled.
    EXPECT_THROW(Scheduler.Schedule(Note("a"), INT64_MAX), std::out_of_range);
    EXPECT_THROW(Scheduler.ScheduleOnInterval(Note("a"), 1, INT64_MAX), std::out_of_range);
    EXPECT_FALSE(Scheduler.Peek());
}

TEST_F(ManualTaskSchedulerTest, TimesShortDelaysByTheMonotonicClockAndLongOnesByTheWallClock) {
    // 15000 ms is the longest delay timed by the monotonic clock. Setting the wall clock a day
    // ahead therefore makes only the 15001 ms task due.
    Scheduler.Schedule(Note("wall"), 15001);
    Scheduler.Schedule(Note("precise"), 15000);
    Time.SetUtc(Time.UtcNow() + TimeSpan::FromDays(1));
    EXPECT_EQ(Dispatch(), "wall") << "only the long delay follows a change of the wall clock";
    Pass(14999);
    EXPECT_FALSE(Scheduler.Peek());
    Pass(1);
    EXPECT_TRUE(Scheduler.Peek());
    EXPECT_EQ(Dispatch(), "precise");
    EXPECT_FALSE(Scheduler.Peek());
}

TEST_F(ManualTaskSchedulerTest, RunsInOrderOfTimeThenOfScheduling) {
    Scheduler.Schedule(Note("w"), 16000);
    Scheduler.Schedule(Note("3"), 50);
    // Tasks 1 and 2 are due at the same moment, so the order of scheduling decides between them.
    Scheduler.Schedule(Note("1"), 20);
    Scheduler.Schedule(Note("2"), 20);
    Pass(20000);
    EXPECT_EQ(Dispatch(), "123w");
}

TEST_F(ManualTaskSchedulerTest, KeepsAPeriodFromEachDispatch) {
    const auto handle = Scheduler.ScheduleOnInterval(Note("p"), 0, 500);
    EXPECT_EQ(Dispatch(), "p");
    // The next run counts from the dispatch at 1700, not from the missed times: it is due at 2200,
    // so 2199 is still too early.
    Pass(1700);
    EXPECT_EQ(Dispatch(), "p") << "late by three periods, it runs once";
    Pass(499);
    EXPECT_EQ(Dispatch(), "");
    Pass(1);
    EXPECT_EQ(Dispatch(), "p");
    handle->Dispose();
    Pass(500);
    EXPECT_EQ(Dispatch(), "");
}

TEST_F(ManualTaskSchedulerTest, TasksMayScheduleCancelAndFail) {
    // The handles are declared first and captured by reference, because the task needs its own
    // handle, which exists only once it has been scheduled.
    TaskHandle self, other;
    self = Scheduler.ScheduleOnInterval(Task([&] {
                                            Ran += "a";
                                            self->Dispose();
                                            other->Dispose();
                                            // With a delay of 0 it is due at once, yet it waits
                                            // for the next dispatch; otherwise a task that
                                            // schedules itself anew could keep one dispatch
                                            // running forever.
                                            Scheduler.ScheduleOnInterval(Note("new"), 0, 10);
                                            throw std::runtime_error("broken");
                                        }),
                                        10, 10);
    other = Scheduler.Schedule(Note("never"), 10);
    Scheduler.Schedule(Note("b"), 10);
    Pass(10);
    EXPECT_EQ(Dispatch(), "ab") << "an error ends only its task; what was cancelled doesn't run";
    EXPECT_EQ(Log.Count(LogLevel::Error, "broken"), 1);
    EXPECT_EQ(Dispatch(), "new");
    Pass(10);
    EXPECT_EQ(Dispatch(), "new");
}

TEST_F(ManualTaskSchedulerTest, DisposingRunsWhatIsDueOnceMore) {
    Scheduler.Schedule(Note("due"), 10);
    Scheduler.Schedule(Note("later"), 20);
    const auto periodic = Scheduler.ScheduleOnInterval(Note("periodic"), 10, 10);
    Pass(10);
    // Both "due" and "periodic" have reached their time, but only the single task runs. "later" is
    // dropped, and nothing can be scheduled afterwards.
    Scheduler.Dispose();
    EXPECT_EQ(Ran, "due");
    EXPECT_EQ(periodic->Period(), 0) << "a periodic task is cancelled in place of being scheduled again";
    Pass(100);
    Scheduler.Dispose();
    EXPECT_EQ(Ran, "due");
    EXPECT_EQ(Scheduler.Schedule(Note("x"), 1), nullptr);
}

TEST_F(ManualTaskSchedulerTest, MayBeDestroyedByItsOwnTask) {
    auto scheduler = std::make_unique<ManualTaskScheduler>();
    // The first task destroys the scheduler in the middle of its dispatch, and "next" must still
    // run, so the loop can't depend on the scheduler's members.
    scheduler->Schedule(Task([&] { scheduler.reset(); }), 1);
    scheduler->Schedule(Note("next"), 1);
    Pass(1);
    scheduler->DispatchAllTasks();
    EXPECT_EQ(Ran, "next");
}

}  // namespace Tavro::Foundation
