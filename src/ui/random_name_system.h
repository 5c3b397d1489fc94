#pragma once

#include <string>

#include "foundation/enum_names.h"

namespace Tavro::Gameplay::Core::NameSystem {

/// Also the place of the language in the lists of the name table.
TAVRO_ENUM(NameLocalization, int32_t, ChineseTraditional, ChineseSimplified, English, Japanes)
TAVRO_ENUM(NameType, int32_t, All, Male, Female)
TAVRO_ENUM(NamePosition, int32_t, General, Prefix, Suffix)

/// Suggests a player's name: a prefix and a suffix of the name table, drawn by lot.
class RandomNameSystem {
public:
    /// Empty, with an error in the log, when the table lacks one of the two for that language and type.
    std::string GenerateName(NameLocalization localization, NameType type) const;
};

}  // namespace Tavro::Gameplay::Core::NameSystem
