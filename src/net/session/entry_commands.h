#pragma once

#include <cstdint>
#include <string>

#include "foundation/enum_names.h"
#include "foundation/guid.h"
#include "foundation/value.h"
#include "records/payload.h"

/// The commands by which a player enters a game server, all of category PeerManager. The even codes answer the odd ones
/// before them.
namespace Tavro::Gameplay::Common {

TAVRO_ENUM(Platform, uint8_t, Standalone = 0, Android = 1, iOS = 2, WebGL = 3)
TAVRO_ENUM(Gender, uint8_t, Female = 0, Male = 1)

// --- 9 and 10: shows the key that the login server gave out ---

namespace AuthenticateReqCmdHelper {
constexpr int16_t Code = 9;
Foundation::Params CreatePayload(const Foundation::Guid& authKey);
bool ParsePayload(const Foundation::Params& payload, Foundation::Guid& authKey);
}  // namespace AuthenticateReqCmdHelper

namespace AuthenticateRespCmdHelper {
constexpr int16_t Code = 10;
TAVRO_ENUM(AuthResult, uint8_t, Success = 0, NullAccount = 1, NotInOnlineRecord = 2, SessionKeyNotMatch = 3,
           NoAccountAgent = 4, NotInSessionTable = 5, SessionExpired = 6, NoParams = 7, ReqParseFailed = 8,
           RespParseFailed = 9, RespParseResultFailed = 10, RespParseSession1Failed = 11, RespParseSession2Failed = 12,
           NotInAuthTable = 13, AlreadyAuthing = 14, NoAccountPriority = 15, AccountPriorityNotEnough = 16,
           NoSessionInfo = 17)
Foundation::Params CreatePayload(AuthResult result, const Foundation::Guid& nextSessionKey = {});
/// False with one of the parse results when the answer can't be read.
bool ParsePayload(const Foundation::Params& payload, AuthResult& result);
}  // namespace AuthenticateRespCmdHelper

// --- 11 and 12: whether the account has a player ---

namespace GetMyPlayerInfoReqCmdHelper {
constexpr int16_t Code = 11;
}

struct GetMyPlayerInfoRespCmdHelper
    : Payload::ExactPayload<"GetMyPlayerInfoRespCmdHelper", " Failed to try get and cast ",
                            Payload::Entry<bool, "hasPlayer">> {
    static constexpr int16_t Code = 12;
};

// --- 13 and 14: creates a player ---

/// Name, gender, and two numbers that are always 0.
struct CreatePlayerReqCmdHelper
    : Payload::ExactPayload<"CreatePlayerReqCmdHelper", " Failed to try get and cast ",
                            Payload::Entry<std::string, "name">, Payload::Entry<Gender, "gender", uint8_t>,
                            Payload::Entry<int32_t, "initialId">, Payload::Entry<int32_t, "suffixId">> {
    static constexpr int16_t Code = 13;
};

namespace CreatePlayerRespCmdHelper {
constexpr int16_t Code = 14;
TAVRO_ENUM(Result, uint8_t, Success = 0, ParseRespPayloadError = 1, ParseReqPayloadError = 2, NoMemberID = 3,
           BlockByNamingRule = 4, NamingRuleInvalidLength = 5, NamingRuleInvalidChar = 6, AlreadyHasPlayer = 7,
           DbError = 8, ServerCreatePlayerFailed = 9, NameUsed = 10)
Foundation::Params CreatePayload(Result result, int64_t playerId = 0, const std::string& name = {});
bool ParsePayload(const Foundation::Params& payload, Result& result, int64_t& playerId, std::string& name);
}  // namespace CreatePlayerRespCmdHelper

// --- 15 and 16: enters the game ---

struct EnterGameReqCmdHelper
    : Payload::ExactPayload<"EnterGameReqCmdHelper", " Failed to try get and cast ",
                            Payload::Entry<Platform, "platform", uint8_t>, Payload::Entry<std::string, "mainVersion">,
                            Payload::Entry<std::string, "subVersion">, Payload::Entry<std::string, "deviceId">> {
    static constexpr int16_t Code = 15;
};

namespace EnterGameRespCmdHelper {
constexpr int16_t Code = 16;
TAVRO_ENUM(EnterGameResult, uint8_t, Success = 0, ReqParseError = 1, NoMemberId = 2, TearDown = 3, ParseError = 4,
           ReenterFail = 5, PlayerInitFail = 6, AttachSystemFail = 7, TooEarlyDueToRoutineMgr = 8, PlayerIsBanned = 9,
           VersionCheckFailBase = 50)
Foundation::Params CreatePayload(EnterGameResult result, int64_t memberId = 0, int64_t playerId = 0);
/// What can't be read is a ParseError without ids.
bool ParsePayload(const Foundation::Params& payload, EnterGameResult& result, int64_t& memberId, int64_t& playerId);
}  // namespace EnterGameRespCmdHelper

// --- 20 and 21: the server asks the player to move to another one, and hears that it will ---

constexpr int16_t MigrationRequestCode = 20;
constexpr int16_t MigrationAcknowledgementCode = 21;

}  // namespace Tavro::Gameplay::Common
