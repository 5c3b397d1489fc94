#pragma once

#include <utility>

#include "foundation/event.h"

namespace Tavro::Engine {

class Described;

/// Writes the error that is being handled to the console, as an exception with its type, and whose work it ended.
void ReportError(Described* of) noexcept;

/// Runs a call of outside code, of that component or behaviour if one is named: an error that leaves it is reported and
/// ends only that call. False when there was one.
template <class F>
bool Guard(Described* of, F&& call) {
    try {
        call();
        return true;
    } catch (...) {
        ReportError(of);
        return false;
    }
}
template <class F>
bool Guard(F&& call) {
    return Guard(nullptr, std::forward<F>(call));
}

/// Raises an event so that an error in one handler doesn't keep it from the others.
template <class... A, class... G>
void RaiseGuarded(const Foundation::Event<A...>& event, G&&... arguments) {
    const auto handlers = event.Snapshot();
    for (const auto& handler : *handlers) {
        if (!handler.IsGone()) Guard([&] { handler(arguments...); });
    }
}

}  // namespace Tavro::Engine
