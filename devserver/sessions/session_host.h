#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "devserver/sessions/session.h"
#include "foundation/manual_task_scheduler.h"
#include "net/realtime/realtime_client.h"

namespace Tavro::DevServer {

using Gameplay::ConnectionMode;

/// Listens for real-time clients and keeps their sessions: starts, resumes and ends them, and passes on each command
/// once.
class SessionHost {
public:
    using Connection = Session::Connection;

    /// With the secret it signs what it says about itself.
    SessionHost(const std::string& address, const std::array<uint8_t, 32>& secret);

    /// The port that was taken. Throws std::runtime_error when it can't listen.
    uint16_t Listen(ConnectionMode mode, uint16_t port);
    void Service();

    /// "host:port" for clients that connect in that way.
    std::string AddressOf(ConnectionMode mode) const;
    /// By what clients know this server.
    Framework::ServerTrust Trust() const { return {_signingKey.PublicKey(), _certificate.Certificate}; }

    /// Takes an operation of a connection; Service does so for those at the ports.
    void Receive(const Connection& connection, ConnectionMode mode, uint8_t category,
                 const Foundation::Params& operation);
    /// Ends the session, and tells the client.
    void Stop(Session& session);
    void StopAll();

    /// The command counts as taken once the session is told OnReceived; otherwise it may come again.
    std::function<void(const std::shared_ptr<Session>&, const Framework::ExternalCommandCmdHelper&)> OnCommand;
    std::function<void(Session&)> OnEnded;

private:
    void OnDisconnect(const Connection& connection);
    void Forget(Session& session);
    void OnControl(const Connection& connection, ConnectionMode mode, int16_t code,
                   const Foundation::Params& parameters);
    void OnStart(const Connection& connection, ConnectionMode mode, const Foundation::Params& parameters);
    void OnResume(const Connection& connection, const Foundation::Params& parameters);
    std::shared_ptr<Session> SessionOf(const Connection& connection) const;

    const std::string _address;
    const Framework::SelfSignedCertificate _certificate;
    const Framework::ServerSigningKey _signingKey;
    std::map<ConnectionMode, std::unique_ptr<Framework::ServerEnd>> _ends;
    std::map<Foundation::Guid, std::shared_ptr<Session>> _sessions;  // by credential key
    std::map<const Framework::ServerConnection*, std::shared_ptr<Session>> _byLink;
    Foundation::ManualTaskScheduler _pauses;
};

}  // namespace Tavro::DevServer
