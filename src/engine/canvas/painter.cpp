#include "engine/canvas/painter.h"

#include <cmath>

namespace Tavro::Engine {

void Painter::Begin(const Mat4& toBatch, const Colour& tint, const std::optional<Rect>& clip) {
    _right = Vec3(toBatch[0]);
    _up = Vec3(toBatch[1]);
    _origin = Vec3(toBatch[3]);
    _scale = glm::length(_right);
    const auto isPlain = [&](float along) { return std::abs(along - _scale) < 1e-3f * _scale; };
    _isPlain = isPlain(_right.x) && isPlain(_up.y);
    _tint = tint;
    _batch.SetMaterial(nullptr);
    _batch.SetTexture(nullptr);
    _batch.SetClip(clip);
}

void Painter::Quad(const Rect& place, const Rect& uv) {
    _batch.AddQuad({{{ToBatch({place.X, place.Y}), {uv.X, uv.Y}, _colour},
                     {ToBatch({place.X, place.Top()}), {uv.X, uv.Top()}, _colour},
                     {ToBatch({place.Right(), place.Top()}), {uv.Right(), uv.Top()}, _colour},
                     {ToBatch({place.Right(), place.Y}), {uv.Right(), uv.Y}, _colour}}});
}

void Painter::Shape(std::span<const Corner> corners) {
    std::vector<TriangleBatch::Vertex> vertices;
    std::vector<uint32_t> triangles;
    for (uint32_t i = 0; i < corners.size(); ++i) {
        vertices.push_back({ToBatch(corners[i].Place), corners[i].Uv, _colour});
        if (i >= 2) triangles.insert(triangles.end(), {0, i - 1, i});
    }
    _batch.AddTriangles(vertices, triangles);
}

Painter::Pen Painter::PenAt(const Vec2& place, float pixelsPerUnit) const {
    const bool exact = _grid.Origin && _isPlain && std::abs(PixelsPerUnit() - pixelsPerUnit) < 0.02f * PixelsPerUnit();
    if (!exact) return {.Place = place, .Part = 0, .Unit = 1 / pixelsPerUnit, .InBatch = false};
    const Vec2 stands = Vec2(ToBatch(place)) * _grid.PerUnit + *_grid.Origin;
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
    if (pen.InBatch) {
        _batch.AddQuad(place, picture.Uv, _colour, _origin.z);
    } else {
        Quad(place, picture.Uv);
    }
}

}  // namespace Tavro::Engine
