/*
 * Holds the untemplated side of the message table: emptying it and wording the exceptions. The
 * header's templates look up the chain and check its type, and call the Fail functions only on a
 * mismatch. Each of those throws, so the templates go on to use a chain without a further check.
 */
#include "foundation/messenger.h"

#include "foundation/format.h"

namespace Tavro::Foundation::Utilities {

void MessageManager::Cleanup() {
    _eventTable.EraseIf([](const std::string&) { return true; });
}

void MessageManager::FailToAdd(const std::string& name, HandlerType current, HandlerType added) {
    throw ListenerException(WrongListenerText(name, current, added));
}

void MessageManager::FailToRemove(const std::string& name, const HandlerChain* chain, HandlerType removed) {
    // A missing chain must be ruled out first, since both later cases read through the pointer.
    if (!chain) throw ListenerException(UnknownMessageText(name));
    if (chain->IsEmpty()) {
        throw ListenerException(
            Format("Attempting to remove listener with for event type \"{0}\" but current listener is null.", name));
    }
    throw ListenerException(
        Format("Attempting to remove listener with inconsistent signature for event type {0}. Current listeners have "
               "type {1} and listener being removed has type {2}",
               name, chain->Type().Name(), removed.Name()));
}

void MessageManager::FailToBroadcast(const std::string& name) {
    throw BroadcastException(
        Format("Broadcasting message \"{0}\" but listeners have a different signature than the broadcaster.", name));
}

}  // namespace Tavro::Foundation::Utilities
