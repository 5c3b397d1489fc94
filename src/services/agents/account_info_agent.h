#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "foundation/event.h"
#include "net/session/service_peer_agent.h"
#include "records/account_payloads.h"

namespace Tavro::Gameplay::Core::PlayerAccount {

/// Asks for the values of the account's header, and tells of every one that is read or changes.
class AccountInfoAgent : public ServiceSystem::GameServicePeerAgent {
public:
    explicit AccountInfoAgent(std::shared_ptr<ServiceSystem::GameServicePeer> gameServicePeer);

    /// Asks for all values and the server's time.
    void SendPlayerInfoRequest();
    void SendTimeRequest();
    void SendChangeHeroRequest(int32_t heroID);

    Foundation::Event<Common::PlayerInfoDataPropertyLongType, int64_t> LongInfoRefresh;
    Foundation::Event<Common::PlayerInfoDataPropertyStringType, const std::string&> StringInfoRefresh;
    Foundation::Event<int64_t> CheckTimeResponse;

private:
    void OnPlayerInfoLong(Framework::IServerPeer&, const Foundation::Params& parameters);
    void OnPlayerInfoString(Framework::IServerPeer&, const Foundation::Params& parameters);
    void OnGetPlayerInfoResponse(Framework::IServerPeer&, const Foundation::Params& parameters);
    void OnChangeHero(Framework::IServerPeer&, const Foundation::Params& parameters);
    void OnCheckTime(Framework::IServerPeer&, const Foundation::Params& parameters);
};

}  // namespace Tavro::Gameplay::Core::PlayerAccount
