/*
 * Rebuilds a line at each late update from timed marks: old ones are dropped, a new one is set
 * once the object is far enough from the latest, and the points follow from the object back along
 * the marks.
 */
#include "engine/render/trail_renderer.h"

#include "engine/core/scene_object.h"
#include "foundation/clock.h"

namespace Tavro::Engine {

void TrailRenderer::Describe(Type<TrailRenderer>& type) {
    type.Inherit<LineRenderer>().Field("seconds", &TrailRenderer::Seconds).Field("spacing", &TrailRenderer::Spacing);
    type.Operation("Clear", &TrailRenderer::Clear);
}

void TrailRenderer::Clear() {
    _marks.clear();
    Points.clear();
}

void TrailRenderer::OnLateUpdate() {
    const double now = Foundation::Clock::Current().Time();
    const Vec3 head = Object().Position();
    std::erase_if(_marks, [&](const Mark& mark) { return now - mark.Time > static_cast<double>(Seconds); });
    if (_marks.empty() || glm::distance(_marks.front().Position, head) >= Spacing)
        _marks.insert(_marks.begin(), {head, now});

    Points.assign(1, head);
    for (const Mark& mark : _marks) {
        // A mark set in this same update lies at the head and would repeat its point.
        if (mark.Position != Points.back()) Points.push_back(mark.Position);
    }
}

}  // namespace Tavro::Engine
