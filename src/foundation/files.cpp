#include "foundation/files.h"

#include <cerrno>
#include <cstdlib>
#include <fstream>
#include <mutex>
#include <system_error>

namespace Tavro::Foundation {

namespace fs = std::filesystem;

namespace {

[[noreturn]] void Fail(const char* what, const fs::path& path) {
    throw std::system_error(errno ? errno : EIO, std::generic_category(), what + path.string());
}

fs::path DefaultDataPath() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return fs::path(data) / "tavro";
    if (const char* home = std::getenv("HOME"); home && *home) return fs::path(home) / ".local/share/tavro";
    return fs::temp_directory_path() / "tavro";
}

std::mutex dataPathLock;
fs::path dataPath;

}  // namespace

std::string ReadFile(const fs::path& path) {
    errno = 0;
    std::ifstream file(path, std::ios::binary);
    if (!file || fs::is_directory(path)) Fail("Can't open ", path);
    std::string content{std::istreambuf_iterator<char>(file), {}};
    if (file.bad()) Fail("Can't read ", path);
    return content;
}

void WriteFile(const fs::path& path, std::string_view content) {
    // Written beside it first, so that a full disk or a crash never leaves half a file.
    fs::path draft = path;
    draft += ".new";
    errno = 0;
    {
        std::ofstream file(draft, std::ios::binary | std::ios::trunc);
        file.write(content.data(), static_cast<std::streamsize>(content.size()));
        file.close();
        if (!file) Fail("Can't write ", path);
    }
    fs::rename(draft, path);
}

fs::path PersistentDataPath() {
    const std::lock_guard guard(dataPathLock);
    if (dataPath.empty()) dataPath = DefaultDataPath();
    std::error_code ignored;  // whoever writes there hears of it
    fs::create_directories(dataPath, ignored);
    return dataPath;
}

void SetPersistentDataPath(fs::path path) {
    const std::lock_guard guard(dataPathLock);
    dataPath = std::move(path);
}

}  // namespace Tavro::Foundation
