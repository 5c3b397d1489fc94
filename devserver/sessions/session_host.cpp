#include "devserver/sessions/session_host.h"

#include <algorithm>

#include "foundation/collection_extension.h"
#include "foundation/error_text.h"
#include "net/session/service_agent.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Framework;

namespace {

constexpr int64_t LongestPause = 10 * 60 * 1000, LongestPauseOfStranger = 30 * 1000;
constexpr size_t LargestRequest = 16 * 1024, LargestBacklog = 4 * 1024 * 1024;
constexpr int32_t LongestSignIn = 60 * 1000;

}  // namespace

SessionHost::SessionHost(const std::string& address, const std::array<uint8_t, 32>& secret)
    : _address(address), _certificate(SelfSignedCertificate::Make(address)), _signingKey(secret) {}

uint16_t SessionHost::Listen(ConnectionMode mode, uint16_t port) {
    auto& end = _ends[mode];
    try {
        end = ServerEnd::Listen({.Kind = Gameplay::Core::ServiceSystem::GetConnectionProtocol(mode),
                                 .Address = _address,
                                 .Port = port,
                                 .SigningKey = _signingKey,
                                 .Certificate = _certificate.Certificate,
                                 .CertificateKey = _certificate.Key,
                                 .AdmissionTimeout = LongestSignIn,
                                 .LargestRequest = LargestRequest,
                                 .LargestBacklog = LargestBacklog});
    } catch (const std::exception& error) {
        throw std::runtime_error(Format("Can't listen for {0} at {1}:{2}: {3}", mode, _address, port, error.what()));
    }
    end->OnOperation = [this, mode](const auto& connection, uint8_t category, const Params& operation) {
        Receive(connection, mode, category, operation);
    };
    end->OnDisconnect = [this](const auto& connection) { OnDisconnect(connection); };
    return end->Port();
}

void SessionHost::Service() {
    _pauses.DispatchAllTasks();
    for (const auto& [mode, end] : _ends)
        end->Service();
    for (auto next = _sessions.begin(); next != _sessions.end();) {
        const auto session = (next++)->second;
        if (session->IsOverrun()) Stop(*session);
    }
}

std::string SessionHost::AddressOf(ConnectionMode mode) const {
    const auto found = _ends.find(mode);
    return found != _ends.end() ? Format("{0}:{1}", _address, found->second->Port()) : "";
}

std::shared_ptr<Session> SessionHost::SessionOf(const Connection& connection) const {
    const auto found = _byLink.find(connection.get());
    return found != _byLink.end() ? found->second : nullptr;
}

void SessionHost::Stop(Session& session) {
    session.SendControl(StopSessionCode);
    if (session.Link()) session.Link()->Disconnect();
    Forget(session);
}

void SessionHost::StopAll() {
    for (const auto& [key, session] : std::map(_sessions))
        Stop(*session);
}

void SessionHost::Forget(Session& session) {
    if (std::exchange(session.HasEnded, true)) return;
    const auto held = session.shared_from_this();
    _sessions.erase(session.CredentialKey);
    _byLink.erase(session.Link().get());
    session.OnLinkLost();
    OnEnded(session);
}

void SessionHost::OnDisconnect(const Connection& connection) {
    const auto session = SessionOf(connection);
    if (!session) return;
    _byLink.erase(connection.get());
    session->OnLinkLost();
    _pauses.Schedule(
        [this, waiting = std::weak_ptr(session), key = session->SessionKey] {
            const auto session = waiting.lock();
            if (session && !session->Link() && session->SessionKey == key) Forget(*session);
        },
        std::min(session->PauseTimeout, session->MemberId() != 0 ? LongestPause : LongestPauseOfStranger));
}

/// Whatever a client sends can at worst end its own connection.
void SessionHost::Receive(const Connection& connection, ConnectionMode mode, uint8_t category,
                          const Params& operation) {
    try {
        int16_t code = 0;
        Params parameters;
        const bool isCommand = category == static_cast<uint8_t>(SubsystemCategory::PeerManager) &&
                               operation.size() == 2 && TryGetAndCastValue(operation, 0, code) &&
                               TryGetAndCastValue(operation, 1, parameters);
        if (!isCommand) throw Gameplay::Payload::DecodeError("An operation is no command of a session.");
        OnControl(connection, mode, code, parameters);
    } catch (const std::exception&) {
        ShareLogger::Instance().Warn("A client sent what can't be read, and is disconnected: {0}", ErrorText());
        if (const auto session = SessionOf(connection)) Forget(*session);
        connection->Disconnect();
    }
}

void SessionHost::OnControl(const Connection& connection, ConnectionMode mode, int16_t code, const Params& parameters) {
    switch (code) {
        case StartSessionRequestCmdHelper::Code: return OnStart(connection, mode, parameters);
        case ResumeSessionRequestCmdHelper::Code: return OnResume(connection, parameters);
        default: break;
    }
    const auto session = SessionOf(connection);
    if (!session) throw Gameplay::Payload::DecodeError("A command came outside a session.");
    if (code == ExternalCommandCmdHelper::Code) {
        const auto command = ExternalCommandCmdHelper::ParsePayload(parameters);
        if (!command) throw Gameplay::Payload::DecodeError("A wrapped command is broken.");
        if (command->SN > session->LastReceived()) OnCommand(session, *command);
    } else if (code == AcknowledgementCmdHelper::Code) {
        if (const auto acknowledgement = AcknowledgementCmdHelper::ParsePayload(parameters))
            session->OnAcknowledged(acknowledgement->SN);
    } else if (code == StopSessionCode) {
        Forget(*session);
        connection->Disconnect(StatusCode::DisconnectByServer);
    }
}

void SessionHost::OnStart(const Connection& connection, ConnectionMode mode, const Params& parameters) {
    const auto request = StartSessionRequestCmdHelper::ParsePayload(parameters);
    if (!request || SessionOf(connection)) throw Gameplay::Payload::DecodeError("A session can't start so.");
    const auto session =
        std::make_shared<Session>(connection, mode, std::clamp<int64_t>(request->PauseTimeout, 1, LongestPause));
    _sessions.emplace(session->CredentialKey, session);
    _byLink[connection.get()] = session;
    const StartSessionResponseCmdHelper answer{true, session->CredentialKey, session->SessionKey};
    session->SendControl(answer.Code, answer.CreatePayload());
}

void SessionHost::OnResume(const Connection& connection, const Params& parameters) {
    const auto request = ResumeSessionRequestCmdHelper::ParsePayload(parameters);
    if (!request || SessionOf(connection)) throw Gameplay::Payload::DecodeError("A session can't resume so.");
    const auto found = _sessions.find(request->CredentialKey);
    const auto session = found != _sessions.end() ? found->second : nullptr;
    if (!session || (request->SessionKey != session->SessionKey && request->SessionKey != session->ShownKey)) {
        const ResumeSessionResponseCmdHelper refusal;
        connection->SendEvent(static_cast<uint8_t>(SubsystemCategory::PeerManager),
                              {{0, refusal.Code}, {1, refusal.CreatePayload()}});
        return;
    }
    const Connection old = session->Link();
    _byLink.erase(old.get());
    _byLink[connection.get()] = session;
    session->Resume(connection, *request);
    if (old) old->Drop();
}

}  // namespace Tavro::DevServer
