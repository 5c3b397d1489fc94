/*
 * Connects the features of the game with a session's commands. A ServicePeerAgent keeps a table of
 * handlers for one category, registers it with its peer and removes it on Dispose. GameServicePeer
 * forwards to whichever session it was last given; when that changes, OnReset makes each
 * GameServicePeerAgent listening to it register its table again.
 */
#include "net/session/service_peer_agent.h"

namespace Tavro::Gameplay::Core::ServiceSystem {

using Framework::ServerPeerCommandHandler;

void GameServicePeer::AddCommandHandler(uint8_t category, int16_t code, const ServerPeerCommandHandler& handler) {
    // Without a session the call has no effect; a GameServicePeerAgent still has its table and
    // registers it when SetPeer raises OnReset.
    if (_servicePeer) _servicePeer->AddCommandHandler(category, code, handler);
}

void GameServicePeer::RemoveCommandHandler(uint8_t category, int16_t code, const ServerPeerCommandHandler& handler) {
    if (_servicePeer) _servicePeer->RemoveCommandHandler(category, code, handler);
}

SendResult GameServicePeer::SendCommand(uint8_t category, int16_t code, std::optional<Foundation::Params> parameters,
                                        bool encrypted) {
    const auto peer = _servicePeer;  // a send can end the session and bring in the next
    return peer ? peer->SendCommand(category, code, std::move(parameters), encrypted) : SendResult::Disconnected;
}

void GameServicePeer::SetPeer(std::shared_ptr<IServerPeer> peer) {
    // The new peer must be in place before OnReset, because the agents register through this
    // object and would otherwise reach the old session.
    _servicePeer = std::move(peer);
    OnReset();
}

ServicePeerAgent::ServicePeerAgent(std::shared_ptr<IServerPeer> serverPeer, SubsystemCategory category)
    : _serverPeer(std::move(serverPeer)), _category(static_cast<uint8_t>(category)) {}

ServicePeerAgent::~ServicePeerAgent() { ServicePeerAgent::Dispose(); }

void ServicePeerAgent::Initialize(std::vector<CommandHandler> handlers) {
    // A second call would leave the earlier handlers registered, as Dispose removes only those in
    // the current table.
    _commandHandlers = std::move(handlers);
    ResetCommandHandler();
}

void ServicePeerAgent::ResetCommandHandler() {
    for (const auto& [command, handler] : _commandHandlers)
        _serverPeer->AddCommandHandler(_category, command, handler);
}

SendResult ServicePeerAgent::SendCommand(int16_t command, std::optional<Foundation::Params> parameters) {
    return _serverPeer->SendCommand(_category, command, std::move(parameters), true);
}

void ServicePeerAgent::Dispose() {
    // The table is kept, so an explicit Dispose followed by the destructor removes the same
    // handlers twice.
    for (const auto& [command, handler] : _commandHandlers)
        _serverPeer->RemoveCommandHandler(_category, command, handler);
}

GameServicePeerAgent::GameServicePeerAgent(std::shared_ptr<GameServicePeer> gameServicePeer, SubsystemCategory category)
    : ServicePeerAgent(gameServicePeer, category), _gameServicePeer(std::move(gameServicePeer)) {
    _gameServicePeer->OnReset.Add(this, &GameServicePeerAgent::ResetCommandHandler);
}

void GameServicePeerAgent::Dispose() {
    ServicePeerAgent::Dispose();
    // Without this, the next SetPeer would register the kept table again and bring a disposed
    // agent back to life.
    _gameServicePeer->OnReset.Remove(this, &GameServicePeerAgent::ResetCommandHandler);
}

Foundation::Event<> GameServiceLockPeerAgent::OnUnlock;
int32_t GameServiceLockPeerAgent::_lockCount = 0;

void GameServiceLockPeerAgent::Reset() {
    // With a count of 3, OnUnlock is raised once, not three times. Listeners still see the 3, and
    // whatever they do to the count is overwritten by the 0 below.
    if (_lockCount > 0) OnUnlock();
    _lockCount = 0;
}

}  // namespace Tavro::Gameplay::Core::ServiceSystem
