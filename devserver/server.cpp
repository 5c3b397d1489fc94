#include "devserver/server.h"

#include <algorithm>

#include "devserver/store/secrets.h"
#include "foundation/collection_extension.h"
#include "foundation/digest.h"
#include "foundation/error_text.h"
#include "net/realtime/payload_packing_system.h"
#include "net/session/entry_commands.h"
#include "net/session/service_agent.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Framework;

namespace {

constexpr std::string_view LoginApplication = "Login";
constexpr int64_t LongestPause = 10 * 60 * 1000;

ILogger& Log() { return ShareLogger::Instance(); }

}  // namespace

Server::Server(ServerSettings settings, Database& store)
    : Settings(settings),
      Passwords(settings.PasswordRounds),
      Web(Settings, store, Passwords, Faults),
      _host(settings.Address),
      _certificate(SelfSignedCertificate::Make(settings.Address)),
      _signingKey(Sha256(AsBytes(LastingSecret(store, "server key")))) {
    Settings.HttpPort = Web.Listener.Port();
    Gameplay::Common::PayloadPackingSystem::TransitionToNewSystem();
    AddLoginCommands(_loginCommands);
    AddEntryCommands(_gameCommands);
    AddConsoleCommands(_gameCommands);
    AddLobbyCommands(_gameCommands);
    AddBattleCommands(_gameCommands);
    for (const auto& [mode, port] : settings.Ports) {
        auto end = ServerEnd::Listen({.Kind = Gameplay::Core::ServiceSystem::GetConnectionProtocol(mode),
                                      .Address = settings.Address,
                                      .Port = port,
                                      .SigningKey = _signingKey,
                                      .Certificate = _certificate.Certificate,
                                      .CertificateKey = _certificate.Key});
        end->OnOperation = [this, mode](const auto& connection, uint8_t category, const Params& operation) {
            OnOperation(connection, mode, category, operation);
        };
        end->OnDisconnect = [this](const auto& connection) { OnDisconnect(connection); };
        Settings.Ports[mode] = end->Port();
        _ends.emplace(mode, std::move(end));
    }
}

LocalServers Server::Access() const {
    LocalServers access = Web.Access();
    access.Trust = Trust();
    return access;
}

void Server::Service() {
    Web.Listener.Service();
    Passwords.Service();
    _scheduler.DispatchAllTasks();
    for (const auto& [mode, end] : _ends)
        end->Service();
    Battles.Run();
}

std::string Server::AddressOf(ConnectionMode mode) const {
    const auto found = _ends.find(mode);
    return found != _ends.end() ? Format("{0}:{1}", _host, found->second->Port()) : "";
}

// --- Sessions ---

std::shared_ptr<Session> Server::SessionOf(const Connection& connection) const {
    for (const auto& [key, session] : _sessions) {
        if (session->Link() == connection) return session;
    }
    return nullptr;
}

void Server::Stop(Session& session) {
    session.SendControl(StopSessionCode);
    if (session.Link()) session.Link()->Disconnect();
    Forget(session);
}

void Server::Forget(const Session& session) {
    if (session.Player) Battles.Cancel(session.Player);
    _sessions.erase(session.CredentialKey);
}

void Server::Migrate(Session& session) {
    if (!session.Player) return;
    const Guid key = Players.IssueKey(session.Player);
    session.Send(SubsystemCategory::PeerManager, Gameplay::Common::MigrationRequestCode,
                 Params{{0, "Local"}, {1, AddressOf(session.Mode)}, {2, Bytes(key.Bytes.begin(), key.Bytes.end())}});
}

void Server::OnDisconnect(const Connection& connection) {
    const auto session = SessionOf(connection);
    if (!session) return;
    session->OnLinkLost();
    const std::weak_ptr<Session> waiting = session;
    _scheduler.Schedule(
        [this, waiting, key = session->SessionKey] {
            const auto session = waiting.lock();
            if (session && !session->Link() && session->SessionKey == key) Forget(*session);
        },
        session->PauseTimeout);
}

/// Whatever a client sends can at worst end its own connection.
void Server::OnOperation(const Connection& connection, ConnectionMode mode, uint8_t category, const Params& operation) {
    try {
        int16_t code = 0;
        Params parameters;
        const bool isCommand = category == static_cast<uint8_t>(SubsystemCategory::PeerManager) &&
                               operation.size() == 2 && TryGetAndCastValue(operation, 0, code) &&
                               TryGetAndCastValue(operation, 1, parameters);
        if (!isCommand) throw Gameplay::Payload::DecodeError("An operation is no command of a session.");
        OnControl(connection, mode, code, parameters);
    } catch (const std::exception&) {
        Log().Warn("A client sent what can't be read, and is disconnected: {0}", ErrorText());
        if (const auto session = SessionOf(connection)) Forget(*session);
        connection->Disconnect();
    }
}

void Server::OnControl(const Connection& connection, ConnectionMode mode, int16_t code, const Params& parameters) {
    switch (code) {
        case StartSessionRequestCmdHelper::Code: return OnStart(connection, mode, parameters);
        case ResumeSessionRequestCmdHelper::Code: return OnResume(connection, parameters);
        default: break;
    }
    const auto session = SessionOf(connection);
    if (!session) throw Gameplay::Payload::DecodeError("A command came outside a session.");
    if (code == ExternalCommandCmdHelper::Code) {
        OnCommand(session, parameters);
    } else if (code == AcknowledgementCmdHelper::Code) {
        if (const auto acknowledgement = AcknowledgementCmdHelper::ParsePayload(parameters))
            session->OnAcknowledged(acknowledgement->SN);
    } else if (code == StopSessionCode) {
        Forget(*session);
        connection->Disconnect(StatusCode::DisconnectByServer);
    }
}

void Server::OnStart(const Connection& connection, ConnectionMode mode, const Params& parameters) {
    const auto request = StartSessionRequestCmdHelper::ParsePayload(parameters);
    if (!request || SessionOf(connection)) throw Gameplay::Payload::DecodeError("A session can't start so.");
    const auto session =
        std::make_shared<Session>(connection, mode, std::clamp<int64_t>(request->PauseTimeout, 1, LongestPause));
    _sessions.emplace(session->CredentialKey, session);
    const StartSessionResponseCmdHelper answer{true, session->CredentialKey, session->SessionKey};
    session->SendControl(answer.Code, answer.CreatePayload());
}

void Server::OnResume(const Connection& connection, const Params& parameters) {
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
    session->Resume(connection, *request);
    if (old) old->Drop();
}

// --- Commands ---

void Server::OnCommand(const std::shared_ptr<Session>& session, const Params& parameters) {
    const auto command = ExternalCommandCmdHelper::ParsePayload(parameters);
    if (!command) throw Gameplay::Payload::DecodeError("A wrapped command is broken.");
    if (command->SN <= session->LastReceived()) return;

    const auto fault = Faults.Take(command->SubsystemCategory, command->CommandCode);
    if (fault && fault->Kind == FaultKind::Drop) return session->Link()->Drop();
    session->OnReceived(command->SN);

    const auto& table = session->Application == LoginApplication ? _loginCommands : _gameCommands;
    const Command* known = table.Find(command->SubsystemCategory, command->CommandCode);
    const Params content = command->CommandParams.value_or(Params());
    if (!known) {
        Log().Warn("Nobody answers command {0}/{1}.", command->SubsystemCategory, command->CommandCode);
        return;
    }
    if (!fault) return Run(*known, session, content);
    switch (fault->Kind) {
        case FaultKind::Refuse:
            if (known->Refuse && known->AnswerCode >= 0)
                session->Send(static_cast<SubsystemCategory>(command->SubsystemCategory), known->AnswerCode,
                              known->Refuse(fault->Value, content));
            break;
        case FaultKind::Malformed:
            session->IsDistorting = true;
            Run(*known, session, content);
            session->IsDistorting = false;
            break;
        case FaultKind::Delay:
            _scheduler.Schedule([this, known, session, content] { Run(*known, session, content); }, fault->Value);
            break;
        case FaultKind::Silent:
        case FaultKind::Drop: break;
    }
}

void Server::Run(const Command& command, const std::shared_ptr<Session>& session, const Params& parameters) {
    command.Handle(*this, *session, parameters);
    if (session->IsOverrun()) Stop(*session);
}

}  // namespace Tavro::DevServer
