#pragma once

#include "devserver/server_settings.h"
#include "devserver/web/account_service.h"
#include "devserver/web/member_platform.h"
#include "devserver/web/report_desk.h"
#include "devserver/web/web_listener.h"
#include "net/local_servers.h"

namespace Tavro::DevServer {

/// Everything that is served over HTTP. The remote configuration, which leads clients to the rest, is its own.
class WebServices {
public:
    /// The settings are read anew for each request: they hold the real ports by then.
    WebServices(const ServerSettings& settings, Database& store, Passwords& passwords, Faults& faults);

    /// Addresses and keys; the trust in the real-time servers is not known here.
    Framework::LocalServers Access() const;

    WebListener Listener;
    ReportDesk Reports;

private:
    Foundation::Json Configuration(const WebRequest& request) const;

    const std::string _version;  ///< that clients must have: others may read the records in another way
    const ServerSettings& _settings;
    AccountService _accounts;
    MemberPlatform _members;
};

}  // namespace Tavro::DevServer
