/*
 * Keeps one table of custom types for the whole process and announces its entries to listeners.
 * Registering and subscribing both hold the same lock while they call listeners, so a type reaches
 * a listener whichever of the two came first.
 */
#include "net/realtime/serialize_helper.h"

#include <algorithm>

namespace Tavro::Framework {

namespace {

struct Registry {
    std::mutex Lock;
    std::vector<SerializeInfo> Types;  // a dozen, in the order of registration
    std::vector<RegistrationListener> Listeners;
};

Registry& TheRegistry() {
    static Registry registry;
    return registry;
}

}  // namespace

bool SerializeHelper::Register(SerializeInfo info) {
    Registry& registry = TheRegistry();
    const std::lock_guard lock(registry.Lock);
    // Either match refuses: once a type is registered under code 5, another type under 5 fails,
    // and so does the same type under 6.
    const bool isTaken = std::ranges::any_of(registry.Types, [&](const SerializeInfo& other) {
        return other.ValueType == info.ValueType || other.TypeCode == info.TypeCode;
    });
    if (isTaken) return false;
    registry.Types.push_back(std::move(info));
    for (const auto& listener : registry.Listeners) {
        if (!listener.IsGone()) listener(registry.Types.back());
    }
    return true;
}

void SerializeHelper::SubscribeRegistrationListener(const RegistrationListener& listener) {
    if (!listener) return;
    Registry& registry = TheRegistry();
    const std::lock_guard lock(registry.Lock);
    if (std::ranges::count(registry.Listeners, listener) > 0) return;
    registry.Listeners.push_back(listener);
    for (const auto& info : registry.Types)
        listener(info);
}

}  // namespace Tavro::Framework
