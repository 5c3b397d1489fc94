#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "foundation/event.h"
#include "foundation/type_name.h"

namespace Tavro::Foundation {

/// How a message passes an argument of type T to its handlers.
template <class T>
using MessageArgument = std::conditional_t<std::is_scalar_v<T>, T, const T&>;

/// A handler of messages that carry these arguments. Empty ones are accepted wherever a handler is.
template <class... A>
using MessageHandler = Handler<void(MessageArgument<A>...)>;

/// Which arguments a handler takes: the same list in the same order, or it is another type.
class HandlerType {
public:
    /// Of no handler at all.
    HandlerType() = default;

    template <class... A>
    static HandlerType Of() {
        static_assert((std::is_same_v<A, std::remove_cvref_t<A>> && ...), "Name the plain types of the arguments.");
        return HandlerType(&typeid(void (*)(A...)));
    }
    /// An empty handler has no type.
    template <class... A>
    static HandlerType Of(const MessageHandler<A...>& handler) {
        return handler ? Of<A...>() : HandlerType();
    }

    explicit operator bool() const { return _function != nullptr; }
    /// "(float, int)"
    std::string Name() const;

    friend bool operator==(HandlerType a, HandlerType b) {
        return a._function == b._function || (a._function && b._function && *a._function == *b._function);
    }

private:
    explicit HandlerType(const std::type_info* function) : _function(function) {}

    const std::type_info* _function = nullptr;  // of a function with these arguments
};

/// The handlers of one message, all of one type, in the order in which they were added.
class HandlerChain {
public:
    /// Whether no living handler is in it. It has no type then.
    bool IsEmpty() const { return !_list || _list->IsEmpty(); }
    HandlerType Type() const { return IsEmpty() ? HandlerType() : _type; }
    /// Whether it had handlers and all of them ended with their owners.
    bool HasEnded() const { return _list && _list->HasEnded(); }

    /// Whether a handler of that type, or an empty one, can be added or removed.
    bool Accepts(HandlerType type) const { return !type || IsEmpty() || type == _type; }

    /// The chain must accept the handler.
    template <class... A>
    void Append(const MessageHandler<A...>& handler) {
        if (!handler) return;
        if (IsEmpty()) {
            _type = HandlerType::Of<A...>();
            _list = std::make_unique<List<A...>>();
        }
        static_cast<List<A...>&>(*_list).Handlers.Add(handler);
    }

    /// Takes out the latest equal handler, if there is one.
    template <class... A>
    void Remove(const MessageHandler<A...>& handler) {
        if (handler && !IsEmpty()) static_cast<List<A...>&>(*_list).Handlers.Remove(handler);
    }

    /// The handlers as they stand, for a call with exactly these arguments; null when it has none of that type.
    template <class... A>
    std::shared_ptr<const std::vector<MessageHandler<A...>>> For() const {
        if (!_list || _type != HandlerType::Of<A...>() || _list->IsEmpty()) return nullptr;
        return static_cast<const List<A...>&>(*_list).Handlers.Snapshot();
    }

private:
    struct AnyList {
        virtual ~AnyList() = default;
        virtual bool IsEmpty() const = 0;
        virtual bool HasEnded() const = 0;
    };
    template <class... A>
    struct List final : AnyList {
        HandlerList<void(MessageArgument<A>...)> Handlers;
        bool IsEmpty() const override { return Handlers.IsEmpty(); }
        bool HasEnded() const override { return !Handlers.Snapshot()->empty() && Handlers.IsEmpty(); }
    };

    HandlerType _type;
    std::unique_ptr<AnyList> _list;
};

/// Handler chains by message. An entry whose handlers have all ended with their owners is gone too; one that only ever
/// got empty handlers stays.
template <class Key>
class HandlerTable {
public:
    HandlerChain* Find(const Key& key) {
        const auto found = _chains.find(key);
        if (found == _chains.end()) return nullptr;
        if (!found->second.HasEnded()) return &found->second;
        _chains.erase(found);
        return nullptr;
    }
    HandlerChain& FindOrAdd(const Key& key) {
        HandlerChain* found = Find(key);
        return found ? *found : _chains[key];
    }
    void EraseIfEmpty(const Key& key) {
        const auto found = _chains.find(key);
        if (found != _chains.end() && found->second.IsEmpty()) _chains.erase(found);
    }
    template <class Predicate>
    void EraseIf(Predicate predicate) {
        std::erase_if(_chains, [&](const auto& entry) { return predicate(entry.first); });
    }

private:
    std::unordered_map<Key, HandlerChain> _chains;
};

// What goes wrong with a listener that is added or removed, as both message buses say it.
std::string WrongListenerText(std::string_view name, HandlerType current, HandlerType added);
std::string UnknownMessageText(std::string_view name);

}  // namespace Tavro::Foundation
