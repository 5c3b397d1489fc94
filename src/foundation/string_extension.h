/*
 * Joins whole numbers with commas and reads them back, an empty list being an empty text both
 * ways.
 */
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/text.h"

/// Lists of whole numbers as one text: "4,-1,6".
namespace Tavro::Foundation::StringExtension {

inline constexpr char _spliteTagChar = ',';
inline constexpr char _spliteTagStr[] = ",";

inline std::string ToStr(std::span<const int32_t> numbers) {
    std::string text;
    for (const int32_t number : numbers) {
        // An empty text means the first number, since to_string gives at least one digit.
        if (!text.empty()) text += _spliteTagStr;
        text += std::to_string(number);
    }
    return text;
}

/// Empty unless every piece is a number.
inline std::vector<int32_t> ToIntAry(std::string_view text) {
    std::vector<int32_t> numbers;
    for (const std::string& piece : Split(text, _spliteTagChar)) {
        // One bad piece drops the whole list: "4,,6", "4," and "4, 6" all give none, as empty
        // pieces and spaces don't parse.
        if (!ParseNumber(piece, numbers.emplace_back())) return {};
    }
    return numbers;
}

}  // namespace Tavro::Foundation::StringExtension
