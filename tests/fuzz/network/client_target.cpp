/*
 * Plays two servers against client agents, on a clock that moves 5 ms a round. One grants sessions
 * to _client and sends it commands, half of them with damaged parameters; the other takes links
 * from _astray and sends it packets, sound or damaged, with no keys agreed. A round lets the
 * servers work, may start an idle client, sends at most one item to each, and then updates both
 * agents. Harm shows as an exception or a crash, as nothing is compared here.
 */
#include "fuzz/network/client_target.h"

#include "foundation/collection_extension.h"
#include "foundation/format.h"
#include "net/realtime/realtime_client.h"
#include "net/realtime/stream_link.h"

namespace Tavro::Fuzz {

using namespace Foundation;
using namespace Framework;
using namespace Gameplay::Core;
using Gameplay::ConnectionMode;

ClientTarget::ClientTarget(ManualClock& clock) : _clock(clock) {
    _server = ServerEnd::Listen({.Kind = Transport::Tcp, .SigningKey = _signingKey});
    _server->OnOperation = [this](const auto& connection, uint8_t, const Params& operation) {
        OnOperation(connection, operation);
    };
    _server->OnDisconnect = [this](const auto& connection) {
        // The client may already have a newer session on another connection, and the late end of
        // the old one must not clear it.
        if (_session == connection) _session = nullptr;
    };
    // Port 0 lets the system pick a free port, which Round reads back with Port().
    _acceptor = ListenForStreamLinks({Transport::Tcp, "127.0.0.1", 0, "", ""});

    const auto clients = RealtimeClients({_signingKey.PublicKey(), ""});
    _client = std::make_unique<Agent>("", ConnectionMode::TCP, clients);
    _astray = std::make_unique<Agent>("", ConnectionMode::TCP, clients);
    const auto& peer = _client->GameServicePeer();
    // These agents hang on the peer of _client, so damaged commands have handlers to reach;
    // _astray gets none.
    _features.push_back(std::make_unique<PlayerAccount::AccountInfoAgent>(peer));
    _features.push_back(std::make_unique<PlayerAccount::PlayerCreateAgent>(peer));
    _features.push_back(std::make_unique<MsgBoard::MsgBoardAgent>(peer));
    _features.push_back(std::make_unique<PlayerInfo::EnterGameAgent>(peer));
}

/// Takes every session that a client wants to begin or to resume.
void ClientTarget::OnOperation(const std::shared_ptr<ServerConnection>& connection, const Params& operation) {
    int16_t code = 0;
    TryGetAndCastValue(operation, 0, code);
    const Guid key = Guid::NewRandom();
    if (code == StartSessionRequestCmdHelper::Code) {
        const StartSessionResponseCmdHelper answer{true, key, key};
        connection->SendEvent(0, {{0, answer.Code}, {1, answer.CreatePayload()}});
        _session = connection;
        ++_sessions;
    } else if (code == ResumeSessionRequestCmdHelper::Code) {
        const ResumeSessionResponseCmdHelper answer{true, key, 0};
        connection->SendEvent(0, {{0, answer.Code}, {1, answer.CreatePayload()}});
        // Commands move to the new connection, but a resumed session doesn't count as another one
        // in the summary.
        _session = connection;
    }
}

void ClientTarget::Round(Mutator& mutator) {
    _clock.Advance(std::chrono::milliseconds(5));
    _server->Service();
    _acceptor->Pump();
    // A stopped client waits ten rounds on average, about 50 ms of the clock, so the servers also
    // run while nobody is there.
    if (!_client->ServicePeer() && mutator.Below(10) == 0)
        _client->Start(Format("127.0.0.1:{0}", _server->Port()), std::nullopt, std::nullopt);
    if (!_link && mutator.Below(10) == 0)
        _astray->Start(Format("127.0.0.1:{0}", _acceptor->Port()), std::nullopt, std::nullopt);
    SendCommands(mutator);
    SendPackets(mutator);
    // Links break, and players leave, at any moment.
    if (_session && mutator.Below(500) == 0) _session->Drop();
    if (mutator.Below(2000) == 0) _client->Stop();
    if (mutator.Below(2000) == 0) _client->Dispose();
    _client->Update();
    _astray->Update();
}

void ClientTarget::SendCommands(Mutator& mutator) {
    if (!_session) return;
    ExternalCommandCmdHelper command = _commands[mutator.Below(_commands.size())];
    // Goes on rising across sessions, and doubles as the number of commands in the summary.
    command.SN = ++_number;
    if (mutator.Below(2) == 0) command.CommandParams = Damaged(*command.CommandParams, mutator);
    Params event{{0, command.Code}, {1, command.CreatePayload()}};
    // One event in fifty is damaged as a whole, code and payload included; when nothing readable
    // is left, an empty dictionary goes out instead.
    if (mutator.Below(50) == 0) event = Damaged(event, mutator).value_or(Params());
    _session->SendEvent(0, event);
}

void ClientTarget::SendPackets(Mutator& mutator) {
    if (auto link = _acceptor->Accept()) _link = std::move(link);
    // Letting go of an ended link is what allows Round to start _astray again.
    if (_link && _link->CurrentPhase() == Link::Phase::Ended) _link = nullptr;
    if (!_link || _link->CurrentPhase() != Link::Phase::Open) return;
    const Bytes& packet = _packets[mutator.Below(_packets.size())];
    _link->Send(mutator.Below(2) == 0 ? packet : mutator.Mutate(packet));
    ++_packetsSent;
}

std::string ClientTarget::Summary() const {
    return Format("Clients got {0} packets in the clear, and {1} commands in {2} sessions.", _packetsSent, _number,
                  _sessions);
}

}  // namespace Tavro::Fuzz
