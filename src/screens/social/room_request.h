#pragma once

#include "foundation/tracked.h"
#include "records/room_records.h"

namespace Tavro::Gameplay::Halvane {

/// The request to create or join a room, which may outlast its screen. A room that arrives after the player has given
/// it up is left at once: the server would keep the player in it, and refuse every other.
class RoomRequest : public Foundation::Tracked {
public:
    RoomRequest();
    static RoomRequest& Current();

    void NoteSent() { _state = State::Wanted; }
    void GiveUp();

private:
    enum class State { None, Wanted, GivenUp };

    void OnAnswer(RoomAck ack);
    void OnRoom();

    State _state = State::None;
};

}  // namespace Tavro::Gameplay::Halvane
