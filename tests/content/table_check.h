#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace Tavro::Gameplay::AttributeData {

/// What is wrong between the rows of the game's tables, each with table, row and column: references to nothing, gaps in
/// numbered lists, terms without a text in each language, and values that the battle can't work with. The folder's
/// tables must be loaded.
std::vector<std::string> CheckTables(const std::filesystem::path& tables, const std::filesystem::path& texts);

}  // namespace Tavro::Gameplay::AttributeData
