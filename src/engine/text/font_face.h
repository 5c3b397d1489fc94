#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/image.h"

namespace Tavro::Engine {

/// One glyph of a shaped text. Lengths are in ems, so one shaping serves every size.
struct ShapedGlyph {
    uint32_t Glyph = 0;    // its number in the face
    uint32_t Cluster = 0;  // the byte of the text that it begins at
    float Advance = 0;
    float OffsetX = 0, OffsetY = 0;
    uint8_t Face = 0;  // which face of the font
};

/// A glyph drawn at some size: white, or in its own colours as emoji are. That of a blank has no pixels.
struct GlyphBitmap {
    Image Picture;
    int Left = 0, Bottom = 0;  // of the picture, from the pen
};

/// One font file: which characters it has, how they are shaped, and their pictures at any size.
class FontFace {
public:
    /// `index` chooses a face of a collection. With a `digitSpace`, a part of an em, every digit has just that room on
    /// both sides of its ink, for faces that space their digits badly. `embolden` thickens its strokes by that
    /// part of an em. Null when the file is missing or no font.
    static std::unique_ptr<FontFace> Open(const std::string& path, int index = 0, float digitSpace = 0,
                                          float embolden = 0);
    ~FontFace();

    bool Has(char32_t character) const;
    /// Its glyphs are pictures with colours of their own, which take neither the text's nor an outline.
    bool IsColoured() const;
    /// The unkerned advance in ems; 0 for a character that it doesn't have.
    float Advance(char32_t character) const;
    /// Appends the glyphs of a part of a text. `language` chooses among regional forms: "ja", "zh-Hant".
    void Shape(std::string_view text, size_t from, size_t length, const char* language,
               std::vector<ShapedGlyph>& glyphs) const;
    /// `shift` is the part of a pixel by which the pen stands to the right of one. `outline` widens the glyph
    /// by that part of an em all around.
    GlyphBitmap Rasterise(uint32_t glyph, int pixelsPerEm, float shift = 0, float outline = 0) const;

private:
    struct Handles;
    explicit FontFace(std::unique_ptr<Handles> handles);

    std::unique_ptr<Handles> _handles;
};

}  // namespace Tavro::Engine
