#include "engine/text/font_face.h"

#include <ft2build.h>
#include <hb-ft.h>
#include <hb.h>

#include <algorithm>
#include <cmath>

#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace Tavro::Engine {

namespace {

/// FreeType itself; faces hold it, so that it goes after the last of them.
std::shared_ptr<FT_LibraryRec_> Library() {
    static std::weak_ptr<FT_LibraryRec_> shared;
    auto library = shared.lock();
    if (!library) {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0) return nullptr;
        library.reset(made, FT_Done_FreeType);
        shared = library;
    }
    return library;
}

constexpr FT_Int32 outlineOnly = FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP;

Image ImageOf(const FT_Bitmap& bitmap) {
    Image image(static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows), Colour32(255, 255, 255, 0));
    for (int y = 0; y < image.Height; ++y) {
        const uint8_t* from = bitmap.buffer + (image.Height - 1 - y) * bitmap.pitch;
        for (int x = 0; x < image.Width; ++x) {
            Colour32& pixel = image.At(x, y);
            if (bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) {
                pixel.A = *from++;
                continue;
            }
            const int alpha = from[3];  // the colours are multiplied with it
            const auto straight = [&](int colour) {
                return static_cast<uint8_t>(alpha == 0 ? 0 : std::min(255, colour * 255 / alpha));
            };
            pixel = {straight(from[2]), straight(from[1]), straight(from[0]), from[3]};
            from += 4;
        }
    }
    return image;
}

/// From the one size in which a face of pictures has its glyphs; the picture never grows beyond that.
GlyphBitmap Shrink(FT_Face face, FT_UInt glyph, int pixelsPerEm) {
    if (FT_Load_Glyph(face, glyph, FT_LOAD_COLOR) != 0 || face->glyph->bitmap.width == 0) return {};
    const float scale =
        std::min(1.0f, static_cast<float>(pixelsPerEm) / static_cast<float>(face->size->metrics.y_ppem));
    const auto scaled = [&](auto length) { return static_cast<int>(std::lround(static_cast<float>(length) * scale)); };
    const Image whole = ImageOf(face->glyph->bitmap);
    return {.Picture = whole.Shrunk(std::max(1, scaled(whole.Width)), std::max(1, scaled(whole.Height))),
            .Left = scaled(face->glyph->bitmap_left),
            .Bottom = scaled(face->glyph->bitmap_top - whole.Height)};
}

}  // namespace

struct FontFace::Handles {
    std::shared_ptr<FT_LibraryRec_> Library;
    FT_Face Face = nullptr;
    hb_font_t* Shaper = nullptr;
    hb_buffer_t* Buffer = nullptr;
    float Em = 0;  // one of the shaper's units
    float Embolden = 0;

    struct Digit {
        FT_UInt Glyph;
        float Shift, Widening;  // of its ink, and of its advance, in ems
    };
    std::vector<Digit> Digits;  // those that are spaced anew

    const Digit* FindDigit(FT_UInt glyph) const {
        const auto found =
            std::find_if(Digits.begin(), Digits.end(), [&](const Digit& one) { return one.Glyph == glyph; });
        return found == Digits.end() ? nullptr : &*found;
    }

    ~Handles() {
        if (Buffer) hb_buffer_destroy(Buffer);
        if (Shaper) hb_font_destroy(Shaper);
        if (Face) FT_Done_Face(Face);
    }
};

FontFace::FontFace(std::unique_ptr<Handles> handles) : _handles(std::move(handles)) {}
FontFace::~FontFace() = default;

std::unique_ptr<FontFace> FontFace::Open(const std::string& path, int index, float digitSpace, float embolden) {
    auto handles = std::make_unique<Handles>();
    handles->Embolden = embolden;
    handles->Library = Library();
    if (!handles->Library || FT_New_Face(handles->Library.get(), path.c_str(), index, &handles->Face) != 0)
        return nullptr;
    if (!FT_IS_SCALABLE(handles->Face) &&
        (!FT_HAS_COLOR(handles->Face) || FT_Select_Size(handles->Face, /*strike_index=*/0) != 0))
        return nullptr;

    // The shaper reads the tables itself, in units of the em: FreeType's size may change meanwhile.
    hb_face_t* tables = hb_ft_face_create_referenced(handles->Face);
    handles->Shaper = hb_font_create(tables);
    handles->Em = 1.0f / static_cast<float>(hb_face_get_upem(tables));
    hb_face_destroy(tables);
    handles->Buffer = hb_buffer_create();
    const float em = handles->Em;
    for (char digit = '0'; digitSpace > 0 && digit <= '9'; ++digit) {
        const FT_UInt glyph = FT_Get_Char_Index(handles->Face, static_cast<FT_ULong>(digit));
        hb_glyph_extents_t ink;
        if (glyph == 0 || !hb_font_get_glyph_extents(handles->Shaper, glyph, &ink)) continue;
        const float advance = static_cast<float>(hb_font_get_glyph_h_advance(handles->Shaper, glyph)) * em;
        handles->Digits.push_back({.Glyph = glyph,
                                   .Shift = digitSpace - static_cast<float>(ink.x_bearing) * em,
                                   .Widening = static_cast<float>(ink.width) * em + 2 * digitSpace - advance});
    }
    return std::unique_ptr<FontFace>(new FontFace(std::move(handles)));
}

bool FontFace::Has(char32_t character) const { return FT_Get_Char_Index(_handles->Face, character) != 0; }
bool FontFace::IsColoured() const { return !FT_IS_SCALABLE(_handles->Face); }

float FontFace::Advance(char32_t character) const {
    const FT_UInt glyph = FT_Get_Char_Index(_handles->Face, character);
    if (glyph == 0) return 0;
    const auto* digit = _handles->FindDigit(glyph);
    return static_cast<float>(hb_font_get_glyph_h_advance(_handles->Shaper, glyph)) * _handles->Em +
           (digit ? digit->Widening : 0);
}

void FontFace::Shape(std::string_view text, size_t from, size_t length, const char* language,
                     std::vector<ShapedGlyph>& glyphs) const {
    hb_buffer_t* buffer = _handles->Buffer;
    hb_buffer_clear_contents(buffer);
    hb_buffer_add_utf8(buffer, text.data(), static_cast<int>(text.size()), static_cast<unsigned>(from),
                       static_cast<int>(length));
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_buffer_set_language(buffer, hb_language_from_string(language, -1));
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(_handles->Shaper, buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
    const float em = _handles->Em;
    for (unsigned i = 0; i < count; ++i) {
        glyphs.push_back({.Glyph = infos[i].codepoint,
                          .Cluster = infos[i].cluster,
                          .Advance = static_cast<float>(positions[i].x_advance) * em,
                          .OffsetX = static_cast<float>(positions[i].x_offset) * em,
                          .OffsetY = static_cast<float>(positions[i].y_offset) * em});
        if (const auto* digit = _handles->FindDigit(infos[i].codepoint)) {
            glyphs.back().Advance += digit->Widening;
            glyphs.back().OffsetX += digit->Shift;
        }
    }
}

GlyphBitmap FontFace::Rasterise(uint32_t glyph, int pixelsPerEm, float shift, float outline) const {
    GlyphBitmap bitmap;
    FT_Face face = _handles->Face;
    if (IsColoured()) return outline > 0 ? bitmap : Shrink(face, glyph, pixelsPerEm);
    if (FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(pixelsPerEm)) != 0 ||
        FT_Load_Glyph(face, glyph, outlineOnly) != 0)
        return bitmap;

    if (const FT_Pos more = std::lround(_handles->Embolden * static_cast<float>(pixelsPerEm) * 64); more > 0) {
        FT_Outline_Embolden(&face->glyph->outline, more);
        FT_Outline_Translate(&face->glyph->outline, -more / 2, -more / 2);
    }

    FT_Glyph picture = nullptr;
    if (FT_Get_Glyph(face->glyph, &picture) != 0) return bitmap;
    if (FT_Stroker stroker = nullptr; outline > 0 && FT_Stroker_New(_handles->Library.get(), &stroker) == 0) {
        const FT_Fixed radius = std::lround(outline * static_cast<float>(pixelsPerEm) * 64);
        FT_Stroker_Set(stroker, radius, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&picture, stroker, /*inside=*/false, /*destroy=*/true);
        FT_Stroker_Done(stroker);
    }
    FT_Vector origin{std::lround(shift * 64), 0};
    if (FT_Glyph_To_Bitmap(&picture, FT_RENDER_MODE_NORMAL, &origin, true) == 0) {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(picture);
        bitmap.Picture = ImageOf(drawn->bitmap);
        bitmap.Left = drawn->left;
        bitmap.Bottom = drawn->top - bitmap.Picture.Height;
    }
    FT_Done_Glyph(picture);
    return bitmap;
}

}  // namespace Tavro::Engine
