/*
 * Builds low-poly bodies and moves them about. Lathe and Limb make rings of corners, which
 * JoinRings connects with faces and closes at the ends; Ball and Block are profiles for Lathe,
 * while Cut splits a flat outline into triangles and puts walls around it. The transforms go
 * through Placed and return changed copies, whereas Add changes the body it is called on. What
 * holds all this together is the winding: faces go clockwise seen from outside, so rings and
 * outlines must come in the expected order.
 */
#include "tools/models/solid.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>
#include <numbers>

#include "foundation/random.h"

namespace Tavro::Models {

namespace {

constexpr float Pi = std::numbers::pi_v<float>;

/// Joins rings of equal size, lowest first, and closes both ends. A ring may be a single corner.
Solid JoinRings(const std::vector<std::vector<Vec3>>& rings) {
    // Needs at least one ring. Corners are numbered ring by ring, and neighbouring rings use the
    // same numbers, so their faces stay joined when corners move.
    Solid solid;
    std::vector<std::vector<int>> ids;
    for (const auto& ring : rings) {
        auto& numbers = ids.emplace_back();
        for (const Vec3& corner : ring) {
            numbers.push_back(static_cast<int>(solid.Corners.size()));
            solid.Corners.push_back(corner);
        }
    }
    for (size_t r = 0; r + 1 < ids.size(); ++r) {
        const auto &low = ids[r], &high = ids[r + 1];
        // A tip counts as often as the other ring has corners: a tip below a ring of 6 gives 6
        // triangles, two rings of 6 give 6 four-cornered faces.
        const size_t around = std::max(low.size(), high.size());
        for (size_t i = 0; i < around; ++i) {
            const size_t next = (i + 1) % around;
            if (low.size() == 1) {
                solid.Faces.push_back({low[0], high[next], high[i]});
            } else if (high.size() == 1) {
                solid.Faces.push_back({low[next], high[0], low[i]});
            } else {
                solid.Faces.push_back({low[next], high[next], high[i], low[i]});
            }
        }
    }
    // The lowest ring is reversed because its end is seen from below; the highest is seen from
    // above and keeps its order. A tip needs no end.
    if (ids.front().size() > 1) solid.Faces.emplace_back(ids.front().rbegin(), ids.front().rend());
    if (ids.back().size() > 1) solid.Faces.push_back(ids.back());
    return solid;
}

// Twice the signed area of a, b, c, negative if they turn clockwise: (0, 0), (0, 1), (1, 1) gives
// -1.
float Cross(const Vec2& a, const Vec2& b, const Vec2& c) {
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

/// Cuts triangles off a clockwise outline, one ear after the other.
std::vector<std::vector<int>> Triangulate(const std::vector<Vec2>& outline) {
    // The ids of the corners not yet cut off, still in clockwise order. The outline needs at least
    // three corners; n of them give n - 2 triangles.
    std::vector<int> left(outline.size());
    for (size_t i = 0; i < left.size(); ++i)
        left[i] = static_cast<int>(i);
    const auto at = [&](int id) { return outline[static_cast<size_t>(id)]; };
    std::vector<std::vector<int>> triangles;
    while (left.size() > 3) {
        size_t ear = 0;
        for (; ear < left.size(); ++ear) {
            const int a = left[(ear + left.size() - 1) % left.size()], b = left[ear], c = left[(ear + 1) % left.size()];
            if (Cross(at(a), at(b), at(c)) >= 0) continue;  // bent inwards
            // An ear must hold none of the other corners left, or its triangle would cover ground
            // outside the outline. A corner on its edge counts as inside.
            const bool isFree = std::none_of(left.begin(), left.end(), [&](int other) {
                return other != a && other != b && other != c && Cross(at(a), at(b), at(other)) <= 0 &&
                       Cross(at(b), at(c), at(other)) <= 0 && Cross(at(c), at(a), at(other)) <= 0;
            });
            if (isFree) break;
        }
        // If no ear was found, the index is past the end and wraps to 0. A corner is cut off even
        // then, so the loop comes to an end.
        ear %= left.size();
        triangles.push_back({left[(ear + left.size() - 1) % left.size()], left[ear], left[(ear + 1) % left.size()]});
        left.erase(left.begin() + static_cast<std::ptrdiff_t>(ear));
    }
    triangles.push_back(left);
    return triangles;
}

}  // namespace

Solid& Solid::Add(const Solid& other) {
    // Faces refer to corners by index, so those of the other body move up by the corners already
    // here: after 8 corners, 0, 1, 2 become 8, 9, 10. Don't pass the body itself, since its lists
    // grow while they are read.
    const int first = static_cast<int>(Corners.size());
    Corners.insert(Corners.end(), other.Corners.begin(), other.Corners.end());
    for (auto face : other.Faces) {
        for (int& corner : face)
            corner += first;
        Faces.push_back(std::move(face));
    }
    return *this;
}

Solid Solid::Placed(const Mat4& matrix) const {
    Solid placed = *this;
    for (Vec3& corner : placed.Corners)
        corner = Vec3(matrix * glm::vec4(corner, 1));
    // A negative determinant means that the matrix mirrors, which would turn the faces inside out;
    // reversing their corners turns them back.
    if (glm::determinant(glm::mat3(matrix)) < 0) {
        for (auto& face : placed.Faces)
            std::reverse(face.begin(), face.end());
    }
    return placed;
}

Solid Solid::At(const Vec3& position) const { return Placed(glm::translate(Mat4(1), position)); }
Solid Solid::Turned(const Vec3& degrees, const Vec3& about) const {
    // Moves the point to the origin, turns there and moves back, so `about` itself stays where it
    // is.
    return At(-about).Placed(glm::mat4_cast(Engine::FromEuler(degrees))).At(about);
}
Solid Solid::Scaled(const Vec3& by) const { return Placed(glm::scale(Mat4(1), by)); }

Solid Solid::WithoutEnds() const {
    Solid open = *this;
    // Sides have 3 or 4 corners, so a larger face must be an end. Ends of 3 or 4 corners therefore
    // stay. The corners are kept, so that the indices in the other faces still hold.
    std::erase_if(open.Faces, [](const auto& face) { return face.size() > 4; });
    return open;
}

Solid Solid::Rough(float amount) const {
    // The corner count is the seed, so the same body gets the same dents on each run. Bodies with
    // equally many corners share a sequence.
    Foundation::Random random(Corners.size());
    Solid rough = *this;
    for (Vec3& corner : rough.Corners)
        corner += Vec3(random.Range(-1.0f, 1.0f), random.Range(-1.0f, 1.0f), random.Range(-1.0f, 1.0f)) * amount;
    return rough;
}

Solid Lathe(std::span<const Ring> rings, int around) {
    std::vector<std::vector<Vec3>> corners;
    for (const auto& [height, radius] : rings) {
        auto& ring = corners.emplace_back();
        // A ring without a radius becomes one corner, which JoinRings closes with triangles.
        if (radius <= 0) {
            ring.push_back({0, height, 0});
            continue;
        }
        for (int i = 0; i < around; ++i) {
            // The half step turns flat sides to the axes: with 4 corners the first stands at 45
            // degrees.
            const float angle = (static_cast<float>(i) + 0.5f) * 2 * Pi / static_cast<float>(around);
            ring.push_back({std::sin(angle) * radius, height, std::cos(angle) * radius});
        }
    }
    return JoinRings(corners);
}

Solid Lathe(std::initializer_list<Ring> rings, int around) {
    return Lathe(std::span<const Ring>(rings.begin(), rings.size()), around);
}

Solid Ball(const Vec3& radii, int around, int rings) {
    std::vector<Ring> profile;
    for (int i = 0; i <= rings; ++i) {
        const float angle = static_cast<float>(i) * Pi / static_cast<float>(rings);
        // The poles get a radius of exactly 0, whatever the sine rounds to, so that Lathe makes a
        // single corner of each.
        profile.push_back({-std::cos(angle), i == 0 || i == rings ? 0 : std::sin(angle)});
    }
    return Lathe(profile, around).Scaled(radii);
}

Solid Block(const Vec3& size, float bevel) {
    const float half = std::sqrt(0.5f);  // a post of radius 1 is this wide from its middle to a side
    // The share of the width that is left at top and bottom. With a smaller side of 10 and a bevel
    // of 1 it is 0.8, so that side ends 4 from the middle instead of 5. A longer side loses the
    // same share, hence more.
    const float inset = 1 - 2 * bevel / std::min(size.x, size.z);
    const float low = -size.y / 2, high = size.y / 2;
    return Lathe({{low, inset}, {low + bevel, 1}, {high - bevel, 1}, {high, inset}}, 4)
        .Scaled({size.x / 2 / half, 1, size.z / 2 / half});
}

Solid Limb(std::initializer_list<Joint> path, int around) {
    const std::vector<Joint> joints(path);
    std::vector<std::vector<Vec3>> corners;
    for (size_t i = 0; i < joints.size(); ++i) {
        // A joint inside the path faces from its predecessor to its successor, so its ring halves
        // the bend; an end joint looks along its only neighbour's stretch. Neighbours must differ
        // in position to give a direction.
        const Vec3 before = joints[i > 0 ? i - 1 : i].Position,
                   after = joints[std::min(i + 1, joints.size() - 1)].Position;
        const Quat along = Engine::LookRotation(after - before, Vec3(0, 0, 1));
        auto& ring = corners.emplace_back();
        if (joints[i].Radius <= 0) {
            ring.push_back(joints[i].Position);
            continue;
        }
        for (int corner = 0; corner < around; ++corner) {
            // Counted backwards, so that the ring runs around the path as Lathe's rings run around
            // y. Otherwise JoinRings would turn the faces inwards.
            const float angle = -(static_cast<float>(corner) + 0.5f) * 2 * Pi / static_cast<float>(around);
            ring.push_back(joints[i].Position + along * Vec3(std::sin(angle), std::cos(angle), 0) * joints[i].Radius);
        }
    }
    return JoinRings(corners);
}

Solid Cut(std::vector<Vec2> outline, float thickness) {
    Solid solid;
    const int count = static_cast<int>(outline.size());
    // The whole outline at -z comes first, then the one at +z, so corner i has its twin at i +
    // count.
    for (const float z : {-thickness / 2, thickness / 2}) {
        for (const Vec2& corner : outline)
            solid.Corners.push_back({corner, z});
    }
    for (const auto& triangle : Triangulate(outline)) {
        solid.Faces.push_back(triangle);
        // The far side is seen from behind, so its triangles go the other way round.
        solid.Faces.push_back({triangle[2] + count, triangle[1] + count, triangle[0] + count});
    }
    for (int i = 0; i < count; ++i) {
        const int next = (i + 1) % count;
        solid.Faces.push_back({next, i, i + count, next + count});
    }
    return solid;
}

}  // namespace Tavro::Models
