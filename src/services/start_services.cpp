/*
 * Gives the scene services the lock peer agent's Reset as their ReleaseSendLock.
 */
#include "services/start_services.h"

#include "framework/scene_services.h"
#include "net/session/service_peer_agent.h"

namespace Tavro::Gameplay {

void StartServices() {
    Framework::SceneServices::Current().ReleaseSendLock = &Core::ServiceSystem::GameServiceLockPeerAgent::Reset;
}

}  // namespace Tavro::Gameplay
