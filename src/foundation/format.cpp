#include "foundation/format.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "foundation/text.h"

namespace Tavro::Foundation {

namespace {

/// A decimal number as its digits and the place of the point: 12.5 is "125" with 2 digits before the point.
struct Decimal {
    std::string Digits;
    int Point = 0;
    bool Negative = false;

    bool IsZero() const { return Digits.find_first_not_of('0') == std::string::npos; }

    char At(int place) const {  // 0 is the first digit after the point, -1 the one before it
        const int index = Point + place;
        return index >= 0 && index < static_cast<int>(Digits.size()) ? Digits[static_cast<size_t>(index)] : '0';
    }

    /// Halves go away from zero.
    void Round(int decimals) {
        const int keep = Point + decimals;
        if (keep >= static_cast<int>(Digits.size())) return;
        const bool up = keep >= 0 && Digits[static_cast<size_t>(keep)] >= '5';
        Digits.resize(static_cast<size_t>(std::max(keep, 0)));
        if (!up) return;
        for (size_t i = Digits.size(); i-- > 0;) {
            if (Digits[i] != '9') {
                ++Digits[i];
                return;
            }
            Digits[i] = '0';
        }
        Digits.insert(Digits.begin(), '1');
        ++Point;
    }
};

Decimal FromWholeText(std::string_view text) {
    Decimal number;
    number.Negative = text.starts_with('-');
    if (number.Negative) text.remove_prefix(1);
    number.Digits = text;
    number.Point = static_cast<int>(text.size());
    return number;
}

template <class T>
Decimal FromFloat(T value) {
    char text[64];
    const auto end = std::to_chars(text, text + sizeof(text), value, std::chars_format::scientific).ptr;
    std::string_view shortest(text, static_cast<size_t>(end - text));
    Decimal number;
    number.Negative = shortest.starts_with('-');
    if (number.Negative) shortest.remove_prefix(1);
    const size_t e = shortest.find('e');
    for (const char c : shortest.substr(0, e)) {
        if (c != '.') number.Digits += c;
    }
    int exponent = 0;
    const std::string_view power = shortest.substr(shortest[e + 1] == '+' ? e + 2 : e + 1);
    std::from_chars(power.data(), power.data() + power.size(), exponent);
    number.Point = exponent + 1;
    return number;
}

std::string Sign(const Decimal& number) { return number.Negative && !number.IsZero() ? "-" : ""; }

/// Digits before the point, at least `least` of them.
std::string WholePart(const Decimal& number, int least, bool groups) {
    int first = 0;  // the first digit that is not a leading zero
    while (first < number.Point && number.At(first - number.Point) == '0')
        ++first;
    const int count = std::max(number.Point - first, least);
    std::string text;
    for (int place = -count; place < 0; ++place) {
        text += number.At(place);
        if (groups && place < -1 && (place + 1) % 3 == 0) text += ',';
    }
    return text;
}

std::string Fixed(Decimal number, int decimals, bool groups) {
    number.Round(decimals);
    std::string text = Sign(number) + WholePart(number, 1, groups);
    if (decimals > 0) text += '.';
    for (int i = 0; i < decimals; ++i)
        text += number.At(i);
    return text;
}

/// A pattern of 0, #, point, comma and percent sign; everything else stands as it is.
std::string Custom(Decimal number, std::string_view pattern) {
    int wholeZeros = 0, least = 0, most = 0;
    bool point = false, groups = false, sawZero = false;
    for (const char c : pattern) {
        if (c == '%') number.Point += 2;
        if (c == '.') point = true;
        if (c == ',' && !point) groups = true;
        if (c != '0' && c != '#') continue;
        if (point) {
            ++most;
            if (c == '0') least = most;
        } else if (c == '0' || sawZero) {
            sawZero = true;
            ++wholeZeros;
        }
    }
    number.Round(most);
    int decimals = most;
    while (decimals > least && number.At(decimals - 1) == '0')
        --decimals;

    std::string text = Sign(number);
    bool wrote = false;
    for (size_t i = 0; i < pattern.size(); ++i) {
        const char c = pattern[i];
        if (c == '0' || c == '#' || c == '.' || c == ',') {
            if (wrote) continue;
            wrote = true;
            text += WholePart(number, wholeZeros, groups);
            if (decimals > 0) text += '.';
            for (int place = 0; place < decimals; ++place)
                text += number.At(place);
        } else {
            text += c;
        }
    }
    return text;
}

std::string FormatNumber(Decimal number, std::string_view pattern, std::string plain) {
    if (pattern.empty()) return plain;
    const char letter = pattern[0];
    int32_t digits = -1;
    const bool standard = std::string_view("NDFPndfpGg").find(letter) != std::string_view::npos &&
                          (pattern.size() == 1 || ParseNumber(pattern.substr(1), digits));
    if (!standard) return Custom(std::move(number), pattern);
    digits = std::clamp(digits, -1, 99);
    switch (letter) {
        case 'D':
        case 'd': {
            number.Round(0);
            return Sign(number) + WholePart(number, std::max(digits, 1), false);
        }
        case 'N':
        case 'n': return Fixed(std::move(number), digits < 0 ? 2 : digits, true);
        case 'F':
        case 'f': return Fixed(std::move(number), digits < 0 ? 2 : digits, false);
        case 'P':
        case 'p': number.Point += 2; return Fixed(std::move(number), digits < 0 ? 2 : digits, true) + " %";
        default: return plain;
    }
}

template <class T>
std::string FloatText(T value, std::string_view pattern) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    char text[64];
    const T magnitude = std::abs(value);
    const bool plainRange = magnitude == 0 || (magnitude >= T(1e-5) && magnitude < T(1e15));
    const auto end = plainRange ? std::to_chars(text, text + sizeof(text), value, std::chars_format::fixed).ptr
                                : std::to_chars(text, text + sizeof(text), value).ptr;
    std::string plain(text, end);
    if (plain == "-0") plain = "0";
    return FormatNumber(FromFloat(value), pattern, std::move(plain));
}

}  // namespace

std::string FormatArgument::ToString(std::string_view pattern) const {
    switch (_kind) {
        case Kind::Null: return {};
        case Kind::Text: return _ownsText ? _own : std::string(_text);
        case Kind::Time: return _time->ToString(pattern);
        case Kind::Float: return FloatText(_float, pattern);
        case Kind::Double: return FloatText(_double, pattern);
        case Kind::Integer:
        case Kind::Unsigned: {
            std::string plain =
                _kind == Kind::Integer ? std::to_string(_integer) : std::to_string(static_cast<uint64_t>(_integer));
            if (pattern.empty()) return plain;
            return FormatNumber(FromWholeText(plain), pattern, plain);
        }
    }
    return {};
}

std::string FormatList(std::string_view format, std::span<const FormatArgument> arguments) {
    std::string text;
    text.reserve(format.size() + 16 * arguments.size());
    while (!format.empty()) {
        const FormatPiece piece = TakeFormatPiece(format, arguments.size());
        text += piece.Text;
        if (piece.Argument < 0) continue;
        const std::string filled = arguments[static_cast<size_t>(piece.Argument)].ToString(piece.Pattern);
        const size_t wanted = static_cast<size_t>(std::abs(piece.Width));
        const size_t length = wanted == 0 ? 0 : ToUtf16(filled).size();
        const size_t padding = length < wanted ? wanted - length : 0;
        if (piece.Width > 0) text.append(padding, ' ');
        text += filled;
        if (piece.Width < 0) text.append(padding, ' ');
    }
    return text;
}

}  // namespace Tavro::Foundation
