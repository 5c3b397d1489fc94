#pragma once

#include <span>
#include <vector>

#include "engine/core/math.h"

namespace Tavro::Models {

using Engine::Colour;
using Engine::Mat4;
using Engine::Quat;
using Engine::Vec2;
using Engine::Vec3;

/// A closed low-poly body: corners, and faces that go clockwise for who looks at them from outside.
struct Solid {
    std::vector<Vec3> Corners;
    std::vector<std::vector<int>> Faces;

    Solid& Add(const Solid& other);
    /// The same body elsewhere. A mirroring matrix keeps its faces outside.
    Solid Placed(const Mat4& matrix) const;
    Solid At(const Vec3& position) const;
    /// About a point, or the origin.
    Solid Turned(const Vec3& degrees, const Vec3& about = Vec3(0)) const;
    Solid Scaled(const Vec3& by) const;
    Solid Mirrored() const { return Scaled({-1, 1, 1}); }
    /// Drops the flat ends of something turned or of a limb, where they are hidden in other bodies.
    Solid WithoutEnds() const;
    /// Moves every corner a little, always the same way, so that nothing looks machine-made.
    Solid Rough(float amount) const;
};

struct Ring {
    float Height, Radius;
};

/// Turned like a vase: rings from bottom to top, each with that many corners. Four make a post, three a wedge.
Solid Lathe(std::span<const Ring> rings, int around);
Solid Lathe(std::initializer_list<Ring> rings, int around);
/// An egg around the origin, by its half sizes.
Solid Ball(const Vec3& radii, int around = 8, int rings = 5);
/// A block around the origin with its edges cut off.
Solid Block(const Vec3& size, float bevel);
/// A limb, tail or horn along a path, thicker here and thinner there; a radius of 0 is a tip.
struct Joint {
    Vec3 Position;
    float Radius;
};
Solid Limb(std::initializer_list<Joint> path, int around = 6);
/// Cut from thick paper: an outline in the x-y plane, clockwise, any shape.
Solid Cut(std::vector<Vec2> outline, float thickness);

}  // namespace Tavro::Models
