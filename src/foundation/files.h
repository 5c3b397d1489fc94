#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Tavro::Foundation {

/// The whole content of a file, or none when it can't be read.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

enum class FileAccess : uint8_t { Everybody, OwnerOnly };

/// Replaces a file as a whole: whoever reads it finds the old content or the new, also after a crash. Makes the folders
/// that are missing.
bool WriteFile(const std::filesystem::path& path, std::string_view content, FileAccess access = FileAccess::Everybody);

/// The folder for what the program keeps between its runs: settings, logs, downloads. It need not exist yet.
std::filesystem::path PersistentDataPath();
/// Puts another folder in its place, such as a test's own. Call it before anything is kept.
void SetPersistentDataPath(std::filesystem::path path);

}  // namespace Tavro::Foundation
