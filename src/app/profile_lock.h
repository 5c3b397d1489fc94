#pragma once

#include <filesystem>

namespace Tavro {

/// Keeps a profile's folder for this window until the program has ended, in whatever way. Waits a moment for a window
/// that is just closing; false when another one keeps it. True also where nothing can be locked or written.
bool LockProfile(const std::filesystem::path& folder);

}  // namespace Tavro
