#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

#include "foundation/date_time.h"
#include "foundation/enum_names.h"

namespace Tavro::Foundation {

/// One argument of Format. Made from numbers, booleans, texts, enumerations with names, date-times, null, and any type
/// that has a ToText function beside it. Views the text it is made from.
class FormatArgument {
public:
    FormatArgument(std::nullptr_t) : _kind(Kind::Null) {}
    FormatArgument(bool value) : _kind(Kind::Text), _text(value ? "True" : "False") {}
    FormatArgument(const void*) = delete;  // else a pointer would be a boolean
    FormatArgument(char letter) : _kind(Kind::Text), _own(1, letter), _ownsText(true) {}
    template <std::signed_integral T>
    FormatArgument(T value) : _kind(Kind::Integer), _integer(value) {}
    template <std::unsigned_integral T>
    FormatArgument(T value) : _kind(Kind::Unsigned), _integer(static_cast<int64_t>(value)) {}
    FormatArgument(float value) : _kind(Kind::Float), _float(value) {}
    FormatArgument(double value) : _kind(Kind::Double), _double(value) {}
    FormatArgument(const char* text) : _kind(text ? Kind::Text : Kind::Null), _text(text ? text : "") {}
    FormatArgument(std::string_view text) : _kind(Kind::Text), _text(text) {}
    FormatArgument(const std::string& text) : _kind(Kind::Text), _text(text) {}
    FormatArgument(const DateTime& time) : _kind(Kind::Time), _time(&time) {}
    template <class T>
    requires std::is_enum_v<T> FormatArgument(T value) : _kind(Kind::Text) {
        if constexpr (NamedEnum<T>) {
            _own = EnumName(value);
            _ownsText = true;
        } else {
            _kind = Kind::Integer;
            _integer = static_cast<int64_t>(value);
        }
    }
    template <class T>
    requires(std::is_class_v<T>&& requires(const T& t) {
        { ToText(t) } -> std::convertible_to<std::string>;
    }) FormatArgument(const T& value)
        : _kind(Kind::Text), _own(ToText(value)), _ownsText(true) {}

    /// Its text by a pattern (see Format); an empty pattern gives the plain text form.
    std::string ToString(std::string_view pattern) const;

private:
    enum class Kind : uint8_t { Null, Integer, Unsigned, Float, Double, Text, Time };
    Kind _kind;
    union {
        int64_t _integer = 0;
        float _float;
        double _double;
        const DateTime* _time;
    };
    std::string_view _text;
    std::string _own;
    bool _ownsText = false;
};

class FormatError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// A stretch of a format: text, and the argument that follows it, if any.
struct FormatPiece {
    std::string_view Text;
    int32_t Argument = -1;
    int32_t Width = 0;
    std::string_view Pattern;
};

/// A whole number of a format, blanks around it allowed; none when it is something else or beyond `most`.
constexpr std::optional<int32_t> ParseFormatNumber(std::string_view text, int32_t most) {
    while (text.starts_with(' '))
        text.remove_prefix(1);
    while (text.ends_with(' '))
        text.remove_suffix(1);
    const bool negative = text.starts_with('-');
    if (negative) text.remove_prefix(1);
    if (text.empty()) return std::nullopt;
    int32_t number = 0;
    for (const char digit : text) {
        if (digit < '0' || digit > '9') return std::nullopt;
        number = 10 * number + (digit - '0');
        if (number > most) return std::nullopt;
    }
    return negative ? -number : number;
}

/// Takes the next stretch off a format for so many arguments. Throws FormatError.
constexpr FormatPiece TakeFormatPiece(std::string_view& format, size_t arguments) {
    const size_t brace = format.find_first_of("{}");
    FormatPiece piece{.Text = format.substr(0, brace)};
    format.remove_prefix(piece.Text.size());
    if (format.empty()) return piece;
    if (format.size() > 1 && format[1] == format[0]) {  // doubled: one of them is text
        piece.Text = {piece.Text.data(), piece.Text.size() + 1};
        format.remove_prefix(2);
        return piece;
    }
    const size_t end = format.find('}');
    if (end == 0 || end == format.npos) throw FormatError("The format has an unbalanced brace.");
    std::string_view place = format.substr(1, end - 1);
    format.remove_prefix(end + 1);

    if (const size_t colon = place.find(':'); colon != place.npos) {
        piece.Pattern = place.substr(colon + 1);
        place = place.substr(0, colon);
    }
    if (const size_t comma = place.find(','); comma != place.npos) {
        constexpr int32_t widest = 1'000'000;
        const auto width = ParseFormatNumber(place.substr(comma + 1), widest);
        if (!width) throw FormatError("The format has a width that is no number.");
        piece.Width = *width;
        place = place.substr(0, comma);
    }
    const auto argument = ParseFormatNumber(place, static_cast<int32_t>(arguments) - 1);
    if (!argument || *argument < 0) throw FormatError("The format names an argument that was not given.");
    piece.Argument = *argument;
    return piece;
}

/// A format for so many arguments. The compiler checks a literal; other texts are checked when they are used.
template <size_t Arguments>
class FormatText {
public:
    template <size_t Size>
    consteval FormatText(const char (&literal)[Size]) : _text(literal) {
        for (std::string_view rest = _text; Arguments > 0 && !rest.empty();)
            TakeFormatPiece(rest, Arguments);
    }
    template <std::convertible_to<std::string_view> T>
    requires(!std::is_array_v<T>) FormatText(const T& text) : _text(text) {}

    operator std::string_view() const { return _text; }

private:
    std::string_view _text;
};

/// Fills the numbered placeholders of a text: {0}, {1,4} right-aligned in four places, {1,-3} left-aligned, {0:0.00}
/// with a pattern; doubled braces write one. Number patterns: 0 and # for digits, "." and ",", "%"; N, D, F and P with
/// a count of digits. Halves round away from zero, on the shortest decimal form. Date patterns as in DateTime.
/// Throws FormatError for an unbalanced brace or an index without an argument.
std::string FormatList(std::string_view format, std::span<const FormatArgument> arguments);

template <class... A>
std::string Format(FormatText<sizeof...(A)> format, const A&... arguments) {
    if constexpr (sizeof...(A) == 0) {
        return FormatList(format, {});
    } else {
        const std::array<FormatArgument, sizeof...(A)> list{FormatArgument(arguments)...};
        return FormatList(format, list);
    }
}

/// The text form of one value, by a pattern if one is given.
template <class T>
std::string TextOf(const T& value, std::string_view pattern = {}) {
    return FormatArgument(value).ToString(pattern);
}

}  // namespace Tavro::Foundation
