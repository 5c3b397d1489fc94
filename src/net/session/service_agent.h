#pragma once

#include <chrono>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "foundation/event.h"
#include "foundation/tracked.h"
#include "net/session/auto_recovery_server_peer.h"
#include "net/session/service_peer_agent.h"
#include "records/connection_mode.h"

namespace Tavro::Gameplay::Core::ServiceSystem {

/// UDP for a mode that is not known.
Framework::Transport GetConnectionProtocol(ConnectionMode mode);

/// The connection to one server: opens a session, tells who the player is, and reports how it goes. It lives across
/// sessions, and may be stopped, started anew and destroyed in its own events.
class ServiceAgent : public Foundation::Tracked {
    static constexpr int32_t Retries = 5, RetryInterval = 1000, LongestTry = 15'000;  // ms

public:
    /// Without a factory the process-wide one makes the networking client.
    ServiceAgent(std::string serviceName, ConnectionMode connectionMode, Framework::ClientFactory clients = nullptr);
    virtual ~ServiceAgent();

    /// So long may the session outlive its connection, unless Start is given another server time-out. An answer that
    /// hasn't come by then never will.
    static constexpr std::chrono::milliseconds LongestPause{LongestTry + Retries * (LongestTry + RetryInterval)};

    /// Opens a new session in place of the old one. How it went is only told by the events; none comes when the
    /// connection fails at once. The server time-out is in ms; 0 means 15 s.
    void Start(const std::string& serverAddress, std::optional<Foundation::Params> authInfo,
               std::optional<Foundation::Params> connectInfo, int32_t serverTimeout = 0);
    /// Asks the server to stop the session; the connection ends within 10 s.
    void Stop();
    /// Called once a frame.
    virtual void Update();
    /// Ends the session and its connection at once.
    virtual void Dispose();

    Foundation::Event<const std::shared_ptr<IServerPeer>&> OnStarted;
    Foundation::Event<Framework::StatusCode> OnStopped;
    /// The server's answer to the authentication information: its result, and its token when it gave one.
    Foundation::Event<int32_t, const Foundation::Bytes&> OnAuthed;
    Foundation::Event<> OnReconnecting;
    Foundation::Event<> OnResumned;

    /// The current session; none between sessions.
    const std::shared_ptr<IServerPeer>& ServicePeer() const { return _servicePeer; }

protected:
    /// Ends the current session. False when, in its events, a newer one was started or this agent was destroyed: then
    /// the caller has nothing more to do.
    bool Detach();

private:
    class AuthAgent;

    /// Whether this is the session that was started last.
    bool IsCurrent(const IServerPeer& peer) const;
    void OnSessionStarted(IServerPeer& peer);
    void OnSessionStopped(IServerPeer& peer, Framework::StatusCode reason);
    void OnUnhandledResponse(IServerPeer& peer, uint8_t code, const Foundation::Params& parameters);
    void OnUnhandledEvent(IServerPeer& peer, uint8_t code, const Foundation::Params& parameters);

    const std::string _serviceName;
    const ConnectionMode _connectionMode;
    const Framework::ClientFactory _clients;
    std::optional<Foundation::Params> _authInfo;
    std::shared_ptr<Framework::AutoRecoveryServerPeerAgent> _peerAgent;
    std::shared_ptr<AuthAgent> _authAgent;
    std::shared_ptr<IServerPeer> _servicePeer;
    int _startCount = 0;
};

/// The connection to a game server, and the peer of its features.
class GameServiceAgent : public ServiceAgent {
public:
    GameServiceAgent(std::string serviceName, ConnectionMode connectionMode,
                     Framework::ClientFactory clients = nullptr);

    const std::shared_ptr<ServiceSystem::GameServicePeer>& GameServicePeer() const { return _gameServicePeer; }

private:
    const std::shared_ptr<ServiceSystem::GameServicePeer> _gameServicePeer;
};

}  // namespace Tavro::Gameplay::Core::ServiceSystem
