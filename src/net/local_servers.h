#pragma once

#include <optional>

#include "net/realtime/realtime_client.h"

namespace Tavro::Framework {

/// Servers that run on the client's own machine make new keys at every start, and leave word of them in the folder for
/// the program's own data.
bool SaveLocalTrust(const ServerTrust& trust);
/// None when no local server has left anything.
std::optional<ServerTrust> LoadLocalTrust();

}  // namespace Tavro::Framework
