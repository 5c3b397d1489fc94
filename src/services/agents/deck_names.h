#pragma once

#include <string>

namespace Tavro::Gameplay::Halvane {

/// The tables name the decks that players begin with, in English: such a name in the current language, and any other as
/// it is.
std::string TranslateDeckName(const std::string& name);

}  // namespace Tavro::Gameplay::Halvane
