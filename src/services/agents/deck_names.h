#pragma once

#include <string>

namespace Tavro::Gameplay::Halvane {

/// The tables name the decks that players begin with, in English: such a name in the current language, and any other as
/// it is.
std::string TranslateDeckName(const std::string& name);
/// The other way: a deck is kept under the table's name, so that everybody reads it in their own language.
std::string DeckNameToKeep(const std::string& shown);

}  // namespace Tavro::Gameplay::Halvane
