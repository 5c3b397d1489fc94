#pragma once

#include <array>
#include <concepts>
#include <cstdint>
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

/// Fills the numbered placeholders of a text: {0}, {1,4} right-aligned in four places, {1,-3} left-aligned, {0:0.00}
/// with a pattern; doubled braces write one. Number patterns: 0 and # for digits, "." and ",", "%"; N, D, F and P with
/// a count of digits. Halves round away from zero, on the shortest decimal form. Date patterns as in DateTime.
/// Throws FormatError for an unbalanced brace or an index without an argument.
std::string FormatList(std::string_view format, std::span<const FormatArgument> arguments);

template <class... A>
std::string Format(std::string_view format, const A&... arguments) {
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

class FormatError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

}  // namespace Tavro::Foundation
