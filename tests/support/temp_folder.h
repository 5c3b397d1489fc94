/*
 * Makes a uniquely named folder under the system's temporary directory and removes it with its
 * contents on destruction; copying is forbidden, since two owners would remove the same folder.
 */
#pragma once

#include <stdlib.h>

#include <filesystem>
#include <stdexcept>
#include <string>

/// A folder of a test's own, which goes with it.
class TempFolder {
public:
    TempFolder() {
        // mkdtemp replaces the six X in place, so it needs a writable string.
        std::string name = (std::filesystem::temp_directory_path() / "tavro-test-XXXXXX").string();
        if (!mkdtemp(name.data())) throw std::runtime_error("Can't make " + name);
        _path = name;
    }
    ~TempFolder() {
        // With an error code remove_all reports failure here instead of throwing out of the
        // destructor.
        std::error_code ignored;
        std::filesystem::remove_all(_path, ignored);
    }
    TempFolder(const TempFolder&) = delete;

    const std::filesystem::path& Path() const { return _path; }
    std::string operator/(const std::string& name) const { return (_path / name).string(); }

private:
    std::filesystem::path _path;
};
