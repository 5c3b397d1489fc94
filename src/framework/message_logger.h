#pragma once

namespace Tavro::Gameplay::MessageSystem {

/// Reports misuse of the message bus in the game's log.
class MessageLogger {
public:
    /// From now on; a second call changes nothing.
    static void InitializeOnLoadMethod();
};

}  // namespace Tavro::Gameplay::MessageSystem
