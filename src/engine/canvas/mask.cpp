/*
 * Turns a sprite's opaque pixels into a convex outline and lays it over a rectangle. TraceOutline
 * works once in parts of the sprite from 0 to 1; OutlineIn keeps that result and stretches it anew
 * for each rectangle, borders apart.
 */
#include "engine/canvas/mask.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "engine/canvas/slicing.h"

namespace Tavro::Engine {

namespace {

/// Lays straight edges against the opaque pixels from all around; the corners are where neighbours meet.
std::vector<Vec2> TraceOutline(const Sprite& sprite) {
    constexpr size_t edges = 32;
    const Image& pixels = sprite.Texture->Image();
    const Vec2 page(pixels.Width, pixels.Height);
    const glm::ivec2 corner(glm::round(Vec2(sprite.Uv.X, sprite.Uv.Y) * page));
    const glm::ivec2 size(glm::round(Vec2(sprite.Uv.Width, sprite.Uv.Height) * page));

    // The outermost opaque pixels of a row are enough for a convex shape. Alpha from 128 counts as
    // opaque, and rows without such a pixel add nothing.
    std::vector<Vec2> ends;  // of each row
    for (int y = 0; y < size.y; ++y) {
        const auto isClear = [&](int x) { return pixels.At(corner.x + x, corner.y + y).A < 128; };
        int left = 0, right = size.x;
        while (left < right && isClear(left))
            ++left;
        while (left < right && isClear(right - 1))
            --right;
        if (left == right) continue;
        for (const int x : {left, right})
            ends.push_back(Vec2(x, static_cast<float>(y) + 0.5f) / Vec2(size));
    }
    if (ends.empty()) return {};

    std::array<Vec3, edges> lines;  // the normal, and how far the shape reaches along it
    for (size_t i = 0; i < edges; ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / edges;
        // Any point between 0 and 1 reaches further than -2 along a normal, so the first one
        // replaces it.
        lines[i] = {std::cos(angle), std::sin(angle), -2};
        for (const Vec2& end : ends)
            lines[i].z = std::max(lines[i].z, glm::dot(Vec2(lines[i]), end));
    }
    std::vector<Vec2> outline;
    for (size_t i = 0; i < edges; ++i) {
        const Vec3 met = glm::cross(lines[i], lines[(i + 1) % edges]);
        // The cross product of two lines gives their meeting point with its sign turned: (1, 0, 1)
        // and (0, 1, 1) give (-1, -1, 1), hence the point (1, 1).
        const Vec2 point = -Vec2(met) / met.z;
        const auto isKnown = [&](const Vec2& other) { return glm::distance(other, point) < 1e-3f; };
        // Many edges can touch the same corner, which should appear only once.
        if (std::ranges::none_of(outline, isKnown)) outline.push_back(point);
    }
    return outline;
}

}  // namespace

void Mask::Describe(Type<Mask>& type) { type.Field("shape", &Mask::_shape); }

std::vector<Vec2> Mask::OutlineIn(const Rect& place) const {
    if (_outline.empty() && _shape && _shape->Texture && !_shape->Texture->IsTarget()) _outline = TraceOutline(*_shape);
    if (_outline.empty()) return {};
    const float unit = UnitsPerBorderPixel(*_shape, place);
    // Borders keep their scale and only the middle stretches. For size 100, borders of 20, unit 1
    // and length 300, pixel 10 lands at 10, pixel 90 at 290 and pixel 50 at 150. The lower limit
    // of 1 avoids dividing by zero when the borders leave no middle.
    const auto along = [&](int axis, float part, float from, float length) {
        const float size = _shape->Size[axis], pixel = part * size;
        const float low = _shape->Border[axis], high = _shape->Border[axis + 2];
        if (pixel < low) return from + pixel * unit;
        if (pixel > size - high) return from + length - (size - pixel) * unit;
        return from + glm::mix(low * unit, length - high * unit, (pixel - low) / std::max(size - low - high, 1.0f));
    };
    std::vector<Vec2> outline;
    for (const Vec2& part : _outline)
        outline.push_back({along(0, part.x, place.X, place.Width), along(1, part.y, place.Y, place.Height)});
    return outline;
}

}  // namespace Tavro::Engine
