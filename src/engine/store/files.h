#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace Tavro::Engine {

/// The whole content of a file, or none when it can't be read.
std::optional<std::string> ReadFile(const std::filesystem::path& path);

enum class FileAccess : uint8_t { Everybody, OwnerOnly };

/// Replaces a file as a whole: whoever reads it finds the old content or the new, also after a crash. Makes the folders
/// that are missing.
bool WriteFile(const std::filesystem::path& path, std::string_view content, FileAccess access = FileAccess::Everybody);

}  // namespace Tavro::Engine
