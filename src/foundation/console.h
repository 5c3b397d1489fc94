#pragma once

#include <cstdint>
#include <exception>
#include <string>
#include <string_view>

#include "foundation/enum_names.h"
#include "foundation/event.h"

namespace Tavro::Foundation {

TAVRO_ENUM(ConsoleEntryType, int32_t, Information, Warning, Error, Exception)

struct ConsoleEntry {
    ConsoleEntryType Type;
    std::string_view Text;
    /// Where it happened, as far as that is known: the scene object, the hook, the file.
    std::string_view Place;
};

/// Where every log of the program ends up for a developer to read: the standard error stream, and whoever listens.
/// Safe from any thread.
class Console {
public:
    using Listener = Handler<void(const ConsoleEntry&)>;

    static void Write(ConsoleEntryType type, std::string_view text, std::string_view place = {});
    /// Writes an error that was caught where the program goes on without the call that raised it.
    static void WriteException(std::string_view place, const std::exception_ptr& error = std::current_exception());

    /// Hears each entry, on the thread that wrote it.
    static void AddListener(const Listener& listener);
    static void RemoveListener(const Listener& listener);
};

}  // namespace Tavro::Foundation
