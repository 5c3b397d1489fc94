/*
 * Stores a server's request to move the player to another game server, and offers the parser for
 * such a request. The agent listens on the connection's EnterGameAgent and puts the parameters
 * into the data store unparsed, so whoever takes them out has to check them.
 */
#include "services/agents/migration_agent.h"

#include "foundation/collection_extension.h"
#include "framework/data_keys.h"
#include "services/session_owner.h"

namespace Tavro::Gameplay {

using namespace Foundation;

bool Core::Application::MigrationCmdHelper::Parse(const Params& payload, std::string& serverName,
                                                  std::string& destinationAddress, Guid& authKey) {
    // Clears old values, but a failure can still leave some filled: with a name and no address,
    // serverName is set and the result is false. Only the result tells whether they can be used.
    serverName.clear();
    destinationAddress.clear();
    authKey = {};
    Bytes key;
    if (!TryGetAndCastValue(payload, 0, serverName) || !TryGetAndCastValue(payload, 1, destinationAddress) ||
        !TryGetAndCastValue(payload, 2, key))
        return false;
    // Bytes that don't make up a Guid give an empty key and false.
    const auto read = Guid::FromBytes(key);
    authKey = read.value_or(Guid());
    return read.has_value();
}

namespace Halvane {

std::unique_ptr<HVMigrationAgent> HVMigrationAgent::Instance;

void HVMigrationAgent::Init() {
    Instance.reset();  // before the next one handles the same commands
    // Reset with a new object alone would build the new agent before destroying the old one, and
    // both would listen for a moment.
    Instance.reset(new HVMigrationAgent);
}

HVMigrationAgent::HVMigrationAgent() : _enterGameAgent(Core::IGameServerConnection::GameServicePeer()) {
    _enterGameAgent.OnMigrationRequestCallback.Add(this, &HVMigrationAgent::OnMigrationRequest);
}

void HVMigrationAgent::OnMigrationRequest(const Params& parameters) {
    using namespace Core::DataDepositorySystem;
    DataDepositoryCenter::SetData(DataKeys::MigrationData, parameters);
}

}  // namespace Halvane

}  // namespace Tavro::Gameplay
