/*
 * Converts between UTF-8, UTF-16 and code points, and offers small helpers for splitting, trimming
 * and parsing. Decoding UTF-8 goes through NextCodePoint and encoding through Append, so the
 * conversions share one set of rules. Bad UTF-8 and unpaired surrogates become U+FFFD instead of
 * stopping the conversion.
 */
#include "foundation/text.h"

#include <charconv>
#include <cstdint>

namespace Tavro::Foundation {

namespace {

constexpr char32_t Broken = 0xFFFD;

// Reads one code point and moves `at` past it; `at` must be inside the text. It takes at least one
// byte, so the callers' loops end.
char32_t NextCodePoint(std::string_view text, size_t& at) {
    const auto first = static_cast<unsigned char>(text[at++]);
    if (first < 0x80) return first;
    // The count of bytes to follow. Stray continuation bytes and 0xC0 or 0xC1, which could only
    // start overlong forms, get 0.
    const int more = first >= 0xF0 && first < 0xF5 ? 3 : first >= 0xE0 ? 2 : first >= 0xC2 ? 1 : 0;
    if (more == 0 || first >= 0xF5) return Broken;
    // Keeps the payload bits of the first byte. E2 82 AC starts with 2, grows to 0x82 and ends as
    // 0x20AC.
    char32_t code = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        // The offending byte isn't consumed, so it is read afresh: C3 41 gives U+FFFD and then
        // "A".
        if (at >= text.size() || (static_cast<unsigned char>(text[at]) & 0xC0) != 0x80) return Broken;
        code = code << 6 | (static_cast<unsigned char>(text[at++]) & 0x3F);
    }
    constexpr char32_t smallest[] = {0, 0x80, 0x800, 0x10000};
    // Refuses overlong forms, surrogates and values beyond Unicode, such as E0 80 80, which would
    // decode to 0.
    if (code < smallest[more] || code > 0x10FFFF || (code >= 0xD800 && code < 0xE000)) return Broken;
    return code;
}

void Append(std::string& text, char32_t code) {
    if (code < 0x80) {
        text += static_cast<char>(code);
    } else if (code < 0x800) {
        text += static_cast<char>(0xC0 | code >> 6);
        text += static_cast<char>(0x80 | (code & 0x3F));
    } else if (code < 0x10000) {
        text += static_cast<char>(0xE0 | code >> 12);
        text += static_cast<char>(0x80 | (code >> 6 & 0x3F));
        text += static_cast<char>(0x80 | (code & 0x3F));
    } else {
        text += static_cast<char>(0xF0 | code >> 18);
        text += static_cast<char>(0x80 | (code >> 12 & 0x3F));
        text += static_cast<char>(0x80 | (code >> 6 & 0x3F));
        text += static_cast<char>(0x80 | (code & 0x3F));
    }
}

template <class T>
bool ParseWhole(std::string_view text, T& number) {
    // Parsed aside, because "12a" yields 12 before the leftover is noticed and the caller's number
    // must stay untouched. Leading spaces, a plus sign and values out of range fail too.
    T parsed{};
    const auto result = std::from_chars(text.data(), text.data() + text.size(), parsed);
    if (result.ec != std::errc{} || result.ptr != text.data() + text.size()) return false;
    number = parsed;
    return true;
}

}  // namespace

std::u16string ToUtf16(std::string_view utf8) {
    std::u16string units;
    // Enough for any input, since no sequence gives more units than it has bytes.
    units.reserve(utf8.size());
    for (size_t at = 0; at < utf8.size();) {
        const char32_t code = NextCodePoint(utf8, at);
        if (code < 0x10000) {
            units += static_cast<char16_t>(code);
        } else {
            // Splits into a surrogate pair: 0x1F600 less 0x10000 is 0xF600, which gives D83D and
            // DE00.
            units += static_cast<char16_t>(0xD800 + ((code - 0x10000) >> 10));
            units += static_cast<char16_t>(0xDC00 + ((code - 0x10000) & 0x3FF));
        }
    }
    return units;
}

std::string ToUtf8(std::u16string_view utf16) {
    std::string text;
    text.reserve(utf16.size());
    for (size_t at = 0; at < utf16.size(); ++at) {
        const char32_t unit = utf16[at];
        if (unit < 0xD800 || unit >= 0xE000) {
            Append(text, unit);
        } else if (unit < 0xDC00 && at + 1 < utf16.size() && utf16[at + 1] >= 0xDC00 && utf16[at + 1] < 0xE000) {
            // Joins a pair again; `++at` takes the second half, so the loop doesn't meet it alone.
            Append(text, 0x10000 + ((unit - 0xD800) << 10) + (utf16[++at] - 0xDC00));
        } else {
            Append(text, Broken);
        }
    }
    return text;
}

std::u32string ToCodePoints(std::string_view utf8) {
    std::u32string codes;
    codes.reserve(utf8.size());
    for (size_t at = 0; at < utf8.size();)
        codes += NextCodePoint(utf8, at);
    return codes;
}

std::string ToUtf8(std::u32string_view codePoints) {
    std::string text;
    text.reserve(codePoints.size());
    for (const char32_t code : codePoints)
        Append(text, code);
    return text;
}

// Gives one piece more than there are separators, empty ones included: "a,,b" makes three, and an
// empty text makes one empty piece.
std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    for (size_t start = 0;;) {
        const size_t end = text.find(separator, start);
        parts.emplace_back(text.substr(start, end == std::string_view::npos ? end : end - start));
        if (end == std::string_view::npos) return parts;
        start = end + 1;
    }
}

// The result points into the given text and must not outlive it.
std::string_view Trim(std::string_view text) {
    const auto first = text.find_first_not_of(" \t\r\n");
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1);
}

std::string ToLowerAscii(std::string_view text) {
    std::string lower(text);
    for (char& c : lower) {
        // Bytes of multi-byte characters lie outside A to Z, so they pass unchanged.
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
    }
    return lower;
}

bool ParseNumber(std::string_view text, int32_t& number) { return ParseWhole(text, number); }
bool ParseNumber(std::string_view text, int64_t& number) { return ParseWhole(text, number); }
bool ParseNumber(std::string_view text, float& number) { return ParseWhole(text, number); }

}  // namespace Tavro::Foundation
