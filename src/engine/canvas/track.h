#pragma once

#include "engine/canvas/rectangle.h"
#include "foundation/enum_names.h"

namespace Tavro::Engine {

/// The way in which a value grows along its track.
TAVRO_ENUM(TrackDirection, uint8_t, LeftToRight, RightToLeft, BottomToTop, TopToBottom)

/// How a part from 0 to 1 lies on a track, and back.
struct TrackPlace {
    static int AxisOf(TrackDirection direction) { return direction >= TrackDirection::BottomToTop ? 1 : 0; }
    /// From the screen; the track is the rectangle of the object.
    static float PartAt(const Rectangle& track, TrackDirection direction, const Vec2& screen);
    /// Stretches a rectangle over a part of its parent, or puts it at one place of it.
    static void Cover(Rectangle& rectangle, TrackDirection direction, float from, float to);
};

}  // namespace Tavro::Engine
