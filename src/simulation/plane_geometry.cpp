/*
 * Plane geometry for areas and units: projection onto a line, distance to a segment, the corners
 * of a turned rectangle, and a point-in-polygon test. DistOfPoint2Line builds on
 * GetProjectivePoint; the other functions stand alone and keep no state.
 */
#include "simulation/plane_geometry.h"

#include <algorithm>
#include <numbers>

#include "simulation/spell_affect_range.h"

namespace Tavro::Gameplay::Halvane::HVUtility {

namespace {

/// The direction in which an area lies that is not turned: straight ahead.
constexpr double BattleFieldRad = std::numbers::pi / 2.0;

}  // namespace

void LimitLegalRange(float& value, float lower, float upper) { value = std::max(std::min(value, upper), lower); }

Vector2 GetProjectivePoint(Vector2 line1, Vector2 line2, Vector2 point) {
    // Upright and level lines are answered directly, since one slope or the other would need a
    // division by zero. Two equal points also end here.
    if (line1.X == line2.X) return {line1.X, point.Y};
    if (line1.Y == line2.Y) return {point.X, line1.Y};
    // Intersects y = kx + b1 with the perpendicular y = mx + b2. For the line through (0, 0) and
    // (2, 2) and the point (2, 0), k = 1, m = -1, b1 = 0 and b2 = 2, which gives (1, 1).
    const float k = (line2.Y - line1.Y) / (line2.X - line1.X);
    const float m = -1.0f / k;
    const float b1 = line1.Y - line1.X * k;
    const float b2 = point.Y - point.X * m;
    const float x = -(b2 - b1) / (m - k);
    return {x, b2 + m * x};
}

float DistOfPoint2Line(Vector2 segment1, Vector2 segment2, Vector2 point, Vector2& nearest) {
    const Vector2 foot = GetProjectivePoint(segment1, segment2, point);
    // The foot is on the endless line, so comparing it with the segment's bounds tells whether it
    // is between the ends. Otherwise the nearer end counts, and segment1 on a tie.
    if (std::min(segment1.X, segment2.X) <= foot.X && foot.X <= std::max(segment1.X, segment2.X) &&
        std::min(segment1.Y, segment2.Y) <= foot.Y && foot.Y <= std::max(segment1.Y, segment2.Y)) {
        nearest = foot;
        return Distance(point, foot);
    }
    const float distance1 = Distance(point, segment1);
    const float distance2 = Distance(point, segment2);
    nearest = distance1 <= distance2 ? segment1 : segment2;
    return distance1 <= distance2 ? distance1 : distance2;
}

std::array<Vector2, 4> GetRectVertexes(Vector2 centre, const HVSpellAffectRange& range) {
    const double halfWidth = range.Arg1 * 0.5f;
    const double halfHeight = range.Arg2 * 0.5f;
    // The range must have a direction: value() throws when there is none.
    const Vector2 direction = range.AoeDir.value();
    // Arg1 lies across the direction and Arg2 along it. For direction (0, 1) the angle is 0, and
    // the first corner is (halfWidth, halfHeight) from the centre.
    const double angle =
        std::atan2(static_cast<double>(direction.Y), static_cast<double>(direction.X)) - BattleFieldRad;
    const double cosine = std::cos(angle);
    const double sine = std::sin(angle);
    const double a = halfWidth * cosine;
    const double b = halfHeight * sine;
    const double c = halfHeight * cosine;
    const double d = halfWidth * sine;
    const auto corner = [centre](double x, double y) {
        return centre + Vector2{static_cast<float>(x), static_cast<float>(y)};
    };
    return {corner(a - b, c + d), corner(-a - b, c - d), corner(b - a, -d - c), corner(a + b, d - c)};
}

bool CheckPositionPnpoly(Vector2 point, std::span<const Vector2> vertices) {
    bool isInside = false;
    // Counts the edges that a ray from the point toward greater X crosses; an odd count means
    // inside. j trails i and starts at the last vertex, which closes the polygon. Without vertices
    // the loop doesn't run and the answer is false.
    for (size_t i = 0, j = vertices.size() - 1; i < vertices.size(); j = i++) {
        const Vector2 a = vertices[i];
        const Vector2 b = vertices[j];
        // The first test passes only for edges whose ends lie on different sides of the point's Y,
        // so the division after it never meets a.Y == b.Y. A vertex exactly at that height is
        // counted with one side only.
        if ((point.Y < b.Y) != (point.Y < a.Y) && point.X < (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y) + a.X) {
            isInside = !isInside;
        }
    }
    return isInside;
}

}  // namespace Tavro::Gameplay::Halvane::HVUtility
