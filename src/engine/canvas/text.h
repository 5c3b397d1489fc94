#pragma once

#include <string>

#include "engine/canvas/graphic.h"
#include "engine/text/markup.h"
#include "engine/text/text_layout.h"

namespace Tavro::Engine {

/// Shows a text.
class Text : public Graphic, public ILayoutContent {
public:
    const std::string& Content() const { return _content; }
    void SetContent(std::string content);
    const TextStyle& Style() const { return _style; }
    void SetStyle(const TextStyle& style);
    float FontSize() const { return _style.Size; }
    void SetFontSize(float size);
    /// The game's regular font unless another was set; null when there is none at all.
    std::shared_ptr<Engine::Font> Font() const;
    void SetFont(Asset<Engine::Font> font);
    /// Reads <color=...> in the content. Texts that players write are shown without.
    void SetHasMarkup(bool has);

    /// The lines as they stand in the rectangle now.
    const TextLayout& Layout() const;
    /// The advance of one character at the font size, without kerning.
    float Advance(char32_t character) const;

    LayoutSize DesiredSize(Axis axis) const override;
    void Paint(Painter& painter, const Rect& place) override;
    Rect Drawn(const Rect& place) const override;

    static void Describe(Type<Text>& type);

private:
    void ContentChanged();
    const MarkedText& Marked() const;
    int PixelsFor(float wanted);

    std::string _content;
    Asset<Engine::Font> _font;
    TextStyle _style;
    bool _hasMarkup = true;

    // What follows from them, made when it is needed.
    mutable MarkedText _marked;
    mutable bool _markedIsCurrent = false;
    mutable TextLayout _layout;
    mutable Vec2 _layoutBox{-1};

    int _pixels = 0, _pixelsBefore = 0;
};

}  // namespace Tavro::Engine
