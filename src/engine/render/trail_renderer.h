#pragma once

#include <vector>

#include "engine/render/renderer.h"

namespace Tavro::Engine {

/// A line that follows its object: it starts where the object is and ends where it was a while ago.
class TrailRenderer : public LineRenderer {
public:
    float Seconds = 0.5f;  // that a point stays
    float Spacing = 0.1f;  // the least way between two points

    /// Forgets the way so far, as after a leap.
    void Clear();

    static void Describe(Type<TrailRenderer>& type);

private:
    struct Mark {
        Vec3 Position;
        double Time;
    };

    void OnDeactivated() override { Clear(); }
    void OnLateUpdate() override;

    std::vector<Mark> _marks;  // the latest first
};

}  // namespace Tavro::Engine
