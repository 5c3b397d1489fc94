#pragma once

#include <chrono>
#include <cstdint>

#include "foundation/date_time.h"

namespace Tavro::Foundation {

/// All time of the program comes from here: the monotonic clock, the wall clock, and the times of the current frame,
/// scaled and unscaled. Tests put a ManualClock in its place and step it by hand.
class Clock {
public:
    using Duration = std::chrono::nanoseconds;

    virtual ~Clock() = default;

    /// Since the clock was made; never goes back. Safe from any thread, like the wall clock.
    virtual Duration Monotonic() const = 0;
    virtual DateTime UtcNow() const = 0;
    DateTime Now() const { return UtcNow().ToLocal(); }
    int64_t Milliseconds() const { return std::chrono::duration_cast<std::chrono::milliseconds>(Monotonic()).count(); }

    /// Starts a frame: takes the time since the last one as its delta. A frame that took too long counts as shorter,
    /// so that the game doesn't leap after a stall.
    void BeginFrame();

    /// Game time, which runs at TimeScale and stands still at scale 0, in seconds.
    double Time() const { return _time; }
    float DeltaTime() const { return _delta; }
    double UnscaledTime() const { return _unscaledTime; }
    float UnscaledDeltaTime() const { return _unscaledDelta; }
    int64_t FrameCount() const { return _frameCount; }

    float TimeScale() const { return _scale; }
    void SetTimeScale(float scale) { _scale = scale < 0 ? 0 : scale; }

    /// The program's clock: the system's unless another was put in its place.
    static Clock& Current();

protected:
    Duration _longestDelta = Duration::max();

private:
    Duration _frameStart{};
    double _time = 0, _unscaledTime = 0;
    float _delta = 0, _unscaledDelta = 0, _scale = 1;
    int64_t _frameCount = 0;
};

/// A clock that moves only when told to.
class ManualClock : public Clock {
public:
    explicit ManualClock(DateTime utc = DateTime(2026, 1, 1, 12, 0, 0, DateTimeKind::Utc)) : _utc(utc) {}

    Duration Monotonic() const override { return _monotonic; }
    DateTime UtcNow() const override { return _utc; }

    void Advance(Duration by) {
        _monotonic += by;
        _utc = _utc + TimeSpan{by.count() / 100};
    }
    void AdvanceSeconds(double seconds) { Advance(Duration(static_cast<int64_t>(seconds * 1e9 + 0.5))); }
    /// As when the player corrects the device's clock.
    void SetUtc(DateTime utc) { _utc = utc; }

private:
    Duration _monotonic{};
    DateTime _utc;
};

/// Puts a clock in the place of the program's for as long as the scope lives.
class ClockScope {
public:
    explicit ClockScope(Clock& clock);
    ~ClockScope();
    ClockScope(const ClockScope&) = delete;

private:
    Clock* _previous;
};

}  // namespace Tavro::Foundation
