#pragma once

#include <optional>
#include <string>

#include "net/realtime/realtime_client.h"

namespace Tavro::Framework {

/// What servers on the client's own machine leave for it in the folder for the program's data: where they are, and the
/// keys that a deployed client would get with its settings.
struct LocalServers {
    ServerTrust Trust;

    std::string ConfigUrl;       ///< the remote configuration, which names the account service and the login server
    std::string MemberLoginUrl;  ///< checks a member's password
    std::string MemberUrl;       ///< the base address of member platform and telemetry; ends with "/"
    std::string ReportUrl;       ///< takes problem reports

    /// With which the client signs its requests to the account service, the member login and the member platform.
    std::string AccountKey, MemberLoginKey, MemberKey;

    /// Only the user can read the file.
    bool Save() const;
    /// None when no local server has left anything.
    static std::optional<LocalServers> Load();
};

}  // namespace Tavro::Framework
