/*
 * Carries one request at a time from Begin to Complete, through which an answer, the deadline and
 * Release all end it, and runs the queued tasks in between.
 */
#include "services/request_gate.h"

#include <utility>

#include "foundation/clock.h"

namespace Tavro::Gameplay::Halvane {

bool RequestGate::Begin(Callback onEnd) {
    if (_request) {
        onEnd.Notify(false);
        return false;
    }
    _request = std::make_unique<Request>();
    _request->OnEnd = std::move(onEnd);
    _request->Deadline = Foundation::Clock::Current().UnscaledTime() + AnswerSeconds;
    return true;
}

void RequestGate::Complete(bool success) {
    if (!_request) return;
    // The callback is moved out and the request dropped first, so the callback finds the gate
    // free.
    const Callback onEnd = std::move(_request->OnEnd);
    _request.reset();
    onEnd.Notify(success);
}

void RequestGate::Enqueue(const std::vector<Task>& tasks) {
    _tasks.insert(_tasks.end(), tasks.begin(), tasks.end());
    RunTasks();
}

void RequestGate::Release() {
    DropTasks();
    Complete(false);
}

void RequestGate::Step() {
    if (_request && Foundation::Clock::Current().UnscaledTime() >= _request->Deadline) {
        OnTimeOut();
        Complete(false);
    }
    RunTasks();
}

void RequestGate::RunTasks() {
    // A task that begins a request stops the loop, and the rest wait for a later Step or Enqueue.
    while (!_request && !_tasks.empty()) {
        const Task task = std::move(_tasks.front());
        _tasks.pop_front();
        task();
    }
}

}  // namespace Tavro::Gameplay::Halvane
