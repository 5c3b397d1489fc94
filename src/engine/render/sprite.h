#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/render/texture.h"

namespace Tavro::Engine {

/// A part of a texture, shown as one picture.
struct Sprite {
    /// Makes one of a picture: on the shared pages, unless it is so large that it would only fill them.
    static Sprite Of(Image image, const std::string& name = {});

    Asset<Engine::Texture> Texture;
    Rect Uv{0, 0, 1, 1};  // its place in the texture, in texture coordinates
    Vec2 Size{0};         // in pixels
    Vec4 Border{0};       // left, bottom, right, top: what stays unstretched when it is sliced, in pixels
    Vec2 Pivot{0.5f, 0.5f};
    float PixelsPerUnit = 100;  // its size in the world

    /// What to draw in its place.
    struct Drawing {
        Asset<Engine::Texture> Texture;
        Rect Uv;
    };
    /// A texture that is shrunk while it is drawn gets rough edges, so there are smaller copies, each made at its first
    /// use. `scale` is how many pixels of the screen one of its own takes.
    Drawing At(float scale) const;
    /// The same of those that have been made.
    Drawing KnownAt(float scale) const;

    mutable std::map<int, Drawing> Smaller{};  // by size, the largest first
};

/// Fills textures with small pictures (sprites, glyphs), so that what is drawn together needs no change of texture.
class TextureAtlas {
public:
    explicit TextureAtlas(int pageSize = 2048) : _pageSize(pageSize) {}

    /// Finds room for the picture, on a new page if need be, with its edge repeated around it. Larger ones than a page
    /// get a texture of their own. The room is free again, and an empty page gone, with the last copy of the sprite's
    /// handle on the texture.
    Sprite Add(const Image& image);

    /// The one that the whole game shares; what draws with it can be drawn in one go.
    static TextureAtlas& Shared();

    std::vector<Asset<Texture>> Pages() const;
    bool Holds(const Sprite& sprite) const;

private:
    class Page;

    int _pageSize;
    std::vector<std::weak_ptr<Page>> _pages;
};

}  // namespace Tavro::Engine
