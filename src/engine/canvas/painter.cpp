/*
 * Brings the shapes and glyphs of graphics into a batch's space, cuts them to the mask edges and
 * adds them as triangles. Begin sets the transformation, tint and clipping that later calls use,
 * so it comes first for each graphic, and SetColour after it, since the tint is multiplied in
 * there. For text, PenAt finds the place and Glyph draws the picture at it.
 */
#include "engine/canvas/painter.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/mask.h"

namespace Tavro::Engine {

void Painter::Begin(const Mat4& toBatch, const Colour& tint, const Clipping& clip) {
    _right = Vec3(toBatch[0]);
    _up = Vec3(toBatch[1]);
    _origin = Vec3(toBatch[3]);
    _scale = std::max(glm::length(_right), glm::length(_up));  // what turns over is narrow, and no smaller
    const auto isPlain = [&](float along) { return std::abs(along - _scale) < 1e-3f * _scale; };
    // If x of one axis and y of the other make up the full scale, nothing is left for turning,
    // mirroring or stretching.
    _isPlain = isPlain(_right.x) && isPlain(_up.y);
    _tint = tint;
    _batch.SetMaterial(nullptr);
    _batch.SetTexture(nullptr);
    _batch.SetClip(clip.Box);
    _edges = clip.Edges;
}

void Painter::Quad(const Rect& place, const Rect& uv) {
    const std::array<TriangleBatch::Vertex, 4> corners{
        {{ToBatch({place.X, place.Y}), {uv.X, uv.Y}, _colour},
         {ToBatch({place.X, place.Top()}), {uv.X, uv.Top()}, _colour},
         {ToBatch({place.Right(), place.Top()}), {uv.Right(), uv.Top()}, _colour},
         {ToBatch({place.Right(), place.Y}), {uv.Right(), uv.Y}, _colour}}};
    if (_edges.empty()) return _batch.AddQuad(corners);
    Polygon({corners.begin(), corners.end()});
}

void Painter::Shape(std::span<const Corner> corners) {
    std::vector<TriangleBatch::Vertex> vertices;
    for (const Corner& corner : corners)
        vertices.push_back({ToBatch(corner.Place), corner.Uv, _colour});
    Polygon(std::move(vertices));
}

// Cuts the polygon by one edge after the other, each working on what the last one left. A side
// that crosses an edge gets a new corner there: with 3 inside and -1 outside, it lies 3 / 4 of the
// way along.
void Painter::Polygon(std::vector<TriangleBatch::Vertex> corners) {
    std::vector<TriangleBatch::Vertex> kept;
    for (const auto& [from, to] : _edges) {
        kept.clear();
        for (size_t i = 0; i < corners.size(); ++i) {
            const auto &a = corners[i], &b = corners[(i + 1) % corners.size()];
            const float insideA = LeftOf(from, to, Vec2(a.Position)), insideB = LeftOf(from, to, Vec2(b.Position));
            if (insideA >= 0) kept.push_back(a);
            if ((insideA >= 0) == (insideB >= 0)) continue;
            const float part = insideA / (insideA - insideB);
            kept.push_back({glm::mix(a.Position, b.Position, part), glm::mix(a.Uv, b.Uv, part), a.Colour});
        }
        corners.swap(kept);
    }
    std::vector<uint32_t> fan;
    // The corners fan out from the first, which needs a convex shape: four give 0 1 2 and 0 2 3.
    // Fewer than three give no triangle, and nothing is added.
    for (uint32_t i = 2; i < corners.size(); ++i)
        fan.insert(fan.end(), {0, i - 1, i});
    if (!fan.empty()) _batch.AddTriangles(corners, fan);
}

Painter::Pen Painter::PenAt(const Vec2& place, float pixelsPerUnit) const {
    // Snapping needs a picture drawn within 2% of the screen's resolution; otherwise the pen stays
    // in the graphic's own space.
    const bool exact = _grid.Origin && _isPlain && std::abs(PixelsPerUnit() - pixelsPerUnit) < 0.02f * PixelsPerUnit();
    if (!exact) return {.Place = place, .Part = 0, .Unit = 1 / pixelsPerUnit, .InBatch = false};
    const Vec2 stands = Vec2(ToBatch(place)) * _grid.PerUnit + *_grid.Origin;
    // Rounds to a part of a pixel before splitting off whole ones, so that rounding up carries
    // over. With four parts to a pixel, 10.9 becomes 44 parts: pixel 11, part 0.
    const float parts = std::round(stands.x * GlyphCache::PensPerPixel);
    const Vec2 pixel(std::floor(parts / GlyphCache::PensPerPixel), std::round(stands.y));
    return {.Place = (pixel - *_grid.Origin) / _grid.PerUnit,
            .Part = static_cast<int>(parts - pixel.x * GlyphCache::PensPerPixel),
            .Unit = 1 / _grid.PerUnit,
            .InBatch = true};
}

void Painter::Glyph(const Pen& pen, const GlyphPicture& picture) {
    const Rect place{pen.Place.x + picture.Place.X * pen.Unit, pen.Place.y + picture.Place.Y * pen.Unit,
                     picture.Place.Width * pen.Unit, picture.Place.Height * pen.Unit};
    _batch.SetTexture(picture.Texture);
    const Colour32 colour = _colour;
    // Coloured pictures keep their own colours and take only the alpha. The old colour is put back
    // below for the glyphs that follow.
    if (picture.IsColoured) _colour = {255, 255, 255, colour.A};
    if (pen.InBatch && !_edges.empty()) {
        // Quad expects the graphic's space, so the pen's place is taken back there. Offset and
        // scale are enough, because a pen is in the batch only when the graphic is plain.
        const Vec2 corner = (Vec2(place.X, place.Y) - Vec2(_origin)) / _scale;
        Quad({corner.x, corner.y, place.Width / _scale, place.Height / _scale}, picture.Uv);
    } else if (pen.InBatch) {
        _batch.AddQuad(place, picture.Uv, _colour, _origin.z);
    } else {
        Quad(place, picture.Uv);
    }
    _colour = colour;
}

}  // namespace Tavro::Engine
