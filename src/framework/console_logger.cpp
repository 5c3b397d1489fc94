#include "framework/console_logger.h"

#include <cstdio>

#include "engine/core/game.h"

namespace Tavro::Framework {

namespace {

using Engine::ConsoleEntryType;

void WriteToConsole(ConsoleEntryType type, std::string_view text) {
    if (Engine::Game* game = Engine::Game::CurrentOrNull()) {
        game->Console.Write({type, std::string(text), {}, {}});
    } else {
        std::fprintf(stderr, "%.*s\n", static_cast<int>(text.size()), text.data());
    }
}

}  // namespace

VexoConsoleLogger& VexoConsoleLogger::Instance() {
    static auto& logger = *new VexoConsoleLogger;  // outlives every static that logs while it ends
    return logger;
}

void VexoConsoleLogger::OnLogDebug(std::string_view text) { WriteToConsole(ConsoleEntryType::Log, text); }
void VexoConsoleLogger::OnLogInfo(std::string_view text) { WriteToConsole(ConsoleEntryType::Log, text); }
void VexoConsoleLogger::OnLogWarn(std::string_view text) { WriteToConsole(ConsoleEntryType::Warning, text); }
void VexoConsoleLogger::OnLogError(std::string_view text) { WriteToConsole(ConsoleEntryType::Error, text); }

}  // namespace Tavro::Framework
