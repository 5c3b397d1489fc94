#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

#include "support/paths.h"

/// Runs a program of the build and tells whether it succeeded; what it wrote is in `output`. Who passes a path among
/// the arguments quotes it, since a folder's name may hold spaces.
inline bool RunTool(const std::string& program, const std::string& arguments, const std::filesystem::path& output) {
    const std::string command =
        "'" + (BinaryDir() / "bin" / program).string() + "' " + arguments + " > '" + output.string() + "' 2>&1";
    return std::system(command.c_str()) == 0;
}
