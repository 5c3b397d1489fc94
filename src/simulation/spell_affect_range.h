#pragma once

#include <optional>
#include <span>
#include <string>

#include "simulation/catalogue/catalogue_enums.h"
#include "simulation/sim_math.h"

namespace Tavro::Gameplay::Halvane {

class HVEntityUnit;

/// The area of a skill's effects, to be laid at a position.
class HVSpellAffectRange {
public:
    HVAffectRangeType OwnRangeType = HVAffectRangeType::SingleTarget;
    /// The radius of a circle or fan, or the width of a rectangle across its direction.
    float Arg1 = 0.0f;
    /// The opening angle of a fan in degrees, or the length of a rectangle along its direction.
    float Arg2 = 0.0f;
    std::optional<Vector2> AoeDir;

    /// Whether the unit lies in the area at that position, if only with its edge.
    bool InRange(const HVEntityUnit& unit, Vector2 position) const;
    /// The radius of a circle or fan; none for other shapes.
    std::optional<float> GetCircleRadius() const;

    /// Whether one rectangle holds a corner of the other.
    static bool IsRectCrossed(std::span<const Vector2> polyVertexes1, std::span<const Vector2> polyVertexes2);

    struct RectDistance {
        float Distance = 0.0f;  ///< to the nearest edge, also from inside
        bool IsInRect = false;
        Vector2 NearestPoint;
    };
    static RectDistance DistBetweenPointAndRect(Vector2 point, Vector2 rectCenter, const HVSpellAffectRange& range);

private:
    bool InFan(const HVEntityUnit& unit, Vector2 position) const;
    bool InRectangle(const HVEntityUnit& unit, Vector2 position) const;
};
std::string ToText(const HVSpellAffectRange& range);

}  // namespace Tavro::Gameplay::Halvane
