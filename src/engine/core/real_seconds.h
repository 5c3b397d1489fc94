#pragma once

#include "engine/core/routine.h"
#include "foundation/clock.h"

namespace Tavro::Engine {

/// Like Seconds, but also while the game's time stands still: for what answers the player then.
inline Wait RealSeconds(float seconds) {
    const Foundation::Clock& clock = Foundation::Clock::Current();
    constexpr double rounding = 1e-5;
    const double due = clock.UnscaledTime() + static_cast<double>(seconds) - rounding;
    return Until([due, frame = clock.FrameCount()] {
        const Foundation::Clock& now = Foundation::Clock::Current();
        return now.FrameCount() > frame && now.UnscaledTime() >= due;
    });
}

}  // namespace Tavro::Engine
