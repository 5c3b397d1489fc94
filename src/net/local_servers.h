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
    std::string OperatorUrl;     ///< takes the commands of whoever runs the servers

    /// With which the client signs its requests to the account service, the member login and the member platform.
    std::string AccountKey, MemberLoginKey, MemberKey;
    /// With which an operator signs commands.
    std::string OperatorKey;

    /// Only the user can read the file.
    bool Save() const;
    /// None when there is no file. Throws std::runtime_error, which names the file, for one that can't be used: else a
    /// slip of whoever edits it would lead to other servers.
    static std::optional<LocalServers> Load();
};

}  // namespace Tavro::Framework
