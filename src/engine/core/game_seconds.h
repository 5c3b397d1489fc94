#pragma once

#include "engine/core/routine.h"
#include "foundation/clock.h"

namespace Tavro::Engine {

/// Like Seconds, but in game time: for what stands on the battlefield, and must stand still with it.
inline Wait GameSeconds(float seconds) {
    const Foundation::Clock& clock = Foundation::Clock::Current();
    constexpr double rounding = 1e-5;
    const double due = clock.Time() + static_cast<double>(seconds) - rounding;
    return Until([due, frame = clock.FrameCount()] {
        const Foundation::Clock& now = Foundation::Clock::Current();
        return now.FrameCount() > frame && now.Time() >= due;
    });
}

}  // namespace Tavro::Engine
