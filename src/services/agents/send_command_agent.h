#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>

#include "foundation/tracked.h"
#include "foundation/value.h"
#include "net/session/server_peer.h"

namespace Tavro::Gameplay {
enum class SubsystemCategory : uint8_t;
}

namespace Tavro::Gameplay::Core::Utility {

/// Where everything that is no agent of a game service sends its commands.
struct SendCommandAgent {
    /// Always encrypted. Whether the session has taken the command.
    static bool SendCommand(SubsystemCategory systemCategory, int16_t opCode,
                            std::optional<Foundation::Params> payload);
};

/// A small partner of one service: it handles commands on the peer that it is given, and sends through the gate above.
class ServerAgentBase : public Foundation::Tracked {
public:
    explicit ServerAgentBase(SubsystemCategory systemCategory) : _systemCategory(systemCategory) {}
    virtual ~ServerAgentBase() = default;

    /// Handles commands there, and still on earlier peers.
    virtual void SetPeer(std::shared_ptr<Framework::IServerPeer> peer);
    /// Handles nothing more on the last peer; sending still works.
    virtual void Dispose();
    /// A command that can't be sent ends the session with the game server.
    bool SendCommand(int16_t opCode, std::optional<Foundation::Params> payload);

protected:
    /// Filled by the subclass in its constructor.
    std::map<int16_t, Framework::ServerPeerCommandHandler> _handlerDict;

private:
    const SubsystemCategory _systemCategory;
    std::shared_ptr<Framework::IServerPeer> _peer;
};

}  // namespace Tavro::Gameplay::Core::Utility
