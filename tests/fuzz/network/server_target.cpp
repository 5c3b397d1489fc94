/*
 * Runs the servers in this process on a manual clock and sends them damaged traffic in two ways.
 * Bare links send packets before any keys are agreed, while two players open encrypted sessions
 * and send damaged commands in them. A round sends both kinds and then pumps once, which moves the
 * clock, the servers, the links and the players on together. At intervals an honest client has to
 * get a session in the midst of this, and then failures of handlers and the balances are checked.
 */
#include "fuzz/network/server_target.h"

#include "devserver/services/entry/entry_service.h"
#include "net/realtime/enet_link.h"
#include "net/realtime/stream_link.h"
#include "net/session/entry_commands.h"
#include "net/session/service_agent.h"
#include "records/battle_payloads.h"

namespace Tavro::Fuzz {

using namespace Foundation;
using namespace Framework;
using Gameplay::ConnectionMode;

namespace {

// SendPackets opens at most one link a round up to this number, and Pump makes room again by
// dropping those that ended.
constexpr size_t MostLinks = 20;
// With one pump of 5 ms a round, 500 rounds are 2.5 seconds on the manual clock, besides the time
// the checks take themselves.
constexpr int RoundsBetweenChecks = 500;

}  // namespace

/// A client that keeps the rules of packets and sessions, but not those of commands.
class ServerTarget::Player : public IRealtimeListener, public Tracked {
public:
    Player(DevServer::LocalWorld& servers, int64_t memberId, std::string_view application)
        : _key(servers.Servers().Entry().IssueKey(memberId)),
          _client(RealtimeClients(servers.Access().Trust)(this, Transport::Tcp)) {
        // Connecting waits for the body of the constructor, when all members have their values,
        // since the client reports to this object and the answers use _key and _number.
        _client->Connect(servers.Servers().Sessions.AddressOf(ConnectionMode::TCP), application);
    }

    void Service() { _client->Service(); }
    bool HasEnded() const { return _client->State() == ClientState::Disconnected; }
    bool IsReady() const { return _client->IsEncryptionAvailable(); }

    // Goes out without SN. Use it for what is no command, such as the request that starts the
    // session.
    void Send(int16_t code, const Params& parameters) { _client->SendOperation(0, {{0, code}, {1, parameters}}, true); }
    void Send(ExternalCommandCmdHelper command) {
        // Counts on from 1 for each player, so damaged commands still come in sound order and are
        // not turned away for their number alone.
        command.SN = ++_number;
        Send(command.Code, command.CreatePayload());
    }

private:
    void OnDebug(LogLevel, std::string_view) override {}
    // Opens the session step by step: connected, then encrypted, then the start request, and
    // authentication as the first command, with SN 1.
    void OnStatusChanged(StatusCode status) override {
        if (status == StatusCode::Connect) _client->StartEncryption();
        if (status == StatusCode::EncryptionEstablished) {
            const StartSessionRequestCmdHelper start{DiscreteSessionMode::AutoRecovery, 95000, std::nullopt};
            Send(start.Code, start.CreatePayload());
            using namespace Gameplay::Common;
            Send({0, 0, AuthenticateReqCmdHelper::Code, AuthenticateReqCmdHelper::CreatePayload(_key)});
        }
    }
    void OnEvent(uint8_t, const Params&) override {}
    void OnOperationResponse(uint8_t, const Params&) override {}

    const Guid _key;
    const std::shared_ptr<IRealtimeClient> _client;
    int64_t _number = 0;
};

// Both members must exist before the first round, as SendCommands makes a player for place 0 as
// member 1 and for place 1 as member 2.
ServerTarget::ServerTarget(ManualClock& clock) : _clock(clock) {
    for (const char* name : {"Ann", "Bob"}) {  // the members 1 and 2
        _servers.AddPlayer(name);
        _servers.SetRank(name, 600);
    }
}

void ServerTarget::Pump() {
    // Time passes only here, so whatever waits for a timeout needs further pumps.
    _clock.Advance(std::chrono::milliseconds(5));
    _servers.Service();
    for (const auto& link : _links)
        link->Pump();
    // Ended links go right after their pump, so the loops in SendPackets don't meet them again.
    // Ended players stay until SendCommands replaces them.
    std::erase_if(_links, [](const auto& link) { return link->CurrentPhase() == Link::Phase::Ended; });
    for (const auto& player : _players) {
        if (player) player->Service();
    }
}

void ServerTarget::Round(Mutator& mutator) {
    SendPackets(mutator);
    SendCommands(mutator);
    Pump();
    // The balances come second, so a handler that failed while the honest client signed in is
    // found in the same check.
    if (++_rounds % RoundsBetweenChecks == 0) {
        CheckHonestClient();
        CheckBalances();
    }
}

void ServerTarget::SendPackets(Mutator& mutator) {
    if (_links.size() < MostLinks) {
        switch (mutator.Below(3)) {
            case 0:
                _links.push_back(
                    OpenEnetLink("127.0.0.1", _servers.Servers().Settings.Ports.at(ConnectionMode::UDP), 15000, 10));
                break;
            case 1:
                _links.push_back(OpenStreamLink({Transport::Tcp,
                                                 {"127.0.0.1"},
                                                 _servers.Servers().Settings.Ports.at(ConnectionMode::TCP),
                                                 "127.0.0.1",
                                                 ""}));
                break;
            default:
                _links.push_back(OpenStreamLink({Transport::WebSocket,
                                                 {"127.0.0.1"},
                                                 _servers.Servers().Settings.Ports.at(ConnectionMode::WebSocket),
                                                 "127.0.0.1",
                                                 ""}));
        }
    }
    for (const auto& link : _links) {
        // A new link needs some pumps before it is open, and until then it is passed over. Open
        // ones send only on a draw of 0 out of 4, so they fall out of step with each other.
        if (link->CurrentPhase() != Link::Phase::Open || mutator.Below(4) != 0) continue;
        const Bytes& packet = _packets[mutator.Below(_packets.size())];
        // Whole ones lead on to where damaged ones would never get.
        link->Send(mutator.Below(2) == 0 ? packet : mutator.Mutate(packet));
        ++_packetsSent;
    }
}

void ServerTarget::SendCommands(Mutator& mutator) {
    const size_t who = mutator.Below(_players.size());
    auto& player = _players[who];
    // Besides filling empty places and replacing ended players, a rare draw drops a player in
    // mid-session, so the servers also see clients that vanish and members that come back.
    if (!player || player->HasEnded() || mutator.Below(2000) == 0) {
        player =
            std::make_shared<Player>(_servers, static_cast<int64_t>(who) + 1, mutator.Below(8) == 0 ? "Login" : "");
        ++_playersSent;
    }
    // Without keys nothing can be sent yet; the pumps of later rounds bring the player there.
    if (!player->IsReady()) return;
    ++_commandsSent;
    ExternalCommandCmdHelper command = _commands[mutator.Below(_commands.size())];
    // A battle has a number of its own, without which it takes no cards.
    if (command.SubsystemCategory == static_cast<uint8_t>(Gameplay::SubsystemCategory::HVBattleSystem) &&
        command.CommandCode == Gameplay::Halvane::BattleCode::ReqDeploy)
        command.CommandParams->Set(7, _servers.Servers().World.Counter("battle"));
    // Damages the parameters alone, so category, code and SN stay sound and the command finds its
    // handler. If the damage can't be read any more, the command goes out with no parameters.
    if (mutator.Below(2) == 0) {
        command.CommandParams = Damaged(*command.CommandParams, mutator);
        player->Send(command);
    } else if (const auto damaged = Damaged(command.CreatePayload(), mutator); damaged && mutator.Below(8) == 0) {
        // Here the whole command was damaged, its header included. It goes out under one of eight
        // codes from that of the start request upwards, and takes no SN, so the player's count has
        // no gap.
        player->Send(static_cast<int16_t>(StartSessionRequestCmdHelper::Code + mutator.Below(8)), *damaged);
    } else {
        // Whole commands move the game on to states in which damaged ones can do more.
        player->Send(command);
    }
}

void ServerTarget::CheckBalances() {
    if (_servers.Servers().Failures() > 0) throw Failure("A handler has failed.");
    _servers.With([](DevServer::World& world) {
        for (const int64_t id : world.Store.Numbers("SELECT id FROM players WHERE NOT is_computer")) {
            const auto& progress = world.Players.Get(id).Progress;
            // The lowest of the four decides: 0, 5, 3 and 2 pass, while 0, 5, 3 and -1 fail.
            if (std::min({progress.Dust, progress.Money, progress.FreeDiamond, progress.PurchaseDiamond}) < 0)
                throw Failure("A balance is below zero.");
        }
    });
}

// Pumps everything, so the links and players of the fuzzing stay connected while this client signs
// in, though they send no new damage meanwhile.
void ServerTarget::CheckHonestClient() {
    using Gameplay::Core::ServiceSystem::GameServiceAgent;
    GameServiceAgent agent("", ConnectionMode::TCP, RealtimeClients(_servers.Access().Trust));
    bool isStarted = false;
    agent.OnStarted.Add([&isStarted](const auto&) { isStarted = true; });
    agent.Start(_servers.Servers().Sessions.AddressOf(ConnectionMode::TCP), std::nullopt, std::nullopt);
    for (int pumps = 0; !isStarted; ++pumps) {
        // 2000 pumps of 5 ms give the client 10 seconds on the manual clock.
        if (pumps == 2000) throw Failure("An honest client gets no session.");
        Pump();
        agent.Update();
    }
    ++_honestClients;
}

std::string ServerTarget::Summary() const {
    return Format("Servers got {0} packets in the clear, {1} commands in {2} sessions, and served {3} honest clients.",
                  _packetsSent, _commandsSent, _playersSent, _honestClients);
}

}  // namespace Tavro::Fuzz
