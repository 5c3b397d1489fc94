#include "engine/text/font.h"

#include <linebreak.h>

#include <algorithm>

#include "foundation/text.h"

namespace Tavro::Engine {

namespace {

constexpr size_t rememberedTexts = 2000;

bool IsKana(char32_t c) { return c >= 0x3041 && c <= 0x30FF; }

/// Small kana and the long-vowel mark belong to what stands before them, but the line breaker lets them begin a line.
void KeepSmallKana(std::string_view text, std::vector<char>& breaks) {
    for (const std::string_view kana : {"ぁ", "ぃ", "ぅ", "ぇ", "ぉ", "っ", "ゃ", "ゅ", "ょ", "ァ", "ィ", "ゥ", "ェ",
                                        "ォ", "ッ", "ャ", "ュ", "ョ", "ー"}) {
        for (size_t at = text.find(kana); at != std::string_view::npos; at = text.find(kana, at + 1)) {
            if (at > 0 && static_cast<unsigned char>(text[at - 1]) > ' ') breaks[at - 1] = LINEBREAK_NOBREAK;
        }
    }
}

/// In bytes.
size_t LengthOfCharacter(std::string_view text, size_t at) {
    size_t length = 1;
    while (at + length < text.size() && (text[at + length] & 0xC0) == 0x80)
        ++length;
    return length;
}

/// The line breaker ends the program at broken text, halves of flags, and U+FFFF: letters stand in for them.
std::string Breakable(std::string_view text) {
    std::string known;
    for (size_t at = 0; at < text.size();) {
        const std::string_view written = text.substr(at, LengthOfCharacter(text, at));
        const auto character = Foundation::ToCodePoints(written);
        const char32_t code = character[0];
        const bool isKnown = character.size() == 1 && code != 0xFFFF && (code < 0x1F1E6 || code > 0x1F1FF) &&
                             Foundation::ToUtf8(character) == written;
        known += isKnown ? std::string(written) : std::string(written.size(), 'x');
        at += written.size();
    }
    return known;
}

/// Characters that take the face of those before them, so that a run is not torn apart.
bool JoinsAnyRun(char32_t c) { return c == ' ' || c == 0x200B || c == 0x200D || (c >= 0xFE00 && c <= 0xFE0F); }
/// After a character that is both a sign and an emoji, such as a heart.
constexpr std::string_view asEmoji = "\uFE0F";

}  // namespace

Font::Font(std::vector<std::unique_ptr<FontFace>> faces, float ascent, float descent)
    : _faces(std::move(faces)), _ascent(ascent), _descent(descent) {}

std::shared_ptr<Font> Font::FromDescription(const Foundation::Json& description, const std::string& folder) {
    std::vector<std::unique_ptr<FontFace>> faces;
    for (const auto& face : description["faces"].Items()) {
        auto opened = FontFace::Open(
            folder + "/" + face["file"].AsString(), static_cast<int>(face["index"].AsInteger()),
            static_cast<float>(face["digitSpace"].AsNumber()), static_cast<float>(face["embolden"].AsNumber()));
        if (opened) faces.push_back(std::move(opened));
    }
    if (faces.empty()) return nullptr;
    return std::make_shared<Font>(std::move(faces), static_cast<float>(description["ascent"].AsNumber(1)),
                                  static_cast<float>(description["descent"].AsNumber(0.25)));
}

std::shared_ptr<const ShapedText> Font::Shape(std::string_view text) {
    if (const auto found = _byText.find(text); found != _byText.end()) {
        _recent.splice(_recent.begin(), _recent, found->second);
        return found->second->Shaped;
    }
    ++_shapeCount;
    _recent.push_front({std::string(text), ShapeNew(text)});
    _byText[_recent.front().Text] = _recent.begin();
    if (_recent.size() > rememberedTexts) {
        _byText.erase(_recent.back().Text);
        _recent.pop_back();
    }
    return _recent.front().Shaped;
}

float Font::Advance(char32_t character, float size) const {
    return _faces[FaceFor(character, 0)]->Advance(character) * size;
}

uint8_t Font::FaceFor(char32_t character, uint8_t current, bool isEmoji) const {
    const bool isWideBlank = character == ' ' && _faces[current]->IsColoured();
    if (JoinsAnyRun(character) && !isWideBlank) return current;
    for (size_t i = 0; i < _faces.size(); ++i) {
        if (_faces[i]->Has(character) && (!isEmoji || _faces[i]->IsColoured())) return static_cast<uint8_t>(i);
    }
    return isEmoji ? FaceFor(character, current) : 0;
}

std::shared_ptr<const ShapedText> Font::ShapeNew(std::string_view written) const {
    auto shaped = std::make_shared<ShapedText>();
    // Tabs, returns and other control characters have no glyphs: they show as blanks.
    std::string text(written);
    std::replace_if(
        text.begin(), text.end(), [](unsigned char c) { return (c < ' ' && c != '\n') || c == 127; }, ' ');
    const auto characters = Foundation::ToCodePoints(text);
    // The same Chinese characters are drawn a little differently in Japan; only a Japanese text has kana.
    const bool japanese = std::any_of(characters.begin(), characters.end(), IsKana);
    const char* language = japanese ? "ja" : "zh-Hant";

    std::vector<char> breaks(text.size());
    const std::string known = Breakable(text);
    set_linebreaks_utf8(reinterpret_cast<const utf8_t*>(known.data()), known.size(), japanese ? "ja" : "zh",
                        breaks.data());
    if (japanese) KeepSmallKana(text, breaks);
    shaped->BreakAfter.reserve(text.size());
    for (size_t i = 0; i < text.size(); ++i) {
        const bool lineEnd = text[i] == '\n';  // the end of the text is no line end of its own
        shaped->BreakAfter.push_back(lineEnd                             ? ShapedText::Break::Must
                                     : breaks[i] == LINEBREAK_ALLOWBREAK ? ShapedText::Break::Allowed
                                                                         : ShapedText::Break::Never);
    }

    size_t from = 0;
    while (from < text.size()) {
        uint8_t face = 0;
        size_t to = from;
        bool first = true;
        // A run ends where another face takes over, and around each line end, which has no glyph.
        while (to < text.size() && text[to] != '\n') {
            const size_t length = LengthOfCharacter(text, to);
            const auto character = Foundation::ToCodePoints(std::string_view(text).substr(to, length));
            const uint8_t wanted = FaceFor(character.empty() ? 0xFFFD : character[0], face,
                                           text.compare(to + length, asEmoji.size(), asEmoji) == 0);
            if (!first && wanted != face) break;
            face = wanted;
            first = false;
            to += length;
        }
        if (to > from) {
            const size_t known = shaped->Glyphs.size();
            _faces[face]->Shape(text, from, to - from, language, shaped->Glyphs);
            for (size_t i = known; i < shaped->Glyphs.size(); ++i)
                shaped->Glyphs[i].Face = face;
        }
        from = to;
        if (from < text.size() && text[from] == '\n') {
            shaped->Glyphs.push_back({.Glyph = 0, .Cluster = static_cast<uint32_t>(from)});
            ++from;
        }
    }
    return shaped;
}

}  // namespace Tavro::Engine
