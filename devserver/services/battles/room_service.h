#pragma once

#include "devserver/services/game_service.h"
#include "devserver/world/allowance.h"
#include "foundation/clock.h"
#include "records/room_records.h"

namespace Tavro::DevServer {

class Arena;

/// Rooms in which players meet for a battle that doesn't count: private, of a guild, or of a tournament.
class RoomService final : public GameService {
public:
    RoomService(World& world, Arena& arena);

    /// Computer members of a guild take up invitations that no player does.
    void Update() override;
    void OnLeft(int64_t playerId) override { Remove(playerId); }

private:
    Answer Create(const Request& request);
    Answer Join(const Request& request);
    Answer Leave(const Request& request);
    Answer GetList(const Request& request);
    Answer StartMatch(const Request& request);
    Answer SetReady(const Request& request);
    Answer CreateTournamentKey(const Request& request);
    Answer CreateTournament(const Request& request);
    Answer QueryTournament(const Request& request);
    Answer JoinTournament(const Request& request);
    Answer CheckOwnRoom(const Request& request);

    using Member = Gameplay::MatchByRoom::PvpRoomMemberInfoData;

    struct Room {
        HV::PvpRoomType Type{};
        std::string Key, Name;
        std::vector<Member> Members;  ///< fighters first; the first of all owns the room
        int64_t GuildId = 0, InvitedId = 0, InvitationId = 0;
        Foundation::Clock::Duration Since{};

        std::vector<Member> Those(HV::PvpRoomJoinType joinType) const;
        const Member& Owner() const { return Members.front(); }
        Params Info() const;
    };

    HV::RoomAck MayEnter(int64_t playerId);
    HV::RoomAck Enter(const Player& me, const HV::HVPvpRoomReqJoinInfoData& wish);
    HV::RoomAck CheckTournament(const std::string& key);
    std::string NewKey();
    Room* RoomOf(int64_t playerId);
    Room* Find(HV::PvpRoomType type, const std::string& key);
    /// The guild's room whose owner is waiting for who makes that wish. With a room each, they would wait for ever.
    const Room* FindAwaiting(const Player& me, const HV::HVPvpRoomReqCreateInfoData& wish) const;
    /// Computer members keep no place from a player.
    bool HasPlaceFor(int64_t playerId, const Room& room) const;
    bool IsComputer(const Member& member) const { return !_arena.Waiting.contains(member.PlayerId); }
    void Open(Room room, const Player& owner);
    void Add(Room& room, const Player& player, HV::PvpRoomJoinType joinType);
    void Remove(int64_t playerId);
    void Remove(Room& room, int64_t playerId);
    void OnGuildLeft(int64_t playerId);
    void Start(Room& room);
    /// Ends a room whose battle can't come about, and tells those who wait in it.
    void CallOff(const Room& room);
    void Close(const Room& room);
    void TellAll(const Room& room, HV::HVPvpRoomProxyCommand code, const Switchboard::Parameters& parameters);

    Arena& _arena;
    std::map<std::string, Room> _rooms;  // by key
    Allowance _invitations{5, std::chrono::seconds(5)};
};

}  // namespace Tavro::DevServer
