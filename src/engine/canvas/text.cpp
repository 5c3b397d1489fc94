/*
 * Lays out a text in its rectangle and paints its glyphs, with an outline and markup colours if it
 * has them. Content and style lead to the marked text, that to the layout, and the layout to the
 * glyphs; the first two are made on demand and kept. ContentChanged discards them, so setters that
 * affect the lines have to call it. A change of colour alone needs no new layout.
 */
#include "engine/canvas/text.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/layout_queue.h"
#include "engine/canvas/painter.h"
#include "engine/core/theme.h"
#include "engine/text/game_fonts.h"

namespace Tavro::Engine {

void Text::Describe(Type<Text>& type) {
    type.Setting("style", &Text::ReadStyle).Copied("_style", &Text::_style);  // first: all else may differ from it
    type.Inherit<Graphic>();
    type.Field("text", &Text::_content);
    type.Field("font", &Text::_font);
    type.Setting("align", &Text::ReadAlign).Setting("fit", &Text::ReadFit);
    type.Field("outline", &Text::_outline);
    type.Field("hasMarkup", &Text::_hasMarkup);
    type.Operation("SetContent", &Text::SetContent);
}

void Text::ReadStyle(const Foundation::Json& json, FieldReader& reader) {
    if (!json.IsString()) return FieldTraits<TextStyle>::Read(_style, json, reader);
    const Theme& theme = Theme::Current();
    const Foundation::Json* fields = theme.FindStyle(json.AsString());
    if (!fields) reader.Fail("the theme has no style \"" + json.AsString() + "\"", theme.StyleNames());
    // A named style is a set of fields of this type, applied to this text as if they stood in the
    // scene file. That is why Describe puts the style first: fields that are read later replace
    // what it set.
    Game::Current().Types.Find(typeid(Text))->SetFields(this, *fields, reader);
}

void Text::ReadAlign(Align align) {
    _style.Horizontal = HorizontalOf(align);
    _style.Vertical = VerticalOf(align);
}

void Text::ReadFit(TextFit fit) {
    // The three ways all shrink the text first; they differ in whether lines may break and in what
    // becomes of the rest.
    _style.BestFit = true;
    _style.Wrap = fit == TextFit::Wrap;
    _style.Overflow = fit == TextFit::Cut ? TextOverflow::Ellipsis : TextOverflow::Spill;
}

void Text::SetOverrideOutline(const std::optional<Engine::Colour>& colour) {
    if (colour == _overrideOutline) return;
    _overrideOutline = colour;
    Changed();
}

bool Text::Fits() const {
    constexpr float unseen = 1;
    const TextLayout& layout = Layout();
    const Vec2 over = layout.Extent - Rectangle().Size();
    return _content.empty() || (!layout.IsCut && over.x <= unseen && over.y <= unseen);
}

void Text::SetContent(std::string content) {
    if (content == _content) return;
    _content = std::move(content);
    ContentChanged();
}

void Text::SetStyle(const TextStyle& style) {
    _style = style;
    ContentChanged();
}

void Text::SetHasMarkup(bool has) {
    _hasMarkup = has;
    ContentChanged();
}

void Text::ContentChanged() {
    _markedIsCurrent = false;
    // No rectangle has a size of -1, so the next Layout is sure to be made anew. Zero in _pixels
    // likewise makes the next painting take its glyph size at once.
    _layoutBox = Vec2(-1);
    _pixels = 0;
    Changed();
    RequestLayout(Object());
}

std::shared_ptr<Font> Text::Font() const { return _font ? _font : GameFonts::Current().Regular; }

const MarkedText& Text::Marked() const {
    if (!_markedIsCurrent) {
        _marked = _hasMarkup ? ReadMarkup(_content) : MarkedText{_content, {}};
        _markedIsCurrent = true;
    }
    return _marked;
}

const TextLayout& Text::Layout() const {
    const Vec2 box = Rectangle().Size();
    // Compares the size of the box and nothing else; moving the rectangle keeps the lines.
    if (box != _layoutBox) {
        const auto font = Font();
        _layout = font ? LayOutText(*font, Marked().Plain, _style, box) : TextLayout{};
        _layoutBox = box;
    }
    return _layout;
}

float Text::Advance(char32_t character) const {
    const auto font = Font();
    return font ? font->Advance(character, _style.Size) : 0;
}

LayoutSize Text::DesiredSize(Axis axis) const {
    const auto font = Font();
    if (!font) return {};
    const bool isWidth = axis == Axis::Horizontal;
    // The width is measured as if there were endless room, the height for the width that the
    // rectangle has now. A layout therefore has to settle the width before it asks for the height.
    const Vec2 size = MeasureText(*font, Marked().Plain, _style, isWidth ? 1e6f : Rectangle().Size().x);
    return {.Preferred = size[Index(axis)]};
}

Rect Text::Drawn(const Rect& place) const {
    // Lines may run over their box by all of their length, whatever their alignment.
    const Vec2 over = glm::max(Layout().Extent - Vec2(place.Width, place.Height), Vec2(0));
    return {place.X - over.x, place.Y - over.y, place.Width + 2 * over.x, place.Height + 2 * over.y};
}

int Text::PixelsFor(float wanted) {
    // While a text grows or shrinks from frame to frame it keeps its glyphs; they are drawn anew when it rests, or when
    // it has grown so far that they would blur.
    const int pixels = std::clamp(static_cast<int>(std::lround(wanted)), 1, 400);
    // With glyphs at 20 pixels, a first wish for 24 still gives 20; the same wish at the next
    // painting gives 24. A wish for 41 is more than double and is met at once.
    if (_pixels == 0 || pixels == _pixelsBefore || pixels > 2 * _pixels) _pixels = pixels;
    _pixelsBefore = pixels;
    // Marks the text as changed while it shows glyphs of another size, so that a later painting
    // can catch up once the size rests.
    if (_pixels != pixels) Changed();
    return _pixels;
}

void Text::Paint(Painter& painter, const Rect& place) {
    const TextLayout& layout = Layout();
    if (!Font() || layout.Size <= 0) return;
    const int pixels = PixelsFor(layout.Size * painter.PixelsPerUnit());
    const Vec2 origin(place.X, place.Y);
    // An override with no opacity hides the text's own outline. The order matters: the dropped
    // copy, the outline over it and the plain glyphs on top.
    if (const Engine::Colour outline = _overrideOutline.value_or(_outline); outline.a > 0) {
        constexpr float drop = 0.07f;  // in ems
        // The outline fades with the text because its opacity is multiplied by that of the shown
        // colour.
        painter.SetColour({Vec3(outline), outline.a * ShownColour().a});
        PaintGlyphs(painter, origin - Vec2(0, drop * layout.Size), pixels, /*outlined=*/true);
        PaintGlyphs(painter, origin, pixels, /*outlined=*/true);
        painter.SetColour(ShownColour());
    }
    PaintGlyphs(painter, origin, pixels, /*outlined=*/false);
}

void Text::PaintGlyphs(Painter& painter, const Vec2& origin, int pixels, bool outlined) {
    const auto font = Font();
    const TextLayout& layout = Layout();
    const float pixelsPerUnit = static_cast<float>(pixels) / layout.Size;
    const auto& colours = Marked().Colours;
    // An outline keeps one colour, so its pass starts at the end of the markup colours and skips
    // them all.
    auto nextColour = outlined ? colours.end() : colours.begin();
    GlyphCache& glyphs = GameFonts::Current().Glyphs;
    for (const PlacedGlyph& glyph : layout.Glyphs) {
        // Takes up the colour changes that begin at or before this glyph, which relies on changes
        // and glyphs both being in the order of the text. A markup colour keeps its own hue but
        // fades with the text.
        for (; nextColour != colours.end() && nextColour->From <= glyph.Cluster; ++nextColour)
            painter.SetColour(nextColour->Own ? ShownColour() : nextColour->To * Vec4(1, 1, 1, ShownColour().a));
        const auto pen = painter.PenAt(origin + glyph.Pen, pixelsPerUnit);
        const GlyphPicture& picture = glyphs.Get(font, glyph.Face, glyph.Glyph, pixels, pen.Part, outlined);
        // A glyph without a texture has nothing to draw, though its colour change has been taken
        // up by now.
        if (picture.Texture) painter.Glyph(pen, picture);
    }
}

}  // namespace Tavro::Engine
