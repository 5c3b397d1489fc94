#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "net/session/entry_commands.h"

/// What both logins tell the servers of this device.
namespace Tavro::Gameplay::Core::Login::LoginUtility {

inline Common::Platform GetPlatform() { return Common::Platform::Android; }
inline std::string GetServerName(int32_t /*serverNumber*/) { return {}; }
inline std::string GetPid() { return "A"; }

/// In lower-case hex.
std::string GetMD5(std::string_view text);
/// A fingerprint of the best identifier that the device has; "Not_Login." when it has none.
std::string GetDeviceId();

}  // namespace Tavro::Gameplay::Core::Login::LoginUtility
