#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

namespace Tavro::Engine {

class Routine;

/// What a suspended routine waits for.
struct Wait {
    enum class Kind : uint8_t { NextFrame, Seconds, EndOfFrame, PhysicsStep, Until, Hosted };

    Kind For = Kind::NextFrame;
    float Duration = 0;               // Seconds: of game time
    std::function<bool()> Condition;  // Until
    std::shared_ptr<Routine> Inner;   // Hosted
};

/// Work that goes on over many frames: a coroutine that its host steps. Starting it runs it to its first wait inside
/// the call. It belongs to whoever holds it; copies are the same routine. Taken off its host and started again it goes
/// on where it stood.
///
/// Coroutines take their arguments by value and are member or free functions, never capturing lambdas: the captures die
/// before the routine does.
class Routine {
public:
    struct promise_type;

    Routine() = default;

    /// Runs to the next wait. Null when the routine has ended; an error that leaves it ends it and is raised here.
    /// A routine that has ended, or that is running right now, is not stepped.
    const Wait* Step();

    /// What it waits for; null before the first step and after the end.
    const Wait* Waiting() const;
    bool IsDone() const;
    /// Whether a host steps it.
    bool IsHosted() const;

    explicit operator bool() const { return _state != nullptr; }
    friend bool operator==(const Routine&, const Routine&) = default;

private:
    friend class RoutineHost;
    struct State;
    explicit Routine(std::shared_ptr<State> state) : _state(std::move(state)) {}

    std::shared_ptr<State> _state;
};

struct Routine::State {
    std::coroutine_handle<promise_type> Handle;
    Wait Current;
    Routine Inner;  // an awaited routine, whose waits are passed on
    std::exception_ptr Error;
    bool Started = false;
    bool Running = false;
    bool Done = false;
    bool Hosted = false;

    State() = default;
    State(const State&) = delete;
    ~State() {
        if (Handle) Handle.destroy();
    }
};

struct Routine::promise_type {
    State* Owner = nullptr;

    Routine get_return_object() {
        auto state = std::make_shared<State>();
        state->Handle = std::coroutine_handle<promise_type>::from_promise(*this);
        Owner = state.get();
        return Routine(std::move(state));
    }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { Owner->Error = std::current_exception(); }

    struct Pause {
        State* Owner;
        Wait For;
        bool await_ready() { return For.For == Wait::Kind::Until && For.Condition(); }
        void await_suspend(std::coroutine_handle<>) { Owner->Current = std::move(For); }
        void await_resume() {}
    };
    Pause await_transform(Wait wait) { return {Owner, std::move(wait)}; }

    struct Nested {
        State* Owner;
        Routine Inner;
        bool await_ready() {  // ending without a wait costs no frame
            return !Inner.IsHosted() && Inner.Step() == nullptr;
        }
        void await_suspend(std::coroutine_handle<>) {
            if (Inner.IsHosted()) {
                Owner->Current = {.For = Wait::Kind::Hosted, .Inner = std::make_shared<Routine>(Inner)};
            } else {
                Owner->Current = *Inner.Waiting();
                Owner->Inner = Inner;
            }
        }
        void await_resume() {
            if (const auto error = std::exchange(Owner->Error, nullptr)) std::rethrow_exception(error);
        }
    };
    /// Passes the inner routine's waits on to whoever steps this one, which goes on in the step in which it ends. One
    /// that was started on a host runs on there, and this one waits for its end.
    Nested await_transform(Routine inner) { return {Owner, std::move(inner)}; }

    /// Anything that can tell when it is done.
    template <class Operation>
    requires requires(const Operation& operation) {
        { operation->IsDone() } -> std::convertible_to<bool>;
    }
    Pause await_transform(Operation operation) {
        return {Owner, {.For = Wait::Kind::Until, .Condition = [operation] { return operation->IsDone(); }}};
    }
};

inline Wait NextFrame() { return {}; }
/// Seconds of game time: the first frame in which that much has passed, never the same one.
inline Wait Seconds(float seconds) { return {.For = Wait::Kind::Seconds, .Duration = seconds}; }
inline Wait EndOfFrame() { return {.For = Wait::Kind::EndOfFrame}; }
inline Wait PhysicsStep() { return {.For = Wait::Kind::PhysicsStep}; }
/// Tested at once, then in each frame.
inline Wait Until(std::function<bool()> condition) {
    return {.For = Wait::Kind::Until, .Condition = std::move(condition)};
}
/// One opaque wait: the host steps the inner routine once a frame, whatever that waits for being honoured.
inline Wait Hosted(Routine inner) {
    return {.For = Wait::Kind::Hosted, .Inner = std::make_shared<Routine>(std::move(inner))};
}

}  // namespace Tavro::Engine
