#pragma once

#include <filesystem>
#include <iosfwd>

namespace Tavro::Tools {

/// Prints how often players of several kinds win against the servers' computers, in the arcade and in the story, from
/// so many battles each, and how they climb the ladder by that. The game's data must be loaded.
void PrintContest(std::ostream& out, const std::filesystem::path& content, int32_t battles);

}  // namespace Tavro::Tools
