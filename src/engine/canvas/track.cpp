/*
 * Turns a point on the screen into a part from 0 to 1 of a track, and lays a rectangle over such a
 * part by moving its anchors. Both mirror the part on reversed tracks.
 */
#include "engine/canvas/track.h"

#include <algorithm>
#include <tuple>

#include "engine/canvas/canvas.h"

namespace Tavro::Engine {

namespace {

bool IsReversed(TrackDirection direction) {
    return direction == TrackDirection::RightToLeft || direction == TrackDirection::TopToBottom;
}

}  // namespace

float TrackPlace::PartAt(const Rectangle& track, TrackDirection direction, const Vec2& screen) {
    const Rect place = track.Local();
    const Vec2 local = ScreenToLocal(track.Object(), screen);
    const int axis = AxisOf(direction);
    const float length = axis == 0 ? place.Width : place.Height;
    if (length <= 0) return 0;
    // A track that begins at -50 and is 200 long has the point 0 at 0.25, or at 0.75 when
    // reversed.
    const float part = (local[axis] - (axis == 0 ? place.X : place.Y)) / length;
    return std::clamp(IsReversed(direction) ? 1 - part : part, 0.0f, 1.0f);
}

void TrackPlace::Cover(Rectangle& rectangle, TrackDirection direction, float from, float to) {
    // Reversed, 0.2 to 0.5 becomes 0.5 to 0.8: the ends change places too, so the lower anchor
    // stays the lower one.
    if (IsReversed(direction)) std::tie(from, to) = std::pair(1 - to, 1 - from);
    Vec2 min = rectangle.AnchorMin(), max = rectangle.AnchorMax();
    min[AxisOf(direction)] = from;
    max[AxisOf(direction)] = to;
    rectangle.SetAnchors(min, max);
}

}  // namespace Tavro::Engine
