/*
 * Keeps the peer and both events in one SharedLink of the current game, so those who subscribe and
 * those who raise meet at the same objects.
 */
#include "services/session_owner.h"

#include "engine/core/game.h"

namespace Tavro::Gameplay::Core {

namespace {

struct SharedLink {
    // Made with the struct, so even the first caller gets a peer.
    std::shared_ptr<ServiceSystem::GameServicePeer> Peer = std::make_shared<ServiceSystem::GameServicePeer>();
    Foundation::Event<> OnReLogin, OnForgetPlayer;
};

}  // namespace

const std::shared_ptr<ServiceSystem::GameServicePeer>& IGameServerConnection::GameServicePeer() {
    return Engine::Game::Current().System<SharedLink>().Peer;
}

Foundation::Event<>& IGameServerConnection::OnReLogin() {
    return Engine::Game::Current().System<SharedLink>().OnReLogin;
}

Foundation::Event<>& IGameServerConnection::OnForgetPlayer() {
    return Engine::Game::Current().System<SharedLink>().OnForgetPlayer;
}

}  // namespace Tavro::Gameplay::Core
