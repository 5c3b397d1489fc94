#include "engine/render/sprite.h"

#include <algorithm>
#include <cmath>

namespace Tavro::Engine {

namespace {

// Larger pictures are shown alone or rarely.
constexpr int LargestOnPages = 512;

// Sizes of smaller copies for each halving: what is left to the drawing is seen by nobody.
constexpr float StepsToHalf = 4;

int StepsDown(float scale) {
    return std::clamp(static_cast<int>(-std::log2(std::max(scale, 1e-3f)) * StepsToHalf), 0, 40);
}

Sprite Alone(const Image& image, const std::string& name) {
    return {.Texture = std::make_shared<Texture>(image, name), .Size = {image.Width, image.Height}};
}

// Around each picture its edge is repeated, so that smooth scaling never mixes in a neighbour.
constexpr int Margin = 1;

Image WithRepeatedEdge(const Image& image) {
    Image padded(image.Width + 2 * Margin, image.Height + 2 * Margin);
    for (int y = 0; y < padded.Height; ++y) {
        for (int x = 0; x < padded.Width; ++x) {
            padded.At(x, y) =
                image.At(std::clamp(x - Margin, 0, image.Width - 1), std::clamp(y - Margin, 0, image.Height - 1));
        }
    }
    return padded;
}

}  // namespace

Sprite Sprite::Of(const Image& image, const std::string& name) {
    return std::max(image.Width, image.Height) <= LargestOnPages ? TextureAtlas::Shared().Add(image)
                                                                 : Alone(image, name);
}

Sprite::Drawing Sprite::KnownAt(float scale) const {
    const auto next = Smaller.upper_bound(StepsDown(scale));
    return next == Smaller.begin() ? Drawing{Texture, Uv} : std::prev(next)->second;
}

Sprite::Drawing Sprite::At(float scale) const {
    const int steps = StepsDown(scale);
    if (steps == 0 || !Texture || Texture->IsTarget()) return {Texture, Uv};
    if (const auto known = Smaller.find(steps); known != Smaller.end()) return known->second;

    const Vec2 texture(Texture->Width(), Texture->Height());
    const glm::ivec2 corner(glm::round(Vec2(Uv.X, Uv.Y) * texture));
    const glm::ivec2 size(glm::round(Vec2(Uv.Width, Uv.Height) * texture));
    const glm::ivec2 smaller = glm::max(glm::ivec2(glm::ceil(Vec2(size) * std::exp2(-steps / StepsToHalf))), 1);
    const Image image = Texture->Cut(corner.x, corner.y, size.x, size.y).Shrunk(smaller.x, smaller.y);
    // What is freed with its last handle leaves nothing on the pages, which never get their room back.
    const Sprite made = TextureAtlas::Shared().Holds(*this) ? TextureAtlas::Shared().Add(image) : Alone(image, {});
    return Smaller[steps] = {made.Texture, made.Uv};
}

TextureAtlas& TextureAtlas::Shared() {
    static TextureAtlas atlas;
    return atlas;
}

bool TextureAtlas::Holds(const Sprite& sprite) const {
    return std::find(_pages.begin(), _pages.end(), sprite.Texture) != _pages.end();
}

Sprite TextureAtlas::Add(const Image& image) {
    const Vec2 size(image.Width, image.Height);
    const int width = image.Width + 2 * Margin, height = image.Height + 2 * Margin;
    if (image.Pixels.empty()) return {.Texture = Texture::White()};
    if (width > _pageSize || height > _pageSize) return Alone(image, {});

    // The lowest shelf that fits without wasting half its height; else a new shelf, on a new page if need be.
    Shelf* best = nullptr;
    for (Shelf& shelf : _shelves) {
        if (shelf.Height < height || shelf.Height > 2 * height || shelf.Used + width > _pageSize) continue;
        if (!best || shelf.Height < best->Height) best = &shelf;
    }
    if (!best) {
        if (_pages.empty() || _filled.back() + height > _pageSize) {
            _pages.push_back(
                std::make_shared<Texture>(Image(_pageSize, _pageSize), "atlas " + std::to_string(_pages.size())));
            _filled.push_back(0);
        }
        _shelves.push_back({_pages.size() - 1, _filled.back(), height, 0});
        _filled.back() += height;
        best = &_shelves.back();
    }

    const auto& page = _pages[best->Page];
    const int x = best->Used, y = best->Bottom;
    best->Used += width;
    page->Paste(WithRepeatedEdge(image), x, y);
    const float pixel = 1.0f / static_cast<float>(_pageSize);
    return {.Texture = page,
            .Uv = {static_cast<float>(x + Margin) * pixel, static_cast<float>(y + Margin) * pixel, size.x * pixel,
                   size.y * pixel},
            .Size = size};
}

}  // namespace Tavro::Engine
