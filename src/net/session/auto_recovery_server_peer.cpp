/*
 * Keeps a session on a connection of its own and decides, when that connection ends, whether to
 * try again or end the session. Connect makes the C2SServerPeer; Update then runs the due timers
 * and pumps it, and its reports come back through OnPeerConnected and OnDisconnecting. _retryTimes
 * steers both: a successful connection sets it to 0, while setting it to MaxRetryTimes makes
 * RetryConnect refuse, so that the next report ends the session. A session object connects only
 * once, so the agent makes a new one when the last is disconnected.
 */
#include "net/session/auto_recovery_server_peer.h"

#include <algorithm>

#include "foundation/internal_logger.h"

namespace Tavro::Framework {

using namespace Foundation;

namespace {

constexpr int32_t DefaultRetryInterval = 2000;
constexpr int32_t LongestForcedPumping = 51;
constexpr int64_t StopAnswerTimeout = 10000;

// Negative counts and times become 0 here, because the constructor adds them up into PauseTimeout.
ConnectionPolicy Normalize(ConnectionPolicy policy) {
    policy.MaxRetryTimes = std::max(policy.MaxRetryTimes, 0);
    if (policy.RetryInterval < 1) policy.RetryInterval = DefaultRetryInterval;
    policy.ClientTimeout = std::max(policy.ClientTimeout, 0);
    policy.ServerTimeout = std::max(policy.ServerTimeout, 0);
    return policy;
}

// The field is emptied before the task is disposed, so code that runs meanwhile finds no task. An
// empty field is left alone.
void Cancel(TaskHandle& task) {
    if (const auto pending = std::exchange(task, nullptr)) pending->Dispose();
}

}  // namespace

ServerPeerBase::ServerPeerBase(uint8_t category, DiscreteSessionMode mode, ILogger* logger, ConnectionPolicy policy)
    : DiscreteSessionServerPeerBase(category, mode, logger), _policy(Normalize(std::move(policy))) {
    // Reads _policy, since the parameter has been moved from. Every retry adds its wait and its
    // attempt: with ServerTimeout 5000, 3 retries, ClientTimeout 4000 and RetryInterval 2000 this
    // is 5000 + 3 * 6000 = 23000 ms.
    PauseTimeout =
        _policy.ServerTimeout + int64_t{_policy.MaxRetryTimes} * (_policy.ClientTimeout + _policy.RetryInterval);
}

// The cast is unchecked: it holds because MakeSessionPeer sets a C2SServerPeer. Null until Connect
// has made one.
std::shared_ptr<C2SServerPeer> ServerPeerBase::InternalSessionPeer() const {
    return std::static_pointer_cast<C2SServerPeer>(SessionPeer());
}

void ServerPeerBase::MakeSessionPeer() {
    using Self = ServerPeerBase;
    // The callbacks go by position, and the last two have the same type, so swapping them would
    // still compile. A ClientTimeout of 0 gives the peer its default time-out, although
    // ConnectSessionPeer then sets no timer.
    SetSessionPeer(std::make_shared<C2SServerPeer>(_policy.Protocol,
                                                   C2SServerPeer::Callbacks{{this, &Self::OnPeerConnected},
                                                                            {this, &Self::OnDisconnecting},
                                                                            {this, &Self::OnUnhandledResponse},
                                                                            {this, &Self::OnUnhandledEvent}},
                                                   &Logger(), _policy.ClientTimeout, _policy.Clients));
}

bool ServerPeerBase::Connect(const std::string& serverAddress, const std::string& applicationName,
                             std::optional<Params> connectInfo) {
    auto& log = ShareLogger::Instance();
    log.Debug("[ServerPeerBase.Connect] serverAddress = {0}, applicationName = {1}, State = {2}", serverAddress,
              applicationName, State());
    if (SessionPeer()) return false;
    _serverAddress = serverAddress;
    _applicationName = applicationName;
    ConnectInfo = std::move(connectInfo);

    MakeSessionPeer();
    SetState(SessionState::Connecting);
    const bool connecting = ConnectSessionPeer();
    log.Debug("[ServerPeerBase.Connect] result = {0}", connecting);
    if (!connecting) {
        Cancel(_connectingTimeoutTask);
        SetState(SessionState::Disconnected);
    }
    return connecting;
}

bool ServerPeerBase::ConnectSessionPeer() {
    Cancel(_connectingTimeoutTask);
    // The timer is set before the attempt starts, so that a report arriving during the call below
    // already finds it and can cancel it.
    if (_policy.ClientTimeout > 0)
        _connectingTimeoutTask = _scheduler.Schedule({this, &ServerPeerBase::GiveUp}, _policy.ClientTimeout);
    return InternalSessionPeer()->Connect(_serverAddress, _applicationName);
}

void ServerPeerBase::OnPeerConnected(C2SServerPeer&) {
    // Each later loss gets the full number of attempts again.
    _retryTimes = 0;
    Cancel(_connectingTimeoutTask);
    OnConnected();
}

// Also what the connecting timer runs: an attempt that takes too long ends the session, even if
// retries are left.
void ServerPeerBase::GiveUp() {
    Cancel(_retryConnectTask);
    _retryTimes = _policy.MaxRetryTimes;
    const auto peer = InternalSessionPeer();
    if (peer->PeerState() != ClientState::Disconnected) {
        DisconnectSessionPeer();
    } else {
        // A peer that is already disconnected, as it is while a retry is awaited, has nothing more
        // to report, so its end is reported here.
        OnDisconnecting(*peer, StatusCode::Disconnect);
    }
}

// Counts the attempt when it is scheduled, not when it runs. With MaxRetryTimes 2, the first two
// losses schedule an attempt and the third returns false, unless a connection succeeded in
// between. The connecting timer goes first, or that of the failed attempt could end the session
// during the wait.
bool ServerPeerBase::RetryConnect() {
    Cancel(_connectingTimeoutTask);
    if (_retryTimes >= _policy.MaxRetryTimes) return false;
    ++_retryTimes;
    Cancel(_retryConnectTask);
    _retryConnectTask = _scheduler.Schedule({this, [this] { Reconnect(); }}, _policy.RetryInterval);
    return true;
}

bool ServerPeerBase::Reconnect() {
    switch (InternalSessionPeer()->PeerState()) {
        case ClientState::Connecting:
        case ClientState::Connected:
        case ClientState::InitializingApplication: return true;
        case ClientState::Disconnecting:
            // The old connection must be closed before a new attempt. This uses up the retries, so
            // a report of the end that arrives meanwhile ends the session.
            DisconnectSessionPeer();
            if (State() == SessionState::Disconnected) return false;  // the report of that ended the session
            break;
        default: break;
    }
    return ConnectSessionPeer();
}

void ServerPeerBase::DisconnectSessionPeer() {
    if (const auto peer = InternalSessionPeer()) peer->Disconnect();
    ForceDisconnect();
}

void ServerPeerBase::ForceDisconnect() {
    // The local pointer keeps the peer alive while its callbacks run.
    const auto peer = InternalSessionPeer();
    if (!peer) return;
    Cancel(_retryConnectTask);
    Cancel(_connectingTimeoutTask);
    // Must come before the pumping, which may deliver the report of the end: OnDisconnecting would
    // otherwise schedule a new attempt.
    _retryTimes = _policy.MaxRetryTimes;
    // Pumps without waiting in between, so the number of rounds is the bound. Update returns false
    // as soon as the peer is disconnected.
    for (int pumped = 0; pumped < LongestForcedPumping; ++pumped) {
        if (!peer->Update()) return;
    }
    if (peer->PeerState() != ClientState::Disconnected) peer->ForceDisconnect();
}

bool ServerPeerBase::Update() {
    if (State() != SessionState::Disconnected && _scheduler.Peek()) _scheduler.DispatchAllTasks();
    // Asked again because a task that just ran, such as GiveUp, may have ended the session. If the
    // pumping below ends it, only the next call returns false.
    if (State() == SessionState::Disconnected) return false;
    const auto peer = InternalSessionPeer();
    peer->Update();
    return true;
}

void ServerPeerBase::OnUnhandledCommand(uint8_t category, int16_t code, const Params& parameters) {
    // Packs the command again as it travelled, so the owner gets the same form as for an event
    // that C2SServerPeer couldn't dispatch.
    OnUnhandledEvent(*InternalSessionPeer(), category, BaseProtocolHelper{code, parameters}.CreatePayload());
}

AutoRecoveryServerPeer::AutoRecoveryServerPeer(uint8_t category, ILogger* logger, ConnectionPolicy policy,
                                               SessionCallbacks callbacks)
    : ServerPeerBase(category, DiscreteSessionMode::AutoRecovery, logger, std::move(policy)),
      _callbacks(std::move(callbacks)) {}

void AutoRecoveryServerPeer::Disconnect() {
    if (State() == SessionState::Disconnected) return;
    StopSession();
    // StopSession may already have ended the session, and then no timer is needed.
    if (State() == SessionState::Disconnected) return;
    // A second call keeps the running timer, so repeated calls don't put off the end.
    if (!_delayDisconnectAction)
        _delayDisconnectAction = _scheduler.Schedule({this, &AutoRecoveryServerPeer::GiveUp}, StopAnswerTimeout);
}

std::string AutoRecoveryServerPeer::ToString() const {
    const auto peer = InternalSessionPeer();
    return Format("AutoRecoveryServerPeer({0})", peer ? peer->ToString() : "");
}

void AutoRecoveryServerPeer::OnDisconnecting(C2SServerPeer& peer, StatusCode status) {
    if (!IsDefined(peer.PeerState())) {
        InternalLoggerHelper::Default().Error(
            "[AutoRecoveryServerPeer.OnDisconnecting] Reveiced unknown peerState:{0} from the peer:{1} with reasonCode:{2}.",
            peer.PeerState(), peer.ToString(), status);
        return Tell(_callbacks.SessionStoppedCallback, *this, status);
    }
    if (peer.PeerState() != ClientState::Disconnected) {
        _disconnectReasonCode = status;  // it reports again once it is disconnected
        return;
    }
    switch (State()) {
        case SessionState::Disconnected: return;
        case SessionState::Paused:
        case SessionState::Stopping: break;
        default:
            // A session still connecting for the first time keeps its state, and its failed
            // attempts are retried as well.
            if (State() == SessionState::Connected) SetState(SessionState::Reconnecting);
            // The owner may have ended the session while it was told of the reconnecting.
            if (State() == SessionState::Disconnected) return;
            if (!RetryConnect()) break;
            // The session goes on, so the reason for this loss must not be given for a later one.
            _disconnectReasonCode.reset();
            return;
    }
    // The reason remembered first wins: if DisconnectByServer came while the client was still
    // disconnecting and Disconnect follows, the owner is told DisconnectByServer.
    const auto reason = std::exchange(_disconnectReasonCode, std::nullopt).value_or(status);
    Cancel(_delayDisconnectAction);
    OnDisconnected();
    Tell(_callbacks.SessionStoppedCallback, *this, reason);
}

AutoRecoveryServerPeerAgent::AutoRecoveryServerPeerAgent(uint8_t category, ILogger* logger, ConnectionPolicy policy,
                                                         SessionCallbacks callbacks)
    : _category(category), _logger(logger), _policy(std::move(policy)), _callbacks(std::move(callbacks)) {}

bool AutoRecoveryServerPeerAgent::StartSession(const std::string& serverAddress, const std::string& applicationName,
                                               std::optional<Params> connectInfo) {
    if (!_serverPeer || _serverPeer->State() == SessionState::Disconnected) {
        ConnectionPolicy policy = _policy;
        // Sessions of the agent have at least one retry, even if the policy asks for none.
        policy.MaxRetryTimes = std::max(policy.MaxRetryTimes, 1);
        _serverPeer = std::make_shared<AutoRecoveryServerPeer>(_category, _logger, std::move(policy), _callbacks);
    }
    // Holds the session during the call, since a callback may start another and replace
    // _serverPeer. A session that still goes on has its peer already, so its Connect returns
    // false.
    const auto peer = _serverPeer;
    return peer->Connect(serverAddress, applicationName, std::move(connectInfo));
}

void AutoRecoveryServerPeerAgent::StopSession() {
    if (const auto peer = _serverPeer) peer->Disconnect();
}

bool AutoRecoveryServerPeerAgent::Update() {
    const auto peer = _serverPeer;
    return peer && peer->Update();
}

void AutoRecoveryServerPeerAgent::Dispose() {
    const auto peer = _serverPeer;
    if (!peer) return;
    // Disconnect comes first so that the server is still told to stop; ForceDisconnect then closes
    // the connection without waiting for the answer.
    peer->Disconnect();
    peer->ForceDisconnect();
    peer->Dispose();
}

}  // namespace Tavro::Framework
