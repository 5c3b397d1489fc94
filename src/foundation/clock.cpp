/*
 * Measures frames against a clock that can be swapped while the program runs. BeginFrame turns the
 * time since the last frame into an unscaled and a scaled delta and adds both to running totals.
 * The system clock sets a limit for long frames.
 */
#include "foundation/clock.h"

#include <algorithm>
#include <atomic>

namespace Tavro::Foundation {

namespace {

class SystemClock : public Clock {
public:
    SystemClock() { _longestDelta = std::chrono::milliseconds(333); }

    Duration Monotonic() const override { return std::chrono::steady_clock::now() - _start; }
    DateTime UtcNow() const override {
        using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
        const auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
        return DateTime(DateTime::UnixEpochTicks + std::chrono::duration_cast<Ticks>(sinceEpoch).count(),
                        DateTimeKind::Utc);
    }

private:
    std::chrono::steady_clock::time_point _start = std::chrono::steady_clock::now();
};

std::atomic<Clock*>& CurrentClock() {
    static std::atomic<Clock*> current{new SystemClock};  // outlives every static that tells the time while it ends
    return current;
}

}  // namespace

void Clock::BeginFrame() {
    const Duration now = Monotonic();
    // On the system clock a stall of 2 s counts as 0.333 s, and at scale 0.5 game time gains
    // 0.1665 s. The rest is dropped, since _frameStart moves on to now.
    const Duration passed = std::min(now - _frameStart, _longestDelta);
    _frameStart = now;
    const double seconds = std::chrono::duration<double>(passed).count();
    _unscaledDelta = static_cast<float>(seconds);
    _unscaledTime += seconds;
    _delta = static_cast<float>(seconds * _scale);
    _time += seconds * _scale;
    ++_frameCount;
}

Clock& Clock::Current() { return *CurrentClock().load(); }

// Nested scopes must end in reverse order, as each puts back the clock it found.
ClockScope::ClockScope(Clock& clock) : _previous(CurrentClock().exchange(&clock)) {}
ClockScope::~ClockScope() { CurrentClock() = _previous; }

}  // namespace Tavro::Foundation
