#include "screens/social/request_gate.h"

#include <utility>

#include "foundation/clock.h"

namespace Tavro::Gameplay::Halvane {

bool RequestGate::Begin(Callback onEnd) {
    if (std::exchange(_isBusy, true)) {
        onEnd.Notify(false);
        return false;
    }
    _onEnd = std::move(onEnd);
    _deadline = Foundation::Clock::Current().UnscaledTime() + AnswerSeconds;
    return true;
}

void RequestGate::Complete(bool success) {
    if (std::exchange(_isBusy, false)) std::exchange(_onEnd, nullptr).Notify(success);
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
    if (_isBusy && Foundation::Clock::Current().UnscaledTime() >= _deadline) {
        OnTimeOut();
        Complete(false);
    }
    RunTasks();
}

void RequestGate::RunTasks() {
    while (!_isBusy && !_tasks.empty()) {
        const Task task = std::move(_tasks.front());
        _tasks.pop_front();
        task();
    }
}

}  // namespace Tavro::Gameplay::Halvane
