/*
 * Decides whether a unit is touched by a circular, rectangular or fan-shaped area placed at a
 * position. InRange picks the test by OwnRangeType, and the unit's own size counts in the
 * rectangle and fan tests. Rectangles are turned into corners by GetRectVertexes and then compared
 * by distance for round units, or by corners for rectangular ones.
 */
#include "simulation/spell_affect_range.h"

#include <algorithm>
#include <array>
#include <limits>
#include <numbers>

#include "foundation/format.h"
#include "simulation/entity_unit.h"
#include "simulation/plane_geometry.h"

namespace Tavro::Gameplay::Halvane {

namespace {

constexpr double Deg2Rad = std::numbers::pi / 180.0;

}  // namespace

std::string ToText(const HVSpellAffectRange& range) {
    switch (range.OwnRangeType) {
        case HVAffectRangeType::Circle: return Foundation::Format("HVAoeRange-Circle({0})", range.Arg1);
        case HVAffectRangeType::Rectangle:
            return Foundation::Format("HVAoeRange-Rect({0}, {1})", range.Arg1, range.Arg2);
        case HVAffectRangeType::Fan: return Foundation::Format("HVAoeRange-Fan({0}, {1})", range.Arg1, range.Arg2);
        default: return Foundation::Format("Unknown HVAoeRange Type({0}, {1})", range.Arg1, range.Arg2);
    }
}

bool HVSpellAffectRange::InRange(const HVEntityUnit& unit, Vector2 position) const {
    switch (OwnRangeType) {
        case HVAffectRangeType::Circle: return unit.DistBetweenPoint(position) <= Arg1;
        case HVAffectRangeType::Rectangle: return InRectangle(unit, position);
        case HVAffectRangeType::Fan: return InFan(unit, position);
        default: return false;
    }
}

bool HVSpellAffectRange::InFan(const HVEntityUnit& unit, Vector2 position) const {
    // Arg1 is the reach and Arg2 the full opening angle in degrees. A fan without an angle or a
    // direction reaches nobody.
    if (unit.DistBetweenPoint(position) > Arg1 || Arg2 <= 0.0f || !AoeDir || AoeDir->IsZero()) return false;
    const Vector2 way = unit.GetPos() - position;
    const float length = way.Length();
    const float radius = unit.EntityUnitData->Radius;
    if (length <= radius) return false;
    const Vector2 direction = way.Normalized();
    // The dot product is the cosine of the angle between the two directions only if AoeDir has
    // length 1; it isn't normalized here.
    const float dot = AoeDir->X * direction.X + AoeDir->Y * direction.Y;
    // A larger cosine means a smaller angle. An Arg2 of 60 allows 30 degrees to each side, a
    // cosine of about 0.866, and the unit's size widens that.
    return dot >= std::cos(std::tanh(static_cast<double>(radius / length)) + static_cast<double>(Arg2) * 0.5 * Deg2Rad);
}

bool HVSpellAffectRange::InRectangle(const HVEntityUnit& unit, Vector2 position) const {
    // A Radius2 of 0 marks a round unit, which is hit when its centre is inside or its scaled
    // radius reaches the border. Any other unit is compared as a rectangle of its own.
    if (unit.EntityUnitData->Radius2 == 0.0f) {
        const auto distance = DistBetweenPointAndRect(unit.GetPos(), position, *this);
        return distance.IsInRect || distance.Distance <= unit.EntityUnitData->Radius * unit.Scale;
    }
    return IsRectCrossed(HVUtility::GetRectVertexes(unit.GetPos(), unit.OwnRectangle()),
                         HVUtility::GetRectVertexes(position, *this));
}

std::optional<float> HVSpellAffectRange::GetCircleRadius() const {
    // For a fan, Arg1 is the radius as well; a rectangle has none.
    if (OwnRangeType == HVAffectRangeType::Circle || OwnRangeType == HVAffectRangeType::Fan) return Arg1;
    return std::nullopt;
}

bool HVSpellAffectRange::IsRectCrossed(std::span<const Vector2> polyVertexes1, std::span<const Vector2> polyVertexes2) {
    const auto holdsCornerOf = [](std::span<const Vector2> polygon, std::span<const Vector2> other) {
        return std::ranges::any_of(other, [&](Vector2 p) { return HVUtility::CheckPositionPnpoly(p, polygon); });
    };
    // Both directions are needed: when one rectangle lies wholly inside the other, only the outer
    // one holds corners.
    return holdsCornerOf(polyVertexes2, polyVertexes1) || holdsCornerOf(polyVertexes1, polyVertexes2);
}

HVSpellAffectRange::RectDistance HVSpellAffectRange::DistBetweenPointAndRect(Vector2 point, Vector2 rectCenter,
                                                                             const HVSpellAffectRange& range) {
    const auto corners = HVUtility::GetRectVertexes(rectCenter, range);
    RectDistance result{std::numeric_limits<float>::max(), false, {}};
    // Goes round the four edges, j being the corner before i, and keeps the nearest point found.
    // For a square of side 4 around (0, 0) and the point (5, 0), that is (2, 0) at distance 3.
    for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
        Vector2 nearest;
        const float distance = HVUtility::DistOfPoint2Line(corners[i], corners[j], point, nearest);
        if (distance <= result.Distance) {
            result.Distance = distance;
            result.NearestPoint = nearest;
        }
    }
    // The distance is measured to the border, even from within: the centre of that square is 2
    // away. Callers need this flag to recognize a point inside.
    result.IsInRect = HVUtility::CheckPositionPnpoly(point, corners);
    return result;
}

}  // namespace Tavro::Gameplay::Halvane
