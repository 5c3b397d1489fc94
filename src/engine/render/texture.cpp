/*
 * Holds pictures in memory together with the range of rows that has changed since it was last
 * asked for. Paste writes pixels and widens that range; TakeChangedRows hands it over and leaves
 * an empty one.
 */
#include "engine/render/texture.h"

#include <algorithm>

namespace Tavro::Engine {

Asset<Texture> Texture::Target(int width, int height, std::string name) {
    auto target = ColourTarget(width, height, std::move(name));
    // Made as a colour target, since a depth texture made by Target would ask for a depth of its
    // own without end.
    target->_depth = ColourTarget(width, height);
    target->_depth->_isDepth = true;
    target->_depth->Filter = TextureFilter::Nearest;
    return target;
}

Asset<Texture> Texture::ColourTarget(int width, int height, std::string name) {
    auto target = std::make_shared<Texture>(Engine::Image{}, std::move(name));
    target->_image.Width = width;
    target->_image.Height = height;
    target->_isTarget = true;
    return target;
}

void Texture::Paste(const Engine::Image& part, int x, int y) {
    if (_isTarget) return;
    // These bounds count in the part's own pixels: at x = -3 its first three columns are skipped.
    const int left = std::max(0, -x), right = std::min(part.Width, Width() - x);
    const int bottom = std::max(0, -y), top = std::min(part.Height, Height() - y);
    if (left >= right || bottom >= top) return;
    for (int row = bottom; row < top; ++row)
        std::copy_n(&part.At(left, row), right - left, &_image.At(x + left, y + row));
    if (_changed.From >= _changed.To) {
        _changed = {y + bottom, y + top};
    } else {
        // One range must cover all pastes: rows 0 to 10 and 50 to 60 become 0 to 60.
        _changed = {std::min(_changed.From, y + bottom), std::max(_changed.To, y + top)};
    }
}

// Nothing is clipped here, so the rectangle must lie within the picture.
Image Texture::Cut(int x, int y, int width, int height) const {
    Engine::Image part(width, height);
    for (int row = 0; row < height; ++row)
        std::copy_n(&_image.At(x, y + row), width, &part.At(0, row));
    return part;
}

const Asset<Texture>& Texture::White() {
    static const auto white = std::make_shared<Texture>(Engine::Image(1, 1, {255, 255, 255}), "white");
    return white;
}

const Asset<Texture>& Texture::Clear() {
    static const auto clear = std::make_shared<Texture>(Engine::Image(1, 1), "clear");
    return clear;
}

Texture::Rows Texture::TakeChangedRows() const { return std::exchange(_changed, {}); }

}  // namespace Tavro::Engine
