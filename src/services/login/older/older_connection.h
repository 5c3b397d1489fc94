#pragma once

#include <memory>
#include <optional>

#include "net/session/entry_agents.h"
#include "net/session/login_service_agent.h"

// The older login's way to the servers.
namespace Tavro::Gameplay::Core::Login {

/// The codes that the client itself gives a failed login.
TAVRO_ENUM(GameClientError, int32_t, Others = 0, Disconnected = 50000000, LoginServerTimeout = 50000001,
           GameServerTimeout = 50000002, LoginServerParseFailed = 50000003, GameServerParseFailed = 50000004)

using CodeCallback = Foundation::Handler<void(int32_t code)>;

/// Starts and authenticates the game's session. The session belongs to the one owner that both logins share, which
/// pumps it, follows a migration and tells of its loss.
class GameServerConnection : public Foundation::Tracked {
public:
    static GameServerConnection& Instance();

    static const std::shared_ptr<ServiceSystem::GameServicePeer>& GameServicePeer();
    static bool IsAlive();
    static Foundation::Event<>& OnRelogin();
    static void ReLogin() { OnRelogin()(); }

    /// At the server of that migration request, or of the hand-off record in the data store.
    void ConnectionStart(const std::optional<Foundation::Params>& migration = std::nullopt);
    /// 0 when the game server has taken the key.
    Foundation::Event<int32_t> OnFinishedGameServerConnection;

private:
    std::unique_ptr<LoginSystem::GameAuthAgent> _authAgent;
};

/// One session with the login server, for the sign-in that the data store holds.
class LoginServerConnection : public Foundation::Tracked {
public:
    LoginServerConnection();
    ~LoginServerConnection() { _agent->Dispose(); }

    void LoginStart();
    /// With 0, the hand-off record is in the data store.
    Foundation::Event<int32_t> OnFinishedLoginEvent;

private:
    void Update() { std::shared_ptr(_agent)->Update(); }
    void OnFinished(int32_t code, const std::optional<LoginSystem::LoginFinishedParam>& param);

    std::shared_ptr<LoginSystem::LoginServiceAgent> _agent;
};

/// Login server, then game server, each behind the input lock and its time-out.
class ServerLogin : public Foundation::Tracked {
public:
    static constexpr char MemberIDKey[] = "Tavro.Gameplay.Core.Login.ServerLogin.MemberID";

    ServerLogin();
    /// Calls back once, with 0 or an error code.
    void Login(CodeCallback callback);
    /// Whatever comes of this run from now on is ignored.
    void ReLogin() { _isCancelled = true; }

private:
    void OnLoginServerEnd(int32_t code);
    void OnGameServerEnd(int32_t code);

    std::unique_ptr<LoginServerConnection> _loginServer;
    CodeCallback _callback;
    bool _isCancelled = false;
};

}  // namespace Tavro::Gameplay::Core::Login
