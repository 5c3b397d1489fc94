#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/scene_event.h"
#include "foundation/message_manager.h"

namespace Tavro::Gameplay::MessageSystem {

/// Sends a message without arguments when a scene's control or animation asks for it.
class MessageBroadcaster : public Engine::Component {
public:
    void Broadcast();
    static void Describe(Engine::Type<MessageBroadcaster>& type);

private:
    std::string _messageCmd;
};

/// Hears a message that carries K, and raises a scene event with it. It listens as long as it lives.
template <class... K>
class MessageReceivorBase : public Engine::Component {
public:
    template <class T>
    static void DescribeFields(Engine::Type<T>& type) {
        type.Field("MessageCmd", &MessageReceivorBase::_messageCmd);
        type.Fields(TAVRO_MEMBERS(MessageReceivorBase, OnReceiverEvent));
    }

    Engine::SceneEvent<K...> OnReceiverEvent;

protected:
    void OnCreate() override { Message<K...>(_messageCmd).AddListener(this, &MessageReceivorBase::OnReceiverAction); }
    virtual void OnReceiverAction(MessageArgument<K>... value) { OnReceiverEvent(value...); }

private:
    std::string _messageCmd;
};

/// Hears a message without arguments.
class MessageReceiver : public MessageReceivorBase<> {
public:
    static void Describe(Engine::Type<MessageReceiver>& type) { DescribeFields(type); }
};

/// Runs scene events by name, for controls and animations that can only name one. It answers while it is enabled.
class EventReceiver : public Engine::Component {
public:
    struct EventObject {
        std::string Name;
        Engine::SceneEvent<> Event;
        static void Describe(Engine::Type<EventObject>& type);
    };

    /// An unknown name does nothing.
    void Receive(const std::string& name);
    static void Describe(Engine::Type<EventReceiver>& type);

private:
    /// Two events of one name are an error: those before it are known, the rest is not.
    void OnEnable() override;
    void OnDisable() override { _eventDictionary.clear(); }

    std::vector<EventObject> _eventObjects;
    std::unordered_map<std::string, const EventObject*> _eventDictionary;
};

}  // namespace Tavro::Gameplay::MessageSystem

namespace Tavro::Framework::MessageSystem {

/// Sends a text over the screens' messenger.
class ScreenMessageBroadcaster : public Engine::Component {
public:
    void Broadcast();
    static void Describe(Engine::Type<ScreenMessageBroadcaster>& type);

private:
    std::string _eventType;
    std::string _message;
};

/// Hears a text over the screens' messenger, until it is destroyed or the scene changes.
class MessageListener : public Engine::Component {
public:
    /// Goes over to another message; an empty name hears nothing.
    void SetEventType(const std::string& eventType);
    const std::string& EventType() const { return _eventType; }
    static void Describe(Engine::Type<MessageListener>& type);

    Engine::SceneEvent<std::string> OnListen;

private:
    void OnCreate() override;
    void Listen(const std::string& message) { OnListen(message); }

    std::string _eventType;
};

}  // namespace Tavro::Framework::MessageSystem
