#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "net/realtime/link.h"

namespace Tavro::Framework {

/// Links over UDP. `address` is numeric. A packet that was sent again without an answer, `resendAllowance` times at the
/// least, can end the link after half the time-out (in ms) already.
std::unique_ptr<Link> OpenEnetLink(const std::string& address, uint16_t port, int32_t timeout, int32_t resendAllowance);
std::unique_ptr<LinkAcceptor> ListenForEnetLinks(const std::string& address, uint16_t port, int32_t timeout);

}  // namespace Tavro::Framework
