#pragma once

#include "foundation/clock.h"

namespace Tavro::TechArt {

/// How much of a duration this frame is. One of no length is over in its first frame.
inline float ShareOfFrame(float duration) {
    return duration > 0 ? Foundation::Clock::Current().DeltaTime() / duration : 2;
}

}  // namespace Tavro::TechArt
