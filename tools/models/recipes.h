#pragma once

#include <vector>

#include "tools/models/acting.h"

namespace Tavro::Models {

/// The figure of a unit, named as its ModelId, and how it acts.
struct Role {
    Figure Shape;
    Acting Acts;
};

// The units of each element.
std::vector<Role> MakeRedRoles();
std::vector<Role> MakeBlueRoles();
std::vector<Role> MakeWhiteRoles();
std::vector<Role> MakeGreenRoles();
std::vector<Role> MakeBlackRoles();

/// The players themselves, who stand at the ends of the field, "symbol_1" to "symbol_10", and Madame Moss, the 130th.
std::vector<Figure> MakeProfessions();

/// Those spells that are opponents in the story, named as their IconId.
std::vector<Figure> MakeSpells();

/// Figures that belong to no card: they stand in the engine's gallery, tests and benchmarks.
std::vector<Figure> MakeExtras();

}  // namespace Tavro::Models
