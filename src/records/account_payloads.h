#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "foundation/enum_names.h"
#include "records/payload.h"

/// The player-manager service: the values in the account's header.
namespace Tavro::Gameplay::Common {

TAVRO_ENUM(PlayerInfoDataPropertyLongType, int16_t, Level = 0, Exp = 1, AP = 2, APMax = 3, APLastRecoverTime = 4,
           Dirt = 5, Gold = 6, Diamond = 7, PurchaseDiamond = 8, FreeDiamond = 9, PresentHeroID = 10, GuildID = 11,
           GuildPrivilege = 12)

TAVRO_ENUM(PlayerInfoDataPropertyStringType, int16_t, PlayerName = 0, GuildName = 1)

// --- 0 and 1: the server's time ---

struct CheckServerTimeRespCmdHelper : Payload::ExactPayload<"CheckServerTimeRespCmdHelper", " Failed to try get and ",
                                                            Payload::Entry<int64_t, "server time">> {
    static constexpr int16_t RequestCode = 0, Code = 1;
};

// --- 3 and 4: a value changed. The sub-index between property and value has no meaning here ---

struct PlayerInfoDataPropLongCmdHelper
    : Payload::ExactPayload<"PlayerInfoDataPropLongCmdHelper", " Failed to try get and ",
                            Payload::Entry<PlayerInfoDataPropertyLongType, "mainIdx", int16_t>,
                            Payload::Entry<int16_t, "subIdx">, Payload::Entry<int64_t, "value">> {
    static constexpr int16_t Code = 3;
};

struct PlayerInfoDataPropStringCmdHelper
    : Payload::ExactPayload<"PlayerInfoDataPropStringCmdHelper", " Failed to try get and ",
                            Payload::Entry<PlayerInfoDataPropertyStringType, "mainIdx", int16_t>,
                            Payload::Entry<int16_t, "subIdx">, Payload::Entry<std::string, "value">> {
    static constexpr int16_t Code = 4;
};

// --- 5 and 6: shows another hero ---

struct ChangePresentHeroReqCmdHelper
    : Payload::ExactPayload<"ChangePresentHeroReqCmdHelper", " Failed to try get and Cast ",
                            Payload::Entry<int32_t, "heroID">> {
    static constexpr int16_t Code = 5;
};

/// Whether it was done, and the hero shown. It complains in the name of the request.
struct ChangePresentHeroRespCmdHelper
    : Payload::ExactPayload<"ChangePresentHeroReqCmdHelper", " Failed to try get and Cast ",
                            Payload::Entry<bool, "isSussessful">, Payload::Entry<int32_t, "heroID">> {
    static constexpr int16_t Code = 6;
};

// --- 7 and 8: asks for values by property ---

using LongInfoTable = std::map<PlayerInfoDataPropertyLongType, int64_t>;
using StringInfoTable = std::map<PlayerInfoDataPropertyStringType, std::string>;

namespace GetPlayerInfoRequestReqCmdHelper {
constexpr int16_t Code = 7;
Foundation::Params CreatePayload(const std::vector<int16_t>& longTypes, const std::vector<int16_t>& stringTypes);
}  // namespace GetPlayerInfoRequestReqCmdHelper

namespace GetPlayerInfoRequestRespCmdHelper {
constexpr int16_t Code = 8;
Foundation::Params CreatePayload(const LongInfoTable& longs, const StringInfoTable& strings);
/// Either table is absent when the answer has none of its properties, or when the request failed.
bool ParsePayload(const Foundation::Params& payload, std::optional<LongInfoTable>& longs,
                  std::optional<StringInfoTable>& strings);
}  // namespace GetPlayerInfoRequestRespCmdHelper

/// The developer console's service: a text goes to the server, and texts come back.
namespace SimpleCmdCode {
enum : int16_t { ReqStringInput = 0, EventStringMsg = 1 };
}

}  // namespace Tavro::Gameplay::Common
