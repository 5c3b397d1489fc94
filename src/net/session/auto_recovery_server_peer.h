#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>

#include "foundation/error_text.h"
#include "foundation/manual_task_scheduler.h"
#include "net/session/c2s_server_peer.h"
#include "net/session/discrete_session.h"

namespace Tavro::Framework {

using ReconnectingCallback = Foundation::Handler<void()>;
using ResumedCallback = Foundation::Handler<void()>;

/// What a session tells its owner.
struct SessionCallbacks {
    ConnectCallback<IServerPeer> SessionStartedCallback;
    DisconnectCallback<IServerPeer> SessionStoppedCallback;
    ReconnectingCallback SessionReconnectingCallback;
    ResumedCallback SessionResumedCallback;
    Framework::UnhandledResponseCallback<IServerPeer> UnhandledResponseCallback;
    Framework::UnhandledEventCallback<IServerPeer> UnhandledEventCallback;
};

/// How hard a session holds on to its connection; all times in milliseconds.
struct ConnectionPolicy {
    Transport Protocol = Transport::Udp;
    int32_t MaxRetryTimes = 0;
    int32_t RetryInterval = 0;  // below 1: 2000
    int32_t ClientTimeout = 0;  // bounds each attempt, and the silence of a server; below 1: attempts have no bound
    int32_t ServerTimeout = 0;
    ClientFactory Clients = nullptr;  // none: the process-wide one
};

/// A session that makes its own connection, and makes it again when it is lost.
class ServerPeerBase : public DiscreteSessionServerPeerBase {
public:
    /// Once. False when it was connected before, or the connection is refused at once; no callback then.
    bool Connect(const std::string& serverAddress, const std::string& applicationName,
                 std::optional<Foundation::Params> connectInfo);
    virtual void Disconnect() = 0;
    /// Runs what is due and pumps the connection; false when the session is disconnected.
    bool Update();
    /// Closes the connection for good: nothing is retried.
    void ForceDisconnect();

protected:
    ServerPeerBase(uint8_t category, DiscreteSessionMode mode, Foundation::ILogger* logger, ConnectionPolicy policy);

    std::shared_ptr<C2SServerPeer> InternalSessionPeer() const;
    /// Schedules another attempt; false when all are used up.
    bool RetryConnect();
    /// No more attempts: closes the connection, and reports its end also when there is none.
    void GiveUp();
    bool Reconnect() override;
    void DisconnectSessionPeer() override;
    void OnUnhandledCommand(uint8_t category, int16_t code, const Foundation::Params& parameters) override;

    /// The client reports that its connection ends or has ended.
    virtual void OnDisconnecting(C2SServerPeer& peer, StatusCode status) = 0;
    virtual void OnUnhandledResponse(C2SServerPeer& peer, uint8_t code, const Foundation::Params& parameters) = 0;
    virtual void OnUnhandledEvent(C2SServerPeer& peer, uint8_t code, const Foundation::Params& parameters) = 0;

    Foundation::ManualTaskScheduler _scheduler;

private:
    void MakeSessionPeer();
    bool ConnectSessionPeer();
    void OnPeerConnected(C2SServerPeer& peer);

    const ConnectionPolicy _policy;
    int32_t _retryTimes = 0;  // since the last successful connection
    std::string _serverAddress, _applicationName;
    Foundation::TaskHandle _connectingTimeoutTask, _retryConnectTask;
};

/// The session of every service connection: a lost connection is retried at a fixed interval, a limited number of
/// times, and the owner hears how it goes.
class AutoRecoveryServerPeer final : public ServerPeerBase {
public:
    AutoRecoveryServerPeer(uint8_t category, Foundation::ILogger* logger, ConnectionPolicy policy,
                           SessionCallbacks callbacks);

    /// Tells the server to stop the session, and closes the connection if the server hasn't within 10 s.
    void Disconnect() override;
    std::string ToString() const override;

private:
    void OnSessionStarted() override { Tell(_callbacks.SessionStartedCallback, *this); }
    void OnSessionReconnecting() override { Tell(_callbacks.SessionReconnectingCallback); }
    void OnSessionResumed() override { Tell(_callbacks.SessionResumedCallback); }
    void OnDisconnecting(C2SServerPeer& peer, StatusCode status) override;
    void OnUnhandledResponse(C2SServerPeer&, uint8_t code, const Foundation::Params& parameters) override {
        Tell(_callbacks.UnhandledResponseCallback, *this, code, parameters);
    }
    void OnUnhandledEvent(C2SServerPeer&, uint8_t code, const Foundation::Params& parameters) override {
        Tell(_callbacks.UnhandledEventCallback, *this, code, parameters);
    }

    /// An error of the owner's is logged: the session must go on, or end, whatever becomes of a screen that listens.
    template <class... A>
    void Tell(const Foundation::Handler<void(A...)>& callback, std::type_identity_t<A>... arguments) const {
        try {
            callback.Notify(std::forward<A>(arguments)...);
        } catch (...) {
            Logger().Error("The owner of a session failed: {0}", Foundation::ErrorText());
        }
    }

    const SessionCallbacks _callbacks;
    Foundation::TaskHandle _delayDisconnectAction;
    std::optional<StatusCode> _disconnectReasonCode;  // remembered while the client still disconnects
};

/// Makes each session, one at a time, and keeps it alive while it is pumped.
class AutoRecoveryServerPeerAgent {
public:
    AutoRecoveryServerPeerAgent(uint8_t category, Foundation::ILogger* logger, ConnectionPolicy policy,
                                SessionCallbacks callbacks);

    /// False while the last session goes on, and when the connection is refused at once.
    bool StartSession(const std::string& serverAddress, const std::string& applicationName,
                      std::optional<Foundation::Params> connectInfo);
    void StopSession();
    bool Update();
    /// Stops the session and closes its connection at once.
    void Dispose();

    /// The last session; none before the first start.
    const std::shared_ptr<AutoRecoveryServerPeer>& ServerPeer() const { return _serverPeer; }

private:
    const uint8_t _category;
    Foundation::ILogger* const _logger;
    const ConnectionPolicy _policy;
    const SessionCallbacks _callbacks;
    std::shared_ptr<AutoRecoveryServerPeer> _serverPeer;
};

}  // namespace Tavro::Framework
