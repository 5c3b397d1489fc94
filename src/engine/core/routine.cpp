#include "engine/core/routine.h"

namespace Tavro::Engine {

const Wait* Routine::Step() {
    if (!_state || _state->Done || _state->Running) return Waiting();
    const std::shared_ptr<State> state = _state;  // the routine may drop its last holder while it runs
    state->Running = true;
    struct Guard {
        State& Of;
        ~Guard() { Of.Running = false; }
    } guard{*state};

    if (state->Inner) {
        try {
            if (const Wait* wait = state->Inner.Step()) {
                state->Current = *wait;
                return &state->Current;
            }
        } catch (...) {
            state->Error = std::current_exception();  // raised where the inner routine was awaited
        }
        state->Inner = {};
    }
    state->Started = true;
    state->Handle.resume();
    if (!state->Handle.done()) return &state->Current;

    state->Done = true;
    state->Handle.destroy();
    state->Handle = nullptr;
    if (const auto error = std::exchange(state->Error, nullptr)) std::rethrow_exception(error);
    return nullptr;
}

const Wait* Routine::Waiting() const { return _state && _state->Started && !_state->Done ? &_state->Current : nullptr; }

bool Routine::IsDone() const { return !_state || _state->Done; }

bool Routine::IsHosted() const { return _state && _state->Hosted; }

}  // namespace Tavro::Engine
