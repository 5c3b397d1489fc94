#pragma once

#include <string>
#include <string_view>

namespace Tavro::Engine {

/// The text with each letter and its loose mark as one character, where there is one: "か" and U+3099 become "が".
std::string Composed(std::string_view text);

}  // namespace Tavro::Engine
