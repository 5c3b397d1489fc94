#pragma once

#include <memory>
#include <string>

#include "foundation/guid.h"
#include "net/session/entry_agents.h"

namespace Tavro::Gameplay {

namespace Core::Application {

/// Where a server sends a player who is to move to another one.
struct MigrationCmdHelper {
    /// False when there is nowhere to go.
    static bool Parse(const Foundation::Params& payload, std::string& serverName, std::string& destinationAddress,
                      Foundation::Guid& authKey);
};

}  // namespace Core::Application

namespace Halvane {

/// Keeps the server's wish that the player moves to another game server, until the session ends and whoever owns the
/// connection takes it out of the data store.
class HVMigrationAgent : public Foundation::Tracked {
public:
    /// Makes the agent of a new session, in place of the last one's.
    static void Init();
    static std::unique_ptr<HVMigrationAgent> Instance;

private:
    HVMigrationAgent();
    void OnMigrationRequest(const Foundation::Params& parameters);

    Core::PlayerInfo::EnterGameAgent _enterGameAgent;
};

}  // namespace Halvane

}  // namespace Tavro::Gameplay
