#pragma once

#include <memory>

#include "foundation/tracked.h"
#include "net/realtime/client.h"
#include "net/session/service_peer_agent.h"

namespace Tavro::Gameplay::Core {

/// The owner of the session with the game server, as the game's services see it. The one that there is makes itself
/// known as the Instance.
class IGameServerConnection {
public:
    virtual ~IGameServerConnection() = default;

    /// The peer of all agents of the game, the same for every session.
    virtual const std::shared_ptr<ServiceSystem::GameServicePeer>& GameServicePeer() = 0;
    /// The session has ended, or is to count as ended.
    virtual void OnSessionStopped(Framework::StatusCode reason) = 0;
    /// Drops the session and tells the player.
    virtual void SelfDisconnect() = 0;

    /// None before the program has made its connection.
    static inline Foundation::Ref<IGameServerConnection> Instance;
};

}  // namespace Tavro::Gameplay::Core
