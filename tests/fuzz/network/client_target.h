#pragma once

#include <memory>
#include <vector>

#include "foundation/clock.h"
#include "fuzz/network/fuzz.h"
#include "fuzz/network/samples.h"
#include "net/realtime/link.h"
#include "net/realtime/server_end.h"
#include "net/session/entry_agents.h"
#include "net/session/service_agent.h"
#include "services/agents/account_info_agent.h"
#include "services/agents/message_board_agent.h"

namespace Tavro::Fuzz {

/// A client with its agents, at servers that send damaged packets, or damaged commands in a sound session.
class ClientTarget : public Target {
public:
    explicit ClientTarget(Foundation::ManualClock& clock);
    void Round(Mutator& mutator) override;
    std::string Summary() const override;

private:
    using Agent = Gameplay::Core::ServiceSystem::GameServiceAgent;

    void SendCommands(Mutator& mutator);
    void SendPackets(Mutator& mutator);
    void OnOperation(const std::shared_ptr<Framework::ServerConnection>& connection,
                     const Foundation::Params& operation);

    Foundation::ManualClock& _clock;
    const Framework::ServerSigningKey _signingKey;
    const std::vector<Foundation::Bytes> _packets = PlainPackets();
    const std::vector<ExternalCommandCmdHelper> _commands = ServerCommands();

    // A server that knows how to hold a session.
    std::unique_ptr<Framework::ServerEnd> _server;
    std::shared_ptr<Framework::ServerConnection> _session;
    int64_t _number = 0, _sessions = 0, _packetsSent = 0;
    std::unique_ptr<Agent> _client;
    std::vector<std::unique_ptr<Gameplay::Core::GameServicePeerAgent>> _features;

    // One that does not even know packets.
    std::unique_ptr<Framework::LinkAcceptor> _acceptor;
    std::unique_ptr<Framework::Link> _link;
    std::unique_ptr<Agent> _astray;
};

}  // namespace Tavro::Fuzz
