/*
 * Carries texts that passed the level test to their destinations: the console, which gets the
 * level as an entry type, and the log file, which gets it as a tag in the line. Each logger is a
 * single instance made on first use.
 */
#include "foundation/loggers.h"

#include "foundation/console.h"
#include "foundation/files.h"

namespace Tavro::Foundation {

VexoConsoleLogger& VexoConsoleLogger::Instance() {
    static auto& logger = *new VexoConsoleLogger;  // outlives every static that logs while it ends
    return logger;
}

// Debug and info share one entry type, so the console can't tell them apart.
void VexoConsoleLogger::OnLogDebug(std::string_view text) { Console::Write(ConsoleEntryType::Information, text); }
void VexoConsoleLogger::OnLogInfo(std::string_view text) { Console::Write(ConsoleEntryType::Information, text); }
void VexoConsoleLogger::OnLogWarn(std::string_view text) { Console::Write(ConsoleEntryType::Warning, text); }
void VexoConsoleLogger::OnLogError(std::string_view text) { Console::Write(ConsoleEntryType::Error, text); }

VexoFileLogger& VexoFileLogger::Instance() {
    // Unlike the console logger, this one is destroyed at normal exit.
    static VexoFileLogger logger(FileName());
    return logger;
}

std::string VexoFileLogger::FileName() { return PersistentDataPath().string() + "/Debug.log"; }

// The level travels inside the text: "low disk" as a warning becomes "[Warn]", a tab, "low disk".
void VexoFileLogger::OnLogDebug(std::string_view text) { _logWriter.Log("[Debug]\t" + std::string(text)); }
void VexoFileLogger::OnLogInfo(std::string_view text) { _logWriter.Log("[Info]\t" + std::string(text)); }
void VexoFileLogger::OnLogWarn(std::string_view text) { _logWriter.Log("[Warn]\t" + std::string(text)); }
void VexoFileLogger::OnLogError(std::string_view text) { _logWriter.Log("[Error]\t" + std::string(text)); }

}  // namespace Tavro::Foundation
