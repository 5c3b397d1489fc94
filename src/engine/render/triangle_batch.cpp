/*
 * Gathers triangles in one mesh, with a list of ranges that tell which indices share a material
 * and a texture. What is added passes through AddTriangles, which cuts it to the clip if there is
 * one, and then Emit, which writes it with the current material and texture. Append bypasses both
 * and copies the mesh and ranges of another batch.
 */
#include "engine/render/triangle_batch.h"

#include <algorithm>

namespace Tavro::Engine {

namespace {

using Vertex = TriangleBatch::Vertex;

Vertex Between(const Vertex& a, const Vertex& b, float t) {
    return {glm::mix(a.Position, b.Position, t), glm::mix(a.Uv, b.Uv, t),
            Colour32(glm::mix(a.Colour.ToColour(), b.Colour.ToColour(), t))};
}

/// Keeps the part of a polygon on the inner side of one edge of a rectangle.
std::vector<Vertex> CutAt(const std::vector<Vertex>& polygon, int axis, float limit, float side) {
    // Walks round the polygon, the last corner joined to the first. A side of 1 keeps what is
    // above the limit, -1 what is below; a corner right on it is kept.
    std::vector<Vertex> kept;
    for (size_t i = 0; i < polygon.size(); ++i) {
        const Vertex &a = polygon[i], &b = polygon[(i + 1) % polygon.size()];
        const float insideA = (a.Position[axis] - limit) * side, insideB = (b.Position[axis] - limit) * side;
        if (insideA >= 0) kept.push_back(a);
        // The signs differ here, so the divisor is never zero. With limit 10 and side 1, corners
        // at 4 and 12 give -6 and 2, so t is 0.75 and the new corner lies at 10.
        if ((insideA >= 0) != (insideB >= 0)) kept.push_back(Between(a, b, insideA / (insideA - insideB)));
    }
    return kept;
}

}  // namespace

void TriangleBatch::Clear() {
    _mesh.Clear();
    _ranges.clear();
    _material = nullptr;
    _texture = nullptr;
    _clip.reset();
}

void TriangleBatch::AddQuad(const Rect& place, const Rect& uv, Colour32 colour, float z) {
    AddQuad({{{{place.X, place.Y, z}, {uv.X, uv.Y}, colour},
              {{place.X, place.Top(), z}, {uv.X, uv.Top()}, colour},
              {{place.Right(), place.Top(), z}, {uv.Right(), uv.Top()}, colour},
              {{place.Right(), place.Y, z}, {uv.Right(), uv.Y}, colour}}});
}

void TriangleBatch::AddQuad(const std::array<Vertex, 4>& corners) {
    static constexpr std::array<uint32_t, 6> triangles{0, 1, 2, 0, 2, 3};
    AddTriangles(corners, triangles);
}

void TriangleBatch::AddTriangles(std::span<const Vertex> vertices, std::span<const uint32_t> triangles) {
    if (!_clip) {
        Emit(vertices, triangles);
        return;
    }
    const auto& clip = *_clip;
    const auto allInside = [&] {
        return std::all_of(vertices.begin(), vertices.end(), [&](const Vertex& vertex) {
            const Vec3& at = vertex.Position;
            return at.x >= clip.X && at.x <= clip.Right() && at.y >= clip.Y && at.y <= clip.Top();
        });
    };
    // What lies wholly inside goes on uncut, so its triangles keep sharing their corners.
    if (allInside()) {
        Emit(vertices, triangles);
        return;
    }
    // Each triangle is cut on its own by the four edges in turn. Each cut can add one corner, so
    // up to seven may come out, or none if it lies outside.
    for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
        std::vector<Vertex> polygon{vertices[triangles[i]], vertices[triangles[i + 1]], vertices[triangles[i + 2]]};
        polygon = CutAt(polygon, 0, clip.X, 1);
        polygon = CutAt(polygon, 0, clip.Right(), -1);
        polygon = CutAt(polygon, 1, clip.Y, 1);
        polygon = CutAt(polygon, 1, clip.Top(), -1);
        std::vector<uint32_t> fan;
        // The cut triangle stays convex, so a fan from its first corner fills it: five corners
        // give 0 1 2, 0 2 3 and 0 3 4. Fewer than three give nothing.
        for (uint32_t corner = 2; corner < polygon.size(); ++corner)
            fan.insert(fan.end(), {0, corner - 1, corner});
        if (!fan.empty()) Emit(polygon, fan);
    }
}

void TriangleBatch::Emit(std::span<const Vertex> vertices, std::span<const uint32_t> triangles) {
    auto& positions = _mesh.Positions.Write();
    auto& uv = _mesh.Uv.Write();
    auto& colours = _mesh.Colours.Write();
    auto& all = _mesh.Triangles.Write();

    // Only the last range may grow: joining an earlier one would change the order of drawing.
    if (_ranges.empty() || _ranges.back().Material != _material || _ranges.back().Texture != _texture)
        _ranges.push_back({_material, _texture, static_cast<uint32_t>(all.size()), 0});
    _ranges.back().Count += static_cast<uint32_t>(triangles.size());

    // Taken before the corners are added, as the given indices count from 0: after 8 corners,
    // index 2 becomes 10.
    const auto first = static_cast<uint32_t>(positions.size());
    for (const Vertex& vertex : vertices) {
        positions.push_back(vertex.Position);
        uv.push_back(vertex.Uv);
        colours.push_back(vertex.Colour);
    }
    for (const uint32_t index : triangles)
        all.push_back(first + index);
}

// The current material, texture and clip play no part here. The other batch must not be this one,
// as it is read while this one grows.
void TriangleBatch::Append(const TriangleBatch& other, const Mat4& matrix, const Asset<Material>& plain) {
    auto& positions = _mesh.Positions.Write();
    auto& all = _mesh.Triangles.Write();
    const auto first = static_cast<uint32_t>(positions.size());
    const auto firstIndex = static_cast<uint32_t>(all.size());
    for (const Vec3& position : other._mesh.Positions.Read())
        positions.push_back(Vec3(matrix * Vec4(position, 1)));
    const auto append = [](auto& to, const auto& from) { to.insert(to.end(), from.begin(), from.end()); };
    append(_mesh.Uv.Write(), other._mesh.Uv.Read());
    append(_mesh.Colours.Write(), other._mesh.Colours.Read());
    for (const uint32_t index : other._mesh.Triangles.Read())
        all.push_back(first + index);
    for (const Range& range : other._ranges) {
        const auto& material = range.Material ? range.Material : plain;
        if (!_ranges.empty() && _ranges.back().Material == material && _ranges.back().Texture == range.Texture) {
            _ranges.back().Count += range.Count;
        } else {
            // The range moves along with its indices: one that starts at 12 there starts at 42
            // here if 30 indices came before.
            _ranges.push_back({material, range.Texture, firstIndex + range.First, range.Count});
        }
    }
}

}  // namespace Tavro::Engine
