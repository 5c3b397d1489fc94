/*
 * Turns a sprite or a texture into quads and shapes for a painter. CanvasImage::Paint widens the
 * rectangle by the reach, chooses the form by the kind and leaves the rest to a helper for that
 * form. Where a sprite with a size is drawn, SetDrawing first picks the texture for the present
 * scale and returns the uv rectangle that the helper cuts up. Setters that alter the picture call
 * Changed to have it painted again.
 */
#include "engine/canvas/canvas_image.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <utility>

#include "engine/canvas/layout_queue.h"
#include "engine/canvas/painter.h"
#include "engine/canvas/slicing.h"

namespace Tavro::Engine {

namespace {

constexpr float spritePixelsPerUnit = 100;  // a sprite of this density has its own size on a canvas

// A sprite with 200 pixels per unit gets 100 / 200 = 0.5, so 64 of its pixels span 32 canvas
// units.
float UnitsPerPixel(const Sprite& sprite) { return spritePixelsPerUnit / sprite.PixelsPerUnit; }

}  // namespace

// Borders that do not fit are shrunk, by the same factor in both directions so that corners keep
// their shape. At a density of 100, borders of 30 on the left and right need 60 units; in a place
// 30 wide the factor is 30 / 60, a border pixel takes 0.5 units, and the two borders just meet.
float UnitsPerBorderPixel(const Sprite& sprite, const Rect& place) {
    const float unit = UnitsPerPixel(sprite);
    const Vec2 edges = Vec2(sprite.Border.x + sprite.Border.z, sprite.Border.y + sprite.Border.w) * unit;
    return unit * std::min({1.0f, edges.x > 0 ? place.Width / edges.x : 1, edges.y > 0 ? place.Height / edges.y : 1});
}

void CanvasImage::Describe(Type<CanvasImage>& type) {
    type.Inherit<Graphic>();
    type.Field("sprite", &CanvasImage::_sprite);
    type.Field("reach", &CanvasImage::_reach);
    type.Field("kind", &CanvasImage::_kind);
    type.Field("keepsAspect", &CanvasImage::_keepsAspect);
    type.Field("method", &CanvasImage::_method);
    type.Field("origin", &CanvasImage::_origin);
    type.Field("clockwise", &CanvasImage::_clockwise);
    type.Field("amount", &CanvasImage::_amount);
    type.Animate("amount", &CanvasImage::FillAmount, &CanvasImage::SetFillAmount);
    type.Operation("SetFillAmount", &CanvasImage::SetFillAmount);
}

void CanvasImage::SetSprite(Asset<Engine::Sprite> sprite) {
    if (sprite == _sprite) return;
    _sprite = std::move(sprite);
    Changed();
    RequestLayout(Object());
}

void CanvasImage::SetOverrideSprite(Asset<Engine::Sprite> sprite) {
    _override = std::move(sprite);
    Changed();
}

void CanvasImage::SetNativeSize() {
    if (const auto& sprite = ShownSprite()) Rectangle().SetSize(sprite->Size * UnitsPerPixel(*sprite));
}

void CanvasImage::SetKind(ImageKind kind) {
    _kind = kind;
    Changed();
}

void CanvasImage::SetKeepsAspect(bool keeps) {
    _keepsAspect = keeps;
    Changed();
}

void CanvasImage::SetFill(FillMethod method, int origin, bool clockwise) {
    _method = method;
    _origin = origin;
    _clockwise = clockwise;
    Changed();
}

void CanvasImage::SetFillAmount(float amount) {
    // Clamped before it is compared, so that an animation running on beyond 1 does not cause a new
    // painting each time.
    amount = std::clamp(amount, 0.0f, 1.0f);
    if (amount == _amount) return;
    _amount = amount;
    Changed();
}

LayoutSize CanvasImage::DesiredSize(Axis axis) const {
    const auto& sprite = ShownSprite();
    if (!sprite || _kind == ImageKind::Tiled || _kind == ImageKind::Cover) return {};
    const int i = Index(axis);
    // Borders and reach list the low sides first and then the high ones, so i and i + 2 are the
    // two ends of one axis.
    const float edges = (sprite->Border[i] + sprite->Border[i + 2]) * UnitsPerPixel(*sprite);
    const bool isSliced = _kind == ImageKind::Sliced && sprite->Border != Vec4(0);
    // A sliced image asks only for its borders, since its middle may shrink to nothing.
    const float drawn = isSliced ? edges : sprite->Size[i] * UnitsPerPixel(*sprite);
    // Drawn adds the reach again, so it is taken off here: a picture 100 wide that reaches 10
    // beyond each side prefers a rectangle of 80.
    return {.Preferred = std::max(0.0f, drawn - _reach[i] - _reach[i + 2])};
}

Rect CanvasImage::FittedIn(const Rect& place) const {
    const auto& sprite = ShownSprite();
    if (!_keepsAspect || !sprite || sprite->Size.x <= 0 || sprite->Size.y <= 0) return place;
    // The smaller ratio keeps the whole sprite inside. One of 200 by 100 in a place of 100 by 100
    // gets a scale of 0.5 and becomes 100 by 50, with 25 left free above and below.
    const float scale = std::min(place.Width / sprite->Size.x, place.Height / sprite->Size.y);
    const Vec2 size = sprite->Size * scale;
    return {place.Center().x - size.x / 2, place.Center().y - size.y / 2, size.x, size.y};
}

Rect CanvasImage::Drawn(const Rect& place) const {
    return {place.X - _reach.x, place.Y - _reach.y, place.Width + _reach.x + _reach.z,
            place.Height + _reach.y + _reach.w};
}

void CanvasImage::Paint(Painter& painter, const Rect& rectangle) {
    const Rect place = Drawn(rectangle);
    const auto& sprite = ShownSprite();
    Rect uv{0, 0, 1, 1};
    // A sliced image whose sprite has no borders falls through and is stretched like a simple one.
    if (_kind == ImageKind::Sliced && sprite && sprite->Border != Vec4(0)) {
        PaintSliced(painter, place, *sprite);
        return;
    }
    if (sprite && sprite->Size.x > 0 && sprite->Size.y > 0) {
        if (_kind == ImageKind::Tiled) return PaintTiled(painter, place, *sprite);
        if (_kind == ImageKind::Cover) return PaintCover(painter, place, *sprite);
        const Rect fitted = FittedIn(place);
        // When the sprite is stretched unevenly the larger ratio counts, so that the drawing is
        // fine enough for both directions.
        const float scale = std::max(fitted.Width / sprite->Size.x, fitted.Height / sprite->Size.y);
        uv = SetDrawing(painter, *sprite, scale);
    }
    if (_kind == ImageKind::Filled && _amount < 1) {
        PaintFilled(painter, FittedIn(place), uv);
    } else {
        painter.Quad(FittedIn(place), uv);
    }
}

Rect CanvasImage::SetDrawing(Painter& painter, const Engine::Sprite& sprite, float unitsPerPixel) {
    // From here on the scale is in screen pixels for each pixel of the sprite.
    const float scale = unitsPerPixel * painter.PixelsPerUnit();
    // While it grows or shrinks from frame to frame it takes what there is, and its own size when it rests.
    const float before = std::exchange(_scaleBefore, scale);
    // The first painting finds 0 and counts as rest. Later ones may differ by less than a
    // thousandth: 2.0 after 2.001 rests, 2.0 after 2.1 does not.
    const bool rests = before == 0 || std::abs(scale - before) < 1e-3f * scale;
    const auto drawing = rests ? sprite.At(scale) : sprite.KnownAt(scale);
    // Asks for one more painting, in which a scale that has stopped compares equal and gets a
    // drawing of its own size. Without it the one taken in passing would stay.
    if (!rests) Changed();
    painter.SetTexture(drawing.Texture);
    return drawing.Uv;
}

void CanvasImage::PaintSliced(Painter& painter, const Rect& place, const Engine::Sprite& sprite) {
    const float unit = UnitsPerBorderPixel(sprite, place);
    const Rect uv = SetDrawing(painter, sprite, unit);

    // In each direction: where the four lines between the nine parts stand on the canvas and in the texture.
    const auto lines = [&](int axis, float from, float length, float uvFrom, float uvLength) {
        // Borders are counted in sprite pixels; unit turns them into canvas units and uvPixel into
        // a share of the texture. For a length of 100, borders of 10 and a unit of 1 the lines
        // stand at 0, 10, 90 and 100; in a sprite 40 wide that has the whole texture they stand at
        // 0, 0.25, 0.75 and 1.
        const float low = sprite.Border[axis] * unit, high = sprite.Border[axis + 2] * unit;
        const float uvPixel = uvLength / sprite.Size[axis];
        return std::array<Vec2, 4>{Vec2(from, uvFrom), Vec2(from + low, uvFrom + sprite.Border[axis] * uvPixel),
                                   Vec2(from + length - high, uvFrom + uvLength - sprite.Border[axis + 2] * uvPixel),
                                   Vec2(from + length, uvFrom + uvLength)};
    };
    const auto columns = lines(0, place.X, place.Width, uv.X, uv.Width);
    const auto rows = lines(1, place.Y, place.Height, uv.Y, uv.Height);
    for (size_t row = 0; row < 3; ++row) {
        for (size_t column = 0; column < 3; ++column) {
            const Vec2 x = columns[column], toX = columns[column + 1], y = rows[row], toY = rows[row + 1];
            // A side without a border, or two borders that meet in the middle, leaves parts
            // without an area.
            if (toX.x <= x.x || toY.x <= y.x) continue;
            painter.Quad({x.x, y.x, toX.x - x.x, toY.x - y.x}, {x.y, y.y, toX.y - x.y, toY.y - y.y});
        }
    }
}

void CanvasImage::PaintTiled(Painter& painter, const Rect& place, const Engine::Sprite& sprite) {
    // Paint lets only sprites with a positive size come here; with a tile of zero the loops below
    // would not advance.
    const Vec2 tile = sprite.Size * UnitsPerPixel(sprite);
    const Rect uv = SetDrawing(painter, sprite, UnitsPerPixel(sprite));
    const Vec2 uvPerUnit = Vec2(uv.Width, uv.Height) / tile;
    // Starts a whole number of tiles left of the centre, at or beyond the left edge, so that a
    // seam falls on the middle. With a width of 100 and tiles of 30 that is ceil(50 / 30) = 2
    // tiles, or 60 units, and the first tile loses its left 10.
    const float first = place.Center().x - std::ceil(place.Width / 2 / tile.x) * tile.x;
    for (float top = place.Top(); top > place.Y; top -= tile.y) {
        // Rows go down from the upper edge and the last takes what is left: a height of 70 with
        // tiles of 30 gives 30, 30 and 10. Its uv is measured from the top, so the lower part of
        // the tile is cut off.
        const float height = std::min(tile.y, top - place.Y);
        for (float left = first; left < place.Right(); left += tile.x) {
            const float from = std::max(left, place.X), width = std::min(left + tile.x, place.Right()) - from;
            painter.Quad({from, top - height, width, height},
                         {uv.X + (from - left) * uvPerUnit.x, uv.Top() - height * uvPerUnit.y, width * uvPerUnit.x,
                          height * uvPerUnit.y});
        }
    }
}

void CanvasImage::PaintCover(Painter& painter, const Rect& place, const Engine::Sprite& sprite) {
    const float scale = std::max(place.Width / sprite.Size.x, place.Height / sprite.Size.y);
    // An empty place would otherwise lead to a division by zero below.
    if (scale <= 0) return;
    const Rect uv = SetDrawing(painter, sprite, scale);
    // The share of the sprite that fits into the place. One of 200 by 100 covering 100 by 100 has
    // a scale of 1 and shows half of its width; with a pivot of 0.5 a quarter is cut off on either
    // side.
    const Vec2 whole(uv.Width, uv.Height), shown = whole * Vec2(place.Width, place.Height) / (sprite.Size * scale);
    const Vec2 corner = Vec2(uv.X, uv.Y) + (whole - shown) * sprite.Pivot;  // its pivot stays in sight
    painter.Quad(place, {corner.x, corner.y, shown.x, shown.y});
}

void CanvasImage::PaintFilled(Painter& painter, const Rect& place, const Rect& uv) const {
    if (_amount <= 0) return;
    if (_method == FillMethod::Radial360) {
        PaintRadial(painter, place, uv);
        return;
    }
    // The rectangle and its uv are cut by the same share, so the picture is uncovered and not
    // squeezed. With origin 1 both are moved to the far end, which is right or top.
    Rect filled = place, shown = uv;
    if (_method == FillMethod::Horizontal) {
        filled.Width *= _amount;
        shown.Width *= _amount;
        if (_origin == 1) {
            filled.X = place.Right() - filled.Width;
            shown.X = uv.Right() - shown.Width;
        }
    } else {
        filled.Height *= _amount;
        shown.Height *= _amount;
        if (_origin == 1) {
            filled.Y = place.Top() - filled.Height;
            shown.Y = uv.Top() - shown.Height;
        }
    }
    painter.Quad(filled, shown);
}

void CanvasImage::PaintRadial(Painter& painter, const Rect& place, const Rect& uv) const {
    // Angles run clockwise from the top, in eighths of a turn; the edge of a square is met at each of them.
    const auto edge = [](float eighths) {
        // Dividing by the larger part pushes a point of the circle out to the square from -1 to 1.
        // At one eighth sine and cosine are equal, and the corner (1, 1) comes out.
        const float angle = eighths * std::numbers::pi_v<float> / 4;
        const Vec2 direction(std::sin(angle), std::cos(angle));
        return direction / std::max(std::abs(direction.x), std::abs(direction.y));
    };
    const auto corner = [&](const Vec2& at) {  // from -1 to 1 across the rectangle
        const Vec2 part = at * 0.5f + 0.5f;
        return Painter::Corner{{place.X + part.x * place.Width, place.Y + part.y * place.Height},
                               {uv.X + part.x * uv.Width, uv.Y + part.y * uv.Height}};
    };
    constexpr std::array<float, 4> starts = {4, 2, 0, 6};  // bottom, right, top, left
    // The mask keeps the index within the four entries, whatever the origin is.
    const float start = starts[static_cast<size_t>(_origin & 3)];
    // The walk below goes clockwise in both cases, so the other direction only moves its start
    // back: a quarter from the top runs from 0 to 2, or from -2 to 0.
    const float from = _clockwise ? start : start - 8 * _amount;
    const float to = from + 8 * _amount;

    // Triangles around the middle, one for each part of the edge between corners.
    float at = from;
    while (at < to - 1e-4f) {
        // Corners lie at the odd eighths, and this finds the next one: 0 leads to 1, and 1 to 3
        // unless the end comes first. A triangle reaching past a corner would cut it off. The
        // small addition keeps an angle rounded to just below a corner from finding that same
        // corner again.
        const float next = std::min(to, 2 * std::floor((at + 1) / 2 + 1e-4f) + 1);
        const std::array<Painter::Corner, 3> part = {corner({0, 0}), corner(edge(at)), corner(edge(next))};
        painter.Shape(part);
        at = next;
    }
}

// ---- Textures

void RawImage::Describe(Type<RawImage>& type) {
    type.Inherit<Graphic>();
    type.Field("texture", &RawImage::_texture);
}

void RawImage::SetTexture(Asset<Engine::Texture> texture) {
    _texture = std::move(texture);
    Changed();
}

void RawImage::SetNativeSize() {
    // One texel takes one canvas unit; unlike for sprites, no density comes in.
    if (_texture) Rectangle().SetSize(Vec2(_uv.Width, _uv.Height) * Vec2(_texture->Width(), _texture->Height()));
}

void RawImage::Paint(Painter& painter, const Rect& place) {
    painter.SetTexture(_texture);
    painter.Quad(place, _uv);
}

}  // namespace Tavro::Engine
