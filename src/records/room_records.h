/*
 * Defines the data of player rooms and the commands exchanged about them. The MatchByRoom records
 * describe members and rooms; the Halvane records pair an OpCode with such a record, or with the
 * few values a command needs. Requests and events start out with their own command as OpCode,
 * whereas an answer has to be given one. Each record lists its data members in TAVRO_FIELDS.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "foundation/enum_names.h"
#include "records/record_codec.h"

namespace Tavro::Foundation {
class ILogger;
}

/// Rooms in which players meet before a private battle.
namespace Tavro::Gameplay::MatchByRoom {

using Payload::WireArray;

TAVRO_ENUM(PvpRoomType, uint8_t, Custom = 0, Friend = 1, Guild = 2, Tournament = 3)
TAVRO_ENUM(PvpRoomJoinType, uint8_t, Fighter = 0, Observer = 1)

struct PvpRoomMemberInfoData {
    int64_t PlayerId = 0;
    std::string PlayerName;
    // Kept as a raw byte, so a number without a PvpRoomJoinType name can be stored. IsFighter is
    // true for 0 alone; any other value counts as not fighting.
    uint8_t JoinType = 0;  ///< a PvpRoomJoinType
    uint8_t IsReady = 0;   ///< not 0 once the member is ready

    TAVRO_FIELDS(PlayerId, PlayerName, JoinType, IsReady)

    bool IsFighter() const { return JoinType == 0; }

    /// Takes over what changed about the same player; false for another one.
    bool Update(const PvpRoomMemberInfoData& newer, bool& hasJoinTypeChanged);

    /// Members are equal when they are the same player.
    friend bool operator==(const PvpRoomMemberInfoData& a, const PvpRoomMemberInfoData& b) {
        // Ready state, name and join type are left out, so two records of player 7, one ready and
        // one not, are equal. Don't use this to detect a change.
        return a.PlayerId == b.PlayerId;
    }
};
std::string ToText(const PvpRoomMemberInfoData& member);

/// A room in a list of rooms.
struct PvpRoomBaseInfoData {
    uint8_t RoomType = 0;  ///< a PvpRoomType
    std::string RoomKey;
    std::string RoomName;
    // Can be missing, so test it before reading; ToText prints an empty text in that case.
    std::optional<PvpRoomMemberInfoData> Owner;
    // A number carried with the record. It can't be recounted here, because this record has no
    // member lists, unlike PvpRoomInfoData.
    int32_t Population = 0;

    TAVRO_FIELDS(RoomType, RoomKey, RoomName, Owner, Population)
};
std::string ToText(const PvpRoomBaseInfoData& room);

struct PvpRoomBaseListInfoData {
    // An index into this array skips the gaps a sender left, so it can differ from the sender's
    // position. Use Slot where the position matters.
    WireArray<PvpRoomBaseInfoData> RoomList;

    TAVRO_FIELDS(RoomList)

    void Print(Foundation::ILogger& logger) const;
};

/// A whole room.
struct PvpRoomInfoData {
    uint8_t RoomType = 0;  ///< a PvpRoomType
    std::string RoomKey;
    std::string RoomName;
    std::optional<PvpRoomMemberInfoData> Owner;
    // Fighters and observers are in separate lists, while each member also carries a JoinType.
    // When a member's join type changes, both the list and that field are affected.
    WireArray<PvpRoomMemberInfoData> FighterList;
    WireArray<PvpRoomMemberInfoData> ObserverList;
    int64_t RivalLimitId = 0;

    TAVRO_FIELDS(RoomType, RoomKey, RoomName, Owner, FighterList, ObserverList, RivalLimitId)
};

}  // namespace Tavro::Gameplay::MatchByRoom

/// The commands of the room service. Every record tells the command it travels as.
namespace Tavro::Gameplay::Halvane {

using MatchByRoom::PvpRoomJoinType;
using MatchByRoom::PvpRoomType;

// Answers don't follow the order of the requests, so never compute one number from the other:
// ReqJoin 1 and RespJoin 13 are 12 apart, but ReqLeave 2 and RespLeave 15 are 13 apart.
// ReqCreateBattle has no answer of its own in this list.
TAVRO_ENUM(HVPvpRoomProxyCommand, int16_t, ReqCreate = 0, ReqJoin = 1, ReqLeave = 2, ReqGetList = 3, ReqStartMatch = 4,
           ReqSetReady = 5, ReqCreateBattle = 6, ReqCreateTournamentKey = 7, ReqCreateTournament = 8,
           ReqQueryTournament = 9, ReqJoinTournament = 10, ReqCheckOwnRoom = 11, RespCreate = 12, RespJoin = 13,
           RespSetReady = 14, RespLeave = 15, RespGetList = 16, RespStartMatch = 17, RespCreateTournamentKey = 18,
           RespCreateTournament = 19, RespQueryTournament = 20, RespJoinTournament = 21, RespCheckOwnRoom = 22,
           EventInfo = 23, EventSomeoneJoin = 24, EventSomeoneLeave = 25, EventGetList = 26, EventMemberUpdate = 27,
           EventBattleStarted = 28)

TAVRO_ENUM(RoomAck, int16_t, Success = 0, ParseReqError = 1, ParseRespError = 2, NoPlayer = 3, AlreadyHasRoom = 4,
           InvalidRoomType = 5, NoRoom = 6, SamePlayer = 7, HasRoomAlready = 8, NotInRoom = 9, NotOwner = 10,
           NoAvailGameServer = 11, RoomLocked = 12, NotAllReady = 13, WrongRoomState = 14, HVPvpIng = 15,
           TournamentHasSameRoomKey = 16, TournamentNoRoom = 17, InvalidTournamentRoomKey = 18, UnknownError = 19)

// --- Requests ---

struct HVPvpRoomReqCreateInfoData {
    HVPvpRoomProxyCommand OpCode = HVPvpRoomProxyCommand::ReqCreate;
    PvpRoomType RoomType = PvpRoomType::Custom;
    std::string RoomName;
    int64_t PlayerId = 0;  ///< the player invited to a duel in a guild room, or 0 for a room open to all

    TAVRO_FIELDS(OpCode, RoomType, RoomName, PlayerId)
};

// The room is named by type and key together. Unless told otherwise, the player joins a custom
// room as a fighter.
struct HVPvpRoomReqJoinInfoData {
    HVPvpRoomProxyCommand OpCode = HVPvpRoomProxyCommand::ReqJoin;
    PvpRoomType RoomType = PvpRoomType::Custom;
    std::string CustomKey;
    PvpRoomJoinType JoinType = PvpRoomJoinType::Fighter;

    TAVRO_FIELDS(OpCode, RoomType, CustomKey, JoinType)
};

struct HVPvpRoomReqLeaveInfoData {
    HVPvpRoomProxyCommand OpCode = HVPvpRoomProxyCommand::ReqLeave;

    TAVRO_FIELDS(OpCode)
};

struct HVPvpRoomReqGetListInfoData {
    HVPvpRoomProxyCommand OpCode = HVPvpRoomProxyCommand::ReqGetList;
    PvpRoomType RoomType = PvpRoomType::Custom;

    TAVRO_FIELDS(OpCode, RoomType)
};

struct HVPvpRoomReqStartMatchInfoData {
    HVPvpRoomProxyCommand OpCode = HVPvpRoomProxyCommand::ReqStartMatch;

    TAVRO_FIELDS(OpCode)
};

struct HVPvpRoomReqSetReadyInfoData {
    HVPvpRoomProxyCommand OpCode = HVPvpRoomProxyCommand::ReqSetReady;
    // Carries the wanted state rather than a toggle, so one command serves both for getting ready
    // and for taking it back.
    bool IsReady = false;

    TAVRO_FIELDS(OpCode, IsReady)
};

// Sends no key; the matching answer brings one in its RoomKey.
struct HVPvpRoomReqCreateTournamentKeyInfoData {
    HVPvpRoomProxyCommand OpCode = HVPvpRoomProxyCommand::ReqCreateTournamentKey;

    TAVRO_FIELDS(OpCode)
};

struct HVPvpRoomReqCreateTournamentInfoData {
    HVPvpRoomProxyCommand OpCode = HVPvpRoomProxyCommand::ReqCreateTournament;
    std::string RoomKey;

    TAVRO_FIELDS(OpCode, RoomKey)
};

struct HVPvpRoomReqQueryTournamentInfoData {
    HVPvpRoomProxyCommand OpCode = HVPvpRoomProxyCommand::ReqQueryTournament;
    std::string RoomKey;

    TAVRO_FIELDS(OpCode, RoomKey)
};

struct HVPvpRoomReqJoinTournamentInfoData {
    HVPvpRoomProxyCommand OpCode = HVPvpRoomProxyCommand::ReqJoinTournament;
    std::string RoomKey;

    TAVRO_FIELDS(OpCode, RoomKey)
};

struct HVPvpRoomReqCheckOwnRoomInfoData {
    HVPvpRoomProxyCommand OpCode = HVPvpRoomProxyCommand::ReqCheckOwnRoom;

    TAVRO_FIELDS(OpCode)
};

// --- Answers ---

/// Answers every request but that for a tournament key.
struct HVPvpRoomRespInfoDataBase {
    RoomAck AckCode = RoomAck::Success;
    // Value-initialised to 0, which is ReqCreate and no answer at all. Whoever fills the record
    // must set it, or it can't be told which request was answered.
    HVPvpRoomProxyCommand OpCode{};

    TAVRO_FIELDS(AckCode, OpCode)
};

// A separate record because of the key, which stands between AckCode and OpCode. It doesn't derive
// from HVPvpRoomRespInfoDataBase, so code that takes that type won't accept this one.
struct HVPvpRoomRespCreateTournamentKeyInfoDataBase {
    RoomAck AckCode = RoomAck::Success;
    std::string RoomKey;
    HVPvpRoomProxyCommand OpCode{};

    TAVRO_FIELDS(AckCode, RoomKey, OpCode)
};

// --- Events ---

struct HVPvpRoomEventInfoInfoData {
    HVPvpRoomProxyCommand OpCode = HVPvpRoomProxyCommand::EventInfo;
    // An empty optional means that no room came along, which differs from a room whose fields all
    // have their defaults.
    std::optional<MatchByRoom::PvpRoomInfoData> RoomInfo;

    TAVRO_FIELDS(OpCode, RoomInfo)
};

struct HVPvpRoomEventSomeoneJoinInfoData {
    HVPvpRoomProxyCommand OpCode = HVPvpRoomProxyCommand::EventSomeoneJoin;
    std::optional<MatchByRoom::PvpRoomMemberInfoData> MemberInfo;

    TAVRO_FIELDS(OpCode, MemberInfo)
};

// Gives just the id, unlike the join event with its whole member record; the receiver has to look
// up the rest in what it already holds.
struct HVPvpRoomEventSomeoneLeaveInfoData {
    HVPvpRoomProxyCommand OpCode = HVPvpRoomProxyCommand::EventSomeoneLeave;
    int64_t PlayerId = 0;

    TAVRO_FIELDS(OpCode, PlayerId)
};

struct HVPvpRoomEventGetListInfoData {
    HVPvpRoomProxyCommand OpCode = HVPvpRoomProxyCommand::EventGetList;
    // Nothing to show can arrive in two ways: no list record at all, or one whose RoomList is
    // absent or empty.
    std::optional<MatchByRoom::PvpRoomBaseListInfoData> RoomList;

    TAVRO_FIELDS(OpCode, RoomList)
};

// The member record fits PvpRoomMemberInfoData::Update, which refuses another player's data. Find
// the held member by PlayerId first.
struct HVPvpRoomEventMemberUpdateInfoData {
    HVPvpRoomProxyCommand OpCode = HVPvpRoomProxyCommand::EventMemberUpdate;
    std::optional<MatchByRoom::PvpRoomMemberInfoData> MemberInfo;

    TAVRO_FIELDS(OpCode, MemberInfo)
};

}  // namespace Tavro::Gameplay::Halvane
