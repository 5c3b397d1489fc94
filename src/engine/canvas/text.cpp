#include "engine/canvas/text.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/layout_queue.h"
#include "engine/canvas/painter.h"
#include "engine/text/game_fonts.h"

namespace Tavro::Engine {

void Text::Describe(Type<Text>& type) {
    type.Inherit<Graphic>();
    type.Field("text", &Text::_content);
    type.Field("font", &Text::_font);
    type.Field("style", &Text::_style);
    type.Field("hasMarkup", &Text::_hasMarkup);
    type.Operation("SetContent", &Text::SetContent);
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

void Text::SetFontSize(float size) {
    if (size == _style.Size) return;
    _style.Size = size;
    ContentChanged();
}

void Text::SetFont(Asset<Engine::Font> font) {
    _font = std::move(font);
    ContentChanged();
}

void Text::SetHasMarkup(bool has) {
    _hasMarkup = has;
    ContentChanged();
}

void Text::ContentChanged() {
    _markedIsCurrent = false;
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
    const Vec2 size = MeasureText(*font, Marked().Plain, _style, isWidth ? 1e6f : Rectangle().Size().x);
    return {.Preferred = size[Index(axis)]};
}

Rect Text::Drawn(const Rect& place) const {
    // Lines may run over their box by all of their length, whatever their alignment.
    const Vec2 over = glm::max(Layout().Extent - Vec2(place.Width, place.Height), Vec2(0));
    return {place.X - over.x, place.Y - over.y, place.Width + 2 * over.x, place.Height + 2 * over.y};
}

int Text::PixelsFor(float wanted) {
    // While a text grows or shrinks from frame to frame it keeps its glyphs; they are drawn anew when it rests.
    const int pixels = std::clamp(static_cast<int>(std::lround(wanted)), 1, 400);
    if (_pixels == 0 || pixels == _pixelsBefore) _pixels = pixels;
    _pixelsBefore = pixels;
    if (_pixels != pixels) Changed();
    return _pixels;
}

void Text::Paint(Painter& painter, const Rect& place) {
    const auto font = Font();
    const TextLayout& layout = Layout();
    if (!font || layout.Size <= 0) return;
    const int pixels = PixelsFor(layout.Size * painter.PixelsPerUnit());
    const float pixelsPerUnit = static_cast<float>(pixels) / layout.Size;

    const auto& colours = Marked().Colours;
    auto nextColour = colours.begin();
    GlyphCache& glyphs = GameFonts::Current().Glyphs;
    for (const PlacedGlyph& glyph : layout.Glyphs) {
        for (; nextColour != colours.end() && nextColour->From <= glyph.Cluster; ++nextColour) {
            const Engine::Colour& to = nextColour->Own ? Colour() : nextColour->To;
            painter.SetColour({Vec3(to), nextColour->Own ? to.a : to.a * Colour().a});
        }
        const auto pen = painter.PenAt(Vec2(place.X, place.Y) + glyph.Pen, pixelsPerUnit);
        const GlyphPicture& picture = glyphs.Get(font, glyph.Face, glyph.Glyph, pixels, pen.Part);
        if (picture.Texture) painter.Glyph(pen, picture);
    }
}

}  // namespace Tavro::Engine
