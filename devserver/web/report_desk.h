#pragma once

#include <string_view>
#include <vector>

#include "devserver/web/web_listener.h"

namespace Tavro::DevServer {

class Database;

/// Takes the players' problem reports and the clients' telemetry, and keeps the latest of each in the store.
class ReportDesk {
public:
    static constexpr const char* Path = "/report";
    static constexpr std::string_view Problem = "problem", Telemetry = "telemetry";

    ReportDesk(WebListener& web, Database& store);

    /// Oldest first.
    std::vector<Foundation::Json> Received(std::string_view kind) const;

private:
    void Keep(std::string_view kind, const Foundation::Json& report);

    Database& _store;
};

}  // namespace Tavro::DevServer
