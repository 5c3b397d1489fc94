#include "engine/text/glyph_cache.h"

#include <algorithm>

namespace Tavro::Engine {

size_t GlyphCache::KeyHash::operator()(const Key& key) const {
    const uint64_t parts = (uint64_t{key.Glyph} << 24) ^ (uint64_t{key.Pixels} << 8) ^ (uint64_t{key.Pen} << 6) ^
                           (uint64_t{key.Outlined} << 5) ^ key.Face;
    return std::hash<uint64_t>()(parts * 0x9E3779B97F4A7C15u ^ reinterpret_cast<uintptr_t>(key.Of));
}

const GlyphPicture& GlyphCache::Get(const std::shared_ptr<Font>& font, uint8_t face, uint32_t glyph, int pixelsPerEm,
                                    int pen, bool outlined) {
    const Key key{font.get(), glyph, static_cast<uint16_t>(pixelsPerEm), face, static_cast<uint8_t>(pen), outlined};
    if (const auto found = _pictures.find(key); found != _pictures.end()) return found->second;
    if (std::find(_fonts.begin(), _fonts.end(), font) == _fonts.end()) _fonts.push_back(font);

    const GlyphBitmap bitmap = font->Face(face).Rasterise(glyph, pixelsPerEm, static_cast<float>(pen) / PensPerPixel,
                                                          outlined ? OutlineWidth : 0);
    GlyphPicture& made = _pictures[key];
    if (bitmap.Width == 0) return made;
    // With a clear pixel all around, so that its edge stays soft where it is drawn at another size.
    Image image(bitmap.Width + 2, bitmap.Height + 2, Colour32(255, 255, 255, 0));
    for (int y = 0; y < bitmap.Height; ++y) {
        const size_t row = static_cast<size_t>((bitmap.Height - 1 - y) * bitmap.Width);
        for (int x = 0; x < bitmap.Width; ++x)
            image.At(x + 1, y + 1).A = bitmap.Coverage[row + static_cast<size_t>(x)];
    }
    const Sprite sprite = TextureAtlas::Shared().Add(image);
    made = {sprite.Texture, sprite.Uv,
            Rect{static_cast<float>(bitmap.Left - 1), static_cast<float>(bitmap.Top - bitmap.Height - 1),
                 static_cast<float>(image.Width), static_cast<float>(image.Height)}};
    return made;
}

}  // namespace Tavro::Engine
