#pragma once

#include <cstdint>

namespace Tavro::Gameplay::Halvane {

/// Watches the few requests whose answer must come: one that is still missing after 5 s ends the session with the game
/// server. An agent locks a request when it sends it, and unlocks it when the answer has come.
struct HVSendReqHelper {
    /// Checks once a second from now on, until it has ended a session.
    static void Start();

    static void Lock(uint8_t systemType, int16_t opCode);
    static void Unlock(uint8_t systemType, int16_t opCode);
    /// Forgets every request.
    static void Clear();
};

}  // namespace Tavro::Gameplay::Halvane
