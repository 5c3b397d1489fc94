#pragma once

#include <filesystem>

namespace Tavro::DevServer {

/// The tables by which the servers rule while clients download a patch: a copy of the built-in folder, with the patch's
/// files in their places. It is made anew in `target`. Throws std::runtime_error when the patch can't be read.
void CopyPatchedTables(const std::filesystem::path& tables, const std::filesystem::path& bundles,
                       const std::filesystem::path& target);

}  // namespace Tavro::DevServer
