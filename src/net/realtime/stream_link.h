#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "net/realtime/link.h"

namespace Tavro::Framework {

/// Where a client's link leads.
struct StreamTarget {
    Transport Kind = Transport::Tcp;     // or one of the WebSockets
    std::vector<std::string> Addresses;  // numeric, tried in turn
    uint16_t Port = 0;
    std::string HostName;  // what the certificate must be for
    /// PEM; empty trusts the system's.
    std::string TrustedCertificates = {};
};

/// Where a server listens.
struct StreamService {
    Transport Kind = Transport::Tcp;
    std::string Address;
    uint16_t Port = 0;
    std::string Certificate = {}, CertificateKey = {};  // PEM
};

/// At one port; so few that three such ports leave a process some of its usual 1024 descriptors.
constexpr size_t MostStreamConnections = 256;

/// Links over TCP and WebSockets.
std::unique_ptr<Link> OpenStreamLink(const StreamTarget& target);
std::unique_ptr<LinkAcceptor> ListenForStreamLinks(const StreamService& service);

}  // namespace Tavro::Framework
