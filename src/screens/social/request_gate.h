#pragma once

#include <deque>
#include <functional>
#include <vector>

#include "foundation/event.h"

namespace Tavro::Gameplay::Halvane {

/// Lets a screen have one request out at a time, and keeps what it wants done afterwards in line. Every request ends:
/// one that isn't answered in time fails. Its owner steps it once a frame.
class RequestGate {
public:
    using Callback = Foundation::Handler<void(bool)>;
    using Task = std::function<void()>;

    static constexpr double AnswerSeconds = 5;

    /// Before the callback hears of the failure.
    Foundation::Event<> OnTimeOut;

    bool IsBusy() const { return _isBusy; }
    /// Whether the request may go out. While another is under way it may not, and has failed at once.
    bool Begin(Callback onEnd);
    /// Ends the request, if there is one. Its callback may begin the next.
    void Complete(bool success);

    /// Tasks run in their order whenever no request is under way, the first ones inside this call.
    void Enqueue(const std::vector<Task>& tasks);
    size_t NumberOfTasks() const { return _tasks.size(); }
    void DropTasks() { _tasks.clear(); }

    /// Drops the tasks, and fails the request.
    void Release();
    void Step();

private:
    void RunTasks();

    bool _isBusy = false;
    Callback _onEnd;
    double _deadline = 0;
    std::deque<Task> _tasks;
};

}  // namespace Tavro::Gameplay::Halvane
