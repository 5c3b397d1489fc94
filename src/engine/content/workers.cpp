/*
 * Runs work on a few threads that share one queue. Start wraps the work in a task, whose future
 * becomes the job that the caller asks, and wakes a thread to take it from the front. The lock
 * guards the queue and is released while a task runs.
 */
#include "engine/content/workers.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <future>
#include <mutex>
#include <thread>

#include "engine/core/game.h"

namespace Tavro::Engine {

namespace {

class PooledJob final : public Job {
public:
    explicit PooledJob(std::future<void> end) : _end(std::move(end)) {}

    bool IsDone() const override {
        if (dynamic_cast<const Foundation::ManualClock*>(&Foundation::Clock::Current())) _end.wait();
        // Waiting for zero seconds only asks whether the task has ended, be it normally or with an
        // error.
        return _end.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    }

private:
    std::future<void> _end;
};

}  // namespace

struct Workers::Pool {
    std::mutex Lock;
    std::condition_variable_any Changed;
    std::deque<std::packaged_task<void()>> Waiting;
    // Declared last, so destroyed first: each thread is told to stop and joined while the lock,
    // the condition and the queue still exist.
    std::vector<std::jthread> Threads;

    void Work(std::stop_token stop) {
        std::unique_lock lock(Lock);
        // A request to stop also ends the wait, and is checked even when work is waiting, so the
        // rest of the queue isn't begun.
        while (Changed.wait(lock, stop, [&] { return !Waiting.empty(); }) && !stop.stop_requested()) {
            auto task = std::move(Waiting.front());
            Waiting.pop_front();
            lock.unlock();
            task();
            // Otherwise the finished task would be destroyed at the end of the round, with the
            // lock held.
            task = {};
            lock.lock();
        }
    }
};

Workers& Workers::Current() { return Game::Current().System<Workers>(); }

Workers::Workers() : _pool(std::make_unique<Pool>()) {
    // The other half of the machine is the frame's.
    const unsigned count = std::clamp(std::thread::hardware_concurrency() / 2, 1u, 3u);
    // Eight hardware threads give three workers and two give one; an unknown number, reported as
    // 0, still gives one.
    for (unsigned i = 0; i < count; ++i)
        _pool->Threads.emplace_back([pool = _pool.get()](std::stop_token stop) { pool->Work(stop); });
}

Workers::~Workers() = default;

int Workers::Count() const { return static_cast<int>(_pool->Threads.size()); }

std::shared_ptr<const Job> Workers::Start(std::function<void()> work) {
    // What the work holds goes before the job is done, so the main thread is the last to hold what both share.
    std::packaged_task<void()> task([work = std::move(work)]() mutable { std::exchange(work, nullptr)(); });
    // The future has to be taken before the task is moved into the queue.
    auto job = std::make_shared<PooledJob>(task.get_future());
    const std::lock_guard lock(_pool->Lock);
    _pool->Waiting.push_back(std::move(task));
    _pool->Changed.notify_one();
    return job;
}

}  // namespace Tavro::Engine
