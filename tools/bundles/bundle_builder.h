#pragma once

#include <filesystem>

#include "assets/bundles/bundle_manifest.h"
#include "foundation/json.h"

namespace Tavro::Tools {

/// Packs built content into the bundles that a recipe describes (tools/bundles/README.md), adds the group settings, the
/// content list and the manifest, and writes them all into the platform's folder below `output`. A bundle whose files
/// haven't changed keeps its hash. Throws a BundleError, before anything is written, when the recipe doesn't fit.
Framework::LoadSystem::BundleManifest BuildBundles(const Foundation::Json& recipe, const std::filesystem::path& content,
                                                   const std::filesystem::path& output);

}  // namespace Tavro::Tools
