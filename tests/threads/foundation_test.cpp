// What the foundation allows from any thread, for the thread sanitizer to watch.
#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>
#include <thread>

#include "foundation/files.h"
#include "foundation/log_writer.h"
#include "foundation/manual_task_scheduler.h"
#include "foundation/object_pool.h"
#include "foundation/text.h"
#include "support/temporary_folder.h"

namespace Tavro::Foundation {

namespace {

// Gives each thread its index from 0 and joins them all before it returns, so the work may refer
// to the caller's locals.
void OnThreads(int count, const std::function<void(int)>& work) {
    std::vector<std::thread> threads;
    for (int i = 0; i < count; ++i)
        threads.emplace_back(work, i);
    for (auto& thread : threads)
        thread.join();
}

}  // namespace

TEST(Threads, TheLogWriterLosesNoLineAndKeepsEachThreadsOrder) {
    const TemporaryFolder folder;
    const std::string file = folder.Path() / "log";
    {
        // The inner scope destroys the writer before the file is read.
        LogWriter writer(file);
        OnThreads(4, [&](int thread) {
            for (int i = 0; i < 500; ++i) {
                writer.Log(std::to_string(thread) + ":" + std::to_string(i));
                // Thread 0 disposes of the writer halfway while it and the others go on logging.
                // Those later lines count too: each thread must end up with 500.
                if (i == 250 && thread == 0) writer.Dispose();  // and on: the others don't stop for it
            }
        });
    }
    std::vector<int> next(4);
    for (const auto& line : Split(*ReadFile(file), '\n')) {
        if (line.empty()) continue;
        // The message follows the first ", " of a line. In "2:17" the first character is the
        // thread and the text from index 2 is the number, which works only while thread numbers
        // have one digit.
        const std::string message = line.substr(line.find(", ") + 2);
        const int thread = message[0] - '0';
        // Threads may interleave freely, so each has its own next expected number.
        EXPECT_EQ(message.substr(2), std::to_string(next[static_cast<size_t>(thread)]++));
    }
    EXPECT_EQ(next, std::vector<int>(4, 500));
}

TEST(Threads, TheObjectPoolHandsEachObjectToOneThreadAtATime) {
    struct Busy {
        std::atomic<int> Users = 0;
    };
    std::atomic<int> clashes = 0;
    OnThreads(4, [&](int thread) {
        for (int i = 0; i < 2000; ++i) {
            auto object = ObjectPool<Busy>::Spawn();
            // The increment returns the count before it, so anything but 0 means that another
            // thread holds the same object right now.
            if (object->Users++ != 0) ++clashes;
            --object->Users;
            ObjectPool<Busy>::Despawn(std::move(object));
            // Empties the pool 20 times while the other threads spawn and despawn.
            if (thread == 0 && i % 100 == 0) ObjectPool<Busy>::Clear();
        }
    });
    EXPECT_EQ(clashes, 0);
}

TEST(Threads, TheSchedulerTakesTasksAndCancellationsFromAnyThread) {
    ManualTaskScheduler scheduler;
    std::atomic<int> left = 4 * 500;
    std::atomic<int> cancelledRuns = 0;
    std::thread owner([&] {
        while (left > 0) {
            if (scheduler.Peek()) scheduler.DispatchAllTasks();
        }
    });
    OnThreads(4, [&](int) {
        for (int i = 0; i < 500; ++i) {
            // The long first delay keeps the task from falling due before it is disposed of below,
            // even on a slow machine. A run counted here is therefore a cancellation that was
            // lost.
            const auto cancelled = scheduler.ScheduleOnInterval(Task([&] { ++cancelledRuns; }), 60'000, 1);
            scheduler.Schedule(Task([&] { --left; }), 1);
            cancelled->Dispose();
        }
    });
    // The owner uses the scheduler by reference and stops only after all 2000 tasks have run, so
    // it is joined before the scheduler is disposed of.
    owner.join();
    EXPECT_EQ(left, 0);
    EXPECT_EQ(cancelledRuns, 0);
    scheduler.Dispose();
}

}  // namespace Tavro::Foundation
