#pragma once

#include <functional>
#include <memory>

namespace Tavro::Engine {

/// Work that was given to another thread; something a routine can wait for. What it wrote may be read once it is done.
class Job {
public:
    virtual ~Job() = default;
    /// Where time is stepped by hand, work takes none of it: this waits for the end and answers true. So a test sees
    /// every load done in the same frame each time.
    virtual bool IsDone() const = 0;
};

/// The threads that read and decode for the running game (a thread pool). Work must not touch the game, apart from
/// reading its content.
class Workers {
public:
    static Workers& Current();

    Workers();
    ~Workers();  // waits for what has begun and drops the rest
    Workers(const Workers&) = delete;

    int Count() const;

    /// Work begins in the order in which it was given. An error that leaves the work ends it silently.
    std::shared_ptr<const Job> Start(std::function<void()> work);

private:
    struct Pool;
    std::unique_ptr<Pool> _pool;
};

}  // namespace Tavro::Engine
