#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

namespace Tavro::Foundation {

struct EnumEntry {
    int64_t Value;
    std::string_view Name;
};

/// The one table of an enumeration's names, read from the text of its own declaration.
std::span<const EnumEntry> ParseEnumerators(const char* declaration);

/// Declares an enumeration at namespace scope together with its names:
///     TAVRO_ENUM(LogLevel, int32_t, Off, Error, Warn = 2, Info, Debug)
/// A value is a whole number or left out.
#define TAVRO_ENUM(Name, Type, ...)         \
    enum class Name : Type { __VA_ARGS__ }; \
    [[maybe_unused]] constexpr const char* EnumDeclaration(Name) { return #__VA_ARGS__; }

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) {
    EnumDeclaration(e);
};

/// The entries in the order of the declaration.
template <NamedEnum E>
std::span<const EnumEntry> EnumEntries() {
    static const std::span<const EnumEntry> entries = ParseEnumerators(EnumDeclaration(E{}));
    return entries;
}

/// The enumerator's name, or the number as text when no enumerator has that value.
template <NamedEnum E>
std::string EnumName(E value) {
    const auto number = static_cast<int64_t>(value);
    for (const auto& entry : EnumEntries<E>()) {
        if (entry.Value == number) return std::string(entry.Name);
    }
    return std::to_string(number);
}

/// The enumerator of that exact name.
template <NamedEnum E>
std::optional<E> ParseEnum(std::string_view name) {
    for (const auto& entry : EnumEntries<E>()) {
        if (entry.Name == name) return static_cast<E>(entry.Value);
    }
    return std::nullopt;
}

template <NamedEnum E>
bool IsDefined(E value) {
    for (const auto& entry : EnumEntries<E>()) {
        if (entry.Value == static_cast<int64_t>(value)) return true;
    }
    return false;
}

}  // namespace Tavro::Foundation
