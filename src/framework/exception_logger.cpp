/*
 * Keeps one free function hooked to the console's entry event, and its presence in that listener
 * list is the only on/off state there is.
 */
#include "framework/exception_logger.h"

#include "engine/core/game.h"
#include "foundation/files.h"
#include "foundation/log_writer.h"

namespace Tavro::Framework {

namespace {

using Listener = Foundation::Handler<void(const Engine::ConsoleEntry&)>;

void HandleException(const Engine::ConsoleEntry& entry) {
    if (entry.Type != Engine::ConsoleEntryType::Exception) return;
    Foundation::LogWriter writer(ExceptionLogger::LogFileName());
    writer.Log(entry.Text + ", " + entry.StackTrace);
}

}  // namespace

bool ExceptionLogger::IsEnabled() {
    const auto listeners = Engine::Console::Current().OnEntry.Snapshot();
    // The handler is found by equality with one newly made from the same function, so no flag has
    // to be kept in step.
    return std::find(listeners->begin(), listeners->end(), Listener(&HandleException)) != listeners->end();
}

void ExceptionLogger::SetEnabled(bool enabled) {
    // Keeps a repeated switch-on from adding the handler a second time.
    if (IsEnabled() == enabled) return;
    auto& onEntry = Engine::Console::Current().OnEntry;
    if (enabled) {
        onEntry.Add(&HandleException);
    } else {
        onEntry.Remove(&HandleException);
    }
}

std::string ExceptionLogger::LogFileName() { return Foundation::PersistentDataPath().string() + "/Exception.log"; }

}  // namespace Tavro::Framework
