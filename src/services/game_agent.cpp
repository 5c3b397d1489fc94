#include "services/game_agent.h"

#include "services/game_server_connection.h"

namespace Tavro::Gameplay::Halvane {

HVGameServicePeerAgent::HVGameServicePeerAgent(SubsystemCategory category)
    : GameServicePeerAgent(Core::IGameServerConnection::Instance->GameServicePeer(), category) {}

}  // namespace Tavro::Gameplay::Halvane
