#pragma once

#include <map>

#include "foundation/clock.h"

namespace Tavro::DevServer {

/// How often each of many may do something: so many times at once, and then once more after every pause.
class Allowance {
public:
    Allowance(int atOnce, Foundation::Clock::Duration pause) : _atOnce(atOnce), _pause(pause) {}

    /// False when the one with that id, mostly a player, has to wait.
    bool Take(int64_t id) {
        const auto now = Foundation::Clock::Current().Monotonic();
        std::erase_if(_restoredAt, [now](const auto& entry) { return entry.second <= now; });
        auto& restoredAt = _restoredAt.try_emplace(id, now).first->second;
        if (restoredAt + _pause > now + _atOnce * _pause) return false;
        restoredAt += _pause;
        return true;
    }

private:
    const int _atOnce;
    const Foundation::Clock::Duration _pause;
    std::map<int64_t, Foundation::Clock::Duration> _restoredAt;  // by id; when the allowance is whole again
};

}  // namespace Tavro::DevServer
