/*
 * Sends commands to the game server and hooks service partners up to a peer. Both ways of sending
 * end in SendCommandAgent, which looks up the connection's current peer each time; the peer given
 * to SetPeer serves only for receiving.
 */
#include "services/agents/send_command_agent.h"

#include <utility>

#include "framework/debug_logger.h"
#include "services/session_owner.h"

namespace Tavro::Gameplay::Core::Utility {

using namespace Foundation;
using Framework::DebugLogger;

bool SendCommandAgent::SendCommand(SubsystemCategory systemCategory, int16_t opCode, std::optional<Params> payload) {
    const auto peer = IGameServerConnection::Instance ? IGameServerConnection::GameServicePeer() : nullptr;
    if (!peer) {
        DebugLogger::LogError("[SendCommandAgent.TrySendCommand]ServerPeer is null. SendCommand = {0}, opCode = {1}",
                              systemCategory, opCode);
        return false;
    }
    return IsSuccessful(peer->SendCommand(static_cast<uint8_t>(systemCategory), opCode, std::move(payload), true));
}

void ServerAgentBase::SetPeer(std::shared_ptr<Framework::IServerPeer> peer) {
    // A null peer is only remembered: no handler is added, and a later Dispose has nothing to
    // remove. _handlerDict must be complete by now, as later entries would not be registered.
    _peer = std::move(peer);
    if (!_peer) return;
    for (const auto& [code, handler] : _handlerDict)
        _peer->AddCommandHandler(static_cast<uint8_t>(_systemCategory), code, handler);
}

void ServerAgentBase::Dispose() {
    if (!_peer) return;
    // Removal passes the same code and handler as registration did, so _handlerDict must not
    // change in between.
    for (const auto& [code, handler] : _handlerDict)
        _peer->RemoveCommandHandler(static_cast<uint8_t>(_systemCategory), code, handler);
}

bool ServerAgentBase::SendCommand(int16_t opCode, std::optional<Params> payload) {
    if (SendCommandAgent::SendCommand(_systemCategory, opCode, std::move(payload))) return true;
    DebugLogger::LogError("[ServerAgentBase.SendCommand] not isSendSuccess @ ({0}, {1})", _systemCategory, opCode);
    // A missing connection is itself one reason for a failed send, and then there is no session to
    // stop.
    if (const auto connection = IGameServerConnection::Instance)
        connection->OnSessionStopped(Framework::StatusCode::Disconnect);
    return false;
}

}  // namespace Tavro::Gameplay::Core::Utility
