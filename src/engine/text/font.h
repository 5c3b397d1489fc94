#pragma once

#include <list>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/text/font_face.h"
#include "foundation/json.h"

namespace Tavro::Engine {

/// A text turned into glyphs, with the places at which its lines may break.
struct ShapedText {
    enum class Break : uint8_t { Never, Allowed, Must };

    std::vector<ShapedGlyph> Glyphs;
    std::vector<Break> BreakAfter;  // for each byte of the text: may a line end after it?
};

/// A typeface as the game sees it: several faces that together have every character, the first that has one draws it.
class Font {
public:
    explicit Font(std::vector<std::unique_ptr<FontFace>> faces, float ascent = 1, float descent = 0.25f);

    /// From a description such as {"ascent": 0.98, "descent": 0.24, "faces": [{"file": "Round.ttf", "index": 0}]};
    /// files stand in `folder`. Null when no face could be opened.
    static std::shared_ptr<Font> FromDescription(const Foundation::Json& description, const std::string& folder);

    /// The glyphs of a text; the most recently used ones are remembered.
    std::shared_ptr<const ShapedText> Shape(std::string_view text);
    /// How often a text had to be shaped anew.
    int ShapeCount() const { return _shapeCount; }

    /// The advance of a single character at a font size, without kerning.
    float Advance(char32_t character, float size) const;
    const FontFace& Face(uint8_t index) const { return *_faces[index]; }

    // Of a line, in ems above and below the line that letters stand on.
    float Ascent() const { return _ascent; }
    float Descent() const { return _descent; }

private:
    std::shared_ptr<const ShapedText> ShapeNew(std::string_view written) const;
    uint8_t FaceFor(char32_t character, uint8_t current, bool isEmoji = false) const;

    struct Remembered {
        std::string Text;
        std::shared_ptr<const ShapedText> Shaped;
    };
    std::vector<std::unique_ptr<FontFace>> _faces;
    float _ascent;
    float _descent;
    std::list<Remembered> _recent;  // latest first
    std::unordered_map<std::string_view, std::list<Remembered>::iterator> _byText;
    int _shapeCount = 0;
};

}  // namespace Tavro::Engine
