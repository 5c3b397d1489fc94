#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "tables/activity_rows.h"

namespace Tavro::Gameplay::AttributeData {

/// Fills the battle's catalogue and the game's rules from the loaded tables, and hands on the calendar's rows. What
/// doesn't fit is reported with table and row, and left out; the rest is there all the same. False when that happened.
/// No battle field may exist.
bool FillBattleData(const std::function<void(const RoutineAttrData&)>& onRoutine = {});

/// Loads all tables and behaviour texts of a folder at once, in place of what was loaded before, and fills the battle's
/// data: for tools, servers and tests. Returns the errors that it logged. No battle field may exist.
std::vector<std::string> LoadGameData(const std::filesystem::path& folder);

}  // namespace Tavro::Gameplay::AttributeData
