#pragma once

#include <cstddef>
#include <string>
#include <string_view>

/// What players may call things, and write to each other.
namespace Tavro::DevServer {

constexpr size_t LongestPlayerName = 16;

enum class NameVerdict { Good, WrongLength, WrongCharacter, DirtyWord };

/// Names stand inside the comma-separated, bracketed texts of a guild's board, and beside markup; so they hold none of
/// those signs. Nor do they hold what nobody sees by itself, as an accent apart from its letter, or blanks at their
/// ends: two could look the same.
NameVerdict JudgeName(std::string_view name, size_t mostCharacters);

/// Whether there is nothing to see in it.
bool IsBlank(std::string_view text);

/// Cut to length, and with the listed words masked.
std::string Tidied(std::string_view text, size_t mostCharacters);

}  // namespace Tavro::DevServer
