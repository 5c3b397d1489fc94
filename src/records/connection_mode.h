#pragma once

#include <cstdint>

#include "foundation/enum_names.h"

namespace Tavro::Gameplay {

/// How a client reaches a server, as configuration and login requests name it.
TAVRO_ENUM(ConnectionMode, uint8_t, UDP = 0, TCP = 1, WebSocket = 2, WebSocketSecure = 3)

}  // namespace Tavro::Gameplay
