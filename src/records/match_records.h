#pragma once

#include <cstdint>
#include <string>

#include "foundation/enum_names.h"
#include "records/payload.h"

/// Matchmaking, and watching the battles of others.
namespace Tavro::Gameplay::Halvane {

namespace MatchCode {
enum : int16_t {
    ReqMatchFree = 0,
    ReqMatchRank = 1,
    ReqCancelMatch = 4,

    RespMatchFree = 2,
    RespMatchRank = 3,
    RespCancelMatch = 5,

    EventBattleStart = 7,
    EventBattleCanceled = 8,
};
}  // namespace MatchCode

TAVRO_ENUM(HVMatchAck, int16_t, Success = 0, ParseReqError = 1, ParseRespError = 2, NoPlayer = 3, Busy = 4,
           NoPlayerData = 5, NotInSeason = 6, GetSeasonRewardFirst = 7, AboutToShutdown = 8, AboutToEndSeason = 9,
           TimeoutCanceled = 10)

namespace ObserverCode {
enum : int16_t {
    ReqRegister = 0,
    ReqUnregister = 1,
    ReqJoin = 2,

    RespRegister = 3,
    RespUnregister = 4,
    RespJoin = 5,

    EventJoin = 6,
};
}  // namespace ObserverCode

TAVRO_ENUM(HVObserverAck, int16_t, Success = 0, ParseReqError = 1, ParseRespError = 2, S2S_ParseReqError = 3,
           S2S_ParseRespError = 4, NoPlayer = 5, Busy = 6, TooManyObserver = 7, AlreadyRegistered = 8,
           AlreadyRegistered2 = 9, NotRegistered = 10, NotRegistered2 = 11, AccountPriorityTooLow = 12,
           NoTarPlayer = 13, InvalidBattlefieldUid = 14, NoBattlefieldOnPlayer = 15, BattlefieldUidCheckFailed = 16,
           NoPlayerData = 17, InvalidTarPlayerCamp = 18, UnknownError = 19)

struct HVMatchPayloadResp {
    HVMatchAck AckCode = HVMatchAck::Success;

    TAVRO_FIELDS(AckCode)
};

struct HVObserverPayloadResp {
    HVObserverAck AckCode = HVObserverAck::Success;

    TAVRO_FIELDS(AckCode)
};

namespace HVObserverPayload {
using Payload::At;
using Payload::KeyedPayload;
using PlayerId = KeyedPayload<At<0, int64_t>>;
/// The player to watch, the battle, and the game server on which it runs.
using ReqJoin = KeyedPayload<At<0, int64_t>, At<1, int64_t>, At<2, std::string>>;
}  // namespace HVObserverPayload

}  // namespace Tavro::Gameplay::Halvane
