#pragma once

#include <string>

namespace Tavro::Framework {

/// While it is switched on, appends every exception that the running game's console tells of to a file, at once.
class ExceptionLogger {
public:
    static bool IsEnabled();
    static void SetEnabled(bool enabled);
    /// "/Exception.log" in the persistent data folder.
    static std::string LogFileName();
};

}  // namespace Tavro::Framework
