#pragma once

#include <stdexcept>
#include <string>

#include "foundation/handler_chain.h"

namespace Tavro::Foundation::Utilities {

/// The messenger of the screens: simpler than the gameplay message bus, and strict. Screens announce themselves here
/// under their scene's name. Every scene change empties it. Name the argument's type:
/// `MessageManager::Broadcast<std::string>(name, "text")`. Main thread only.
class MessageManager {
public:
    class ListenerException : public std::logic_error {
        using logic_error::logic_error;
    };
    class BroadcastException : public std::logic_error {
        using logic_error::logic_error;
    };

    /// Throws ListenerException when the message's handlers take another argument.
    template <class... A>
    static void AddListener(const std::string& name, const MessageHandler<A...>& handler) {
        static_assert(sizeof...(A) <= 1, "A listener takes one argument at most.");
        auto& chain = _eventTable.FindOrAdd(name);
        const auto type = HandlerType::Of<A...>(handler);
        if (!chain.Accepts(type)) FailToAdd(name, chain.Type(), type);
        chain.Append<A...>(handler);
    }

    /// Takes out the latest equal handler. Throws ListenerException when nobody listens, or to another argument.
    template <class... A>
    static void RemoveListener(const std::string& name, const MessageHandler<A...>& handler) {
        static_assert(sizeof...(A) <= 1, "A listener takes one argument at most.");
        auto* chain = _eventTable.Find(name);
        const auto type = HandlerType::Of<A...>(handler);
        if (!chain || chain->IsEmpty() || !chain->Accepts(type)) FailToRemove(name, chain, type);
        chain->Remove<A...>(handler);
        _eventTable.EraseIfEmpty(name);
    }

    /// Does nothing when the message has no entry; throws BroadcastException when its handlers take other arguments.
    template <class... A>
    static void Broadcast(const std::string& name, MessageArgument<A>... arguments) {
        const auto* chain = _eventTable.Find(name);
        if (!chain) return;
        const auto handlers = chain->For<A...>();
        if (!handlers) FailToBroadcast(name);
        for (const auto& handler : *handlers) {
            if (!handler.IsGone()) handler(arguments...);
        }
    }

    static bool HaveListener(const std::string& name) { return _eventTable.Find(name) != nullptr; }
    static void Cleanup();

private:
    [[noreturn]] static void FailToAdd(const std::string& name, HandlerType current, HandlerType added);
    [[noreturn]] static void FailToRemove(const std::string& name, const HandlerChain* chain, HandlerType removed);
    [[noreturn]] static void FailToBroadcast(const std::string& name);

    static inline HandlerTable<std::string> _eventTable;
};

}  // namespace Tavro::Foundation::Utilities
