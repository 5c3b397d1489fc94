/*
 * Keeps a room's members in structures that must agree: _allList in joining order, either the
 * fighter or the observer list, and _groupIdCacheDict, which decides HasPlayer. The lists share
 * one record per player, so a change made through one shows in the other. Add, Remove and Update
 * keep them in step, and a change of side moves the shared pointer without copying the record.
 */
#include "records/pvp_room.h"

#include <algorithm>

#include "foundation/log.h"

namespace Tavro::Gameplay::MatchByRoom {

using namespace Foundation;
using Common::GroupIdentity;

namespace {

// Searches linearly and gives end() for an unknown id. The projection dereferences every pointer
// it passes, so the lists must not hold null.
auto Position(PvpRoom::Members& members, int64_t playerId) {
    return std::ranges::find(members, playerId, [](const auto& member) { return member->PlayerId; });
}

/// The member taken out, or none.
PvpRoom::Member TakeOut(PvpRoom::Members& members, int64_t playerId) {
    const auto found = Position(members, playerId);
    if (found == members.end()) return nullptr;
    // The copy keeps the record alive when erase drops the list's pointer.
    const auto member = *found;
    members.erase(found);
    return member;
}

}  // namespace

const GroupIdentity& PvpRoom::ClientGroupId() {
    return Common::GlobalGroupIdentity::SystemIdentities().at(Common::SystemGroupDefinition::All);
}

// The owner gets a record separate from the one in the lists, so Update doesn't reach it. It is
// shared with _allList only once Remove has passed ownership on.
PvpRoom::PvpRoom(const PvpRoomInfoData& room)
    : OwnType(static_cast<PvpRoomType>(room.RoomType)),
      OwnKey(room.RoomKey),
      Name(room.RoomName),
      _owner(room.Owner ? std::make_shared<PvpRoomMemberInfoData>(*room.Owner) : nullptr) {
    // The side follows from the list a record came in, not from IsFighter. The two must agree,
    // because Remove later picks the list through IsFighter.
    const auto take = [this](const auto& records, Members& members) {
        for (const auto& record : records) {
            members.push_back(std::make_shared<PvpRoomMemberInfoData>(record));
            _allList.push_back(members.back());
            _groupIdCacheDict.emplace(record.PlayerId, ClientGroupId());
        }
    };
    take(room.FighterList, _fighterList);
    take(room.ObserverList, _observerList);
}

bool PvpRoom::Add(const PvpRoomMemberInfoData& member, const GroupIdentity& groupId) {
    // The emplace is also the test for duplicates: a known id stops here before any list is
    // touched.
    if (!_groupIdCacheDict.emplace(member.PlayerId, groupId).second) return false;
    _allList.push_back(std::make_shared<PvpRoomMemberInfoData>(member));
    ListOf(member).push_back(_allList.back());
    return true;
}

void PvpRoom::Remove(int64_t playerId, bool& isEmpty) {
    isEmpty = false;
    const auto member = TakeOut(_allList, playerId);
    const bool wasInTarList = member && TakeOut(ListOf(*member), playerId);
    const bool wasInDict = _groupIdCacheDict.erase(playerId) > 0;
    // All three removals have been tried by now, so one missing entry doesn't keep the others. On
    // failure isEmpty stays false and the owner is unchanged.
    if (!member || !wasInTarList || !wasInDict) {
        auto& log = ShareLogger::Instance();
        log.Error("[PvpRoom.Remove] result failed @ playerId = {0}", playerId);
        log.Error("[PvpRoom.Remove] findResultAllList = {0}", member != nullptr);
        log.Error("[PvpRoom.Remove] findResultTarList = {0}", wasInTarList);
        log.Error("[PvpRoom.Remove] findResultDict = {0}", wasInDict);
        return;
    }
    if (_allList.empty()) {
        isEmpty = true;
    } else if (!_owner || _owner->PlayerId == playerId) {
        // With members 7, 8 and 9 and owner 7, removing 7 makes 8 the owner. A room without an
        // owner gets one here too, whoever leaves.
        _owner = _allList.front();
    }
}

void PvpRoom::Update(const PvpRoomMemberInfoData& newer) {
    auto& log = ShareLogger::Instance();
    if (!HasPlayer(newer.PlayerId)) {
        log.Error("[PvpRoom.Update] HasPlayer failed");
        return;
    }
    const auto found = Position(_allList, newer.PlayerId);
    if (found == _allList.end()) {
        log.Error("[PvpRoom.Update] no curData");
        return;
    }
    const Member member = *found;
    bool hasJoinTypeChanged = false;
    if (!member->Update(newer, hasJoinTypeChanged)) {
        log.Error("[PvpRoom.Update] PvpRoomMemberInfoData Update failed");
        return;
    }
    if (!hasJoinTypeChanged) return;
    // The record already has its new join type, so ListOf gives the destination and the other list
    // is the source. For a fighter who turned observer, the target is _observerList.
    Members& target = ListOf(*member);
    Members& source = &target == &_fighterList ? _observerList : _fighterList;
    if (!TakeOut(source, newer.PlayerId)) {
        log.Error("[PvpRoom.Update] srcList.Remove failed");
        return;
    }
    target.push_back(member);
}

bool PvpRoom::IsAllReady() const {
    // Also true when there are no fighters, so a caller that needs some must check FighterList as
    // well.
    return std::ranges::all_of(_fighterList, [](const auto& member) { return member->IsReady != 0; });
}

void PvpRoom::Print(ILogger& logger) const {
    logger.Info("[PvpRoom.Print] _type = {0}", OwnType);
    logger.Info("[PvpRoom.Print] _key = {0}", OwnKey);
    logger.Info("[PvpRoom.Print] _owner = {0}", _owner ? ToText(*_owner) : "");
    for (size_t i = 0; i < _fighterList.size(); ++i)
        logger.Info("[PvpRoom.Print] _fighterList[{0}] = {1}", i, *_fighterList[i]);
    for (size_t i = 0; i < _observerList.size(); ++i)
        logger.Info("[PvpRoom.Print] _observerList[{0}] = {1}", i, *_observerList[i]);
}

}  // namespace Tavro::Gameplay::MatchByRoom
