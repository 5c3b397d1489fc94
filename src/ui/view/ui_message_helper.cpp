/*
 * Carries a component from a sender to its receivers over message names built from _message.
 * SendMessage broadcasts at once and, with _useReBroadcast, then listens on a second name. A
 * receiver that starts later broadcasts itself on that second name, and ReBroadcastMessage answers
 * it directly with what was sent last.
 */
#include "ui/view/ui_message_helper.h"

#include "foundation/format.h"

namespace Tavro::Gameplay::Halvane {

void UIMessageHelper::OnCreate() {
    // For the message "Pie" the two names are "UIMessageHelper_Pie" and "Re_UIMessageHelper_Pie".
    _fullMessage = Foundation::Format("{0}{1}", MessagePrefix, _message);
    _reBroadcastMessage = Foundation::Format("{0}{1}", ReBroadcastPrefix, _fullMessage);
    if (_onReceiveMessage.HasWiredCalls())
        MessageSystem::Message<Component*>(_fullMessage).AddListener(this, &UIMessageHelper::OnReceiveMessage);
}

void UIMessageHelper::OnStart() {
    const MessageSystem::Message<UIMessageHelper*> ask(_reBroadcastMessage);
    if (_useReBroadcast) ask.BroadcastIfHeard(this);
}

void UIMessageHelper::SendMessage(Component* component) {
    const MessageSystem::Message<Component*> link(_fullMessage);
    _mono = component;
    link.BroadcastIfHeard(component);
    // The flag keeps a second send from adding the listener twice; later sends just replace _mono.
    if (!_useReBroadcast || _reBroadcastAdded) return;
    MessageSystem::Message<UIMessageHelper*>(_reBroadcastMessage)
        .AddListener(this, &UIMessageHelper::ReBroadcastMessage);
    _reBroadcastAdded = true;
}

void UIMessageHelper::ReBroadcastMessage(UIMessageHelper* asker) {
    asker->OnReceiveMessage(_mono.Get());
    if (!_singleReceiver || _broadcastEndAdded) return;
    // The listener is being called by a broadcast right now, so its removal waits until that
    // broadcast has ended.
    MessageSystem::MessageManager::OnBroadcastEndEvent.Add(this, &UIMessageHelper::OnBroadcastEnd);
    _broadcastEndAdded = true;
}

void UIMessageHelper::OnBroadcastEnd(const MessageSystem::MessageName& name) {
    const MessageSystem::Message<UIMessageHelper*> ask(_reBroadcastMessage);
    // Clearing the flag lets a later SendMessage listen for late receivers again.
    if (name.Text == _reBroadcastMessage && std::exchange(_reBroadcastAdded, false) && ask.HaveListener())
        ask.RemoveListener(this, &UIMessageHelper::ReBroadcastMessage);
    if (std::exchange(_broadcastEndAdded, false))
        MessageSystem::MessageManager::OnBroadcastEndEvent.Remove(this, &UIMessageHelper::OnBroadcastEnd);
}

void UIMessageHelper::Describe(Engine::Type<UIMessageHelper>& type) {
    type.Fields(TAVRO_MEMBERS(UIMessageHelper, _message, _useReBroadcast, _singleReceiver, _onReceiveMessage));
    type.Operation("SendMessage", &UIMessageHelper::SendNothing);
    type.Operation("SendComponent", &UIMessageHelper::SendMessage);
}

}  // namespace Tavro::Gameplay::Halvane
