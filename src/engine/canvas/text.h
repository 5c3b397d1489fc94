#pragma once

#include <string>

#include "engine/canvas/graphic.h"
#include "engine/text/markup.h"
#include "engine/text/text_layout.h"

namespace Tavro::Engine {

/// How a text meets a box that is too small: as one line that shrinks, as several that shrink, or as one that shrinks
/// and then ends in "…", for what players wrote.
TAVRO_ENUM(TextFit, uint8_t, Shrink, Wrap, Cut)

/// Shows a text. Pointers pass through it unless it is told otherwise.
class Text : public Graphic, public ILayoutContent {
public:
    Text() { SetTakesHits(false); }

    const std::string& Content() const { return _content; }
    void SetContent(std::string content);
    const TextStyle& Style() const { return _style; }
    void SetStyle(const TextStyle& style);
    float FontSize() const { return _style.Size; }
    /// The game's regular font unless another was set; null when there is none at all.
    std::shared_ptr<Engine::Font> Font() const;
    /// Reads <color=...> in the content. Never for texts that players write.
    void SetHasMarkup(bool has);
    /// The colour of an outline and of the drop below it, in place of the text's own until it is none again: for the
    /// state of a control.
    void SetOverrideOutline(const std::optional<Engine::Colour>& colour);

    /// Whether all of it stands inside its rectangle.
    bool Fits() const;

    /// The lines as they stand in the rectangle now.
    const TextLayout& Layout() const;
    /// The advance of one character at the font size, without kerning.
    float Advance(char32_t character) const;

    LayoutSize DesiredSize(Axis axis) const override;
    void Paint(Painter& painter, const Rect& place) override;
    Rect Drawn(const Rect& place) const override;

    static void Describe(Type<Text>& type);

private:
    void ReadStyle(const Foundation::Json& json, FieldReader& reader);
    void ReadAlign(Align align);
    void ReadFit(TextFit fit);
    void ContentChanged();
    void PaintGlyphs(Painter& painter, const Vec2& origin, int pixels, bool outlined);
    const MarkedText& Marked() const;
    int PixelsFor(float wanted);

    std::string _content;
    Asset<Engine::Font> _font;
    TextStyle _style;
    Engine::Colour _outline{0};
    std::optional<Engine::Colour> _overrideOutline;
    bool _hasMarkup = false;

    // What follows from them, made when it is needed.
    mutable MarkedText _marked;
    mutable bool _markedIsCurrent = false;
    mutable TextLayout _layout;
    mutable Vec2 _layoutBox{-1};

    int _pixels = 0, _pixelsBefore = 0;
};

}  // namespace Tavro::Engine
