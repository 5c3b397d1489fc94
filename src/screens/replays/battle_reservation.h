#pragma once

#include <optional>

#include "battle/session/observer_agent.h"

namespace Tavro::Gameplay::Halvane {

/// Whose next battle the player waits to watch. The servers keep one reservation for each player, and are asked one
/// thing at a time. It outlives its screen, so that an answer which comes later still counts.
class BattleReservation : public Foundation::Tracked {
public:
    BattleReservation();
    static BattleReservation& Current();

    /// Takes the last one's place; 0 gives it up.
    void SetTarget(int64_t playerId);
    /// 0 when there is none. One that is given up stays until the servers say so.
    int64_t Target() const { return _wanted ? _wanted : _kept; }

    Foundation::Event<> OnTarget;
    /// About a reservation that the player still wants.
    Foundation::Event<HVObserverAck> OnAnswer;

private:
    struct Request : Foundation::Tracked {
        bool IsToKeep = false;
    };

    void Follow();
    void End(HVObserverAck ack, bool isKept);

    int64_t _wanted = 0;  // whom the player wants to watch
    int64_t _kept = 0;    // whom the servers may have reserved
    std::optional<Request> _request;
};

}  // namespace Tavro::Gameplay::Halvane
