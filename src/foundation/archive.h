#pragma once

#include <cstdint>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>

namespace Tavro::Foundation {

/// Tells what is wrong with an archive or with what it holds.
class ArchiveError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// The content of files by their paths.
using ArchiveFiles = std::map<std::string, std::string>;

/// Unpacks a zip archive, but no more than so many bytes. Throws an ArchiveError when it is broken. The paths are as
/// whoever made it has written them.
ArchiveFiles ReadArchive(std::string_view archive, uint64_t largestUnpacked);

/// The same files make the same bytes.
std::string WriteArchive(const ArchiveFiles& files);

}  // namespace Tavro::Foundation
