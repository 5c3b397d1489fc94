#pragma once

#include <atomic>
#include <string_view>

#include "engine/core/described.h"
#include "foundation/format.h"
#include "foundation/log.h"

namespace Tavro::Framework {

using Foundation::LogLevel;

/// Logs messages about one object; the console's entry refers to it. Plain messages pass from the level Info on.
class VexoObjectLogger {
public:
    template <class... A>
    static void Log(Engine::Described* context, Foundation::FormatText<sizeof...(A)> format, const A&... arguments) {
        Write(LogLevel::Info, context, format, arguments...);
    }
    template <class... A>
    static void LogWarning(Engine::Described* context, Foundation::FormatText<sizeof...(A)> format,
                           const A&... arguments) {
        Write(LogLevel::Warn, context, format, arguments...);
    }
    template <class... A>
    static void LogError(Engine::Described* context, Foundation::FormatText<sizeof...(A)> format,
                         const A&... arguments) {
        Write(LogLevel::Error, context, format, arguments...);
    }

    static void SetLevel(LogLevel level) { _level = Foundation::NormalizeLevel(level); }

private:
    template <class... A>
    static void Write(LogLevel level, Engine::Described* context, Foundation::FormatText<sizeof...(A)> format,
                      const A&... arguments) {
        if (level > _level.load(std::memory_order_relaxed)) return;
        if constexpr (sizeof...(A) == 0) {
            WriteEntry(level, context, format);
        } else {
            WriteEntry(level, context, Foundation::Format(format, arguments...));
        }
    }
    static void WriteEntry(LogLevel level, Engine::Described* context, std::string_view text);

    static inline std::atomic<LogLevel> _level = LogLevel::Debug;
};

/// What screens, flows and services log through. A message takes a format and its arguments, or a text that is written
/// as it is; below the level it costs the test of the level. It goes to the outputs that are switched on, in the order
/// in which they were.
class DebugLogger {
public:
    using Object = VexoObjectLogger;

    template <class... A>
    static void Log(Foundation::FormatText<sizeof...(A)> format, const A&... arguments) {
        Write(LogLevel::Debug, format, arguments...);
    }
    template <class... A>
    static void LogInfo(Foundation::FormatText<sizeof...(A)> format, const A&... arguments) {
        Write(LogLevel::Info, format, arguments...);
    }
    template <class... A>
    static void LogWarning(Foundation::FormatText<sizeof...(A)> format, const A&... arguments) {
        Write(LogLevel::Warn, format, arguments...);
    }
    template <class... A>
    static void LogError(Foundation::FormatText<sizeof...(A)> format, const A&... arguments) {
        Write(LogLevel::Error, format, arguments...);
    }

    static LogLevel Level() { return _level.load(std::memory_order_relaxed); }
    /// Of all outputs, and of messages about objects.
    static void SetLevel(LogLevel level);

    /// On from the start.
    static bool IsOutputToConsole();
    static void SetOutputToConsole(bool on);
    /// Off until it is switched on. Writes to LogFileName.
    static bool IsOutputToFile();
    static void SetOutputToFile(bool on);
    static std::string LogFileName();

private:
    template <class... A>
    static void Write(LogLevel level, Foundation::FormatText<sizeof...(A)> format, const A&... arguments) {
        if (level > Level()) return;
        if constexpr (sizeof...(A) == 0) {
            WriteToOutputs(level, format);
        } else {
            WriteToOutputs(level, Foundation::Format(format, arguments...));
        }
    }
    static void WriteToOutputs(LogLevel level, std::string_view text);

    static inline std::atomic<LogLevel> _level = LogLevel::Debug;
};

}  // namespace Tavro::Framework
