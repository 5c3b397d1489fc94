#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace Tavro::Foundation {

/// The whole file, byte for byte. Throws std::system_error that names the file.
std::string ReadFile(const std::filesystem::path& path);

/// Creates the file or replaces what it held, all or nothing. Throws std::system_error that names the file.
void WriteFile(const std::filesystem::path& path, std::string_view content);

/// The folder for what the program keeps between its runs: settings, logs, downloads. Made when it is missing.
std::filesystem::path PersistentDataPath();
/// Puts another folder in its place; tests use one of their own. Call it before anything is kept.
void SetPersistentDataPath(std::filesystem::path path);

}  // namespace Tavro::Foundation
