/*
 * Components that send and receive messages by names kept in their fields. MessageBroadcaster
 * sends a bare message, while ScreenMessageBroadcaster sends a text, which MessageListener hears
 * under the same event type. EventReceiver stands apart from the messenger: its Receive is called
 * with a name and raises the matching event from its own list. The Describe methods give the
 * fields and operations the text names by which the type system knows them.
 */
#include "framework/message_components.h"

#include <stdexcept>

#include "foundation/messenger.h"
#include "framework/debug_logger.h"

namespace Tavro::Gameplay::MessageSystem {

void MessageBroadcaster::Broadcast() {
    // A message that nobody hears is reported as an error here, whereas ScreenMessageBroadcaster
    // sends without checking.
    if (MessageManager::HaveListener(_messageCmd)) {
        MessageManager::Broadcast(_messageCmd);
    } else {
        Framework::DebugLogger::LogError("[MessageBroadcaster.Broadcast] None object register MessageCmd: {0}.",
                                         _messageCmd);
    }
}

void MessageBroadcaster::Describe(Engine::Type<MessageBroadcaster>& type) {
    type.Field("MessageCmd", &MessageBroadcaster::_messageCmd);
    type.Operation("Broadcast", &MessageBroadcaster::Broadcast);
}

void EventReceiver::EventObject::Describe(Engine::Type<EventObject>& type) {
    type.Fields(TAVRO_MEMBERS(EventObject, Name, Event));
}

void EventReceiver::OnEnable() {
    for (const EventObject& object : _eventObjects) {
        // The dictionary points into _eventObjects, so that list must not grow or shrink while the
        // entries are in use. A name that is already present makes emplace fail, which ends in the
        // exception.
        if (!_eventDictionary.emplace(object.Name, &object).second)
            throw std::invalid_argument("Two events are called \"" + object.Name + "\".");
    }
}

void EventReceiver::Receive(const std::string& name) {
    const auto found = _eventDictionary.find(name);
    // An unknown name is ignored without a message.
    if (found != _eventDictionary.end()) found->second->Event();
}

void EventReceiver::Describe(Engine::Type<EventReceiver>& type) {
    type.Field("EventObjects", &EventReceiver::_eventObjects);
    type.Operation("Receive", &EventReceiver::Receive);
}

}  // namespace Tavro::Gameplay::MessageSystem

namespace Tavro::Framework::MessageSystem {

using Foundation::Utilities::MessageManager;
using TextHandler = Foundation::MessageHandler<std::string>;

void ScreenMessageBroadcaster::Broadcast() { MessageManager::Broadcast<std::string>(_eventType, _message); }

void ScreenMessageBroadcaster::Describe(Engine::Type<ScreenMessageBroadcaster>& type) {
    type.Field("EventType", &ScreenMessageBroadcaster::_eventType);
    type.Field("Message", &ScreenMessageBroadcaster::_message);
    type.Operation("Broadcast", &ScreenMessageBroadcaster::Broadcast);
}

// Subscribes to the event type that the field already holds; an empty one subscribes to nothing.
void MessageListener::OnCreate() { SetEventType(_eventType); }

void MessageListener::SetEventType(const std::string& eventType) {
    // Made from the same object and member function each time, so the handler given for removal
    // matches the one added earlier.
    const TextHandler listen(this, &MessageListener::Listen);
    // A scene change may have emptied the messenger since.
    if (MessageManager::HaveListener(_eventType)) MessageManager::RemoveListener<std::string>(_eventType, listen);
    // Overwritten only after the removal, which needs the old name: going from "A" to "B" leaves
    // "A" first and then joins "B".
    _eventType = eventType;
    if (!_eventType.empty()) MessageManager::AddListener<std::string>(_eventType, listen);
}

void MessageListener::Describe(Engine::Type<MessageListener>& type) {
    type.Field("EventType", &MessageListener::_eventType);
    type.Fields(TAVRO_MEMBERS(MessageListener, OnListen));
    type.Operation("SetEventType", &MessageListener::SetEventType);
}

}  // namespace Tavro::Framework::MessageSystem
