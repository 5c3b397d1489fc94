#pragma once

#include <cstdint>
#include <string>

#include "foundation/enum_names.h"
#include "records/payload.h"

/// The exchange that opens every service connection: the client tells who it is, the server answers with a token.
namespace Tavro::Gameplay::Core {

namespace LoginSystem {

TAVRO_ENUM(AuthenticateType, uint8_t, AccountService = 0, TestLogin = 1, Customize = 2, General = 3, AutoGen = 4,
           Satellite = 5)

/// The way to authenticate, account, token, and the connection mode as a number.
using LoginParamsPayloadHelper =
    Payload::ExactPayload<"LoginParamsPayloadHelper", "  Failed to try get ",
                          Payload::Entry<AuthenticateType, "authenticateType", int32_t>,
                          Payload::Entry<std::string, "account">, Payload::Entry<std::string, "token">,
                          Payload::Entry<int32_t, "connectionMode">>;

}  // namespace LoginSystem

namespace ServiceSystem {

struct AuthCmdPayloadHelper
    : Payload::ExactPayload<"AuthCmdPayloadHelper", "  Failed to try get ", Payload::Entry<int32_t, "result">,
                            Payload::Entry<Foundation::Bytes, "customToken">> {
    /// The code of the answer, in category 0.
    static constexpr int16_t Command = 1;
    /// The code of the request, with which every service connection opens.
    static constexpr int16_t RequestCode = 0;
};

}  // namespace ServiceSystem

}  // namespace Tavro::Gameplay::Core
