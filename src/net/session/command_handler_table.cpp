/*
 * Keeps the handlers of each command under an index made from its category and code, and calls
 * them when the command arrives. Add ignores a handler that is already there, so none runs twice
 * for one command.
 */
#include "net/session/command_handler_table.h"

#include <algorithm>

#include "foundation/error_text.h"

namespace Tavro::Framework {

void CommandHandlerTable::Add(uint8_t category, int16_t code, const ServerPeerCommandHandler& handler) {
    auto& handlers = _handlers[MakeCommandHandlerIndex(category, code)];
    // One whose owner is gone may look like a new owner's at the same address.
    const bool isPresent = std::ranges::any_of(
        *handlers.Snapshot(), [&handler](const auto& other) { return other == handler && !other.IsGone(); });
    if (!isPresent) handlers.Add(handler);
}

void CommandHandlerTable::Remove(uint8_t category, int16_t code, const ServerPeerCommandHandler& handler) {
    const auto found = _handlers.find(MakeCommandHandlerIndex(category, code));
    // The list stays in the table even when it becomes empty, which is why Dispatch also asks
    // IsEmpty.
    if (found != _handlers.end()) found->second.Remove(handler);
}

bool CommandHandlerTable::Dispatch(IServerPeer& sender, uint8_t category, int16_t code,
                                   const Foundation::Params& parameters, Foundation::ILogger& logger) const {
    const auto found = _handlers.find(MakeCommandHandlerIndex(category, code));
    if (found == _handlers.end() || found->second.IsEmpty()) return false;
    // From here on only this list is used, not the table's entry, since a handler may itself call
    // Add or Remove.
    const auto handlers = found->second.Snapshot();
    for (const auto& handler : *handlers) {
        try {
            handler.Notify(sender, parameters);
        } catch (...) {
            // One failing handler doesn't keep the next from running, and the command still counts
            // as handled.
            logger.Error("A handler of command {1} of category {0} failed: {2}", category, code,
                         Foundation::ErrorText());
        }
    }
    return true;
}

}  // namespace Tavro::Framework
