#pragma once

#include <chrono>
#include <thread>

#include "foundation/clock.h"

namespace Tavro {

/// A clock that runs ten times faster than the sockets of this machine, for tests of what goes over them.
class SocketTime {
public:
    virtual ~SocketTime() = default;

    void Pump(int milliseconds = 1) {
        Clock.Advance(std::chrono::milliseconds(milliseconds));
        Work();
        std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    template <class Test>
    bool Until(Test test, int milliseconds = 20000) {
        for (int passed = 0; passed < milliseconds; ++passed) {
            if (test()) return true;
            Pump();
        }
        return test();
    }

    Foundation::ManualClock Clock;
    Foundation::ClockScope Scope{Clock};

private:
    /// What both ends do in a moment.
    virtual void Work() = 0;
};

}  // namespace Tavro
