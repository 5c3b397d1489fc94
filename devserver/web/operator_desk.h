#pragma once

#include <functional>
#include <string>

#include "devserver/web/web_listener.h"
#include "net/local_servers.h"

namespace Tavro::DevServer {

class Database;
class ReportDesk;

/// Serves whoever runs the servers, while they run: it hands out the players' problem reports, and closes and opens the
/// servers. The program's own commands are its clients; they find its key where the game's clients find theirs.
class OperatorDesk {
public:
    /// With the notice that players are to read; without one the servers are open.
    using OnNotice = std::function<void(const std::string& notice)>;

    OperatorDesk(WebListener& web, Database& store, const ReportDesk& reports, OnNotice onNotice);

    const std::string Url, Key;

    /// Asks running servers: "reports", "open", or "close" with a notice. Throws std::runtime_error when nobody
    /// answers, or for an unknown command.
    static Foundation::Json Ask(const Framework::LocalServers& servers, const std::string& command,
                                const std::string& text);

private:
    Foundation::Json Answer(const Foundation::Json& request) const;

    const ReportDesk& _reports;
    OnNotice _onNotice;
};

}  // namespace Tavro::DevServer
