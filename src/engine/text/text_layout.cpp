#include "engine/text/text_layout.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Tavro::Engine {

namespace {

constexpr float unlimited = std::numeric_limits<float>::max();
constexpr float tolerance = 1e-3f;  // a box that was made for its text must hold it

struct Line {
    size_t First = 0, End = 0;  // glyphs
    float Width = 0;            // without the blanks at its end, in ems
};

struct Lines {
    std::vector<Line> All;
    float Width = 0;
    bool TornWord = false;  // a line had to end where none may
};

class LineBreaker {
public:
    LineBreaker(std::string_view text, const ShapedText& shaped, const TextStyle& style)
        : _text(text), _shaped(shaped), _keepsLines(style.KeepLines) {}

    Lines Break(float maxWidth) const {
        Lines lines;
        Line line;
        float x = 0;         // of the pen
        size_t breakAt = 0;  // the last place where the line may end
        float breakWidth = 0;
        const auto& glyphs = _shaped.Glyphs;
        const auto finish = [&](size_t end, float width) {
            line.End = end;
            line.Width = width;
            if (!_keepsLines && (end == glyphs.size() || IsLineEnd(end - 1))) FillLastLine(lines.All, line, maxWidth);
            lines.Width = std::max(lines.Width, line.Width);
            lines.All.push_back(line);
            line = Line{.First = end};
        };
        for (size_t i = 0; i < glyphs.size(); ++i) {
            const bool blank = IsBlank(i);
            while (!blank && i > line.First && x + glyphs[i].Advance > maxWidth + tolerance) {
                const bool torn = breakAt <= line.First;
                lines.TornWord |= torn;
                finish(torn ? i : breakAt, torn ? line.Width : breakWidth);
                x = 0;
                for (size_t k = line.First; k < i; ++k) {
                    x += glyphs[k].Advance;
                    if (!IsBlank(k)) line.Width = x;
                }
            }
            x += glyphs[i].Advance;
            if (!blank) line.Width = x;
            switch (BreakAfter(i)) {
                case ShapedText::Break::Must:
                    finish(i + 1, line.Width);
                    x = 0;
                    break;
                case ShapedText::Break::Allowed:
                    breakAt = i + 1;
                    breakWidth = line.Width;
                    break;
                case ShapedText::Break::Never: break;
            }
        }
        finish(glyphs.size(), line.Width);
        return lines;
    }

    size_t ByteOf(size_t glyph) const {
        return glyph < _shaped.Glyphs.size() ? _shaped.Glyphs[glyph].Cluster : _text.size();
    }
    bool IsLineEnd(size_t glyph) const { return _text[_shaped.Glyphs[glyph].Cluster] == '\n'; }
    bool IsBlank(size_t glyph) const { return static_cast<unsigned char>(_text[_shaped.Glyphs[glyph].Cluster]) <= ' '; }

private:
    /// Where words have no blanks between them, one or two characters may be left for a paragraph's last line, which
    /// looks like a mistake. The line before then gives it a whole phrase, or at least a few characters.
    void FillLastLine(std::vector<Line>& before, Line& last, float maxWidth) const {
        constexpr size_t tooFew = 2, few = 4;
        if (before.empty() || last.Width <= 0) return;
        if (last.End - last.First > tooFew + (IsLineEnd(last.End - 1) ? 1 : 0)) return;
        Line& giver = before.back();
        if (IsBlank(last.First) || IsBlank(last.First - 1) || CharacterAt(last.First) < "\u3000") return;

        size_t begin = 0;
        float given = 0, width = 0;
        for (size_t i = last.First - 1; i > (giver.First + last.First) / 2; --i) {
            given += _shaped.Glyphs[i].Advance;
            if (IsBlank(i) || last.Width + given > maxWidth + tolerance) break;
            if (IsBlank(i - 1) || BreakAfter(i - 1) != ShapedText::Break::Allowed) continue;
            const bool isPhrase = IsHiragana(i - 1) && !IsHiragana(i);
            if (!isPhrase && (begin != 0 || last.End - i < few)) continue;
            begin = i;
            width = given;
            if (isPhrase) break;
        }
        if (begin == 0) return;
        giver.End = last.First = begin;
        giver.Width -= width;
        last.Width += width;
    }

    std::string_view CharacterAt(size_t glyph) const { return _text.substr(_shaped.Glyphs[glyph].Cluster, 3); }
    /// Particles and endings are written in it, so a phrase begins after it.
    bool IsHiragana(size_t glyph) const { return CharacterAt(glyph) >= "ぁ" && CharacterAt(glyph) <= "ゟ"; }

    ShapedText::Break BreakAfter(size_t glyph) const {
        const size_t next = ByteOf(glyph + 1);
        return next == _shaped.Glyphs[glyph].Cluster ? ShapedText::Break::Never : _shaped.BreakAfter[next - 1];
    }

    std::string_view _text;
    const ShapedText& _shaped;
    bool _keepsLines;
};

float LineHeight(const Font& font, const TextStyle& style) {
    return (font.Ascent() + font.Descent()) * style.LineSpacing;
}

/// Of so many lines, in ems: spacing widens the distance between lines, not the first one.
float HeightOf(const Font& font, const TextStyle& style, size_t lines) {
    return font.Ascent() + font.Descent() + static_cast<float>(lines - 1) * LineHeight(font, style);
}

float SizeThatFits(const Font& font, const LineBreaker& breaker, const TextStyle& style, const Vec2& box) {
    const auto fits = [&](float size) {
        const Lines lines = breaker.Break(style.Wrap ? box.x / size : unlimited);
        return !lines.TornWord && lines.Width * size <= box.x + tolerance * size &&
               HeightOf(font, style, lines.All.size()) * size <= box.y + tolerance * size;
    };
    if (fits(style.Size)) return style.Size;
    float low = std::ceil(std::min(style.MinSize, style.Size)), high = std::floor(style.Size);
    while (low < high) {
        const float middle = std::ceil((low + high) / 2);
        if (fits(middle)) {
            low = middle;
        } else {
            high = middle - 1;
        }
    }
    return low;
}

}  // namespace

void TextStyle::Describe(Type<TextStyle>& type) {
    type.Field("size", &TextStyle::Size);
    type.Field("horizontal", &TextStyle::Horizontal);
    type.Field("vertical", &TextStyle::Vertical);
    type.Field("overflow", &TextStyle::Overflow);
    type.Field("wrap", &TextStyle::Wrap);
    type.Field("lineSpacing", &TextStyle::LineSpacing);
    type.Field("bestFit", &TextStyle::BestFit);
    type.Field("minSize", &TextStyle::MinSize);
    type.Field("keepLines", &TextStyle::KeepLines);
}

Vec2 TextLayout::PointOf(CaretPlace caret) const {
    for (size_t i = 0; i < Lines.size(); ++i) {
        const TextLine& line = Lines[i];
        const bool beginsNext = i + 1 < Lines.size() && Lines[i + 1].From == line.To && !caret.EndsLine;
        if (caret.Byte > line.To || (caret.Byte == line.To && beginsNext)) continue;
        for (size_t glyph = line.FirstGlyph; glyph < line.EndGlyph; ++glyph) {
            if (Glyphs[glyph].Cluster >= caret.Byte) return {std::min(Glyphs[glyph].Pen.x, line.End), line.Baseline};
        }
        return {line.End, line.Baseline};
    }
    return Lines.empty() ? Vec2(0) : Vec2(Lines.back().End, Lines.back().Baseline);
}

CaretPlace TextLayout::CaretAt(const Vec2& point) const {
    const TextLine* nearest = nullptr;
    for (const auto& line : Lines) {
        nearest = &line;
        if (point.y >= line.Baseline - LineHeight / 4) break;
    }
    if (!nearest) return 0;
    for (size_t i = nearest->FirstGlyph; i < nearest->EndGlyph; ++i) {
        const float end = i + 1 < nearest->EndGlyph ? Glyphs[i + 1].Pen.x : nearest->End;
        if (point.x < (Glyphs[i].Pen.x + end) / 2) return Glyphs[i].Cluster;
    }
    return {nearest->To, /*endsLine=*/true};
}

TextLayout LayOutText(Font& font, std::string_view text, const TextStyle& style, const Vec2& box) {
    const auto shaped = font.Shape(text);
    const LineBreaker breaker(text, *shaped, style);

    TextLayout layout;
    layout.Size = style.BestFit ? SizeThatFits(font, breaker, style, box) : style.Size;
    const float size = layout.Size;
    if (size <= 0) return layout;
    Lines lines = breaker.Break(style.Wrap ? box.x / size : unlimited);

    std::shared_ptr<const ShapedText> dots;
    bool linesAreMissing = false;
    if (style.Overflow != TextOverflow::Spill) {
        size_t visible = lines.All.size();
        while (visible > 1 && HeightOf(font, style, visible) * size > box.y + tolerance * size)
            --visible;
        linesAreMissing = visible < lines.All.size();
        layout.IsCut = linesAreMissing;
        lines.All.resize(visible);
        if (style.Overflow == TextOverflow::Ellipsis) dots = font.Shape("…");
    }

    layout.LineHeight = LineHeight(font, style) * size;
    const float height = HeightOf(font, style, lines.All.size()) * size;
    float top = box.y;
    if (style.Vertical == VerticalAlign::Middle) top = (box.y + height) / 2;
    if (style.Vertical == VerticalAlign::Bottom) top = height;

    for (size_t i = 0; i < lines.All.size(); ++i) {
        Line line = lines.All[i];
        float dotsWidth = 0;
        const bool runsOver = line.Width * size > box.x + tolerance * size;
        if (dots && (runsOver || (linesAreMissing && i + 1 == lines.All.size()))) {
            layout.IsCut = true;
            while (line.End > line.First && breaker.IsBlank(line.End - 1))
                --line.End;
            for (const auto& glyph : dots->Glyphs)
                dotsWidth += glyph.Advance;
            while (line.End > line.First && (line.Width + dotsWidth) * size > box.x + tolerance * size)
                line.Width -= shaped->Glyphs[--line.End].Advance;
        }

        TextLine placed{};
        placed.From = static_cast<uint32_t>(breaker.ByteOf(line.First));
        placed.FirstGlyph = layout.Glyphs.size();
        placed.Width = (line.Width + dotsWidth) * size;
        placed.Baseline = top - font.Ascent() * size - static_cast<float>(i) * layout.LineHeight;
        if (style.Horizontal == HorizontalAlign::Centre) placed.Left = (box.x - placed.Width) / 2;
        if (style.Horizontal == HorizontalAlign::Right) placed.Left = box.x - placed.Width;

        Vec2 pen(placed.Left, placed.Baseline);
        const auto place = [&](const ShapedGlyph& glyph, uint32_t cluster) {
            layout.Glyphs.push_back(
                {glyph.Glyph, cluster, pen + Vec2(glyph.OffsetX, glyph.OffsetY) * size, glyph.Face});
            pen.x += glyph.Advance * size;
        };
        size_t end = line.End;
        const bool isWrapped = i + 1 < lines.All.size() && dotsWidth == 0;
        if (end > line.First && (breaker.IsLineEnd(end - 1) || (isWrapped && breaker.IsBlank(end - 1)))) --end;
        for (size_t glyph = line.First; glyph < end; ++glyph)
            place(shaped->Glyphs[glyph], shaped->Glyphs[glyph].Cluster);
        placed.To = static_cast<uint32_t>(breaker.ByteOf(end));
        if (dotsWidth > 0) {
            for (const auto& glyph : dots->Glyphs)
                place(glyph, placed.To);
        }
        placed.EndGlyph = layout.Glyphs.size();
        placed.End = style.Wrap ? std::min(pen.x, std::max(box.x, placed.Left + placed.Width)) : pen.x;
        layout.Extent.x = std::max(layout.Extent.x, placed.Width);
        layout.Lines.push_back(placed);
    }
    layout.Extent.y = height;
    return layout;
}

Vec2 MeasureText(Font& font, std::string_view text, const TextStyle& style, float maxWidth) {
    if (style.Size <= 0) return Vec2(0);
    const auto shaped = font.Shape(text);
    const Lines lines = LineBreaker(text, *shaped, style).Break(style.Wrap ? maxWidth / style.Size : unlimited);
    return Vec2(lines.Width, HeightOf(font, style, lines.All.size())) * style.Size;
}

}  // namespace Tavro::Engine
