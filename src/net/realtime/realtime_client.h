#pragma once

#include <string>

#include "net/realtime/client.h"
#include "net/realtime/server_key.h"

namespace Tavro::Framework {

/// Whom the clients of this process trust.
struct ServerTrust {
    /// Any connection whose server doesn't own this key stays without encryption, and so without a session.
    ServerPublicKey ServerKey;
    /// For secure WebSockets, PEM; empty trusts the system's.
    std::string TrustedCertificates;
};

/// Makes clients that speak to a ServerEnd.
ClientFactory RealtimeClients(ServerTrust trust);

}  // namespace Tavro::Framework
