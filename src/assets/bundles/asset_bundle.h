#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "foundation/archive.h"

namespace Tavro::Framework::LoadSystem {

/// A bundle, a manifest or a download that is not what it should be.
using BundleError = Foundation::ArchiveError;

/// Whether a name from outside may become a relative path: no "..", no leading slash, no backslash, no control
/// character.
bool IsSafeName(std::string_view name);

/// What a bundle holds: files of content by their paths. It travels and is cached as a zip archive. It holds data only:
/// no shader, and nothing else that is run.
class AssetBundle {
public:
    Foundation::ArchiveFiles Files;

    /// Throws a BundleError for a broken archive, and for one with a file that no bundle may hold.
    static AssetBundle Unpack(std::string_view archive);
    /// The same files make the same bytes.
    std::string Pack() const;

    /// Of the first file whose path ends with that of the asset, without extension.
    std::optional<std::string> FindAsset(const std::string& path) const;

    // What an archive is checked by.
    static std::string HashOf(std::string_view archive);  // SHA-256 in hex
    static uint32_t CrcOf(std::string_view archive);
};

}  // namespace Tavro::Framework::LoadSystem
