/*
 * Declares the request and the answer by which players are looked up by id, with their online,
 * battle and guild state. Both messages name their own command in OpCode, which the default
 * initializer sets. That member is also what makes PayloadHelperName choose the
 * PayloadCoderPayloadHelper ending for their log names.
 */
#pragma once

#include <cstdint>
#include <string>

#include "foundation/enum_names.h"
#include "records/record_codec.h"

/// The player-presence service: who is online, in a battle, in which guild.
namespace Tavro::Gameplay::Halvane {

using Payload::WireArray;

TAVRO_ENUM(HVPlayerActivityProxyCommand, int16_t, ReqSearch = 0, RespSearch = 1)

TAVRO_ENUM(HVPlayerActivityProxyAck, int16_t, Success = 0, ParseReqError = 1, ParseRespError = 2, NoPlayer = 3,
           NoPlayerData = 4, DBConnectError = 5, UnknownError = 6)

struct HVPlayerActivityData {
    bool IsOnline = false;
    int64_t PlayerId = 0;
    std::string PlayerName;
    int32_t HeadIconId = 0;
    bool IsBattling = false;
    int64_t BattleFieldUid = 0;  ///< the battle that can be watched
    std::string ServerName;      ///< the game server that the player is on
    int32_t RankStage = 0;
    int32_t RankScore = 0;
    int64_t GuildId = 0;
    std::string GuildName;
    int32_t GuildPrivilege = 0;  ///< an HVGuildPrivilege
    Foundation::DateTime GuildJoinTime;

    TAVRO_FIELDS(IsOnline, PlayerId, PlayerName, HeadIconId, IsBattling, BattleFieldUid, ServerName, RankStage,
                 RankScore, GuildId, GuildName, GuildPrivilege, GuildJoinTime)
};

// OpCode comes first on the wire, directly after the record's presence byte, and takes four bytes
// although the enumeration has two.
struct HVPlayerActivityReqSearchInfoData {
    HVPlayerActivityProxyCommand OpCode = HVPlayerActivityProxyCommand::ReqSearch;
    WireArray<int64_t> PlayerIds;

    TAVRO_FIELDS(OpCode, PlayerIds)
};

// AckCode precedes OpCode here, so the command starts at byte 5 and not at byte 1 as in the
// request.
struct HVPlayerActivityRespSearchInfoData {
    HVPlayerActivityProxyAck AckCode = HVPlayerActivityProxyAck::Success;
    HVPlayerActivityProxyCommand OpCode = HVPlayerActivityProxyCommand::RespSearch;
    WireArray<HVPlayerActivityData> PlayerDatas;

    TAVRO_FIELDS(AckCode, OpCode, PlayerDatas)
};

}  // namespace Tavro::Gameplay::Halvane
