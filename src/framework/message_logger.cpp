#include "framework/message_logger.h"

#include "foundation/message_manager.h"
#include "framework/debug_logger.h"

namespace Tavro::Gameplay::MessageSystem {

using Framework::DebugLogger;

namespace {

void CheckAdd(const MessageName& name, HandlerType added) {
    if (!MessageManager::HaveListener(name)) return;
    const HandlerType current = MessageManager::TryGetListenerType(name);
    if (!current) {
        DebugLogger::LogError("Attempting to add listener with for event type \"{0}\" but current listener is null.",
                              name.Text);
    } else if (added && current != added) {
        DebugLogger::LogError(Foundation::WrongListenerText(name.Text, current, added));
    }
}

void CheckRemove(const MessageName& name, HandlerType) {
    if (!MessageManager::HaveListener(name)) DebugLogger::LogError(Foundation::UnknownMessageText(name.Text));
}

void CheckBroadcast(const MessageName& name) {
    if (DebugLogger::Level() < Foundation::LogLevel::Warn || MessageManager::HaveListener(name)) return;
    DebugLogger::LogWarning(
        "Broadcasting message \"{0}\" but no listener found. Try marking the message with Messenger.MarkAsPermanent.",
        name.Text);
}

}  // namespace

void MessageLogger::InitializeOnLoadMethod() {
    static const bool installed = [] {
        MessageManager::OnListenerAddStartEvent.Add(&CheckAdd);
        MessageManager::OnListenerRemoveStartEvent.Add(&CheckRemove);
        MessageManager::OnBroadcastEndEvent.Add(&CheckBroadcast);
        return true;
    }();
    (void)installed;
}

}  // namespace Tavro::Gameplay::MessageSystem
