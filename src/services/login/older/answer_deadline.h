#pragma once

#include "foundation/tracked.h"

namespace Tavro::Gameplay::Core::Login {

/// Gives up on a game server that sends no readable answer: the player is told, and led back to the login.
class AnswerDeadline : public Foundation::Tracked {
public:
    /// A request has left, and the input is locked. An earlier wait ends.
    void Start();
    /// Its answer has come.
    void Stop();

private:
    int _wait = 0;
};

}  // namespace Tavro::Gameplay::Core::Login
