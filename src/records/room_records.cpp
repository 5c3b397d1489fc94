/*
 * Keeps a room member's record current and turns members, rooms and room lists into text for the
 * log. The room text embeds its owner's, or nothing when there is no owner, and Print relies on it
 * for each entry.
 */
#include "records/room_records.h"

#include "foundation/log.h"

namespace Tavro::Gameplay::MatchByRoom {

using namespace Foundation;

bool PvpRoomMemberInfoData::Update(const PvpRoomMemberInfoData& newer, bool& hasJoinTypeChanged) {
    hasJoinTypeChanged = false;
    if (PlayerId != newer.PlayerId) {
        ShareLogger::Instance().Error("[PvpRoomMemberInfoData.Update] PlayerId = {0} != newerData.PlayerId = {1}",
                                      PlayerId, newer.PlayerId);
        return false;
    }
    // Compare before the assignment below, which overwrites JoinType and would hide the change.
    // Going from 0 to 1, for example, sets the flag to true.
    hasJoinTypeChanged = JoinType != newer.JoinType;
    *this = newer;
    return true;
}

std::string ToText(const PvpRoomMemberInfoData& member) {
    return Format("PvpRoomMemberInfoData({0}, {1}, {2}, {3})", member.PlayerId, member.PlayerName,
                  static_cast<PvpRoomJoinType>(member.JoinType), member.IsReady);
}

std::string ToText(const PvpRoomBaseInfoData& room) {
    return Format("PvpRoomBaseInfoData({0}, {1}, {2}, {3})", static_cast<PvpRoomType>(room.RoomType), room.RoomKey,
                  room.Owner ? ToText(*room.Owner) : "", room.Population);
}

void PvpRoomBaseListInfoData::Print(ILogger& logger) const {
    for (size_t i = 0; i < RoomList.size(); ++i)
        logger.Info("[PvpRoomBaseListInfoData.Print] RoomList[{0}] = {1}", i, RoomList[i]);
}

}  // namespace Tavro::Gameplay::MatchByRoom
