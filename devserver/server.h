#pragma once

#include <memory>
#include <vector>

#include "devserver/faults.h"
#include "devserver/server_settings.h"
#include "devserver/sessions/session_host.h"
#include "devserver/store/passwords.h"
#include "devserver/web/operator_desk.h"
#include "devserver/web/web_services.h"
#include "devserver/world/world.h"
#include "foundation/clock.h"

namespace Tavro::DevServer {

class Arena;
class EntryService;
class GameService;
class ReplayService;
struct Command;

/// Every server that the client needs: the web services, and login and game server behind one port for each transport;
/// which of the two a client wants, it names when it connects. Everything happens inside Service.
class Server {
public:
    /// The game's data must be loaded. Throws std::runtime_error when it can't listen, or content or store fail.
    Server(ServerSettings settings, Database& store);
    ~Server();

    void Service();
    /// Does now what a new world would otherwise do when first asked, while it holds up no battle.
    void WarmUp();

    /// Closes the servers at once, with a notice for the players; opens them without one.
    void Close(const std::string& notice);

    /// What a client of this machine needs to know.
    Framework::LocalServers Access() const;
    /// How often a handler or the servers' own work has ended in an error; each was logged.
    int64_t Failures() const { return _failures; }
    EntryService& Entry() { return *_entry; }
    const Arena& Battles() const { return *_arena; }
    /// Those of the game server.
    const std::vector<std::unique_ptr<GameService>>& Services() const { return _services; }

    /// With the ports that were taken.
    ServerSettings Settings;
    DevServer::Faults Faults;
    DevServer::Passwords Passwords;
    DevServer::World World;
    WebServices Web;
    SessionHost Sessions;

private:
    template <class S, class... A>
    S& Add(A&&... arguments);

    void OnCommand(const std::shared_ptr<Session>& session, const Framework::ExternalCommandCmdHelper& command);
    void Run(const Command& command, SubsystemCategory category, Session& session, const Params& parameters);
    void Update();
    void SeeOffLeavers();
    /// In a transaction of its own; what goes wrong is logged, and ends only this.
    void Attempt(const std::function<void()>& work);
    /// Inside a catch.
    void OnFailure(std::string_view what);

    const std::unique_ptr<Arena> _arena;
    std::vector<std::unique_ptr<GameService>> _services;
    EntryService* _entry = nullptr;
    ReplayService* _replays = nullptr;
    std::unique_ptr<GameService> _login;
    const OperatorDesk _operator;
    Foundation::ManualTaskScheduler _delayed;
    Foundation::Clock::Duration _nextUpdate{};
    int64_t _failures = 0;
};

}  // namespace Tavro::DevServer
