#pragma once

#include "tools/models/solid.h"

namespace Tavro::Models {

/// A ball, or an egg, somewhere. Small ones have fewer faces.
Solid Egg(const Vec3& at, const Vec3& radii);
Solid Orb(const Vec3& at, float radius);
/// A straight stick; with an end of radius 0, a cone.
Solid Rod(const Vec3& from, const Vec3& to, float radius, float endRadius, int around = 5);
Solid Rod(const Vec3& from, const Vec3& to, float radius);
Solid Box(const Vec3& at, const Vec3& size);
/// An open ring around the y axis, such as a belt.
Solid Band(Ring low, Ring high, int around = 8);

/// Thin paper in the x-y plane that is seen from both sides; the outline may go either way round.
Solid Sheet(std::vector<Vec2> outline);
/// A dot of paper that faces +Z.
Solid Dot(const Vec2& radii, int around = 6);
/// The outline of a star around the origin, a point upwards.
std::vector<Vec2> Star(int points, float outer, float inner);
/// A leaf that grows up from the origin, folded along its rib.
Solid Leaf(float length);

}  // namespace Tavro::Models
