#include "framework/debug_logger.h"

#include <algorithm>
#include <mutex>
#include <vector>

#include "engine/core/game.h"
#include "foundation/file_logger.h"
#include "framework/console_logger.h"

namespace Tavro::Framework {

using Foundation::LoggerBase;
using Foundation::VexoFileLogger;

namespace {

struct Outputs {
    std::mutex Lock;
    std::vector<LoggerBase*> Switched{&VexoConsoleLogger::Instance()};
};

Outputs& AllOutputs() {
    static auto& outputs = *new Outputs;  // outlives every static that logs while it ends
    return outputs;
}

bool IsOn(const LoggerBase& output) {
    const std::lock_guard guard(AllOutputs().Lock);
    return std::ranges::count(AllOutputs().Switched, &output) > 0;
}

void Switch(LoggerBase& output, bool on) {
    if (IsOn(output) == on) return;
    const std::lock_guard guard(AllOutputs().Lock);
    if (on) {
        AllOutputs().Switched.push_back(&output);
    } else {
        std::erase(AllOutputs().Switched, &output);
    }
}

}  // namespace

void VexoObjectLogger::WriteEntry(LogLevel level, Engine::Described* context, std::string_view text) {
    using Engine::ConsoleEntryType;
    const auto type = level == LogLevel::Error  ? ConsoleEntryType::Error
                      : level == LogLevel::Warn ? ConsoleEntryType::Warning
                                                : ConsoleEntryType::Log;
    if (Engine::Game* game = Engine::Game::CurrentOrNull()) game->Console.Write({type, std::string(text), {}, context});
}

void DebugLogger::SetLevel(LogLevel level) {
    _level = Foundation::NormalizeLevel(level);
    VexoConsoleLogger::Instance().SetLevel(level);
    VexoFileLogger::Instance().SetLevel(level);
    VexoObjectLogger::SetLevel(level);
}

bool DebugLogger::IsOutputToConsole() { return IsOn(VexoConsoleLogger::Instance()); }
void DebugLogger::SetOutputToConsole(bool on) { Switch(VexoConsoleLogger::Instance(), on); }
bool DebugLogger::IsOutputToFile() { return IsOn(VexoFileLogger::Instance()); }
void DebugLogger::SetOutputToFile(bool on) { Switch(VexoFileLogger::Instance(), on); }
std::string DebugLogger::LogFileName() { return VexoFileLogger::FileName(); }

void DebugLogger::WriteToOutputs(LogLevel level, std::string_view text) {
    std::vector<LoggerBase*> outputs;
    {
        const std::lock_guard guard(AllOutputs().Lock);
        outputs = AllOutputs().Switched;
    }
    for (LoggerBase* output : outputs)
        output->Log(level, text);
}

}  // namespace Tavro::Framework
