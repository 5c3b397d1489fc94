#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "net/session/entry_commands.h"
#include "net/session/service_peer_agent.h"

namespace Tavro::Gameplay::Core {

using ServiceSystem::GameServicePeer;
using ServiceSystem::GameServicePeerAgent;

namespace LoginSystem {

/// Shows the game server the key that the login server gave out.
class GameAuthAgent : public GameServicePeerAgent {
public:
    static constexpr int32_t Refused = 43020001, Unreadable = 50000004;

    /// `onFinished` gets 0 for success, or one of the codes above.
    GameAuthAgent(std::shared_ptr<GameServicePeer> gameServicePeer, Foundation::Handler<void(int32_t)> onFinished);
    void SendRequest(const Foundation::Guid& authKey);

private:
    void OnAuthenticateResponse(Framework::IServerPeer&, const Foundation::Params& parameters);

    const Foundation::Handler<void(int32_t)> _onFinished;
};

}  // namespace LoginSystem

namespace PlayerAccount {

/// Asks whether the account has a player, and creates one. Of two equal requests the newer gets the answer.
class PlayerCreateAgent : public GameServicePeerAgent {
public:
    using HasPlayerCallback = Foundation::Handler<void(bool hasPlayer)>;
    using CreatePlayerCallback =
        Foundation::Handler<void(Common::CreatePlayerRespCmdHelper::Result, int64_t playerId, const std::string& name)>;

    explicit PlayerCreateAgent(std::shared_ptr<GameServicePeer> gameServicePeer);

    void SendGetHavePlayerInfoRequest(HasPlayerCallback callback);
    void SendCreatePlayerRequest(const std::string& name, Common::Gender gender, CreatePlayerCallback callback);

private:
    void OnGetMyPlayerInfoResponse(Framework::IServerPeer&, const Foundation::Params& parameters);
    void OnCreatePlayerResponse(Framework::IServerPeer&, const Foundation::Params& parameters);

    HasPlayerCallback _onGetMyPlayerInfoResponseCallback;
    CreatePlayerCallback _onCreatePlayerResponseCallback;
};

}  // namespace PlayerAccount

namespace PlayerInfo {

/// Enters the game, and hears when the server wants the player to move to another one.
class EnterGameAgent : public GameServicePeerAgent {
public:
    /// Under which the target of a migration is kept until the session has ended.
    static constexpr const char* DataDepotKeyMigration = "MigrationData";

    explicit EnterGameAgent(std::shared_ptr<GameServicePeer> gameServicePeer);

    void SendEnterGameRequest(Common::Platform platform, const std::string& deviceId);

    Foundation::Event<Common::EnterGameRespCmdHelper::EnterGameResult, int64_t /*memberId*/, int64_t /*playerId*/>
        OnEnterGameResponseCallback;
    Foundation::Event<const Foundation::Params&> OnMigrationRequestCallback;

private:
    void OnEnterGameResponse(Framework::IServerPeer&, const Foundation::Params& parameters);
    void OnMigrationRequest(Framework::IServerPeer&, const Foundation::Params& parameters);
};

}  // namespace PlayerInfo

}  // namespace Tavro::Gameplay::Core
