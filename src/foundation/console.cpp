/*
 * Writes log lines to stderr and passes each entry on to the listeners. One mutex guards their
 * list, and it is held only while the list is changed or its snapshot taken, not while listeners
 * run.
 */
#include "foundation/console.h"

#include <cstdio>
#include <mutex>

#include "foundation/error_text.h"

namespace Tavro::Foundation {

namespace {

struct Listeners {
    std::mutex Lock;
    HandlerList<void(const ConsoleEntry&)> List;
};

Listeners& AllListeners() {
    static auto& all = *new Listeners;  // outlives every static that logs while it ends
    return all;
}

}  // namespace

void Console::Write(ConsoleEntryType type, std::string_view text, std::string_view place) {
    std::string line(text);
    // Only the printed line joins the two, as in text (place); the entry for the listeners keeps
    // them apart.
    if (!place.empty()) line.append(" (").append(place).append(")");
    line += '\n';
    std::fwrite(line.data(), 1, line.size(), stderr);  // in one piece, so that threads don't mix their lines

    auto& all = AllListeners();
    std::unique_lock guard(all.Lock);
    const auto listeners = all.List.Snapshot();
    // Unlocked before the calls, so that a listener can itself log, or add and remove listeners,
    // without waiting for a lock its own thread holds.
    guard.unlock();
    const ConsoleEntry entry{type, text, place};
    for (const auto& listener : *listeners) {
        if (!listener.IsGone()) listener(entry);
    }
}

void Console::WriteException(std::string_view place, const std::exception_ptr& error) {
    Write(ConsoleEntryType::Exception, ErrorText(error), place);
}

void Console::AddListener(const Listener& listener) {
    const std::lock_guard guard(AllListeners().Lock);
    AllListeners().List.Add(listener);
}

void Console::RemoveListener(const Listener& listener) {
    const std::lock_guard guard(AllListeners().Lock);
    AllListeners().List.Remove(listener);
}

}  // namespace Tavro::Foundation
