#pragma once

#include <cstdint>

#include "foundation/enum_names.h"

namespace Tavro::Gameplay::Core::LoginSystem {

/// The result of a login. Its first digit of eight names the source: 1 to 3 the account service, 4 login and game
/// server, 5 the client, 6 the test login. Servers send more codes than those that have a name here.
TAVRO_ENUM(AuthCallbackResp, int32_t, Success = 0, LoginNoAvailableGameServer = 41040001,
           GameUnhandledResponse = 43010001, GameUnhandledEvent = 43010002, GameAuthenticateFailed = 43020001,
           Disconnected = 50000000, LoginServerTimeout = 50000001, GameServerRejected = 50000002,
           LoginServerParseFailed = 50000003, GameServerParseFailed = 50000004, AllGameServerFull = 80000001,
           UnknownError = 99999999)

/// A default text, and the term by which the game says it in the player's language; without one the text is its own
/// term.
struct LoginWording {
    const char* Default;
    const char* Term = nullptr;
};

/// What a code of account service, login server, game server or client says. Null for one without words of its own.
const LoginWording* FindLoginWording(int32_t code);

}  // namespace Tavro::Gameplay::Core::LoginSystem
