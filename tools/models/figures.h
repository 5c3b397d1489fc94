#pragma once

#include <span>

#include "tools/models/figure.h"

namespace Tavro::Models {

struct FigureRecipe {
    const char* Name;
    Figure (*Make)();
};

/// Every model that the game has. A new one is a function in figures.cpp, a line in its table, and its name in
/// content/CMakeLists.txt.
std::span<const FigureRecipe> AllFigures();

}  // namespace Tavro::Models
