#pragma once

#include "net/session/service_peer_agent.h"

namespace Tavro::Gameplay::Halvane {

/// The base of the game's agents, one for each service: it is bound to the connection with the game server, which must
/// exist by then.
class HVGameServicePeerAgent : public Core::ServiceSystem::GameServicePeerAgent {
public:
    explicit HVGameServicePeerAgent(SubsystemCategory category);
};

}  // namespace Tavro::Gameplay::Halvane
