#pragma once

#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "engine/core/described.h"
#include "foundation/enum_names.h"
#include "foundation/format.h"

namespace Tavro::Engine {

TAVRO_ENUM(ConsoleEntryType, uint8_t, Error, Warning, Log, Exception)

struct ConsoleEntry {
    ConsoleEntryType Type;
    std::string Text;
    std::string StackTrace;  // of exceptions: whose work the error ended, as far as that is known
    Ref<Described> Context;  // the object that the entry is about, if any
};

/// What the engine, and whoever logs through it, has to say. Warnings and worse are also printed.
class Console {
public:
    /// The running game's.
    static Console& Current();

    /// May be called from any thread; listeners hear of it on the main thread.
    void Write(ConsoleEntry entry);

    template <class... A>
    void Info(Foundation::FormatText<sizeof...(A)> format, const A&... arguments) {
        Write({ConsoleEntryType::Log, Foundation::Format(format, arguments...), {}, {}});
    }
    template <class... A>
    void Warn(Foundation::FormatText<sizeof...(A)> format, const A&... arguments) {
        Write({ConsoleEntryType::Warning, Foundation::Format(format, arguments...), {}, {}});
    }
    template <class... A>
    void Error(Foundation::FormatText<sizeof...(A)> format, const A&... arguments) {
        Write({ConsoleEntryType::Error, Foundation::Format(format, arguments...), {}, {}});
    }

    /// Every entry, in the order in which they were written.
    Event<const ConsoleEntry&> OnEntry;

    /// Called by the frame: tells of what other threads wrote.
    void Deliver();

private:
    std::thread::id _mainThread = std::this_thread::get_id();
    std::mutex _lock;
    std::vector<ConsoleEntry> _fromOthers;
};

}  // namespace Tavro::Engine
