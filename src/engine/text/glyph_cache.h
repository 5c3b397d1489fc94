#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/render/sprite.h"
#include "engine/text/font.h"

namespace Tavro::Engine {

/// A glyph's picture in a texture. That of a blank has no texture.
struct GlyphPicture {
    Asset<Engine::Texture> Texture;
    Rect Uv;
    Rect Place;  // in pixels, from the pen
    bool IsColoured = false;
};

/// Draws each glyph once for a size in pixels, into the texture that sprites share.
class GlyphCache {
public:
    /// Pens stand at whole pixels or at one of the places between them, so that letters keep their distances.
    static constexpr int PensPerPixel = 4;
    /// How much wider an outlined glyph is all around, in ems.
    static constexpr float OutlineWidth = 0.1f;

    const GlyphPicture& Get(const std::shared_ptr<Font>& font, uint8_t face, uint32_t glyph, int pixelsPerEm,
                            int pen = 0, bool outlined = false);

private:
    struct Key {
        const Font* Of;
        uint32_t Glyph;
        uint16_t Pixels;
        uint8_t Face;
        uint8_t Pen;
        bool Outlined;
        bool operator==(const Key&) const = default;
    };
    struct KeyHash {
        size_t operator()(const Key& key) const;
    };

    std::unordered_map<Key, GlyphPicture, KeyHash> _pictures;
    std::vector<std::shared_ptr<Font>> _fonts;  // held, so that an address stays one font's
};

}  // namespace Tavro::Engine
