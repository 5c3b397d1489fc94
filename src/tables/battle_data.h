#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "tables/activity_rows.h"

namespace Tavro::Gameplay::AttributeData {

struct FillSettings {
    /// Called when the game's rules stand, before the other tables are walked.
    std::function<void()> OnParameters;
    /// Gets the calendar's rows.
    std::function<void(const RoutineAttrData&)> OnRoutine;
    /// Nothing more is taken after the first row that doesn't fit.
    bool StopsAtError = false;
};

/// Fills the battle's catalogue and the game's rules from the loaded tables. What doesn't fit is reported with table
/// and row, and left out. False when that happened.
bool FillBattleData(const FillSettings& settings = {});

/// Ends all tables, behaviour texts and what was filled from them, so that they are read anew. No battle field may
/// exist.
void ForgetGameData();

/// Loads all tables and behaviour texts of a folder at once, in place of what was loaded before, and fills the battle's
/// data: for tools, servers and tests. Returns the errors that it logged. No battle field may exist.
std::vector<std::string> LoadGameData(const std::filesystem::path& folder);

}  // namespace Tavro::Gameplay::AttributeData
