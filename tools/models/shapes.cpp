/*
 * Offers ready-made shapes on top of the basic bodies Lathe, Limb, Ball and Cut. Round things
 * choose their number of faces by size, and flat ones are built in the x-y plane. The results are
 * plain Solids, so they can be placed, turned and added further.
 */
#include "tools/models/shapes.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Tavro::Models {

namespace {

// Step 0 points up the y axis, and positive steps go towards -X: step 1 of 4 is (-1, 0).
Vec2 OnCircle(int step, int steps) {
    const float angle = static_cast<float>(step) * 2 * std::numbers::pi_v<float> / static_cast<float>(steps);
    return {-std::sin(angle), std::cos(angle)};
}

}  // namespace

Solid Egg(const Vec3& at, const Vec3& radii) {
    // The largest half size decides: radii of 3, 10 and 3 give 5 corners around and 3 rings.
    // Scaling the result later doesn't change that.
    const float size = std::max({radii.x, radii.y, radii.z});
    return (size < 6    ? Ball(radii, 4, 2)
            : size < 11 ? Ball(radii, 5, 3)
            : size < 24 ? Ball(radii, 6, 4)
                        : Ball(radii, 9, 7))
        .At(at);
}

Solid Orb(const Vec3& at, float radius) { return Egg(at, Vec3(radius)); }

Solid Rod(const Vec3& from, const Vec3& to, float radius, float endRadius, int around) {
    return Limb({{from, radius}, {to, endRadius}}, around);
}

Solid Rod(const Vec3& from, const Vec3& to, float radius) { return Rod(from, to, radius, radius, 4); }

Solid Box(const Vec3& at, const Vec3& size) {
    // Four corners at radius sqrt(0.5) lie at 45 degrees, so at 0.5 on either side: a cube of size
    // 1 before it is scaled.
    return Lathe({{-0.5f, std::sqrt(0.5f)}, {0.5f, std::sqrt(0.5f)}}, 4).Scaled(size).At(at);
}

// Needs at least 5 corners around, because WithoutEnds keeps faces of 3 or 4 corners.
Solid Band(Ring low, Ring high, int around) { return Lathe({low, high}, around).WithoutEnds(); }

Solid Sheet(std::vector<Vec2> outline) {
    // Twice the signed area. It is positive for a counter-clockwise outline, which is turned round
    // because Cut needs a clockwise one.
    float area = 0;
    for (size_t i = 0; i < outline.size(); ++i) {
        const Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
        area += a.x * b.y - a.y * b.x;
    }
    if (area > 0) std::reverse(outline.begin(), outline.end());
    Solid sheet = Cut(std::move(outline), 0);
    // At thickness 0 the walls have no area. Dropping these four-cornered faces leaves the
    // triangles of both sides.
    std::erase_if(sheet.Faces, [](const auto& face) { return face.size() > 3; });
    return sheet;
}

Solid Dot(const Vec2& radii, int around) {
    Solid dot{{}, {{}}};
    for (int i = 0; i < around; ++i) {
        dot.Corners.emplace_back(OnCircle(i, around) * radii, 0);
        dot.Faces[0].push_back(i);
    }
    return dot;
}

std::vector<Vec2> Star(int points, float outer, float inner) {
    std::vector<Vec2> outline;
    // Negative steps go clockwise, as Cut needs. Five points make 10 corners, the even ones
    // outside.
    for (int i = 0; i < 2 * points; ++i)
        outline.push_back(OnCircle(-i, 2 * points) * (i % 2 == 0 ? outer : inner));
    return outline;
}

Solid Leaf(float length) {
    // The rib lies on the y axis, so turning the half about y leaves it in place and the mirrored
    // half meets it there.
    Solid half = Sheet({{0, 0}, {0.28f, 0.3f}, {0.26f, 0.62f}, {0, 1}}).Turned({0, -20, 0});
    return half.Add(half.Mirrored()).Scaled(Vec3(length));
}

}  // namespace Tavro::Models
