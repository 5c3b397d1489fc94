#pragma once

#include <array>
#include <memory>
#include <vector>

#include "foundation/clock.h"
#include "fuzz/network/fuzz.h"
#include "fuzz/network/samples.h"
#include "net/realtime/link.h"
#include "support/servers/local_world.h"

namespace Tavro::Fuzz {

/// The servers, among clients that send damaged packets before they have keys, and damaged commands in sound sessions.
/// An honest client must always get its session, no handler may fail, and no balance may go below zero.
class ServerTarget : public Target {
public:
    explicit ServerTarget(Foundation::ManualClock& clock);
    void Round(Mutator& mutator) override;
    std::string Summary() const override;

private:
    class Player;

    void Pump();
    void SendPackets(Mutator& mutator);
    void SendCommands(Mutator& mutator);
    void CheckBalances();
    void CheckHonestClient();

    Foundation::ManualClock& _clock;
    DevServer::LocalWorld _servers;
    const std::vector<Foundation::Bytes> _packets = PlainPackets();
    const std::vector<ExternalCommandCmdHelper> _commands = ClientCommands();
    std::vector<std::unique_ptr<Framework::Link>> _links;
    std::array<std::shared_ptr<Player>, 2> _players;  // two, so that they meet in rooms, guilds and battles
    int64_t _rounds = 0, _packetsSent = 0, _commandsSent = 0, _playersSent = 0, _honestClients = 0;
};

}  // namespace Tavro::Fuzz
