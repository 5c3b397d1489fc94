/*
 * Routes each finished text to the handler of its level, and hands out the process-wide loggers so
 * that the shared one has a target from the start.
 */
#include "foundation/log.h"

namespace Tavro::Foundation {

void LoggerBase::Write(LogLevel level, std::string_view text) {
    switch (level) {
        case LogLevel::Debug: OnLogDebug(text); break;
        case LogLevel::Info: OnLogInfo(text); break;
        case LogLevel::Warn: OnLogWarn(text); break;
        case LogLevel::Error: OnLogError(text); break;
        case LogLevel::Off: break;
    }
}

NullLogger& NullLogger::Default() {
    static NullLogger logger;
    return logger;
}

ShareLogger& ShareLogger::Instance() {
    static ShareLogger logger;
    return logger;
}

void ShareLogger::SetInner(ILogger* logger) {
    // Forwarding to itself would recurse without end.
    if (logger == this) return;
    _internalLogger.store(logger ? logger : &NullLogger::Default(), std::memory_order_release);
}

}  // namespace Tavro::Foundation
