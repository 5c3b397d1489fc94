#pragma once

#include <string>

#include "engine/core/scene_event.h"
#include "foundation/message_manager.h"

namespace Tavro::Gameplay::Halvane {

using VexoComponentEvent = Engine::SceneEvent<Engine::Component*>;

/// Links two objects that know nothing of each other by a name: one sends a component, and those whose event is wired
/// get it. With `_useReBroadcast` on both ends, also one that comes later does.
class UIMessageHelper : public Engine::Component {
public:
    static constexpr std::string_view MessagePrefix = "UIMessageHelper_";
    static constexpr std::string_view ReBroadcastPrefix = "Re_";

    void SendMessage(Engine::Component* component = nullptr);
    void OnReceiveMessage(Engine::Component* component) { _onReceiveMessage(component); }
    /// Answers a receiver that came late.
    void ReBroadcastMessage(UIMessageHelper* asker);
    void OnBroadcastEnd(const MessageSystem::MessageName& name);

    static void Describe(Engine::Type<UIMessageHelper>& type);

private:
    void OnCreate() override;
    void OnStart() override;
    void SendNothing() { SendMessage(); }

    std::string _message;
    bool _useReBroadcast = false;
    bool _singleReceiver = false;
    VexoComponentEvent _onReceiveMessage;
    Engine::Ref<Engine::Component> _mono;  // what was sent last
    std::string _fullMessage, _reBroadcastMessage;
    bool _reBroadcastAdded = false, _broadcastEndAdded = false;
};

}  // namespace Tavro::Gameplay::Halvane
