#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/handler_chain.h"

namespace Tavro::Gameplay::MessageSystem {

using Foundation::HandlerType;
using Foundation::MessageArgument;
using Foundation::MessageHandler;

int32_t HashOfUtf16(std::string_view name);

/// The 32-bit number that stands for a message's name: over its UTF-16 units, h = h * 31 + unit.
constexpr int32_t StringToHash(std::string_view name) {
    uint32_t hash = 0;
    for (const char c : name) {
        if (static_cast<unsigned char>(c) >= 0x80) return HashOfUtf16(name);
        hash = hash * 31 + static_cast<unsigned char>(c);
    }
    return static_cast<int32_t>(hash);
}

/// A message's name and its hash. Views the text.
struct MessageName {
    std::string_view Text;
    int32_t Hash;

    constexpr MessageName(std::string_view text) : Text(text), Hash(StringToHash(text)) {}
    constexpr MessageName(const char* text) : MessageName(std::string_view(text)) {}
    MessageName(const std::string& text) : MessageName(std::string_view(text)) {}
};

/// The core of the message bus: listeners by the hash of their message's name. Everyone calls it through Message or
/// MessageManager. A listener and a broadcast meet only when they name exactly the same arguments. Main thread only.
class HashMessageManager {
public:
    template <class... A>
    static void AddListener(int32_t hash, const MessageHandler<A...>& handler) {
        const auto type = HandlerType::Of<A...>(handler);
        _eventHashTable.FindOrAdd(hash);
        OnListenerAddStartEvent(hash, type);
        auto& chain = _eventHashTable.FindOrAdd(hash);
        if (!chain.Accepts(type)) FailOnType(chain, type);
        chain.Append<A...>(handler);
        OnListenerAddEndEvent(hash, type);
    }

    template <class... A>
    static void RemoveListener(int32_t hash, const MessageHandler<A...>& handler) {
        const auto type = HandlerType::Of<A...>(handler);
        OnListenerRemoveStartEvent(hash, type);
        auto* chain = _eventHashTable.Find(hash);
        if (!chain) FailOnKey();
        if (!chain->Accepts(type)) FailOnType(*chain, type);
        chain->Remove<A...>(handler);
        OnListenerRemoveEndEvent(hash, type);
        _eventHashTable.EraseIfEmpty(hash);
    }

    /// Tells whether anybody was called.
    template <class... A>
    static bool Broadcast(int32_t hash, MessageArgument<A>... arguments) {
        OnBroadcastStartEvent(hash);
        const auto* chain = _eventHashTable.Find(hash);
        const auto handlers = chain ? chain->For<A...>() : nullptr;
        if (handlers) {
            OnBroadcastingEvent(hash, HandlerType::Of<A...>());
            for (const auto& handler : *handlers) {
                if (!handler.IsGone()) handler(arguments...);
            }
        }
        OnBroadcastEndEvent(hash);
        return handlers != nullptr;
    }

    /// Whether the message has an entry, even one with only empty handlers.
    static bool HaveListener(int32_t hash) { return _eventHashTable.Find(hash) != nullptr; }
    /// The type of its handlers; none without any.
    static HandlerType TryGetListenerType(int32_t hash);

    /// Cleanup spares what was marked. There is no way back.
    static void MarkAsPermanent(int32_t hash) { _permanentHashList.push_back(hash); }
    static void Cleanup();

    // Raised around each call. The type is none for an empty handler.
    static Foundation::Event<int32_t, HandlerType> OnListenerAddStartEvent, OnListenerAddEndEvent,
        OnListenerRemoveStartEvent, OnListenerRemoveEndEvent, OnBroadcastingEvent;
    static Foundation::Event<int32_t> OnBroadcastStartEvent, OnBroadcastEndEvent;

private:
    [[noreturn]] static void FailOnType(const Foundation::HandlerChain& chain, HandlerType type);
    [[noreturn]] static void FailOnKey();

    static Foundation::HandlerTable<int32_t> _eventHashTable;
    static std::vector<int32_t> _permanentHashList;
};

/// The message bus by name, for names that scenes configure or that are built at run time. Name the argument types:
/// `MessageManager::Broadcast<std::string>(name, "text")`. Where the name is known, declare a Message.
class MessageManager {
public:
    /// Throws std::invalid_argument when the message's handlers take other arguments.
    template <class... A>
    static void AddListener(const MessageName& name, const MessageHandler<A...>& handler) {
        const auto type = HandlerType::Of<A...>(handler);
        OnListenerAddStartEvent(name, type);
        HashMessageManager::AddListener<A...>(name.Hash, handler);
        OnListenerAddEndEvent(name, type);
    }

    /// Takes out the latest equal handler; the last one takes the message's entry with it. Throws std::out_of_range
    /// when the message has no entry.
    template <class... A>
    static void RemoveListener(const MessageName& name, const MessageHandler<A...>& handler) {
        const auto type = HandlerType::Of<A...>(handler);
        OnListenerRemoveStartEvent(name, type);
        HashMessageManager::RemoveListener<A...>(name.Hash, handler);
        OnListenerRemoveEndEvent(name, type);
    }

    /// Calls who listens now, and tells whether there was anybody. An error that leaves a handler ends the broadcast.
    template <class... A>
    static bool Broadcast(const MessageName& name, MessageArgument<A>... arguments) {
        OnBroadcastStartEvent(name);
        const bool heard = HashMessageManager::Broadcast<A...>(name.Hash, arguments...);
        OnBroadcastEndEvent(name);
        return heard;
    }

    static bool HaveListener(const MessageName& name) { return HashMessageManager::HaveListener(name.Hash); }
    static HandlerType TryGetListenerType(const MessageName& name) {
        return HashMessageManager::TryGetListenerType(name.Hash);
    }
    static void MarkAsPermanent(const MessageName& name) { HashMessageManager::MarkAsPermanent(name.Hash); }
    static void Cleanup() { HashMessageManager::Cleanup(); }

    static Foundation::Event<const MessageName&, HandlerType> OnListenerAddStartEvent, OnListenerAddEndEvent,
        OnListenerRemoveStartEvent, OnListenerRemoveEndEvent;
    static Foundation::Event<const MessageName&> OnBroadcastStartEvent, OnBroadcastEndEvent;
};

/// A message and what it carries, so that a wrong argument doesn't compile:
///     inline constexpr Message<float> BrocastRemainTime{"BrocastRemainTime"};
///     BrocastRemainTime.AddListener(this, &RemainTimeLabel::Show);    // ends with this component
///     BrocastRemainTime.Broadcast(12.5f);
template <class... A>
class Message {
public:
    constexpr explicit Message(std::string_view name) : _name(name) {}

    const MessageName& Name() const { return _name; }

    /// A handler from an object and its member function, or anything else that makes one.
    template <class... H>
    void AddListener(H&&... handler) const {
        MessageManager::AddListener<A...>(_name, MessageHandler<A...>(std::forward<H>(handler)...));
    }
    template <class... H>
    void RemoveListener(H&&... handler) const {
        MessageManager::RemoveListener<A...>(_name, MessageHandler<A...>(std::forward<H>(handler)...));
    }
    bool Broadcast(MessageArgument<A>... arguments) const {
        return MessageManager::Broadcast<A...>(_name, arguments...);
    }
    bool HaveListener() const { return MessageManager::HaveListener(_name); }
    /// The same where it is no error that nobody listens.
    bool BroadcastIfHeard(MessageArgument<A>... arguments) const { return HaveListener() && Broadcast(arguments...); }

private:
    MessageName _name;
};

/// A switch that one screen sets and others read: the message's mere entry. Nobody hears it.
class MessageFlag {
public:
    constexpr explicit MessageFlag(std::string_view name) : _name(name) {}

    const MessageName& Name() const { return _name; }
    bool IsSet() const { return MessageManager::HaveListener(_name); }
    void Set() const {
        if (!IsSet()) MessageManager::AddListener(_name, nullptr);
    }
    void Clear() const {
        if (IsSet()) MessageManager::RemoveListener(_name, nullptr);
    }

private:
    MessageName _name;
};

}  // namespace Tavro::Gameplay::MessageSystem
