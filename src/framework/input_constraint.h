#pragma once

#include "foundation/event.h"

namespace Tavro::Gameplay::Core::InputConstrainSystem {

/// The lock on all input: a full-screen blocker, and handlers that are called when it has been there for too long.
class InputConstraint {
public:
    using TimeoutHandler = Foundation::Handler<void()>;

    /// Shows the blocker and, when there is a time-out, starts it anew.
    static void Lock();
    static void Unlock();

    /// Adds a handler that unlocks and then calls back, and locks. It stays for later locks.
    static void LockWithTimeout(const TimeoutHandler& callback, float timeout);
    /// Removes all time-out handlers and unlocks.
    static void UnlockWithTimeout();

    static void SetLockTimeoutHandler(const TimeoutHandler& handler);
    static void RemoveLockTimeoutHandler();

    /// In seconds; 0 for none. It holds for all later locks.
    static float TimeoutSeconds();
    static void SetTimeoutSeconds(float seconds);

    static bool IsLocked();
};

}  // namespace Tavro::Gameplay::Core::InputConstrainSystem
