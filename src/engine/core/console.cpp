/*
 * Prints warnings and worse at once, on whichever thread writes them, and passes entries to the
 * listeners on the main thread. Write tells them directly when it is called there; from other
 * threads it queues the entry, and Deliver hands the queue on. ReportError turns the error being
 * caught into an entry, so it belongs inside a catch block.
 */
#include "engine/core/console.h"

#include <cstdio>

#include "engine/core/game.h"
#include "engine/core/guard.h"
#include "foundation/error_text.h"
#include "foundation/type_name.h"

namespace Tavro::Engine {

Console& Console::Current() { return Game::Current().Console; }

void Console::Write(ConsoleEntry entry) {
    if (entry.Type != ConsoleEntryType::Log) {
        std::fprintf(stderr, "%s: %s%s%s\n", Foundation::EnumName(entry.Type).c_str(), entry.Text.c_str(),
                     entry.StackTrace.empty() ? "" : ", ", entry.StackTrace.c_str());
    }
    if (std::this_thread::get_id() != _mainThread) {
        const std::lock_guard guard(_lock);
        _fromOthers.push_back(std::move(entry));
        return;
    }
    const auto handlers = OnEntry.Snapshot();
    for (const auto& handler : *handlers) {
        try {
            if (!handler.IsGone()) handler(entry);
        } catch (...) {  // to report this would come back here
            std::fprintf(stderr, "A listener of the console failed: %s\n", Foundation::ErrorText().c_str());
        }
    }
}

void Console::Deliver() {
    std::vector<ConsoleEntry> entries;
    {
        // The lock covers only the swap: other threads can go on writing while listeners run, and
        // what they add then waits for the next call.
        const std::lock_guard guard(_lock);
        entries.swap(_fromOthers);
    }
    for (const auto& entry : entries)
        RaiseGuarded(OnEntry, entry);
}

void ReportError(Described* of) noexcept {
    try {
        std::string text = Foundation::ErrorText();
        if (Game* game = Game::CurrentOrNull()) {
            std::string place = of ? "in " + Foundation::DottedName(typeid(*of)) : "";
            // Without an object the cast gives null and the place stays empty.
            if (const auto* component = dynamic_cast<Component*>(of)) place += " of " + component->Object().Path();
            game->Console.Write({ConsoleEntryType::Exception, std::move(text), std::move(place), of});
        } else {
            std::fprintf(stderr, "%s\n", text.c_str());
        }
    } catch (...) {
        std::fputs("An error could not be reported.\n", stderr);
    }
}

}  // namespace Tavro::Engine
