#pragma once

#include <deque>
#include <optional>
#include <string>

#include "records/pvp_room.h"
#include "records/room_records.h"
#include "services/game_agent.h"

namespace Tavro::Gameplay::Halvane {

/// Rooms, in which players meet for a battle without matchmaking: by a list, or in a tournament by a short key.
class PvpRoomAgent : public GameAgent<PvpRoomAgent> {
public:
    using Member = MatchByRoom::PvpRoomMemberInfoData;
    /// How it went, and the room's key; an empty one when the server gave none.
    using TournamentCallback = Foundation::Handler<void(RoomAck, const std::string&)>;

    PvpRoomAgent();

    /// For that one player, or with 0 for all.
    void SendReqCreateRoom(PvpRoomType roomType, std::string roomName, int64_t playerId);
    void SendReqJoinRoom(PvpRoomType roomType, std::string customKey, PvpRoomJoinType joinType);
    void SendReqLeaveRoom();
    void SendReqGetRoomList(PvpRoomType roomType);
    void SendReqStartMatch();
    void SendReqSetReady(bool isReady);
    void SendReqCheckOwnRoom();
    void OnClientCommand(const ConsoleWords& words);

    // The room that the player is in, or has asked for. Only the agent keeps track of either.

    /// Null while the player is in no room.
    const MatchByRoom::PvpRoom* OwnRoom() const { return _ownRoom ? &*_ownRoom : nullptr; }
    /// A room was asked for, and has neither come nor been refused.
    bool IsRoomDue() const { return _request == RoomRequest::Key || _request == RoomRequest::Room; }
    /// Leaves the room, or gives up the one that is due: it is left as soon as it comes, since the server would keep
    /// the player in it, and refuse every other. True when OnLeavePvPRoom will tell how it went.
    bool QuitRoom();
    int64_t GetPlayerId() const;
    bool IsOwner() const;
    const Member* GetOwnMemberInfoData() const;
    /// Of the list that was asked for last.
    PvpRoomType RequestRoomType() const { return _requestRoomType; }

    // Tournaments. Each of these requests must be answered in time.

    /// The host's way: asks for a key and makes the room with it.
    void SendReqTournamentRoom(TournamentCallback callback);
    void SendReqCreateTournamentKey();
    void TournamentProcGetKey() { SendReqCreateTournamentKey(); }
    void SendReqCreateTournament(std::string roomKey);
    void SendReqQueryTournament(std::string roomKey);
    void SendReqJoinTournament(std::string roomKey);
    /// Ends the host's way, and drops all who listen to OnTournamentCheck, OnTournamentJoin and OnLeavePvPRoom.
    void ClearTournamentEvents();

    /// The last one that the server gave, or that a joining player entered.
    std::string TournamentRoomKey;
    // Kept here for the screens.
    bool IsTournamentMode = false;
    bool IsTournamentHost = false;

    Foundation::Event<RoomAck> OnCreateRoom, OnJoinPvPRoom, OnLeavePvPRoom, OnGetRoomList;
    Foundation::Event<> OnMemberListUpdate;
    Foundation::Event<const Member&> OnMemberUpdate;
    Foundation::Event<const MatchByRoom::PvpRoomBaseListInfoData&> OnRoomListUpdate;
    Foundation::Event<RoomAck> OnTournamentKey, OnCreateTournament, OnTournamentCheck, OnTournamentJoin;

private:
    void ForgetPlayer() override;
    void OnRespLeaveRoom(RoomAck ack);
    void OnRespCreateTournamentKey(const HVPvpRoomRespCreateTournamentKeyInfoDataBase& answer);
    void OnEventRoomInfo(const HVPvpRoomEventInfoInfoData& event);
    void OnEventSomeoneJoin(const HVPvpRoomEventSomeoneJoinInfoData& event);
    void OnEventSomeoneLeave(const HVPvpRoomEventSomeoneLeaveInfoData& event);
    void OnEventRoomList(const HVPvpRoomEventGetListInfoData& event);
    void OnEventMemberUpdate(const HVPvpRoomEventMemberUpdateInfoData& event);
    void OnEventBattleStarted();

    /// What was asked for last; a tournament's host first asks for a key.
    enum class RoomRequest { None, Key, Room, RoomGivenUp };

    struct Leaving {
        bool IsOfRoomGivenUp = false;  ///< sent ahead of the next request
        double Deadline = 0;           ///< once the answer can no longer come
    };

    /// Notes a new request. If the room before was given up and is still to come, it is left first.
    void AskForRoom(RoomRequest request);
    void Leave(bool isOfRoomGivenUp);
    /// Of the oldest request to leave, which has its answer now: whether it was for a room that was given up.
    bool TakeLeaving();
    /// The server answers in order, and hasn't come to the newest request for a room yet.
    bool IsBehind();

    void TournamentProcCreateRoom(RoomAck ack);
    void TournamentProcResp(RoomAck ack);

    std::optional<MatchByRoom::PvpRoom> _ownRoom;
    RoomRequest _request = RoomRequest::None;
    std::deque<Leaving> _leaves;  // whose answers are still to come
    PvpRoomType _requestRoomType = PvpRoomType::Custom;
    TournamentCallback _tournamentCallback;
};

}  // namespace Tavro::Gameplay::Halvane
