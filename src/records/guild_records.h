#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "foundation/enum_names.h"
#include "records/record_codec.h"

/// The guild service. Every record tells the command it travels as.
namespace Tavro::Gameplay::Halvane {

using Payload::WireArray;

TAVRO_ENUM(HVGuildLanguage, uint8_t, TraditionalChinese = 0, English = 1, Japanese = 2)

/// Whether a player who wants to join needs approval.
TAVRO_ENUM(HVGuildValidateType, uint8_t, Free = 0, Approval = 1)

TAVRO_ENUM(HVGuildPrivilege, uint8_t, Member = 0, Manager = 5, VicePresident = 8, President = 9)

TAVRO_ENUM(HVGuildProxyCommand, int16_t, ReqCreate = 0, ReqJoin = 1, ReqQuit = 2, ReqSearch = 3, ReqGetData = 4,
           ReqGetList = 5, ReqSetPrivilege = 6, ReqKickMember = 7, ReqSetConfig = 8, ReqGetReward = 9, RespCreate = 10,
           RespJoin = 11, RespQuit = 12, RespSearch = 13, RespGetData = 14, RespGetList = 15, RespSetPrivilege = 16,
           RespKickMember = 17, RespSetConfig = 18, RespGetReward = 19)

TAVRO_ENUM(HVGuildProxyAck, int16_t, Success = 0, ParseReqError = 1, ParseRespError = 2, NoPlayer = 3, NoPlayerData = 4,
           NoPlayerMiscData = 5, NoEnoughMoney = 6, NotReachLevelLimit = 7, DuplicateGuildName = 8,
           InvalidGuildName = 9, InvalidGuildNameLength = 10, HasDirtyWord = 11, AlreadyInGuild = 12, NotInGuild = 13,
           NoGuild = 14, GuildExpired = 15, ReachMemberLimit = 16, NotReachScoreLimit = 17, IllegalGuildPrivilege = 18,
           GetRewardCoolingDown = 19, GetRewardFailed = 20, DBConnectError = 21, UnknownError = 22)

struct HVGuildPlayerInfoData {
    int64_t PlayerId = 0;
    std::string PlayerName;
    HVGuildPrivilege GuildPrivilege = HVGuildPrivilege::Member;

    TAVRO_FIELDS(PlayerId, PlayerName, GuildPrivilege)
};

struct HVGuildInfoData {
    int64_t GuildId = 0;
    std::string GuildName;
    int64_t GuildScore = 0;
    int64_t ScoreLimit = 0;  ///< the rank score that a player needs to join
    HVGuildLanguage Language = HVGuildLanguage::TraditionalChinese;
    int32_t GuildBadge = 0;
    HVGuildValidateType ValidateType = HVGuildValidateType::Free;
    int32_t MemberCount = 0;
    std::string Announcement;
    int32_t RewardScore = 0;
    int32_t LastRewardScore = 0;
    bool IsExpired = false;
    WireArray<HVGuildPlayerInfoData> MemberList;

    TAVRO_FIELDS(GuildId, GuildName, GuildScore, ScoreLimit, Language, GuildBadge, ValidateType, MemberCount,
                 Announcement, RewardScore, LastRewardScore, IsExpired, MemberList)
};

// --- Requests ---

struct HVGuildReqCreateInfoData {
    HVGuildProxyCommand OpCode = HVGuildProxyCommand::ReqCreate;
    std::string GuildName;
    int32_t GuildBadge = 0;
    int32_t ScoreLimit = 0;
    HVGuildLanguage Language = HVGuildLanguage::TraditionalChinese;
    HVGuildValidateType ValidateType = HVGuildValidateType::Free;
    std::string Announcement;

    TAVRO_FIELDS(OpCode, GuildName, GuildBadge, ScoreLimit, Language, ValidateType, Announcement)
};

struct HVGuildReqJoinInfoData {
    HVGuildProxyCommand OpCode = HVGuildProxyCommand::ReqJoin;
    int64_t GuildId = 0;

    TAVRO_FIELDS(OpCode, GuildId)
};

struct HVGuildReqQuitInfoData {
    HVGuildProxyCommand OpCode = HVGuildProxyCommand::ReqQuit;
    int64_t GuildId = 0;

    TAVRO_FIELDS(OpCode, GuildId)
};

struct HVGuildReqSearchInfoData {
    HVGuildProxyCommand OpCode = HVGuildProxyCommand::ReqSearch;
    std::string GuildName;

    TAVRO_FIELDS(OpCode, GuildName)
};

struct HVGuildReqGetDataInfoData {
    HVGuildProxyCommand OpCode = HVGuildProxyCommand::ReqGetData;
    int64_t GuildId = 0;

    TAVRO_FIELDS(OpCode, GuildId)
};

struct HVGuildReqGetListInfoData {
    HVGuildProxyCommand OpCode = HVGuildProxyCommand::ReqGetList;

    TAVRO_FIELDS(OpCode)
};

/// Promotes and demotes.
struct HVGuildReqSetPrivilegeInfoData {
    HVGuildProxyCommand OpCode = HVGuildProxyCommand::ReqSetPrivilege;
    int64_t PlayerId = 0;
    HVGuildPrivilege Privilege = HVGuildPrivilege::Member;

    TAVRO_FIELDS(OpCode, PlayerId, Privilege)
};

struct HVGuildReqKickMemberInfoData {
    HVGuildProxyCommand OpCode = HVGuildProxyCommand::ReqKickMember;
    int64_t PlayerId = 0;

    TAVRO_FIELDS(OpCode, PlayerId)
};

struct HVGuildReqSetConfigInfoData {
    HVGuildProxyCommand OpCode = HVGuildProxyCommand::ReqSetConfig;
    int32_t GuildBadge = 0;
    int32_t ScoreLimit = 0;
    HVGuildLanguage Language = HVGuildLanguage::TraditionalChinese;
    HVGuildValidateType ValidateType = HVGuildValidateType::Free;
    std::string Announcement;

    TAVRO_FIELDS(OpCode, GuildBadge, ScoreLimit, Language, ValidateType, Announcement)
};

struct HVGuildReqGetRewardInfoData {
    HVGuildProxyCommand OpCode = HVGuildProxyCommand::ReqGetReward;

    TAVRO_FIELDS(OpCode)
};

// --- Answers ---

struct HVGuildRespCreateInfoData {
    HVGuildProxyAck AckCode = HVGuildProxyAck::Success;
    HVGuildProxyCommand OpCode = HVGuildProxyCommand::RespCreate;
    std::optional<HVGuildInfoData> GuildInfo;

    TAVRO_FIELDS(AckCode, OpCode, GuildInfo)
};

struct HVGuildRespJoinInfoData {
    HVGuildProxyAck AckCode = HVGuildProxyAck::Success;
    HVGuildProxyCommand OpCode = HVGuildProxyCommand::RespJoin;
    std::optional<HVGuildInfoData> GuildInfo;
    bool IsValidated = false;

    TAVRO_FIELDS(AckCode, OpCode, GuildInfo, IsValidated)
};

struct HVGuildRespQuitInfoData {
    HVGuildProxyAck AckCode = HVGuildProxyAck::Success;
    HVGuildProxyCommand OpCode = HVGuildProxyCommand::RespQuit;

    TAVRO_FIELDS(AckCode, OpCode)
};

struct HVGuildRespSearchInfoData {
    HVGuildProxyAck AckCode = HVGuildProxyAck::Success;
    HVGuildProxyCommand OpCode = HVGuildProxyCommand::RespSearch;
    WireArray<HVGuildInfoData> GuildList;

    TAVRO_FIELDS(AckCode, OpCode, GuildList)
};

struct HVGuildRespGetDataInfoData {
    HVGuildProxyAck AckCode = HVGuildProxyAck::Success;
    HVGuildProxyCommand OpCode = HVGuildProxyCommand::RespGetData;
    std::optional<HVGuildInfoData> GuildInfo;
    bool IsOnEvent = false;
    Foundation::DateTime EventEndTime;

    TAVRO_FIELDS(AckCode, OpCode, GuildInfo, IsOnEvent, EventEndTime)
};

struct HVGuildRespGetListInfoData {
    HVGuildProxyAck AckCode = HVGuildProxyAck::Success;
    HVGuildProxyCommand OpCode = HVGuildProxyCommand::RespGetList;
    WireArray<HVGuildInfoData> GuildList;

    TAVRO_FIELDS(AckCode, OpCode, GuildList)
};

struct HVGuildRespSetPrivilegeInfoData {
    HVGuildProxyAck AckCode = HVGuildProxyAck::Success;
    HVGuildProxyCommand OpCode = HVGuildProxyCommand::RespSetPrivilege;

    TAVRO_FIELDS(AckCode, OpCode)
};

struct HVGuildRespKickMemberInfoData {
    HVGuildProxyAck AckCode = HVGuildProxyAck::Success;
    HVGuildProxyCommand OpCode = HVGuildProxyCommand::RespKickMember;

    TAVRO_FIELDS(AckCode, OpCode)
};

struct HVGuildRespSetConfigInfoData {
    HVGuildProxyAck AckCode = HVGuildProxyAck::Success;
    HVGuildProxyCommand OpCode = HVGuildProxyCommand::RespSetConfig;

    TAVRO_FIELDS(AckCode, OpCode)
};

struct HVGuildRespGetRewardInfoData {
    HVGuildProxyAck AckCode = HVGuildProxyAck::Success;
    HVGuildProxyCommand OpCode = HVGuildProxyCommand::RespGetReward;

    TAVRO_FIELDS(AckCode, OpCode)
};

}  // namespace Tavro::Gameplay::Halvane
