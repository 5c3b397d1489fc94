#pragma once

#include <filesystem>

/// Where the checkout and the build folder of these tests stand.
std::filesystem::path SourceDir();
std::filesystem::path BinaryDir();
