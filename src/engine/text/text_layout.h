#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/core/type_registry.h"
#include "engine/text/font.h"
#include "foundation/enum_names.h"

namespace Tavro::Engine {

TAVRO_ENUM(HorizontalAlign, uint8_t, Left, Centre, Right)
TAVRO_ENUM(VerticalAlign, uint8_t, Top, Middle, Bottom)
/// Both at once.
TAVRO_ENUM(Align, uint8_t, TopLeft, Top, TopRight, Left, Centre, Right, BottomLeft, Bottom, BottomRight)
inline HorizontalAlign HorizontalOf(Align align) { return static_cast<HorizontalAlign>(static_cast<int>(align) % 3); }
inline VerticalAlign VerticalOf(Align align) { return static_cast<VerticalAlign>(static_cast<int>(align) / 3); }
/// What becomes of text that its box can't hold: it runs over, lines that don't fit are left out, or "…" ends it.
TAVRO_ENUM(TextOverflow, uint8_t, Spill, Truncate, Ellipsis)

struct TextStyle {
    float Size = 36;
    HorizontalAlign Horizontal = HorizontalAlign::Left;
    VerticalAlign Vertical = VerticalAlign::Top;
    TextOverflow Overflow = TextOverflow::Spill;
    bool Wrap = true;
    float LineSpacing = 1;
    /// Takes the largest whole size from MinSize to Size with which everything fits.
    bool BestFit = false;
    /// For text that is being typed: nothing leaves its line for a last line of one or two characters.
    bool KeepLines = false;
    float MinSize = 10;

    static void Describe(Type<TextStyle>& type);
};

/// A glyph in its place, measured from the bottom left corner of the box.
struct PlacedGlyph {
    uint32_t Glyph;
    uint32_t Cluster;
    Vec2 Pen;
    uint8_t Face;
};

struct TextLine {
    uint32_t From, To;  // bytes of the text; the line end, or the blank at which it was wrapped, belongs to no line
    size_t FirstGlyph, EndGlyph;
    float Left, Width, Baseline;
    float End;  // where a caret stands behind its last blank: within the box, if lines wrap
};

/// Where a caret stands: before a byte. Where a line was wrapped without a blank, that is at two places.
struct CaretPlace {
    CaretPlace(size_t byte, bool endsLine = false) : Byte(byte), EndsLine(endsLine) {}

    size_t Byte;
    bool EndsLine;  // behind the upper line, not before the lower one
};

/// A text set in lines.
struct TextLayout {
    float Size = 0;  // the font size that was used
    Vec2 Extent{0};  // of the lines, blanks at their ends not counted
    float LineHeight = 0;
    bool IsCut = false;  // something of the text was left out
    std::vector<PlacedGlyph> Glyphs;
    std::vector<TextLine> Lines;

    /// The point where a caret is drawn, on the line's baseline.
    Vec2 PointOf(CaretPlace caret) const;
    /// The caret that is nearest to a point.
    CaretPlace CaretAt(const Vec2& point) const;
};

TextLayout LayOutText(Font& font, std::string_view text, const TextStyle& style, const Vec2& box);

/// The room that a text takes when its lines may be this long.
Vec2 MeasureText(Font& font, std::string_view text, const TextStyle& style, float maxWidth);

}  // namespace Tavro::Engine
