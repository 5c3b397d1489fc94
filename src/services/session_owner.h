#pragma once

#include <memory>

#include "foundation/event.h"
#include "foundation/tracked.h"
#include "net/realtime/client.h"
#include "net/session/service_peer_agent.h"

namespace Tavro::Gameplay::Core {

/// The owner of the session with the game server, as the game's services see it. The one that there is makes itself
/// known as the Instance. Peer and event live with the game, so agents can be made before any session's owner is.
class IGameServerConnection {
public:
    virtual ~IGameServerConnection() = default;

    /// The peer of all agents of the game. The owner plugs each new session into it.
    static const std::shared_ptr<ServiceSystem::GameServicePeer>& GameServicePeer();
    /// Raised by the owner when the player has to sign in anew, before the flow goes back there.
    static Foundation::Event<>& OnReLogin();
    /// Raised by the owner before a new session, whose player may be another one: what is held of the last player ends
    /// here, and nowhere else. A migration goes on with the same player, and everything stays.
    static Foundation::Event<>& OnForgetPlayer();

    /// The session has ended, or is to count as ended.
    virtual void OnSessionStopped(Framework::StatusCode reason) = 0;
    /// Drops the session and tells the player.
    virtual void SelfDisconnect() = 0;

    /// None before the program has made its connection.
    static inline Foundation::Ref<IGameServerConnection> Instance;
};

}  // namespace Tavro::Gameplay::Core
