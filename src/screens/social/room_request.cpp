#include "screens/social/room_request.h"

#include <utility>

#include "engine/core/game.h"
#include "services/agents/pvp_room_agent.h"
#include "services/session_owner.h"

namespace Tavro::Gameplay::Halvane {

RoomRequest::RoomRequest() {
    PvpRoomAgent& rooms = PvpRoomAgent::Instance();
    rooms.OnCreateRoom.Add(this, &RoomRequest::OnAnswer);
    rooms.OnJoinPvPRoom.Add(this, &RoomRequest::OnAnswer);
    rooms.OnMemberListUpdate.Add(this, &RoomRequest::OnRoom);
    Core::IGameServerConnection::OnReLogin().Add(this, [this] { _state = State::None; });
}

RoomRequest& RoomRequest::Current() { return Engine::Game::Current().System<RoomRequest>(); }

void RoomRequest::GiveUp() {
    if (_state == State::Wanted) _state = State::GivenUp;
}

void RoomRequest::OnAnswer(RoomAck ack) {
    if (ack != RoomAck::Success) _state = State::None;
}

void RoomRequest::OnRoom() {
    PvpRoomAgent& rooms = PvpRoomAgent::Instance();
    if (!rooms.OwnRoom()) return;
    if (std::exchange(_state, State::None) == State::GivenUp && rooms.OwnRoom()->OwnType != PvpRoomType::Tournament)
        rooms.SendReqLeaveRoom();
}

}  // namespace Tavro::Gameplay::Halvane
