#pragma once

#include <vector>

#include "engine/core/component.h"
#include "engine/core/type_registry.h"
#include "engine/render/sprite.h"

namespace Tavro::Engine {

/// Cuts what stands below its object to the object's rectangle, or to the shape of a sprite that is stretched over it.
/// The shape is the sprite's convex outline, so that cutting costs no draw and no pass of its own.
class Mask : public Component {
public:
    /// Its corners in the space of a rectangle, anticlockwise; none without a shape.
    std::vector<Vec2> OutlineIn(const Rect& place) const;

    static void Describe(Type<Mask>& type);

private:
    Asset<Sprite> _shape;
    mutable std::vector<Vec2> _outline;  // in parts of the sprite, traced when it is first needed
};

/// How far a point lies to the left of the way from `a` to `b`, times its length: inside an outline, never below 0.
inline float LeftOf(const Vec2& a, const Vec2& b, const Vec2& point) {
    return (b.x - a.x) * (point.y - a.y) - (b.y - a.y) * (point.x - a.x);
}

}  // namespace Tavro::Engine
