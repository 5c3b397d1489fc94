#pragma once

#include <array>
#include <span>

#include "simulation/sim_math.h"

namespace Tavro::Gameplay::Halvane {

class HVSpellAffectRange;

namespace HVUtility {

/// Brings the value between the bounds; when they cross, the lower one holds.
void LimitLegalRange(float& value, float lower, float upper);

/// The foot of the perpendicular from a point to the line through two others.
Vector2 GetProjectivePoint(Vector2 line1, Vector2 line2, Vector2 point);

/// The distance from a point to a segment, and the segment's nearest point.
float DistOfPoint2Line(Vector2 segment1, Vector2 segment2, Vector2 point, Vector2& nearest);

/// The corners of a rectangular area around a centre, counter-clockwise from the front right.
std::array<Vector2, 4> GetRectVertexes(Vector2 centre, const HVSpellAffectRange& range);

/// Whether a point lies in a polygon.
bool CheckPositionPnpoly(Vector2 point, std::span<const Vector2> vertices);

}  // namespace HVUtility
}  // namespace Tavro::Gameplay::Halvane
