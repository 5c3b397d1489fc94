#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "devserver/arena.h"
#include "devserver/commands.h"
#include "devserver/faults.h"
#include "devserver/player_store.h"
#include "devserver/store/database.h"
#include "devserver/store/passwords.h"
#include "devserver/web/web_services.h"
#include "foundation/manual_task_scheduler.h"
#include "net/realtime/realtime_client.h"
#include "net/realtime/server_end.h"
#include "records/connection_mode.h"

namespace Tavro::DevServer {

/// Every server that the client needs, behind one port for each transport: which one a client wants, it names when it
/// connects. Everything happens inside Service.
class Server {
public:
    /// Makes its keys. Throws std::runtime_error when it can't listen.
    Server(ServerSettings settings, Database& store);

    Framework::LocalServers Access() const;

    void Service();

    /// "host:port" for clients that connect in that way.
    std::string AddressOf(ConnectionMode mode) const;
    /// By what clients know this server.
    Framework::ServerTrust Trust() const { return {_signingKey.PublicKey(), _certificate.Certificate}; }

    /// With the ports that were taken.
    ServerSettings Settings;
    PlayerStore Players;
    DevServer::Faults Faults;
    DevServer::Passwords Passwords;
    WebServices Web;
    Arena Battles;

    /// Asks the client to enter the game server anew. Its answer ends this session.
    void Migrate(Session& session);
    /// Ends the session, and tells the client.
    void Stop(Session& session);

private:
    using Connection = std::shared_ptr<Framework::ServerConnection>;

    void OnOperation(const Connection& connection, ConnectionMode mode, uint8_t category,
                     const Foundation::Params& operation);
    void OnDisconnect(const Connection& connection);
    /// The session is over, and with it what its player waits for.
    void Forget(const Session& session);
    void OnControl(const Connection& connection, ConnectionMode mode, int16_t code,
                   const Foundation::Params& parameters);
    void OnStart(const Connection& connection, ConnectionMode mode, const Foundation::Params& parameters);
    void OnResume(const Connection& connection, const Foundation::Params& parameters);
    void OnCommand(const std::shared_ptr<Session>& session, const Foundation::Params& parameters);
    void Run(const Command& command, const std::shared_ptr<Session>& session, const Foundation::Params& parameters);
    std::shared_ptr<Session> SessionOf(const Connection& connection) const;

    const std::string _host;
    const Framework::SelfSignedCertificate _certificate;
    const Framework::ServerSigningKey _signingKey;
    std::map<ConnectionMode, std::unique_ptr<Framework::ServerEnd>> _ends;
    CommandTable _loginCommands, _gameCommands;
    std::map<Foundation::Guid, std::shared_ptr<Session>> _sessions;  // by credential key
    Foundation::ManualTaskScheduler _scheduler;
};

}  // namespace Tavro::DevServer
