/*
 * Owns a fresh folder in the system's temporary directory from construction to destruction, and
 * can't be copied, so that just one object removes it.
 */
#pragma once

#include <stdlib.h>

#include <filesystem>
#include <stdexcept>

/// A new folder that goes with the test.
class TemporaryFolder {
public:
    TemporaryFolder() {
        std::string pattern = (std::filesystem::temp_directory_path() / "tavro-test-XXXXXX").string();
        // Writes the unique name over the X placeholders, so the path is taken from `pattern`
        // afterwards.
        if (!mkdtemp(pattern.data())) throw std::runtime_error("No temporary folder can be made.");
        _path = pattern;
    }
    ~TemporaryFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(_path, ignored);
    }
    TemporaryFolder(const TemporaryFolder&) = delete;

    const std::filesystem::path& Path() const { return _path; }

private:
    std::filesystem::path _path;
};
