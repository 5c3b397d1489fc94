#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "records/group_identity.h"
#include "records/room_records.h"

namespace Tavro::Gameplay::MatchByRoom {

/// The room that the player is in, kept current by the events of the room service.
class PvpRoom {
public:
    /// One member, shared by the lists it stands in.
    using Member = std::shared_ptr<PvpRoomMemberInfoData>;
    using Members = std::vector<Member>;

    /// The identity that every member has on the client.
    static const Common::GroupIdentity& ClientGroupId();

    explicit PvpRoom(const PvpRoomInfoData& room);

    PvpRoomType OwnType;
    std::string OwnKey;
    std::string Name;
    bool IsLocked = false;

    /// None when the room came without an owner.
    const Member& Owner() const { return _owner; }
    const Members& FighterList() const { return _fighterList; }
    const Members& ObserverList() const { return _observerList; }
    /// First the members that the room came with, fighters before observers, then the others as they joined.
    const Members& AllList() const { return _allList; }

    bool HasPlayer(int64_t playerId) const { return _groupIdCacheDict.contains(playerId); }

    /// False when the player is in the room already.
    bool Add(const PvpRoomMemberInfoData& member, const Common::GroupIdentity& groupId);
    /// The first of the others becomes the owner when the owner leaves.
    void Remove(int64_t playerId, bool& isEmpty);
    void Update(const PvpRoomMemberInfoData& member);

    /// Whether every fighter is ready; observers don't count.
    bool IsAllReady() const;

    void Print(Foundation::ILogger& logger) const;

private:
    Members& ListOf(const PvpRoomMemberInfoData& member) { return member.IsFighter() ? _fighterList : _observerList; }

    Member _owner;
    Members _fighterList;
    Members _observerList;
    Members _allList;
    std::map<int64_t, Common::GroupIdentity> _groupIdCacheDict;
};

}  // namespace Tavro::Gameplay::MatchByRoom
