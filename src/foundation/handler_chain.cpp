#include "foundation/handler_chain.h"

#include "foundation/format.h"

namespace Tavro::Foundation {

std::string HandlerType::Name() const {
    if (!_function) return "none";
    const std::string name = DottedName(*_function);
    return name.substr(name.find(")(") + 1);
}

std::string WrongListenerText(std::string_view name, HandlerType current, HandlerType added) {
    return Format(
        "Attempting to add listener with inconsistent signature for event type {0}. Current listeners have type {1} "
        "and listener being added has type {2}",
        name, current.Name(), added.Name());
}

std::string UnknownMessageText(std::string_view name) {
    return Format("Attempting to remove listener for type \"{0}\" but Messenger doesn't know about this event type.",
                  name);
}

}  // namespace Tavro::Foundation
