#pragma once

#include <atomic>
#include <string>
#include <string_view>

#include "foundation/enum_names.h"
#include "foundation/format.h"

namespace Tavro::Foundation {

/// A larger level lets more through.
TAVRO_ENUM(LogLevel, int32_t, Off = 0, Error = 1, Warn = 2, Info = 3, Debug = 4)

/// Any value but the four that let something through counts as Off.
constexpr LogLevel NormalizeLevel(LogLevel level) {
    return level >= LogLevel::Error && level <= LogLevel::Debug ? level : LogLevel::Off;
}

/// Where a room writes what it has to say. A message below the level costs the test of the level: nothing is formatted.
/// To save the making of costly arguments too, ask Passes first.
class ILogger {
public:
    virtual ~ILogger() = default;

    virtual bool Passes(LogLevel level) const = 0;
    /// Writes a finished text; only called for levels that pass.
    virtual void Write(LogLevel level, std::string_view text) = 0;

    template <class... A>
    void Debug(FormatText<sizeof...(A)> format, const A&... arguments) {
        Log(LogLevel::Debug, format, arguments...);
    }
    template <class... A>
    void Info(FormatText<sizeof...(A)> format, const A&... arguments) {
        Log(LogLevel::Info, format, arguments...);
    }
    template <class... A>
    void Warn(FormatText<sizeof...(A)> format, const A&... arguments) {
        Log(LogLevel::Warn, format, arguments...);
    }
    template <class... A>
    void Error(FormatText<sizeof...(A)> format, const A&... arguments) {
        Log(LogLevel::Error, format, arguments...);
    }

    /// Without arguments the text is written as it is, braces included.
    template <class... A>
    void Log(LogLevel level, FormatText<sizeof...(A)> format, const A&... arguments) {
        if (!Passes(level)) return;
        if constexpr (sizeof...(A) == 0) {
            Write(level, format);
        } else {
            Write(level, Format(format, arguments...));
        }
    }
};

/// A logger with a level of its own; a subclass says what becomes of each finished text.
class LoggerBase : public ILogger {
public:
    explicit LoggerBase(LogLevel level) : _level(NormalizeLevel(level)) {}

    void SetLevel(LogLevel level) { _level.store(NormalizeLevel(level), std::memory_order_relaxed); }
    bool Passes(LogLevel level) const final { return level <= _level.load(std::memory_order_relaxed); }
    void Write(LogLevel level, std::string_view text) final;

protected:
    virtual void OnLogDebug(std::string_view text) = 0;
    virtual void OnLogInfo(std::string_view text) = 0;
    virtual void OnLogWarn(std::string_view text) = 0;
    virtual void OnLogError(std::string_view text) = 0;

private:
    std::atomic<LogLevel> _level;
};

/// Drops everything.
class NullLogger final : public ILogger {
public:
    static NullLogger& Default();
    bool Passes(LogLevel) const override { return false; }
    void Write(LogLevel, std::string_view) override {}
};

/// The process-wide logger of the network, data and simulation rooms. It forwards to the logger that start-up installs,
/// which must outlive its use; until then everything is dropped.
class ShareLogger final : public ILogger {
public:
    static ShareLogger& Instance();

    /// Null installs the logger that drops everything; the shared logger itself changes nothing.
    void SetInner(ILogger* logger);
    ILogger& Inner() const { return *_internalLogger.load(std::memory_order_acquire); }

    bool Passes(LogLevel level) const override { return Inner().Passes(level); }
    void Write(LogLevel level, std::string_view text) override { Inner().Write(level, text); }

private:
    ShareLogger() = default;
    std::atomic<ILogger*> _internalLogger = &NullLogger::Default();
};

}  // namespace Tavro::Foundation
