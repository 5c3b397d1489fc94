/*
 * Keeps at most one session with a server and turns its callbacks into events. Start closes the
 * previous session and opens a new one; once that is up, the authentication information is sent,
 * an AuthAgent waits for the answer, and listeners hear OnStarted and later OnAuthed. `_peerAgent`
 * tells which session is current, and `_startCount` reveals a start or detach nested in an event.
 * Listeners may restart or destroy the agent, so methods work on local copies and check before
 * they use members again.
 */
#include "net/session/service_agent.h"

#include "foundation/collection_extension.h"
#include "records/login_payloads.h"
#include "records/subsystem_category.h"

namespace Tavro::Gameplay::Core::ServiceSystem {

using namespace Foundation;
using namespace Framework;

namespace {

void LogUnhandled(std::string_view format, uint8_t code, const Params& parameters) {
    auto& log = ShareLogger::Instance();
    // The level is tested first so that the parameters are turned into text only when the line
    // will be written.
    if (log.Passes(LogLevel::Warn)) log.Warn(format, code, Dump(parameters));
}

}  // namespace

Transport GetConnectionProtocol(ConnectionMode mode) {
    switch (mode) {
        case ConnectionMode::TCP: return Transport::Tcp;
        case ConnectionMode::WebSocket: return Transport::WebSocket;
        case ConnectionMode::WebSocketSecure: return Transport::SecureWebSocket;
        default: return Transport::Udp;
    }
}

/// Listens for the answer to the authentication information.
class ServiceAgent::AuthAgent : public ServicePeerAgent {
public:
    AuthAgent(std::shared_ptr<IServerPeer> peer, Handler<void(int32_t, const Bytes&)> onAuthed)
        : ServicePeerAgent(std::move(peer), SubsystemCategory::PeerManager), _onAuthed(std::move(onAuthed)) {
        // The handler is registered here and removed by the base destructor, so resetting
        // `_authAgent` is enough to stop listening.
        Initialize({{AuthCmdPayloadHelper::Command, {this, &AuthAgent::OnAnswer}}});
    }

private:
    void OnAnswer(IServerPeer&, const Params& parameters) {
        int32_t result = 0;
        Bytes token;
        AuthCmdPayloadHelper::ParsePayload(parameters, result, token);
        // The handler can lead to Detach, which drops this object, so no member may be used after
        // the call; `result` and `token` are locals and stay valid.
        _onAuthed.Notify(result, token);  // a malformed answer too: the owner must not wait for ever
    }

    const Handler<void(int32_t, const Bytes&)> _onAuthed;
};

ServiceAgent::ServiceAgent(std::string serviceName, ConnectionMode connectionMode, ClientFactory clients)
    : _serviceName(std::move(serviceName)), _connectionMode(connectionMode), _clients(std::move(clients)) {}

ServiceAgent::~ServiceAgent() {
    // A subclass's part is already gone here, so the lifetime is ended before Detach closes the
    // connection and can set off callbacks.
    EndLifetime();
    Detach();
}

void ServiceAgent::Start(const std::string& serverAddress, std::optional<Params> authInfo,
                         std::optional<Params> connectInfo, int32_t serverTimeout) {
    if (!Detach()) return;
    // One try of 15 s and five retries of 15 s plus 1 s of waiting make 95 s, which is
    // LongestPause; change these values together with it.
    ConnectionPolicy policy{.Protocol = GetConnectionProtocol(_connectionMode),
                            .MaxRetryTimes = Retries,
                            .RetryInterval = RetryInterval,
                            .ClientTimeout = LongestTry,
                            .ServerTimeout = serverTimeout == 0 ? LongestTry : serverTimeout,
                            .Clients = _clients};
    const SessionCallbacks callbacks{
        {this, &ServiceAgent::OnSessionStarted},    {this, &ServiceAgent::OnSessionStopped},
        {this, [this] { OnReconnecting(); }},       {this, [this] { OnResumned(); }},
        {this, &ServiceAgent::OnUnhandledResponse}, {this, &ServiceAgent::OnUnhandledEvent}};
    const auto agent = std::make_shared<AutoRecoveryServerPeerAgent>(
        static_cast<uint8_t>(SubsystemCategory::PeerManager), &ShareLogger::Instance(), std::move(policy), callbacks);
    // Both fields are set before StartSession, because OnSessionStarted compares the peer with
    // `_peerAgent` and sends `_authInfo`. The local `agent` keeps the object alive if a callback
    // detaches it meanwhile.
    _peerAgent = agent;
    _authInfo = std::move(authInfo);
    agent->StartSession(serverAddress, _serviceName, std::move(connectInfo));
}

void ServiceAgent::Stop() {
    const auto agent = _peerAgent;
    if (!agent) return;
    // Update can run listeners that replace the session or destroy this object, so only the local
    // `agent` is used from here on.
    agent->Update();
    agent->StopSession();
}

void ServiceAgent::Update() {
    if (const auto agent = _peerAgent) agent->Update();
}

void ServiceAgent::Dispose() { Detach(); }

bool ServiceAgent::Detach() {
    const Ref<ServiceAgent> self(this);
    // If this call makes the count 5 and a listener calls Start during the Dispose below, the
    // nested Detach makes it 6, and 5 against 6 returns false. A nested Dispose of this agent
    // counts too. `self` is tested first, since the count can't be read once the object is gone.
    const int startCount = ++_startCount;
    _authAgent.reset();
    _servicePeer.reset();
    // The field is emptied before Dispose, so callbacks raised by it no longer pass IsCurrent: a
    // late start is ignored, and a stop is still reported but doesn't detach again.
    if (const auto agent = std::exchange(_peerAgent, nullptr)) agent->Dispose();
    return self && startCount == _startCount;
}

bool ServiceAgent::IsCurrent(const IServerPeer& peer) const {
    return _peerAgent && _peerAgent->ServerPeer().get() == &peer;
}

void ServiceAgent::OnSessionStarted(IServerPeer& peer) {
    if (!IsCurrent(peer)) return;  // it is being closed already
    _servicePeer = _peerAgent->ServerPeer();
    // Sent ahead of OnStarted, so the authentication request precedes whatever listeners send in
    // that event.
    peer.SendCommand(static_cast<uint8_t>(SubsystemCategory::PeerManager), AuthCmdPayloadHelper::RequestCode, _authInfo,
                     true);
    _authAgent = std::make_shared<AuthAgent>(
        _servicePeer, Handler<void(int32_t, const Bytes&)>(
                          this, [this](int32_t result, const Bytes& token) { OnAuthed(result, token); }));
    // Listeners get a temporary copy, because one of them may detach and so reset `_servicePeer`
    // while the others still hold the reference.
    OnStarted(std::shared_ptr(_servicePeer));
}

void ServiceAgent::OnSessionStopped(IServerPeer& peer, StatusCode reason) {
    ShareLogger::Instance().Info("[ServiceAgent.OnSessionStopped] Sesion Stopped Status: {0}", reason);
    const Ref<ServiceAgent> self(this);
    OnStopped(reason);
    // A listener may have started another session by now; detaching without this test would close
    // the new one.
    if (self && IsCurrent(peer)) Detach();
}

void ServiceAgent::OnUnhandledResponse(IServerPeer&, uint8_t code, const Params& parameters) {
    LogUnhandled("[ServiceAgent.OnUnhandledResponse] Received unhandled response: {0}:{1}", code, parameters);
}

void ServiceAgent::OnUnhandledEvent(IServerPeer&, uint8_t code, const Params& parameters) {
    LogUnhandled("[ServiceAgent.OnUnhandledEvent] Received unhandled event: {0}:{1}", code, parameters);
}

GameServiceAgent::GameServiceAgent(std::string serviceName, ConnectionMode connectionMode, ClientFactory clients)
    : ServiceAgent(std::move(serviceName), connectionMode, std::move(clients)),
      _gameServicePeer(std::make_shared<ServiceSystem::GameServicePeer>()) {
    OnStarted.Add(_gameServicePeer, &ServiceSystem::GameServicePeer::SetPeer);
}

}  // namespace Tavro::Gameplay::Core::ServiceSystem
