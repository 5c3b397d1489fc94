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
    if (font->Face(face).IsColoured()) pen = 0;  // a picture is the same at each of them
    const Key key{font.get(), glyph, static_cast<uint16_t>(pixelsPerEm), face, static_cast<uint8_t>(pen), outlined};
    if (const auto found = _pictures.find(key); found != _pictures.end()) return found->second;
    if (std::find(_fonts.begin(), _fonts.end(), font) == _fonts.end()) _fonts.push_back(font);

    const GlyphBitmap bitmap = font->Face(face).Rasterise(glyph, pixelsPerEm, static_cast<float>(pen) / PensPerPixel,
                                                          outlined ? OutlineWidth : 0);
    GlyphPicture& made = _pictures[key];
    const auto& [width, height, pixels] = bitmap.Picture;
    if (pixels.empty()) return made;
    // With a clear pixel all around, so that its edge stays soft where it is drawn at another size.
    Image image(width + 2, height + 2, Colour32(255, 255, 255, 0));
    for (int y = 0; y < height; ++y)
        std::copy_n(&pixels[static_cast<size_t>(y * width)], width, &image.At(1, y + 1));
    const Sprite sprite = TextureAtlas::Shared().Add(image);
    made = {sprite.Texture, sprite.Uv,
            Rect{static_cast<float>(bitmap.Left - 1), static_cast<float>(bitmap.Bottom - 1),
                 static_cast<float>(image.Width), static_cast<float>(image.Height)},
            font->Face(face).IsColoured()};
    return made;
}

}  // namespace Tavro::Engine
