#include "engine/render/sprite.h"

#include <sys/mman.h>

#include <algorithm>
#include <cmath>
#include <optional>

namespace Tavro::Engine {

namespace {

// Larger pictures are shown alone, rarely, or as smaller copies.
constexpr int LargestOnPages = 512;
constexpr size_t MostPixelsOnPages = 128'000;

// Sizes of smaller copies for each halving: what is left to the drawing is seen by nobody.
constexpr float StepsToHalf = 4;

int StepsDown(float scale) {
    return std::clamp(static_cast<int>(-std::log2(std::max(scale, 1e-3f)) * StepsToHalf), 0, 40);
}

Sprite Alone(Image image, const std::string& name) {
    const Vec2 size(image.Width, image.Height);
    return {.Texture = std::make_shared<Texture>(std::move(image), name), .Size = size};
}

// Around each picture its edge is repeated, so that smooth scaling never mixes in a neighbour.
constexpr int Margin = 1;

/// Asks for its memory in large pieces: the four thousand page faults of a plain picture can take several frames.
Image ClearPage(int size) {
    constexpr uintptr_t largePiece = 2 << 20;
    const size_t count = static_cast<size_t>(size) * static_cast<size_t>(size);
    Image page;
    page.Width = page.Height = size;
    page.Pixels.reserve(count);
    const auto start = reinterpret_cast<uintptr_t>(page.Pixels.data()), end = start + count * sizeof(Colour32);
    if (const uintptr_t first = (start / largePiece + 1) * largePiece; first < end)
        madvise(reinterpret_cast<void*>(first), end - first, MADV_HUGEPAGE);
    page.Pixels.resize(count);
    return page;
}

Image WithRepeatedEdge(const Image& image) {
    Image padded(image.Width + 2 * Margin, image.Height + 2 * Margin);
    for (int y = 0; y < padded.Height; ++y) {
        const Colour32* row = &image.At(0, std::clamp(y - Margin, 0, image.Height - 1));
        Colour32* to = std::fill_n(&padded.At(0, y), Margin, row[0]);
        to = std::copy_n(row, image.Width, to);
        std::fill_n(to, Margin, row[image.Width - 1]);
    }
    return padded;
}

}  // namespace

Sprite Sprite::Of(Image image, const std::string& name) {
    const bool isSmall =
        std::max(image.Width, image.Height) <= LargestOnPages && image.Pixels.size() <= MostPixelsOnPages;
    return isSmall ? TextureAtlas::Shared().Add(image) : Alone(std::move(image), name);
}

Sprite::Drawing Sprite::KnownAt(float scale) const {
    const int steps = StepsDown(scale);
    const auto next = Smaller.upper_bound(steps);
    if (next != Smaller.begin()) return std::prev(next)->second;
    // One a step too small will do for the moment: the own size may stand on a page that was never drawn, and a dialog
    // that pops up would bring all those pages at once.
    return next != Smaller.end() && next->first == steps + 1 ? next->second : Drawing{Texture, Uv};
}

Sprite::Drawing Sprite::At(float scale) const {
    const int steps = StepsDown(scale);
    if (steps == 0 || !Texture || Texture->IsTarget()) return {Texture, Uv};
    if (const auto known = Smaller.find(steps); known != Smaller.end()) return known->second;

    const Vec2 texture(Texture->Width(), Texture->Height());
    const glm::ivec2 corner(glm::round(Vec2(Uv.X, Uv.Y) * texture));
    const glm::ivec2 size(glm::round(Vec2(Uv.Width, Uv.Height) * texture));
    const glm::ivec2 smaller = glm::max(glm::ivec2(glm::ceil(Vec2(size) * std::exp2(-steps / StepsToHalf))), 1);
    const bool isAlone = size == glm::ivec2(texture);
    const Sprite made = Of(isAlone ? Texture->Image().Shrunk(smaller.x, smaller.y)
                                   : Texture->Cut(corner.x, corner.y, size.x, size.y).Shrunk(smaller.x, smaller.y));
    return Smaller[steps] = {made.Texture, made.Uv};
}

TextureAtlas& TextureAtlas::Shared() {
    // A page is made and uploaded within one frame, for which one of twice this side takes too long.
    static TextureAtlas atlas(1024);
    return atlas;
}

/// A texture that is filled from below with shelves, and each shelf from the left with pictures.
class TextureAtlas::Page {
public:
    explicit Page(int size) : Picture(ClearPage(size), "atlas") {}

    /// The lower left corner of room for a picture: on the lowest shelf that fits without wasting half its height, else
    /// on a new one.
    std::optional<glm::ivec2> Take(int width, int height) {
        std::optional<glm::ivec2> best;
        for (const auto& [bottom, shelf] : _shelves) {
            if (shelf.Height < height || shelf.Height > 2 * height) continue;
            if (best && _shelves[best->y].Height <= shelf.Height) continue;
            if (const auto left = FindGap(shelf.Widths, width, std::identity())) best = {*left, bottom};
        }
        if (!best) {
            const auto bottom = FindGap(_shelves, height, &Shelf::Height);
            if (!bottom) return std::nullopt;
            _shelves[*bottom].Height = height;
            best = {0, *bottom};
        }
        _shelves[best->y].Widths[best->x] = width;
        return best;
    }

    void GiveBack(glm::ivec2 corner) {
        auto& widths = _shelves[corner.y].Widths;
        widths.erase(corner.x);
        if (widths.empty()) _shelves.erase(corner.y);
    }

    Texture Picture;

private:
    struct Shelf {
        int Height = 0;
        std::map<int, int> Widths;  // of its pictures, by their left edge
    };

    /// Where the first free stretch of that length starts among those that are taken.
    template <class Taken, class LengthOf>
    std::optional<int> FindGap(const std::map<int, Taken>& taken, int length, LengthOf lengthOf) const {
        int free = 0;
        for (const auto& [start, stretch] : taken) {
            if (start - free >= length) return free;
            free = start + std::invoke(lengthOf, stretch);
        }
        return Picture.Width() - free >= length ? std::optional(free) : std::nullopt;
    }

    std::map<int, Shelf> _shelves;  // by their lower edge
};

std::vector<Asset<Texture>> TextureAtlas::Pages() const {
    std::vector<Asset<Texture>> textures;
    for (const auto& held : _pages) {
        if (const auto page = held.lock()) textures.emplace_back(page, &page->Picture);
    }
    return textures;
}

bool TextureAtlas::Holds(const Sprite& sprite) const {
    const auto pages = Pages();
    return std::find(pages.begin(), pages.end(), sprite.Texture) != pages.end();
}

Sprite TextureAtlas::Add(const Image& image) {
    const Vec2 size(image.Width, image.Height);
    const int width = image.Width + 2 * Margin, height = image.Height + 2 * Margin;
    if (image.Pixels.empty()) return {.Texture = Texture::White()};
    if (width > _pageSize || height > _pageSize) return Alone(image, {});

    std::erase_if(_pages, [](const auto& page) { return page.expired(); });
    std::shared_ptr<Page> page;
    std::optional<glm::ivec2> corner;
    for (size_t i = 0; !corner; ++i) {
        if (i == _pages.size()) _pages.push_back(page = std::make_shared<Page>(_pageSize));
        page = _pages[i].lock();
        corner = page->Take(width, height);
    }

    page->Picture.Paste(WithRepeatedEdge(image), corner->x, corner->y);
    const Vec2 from = Vec2(*corner + Margin) / static_cast<float>(_pageSize);
    const Vec2 part = size / static_cast<float>(_pageSize);
    return {.Texture = Asset<Texture>(
                &page->Picture, [page, at = *corner](Texture*) mutable { std::exchange(page, {})->GiveBack(at); }),
            .Uv = {from.x, from.y, part.x, part.y},
            .Size = size};
}

}  // namespace Tavro::Engine
