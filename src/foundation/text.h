#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Tavro::Foundation {

/// Texts are UTF-8. Rules that count or hash UTF-16 units, and those that look at characters, go through these.
/// A broken sequence reads as U+FFFD.
std::u16string ToUtf16(std::string_view utf8);
std::string ToUtf8(std::u16string_view utf16);
std::u32string ToCodePoints(std::string_view utf8);
std::string ToUtf8(std::u32string_view codePoints);

std::vector<std::string> Split(std::string_view text, char separator);
std::string_view Trim(std::string_view text);
std::string ToLowerAscii(std::string_view text);

/// Reads a whole text as a number, without locale; false leaves the number as it was.
bool ParseNumber(std::string_view text, int32_t& number);
bool ParseNumber(std::string_view text, int64_t& number);
bool ParseNumber(std::string_view text, float& number);

}  // namespace Tavro::Foundation
