#pragma once

#include <cstdint>
#include <optional>
#include <ranges>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

#include "foundation/date_time.h"
#include "foundation/format.h"
#include "foundation/guid.h"
#include "foundation/value.h"

namespace Tavro::Foundation {

/// Reads entries of parameter dictionaries by their exact type. Callers may leave this namespace's name out:
///     int32_t level = 0;
///     if (!TryGetAndCastValue(params, 3, level)) return Fail();
inline namespace CollectionExtension {

/// Whether a null that was sent reads as a T: texts, arrays, dictionaries and records can be none, and then read as
/// empty; numbers, booleans, date-times and GUIDs can't.
template <class T>
inline constexpr bool CanBeNull =
    std::is_class_v<T> && !std::is_same_v<T, DateTime> && !std::is_same_v<T, TimeSpan> && !std::is_same_v<T, Guid>;

/// True with the value when the entry holds exactly a T, or a null where T can be one; false when it holds anything
/// else; nothing when the key is missing. Whatever is not read leaves `value` empty. T may be Value, which takes all.
template <class T>
std::optional<bool> TryGetAndCastOptionalValue(const Params& collection, uint8_t key, T& value) {
    value = T{};
    const Value* found = collection.Find(key);
    if (!found) return std::nullopt;
    if constexpr (std::is_same_v<T, Value>) {
        value = *found;
        return true;
    } else {
        if (const T* held = found->Get<T>()) {
            value = *held;
            return true;
        }
        return CanBeNull<T> && found->IsNull();
    }
}

/// Whether the entry is there and holds exactly a T, or a null where T can be one. Otherwise `value` is empty.
template <class T>
bool TryGetAndCastValue(const Params& collection, uint8_t key, T& value) {
    return TryGetAndCastOptionalValue(collection, key, value).value_or(false);
}

/// The entries for a log, such as "0:7, 1:Bytes[16]": arrays show their kind and length only, as they may hold keys.
std::string Dump(const Params& collection, std::string_view keyValueSeparator = ":",
                 std::string_view itemSeparator = ", ");

/// The texts of all items, such as "1, 0, 255". Bytes are shown too: this is for what may be read.
template <std::ranges::input_range List>
std::string Dump(const List& list, std::string_view itemSeparator = ", ") {
    std::string text;
    bool first = true;
    for (const auto& item : list) {
        if (!std::exchange(first, false)) text += itemSeparator;
        text += TextOf(item);
    }
    return text;
}

}  // namespace CollectionExtension
}  // namespace Tavro::Foundation
