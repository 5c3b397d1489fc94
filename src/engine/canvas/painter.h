#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/render/triangle_batch.h"
#include "engine/text/glyph_cache.h"

namespace Tavro::Engine {

/// How the pixels of the screen lie on a batch.
struct PixelGrid {
    float PerUnit = 1;  // how many a unit of the batch takes, or takes in the pictures for it
    /// The pixel of the batch's origin; none when its axes don't run along the screen's.
    std::optional<Vec2> Origin;
};

/// What masks leave of a graphic, in the batch's space: what lies in the box and to the left of all edges.
struct Clipping {
    std::optional<Rect> Box;
    std::vector<std::array<Vec2, 2>> Edges;
};

/// Takes the triangles of one graphic after the other into a canvas's batch. Graphics draw in their own space.
class Painter {
public:
    struct Corner {
        Vec2 Place, Uv;
    };

    /// Where the grid has an origin, glyphs stand exactly on the screen's pixels.
    Painter(TriangleBatch& batch, const PixelGrid& grid) : _batch(batch), _grid(grid) {}

    /// Begins the next graphic; the tint multiplies all of its colours. Edges of the clipping must outlive its drawing.
    void Begin(const Mat4& toBatch, const Colour& tint, const Clipping& clip);

    void SetMaterial(const Asset<Material>& material) { _batch.SetMaterial(material); }
    /// Null is plain white.
    void SetTexture(const Asset<Texture>& texture) { _batch.SetTexture(texture); }
    void SetColour(const Colour& colour) { _colour = Colour32(colour * _tint); }

    void Quad(const Rect& place, const Rect& uv);
    /// A convex shape, its corners clockwise.
    void Shape(std::span<const Corner> corners);
    /// Where a glyph goes that is drawn at so many pixels for each unit of the graphic's space.
    struct Pen {
        Vec2 Place;
        int Part;      // of a pixel, see GlyphCache
        float Unit;    // the length of a pixel of its picture
        bool InBatch;  // place and length are the batch's, at a whole pixel
    };
    Pen PenAt(const Vec2& place, float pixelsPerUnit) const;
    void Glyph(const Pen& pen, const GlyphPicture& picture);

    /// Pixels on the screen, or in pictures for it, for a unit of the graphic's space.
    float PixelsPerUnit() const { return _scale * _grid.PerUnit; }

private:
    Vec3 ToBatch(const Vec2& place) const { return _origin + _right * place.x + _up * place.y; }
    /// A convex polygon in the batch's space, cut to the edges.
    void Polygon(std::vector<TriangleBatch::Vertex> corners);

    TriangleBatch& _batch;
    std::span<const std::array<Vec2, 2>> _edges;
    PixelGrid _grid;
    Vec3 _origin{0}, _right{1, 0, 0}, _up{0, 1, 0};
    float _scale = 1;
    bool _isPlain = true;  // neither turned nor stretched
    Colour _tint{1};
    Colour32 _colour{255, 255, 255};
};

}  // namespace Tavro::Engine
