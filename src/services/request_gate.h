#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <type_traits>
#include <vector>

#include "foundation/event.h"

namespace Tavro::Gameplay::Halvane {

/// How a screen waits for what it has asked for: until the event that carries the data is raised, which is often
/// another one than the acknowledgement. What an agent holds from before ends no wait.
///
///     if (!_gate.Begin({this, &Page::Show})) return;
///     _gate.FailsWith(agent.OnRespRetrieve);
///     _gate.EndsWith(agent.OnEventRetrieve);
///     agent.SendReqRetrieve();
///
/// One request is out at a time, and what is to be done afterwards stays in line. Every request ends: one that isn't
/// answered in time fails. Its owner steps the gate once a frame.
class RequestGate {
public:
    using Callback = Foundation::Handler<void(bool)>;
    using Task = std::function<void()>;

    static constexpr double AnswerSeconds = 5;

    /// Before the callback hears of the failure.
    Foundation::Event<> OnTimeOut;

    bool IsBusy() const { return _request != nullptr; }
    /// Whether the request may go out. While another is under way it may not, and has failed at once.
    bool Begin(Callback onEnd);
    /// Ends the request, if there is one. Its callback may begin the next.
    void Complete(bool success);

    // Of the request that has just begun, before it is sent.

    /// The handler hears the event until the request has ended.
    template <class... A, class F>
    void WhileBusy(Foundation::Event<A...>& event, F handler) {
        event.Add(_request.get(), std::move(handler));
    }
    /// It has failed when the event's first argument is a no: false, or an acknowledgement other than 0.
    template <class Ack, class... A>
    void FailsWith(Foundation::Event<Ack, A...>& answer) {
        WhileBusy(answer, [this](Ack ack, const auto&...) {
            if ((ack == Ack{}) == std::is_same_v<Ack, bool>) Complete(false);
        });
    }
    /// It has succeeded when the event is raised.
    template <class... A>
    void EndsWith(Foundation::Event<A...>& data) {
        WhileBusy(data, [this](const auto&...) { Complete(true); });
    }

    /// Tasks run in their order whenever no request is under way, the first ones inside this call.
    void Enqueue(const std::vector<Task>& tasks);
    size_t NumberOfTasks() const { return _tasks.size(); }
    void DropTasks() { _tasks.clear(); }

    /// Drops the tasks, and fails the request.
    void Release();
    void Step();

private:
    struct Request : Foundation::Tracked {
        Callback OnEnd;
        double Deadline = 0;
    };

    void RunTasks();

    std::unique_ptr<Request> _request;  // none between requests
    std::deque<Task> _tasks;
};

}  // namespace Tavro::Gameplay::Halvane
