#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace Tavro::Gameplay::AttributeData {

/// A number of the parameter table's first row with that key. None without the table, the row or that many numbers.
std::optional<int32_t> FindParameter(std::string_view key, size_t index);

}  // namespace Tavro::Gameplay::AttributeData
